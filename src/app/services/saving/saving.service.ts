import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../../device/native-http';
import { originalOf, type Row } from '../../models/record';
import { UserDataService } from '../data/user-data.service';
import { HttpService, isMadeIn, type OrgTime } from '../org/http.service';
import { NotificationsService } from '../screen/notifications.service';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { Stores } from '../screen/stores';
import { isLocalId } from '../utils/local-id';
import { ChangedElsewhere, deletedElsewhere, failedRequest, isRefusal } from '../utils/messages';
import { soqlText } from '../utils/soql-text';

interface Identified {
  Id?: string | null;
  /** The org has refused something of it. */
  __local__?: boolean;
  __locally_deleted__?: boolean;
}

/** What saving asks of a store. */
interface Store<T> {
  readonly apiName: string;
  find(id: string): T | undefined;
  noteCreated(record: T): void;
  noteUpdated(record: T, values: Partial<T>): void;
  noteDeleted(record: T): void;
  noteRefused(record: T, refused?: 'update' | 'deletion'): void;
  remove(record: T): void;
}

/** The store of the record or, where there is none, the name of its object in the org. */
type Place<T extends Identified> = Store<T> | string;

/** Completes "Error en la peticion para …", or tells the user of a refusal in the screen's own words. */
export type Task = string | ((failure: unknown) => unknown);

/**
 * What users write down on a visit or agree with a distributor. The org adds nothing: a field that was sent empty
 * is empty there.
 */
const writtenByUsers = [
  'Otros_temas_a_tratar_visita__c',
  'Plan_operativo_del_mes_visita__c',
  'Punto_reunion_especifico_visita__c',
  'Resultado_visita__c',
  'Seguimiento__c',
  'Valoracion_visita__c',
  'Velmo_obj_planDeAccion__c',
];

/** Of these nobody makes two records that hold the same: the second has come by mistake. */
const noTwoAlike = [
  ...writtenByUsers,
  'Condiciones_comerciales__c',
  'Contact',
  'KX_obj_volPotencial__c',
  'Velmo_obj_Campanias__c',
  'Velmo_obj_alertas__c',
  'Velmo_obj_autoevaluaciongcc__c',
];

/** By object, fields that are only right together. */
const belongTogether: Record<string, string[]> = {
  Condiciones_comerciales__c: ['Fecha_inicio__c', 'Fecha_fin__c'],
  Event: ['StartDateTime', 'EndDateTime'],
  Velmo_obj_planDeAccion__c: ['Velmo_fld_inicio__c', 'Velmo_fld_fin__c'],
};

/**
 * Saves a record: in the org first, in its store once the org has accepted. After a refusal the user
 * has been told, the store shows what the org holds, and the answer is false; the caller keeps what
 * was typed, so that it can be sent again.
 */
@Injectable({ providedIn: 'root' })
export class SavingService {
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly users = inject(UserDataService);
  private readonly refusedFields = inject(RefusedFieldsService);
  /** The last save of each record. */
  private readonly latest = new WeakMap<object, Promise<boolean>>();
  /** New records as they were sent last, unless they were refused. */
  private readonly sent = new WeakMap<object, Row>();
  /** By the org's clock, from the first sending of a new record to the end of the last. */
  private readonly sendings = new WeakMap<object, Partial<OrgTime>>();
  /** Fields that were sent without an answer: nobody knows what the org holds there. */
  private readonly unanswered = new WeakMap<object, Set<string>>();
  /** Fields whose change the org has not taken. */
  private readonly refused = new WeakMap<object, Set<string>>();
  /** By the record's id; a refused one is not kept. */
  private readonly deletions = new Map<string, Promise<boolean>>();

