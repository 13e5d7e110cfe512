import { TestBed } from '@angular/core/testing';
import { SqlFiles } from '../../device/sql';
import { DatabaseService } from './database.service';

describe('DatabaseService', () => {
  const run = vi.fn();
  const files = { open: vi.fn(), delete: vi.fn(), endWorker: vi.fn() };
  let database: DatabaseService;

  beforeEach(() => {
    vi.resetAllMocks();
    files.open.mockResolvedValue({ run });
    files.delete.mockResolvedValue(undefined);
    TestBed.configureTestingModule({ providers: [{ provide: SqlFiles, useValue: files }] });
    database = TestBed.inject(DatabaseService);
  });

  it('chooses the type of a column from its first value that is not null', () => {
    const page = [
      { attributes: {}, Name: null, Active: null, Size: 1, Rate: 0.5, Parent: null, None: null },
      {
        attributes: {},
        Name: 'a',
        Active: false,
        Size: 2.5,
        Rate: 1,
        Parent: { Id: '1' },
        None: null,
      },
    ];
    database.fillCreateTableStatements('accounts', page);
    database.fillCreateTableStatements('empty', []);
    expect(database.createTableStatements).toEqual([
      'CREATE TABLE IF NOT EXISTS sf_accounts (Name TEXT, Active BOOLEAN, Size INTEGER, Rate REAL, Parent TEXT, None TEXT)',
    ]);
    expect(database.getInsertStatement('accounts', page)).toEqual({
      sql: 'INSERT INTO sf_accounts (Name,Active,Size,Rate,Parent,None) VALUES (?,?,?,?,?,?)',
      rows: [
        [null, null, 1, 0.5, null, null],
        ['a', false, 2.5, 1, { Id: '1' }, null],
      ],
    });
  });

  it('deletes the file with a new worker if the current one does not respond', async () => {
    vi.useFakeTimers();
    await database.databaseConn();
    files.delete.mockReturnValueOnce(new Promise(() => undefined));
    const deletion = database.dropDatabase();
    await vi.advanceTimersByTimeAsync(5000);
    await deletion;
    expect(files.endWorker).toHaveBeenCalledOnce();
    expect(files.delete).toHaveBeenCalledTimes(2);
    vi.useRealTimers();
  });

  it('writes nothing between the sign-out and the next sign-in, even if the download of the previous user is still waiting to be written', async () => {
    const statements = [{ sql: 'INSERT INTO sf_accounts (Name) VALUES (?)', rows: [['Bar Sol']] }];
    await database.databaseConn();
    await database.resetDatabase();
    await database.runBulkOperation(statements);
    expect(run).toHaveBeenCalledExactlyOnceWith(statements);

    await database.dropDatabase();
    files.open.mockClear();
    await database.runTransaction(['CREATE TABLE sf_accounts (Name)']);
    await database.runBulkOperation(statements);
    expect(files.open).not.toHaveBeenCalled();
    expect(run).toHaveBeenCalledOnce();

    await database.resetDatabase();
    await database.runBulkOperation(statements);
    expect(run).toHaveBeenCalledTimes(2);
  });

  it('returns errors of SQL statements, and only logs an error if no file can be opened', async () => {
    const failure = new Error('disk full');
    await database.databaseConn();
    run.mockRejectedValueOnce(failure);
    expect(await database.runTransaction(['CREATE TABLE a (b)'])).toBe(failure);

    files.delete.mockRejectedValueOnce(failure).mockRejectedValueOnce(failure);
    await expect(database.dropDatabase()).rejects.toBe(failure);
    await database.dropDatabase();
    expect(files.endWorker).toHaveBeenCalledOnce();
    expect(files.delete).toHaveBeenCalledTimes(3);

    const log = vi.spyOn(console, 'error').mockReturnValue();
    files.open.mockRejectedValueOnce(failure);
    await database.databaseConn();
    expect(log).toHaveBeenCalledExactlyOnceWith(failure);
  });
});
