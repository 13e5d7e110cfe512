import { inject, Injectable, signal } from '@angular/core';
import type { Row } from '../../models/record';
import { Stores } from '../screen/stores';

/** In-memory store of rows that the application never changes. They stay as the org has returned them. */
@Injectable()
export abstract class RowStore {
  private readonly storedRows = signal<Row[]>([]);

  constructor() {
    inject(Stores).register(this);
  }

  /**
   * Rows of the latest download. Signals and templates that read them are updated after the next download.
   */
  protected get rows(): Row[] {
    return this.storedRows();
  }

  set(rows: Row[]): void {
    this.storedRows.set(rows);
  }

  clear(): void {
    this.storedRows.set([]);
  }

  list(): Row[] {
    return this.rows;
  }

  /** Returns the rows with exactly this value in a field. */
  where(field: string, value: unknown): Row[] {
    return this.rows.filter((row) => row[field] === value);
  }
}
