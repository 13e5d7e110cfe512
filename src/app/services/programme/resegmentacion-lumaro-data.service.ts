import { inject, Injectable } from '@angular/core';
import type { VolumenPotencial } from '../../models/potential-volume';
import {
  distributorChoices,
  type ResegmentacionLumaro,
  type ResegmentationAnswer,
  type ResegmentationList,
} from '../../models/resegmentation';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { ApexService } from '../org/apex.service';
import { HttpService } from '../org/http.service';
import { SavingService } from '../saving/saving.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { uniqueRecords } from '../utils/lists';
import { failedRequestMessage } from '../utils/messages';
import { soqlText } from '../utils/soql-text';
import type { ReadOptions } from './read-options';
import { VolumenPotencialDataService } from './volumen-potencial-data.service';

type StoredVolume = Pick<VolumenPotencial, 'Id' | 'KX_fld_jm__c' | 'KX_fld_volumen__c'>;

interface ProductNode {
  Id: string;
  KX_fld_jmDescripcionMarca__r: { KX_fld_padre__c: string | null } | null;
}

/**
 * Texts for the end of the message "Error en la peticion para …" if the product list can't be saved or sent.
 */
export const resegmentationTasks = {
  guardarResegmentar: 'grabar la resegmentación',
  resegmentar: 'enviar la resegmentación',
};

const requiredLists = ['lstVolumenEstimado'];
const listRoute = (accountId: string) => `getResegmentar/${encodeURIComponent(accountId)}`;

/**
 * Reads, saves and sends the product list for the resegmentation of a point of sale in the Lumaro programme.
 * The list contains the volume of each product that the point of sale is expected to buy.
 */
