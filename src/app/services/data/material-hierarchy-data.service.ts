import { inject, Injectable } from '@angular/core';
import { developerNames } from '../../constants/codes';
import { JerarquiaMateriales } from '../../models/trade-marketing';
import { isAlive, RecordStore } from './record-store';
import { RecordTypeDataService } from './record-type-data.service';

/**
 * The trees of materials. In the brewer's own, packs have level 2, segments 3, brands 5 and formats
 * 6. The operations on a list take the nodes of one tree.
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
    return this.by('RecordTypeId', type?.Id ?? '').filter(isAlive);
  }

  getJerarquiaMaterialesEnvasePropio(): JerarquiaMateriales[] {
    return this.getJerarquiaMaterialesNivel2(this.ownMaterials());
  }

  getJerarquiaMaterialesMarcaPropioByEnvase(envase: string): JerarquiaMateriales[] {
    const parent = (node?: JerarquiaMateriales) => node && this.find(node.KX_fld_padre__c);
    return this.ownMaterials().filter(
      (node) => node.KX_fld_nivel__c === 5 && parent(parent(parent(node)))?.Id === envase,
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

  /** The brands of a segment; a level without a screen lies between them. */
  getJerarquiaMaterialesNivel5(
    list: JerarquiaMateriales[],
    padreNivel3: string,
  ): JerarquiaMateriales[] {
    const groups = new Set(
      this.getJerarquiaMaterialesNivelByPadre(list, padreNivel3, 4).map(({ Id }) => Id),
    );
    return list.filter((node) => node.KX_fld_nivel__c === 5 && groups.has(node.KX_fld_padre__c));
  }

  private ownMaterials(): JerarquiaMateriales[] {
    return this.getJerarquiaMaterialesByRecordType(developerNames.jerarquiaMateriales.KX_rt_propio);
  }
}
