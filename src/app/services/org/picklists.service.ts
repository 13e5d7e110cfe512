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
import { withTimeout } from '../utils/with-timeout';
import { DownloadsService } from './downloads.service';
import { HttpService } from './http.service';

/** Field of an object, as the org describes it. */
export interface FieldDescription {
  name: string;
  picklistValues?: PicklistEntry[];
  /** Name of the controlling picklist. Its value decides which entries of this field are allowed. */
  controllerName?: string | null;
}

/**
 * Picklists of the org: the options of a field, such as the fronts of points of sale. Downloaded at the
 * sign-in.
 */
@Injectable({ providedIn: 'root' })
export class PicklistsService {
  private readonly http = inject(HttpService);
  private readonly storage = inject(StorageService);
  private readonly downloads = inject(DownloadsService);
  private readonly stores = inject(Stores);
  /** Objects whose picklists could not be downloaded and are not cached from an earlier sign-in. */
  private readonly failedObjects = new Set<string>();
  private readonly loadedObjects = new Set<string>();
  /**
   * Latest refresh of cached picklists. They are refreshed one object at a time, so the next refresh waits
   * until this one has ended.
   */
  private latestRefresh: Promise<unknown> = Promise.resolve();
  private readonly fieldsByObject = new Map<string, WritableSignal<FieldDescription[]>>();
  private readonly entriesByField = new Map<string, Signal<PicklistEntry[]>>();

  constructor() {
    this.stores.register(this);
  }

  /**
   * Returns the picklist entries of a field, in the org's order:
   * `fronts = this.picklists.of('KX_obj_segmentacion__c', 'KX_fld_frente__c')`. The list is empty until the
   * picklists of the object were downloaded. The object has to be one of `describedObjects`.
   *
   * If the picklist depends on another one, pass `controlling`, a function that returns the selected value of
   * the other picklist. The list then has only the entries that this value allows.
   */
  of(object: string, field: string, controlling?: () => string): Signal<PicklistEntry[]> {
    const key = `${object}.${field}`;
    let entries = this.entriesByField.get(key);
    if (!entries) {
      entries = computed(() => this.findField(object, field)?.picklistValues ?? []);
      this.entriesByField.set(key, entries);
    }
    return controlling ? this.allowedEntries(object, field, entries, controlling) : entries;
  }

  /**
   * Downloads the picklists of an object. If they are cached from an earlier sign-in, the caller doesn't have
   * to wait: they are refreshed after `otherDownloads`, one object at a time, because the screens need the
   * connection more urgently.
   */
  async download(
    object: string,
    otherDownloads: Promise<unknown> = Promise.resolve(),
  ): Promise<void> {
    if (!(await this.hasDescription(object))) return this.tryToRead(object);
    const earlierDownloads = Promise.all([this.latestRefresh, otherDownloads]);
    this.latestRefresh = earlierDownloads.then(() => this.tryToRead(object));
  }

  /** Forgets failed downloads, because the next user's profile may have no access to these objects. */
  clear(): void {
    this.failedObjects.clear();
  }

  /** Whether the picklists of the object were downloaded at this sign-in or an earlier one. */
  private async hasDescription(object: string): Promise<boolean> {
    if (!this.loadedObjects.has(object))
      try {
        const storedFields = this.storage.getItem<FieldDescription[]>(object);
        const cachedFields = await withTimeout(storedFields, 3000);
        if (cachedFields) this.setFields(object, cachedFields);
      } catch {
        // Ignore stored picklists that can't be read, for example because an earlier version of Velmo has
        // stored them in another format, or because the tablet's storage does not respond. The caller downloads
        // them.
      }
    return this.loadedObjects.has(object);
  }

  private async tryToRead(object: string): Promise<void> {
    try {
      await this.read(object);
    } catch (error) {
      console.error(error);
      if (this.loadedObjects.has(object) || isInaccessible(error)) return;
      this.failedObjects.add(object);
      this.downloads.noteFailure('picklists', () => this.retryFailed());
    }
  }

  /**
   * Retries all failed downloads, including those that fail for the first time during the retry. Rejects as
   * soon as a retry fails.
   */
  private async retryFailed(): Promise<void> {
    while (this.failedObjects.size)
      await Promise.all([...this.failedObjects].map((object) => this.retry(object)));
  }

  private async retry(object: string): Promise<void> {
    try {
      await this.read(object);
    } catch (error) {
      if (!isInaccessible(error)) throw error;
      this.failedObjects.delete(object);
    }
  }

  private async read(object: string): Promise<void> {
    const fields = await this.http.getObjectFields<FieldDescription[]>(object);
    this.setFields(object, fields);
    this.failedObjects.delete(object);
    // Don't wait until the picklists are stored, because the tablet's storage may not respond.
    this.storage.setItem(object, fields).catch(console.error);
  }

  setFields(object: string, fields: FieldDescription[]): void {
    const picklists = fields.filter(({ picklistValues }) => picklistValues?.length);
    this.fieldsOf(object).set(
      picklists.map((field) => ({ ...field, picklistValues: field.picklistValues!.map(entryOf) })),
    );
    this.loadedObjects.add(object);
  }

  private allowedEntries(
    object: string,
    field: string,
    entries: Signal<PicklistEntry[]>,
    controlling: () => string,
  ): Signal<PicklistEntry[]> {
    return computed(() => {
      const controller = this.findField(object, field)?.controllerName;
      return controller
        ? getDependentElements(this.of(object, controller)(), controlling(), entries())
        : [];
    });
  }

  private findField(object: string, field: string): FieldDescription | undefined {
    const fields = this.fieldsOf(object)();
    const description = fields.find(({ name }) => name === field);
    if (fields.length && !description) console.error(`${object} has no picklist ${field}`);
    return description;
  }

  private fieldsOf(object: string): WritableSignal<FieldDescription[]> {
    let fields = this.fieldsByObject.get(object);
    if (!fields) {
      fields = signal([]);
      this.fieldsByObject.set(object, fields);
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
