import { Injectable } from '@angular/core';
import type { SqlFile } from '../../device/sql';

/** Keeps "offline.db" and its table of local and org ids, which outlast sign-out. */
@Injectable({ providedIn: 'root' })
export class OfflineDataBaseService {
  private database?: SqlFile;

  /** Only the first connection handed over counts. */
  setDatabase(database: SqlFile): void {
    this.database ??= database;
  }

  async createTable(): Promise<void> {
    await this.database?.run([
      {
        sql:
          'CREATE TABLE IF NOT EXISTS relationId(id INTEGER PRIMARY KEY AUTOINCREMENT, ' +
          'localId TEXT, sfId TEXT, soupEntryId TEXT, soupName TEXT)',
      },
    ]);
  }
}
