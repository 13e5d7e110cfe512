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
