import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import type { TradeCondition } from '../../../../models/trade-condition';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { labelsOrValues } from '../../../../services/utils/picklists';
import { allowedEntries, withStoredValue } from './picklist-entries';

/**
 * Drop-down lists for the product of the brewer's trade condition: pack, brand and pack format. Each
 * selection limits the options of the next list.
 */
@Component({
  selector: 'app-product-selects',
  template: `
    <app-select-input
      [title]="'accountTradeConditionsDetails.container' | translate"
      field="Tipo_de_Envase__c"
      [values]="withStoredValue(condition().Tipo_de_Envase__c, envaseSelect())"
      [(data)]="condition().Tipo_de_Envase__c"
    />
    <app-select-input
      [title]="'accountTradeConditionsDetails.trade' | translate"
      field="Marca__c"
      [placeholder]="label(condition().Marca__c, marcaSelect())"
      [disabled]="!condition().Tipo_de_Envase__c"
      [values]="
        withStoredValue(
          condition().Marca__c,
          marcaSelect(),
          allowedEntries(condition().Tipo_de_Envase__c, envaseSelect(), marcaSelect())
        )
      "
      [(data)]="condition().Marca__c"
    />
    <app-select-input
      [title]="'accountTradeConditionsDetails.material' | translate"
      field="Material_Descripcion__c"
      [placeholder]="label(condition().Material_Descripcion__c, materialDesSelect())"
      [disabled]="!condition().Marca__c"
      [values]="
        withStoredValue(
          condition().Material_Descripcion__c,
          materialDesSelect(),
          allowedEntries(condition().Marca__c, marcaSelect(), materialDesSelect())
        )
      "
      [(data)]="condition().Material_Descripcion__c"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  imports: [SelectInputComponent, TranslatePipe],
})
export class ProductSelectsComponent {
  readonly condition = input.required<TradeCondition>();

  private readonly picklists = inject(PicklistsService);
  private readonly object = inject(TradeConditionDataService).apiName;

  protected readonly allowedEntries = allowedEntries;
  protected readonly label = labelsOrValues;
  protected readonly withStoredValue = withStoredValue;
  protected readonly envaseSelect = this.picklists.of(this.object, 'Tipo_de_Envase__c');
  protected readonly marcaSelect = this.picklists.of(this.object, 'Marca__c');
  protected readonly materialDesSelect = this.picklists.of(this.object, 'Material_Descripcion__c');
}
