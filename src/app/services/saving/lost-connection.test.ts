import { TestBed } from '@angular/core/testing';
import { HttpFailure, NativeHttp } from '../../device/native-http';
import { RecordCreationService } from './record-creation.service';
import { RecordUpdateService } from './record-update.service';

/** Time after which a save without a response fails. */
const saveTimeout = 60_000;

describe('Saving in a Wi-Fi without internet', () => {
  const plan = { Id: 'a01', Velmo_fld_comentario__c: 'Visto' };
  const object = 'Velmo_obj_planDeAccion__c';

  it.each<[string, () => Promise<unknown>]>([
    ['creating', () => TestBed.inject(RecordCreationService).create({ ...plan }, object)],
    ['updating', () => TestBed.inject(RecordUpdateService).update(object, plan, plan)],
    ['deleting', () => TestBed.inject(RecordUpdateService).delete(object, plan)],
  ])('%s a record fails after little more than a minute', async (_, save) => {
    vi.useFakeTimers();
    const request = ({ method }: { method: string }) =>
      new Promise((_resolve, reject) => {
        const timeout = method === 'GET' ? 130_000 : saveTimeout;
        setTimeout(() => reject(new HttpFailure(0, 'No answer')), timeout);
      });
    TestBed.configureTestingModule({
      providers: [{ provide: NativeHttp, useValue: { request } }],
    });
    const failure = vi.fn();
    save().catch(failure);
    await vi.advanceTimersByTimeAsync(saveTimeout + 10_000);
    expect(failure).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });
});

/** Simulates an org that needs 20 seconds to look for `records`, and responds to each save with `failure`. */
function useSlowOrg(records: object[], failure: HttpFailure) {
  const request = vi.fn(async ({ method }: { method: string }) => {
    if (method !== 'GET') throw failure;
    await new Promise((resolve) => setTimeout(resolve, 20_000));
    const data = { totalSize: records.length, done: true, records };
    return { status: 200, data: JSON.stringify(data) };
  });
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [{ provide: NativeHttp, useValue: { request } }],
  });
  return request;
}

it('A new record is found before it is sent again, even if the org needs 20 seconds to look for it', async () => {
  const record = { Velmo_fld_idVelmo__c: 'k1' };
  const request = useSlowOrg([{ Id: 'a01', ...record }], new HttpFailure(0, 'No answer'));
  const create = () => TestBed.inject(RecordCreationService).create(record, 'Event');
  const firstAttempt = expect(create()).rejects.toThrow('No answer');
  await vi.advanceTimersByTimeAsync(20_000);
  await firstAttempt;
  const secondAttempt = create();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await secondAttempt).toBe('a01');
  expect(request.mock.calls.filter(([{ method }]) => method === 'POST')).toHaveLength(1);
  vi.useRealTimers();
});

it('Deleting a record succeeds if it is already gone, even if the org needs 20 seconds to look for it', async () => {
  useSlowOrg([], new HttpFailure(404, '[]'));
  const deletion = TestBed.inject(RecordUpdateService).delete('Event', { Id: '00U' });
  await vi.advanceTimersByTimeAsync(20_000);
  await expect(deletion).resolves.toBeUndefined();
  vi.useRealTimers();
});
