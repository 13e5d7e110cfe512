import { inject, Injectable } from '@angular/core';
import { SqlFiles, type SqlFile, type SqlStatement } from '../../device/sql';
import type { Row } from '../../models/record';
import { withTimeout } from '../utils/with-timeout';

type ColumnType = 'TEXT' | 'BOOLEAN' | 'INTEGER' | 'REAL';

/**
 * Database file with a copy of the latest sign-in download: one table for each store, with the first page of
 * its records. The application never reads the file, because the screens use the in-memory stores.
 */
@Injectable({ providedIn: 'root' })
export class DatabaseService {
  readonly dbName = 'velmoSalesforce.db';
  createTableStatements: string[] = [];

  private readonly files = inject(SqlFiles);
  private connection?: SqlFile;

  /**
   * Opens the database file. Only logs a failure, because some browsers can't store files and no screen needs
   * the file.
   */
  async databaseConn(): Promise<void> {
    try {
      await this.connect();
    } catch (error) {
      console.error(error);
    }
  }

  fillCreateTableStatements(tableName: string, records: Row[]): void {
    if (!records.length) return;
    const columns = this.getSQLColumnString(records);
    this.createTableStatements.push(`CREATE TABLE IF NOT EXISTS sf_${tableName} (${columns})`);
  }

  /**
   * Returns a single SQL statement that inserts a page of downloaded records. All records have the same
   * fields.
   */
  getInsertStatement(tableName: string, records: Row[]): SqlStatement {
    const columns = columnsOf(records);
    return {
      sql: `INSERT INTO sf_${tableName} (${columns.join()}) VALUES (${columns.map(() => '?').join()})`,
      rows: records.map((record) => columns.map((column) => record[column])),
    };
  }

  /** Runs SQL statements in one transaction. Returns an error instead of throwing it. */
  runTransaction(statements: string[]): Promise<unknown> {
    return this.run(statements.map((sql) => ({ sql })));
  }

  /**
   * Runs SQL statements that insert rows, and stores either all rows or none. Returns an error instead of
   * throwing it.
   */
  runBulkOperation(statements: SqlStatement[]): Promise<unknown> {
    return this.run(statements);
  }

  /**
   * Deletes the database file. If that fails, tries again with a new worker: iPads can close the worker's files
   * while the application is in the background, and the worker can't open them again.
   */
  async dropDatabase(): Promise<void> {
    if (!this.connection) return;
    const deleteFile = () => withTimeout(this.files.delete(this.dbName), 5000);
    await deleteFile().catch(() => {
      this.files.endWorker();
      return deleteFile();
    });
    this.connection = undefined;
  }

  /** Replaces the database file by an empty one, even if it is still being opened. */
  async resetDatabase(): Promise<void> {
    await this.connect();
    await this.dropDatabase();
    await this.connect();
  }

  getSQLColumnString(records: Row[]): string {
    return columnsOf(records)
      .map((column) => {
        const recordWithValue = records.find((record) => record[column] !== null);
        return `${column} ${this.getSQLColumnType(recordWithValue?.[column])}`;
      })
      .join(', ');
  }

  getSQLColumnType(value: unknown): ColumnType {
    if (typeof value === 'boolean') return 'BOOLEAN';
    if (typeof value === 'number') return Number.isInteger(value) ? 'INTEGER' : 'REAL';
    return 'TEXT';
  }

  private async connect(): Promise<SqlFile> {
    return (this.connection ??= await this.files.open(this.dbName));
  }

  /**
   * Runs the statements if the file is open. Doesn't open it, because the user may have signed out since the
   * download, and their data must not stay on the tablet.
   */
  private async run(statements: SqlStatement[]): Promise<unknown> {
    try {
      return await this.connection?.run(statements);
    } catch (error) {
      return error;
    }
  }
}

const columnsOf = ([first]: Row[]) => Object.keys(first).filter((name) => name !== 'attributes');
