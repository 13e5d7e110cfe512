import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import type { PoliticaComercialSF } from '../../../models/policy';
import { PicklistsService } from '../../../services/org/picklists.service';
import { amountIn, DiscountUnit, setAmount } from '../../../services/programme/policy/discounts';
import { isReturnable } from '../../../services/programme/policy/offer-check';
import { NumberInputComponent } from '../../basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';

const units = { bonificacion: 'unidadesBonificacion', rappel: 'unidadesRappel' } as const;

/** Fields for the amount and the unit of a discount. Each unit keeps its own amount. */
@Component({
  selector: 'discount-fields',
  template: `
    <app-select-input
      [title]="'UNIDADES ' + title()"
      [values]="options()"
      [data]="unit()"
      (dataChange)="changeUnit($event)"
    />
    <app-number-input [title]="title()" [data]="amount()" (dataChange)="offer($event)" />
  `,
  styles: ':host { display: contents }',
  imports: [NumberInputComponent, SelectInputComponent],
})
export class DiscountFieldsComponent implements OnInit {
  readonly title = input.required<string>();
  readonly discount = input.required<keyof typeof units>();
  /** Line of the commercial policy that the fields change. */
  readonly politica = input.required<PoliticaComercialSF>();

  private readonly picklists = inject(PicklistsService);

  protected readonly options = computed(() => {
    const field = `Lum_fld_${units[this.discount()]}__c`;
    const all = this.picklists.of('Lum_obj_politicacomercial__c', field)();
    return isReturnable(this.politica())
      ? all
      : all.filter(({ value }) => value === DiscountUnit.EurosPerUnit);
  });
  protected readonly unit = signal<string>(DiscountUnit.EurosPerLitre);
  /** Amount in the field. Null if the user has cleared the field, which counts as 0. */
  protected readonly amount = signal<number | null>(null);

  ngOnInit(): void {
    const line = this.politica();
    const unit = line[units[this.discount()]] || DiscountUnit.EurosPerLitre;
    this.changeUnit(isReturnable(line) ? unit : DiscountUnit.EurosPerUnit);
  }

  protected changeUnit(unit: string): void {
    const line = this.politica();
    line[units[this.discount()]] = unit;
    this.unit.set(unit);
    this.offer(amountIn(line, this.discount(), unit));
  }

  protected offer(amount: number | null): void {
    this.amount.set(amount);
    setAmount(this.politica(), this.discount(), this.unit(), amount ?? 0);
  }
}
