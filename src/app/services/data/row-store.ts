import { inject, Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { Stores } from './stores';

/** Holds rows as the org gave them; nobody changes them. */
@Injectable()
export abstract class RowStore {
  protected rows: Row[] = [];

  constructor() {
    inject(Stores).register(this);
  }

  set(rows: Row[]): void {
    this.rows = rows;
  }

  clear(): void {
    this.rows = [];
  }

  list(): Row[] {
    return this.rows;
  }

  /** The rows that hold exactly this value in that field. */
  where(field: string, value: unknown): Row[] {
    return this.rows.filter((row) => row[field] === value);
  }
}
