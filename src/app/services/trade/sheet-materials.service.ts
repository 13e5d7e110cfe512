/*
 * Builds SOQL queries about the materials of promotional sheets and about the parts requested for
 * installations, and sends them through `HttpService.getAll`. Both queries for materials filter by
 * a record type, whose ID `typeId` looks up before the request is sent, so they fail if that
 * record type isn't known yet. Values that go into a condition pass through `soqlText` first. No
 * result is kept here, so each call reads from the org again.
 */
import { inject, Injectable } from '@angular/core';
import { Material } from '../../models/material';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { HttpService } from '../org/http.service';
import { soqlText } from '../utils/soql-text';
import { sheetIdOf, type ImplementacionFrostel, type MainMaterials } from './cooling-order';
import type { RequestedPart } from './requested-parts';

const materialObject = 'Velmo_obj_material__c';

export const requestedPartObject = 'Velmo_obj_cupoSolicitadoEnImplementacion__c';

/**
 * Reads from the org which materials belong to a promotional sheet, and which were requested for an
 * installation.
 */
@Injectable({ providedIn: 'root' })
export class SheetMaterialsService {
  private readonly http = inject(HttpService);
  private readonly recordTypes = inject(RecordTypeDataService);

  /**
   * Returns the codes of the main materials of each promotional sheet, such as parasols. Rejects if some of
   * them can't be read.
   */
  async mainMaterials(items: ImplementacionFrostel[]): Promise<MainMaterials> {
    const sheetIds = items.map(sheetIdOf);
    // One query runs per item, all at the same time. `Promise.all` keeps the order of `sheetIds`,
    // so `codes[index]` belongs to the sheet at that index, whichever response arrives first.
    const codes = await Promise.all(sheetIds.map((sheetId) => this.dameCodigoMaterialPLV(sheetId)));
    // If two items have the same sheet ID, the result has a single key for them.
    return Object.fromEntries(sheetIds.map((sheetId, index) => [sheetId, codes[index]]));
  }

  /**
   * Returns the secondary materials of a promotional sheet, such as stickers, which users add to the main
   * material.
   */
  async dameMaterialSecundario(sheetId: string): Promise<Material[]> {
    // The ID comes back from `typeId` already converted by `soqlText`, so it must not be converted
    // again here.
    const secondaryCondition = `RecordTypeId = ${this.typeId('Velmo_rt_secundario')}`;
    const records = await this.http.getAll(
      `SELECT Id, VELMO_fld_fichaPromocional__c, VELMO_fld_materialPLV__c, VELMO_fld_codigoMaterialPLV__c, Name, VELMO_fld_nombreMaterialPLV__c, VELMO_fld_prioridad__c, RecordTypeId, VELMO_fld_tipo__c FROM ${materialObject} WHERE VELMO_fld_fichaPromocional__c = ${soqlText(sheetId)} AND ((${secondaryCondition} AND VELMO_fld_tipo__c != 'Pegatina') OR (${secondaryCondition} AND VELMO_fld_tipo__c = 'Pegatina'))`,
    );
    return records.map((row) => new Material(row));
  }

  async partsOf(implementations: { Id: string }[]): Promise<RequestedPart[]> {
    // SOQL doesn't accept an empty `IN ()`, so an empty list is answered without a request.
    if (!implementations.length) return [];
    const ids = implementations.map(({ Id }) => soqlText(Id)).join(', ');
    return this.http.getAll<RequestedPart>(
      `SELECT Id, Velmo_fld_cupoAEnviar__c, Velmo_fld_tipoDeMaterial__c, Velmo_fld_nombreMaterialPLV__c, Velmo_fld_cupoSolicitado__c, Velmo_fld_implementacion__c FROM ${requestedPartObject} WHERE Velmo_fld_implementacion__c IN (${ids})`,
    );
  }

  private async dameCodigoMaterialPLV(sheetId: string): Promise<string[]> {
    const records = await this.http.getAll<{ Velmo_fld_codigoMaterialPLV__c: string }>(
      `SELECT VELMO_fld_codigoMaterialPLV__c FROM ${materialObject} WHERE VELMO_fld_fichaPromocional__c = ${soqlText(sheetId)} AND RecordTypeId = ${this.typeId('Velmo_rt_principal')}`,
    );
    // SOQL ignores the case of field names, but JavaScript doesn't. The property must be spelled
    // as in the response, even though the query writes the prefix in capitals.
    return records.map((material) => material.Velmo_fld_codigoMaterialPLV__c);
  }

  private typeId(name: string): string {
    const type = this.recordTypes.getRecordTypeByDeveloperName(name, materialObject);
    // Stops before a query with an undefined ID is sent. The callers are async, so they reject
    // instead of throwing.
    if (!type?.Id) throw new Error(`The record type ${name} of ${materialObject} is not known`);
    return soqlText(type.Id);
  }
}
