import { TestBed } from '@angular/core/testing';
import { Stores } from '../app/services/screen/stores';
import { SynchronizationService } from '../app/services/session/synchronization.service';

/** Returns everything that is listed as pending, as "object: name". */
export const pending = () =>
  TestBed.inject(SynchronizationService)
    .getPendingRecords()
    .map(({ object, name }) => `${object}: ${name}`);

/** Returns pending work that the org never received, without rejected changes of stored records. */
export const unsavedInput = () => TestBed.inject(Stores).getUnsavedInput();
