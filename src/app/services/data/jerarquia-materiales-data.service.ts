import { inject, Injectable } from '@angular/core';
import { developerNames } from '../../constants/codes';
import { isOwnProduct, type VolumenPotencial } from '../../models/potential-volume';
import { JerarquiaMateriales } from '../../models/trade-marketing';
import { isAlive, RecordStore } from './record-store';
import { RecordTypeDataService } from './record-type-data.service';

/** Columns of a volume table: packaging such as "keg" (0), segment (1), brand (2) and pack format (3). */
export type MaterialLevel = 0 | 1 | 2 | 3;

/** Node in the tree of products. Both fields are empty if there is no such node. */
export interface MaterialName {
  /** Name of the node. */
  field: string;
  id: string;
}

/**
 * In-memory store of the products, which form several trees: one for the brewer's own products, others for
 * competitors' products. In the brewer's own tree, level 2 is the packaging, such as "keg", level 3 the
 * segment, level 5 the brand and level 6 the pack format. Functions with a `list` parameter expect the nodes
 * of a single tree.
 */
@Injectable({ providedIn: 'root' })
export class JerarquiaMaterialesDataService extends RecordStore<JerarquiaMateriales> {
  readonly apiName = 'KX_obj_jerarquiaMateriales__c';
  protected readonly type = JerarquiaMateriales;

  readonly setJerarquiaMateriales = this.set;
  readonly getJerarquiaMateriales = this.list;
  readonly getJerarquiaMaterialesById = this.find;

  private readonly recordTypes = inject(RecordTypeDataService);

  getJerarquiaMaterialesByRecordType(devName: string): JerarquiaMateriales[] {
    const type = this.recordTypes.getRecordTypeByDeveloperName(devName, this.apiName);
    return this.findBy('RecordTypeId', type?.Id ?? '').filter(isAlive);
  }

  getJerarquiaMaterialesEnvasePropio(): JerarquiaMateriales[] {
    return this.getJerarquiaMaterialesNivel2(this.ownMaterials());
  }

  getJerarquiaMaterialesMarcaPropioByEnvase(envase: string): JerarquiaMateriales[] {
    return this.ownMaterials().filter(
      (node) => node.KX_fld_nivel__c === 5 && this.ancestorOf(node.Id, 3)?.Id === envase,
    );
  }

  getJerarquiaMaterialesNivel2(list: JerarquiaMateriales[]): JerarquiaMateriales[] {
    return list.filter(
      (node) => node.KX_fld_nivel__c === 2 && node.KX_fld_padreNombre__c === 'Producto terminado',
    );
  }

  getJerarquiaMaterialesNivelByPadre(
    list: JerarquiaMateriales[],
    padre: string,
    nivel: number,
  ): JerarquiaMateriales[] {
    return list.filter((node) => node.KX_fld_nivel__c === nivel && node.KX_fld_padre__c === padre);
  }

  /**
   * Returns the brands of a segment. They are two levels below the segment, because there is a level in
   * between that no screen shows.
   */
  getJerarquiaMaterialesNivel5(
    list: JerarquiaMateriales[],
    padreNivel3: string,
  ): JerarquiaMateriales[] {
    const groups = new Set(
      this.getJerarquiaMaterialesNivelByPadre(list, padreNivel3, 4).map(({ Id }) => Id),
    );
    return list.filter((node) => node.KX_fld_nivel__c === 5 && groups.has(node.KX_fld_padre__c));
  }

  /**
   * Returns the packaging, segment, brand or pack format of a potential volume. `level` is the column of the
   * volume table. For competitors' products, the columns are in another order: packaging (0), pack format
   * (1), segment (2) and brand (3).
   */
  getFieldFromJerarquiaPotenciales(volume: VolumenPotencial, level: MaterialLevel): MaterialName {
    const { KX_fld_jm__c, KX_fld_jm2__c } = volume;
    if (isOwnProduct(volume)) return this.ancestorNameOf(KX_fld_jm__c, [4, 3, 1, 0][level]);
    return this.ancestorNameOf(level < 2 ? KX_fld_jm2__c : KX_fld_jm__c, [1, 0, 1, 0][level]);
  }

  /**
   * Returns the packaging, segment, brand or pack format of a line in the sales report. The line refers to a
   * product, which is one level below its pack format.
   */
  getFieldFromInformeVentas(id: string, level: MaterialLevel): MaterialName {
    return this.ancestorNameOf(id, [5, 4, 2, 1][level]);
  }

  private ancestorNameOf(id: string, levels: number): MaterialName {
    const node = this.ancestorOf(id, levels);
    return { field: node?.KX_fld_nombre__c ?? '', id: node?.Id ?? '' };
  }

  private ancestorOf(id: string, levels: number): JerarquiaMateriales | undefined {
    const node = this.find(id);
    return node && levels ? this.ancestorOf(node.KX_fld_padre__c, levels - 1) : node;
  }

  private ownMaterials(): JerarquiaMateriales[] {
    return this.getJerarquiaMaterialesByRecordType(developerNames.jerarquiaMateriales.KX_rt_propio);
  }
}