@Injectable({ providedIn: 'root' })
export class ResegmentacionLumaroDataService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly saving = inject(SavingService);
  private readonly stores = inject(Stores);
  private readonly volumes = inject(VolumenPotencialDataService);

  /**
   * Number of save requests so far, including failed ones. If it has increased since a screen read a product
   * list, that list may be outdated.
   */
  saveCount = 0;
  /** Resolves when the potential volumes from all saved product lists have been sent to the org. */
  volumesWritten: Promise<void> = Promise.resolve();

  /**
   * Returns the product list for the resegmentation of a point of sale. If it can't be read, tells the user
   * and returns undefined.
   */
  async getListadoResegmentacion(
    accountId: string,
    readOptions?: ReadOptions,
  ): Promise<ResegmentationList | undefined> {
    const answer = await this.apex.get<ResegmentationAnswer>(listRoute(accountId), {
      loading: 'Descargando listado SKUs...',
      task: 'recuperar la resegmentación',
      requiredLists,
      ...readOptions,
    });
    return (
      answer && {
        mensaje: answer.mensajeInformativo ?? '',
        distribuidores: distributorChoices(answer.distribuidores ?? []),
        listadoSku: uniqueRecords(answer.lstVolumenEstimado, 'id'),
      }
    );
  }

  /**
   * Saves the product list, and then updates the potential volumes in the background. Returns whether the org
   * has accepted the list. If not, tells the user.
   */
  async guardarResegmentar(accountId: string, lines: ResegmentacionLumaro[]): Promise<boolean> {
    const isDone = async () => {
      const { lstVolumenEstimado: orgLines } = await this.apex.request<ResegmentationAnswer>(
        listRoute(accountId),
        { requiredLists },
      );
      const volumes = new Map(orgLines.map((line) => [line.idProducto, line.volEstimado]));
      return lines.every((line) => volumes.get(line.idProducto) === line.volEstimado);
    };
    const options = { task: resegmentationTasks.guardarResegmentar, isDone };
    const isSaved = await this.post('postGuardarResegmentar', accountId, lines, options);
    if (isSaved) void this.resegmentarCrearvolumen(accountId, lines);
    return isSaved;
  }

  /** Sends the final product list, with which the org starts the resegmentation. */
  resegmentar(accountId: string, lines: ResegmentacionLumaro[]): Promise<boolean> {
    const { resegmentar: task } = resegmentationTasks;
    return this.post('postEnviarResegmentar', accountId, lines, { task });
  }

  /**
   * Updates the potential volumes of the point of sale to match its product list. This happens in the
   * background, so a message about a failure can appear on any page. Each update waits for the previous one.
   * Otherwise, both could create the same potential volume.
   */
  resegmentarCrearvolumen(pdvId: string, lines: ResegmentacionLumaro[]): Promise<void> {
    const previous = this.volumesWritten;
    this.volumesWritten = this.stores.whileSaving(async () => {
      await previous;
      await this.crearVolumenes(pdvId, lines);
    });
    return this.volumesWritten;
  }

  private async post(
    route: string,
    accountId: string,
    lines: ResegmentacionLumaro[],
    options: Parameters<ApexService['post']>[2],
  ): Promise<boolean> {
    const lstResegmentar = lines.map(({ id, idProducto, volEstimado }) => ({
      id,
      idProducto,
      volEstimado,
    }));
    const path = `${route}/${encodeURIComponent(accountId)}`;
    this.saveCount++;
    return !!(await this.apex.post(path, { lstResegmentar }, options));
  }

  private async crearVolumenes(pdvId: string, lines: ResegmentacionLumaro[]): Promise<void> {
    if (!lines.length) return;
    try {
      await this.crearVol(pdvId, await this.fetchVolumesByNode(lines));
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(
        failedRequestMessage('guardar los volúmenes potenciales', error),
      );
    }
  }

  /**
   * Returns the total volume of the products in each pack format, such as kegs of 50 litres. The key is the
   * ID of the pack format in the tree of products, where it is the parent of the product's own node.
   */
  private async fetchVolumesByNode(lines: ResegmentacionLumaro[]): Promise<Map<string, number>> {
    const ids = lines.map(({ idProducto }) => soqlText(idProducto)).join(',');
    const products = await this.http.getAll<ProductNode>(
      `SELECT KX_fld_jmDescripcionMarca__r.KX_fld_padre__c,Id FROM Product2 where Id IN (${ids})`,
    );
    const volumes = new Map<string, number>();
    for (const { Id, KX_fld_jmDescripcionMarca__r: ownNode } of products) {
      const parentId = ownNode?.KX_fld_padre__c;
      if (!parentId) throw new Error(`Product ${Id} has no place in the tree`);
      const { volEstimado } = lines.find(({ idProducto }) => idProducto === Id)!;
      volumes.set(parentId, (volumes.get(parentId) ?? 0) + Number(volEstimado));
    }
    return volumes;
  }

  /**
   * Creates or updates the potential volumes of a point of sale. There is one for each pack format, such as
   * kegs of 50 litres. If the first volume that the org has for a pack format is already right, sends nothing
   * for it.
   */
  private async crearVol(KX_fld_pdv__c: string, volumes: Map<string, number>): Promise<void> {
    const type = this.recordTypes.getRecordTypeByDeveloperName(
      'KX_rt_propio',
      this.volumes.apiName,
    );
    const RecordTypeId = type?.Id;
    if (!RecordTypeId) throw new Error('The record type of own volumes is unknown');
    const storedVolumes = await this.getVolumenesByPdv(KX_fld_pdv__c);
    const failures: unknown[] = [];
    const addFailure = (failure: unknown) => failures.push(failure);
    const saves = [...volumes].flatMap(([KX_fld_jm__c, KX_fld_volumen__c]): Promise<boolean>[] => {
      const volumesOfNode = storedVolumes.filter((row) => row.KX_fld_jm__c === KX_fld_jm__c);
      const differs = (row: StoredVolume) => Number(row.KX_fld_volumen__c) !== KX_fld_volumen__c;
      if (volumesOfNode.length)
        return (differs(volumesOfNode[0]) ? volumesOfNode.filter(differs) : []).map((row) =>
          this.saving.update(this.volumes.apiName, row, { KX_fld_volumen__c }, addFailure),
        );
      const volume = Object.assign(this.volumes.createVolumenPotencialObject(), {
        ...{ KX_fld_jm__c, KX_fld_pdv__c, KX_fld_volumen__c, RecordTypeId },
        KX_fld_tipo__c: '2',
      });
      return [this.volumes.create(volume, addFailure)];
    });
    await Promise.all(saves);
    if (failures.length) throw failures[0];
  }

  private getVolumenesByPdv(pdv: string): Promise<StoredVolume[]> {
    return this.http.getAll(
      `select Id, RecordTypeId, KX_fld_jm2__c, KX_fld_jm__c, KX_fld_pdv__c, KX_fld_tipo__c, KX_fld_volumen__c from ${this.volumes.apiName} where KX_fld_pdv__c = ${soqlText(pdv)}`,
    );
  }
}
