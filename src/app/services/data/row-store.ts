import { inject, Injectable, signal } from '@angular/core';
import type { Row } from '../../models/record';
import { Stores } from '../screen/stores';

/** Holds rows as the org gave them; nobody changes them. */
@Injectable()
export abstract class RowStore {
  private readonly held = signal<Row[]>([]);

  constructor() {
    inject(Stores).register(this);
  }

  /** Whoever looks something up notices another download. */
  protected get rows(): Row[] {
    return this.held();
  }

  set(rows: Row[]): void {
    this.held.set(rows);
  }

  clear(): void {
    this.held.set([]);
  }

  list(): Row[] {
    return this.rows;
  }

  /** The rows that hold exactly this value in that field. */
  where(field: string, value: unknown): Row[] {
    return this.rows.filter((row) => row[field] === value);
  }
}
