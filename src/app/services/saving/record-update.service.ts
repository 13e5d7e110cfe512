import { inject, Injectable } from '@angular/core';
import { dependentFields } from '../../constants/dependent-fields';
import { HttpFailure } from '../../device/native-http';
import { HttpService } from '../org/http.service';
import { isLocalId } from '../utils/local-id';
import { ChangedElsewhere, deletedElsewhereMessage, isRefusal } from '../utils/messages';
import { isSameValue, isStored } from '../utils/same-value';
import { lostResponseTimeout, repeatedSaveTimeout, withTimeout } from '../utils/with-timeout';

/** Record that the org has, or a new one with a local ID. */
export interface Identified {
  Id?: string | null;
}

interface SentValue {
  value: unknown;
  /**
   * Whether the org has confirmed the value. If not, the response was lost, and the org may save the value
   * even later.
   */
  isConfirmed: boolean;
}

/**
 * Updates and deletes records in the org. If a response is lost, asks the org what it has. Remembers the
 * values that were sent, so that they aren't taken for a colleague's changes.
 */
@Injectable({ providedIn: 'root' })
export class RecordUpdateService {
  private readonly http = inject(HttpService);
  /** For each record, the latest value of each field that this tablet has sent in an update. */
  private readonly sentValues = new WeakMap<object, ReadonlyMap<string, SentValue>>();

  /**
   * Whether this tablet has last sent exactly these values in an update of the record, and the org may have
   * them.
   */
  isSent<T extends Identified>(record: T, values: Partial<T>): boolean {
    const sent = this.sentValues.get(record);
    return Object.entries(values).every(
      ([name, value]) => sent?.has(name) && isSameValue(sent.get(name)!.value, value),
    );
  }

  /** Whether the org has accepted exactly these values in the latest update of the record by this tablet. */
  isAccepted<T extends Identified>(record: T, values: Partial<T>): boolean {
    const sent = this.sentValues.get(record);
    return (
      this.isSent(record, values) &&
      Object.keys(values).every((name) => sent!.get(name)!.isConfirmed)
    );
  }

  /** Returns the fields that the user has changed, and those whose current value in the org is unknown. */
  changesOf<T extends object>(record: T, fields: Partial<T>, original: T): Partial<T> {
    const values = this.http.cleanObj({ ...fields });
    const sent = this.sentValues.get(record);
    const isChanged = (name: string) =>
      sent?.get(name)?.isConfirmed === false ||
      !isSameValue(values[name as keyof T], original[name as keyof T]);
    // Send the end of a visit whenever its start changes. Otherwise, the org would move the end by itself.
    const isMoved = 'StartDateTime' in values && isChanged('StartDateTime');
    return Object.fromEntries(
      Object.entries(values).filter(
        ([name]) => isChanged(name) || (isMoved && name === 'EndDateTime'),
      ),
    ) as Partial<T>;
  }

  /** Forgets which values of these fields were sent, because a colleague has changed them since. */
  forgetSent(record: object, names: string[]): void {
    const sent = [...(this.sentValues.get(record) ?? [])];
    this.sentValues.set(record, new Map(sent.filter(([name]) => !names.includes(name))));
  }

  /**
   * Updates fields in the org. If the response is lost, reads the fields to find out whether the org has the
   * new values.
   */
  async update(object: string, record: Identified, fields: object): Promise<void> {
    const id = orgIdOf(record);
    const changes = Object.entries(fields);
    const previousValues = this.sentValues.get(record);
    const noteSent = (isConfirmed: boolean) =>
      this.sentValues.set(
        record,
        new Map([
          ...(previousValues ?? []),
          ...changes.map(([name, value]) => [name, { value, isConfirmed }] as const),
        ]),
      );
    noteSent(false);
    try {
      await this.http.updateRecord(`${object}/${id}`, fields);
    } catch (error) {
      if (isNotFound(error) && !(await this.isInOrg(object, id, repeatedSaveTimeout)))
        throw new ChangedElsewhere(deletedElsewhereMessage);
      if (isRefusal(error)) {
        this.sentValues.set(record, previousValues ?? new Map());
        throw error;
      }
      const request = this.http.getRecord(object, id, Object.keys(fields));
      const row = await withTimeout(request, lostResponseTimeout).catch(() => undefined);
      if (!row || !changes.every((change) => isStored(row, change))) throw error;
    }
    noteSent(true);
  }

  /**
   * Throws if both the user and a colleague have changed fields that are only valid together, such as the
   * start and end of a visit. Sending the user's values would undo the colleague's change: if the colleague
   * has made a visit longer, for example, it would get its old length back.
   */
  async compareWithOrg<T extends Identified>(
    object: string,
    record: T,
    seenValues: T,
    changes: Partial<T>,
    orgValues?: Partial<T>,
  ): Promise<void> {
    const names = (dependentFields[object] ?? []) as (keyof T & string)[];
    if (!names.some((name) => name in changes && !isSameValue(changes[name], seenValues[name])))
      return;
    const row = orgValues ?? (await this.http.getRecord<T>(object, orgIdOf(record), names));
    // A value that this tablet has sent itself is no colleague's change.
    const isUnchanged = (name: keyof T & string) =>
      isSameValue(row?.[name], seenValues[name]) ||
      this.isSent(record, { [name]: row?.[name] } as Partial<T>);
    if (!row || names.every(isUnchanged)) return;
    throw new ChangedElsewhere(
      'Otra persona ha cambiado las fechas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
      Object.fromEntries(names.map((name) => [name, row[name]])),
    );
  }

  /**
   * Deletes the record in the org. Also succeeds if the record no longer exists: a colleague may have deleted
   * it, or the org has deleted it although the response was lost.
   */
  async delete(object: string, record: Identified): Promise<void> {
    const id = orgIdOf(record);
    try {
      await this.http.deleteRecord(object, id);
    } catch (error) {
      if (isRefusal(error) && !isNotFound(error)) throw error;
      const timeout = isNotFound(error) ? repeatedSaveTimeout : lostResponseTimeout;
      if (await this.isInOrg(object, id, timeout)) throw error;
    }
  }

  /** Whether the org still has the record. True if the org does not respond in time. */
  async isInOrg(object: string, id: string, timeout: number): Promise<boolean> {
    const request = this.http.getRecord(object, id, ['Id']);
    return !!(await withTimeout(request, timeout).catch(() => true));
  }
}

/** Whether a request failed because the org has no record with this ID, or the user has no access to it. */
const isNotFound = (error: unknown) => error instanceof HttpFailure && error.status === 404;

function orgIdOf({ Id }: Identified): string {
  if (isLocalId(Id)) throw new Error('The org does not have the record yet');
  return Id!;
}
