import { inject, Injectable } from '@angular/core';
import type { Account } from '../../models/account';
import type { Segmentacion } from '../../models/segmentation';
import { Promocion } from '../../models/trade-marketing';
import type { PicklistEntry } from '../../models/picklist';
import { getLabelByPicklistLabel } from '../utils/picklists';
import { RecordStore } from './record-store';
import { SegmentacionDataService } from './segmentacion-data.service';

/**
 * In-memory store of the promotional sheets. A promotional sheet suits a point of sale if it lists the codes
 * of the point of sale, such as its front and channel. A point of sale without a segmentation has no codes,
 * so every promotional sheet suits it.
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

  /**
   * Returns the promotional sheets that suit a point of sale. Either its medal has to match, or its front,
   * channel and profile together. `perfilSelect` is the picklist for the profiles of promotional sheets.
   */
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

  /**
   * Returns the promotional sheets that suit the front, channel and profile of at least one of the accounts.
   * Ignores medals.
   */
  getFichasPromocionalesBySegmentacionCuentas(
    cuentas: Account[],
    perfilSelect: PicklistEntry[],
  ): Promocion[] {
    // Test each combination of front, channel and profile only once, because thousands of accounts share a
    // few of them.
    const segmentations = new Map<string, Segmentacion>();
    for (const { Id } of cuentas) {
      const segmentation = this.segmentations.getSegmentacionByPdv(Id);
      const { KX_fld_frente__c, KX_fld_canal__c, KX_fld_perfil__c } = segmentation;
      segmentations.set(
        [KX_fld_frente__c, KX_fld_canal__c, KX_fld_perfil__c].join('\n'),
        segmentation,
      );
    }
    const tests = [...segmentations.values()].map((segmentation) =>
      this.suitableFor(segmentation, perfilSelect),
    );
    return this.list().filter((sheet) => tests.some((suits) => suits(sheet)));
  }

  /**
   * Returns a function that tells whether a promotional sheet suits the front, channel and profile of a
   * segmentation.
   */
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