  /**
   * The record takes the id that the org gives it, also when it stands in its store already. Created again,
   * only what was changed since is sent. With a list of fields exactly those go, else all that have a value.
   * After a failure the same record is to be given again: where the answer was lost, the org is asked first
   * whether it has it.
   */
  create<T extends Identified>(
    place: Place<T>,
    record: T,
    task: Task,
    fields?: (keyof T)[],
  ): Promise<boolean> {
    const store = this.storeOf(place);
    return this.inTurn(record, async () => {
      const isNew = isLocalId(record.Id);
      if (!isNew && !this.sent.has(record))
        throw new Error(`${record.Id} is in the org: it is to be updated`);
      const accepted = await this.attempt(task, async () => {
        if (isNew) {
          record.Id =
            (await this.findSent(place, record))[0] ?? (await this.post(place, record, fields));
          const removed = this.removeTwins(place, record).catch(console.error);
          this.stores.twinsRemoved = this.stores.twinsRemoved.then(() => removed);
          // Where there is no store, the screen reads the org again.
          if (typeof place === 'string') await removed;
        }
        await this.sendChanges(place, record, fields);
      });
      if (accepted) store()?.noteCreated(record);
      else if (isNew) store()?.remove(record);
      else store()?.noteRefused(record, 'update');
      return accepted;
    });
  }

  /**
   * Sends what of these fields differs from the stored record or, where the screen gives a copy that the user has
   * edited, from what he has found there. Anything else would undo what somebody else has saved since the sign-in.
   * What a step sets by itself goes out in any case: `isStep`. The stored record takes what was accepted; after a
   * refusal it is as it was, flagged as pending. A function is called once the save before has ended.
   *
   * Fields that belong together, such as the start and end of a visit, are not sent if a colleague has changed one of
   * them: then the record, and the copy too, take the org's values. A record that a colleague has deleted
   * is deleted here as well.
   */
  update<T extends Identified>(
    place: Place<T>,
    record: T,
    changes: Partial<T> | (() => Partial<T> | Promise<Partial<T>>),
    task: Task,
    { isStep = false } = {},
  ): Promise<boolean> {
    const store = this.storeOf(place);
    const held = store()?.find(record.Id ?? '') ?? record;
    const original = originalOf(record);
    return this.inTurn(held, async () => {
      const given = typeof changes === 'function' ? await changes() : changes;
      const unanswered = this.unanswered.get(held) ?? new Set();
      const fields = isStep ? given : changesOf(given, original ?? held, unanswered);
      let isOutdated = false;
      const send = async () => {
        try {
          if (!isStep) await this.compareWithOrg(nameOf(place), held, original ?? held, fields);
          await this.patch(nameOf(place), held, fields);
        } catch (error) {
          isOutdated = error instanceof ChangedElsewhere;
          if (isOutdated)
            this.takeOver(store(), [held, record, original], error as ChangedElsewhere);
          throw error;
        }
      };
      const accepted = !Object.keys(fields).length || (await this.attempt(task, send));
      // The change is dropped: the user has been told, and sees what the org has.
      if (isOutdated) return false;
      const home = store();
      if (accepted) {
        if (home) home.noteUpdated(held, fields);
        else Object.assign(held, fields);
        if (original) Object.assign(original, fields);
      }
      // What the user has changed back is not refused any more either.
      home?.noteRefused(held, this.noteRefused(held, accepted ? given : fields, accepted));
      return accepted;
    });
  }

  /** Deleted twice, it is sent once. */
  delete<T extends Identified>(place: Place<T>, record: T, task: Task): Promise<boolean> {
    const id = record.Id ?? '';
    const store = this.storeOf(place);
    const held = store()?.find(id) ?? record;
    const deletion =
      this.deletions.get(id) ??
      this.inTurn(held, async () => {
        const accepted = await this.attempt(task, () => this.remove(nameOf(place), orgIdOf(held)));
        if (accepted) store()?.noteDeleted(held);
        else {
          store()?.noteRefused(held, 'deletion');
          this.deletions.delete(id);
        }
        return accepted;
      });
    this.deletions.set(id, deletion);
    return deletion;
  }

