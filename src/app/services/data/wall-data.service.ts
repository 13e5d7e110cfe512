import { Injectable } from '@angular/core';
import type { SincroRecord } from '../../models/pending-change';
import { Wall } from '../../models/wall';
import { shortId } from '../utils/short-id';
import { isAlive, RecordStore } from './record-store';

/** In-memory store of the messages that colleagues have written on the walls of accounts. */
@Injectable({ providedIn: 'root' })
export class WallDataService extends RecordStore<Wall> {
  readonly apiName = 'Muro__c';
  protected readonly type = Wall;

  readonly setElementsInWall = this.set;

  obtenerMensajesPorUsuario(usuario: string): Wall[] {
    return this.list().filter(({ Destinatario__c }) => Destinatario__c?.includes(shortId(usuario)));
  }

  getCuentaIdWallElements(accountId: string): Wall[] {
    return this.findBy('Velmo_fld_cuenta__c', accountId).filter(isAlive);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Mensaje Muro', ({ Asunto__c }) => Asunto__c ?? '');
  }
}
