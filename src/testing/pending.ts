import { TestBed } from '@angular/core/testing';
import { Stores } from '../app/services/screen/stores';
import { SynchronizationService } from '../app/services/session/synchronization.service';

/** What the tablet alone has, as "object: name". */
export const pending = () =>
  TestBed.inject(SynchronizationService)
    .getPendingRecords()
    .map(({ object, name }) => `${object}: ${name}`);

/** What of it was never sent, or never arrived. */
export const waiting = () => TestBed.inject(Stores).getWaiting();