  /**
   * Whether the org still has a record. To be called before something that belongs to it is created, because the org
   * would take a result of a deleted visit, for example. If a colleague has deleted the record, it is deleted here as
   * well, and the user reads the message. If the org does not answer soon, the record counts as existing.
   */
  exists<T extends Identified>(store: Store<T>, record: T, message: string): Promise<boolean> {
    // An earlier save of the record may find out first. Then that one has told the user.
    return this.inTurn(record, async () => {
      if (isLocalId(record.Id) || record.__locally_deleted__) return !record.__locally_deleted__;
      const isHeld = await Promise.race([
        this.isInOrg(store.apiName, record.Id!),
        new Promise<true>((resolve) => setTimeout(resolve, 5000, true)),
      ]);
      if (isHeld) return true;
      this.takeOver(store, [record], new ChangedElsewhere(message));
      await this.notifications.showToast(message);
      return false;
    });
  }

  /** The user does not want these changes any more, nor a deletion: what the org has refused of them is not pending now. */
  giveUp<T extends Identified>(store: Store<T>, record: T, changes: Partial<T> = record): void {
    const held = store.find(record.Id ?? '');
    if (held?.__local__) store.noteRefused(held, this.noteRefused(held, changes, true));
  }

  private async post<T extends Identified>(
    place: Place<T>,
    record: T,
    fields?: (keyof T)[],
  ): Promise<string> {
    const sent = this.fieldsOf(record, fields);
    const sending = this.sendings.get(record) ?? { from: this.http.orgTime?.from };
    this.sent.set(record, sent);
    this.sendings.set(record, sending);
    try {
      return (await this.http.createRecord(nameOf(place), fields ? sent : filled(sent))).id;
    } catch (error) {
      if (isRefusal(error)) {
        this.sent.delete(record);
        this.sendings.delete(record);
      }
      // A server in trouble, or one whose answer was lost, may have taken the record all the same.
      const [id] = await this.findSent(place, record).catch(() => []);
      if (id) return id;
      throw error;
    } finally {
      sending.until = this.http.orgTime?.until;
    }
  }

  /** Where the answer was lost, the org is asked whether it has the new values. */
  private async patch(object: string, record: Identified, fields: object): Promise<void> {
    const id = orgIdOf(record);
    const unanswered = this.unanswered.get(record) ?? new Set();
    this.unanswered.set(record, unanswered);
    const names = Object.keys(fields);
    try {
      await this.http.updateRecord(`${object}/${id}`, fields);
    } catch (error) {
      if (isUnknown(error) && !(await this.isInOrg(object, id)))
        throw new ChangedElsewhere(deletedElsewhere);
      if (isRefusal(error)) throw error;
      for (const name of names) unanswered.add(name);
      const row = await this.http.getRecord(object, id, names).catch(() => undefined);
      const changes = Object.entries(fields);
      if (!row || changes.some(([name, value]) => plain(row[name]) !== plain(value))) throw error;
    }
    for (const name of names) unanswered.delete(name);
  }

  /**
   * Fails if the user changes one of the fields that belong together, and a colleague has changed any of them. Somebody
   * who drags a visit changes both its start and its end, but has not seen that it became longer.
   */
  private async compareWithOrg<T extends Identified>(
    object: string,
    record: T,
    before: T,
    changes: Partial<T>,
  ): Promise<void> {
    const names = (belongTogether[object] ?? []) as (keyof T & string)[];
    const unanswered = this.unanswered.get(record);
    if (!names.some((name) => name in changes && plain(changes[name]) !== plain(before[name])))
      return;
    const row = await this.http.getRecord<T>(object, orgIdOf(record), names);
    // A value that was sent without an answer may be in the org.
    const isKnown = (name: keyof T & string) =>
      !!unanswered?.has(name) || plain(row?.[name]) === plain(before[name]);
    if (!row || names.every(isKnown)) return;
    throw new ChangedElsewhere(
      'Otra persona ha cambiado las fechas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
      Object.fromEntries(names.map((name) => [name, row[name]])),
    );
  }

