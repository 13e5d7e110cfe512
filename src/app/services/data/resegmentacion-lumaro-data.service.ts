import { inject, Injectable } from '@angular/core';
import type { VolumenPotencial } from '../../models/potential-volume';
import type { SmartStore } from '../../models/record';
import type {
  ResegmentacionLumaro,
  ResegmentationAnswer,
  ResegmentationList,
} from '../../models/resegmentation';
import { ApexService } from '../apex.service';
import { HttpService } from '../http.service';
import { NotificationsService } from '../notifications.service';
import { failedRequest } from '../utils/messages';
import { soqlText } from '../utils/soql-text';
import { RecordTypeDataService } from './record-type-data.service';
import { Stores } from './stores';

type VolumeFields = Omit<VolumenPotencial, keyof SmartStore | 'Id'>;
type StoredVolume = Pick<VolumenPotencial, 'Id' | 'KX_fld_jm__c' | 'KX_fld_volumen__c'>;

interface ProductNode {
  Id: string;
  KX_fld_jmDescripcionMarca__r: { KX_fld_padre__c: string | null } | null;
}

const volumeObject = 'KX_obj_volPotencial__c';

/** The products of a point of sale in the Lumaro programme, and the volume expected of each. */
@Injectable({ providedIn: 'root' })
export class ResegmentacionLumaroDataService {
  /** The screen takes this very list and edits it in place. */
  listadoSkuResegmentacion: ResegmentacionLumaro[] = [];

  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly recordTypes = inject(RecordTypeDataService);

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.listadoSkuResegmentacion = [];
  }

  async getListadoResegmentacion(accountId: string): Promise<ResegmentationList | undefined> {
    this.clear();
    const answer = await this.apex.get<ResegmentationAnswer>(
      `getResegmentar/${encodeURIComponent(accountId)}`,
      { loading: 'Descargando listado SKUs...', task: 'recuperar la resegmentación' },
    );
    if (!answer) return undefined;
    const { mensajeInformativo: mensaje, distribuidores, lstVolumenEstimado: listadoSku } = answer;
    this.listadoSkuResegmentacion = listadoSku;
    return { mensaje, distribuidores, listadoSku };
  }

  guardarResegmentar(
    accountId: string,
    listadoResegmentacion: ResegmentacionLumaro[],
  ): Promise<ResegmentationList | undefined> {
    // After a failed read the screen has a list of its own; the potential volumes come from it too.
    this.listadoSkuResegmentacion = listadoResegmentacion;
    return this.post('postGuardarResegmentar', accountId, listadoResegmentacion, {
      loading: 'Guardando...',
      task: 'grabar la resegmentación',
      success: ['Grabación realizada', 'La resegmentación se ha grabado correctamente.'],
    });
  }

  resegmentar(
    accountId: string,
    listadoResegmentacion: ResegmentacionLumaro[],
  ): Promise<ResegmentationList | undefined> {
    return this.post('postEnviarResegmentar', accountId, listadoResegmentacion, {
      loading: 'Resegmentando...',
      task: 'enviar la resegmentación',
      success: ['Resegmentación realizada', 'La resegmentación se ha enviado correctamente.'],
    });
  }

  /** Brings the potential volumes of the point of sale in line with the list as it is now. */
  async resegmentarCrearvolumen(pdvId: string): Promise<void> {
    const lines = structuredClone(this.listadoSkuResegmentacion);
    if (!lines.length) return;
    try {
      await this.crearVol(await this.volumesOf(lines, pdvId), pdvId);
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(failedRequest('guardar los volúmenes potenciales', error));
    }
  }

  /** Gives the list that the org holds after the change. */
  private async post(
    route: string,
    accountId: string,
    lines: ResegmentacionLumaro[],
    texts: { loading: string; task: string; success: [title: string, message: string] },
  ): Promise<ResegmentationList | undefined> {
    const lstResegmentar = lines.map(({ id, idProducto, volEstimado }) => ({
      id,
      idProducto,
      volEstimado,
    }));
    const path = `${route}/${encodeURIComponent(accountId)}`;
    if (!(await this.apex.post(path, { lstResegmentar }, texts))) return undefined;
    await this.notifications.showAlertAceptar(...texts.success);
    return this.getListadoResegmentacion(accountId);
  }

  /**
   * A volume belongs to the node above the product's own in the tree of materials; products of one
   * node add up.
   */
  private async volumesOf(lines: ResegmentacionLumaro[], pdv: string): Promise<VolumeFields[]> {
    const type = this.recordTypes.getRecordTypeByDeveloperName('KX_rt_propio', volumeObject);
    const RecordTypeId = type?.Id;
    if (!RecordTypeId) throw new Error('The record type of own volumes is unknown');
    const ids = lines.map(({ idProducto }) => soqlText(idProducto)).join(',');
    const products = await this.http.getAll<ProductNode>(
      `SELECT KX_fld_jmDescripcionMarca__r.KX_fld_padre__c,Id FROM Product2 where Id IN (${ids})`,
    );
    const volumes = new Map<string, number>();
    for (const { Id, KX_fld_jmDescripcionMarca__r: own } of products) {
      const node = own?.KX_fld_padre__c;
      if (!node) throw new Error(`Product ${Id} has no place in the tree`);
      const { volEstimado } = lines.find(({ idProducto }) => idProducto === Id)!;
      volumes.set(node, (volumes.get(node) ?? 0) + volEstimado);
    }
    return [...volumes].map(([KX_fld_jm__c, KX_fld_volumen__c]) => ({
      KX_fld_jm__c,
      KX_fld_jm2__c: '',
      KX_fld_tipo__c: '2',
      KX_fld_pdv__c: pdv,
      KX_fld_volumen__c,
      RecordTypeId,
    }));
  }

  /** The first stored volume of a node decides whether anything is sent for it. */
  private async crearVol(fields: VolumeFields[], pdv: string): Promise<void> {
    const stored = await this.getVolumenesByPdv(pdv);
    const requests = fields.flatMap((volume): Promise<unknown>[] => {
      const { KX_fld_jm__c, KX_fld_volumen__c } = volume;
      const ofNode = stored.filter((one) => one.KX_fld_jm__c === KX_fld_jm__c);
      if (!ofNode.length) return [this.http.createRecord(volumeObject, volume)];
      if (ofNode[0].KX_fld_volumen__c === KX_fld_volumen__c) return [];
      return ofNode
        .filter((one) => one.KX_fld_volumen__c !== KX_fld_volumen__c)
        .map(({ Id }) => this.updateField({ Id, KX_fld_volumen__c }));
    });
    await Promise.all(requests);
  }

  private getVolumenesByPdv(pdv: string): Promise<StoredVolume[]> {
    return this.http.getAll(
      `select Id, RecordTypeId, KX_fld_jm2__c, KX_fld_jm__c, KX_fld_pdv__c, KX_fld_tipo__c, KX_fld_volumen__c from ${volumeObject} where KX_fld_pdv__c = ${soqlText(pdv)}`,
    );
  }

  private updateField({ Id, KX_fld_volumen__c }: Omit<StoredVolume, 'KX_fld_jm__c'>) {
    return this.http.updateRecord(`${volumeObject}/${Id}`, { KX_fld_volumen__c });
  }
}
