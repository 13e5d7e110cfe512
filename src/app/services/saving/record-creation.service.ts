import { inject, Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { UserDataService } from '../data/user-data.service';
import { HttpService } from '../org/http.service';
import { isCreatedIn, OrgClock, type OrgTime } from '../org/org-clock';
import { Stores } from '../screen/stores';
import { isRefusal } from '../utils/messages';
import { isStored, isTimeOfChange } from '../utils/same-value';
import { soqlText } from '../utils/soql-text';
import { lostResponseTimeout, repeatedSaveTimeout, withTimeout } from '../utils/with-timeout';
import { RecordUpdateService } from './record-update.service';

/** Objects whose fields have no default values in the org: a field that is sent empty stays empty. */
const objectsWithoutDefaults = [
  'Otros_temas_a_tratar_visita__c',
  'Plan_operativo_del_mes_visita__c',
  'Punto_reunion_especifico_visita__c',
  'Resultado_visita__c',
  'Seguimiento__c',
  'Valoracion_visita__c',
  'Velmo_obj_planDeAccion__c',
];

/**
 * Objects for which two identical records are always a mistake, so that one of them can be deleted. For all
 * other objects, duplicates are only recognized by their key `Velmo_fld_idVelmo__c`.
 */
const objectsWithoutDuplicates = [
  ...objectsWithoutDefaults,
  'Condiciones_comerciales__c',
  'Contact',
  'KX_obj_volPotencial__c',
  'Velmo_obj_Campanias__c',
  'Velmo_obj_alertas__c',
  'Velmo_obj_autoevaluaciongcc__c',
];

/** New record in the form in which it is sent to the org. */
interface NewRecord {
  /** Name of the record's object in the org, such as "Contact". */
  object: string;
  fields: Row;
  /** Whether to send empty fields too. If they are left out, the org fills in its default values. */
  withEmptyFields: boolean;
}

interface Attempt extends NewRecord {
  /**
   * Period in which the org can have created the record: from the first request to the end of the latest one,
   * on the org's clock.
   */
  period: Partial<OrgTime>;
}

/**
 * Creates records in the org, each only once. If a response is lost, looks for the record in the org before
 * sending it again.
 */
@Injectable({ providedIn: 'root' })
export class RecordCreationService {
  private readonly http = inject(HttpService);
  private readonly updates = inject(RecordUpdateService);
  private readonly clock = inject(OrgClock);
  private readonly stores = inject(Stores);
  private readonly users = inject(UserDataService);
  /** Latest attempt to create each record. Removed if the org rejects the record. */
  private readonly attempts = new WeakMap<object, Attempt>();
  /** IDs of the records that this tablet has created. None of them can be another new record. */
  private readonly createdIds = new Set<string>();

  /** Whether this tablet has sent the new record, and the org has not rejected it. */
  wasSent(record: object): boolean {
    return this.attempts.has(record);
  }

  /**
   * Creates the record and returns its ID. Sends exactly the given `fields` or, without `fields`, all fields
   * that have a value. For a retry, pass the same `record` object, so that it isn't created twice.
   */
  async create<T extends object>(record: T, object: string, fields?: (keyof T)[]): Promise<string> {
    return (
      (await this.findCreated(record, repeatedSaveTimeout)) ??
      (await this.send(record, {
        object,
        fields: this.fieldsOf(record, fields),
        withEmptyFields: !!fields,
      }))
    );
  }

  /** Sends the fields that have changed since the new record was last sent. */
  async sendChanges<T extends object>(record: T, fields?: (keyof T)[]): Promise<void> {
    const attempt = this.attempts.get(record)!;
    // Also compare the fields that were sent before. They can be missing in `fields` if the user has emptied
    // them since.
    const names = fields && [...(Object.keys(attempt.fields) as (keyof T)[]), ...fields];
    const currentFields = this.fieldsOf(record, names);
    const changes = Object.entries(currentFields).filter(
      ([name, value]) => value !== attempt.fields[name],
    );
    if (!changes.length) return;
    await this.updates.update(attempt.object, record, Object.fromEntries(changes));
    attempt.fields = currentFields;
  }

  private fieldsOf<T extends object>(record: T, names?: (keyof T)[]): Row {
    const { Id: _id, ...fields } = this.http.cleanObj({ ...record } as Row);
    return names ? Object.fromEntries(names.map((name) => [name, fields[name as string]])) : fields;
  }

  private async send(record: object, newRecord: NewRecord): Promise<string> {
    const period = this.attempts.get(record)?.period ?? { from: this.clock.now?.from };
    this.attempts.set(record, { ...newRecord, period });
    const fields = newRecord.withEmptyFields
      ? newRecord.fields
      : withoutEmptyFields(newRecord.fields);
    try {
      const { id } = await this.http.createRecord(newRecord.object, fields);
      this.createdIds.add(id);
      return id;
    } catch (error) {
      if (isRefusal(error)) this.attempts.delete(record);
      // The org may have created the record although it reported a server error or its response was lost.
      const id = await this.findCreated(record).catch(() => undefined);
      if (id) return id;
      throw error;
    } finally {
      period.until = this.clock.now?.until;
    }
  }

  /** Returns the ID of the record if the org has created it although the response was lost. */
  async findCreated(record: object, timeout = lostResponseTimeout): Promise<string | undefined> {
    const attempt = this.attempts.get(record);
    if (!attempt) return undefined;
    const matches = this.findMatches(attempt, { from: attempt.period.from });
    const [id] = await withTimeout(matches, timeout);
    if (id) this.createdIds.add(id);
    return id;
  }

  /**
   * Deletes duplicates of a new record. When a connection breaks, the browser may repeat the request by
   * itself, and the org then creates the record again.
   *
   * Duplicates without the key `Velmo_fld_idVelmo__c` are recognized by their values and creation time. They
   * are only deleted for objects in `objectsWithoutDuplicates`. An identical record that the user has created
   * earlier on another tablet is not deleted.
   */
  deleteDuplicates(
    record: object,
    ownId: string,
    noteDeleted: (id: string) => void,
  ): Promise<void> {
    const deletion = this.findDuplicates(record, ownId)
      .then(async ([object, ids]) => {
        for (const id of ids) {
          await this.http.deleteRecord(object, id);
          noteDeleted(id);
        }
      })
      .catch(console.error);
    this.stores.duplicateCleanup = this.stores.duplicateCleanup.then(() => deletion);
    return deletion;
  }

  private async findDuplicates(record: object, ownId: string): Promise<[string, string[]]> {
    const attempt = this.attempts.get(record)!;
    const { object, fields, period } = attempt;
    const isRecognizable =
      !!fields['Velmo_fld_idVelmo__c'] ||
      (objectsWithoutDuplicates.includes(object) && period.from && period.until);
    const matches = isRecognizable ? await this.findMatches(attempt, period) : [];
    return [object, matches.filter((id) => id !== ownId)];
  }

  /**
   * Returns the IDs of the org's records that could be the new record. If the new record has the key
   * `Velmo_fld_idVelmo__c`, they are found by that key. Otherwise, a record matches if the same user has
   * created it in the given period, if it has the same values, and if it is not known as another record that
   * this tablet has created.
   */
  private async findMatches(
    { object, fields }: NewRecord,
    { from = -Infinity, until = Infinity }: Partial<OrgTime>,
  ): Promise<string[]> {
    const expected = Object.entries(
      objectsWithoutDefaults.includes(object) ? fields : withoutEmptyFields(fields),
    ).filter(([name]) => !isTimeOfChange(name));
    const key = fields['Velmo_fld_idVelmo__c'];
    const creatorCondition = `CreatedById = ${soqlText(this.users.userId)}`;
    const condition = key
      ? `Velmo_fld_idVelmo__c = ${soqlText(key as string)} AND ${creatorCondition}`
      : `${creatorCondition} ORDER BY CreatedDate DESC LIMIT 200`;
    const names = new Set(['Id', 'CreatedDate', ...expected.map(([name]) => name)]);
    const rows = await this.http.getAll<Row & { Id: string; CreatedDate: string }>(
      `SELECT ${[...names].join(', ')} FROM ${object} WHERE ${condition}`,
    );
    const hasSameValues = (row: Row) => expected.every((field) => isStored(row, field));
    return rows
      .filter(
        (row) =>
          key ||
          (!this.createdIds.has(row.Id) && isCreatedIn({ from, until }, row) && hasSameValues(row)),
      )
      .map(({ Id }) => Id);
  }
}

/**
 * Returns the fields that have a value. Empty fields are not sent, so that the org can fill in its default
 * values. They are not compared with the org's records either, because the org may have filled them in.
 */
const withoutEmptyFields = (fields: Row) =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([, value]) => value !== undefined && value !== '' && typeof value !== 'object',
    ),
  );
