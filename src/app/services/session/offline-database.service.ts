import { Injectable } from '@angular/core';
import type { SqlFile } from '../../device/sql';

/**
 * Database "offline.db", with a table for local IDs and the org's IDs of the same records. The sign-out does
 * not delete it.
 */
@Injectable({ providedIn: 'root' })
export class OfflineDataBaseService {
  private database?: SqlFile;

  /** Sets the connection to the database. Ignores all calls after the first. */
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
