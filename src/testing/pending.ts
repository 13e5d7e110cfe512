import { TestBed } from '@angular/core/testing';
import { Stores } from '../app/services/screen/stores';
import { SynchronizationService } from '../app/services/session/synchronization.service';

/** Returns the unsaved changes that the page "Sincronizar" lists, such as "Objetivo: Bar Sol". */
export const pending = () =>
  TestBed.inject(SynchronizationService)
    .getPendingRecords()
    .map(({ object, name }) => `${object}: ${name}`);

/** Returns unsaved input that the org has never received. Changes that the org has rejected don't count. */
export const unsavedInput = () => TestBed.inject(Stores).getUnsavedInput();
