import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import type { PoliticaComercialSF } from '../../../models/policy';
import { PicklistsService } from '../../../services/org/picklists.service';
import { amountIn, DiscountUnit, setAmount } from '../../../services/programme/policy/discounts';
import { isReturnable } from '../../../services/programme/policy/offer-check';
import { NumberInputComponent } from '../../basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';

const unitFields = { bonificacion: 'unidadesBonificacion', rappel: 'unidadesRappel' } as const;

/**
 * Two fields for a discount: its unit (percent, euros per litre or euros per item) and its amount. If the
 * user changes the unit, the second field shows the amount that was entered in that unit before.
 */
@Component({
  selector: 'discount-fields',
  template: `
    <app-select-input
      [title]="'UNIDADES ' + title()"
      [values]="options()"
      [data]="unit()"
      (dataChange)="changeUnit($event)"
    />
    <app-number-input [title]="title()" [data]="amount()" (dataChange)="changeAmount($event)" />
  `,
  styles: ':host { display: contents }',
  imports: [NumberInputComponent, SelectInputComponent],
})
export class DiscountFieldsComponent implements OnInit {
  readonly title = input.required<string>();
  readonly discount = input.required<keyof typeof unitFields>();
  /**
   * Line of the commercial policy that contains the discount. The input fields write into this object while
   * the user types, before anything is saved.
   */
  readonly politica = input.required<PoliticaComercialSF>();

  private readonly picklists = inject(PicklistsService);

  protected readonly options = computed(() => {
    const field = `Lum_fld_${unitFields[this.discount()]}__c`;
    const allUnits = this.picklists.of('Lum_obj_politicacomercial__c', field)();
    return isReturnable(this.politica())
      ? allUnits
      : allUnits.filter(({ value }) => value === DiscountUnit.EurosPerUnit);
  });
  protected readonly unit = signal<string>(DiscountUnit.EurosPerLitre);
  /** Amount in the field. Null if the user has emptied the field. The discount is then 0. */
  protected readonly amount = signal<number | null>(null);

  ngOnInit(): void {
    const line = this.politica();
    const unit = line[unitFields[this.discount()]] || DiscountUnit.EurosPerLitre;
    this.changeUnit(isReturnable(line) ? unit : DiscountUnit.EurosPerUnit);
  }

  protected changeUnit(unit: string): void {
    const line = this.politica();
    line[unitFields[this.discount()]] = unit;
    this.unit.set(unit);
    this.changeAmount(amountIn(line, this.discount(), unit));
  }

  protected changeAmount(amount: number | null): void {
    this.amount.set(amount);
    setAmount(this.politica(), this.discount(), this.unit(), amount ?? 0);
  }
}
