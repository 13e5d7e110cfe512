import { Injectable } from '@angular/core';

/** An SQL statement. It runs once for each row of values, or a single time if `rows` is missing. */
export interface SqlStatement {
  sql: string;
  rows?: unknown[][];
}

export type SqlCall =
  | { call: 'open' | 'delete'; file: string }
  | { call: 'run'; file: string; statements: SqlStatement[] };

export interface SqlReply {
  id: number;
  error?: string;
}

/**
 * SQL databases that are stored in files and remain when the application is closed. A web worker runs the
 * statements.
 */
@Injectable({ providedIn: 'root' })
export class SqlFiles {
  private worker?: Worker;
  private lastId = 0;
  private readonly pendingCalls = new Map<number, (reply: SqlReply) => void>();

  /** Opens a database file. Creates it if it doesn't exist. */
  async open(name: string): Promise<SqlFile> {
    await this.send({ call: 'open', file: name });
    return new SqlFile(name, (call) => this.send(call));
  }

  /** Closes and deletes a database file. Aborts statements that are still running on it. */
  delete(name: string): Promise<void> {
    return this.send({ call: 'delete', file: name });
  }

  /** Ends the worker, and with it all open files and running calls. The next call starts a new worker. */
  endWorker(): void {
    this.worker?.terminate();
    this.worker = undefined;
    this.rejectPendingCalls('SQL worker ended');
  }

  private send(call: SqlCall): Promise<void> {
    this.worker ??= this.start();
    const id = ++this.lastId;
    const reply = new Promise<void>((resolve, reject) =>
      this.pendingCalls.set(id, ({ error }) => (error ? reject(new Error(error)) : resolve())),
    );
    this.worker.postMessage({ id, ...call });
    return reply;
  }

  private start(): Worker {
    const worker = new Worker(new URL('./sql.worker', import.meta.url), { type: 'module' });
    worker.onmessage = ({ data }: MessageEvent<SqlReply>) => this.handleReply(data);
    worker.onerror = ({ message }) => this.rejectPendingCalls(message || 'SQL worker failed');
    return worker;
  }

  private rejectPendingCalls(error: string): void {
    for (const id of this.pendingCalls.keys()) this.handleReply({ id, error });
  }

  private handleReply(reply: SqlReply): void {
    this.pendingCalls.get(reply.id)?.(reply);
    this.pendingCalls.delete(reply.id);
  }
}

export class SqlFile {
  constructor(
    private readonly name: string,
    private readonly send: (call: SqlCall) => Promise<void>,
  ) {}

  /** Runs the statements in one transaction: if one of them fails, none takes effect. */
  run(statements: SqlStatement[]): Promise<void> {
    return this.send({ call: 'run', file: this.name, statements });
  }
}
