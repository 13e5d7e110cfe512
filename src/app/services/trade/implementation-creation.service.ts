import { inject, Injectable } from '@angular/core';
import { Implementacion } from '../../models/trade-marketing';
import { ApexRefusal, ApexService } from '../apex.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { UserDataService } from '../data/user-data.service';
import { HttpService } from '../http.service';
import { LoadingService } from '../loading.service';
import { isRefusal } from '../saving.service';
import { soqlText } from '../utils/soql-text';
import {
  implementationRequest,
  sheetOf,
  type ImplementacionFrostel,
  type ImplementationAnswer,
  type MainMaterials,
} from './cooling-order';
import {
  isOpen,
  noteSaved,
  plainCreation,
  takeOver,
  takeOverOrder,
  wishFor,
  type MaterialRequest,
} from './request-progress';

const materials = 'Velmo_obj_material__c';
const parts = 'Velmo_obj_cupoSolicitadoEnImplementacion__c';

/** Has the org make the implementations of a request, and each of them once, whatever becomes of the answers. */
@Injectable({ providedIn: 'root' })
export class ImplementationCreationService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly loading = inject(LoadingService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly users = inject(UserDataService);

  /** Fails when those of one sheet cannot be read. */
  async mainMaterials(items: ImplementacionFrostel[]): Promise<MainMaterials> {
    const sheets = items.map(sheetOf);
    const codes = await Promise.all(sheets.map((sheet) => this.dameCodigoMaterialPLV(sheet)));
    return Object.fromEntries(sheets.map((sheet, at) => [sheet, codes[at]]));
  }

  /**
   * Asks the org what it holds, before the first of a request is sent and whenever an answer may be lost. Gives the
   * number of a service order that it has accepted meanwhile.
   */
  async settle(request: MaterialRequest): Promise<string | undefined> {
    const { apiName } = this.implementations;
    const rows = await this.http.getAll(
      `SELECT Id, Velmo_fld_fichaPromocional__c, Velmo_fld_cupoSolicitado__c, Velmo_fld_actividad__c, Velmo_fld_codigoPedido__c, Velmo_fld_codigoODSFrostel__c, Velmo_fld_proyecto__c, Velmo_fld_contactDiaAnt__c FROM ${apiName} WHERE Velmo_fld_cuenta__c = ${soqlText(request.account.Id)} AND CreatedById = ${soqlText(this.users.userId)} ORDER BY Id`,
    );
    const held = rows.map((row) => new Implementacion(row));
    const { progress } = request;
    takeOver(request, held);
    for (const { Id } of held.filter((row) => progress.surplus.includes(row.Id)))
      await this.remove(Id).catch((error: unknown) => {
        // What cannot be removed now has to be before more is sent, unless the org never allows it.
        if (!isRefusal(error)) throw error;
        console.error(error);
      });
    progress.surplus = [];
    return takeOverOrder(progress, held);
  }

  /** Sends what the org does not have, all at once. Gives the reason for each sheet that has failed. */
  async create(request: MaterialRequest): Promise<Map<ImplementacionFrostel, unknown>> {
    const open = request.items.filter(isOpen);
    const plain = open.filter((item) => !item.requiereImplementacion);
    const toSave = open.filter((item) => item.requiereImplementacion);
    const failures = new Map<ImplementacionFrostel, unknown>();
    const attempt = async (items: ImplementacionFrostel[], send: () => Promise<void>) => {
      for (const item of items) item.enviada = wishFor(item, request);
      try {
        await send();
        for (const item of items) item.creada = true;
      } catch (error) {
        console.error(error);
        for (const item of items) failures.set(item, error);
      }
    };
    await Promise.all([
      ...plain.map((item) => attempt([item], () => this.crearImplementacion(item, request))),
      toSave.length ? attempt(toSave, () => this.save(toSave, request)) : undefined,
    ]);
    // An answer may be lost, and a request that was cut off may have come to the org twice.
    if (open.length) await this.settle(request).catch(console.error);
    return failures;
  }

  private async crearImplementacion(
    item: ImplementacionFrostel,
    request: MaterialRequest,
  ): Promise<void> {
    const body = plainCreation(item, request);
    await this.loading.during('Creando implementación ...', () =>
      this.apex.request('crearImplementacion', { body }),
    );
  }

  private async save(items: ImplementacionFrostel[], request: MaterialRequest): Promise<void> {
    const body = implementationRequest(items, request.materials, request.account);
    const answer = await this.loading.during('Consultando stock disponible', () =>
      this.apex.request<ImplementationAnswer>('crearImplementacionGuardar', { body }),
    );
    if (!answer.listaImplementaciones.length)
      throw new ApexRefusal(answer.codigoRespuesta, '', answer);
    noteSaved(request.progress, answer);
  }

  private async dameCodigoMaterialPLV(sheet: string): Promise<string[]> {
    const type = this.recordTypes.getRecordTypeByDeveloperName('Velmo_rt_principal', materials);
    if (!type?.Id) throw new Error('The record type of main material is not known');
    const { records } = await this.http.get<{ Velmo_fld_codigoMaterialPLV__c: string }>(
      `SELECT VELMO_fld_codigoMaterialPLV__c FROM ${materials} WHERE VELMO_fld_fichaPromocional__c = ${soqlText(sheet)} AND RecordTypeId = ${soqlText(type.Id)}`,
    );
    return records.map((material) => material.Velmo_fld_codigoMaterialPLV__c);
  }

  /** With what was asked for beside its main material. */
  private async remove(id: string): Promise<void> {
    const rows = await this.http.getAll<{ Id: string }>(
      `SELECT Id FROM ${parts} WHERE Velmo_fld_implementacion__c = ${soqlText(id)}`,
    );
    for (const { Id } of rows) await this.http.deleteRecord(parts, Id);
    await this.http.deleteRecord(this.implementations.apiName, id);
  }
}
