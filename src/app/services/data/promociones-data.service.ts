import { inject, Injectable } from '@angular/core';
import type { Account } from '../../models/account';
import type { Segmentacion } from '../../models/segmentation';
import { Promocion } from '../../models/trade-marketing';
import type { PicklistEntry } from '../../models/picklist';
import { getLabelByPicklistLabel } from '../utils/picklists';
import { RecordStore } from './record-store';
import { SegmentacionDataService } from './segmentacion-data.service';

/**
 * The promotional sheets. Which of them suit a point of sale is a search for its codes in theirs:
 * one without a segmentation gets every sheet, as an empty text is part of any other.
 */
@Injectable({ providedIn: 'root' })
export class PromocionesDataService extends RecordStore<Promocion> {
  readonly apiName = 'Velmo_obj_fichaPromocional__c';
  protected readonly type = Promocion;

  readonly setPromociones = this.set;
  readonly getPromociones = this.list;
  readonly getFichaPromocionalById = this.findAlive;

  private readonly segmentations = inject(SegmentacionDataService);

  getRequiereImplementacion(id: string): boolean | null | undefined {
    return this.find(id)?.Velmo_fld_requiereImplementacion__c;
  }

  /** `perfilSelect` is the picklist of the sheets' profiles. */
  getFichasPromocionalesBySegmentacion(
    cuenta: Account,
    perfilSelect: PicklistEntry[],
  ): Promocion[] {
    const segmentation = this.segmentations.getSegmentacionByPdv(cuenta.Id);
    const suits = this.suitableFor(segmentation, perfilSelect);
    return this.list().filter(
      (sheet) => sheet.Velmo_fld_medalla__c.includes(segmentation.KX_fld_opb__c) || suits(sheet),
    );
  }

  /** The sheets that suit at least one of the accounts. Medals do not count here. */
  getFichasPromocionalesBySegmentacionCuentas(
    cuentas: Account[],
    perfilSelect: PicklistEntry[],
  ): Promocion[] {
    // Thousands of accounts share a few combinations of codes.
    const segmentations = new Map<string, Segmentacion>();
    for (const { Id } of cuentas) {
      const segmentation = this.segmentations.getSegmentacionByPdv(Id);
      const { KX_fld_frente__c, KX_fld_canal__c, KX_fld_perfil__c } = segmentation;
      segmentations.set(
        [KX_fld_frente__c, KX_fld_canal__c, KX_fld_perfil__c].join('\n'),
        segmentation,
      );
    }
    const tests = [...segmentations.values()].map((one) => this.suitableFor(one, perfilSelect));
    return this.list().filter((sheet) => tests.some((suits) => suits(sheet)));
  }

  /** A test of sheets by front, channel and profile. */
  private suitableFor(
    { KX_fld_frente__c, KX_fld_canal__c, KX_fld_perfil__c }: Segmentacion,
    perfilSelect: PicklistEntry[],
  ): (sheet: Promocion) => boolean {
    const profile = getLabelByPicklistLabel(KX_fld_perfil__c, perfilSelect);
    return (sheet) =>
      sheet.Velmo_fld_frente__c.includes(KX_fld_frente__c) &&
      sheet.Velmo_fld_canalHoreca__c.includes(KX_fld_canal__c) &&
      sheet.Velmo_fld_perfilHostelero__c.includes(profile);
  }
}
