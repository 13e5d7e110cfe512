import { inject, Injectable } from '@angular/core';
import { StorageService } from '../../device/key-value';
import type { PicklistEntry } from '../../models/picklist';

interface FieldDescription {
  name: string;
  picklistValues?: PicklistEntry[];
}

/** Small rules that nearly every form and list uses. */
@Injectable({ providedIn: 'root' })
export class GeneralUtilsService {
  private readonly storage = inject(StorageService);

  /** The entries of a field's picklist in the org's order; none while they are not on the tablet. */
  async cargarPicklist2(object: string, field: string): Promise<PicklistEntry[]> {
    const values = await this.getPicklist(object, field);
    return (values ?? []).map(({ value, label, validFor }) => ({ value, label, validFor }));
  }

  async getPicklist(object: string, field: string): Promise<PicklistEntry[] | undefined> {
    try {
      const fields = await this.storage.getItem<FieldDescription[]>(object);
      return fields?.find(({ name }) => name === field)?.picklistValues;
    } catch (error) {
      console.error(error);
      return undefined;
    }
  }

  /**
   * The value of the entry with that label, whatever its capitals; "false" when none has it, and an
   * empty text for an empty label.
   */
  getLabelByPicklistLabel(label: string, entries: PicklistEntry[]): string {
    const wanted = label.toLowerCase();
    const entry = entries.find((candidate) => candidate.label.toLowerCase() === wanted);
    return entry?.value ?? (label && 'false');
  }

  /** A search that ignores accents, capitals and surrounding blanks. Nothing is found by no text. */
  isStr2IncludedInStr1(text: string, wanted: string): boolean {
    const plain = (value: string) => this.removeAccents(value).toUpperCase().trim();
    return !!wanted && plain(text).includes(plain(wanted));
  }

  /** Plain vowels for accented ones; "ñ" and "ü" stay. */
  removeAccents(text: string): string {
    return text.replace(/[áéíóú]/gi, (letter) => letter.toLowerCase().normalize('NFD')[0]);
  }

  /** Stands in for the org's id until a record created on the tablet has one. */
  generateLocalId(): string {
    const digits = Math.round(Date.now() * Math.random()).toString();
    return `local_${digits.slice(-12).padStart(12, '0')}`;
  }
}
