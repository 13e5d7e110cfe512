/// <reference lib="webworker" />
import loadSqlite, { type OpfsSAHPoolDatabase, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { SqlCall, SqlReply, SqlStatement } from './sql';

const load = loadSqlite as (options: { locateFile: () => string }) => Promise<Sqlite3Static>;
const pool = openPool();
const databases = new Map<string, OpfsSAHPoolDatabase>();

/**
 * Names of database files that will be deleted as soon as the current statements have ended. These statements
 * are aborted, so that the files are deleted sooner.
 */
const deleting = new Set<string>();

/**
 * Promise that resolves when the latest call has ended. The next call waits for it, so that calls run one
 * after the other.
 */
let latestCall: Promise<void> = Promise.resolve();

addEventListener('message', ({ data }: MessageEvent<SqlCall & { id: number }>) => {
  if (data.call === 'delete') deleting.add(data.file);
  latestCall = latestCall.then(async () => {
    const reply: SqlReply = { id: data.id };
    try {
      await execute(data);
    } catch (error) {
      reply.error = error instanceof Error ? error.message : String(error);
    }
    postMessage(reply);
  });
});

/**
 * Opens the folder with the database files, which only one worker can use at a time. After the page was
 * reloaded, this waits until the previous page's worker has ended.
 */
async function openPool() {
  await new Promise<void>((resolve, reject) => {
    const holdLock = () => new Promise(() => resolve());
    navigator.locks.request('sql', holdLock).catch(reject);
  });
  const locateFile = () => new URL('/assets/sqlite3.wasm', location.origin).href;
  return (await load({ locateFile })).installOpfsSAHPoolVfs({});
}

async function execute(call: SqlCall): Promise<void> {
  const files = await pool;
  const path = `/${call.file}`;
  switch (call.call) {
    case 'open':
      if (!databases.has(path)) databases.set(path, new files.OpfsSAHPoolDb(path));
      break;
    case 'delete':
      databases.get(path)?.close();
      databases.delete(path);
      files.unlink(path);
      deleting.delete(call.file);
      break;
    case 'run': {
      const database = databases.get(path);
      if (!database) throw new Error(`${call.file} is not open`);
      database.exec('BEGIN');
      try {
        for (const statement of call.statements) await run(database, statement, call.file);
        database.exec('COMMIT');
      } catch (error) {
        database.exec('ROLLBACK');
        throw error;
      }
    }
  }
}

async function run(
  database: OpfsSAHPoolDatabase,
  { sql, rows }: SqlStatement,
  file: string,
): Promise<void> {
  if (!rows) {
    database.exec(sql);
    return;
  }
  const prepared = database.prepare(sql);
  try {
    for (const [index, row] of rows.entries()) {
      if (index % 500 === 0) await receiveMessages();
      if (deleting.has(file)) throw new Error(`${file} is to be deleted`);
      prepared.bind(row.map(bindable)).stepReset();
    }
  } finally {
    prepared.finalize();
  }
}

const receiveMessages = () => new Promise((resolve) => setTimeout(resolve));

/** Converts a value for SQLite. Records inside a record are stored as JSON text. */
const bindable = (value: unknown) =>
  typeof value === 'object' && value !== null ? JSON.stringify(value) : (value as string | null);
