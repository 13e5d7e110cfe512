import { inject, Injectable } from '@angular/core';
import type { Row } from '../../../models/record';
import { DescuentosService } from '../../../services/data/descuentos.service';
import { PoliticaComercialService } from '../../../services/data/politica-comercial.service';
import { HttpService } from '../../../services/http.service';
import { PolicyState } from '../../../services/policy/policy-lines';
import { SavingService } from '../../../services/saving.service';
import { inBlocks } from '../../../services/utils/lists';
import { saveAll } from '../../../services/utils/save-all';
import { soqlText } from '../../../services/utils/soql-text';
import { changedFields, changesOf, type Excepcion } from './excepcion';
import { ExceptionEdits } from './exception-edits';

const policies = 'Lum_obj_politicacomercial__c';
const productCode = 'Lum_fld_productoKX__r.KX_fld_materialCodNum__c';
/** The others are left as they are. */
const changeable = [
  PolicyState.Approved,
  PolicyState.New,
  PolicyState.Pending,
  PolicyState.Deleted,
];
/** So many are on their way at once. */
const atOnce = 25;

/** A policy line as the org holds it. */
interface HeldLine extends Row {
  Id: string;
  Lum_fld_pdv__c: string;
  Lum_fld_productoKX__r: { KX_fld_materialCodNum__c: string };
}

type Note = (failure: unknown) => unknown;

/** Makes policy lines of exceptions: new ones, or such that wait for their approval. */
@Injectable({ providedIn: 'root' })
export class ExceptionPoliciesService {
  private readonly discounts = inject(DescuentosService);
  private readonly edits = inject(ExceptionEdits);
  private readonly http = inject(HttpService);
  private readonly lines = inject(PoliticaComercialService);
  private readonly saving = inject(SavingService);

  /** Gives those that the org has not taken, and the last reason. Sent again, only what it lacks goes. */
  async save(
    exceptions: Excepcion[],
    estado: string,
  ): Promise<{ left: Excepcion[]; reason: unknown }> {
    const left: Excepcion[] = [];
    let reason: unknown;
    for (const block of inBlocks(exceptions, atOnce)) {
      const held = this.find(block);
      const result = await saveAll(block, (one, note) => this.saveOne(one, held, estado, note));
      left.push(...result.left);
      reason = result.reason ?? reason;
    }
    return { left, reason };
  }

  /** The line first: a discount that is marked is in no list any more. */
  private async saveOne(
    exception: Excepcion,
    held: Promise<HeldLine[]>,
    estado: string,
    note: Note,
  ): Promise<boolean> {
    const { discount } = exception;
    const isSent = estado === PolicyState.Pending;
    const isSaved =
      (await this.saveLine(exception, held, estado, note)) &&
      (!isSent ||
        (await this.saving.update(
          this.discounts,
          discount,
          { Lum_fld_PoliticaCreada__c: true },
          note,
          { isStep: true },
        )));
    if (!isSaved) return false;
    this.edits.tick([discount.Id], false);
    if (isSent) this.edits.forget(discount.Id);
    else if (exception.isEdited) this.edits.note(discount.Id, { isSaved: true });
    return true;
  }

  private async saveLine(
    exception: Excepcion,
    held: Promise<HeldLine[]>,
    estado: string,
    note: Note,
  ): Promise<boolean> {
    try {
      const lines = (await held).filter(isOf(exception));
      if (!lines.length) {
        await this.create(exception, estado);
        return true;
      }
      const changes = changesOf(exception, estado);
      const saved = lines
        .filter((line) => !holds(line, changes))
        .map((line) => this.lines.updateLine(line, changes, note));
      return (await Promise.all(saved)).every((isSaved) => isSaved);
    } catch (error) {
      console.error(error);
      note(error);
      return false;
    }
  }

  /** Where the connection breaks, the org may have made the line all the same, and more than once. */
  private async create(exception: Excepcion, estado: string): Promise<void> {
    const outlet = exception.discount.Lum_fld_Pdv__c;
    const sent = this.lines.guardarPoliticasxPdv(outlet, [{ ...exception.line!, estado }]);
    await sent.catch(() => undefined);
    const lines = await this.find([exception]).catch(() => []);
    if (!lines.some((line) => holds(line, changesOf(exception, estado)))) await sent;
    if (lines.length < 2) return;
    const ids = lines.map(({ Id }) => Id);
    await this.lines.removeTwins(outlet, ids).catch(console.error);
  }

  /** The lines that there are for these points of sale and products, of whichever distributor. */
  private find(exceptions: Excepcion[]): Promise<HeldLine[]> {
    const fields = ['Id', 'Lum_fld_pdv__c', productCode, ...changedFields];
    const outlets = exceptions.map(({ discount }) => discount.Lum_fld_Pdv__c);
    const codes = exceptions.map(({ line }) => line!.codigoProducto!);
    return this.http.getAll<HeldLine>(
      `SELECT ${fields.join(', ')} FROM ${policies}` +
        ` WHERE Lum_fld_pdv__c IN (${listOf(outlets)}) AND ${productCode} IN (${listOf(codes)})` +
        ` AND Lum_fld_estado__c IN (${listOf(changeable)}) ORDER BY Id`,
    );
  }
}

const listOf = (values: string[]) => [...new Set(values)].map(soqlText).join(',');

const isOf =
  ({ discount, line }: Excepcion) =>
  (held: HeldLine) =>
    held.Lum_fld_pdv__c === discount.Lum_fld_Pdv__c &&
    held.Lum_fld_productoKX__r.KX_fld_materialCodNum__c === line!.codigoProducto;

const holds = (held: HeldLine, changes: Row) =>
  Object.entries(changes).every(([name, value]) => `${held[name] ?? ''}` === `${value}`);