  /** Gives the stored record, and the copies that the user edits, the org's values. */
  private takeOver<T extends Identified>(
    store: Store<T> | undefined,
    [held, ...copies]: (T | undefined)[],
    { current }: ChangedElsewhere,
  ): void {
    if (!held) return;
    if (!current) {
      store?.noteDeleted(held);
      this.stores.noteGone(held.Id!);
      return;
    }
    for (const copy of copies) if (copy) Object.assign(copy, current);
    if (store) store.noteUpdated(held, current as Partial<T>);
    else Object.assign(held, current);
  }

  /** Keeps which fields the org has refused, and tells whether there are any. */
  private noteRefused(record: object, fields: object, isAccepted: boolean): 'update' | undefined {
    const refused = this.refused.get(record) ?? new Set();
    for (const name of Object.keys(fields))
      if (isAccepted) refused.delete(name);
      else refused.add(name);
    this.refused.set(record, refused);
    return refused.size ? 'update' : undefined;
  }

  /** What somebody has deleted already, or this try without an answer, is deleted. */
  private async remove(object: string, id: string): Promise<void> {
    try {
      await this.http.deleteRecord(object, id);
    } catch (error) {
      if (isRefusal(error) && !isUnknown(error)) throw error;
      if (await this.isInOrg(object, id)) throw error;
    }
  }

  /** Whether the org still has the record. Assumes so if the org does not answer. */
  private async isInOrg(object: string, id: string): Promise<boolean> {
    return !!(await this.http.getRecord(object, id, ['Id']).catch(() => true));
  }

  /**
   * The org's id of a new record that it has made although its answer was lost. Most objects have no key of the
   * application's own: the record is one of this user's that the tablet does not know, that holds all that was sent
   * and that was not there before.
   */
  private async findSent<T extends Identified>(place: Place<T>, record: T): Promise<string[]> {
    const sent = this.sent.get(record);
    return sent ? this.findAlike(place, sent, this.sendings.get(record)?.from) : [];
  }

  private async findAlike<T extends Identified>(
    place: Place<T>,
    sent: Row,
    from = -Infinity,
    until = Infinity,
  ): Promise<string[]> {
    const isWhole = writtenByUsers.includes(nameOf(place));
    const expected = Object.entries(isWhole ? sent : filled(sent));
    const key = sent['Velmo_fld_idVelmo__c'];
    const isOwn = `CreatedById = ${soqlText(this.users.userId)}`;
    const condition = key
      ? `Velmo_fld_idVelmo__c = ${soqlText(key as string)} AND ${isOwn}`
      : `${isOwn} ORDER BY CreatedDate DESC LIMIT 200`;
    const names = new Set(['Id', 'CreatedDate', ...expected.map(([name]) => name)]);
    const rows = await this.http.getAll<Row & { Id: string; CreatedDate: string }>(
      `SELECT ${[...names].join(', ')} FROM ${nameOf(place)} WHERE ${condition}`,
    );
    const isSent = (row: Row) =>
      expected.every(([name, value]) => plain(row[name]) === plain(value));
    return rows
      .filter(
        (row) => key || (!isKnown(place, row.Id) && isMadeIn({ from, until }, row) && isSent(row)),
      )
      .map(({ Id }) => Id);
  }

  /**
   * When a connection breaks, the browser sends the request again by itself, and the org may have taken it each
   * time. Records without a key of their own can mostly not be told from others that the user wanted; those that can
   * were made while this one was on its way. One that the user has written on another tablet stays.
   */
  private async removeTwins<T extends Identified>(place: Place<T>, record: T): Promise<void> {
    const sent = this.sent.get(record)!;
    const { from, until } = this.sendings.get(record) ?? {};
    const hasKey = !!sent['Velmo_fld_idVelmo__c'];
    if (!hasKey && !(noTwoAlike.includes(nameOf(place)) && from && until)) return;
    for (const Id of await this.findAlike(place, sent, from, until))
      if (Id !== record.Id && !isKnown(place, Id)) await this.http.deleteRecord(nameOf(place), Id);
  }

