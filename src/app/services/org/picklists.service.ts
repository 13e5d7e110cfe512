import {
  computed,
  inject,
  Injectable,
  signal,
  type Signal,
  type WritableSignal,
} from '@angular/core';
import { StorageService } from '../../device/key-value';
import { HttpFailure } from '../../device/native-http';
import type { PicklistEntry } from '../../models/picklist';
import { Stores } from '../screen/stores';
import { getDependentElements } from '../utils/picklists';
import { DownloadsService } from './downloads.service';
import { HttpService } from './http.service';

/** Description of a field by the org. */
export interface FieldDescription {
  name: string;
  picklistValues?: PicklistEntry[];
  /** Name of the picklist whose value decides which entries of this one are allowed. */
  controllerName?: string | null;
}

/** The org's picklists, downloaded at the sign-in. */
@Injectable({ providedIn: 'root' })
export class PicklistsService {
  private readonly http = inject(HttpService);
  private readonly storage = inject(StorageService);
  private readonly downloads = inject(DownloadsService);
  private readonly stores = inject(Stores);
  /** Objects whose download has failed and that have no cached description. */
  private readonly unread = new Set<string>();
  private readonly known = new Set<string>();
  /** End of the latest refresh of a cached description. The next refresh waits for it. */
  private refreshed: Promise<unknown> = Promise.resolve();
  private readonly objects = new Map<string, WritableSignal<FieldDescription[]>>();
  private readonly fields = new Map<string, Signal<PicklistEntry[]>>();

  constructor() {
    this.stores.register(this);
  }

  /**
   * Returns the entries of a field in the org's order:
   * `fronts = this.picklists.of('KX_obj_segmentacion__c', 'KX_fld_frente__c')`. The list is empty until the
   * description has arrived. The object has to be one of `describedObjects`.
   *
   * If the field depends on another one, `controlling` returns the other's value, and the list has only the
   * entries that this value allows.
   */
  of(object: string, field: string, controlling?: () => string): Signal<PicklistEntry[]> {
    const key = `${object}.${field}`;
    let entries = this.fields.get(key);
    if (!entries) {
      entries = computed(() => (this.find(object, field)?.picklistValues ?? []).map(entryOf));
      this.fields.set(key, entries);
    }
    return controlling ? this.allowed(object, field, entries, controlling) : entries;
  }

  /**
   * Downloads the description of an object. If it is cached from an earlier sign-in, callers don't have to
   * wait: the refresh starts after the `other` downloads, one object at a time, because the screens need the
   * connection more.
   */
  async download(object: string, other: Promise<unknown> = Promise.resolve()): Promise<void> {
    if (!(await this.isKnown(object))) return this.tryToRead(object);
    const before = Promise.all([this.refreshed, other]);
    this.refreshed = before.then(() => this.tryToRead(object));
  }

  /** Forgets failed downloads, because the next user may have no access to these objects. */
  clear(): void {
    this.unread.clear();
  }

  /** Whether there is a description of the object from this sign-in or an earlier one. */
  private async isKnown(object: string): Promise<boolean> {
    if (!this.known.has(object)) {
      const former = await this.storage.getItem<FieldDescription[]>(object).catch(() => undefined);
      if (former) this.describe(object, former);
    }
    return this.known.has(object);
  }

  private async tryToRead(object: string): Promise<void> {
    const { userCount } = this.stores;
    try {
      await this.read(object);
    } catch (error) {
      console.error(error);
      if (this.known.has(object) || isInaccessible(error) || userCount !== this.stores.userCount)
        return;
      this.unread.add(object);
      this.downloads.noteFailure('picklists', () => this.readMissing());
    }
  }

  /**
   * Retries all failed downloads. Repeats this as long as there are new ones, because others may fail
   * meanwhile.
   */
  private async readMissing(): Promise<void> {
    while (this.unread.size)
      await Promise.all([...this.unread].map((object) => this.readAgain(object)));
  }

  private async readAgain(object: string): Promise<void> {
    try {
      await this.read(object);
    } catch (error) {
      if (!isInaccessible(error)) throw error;
      this.unread.delete(object);
    }
  }

  private async read(object: string): Promise<void> {
    const fields = await this.http.getObjectFields<FieldDescription[]>(object);
    this.describe(object, fields);
    this.unread.delete(object);
    await this.storage.setItem(object, fields).catch(console.error);
  }

  describe(object: string, fields: FieldDescription[]): void {
    this.known.add(object);
    this.described(object).set(fields.filter(({ picklistValues }) => picklistValues?.length));
  }

  private allowed(
    object: string,
    field: string,
    entries: Signal<PicklistEntry[]>,
    controlling: () => string,
  ): Signal<PicklistEntry[]> {
    return computed(() => {
      const controller = this.find(object, field)?.controllerName;
      return controller
        ? getDependentElements(this.of(object, controller)(), controlling(), entries())
        : [];
    });
  }

  private find(object: string, field: string): FieldDescription | undefined {
    const fields = this.described(object)();
    const found = fields.find(({ name }) => name === field);
    if (fields.length && !found) console.error(`${object} has no picklist ${field}`);
    return found;
  }

  private described(object: string): WritableSignal<FieldDescription[]> {
    let fields = this.objects.get(object);
    if (!fields) {
      fields = signal([]);
      this.objects.set(object, fields);
    }
    return fields;
  }
}

/** Whether the org reports an object as not found, because the user's profile can't access it. */
const isInaccessible = (error: unknown) => error instanceof HttpFailure && error.status === 404;

const entryOf = ({ value, label, validFor, active }: PicklistEntry): PicklistEntry => ({
  value,
  label,
  validFor,
  ...(active === false && { active }),
});
