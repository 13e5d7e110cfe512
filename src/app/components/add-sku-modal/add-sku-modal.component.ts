import { Component, input } from '@angular/core';
import type { PoliticaComercialSF } from '../../models/policy';
import type { SelectOption } from '../inputs/select-input/select-option';
import { OverlayDirective } from '../dialog/overlay.directive';

export interface PickedSku {
  producto: {
    Id: string;
    Name: string;
    KX_fld_materialCodNum__c: string;
    KX_fld_jmEnvase__c: string;
  };
  /** Its id; empty where none was asked for and there are several. */
  distribuidor: string;
}

/** Picks a product of the discount matrix, and for a commercial policy its distributor. */
@Component({
  selector: 'add-sku-modal',
  template: '',
})
export class AddSkuModalComponent extends OverlayDirective<PickedSku> {
  /** 0 picks for a commercial policy, 1 for a resegmentation. */
  readonly type = input<0 | 1>(0);
  readonly distribuidorSelect = input<SelectOption[]>([]);
  /** What the policy has already. */
  readonly politicas = input<PoliticaComercialSF[]>([]);
  /** What the resegmentation has already. */
  readonly listadoSku = input<{ idProducto: string }[]>([]);
}