  /** What was changed since the record was sent last. */
  private async sendChanges<T extends Identified>(
    place: Place<T>,
    record: T,
    fields?: (keyof T)[],
  ): Promise<void> {
    const before = this.sent.get(record)!;
    // What was emptied may not stand in the list any more.
    const names = fields && [...(Object.keys(before) as (keyof T)[]), ...fields];
    const now = this.fieldsOf(record, names);
    const changes = Object.entries(now).filter(([name, value]) => value !== before[name]);
    if (!changes.length) return;
    await this.patch(nameOf(place), record, Object.fromEntries(changes));
    this.sent.set(record, now);
  }

  private fieldsOf<T extends Identified>(record: T, names?: (keyof T)[]): Row {
    const { Id: _id, ...fields } = this.http.cleanObj({ ...record } as Row);
    return names ? Object.fromEntries(names.map((name) => [name, fields[name as string]])) : fields;
  }

  /** The store as long as the user is there who saves. */
  private storeOf<T extends Identified>(place: Place<T>): () => Store<T> | undefined {
    const { user } = this.stores;
    return () => (typeof place === 'string' || user !== this.stores.user ? undefined : place);
  }

  /** A save waits for the one before it: it may need the record's id, and the last one has to win. */
  private inTurn(record: Identified, save: () => Promise<boolean>): Promise<boolean> {
    const before = this.latest.get(record) ?? Promise.resolve();
    const turn = before.then(save, save);
    this.latest.set(record, turn);
    const { inSaving } = this.stores;
    inSaving.add(record);
    const end = () => this.latest.get(record) === turn && inSaving.delete(record);
    void turn.then(end, end);
    return turn;
  }

  /** Tells the user where the work fails. */
  async attempt(task: Task, save: () => Promise<unknown>): Promise<boolean> {
    this.refusedFields.note();
    try {
      await save();
      return true;
    } catch (error) {
      console.error(error);
      this.refusedFields.note(error);
      await (typeof task === 'string'
        ? this.notifications.showToast(failedRequest(task, error))
        : task(error));
      return false;
    }
  }
}

const nameOf = <T extends Identified>(place: Place<T>) =>
  typeof place === 'string' ? place : place.apiName;

/** The org has no record with this id, or the user may not see it. */
const isUnknown = (error: unknown) => error instanceof HttpFailure && error.status === 404;

const isKnown = <T extends Identified>(place: Place<T>, id: string) =>
  typeof place !== 'string' && !!place.find(id);

function orgIdOf({ Id }: Identified): string {
  if (isLocalId(Id)) throw new Error('The org does not have the record yet');
  return Id!;
}

/** The fields whose value is another than before, and those of which nobody knows what the org holds. */
function changesOf<T extends object>(
  fields: Partial<T>,
  before: T,
  unanswered: ReadonlySet<string>,
): Partial<T> {
  const isChanged = (name: string) =>
    unanswered.has(name) || plain(fields[name as keyof T]) !== plain(before[name as keyof T]);
  // The org moves the end of a visit with its start, unless it gets both.
  const isMoved = 'StartDateTime' in fields && isChanged('StartDateTime');
  return Object.fromEntries(
    Object.entries(fields).filter(
      ([name]) => isChanged(name) || (isMoved && name === 'EndDateTime'),
    ),
  ) as Partial<T>;
}

/** Fields without a value are left to the org, which has defaults of its own and writes some itself. */
const filled = (fields: Row) =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([, value]) => value !== undefined && value !== '' && typeof value !== 'object',
    ),
  );

/** The org drops blanks around a text, and writes an hour in its own way. */
function plain(value: unknown): string {
  const text = String(value ?? '').trim();
  return /^\d{4}-\d\d-\d\dT/.test(text) ? `${Date.parse(text)}` : text;
}
