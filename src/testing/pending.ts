import { TestBed } from '@angular/core/testing';
import { SynchronizationService } from '../app/services/session/synchronization.service';

/** What the tablet alone has, as "object: name". */
export const pending = () =>
  TestBed.inject(SynchronizationService)
    .getPendingRecords()
    .map(({ object, name }) => `${object}: ${name}`);
