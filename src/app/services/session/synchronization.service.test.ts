import { TestBed } from '@angular/core/testing';
import { ContactDataService } from '../data/contact-data.service';
import { EventDataService } from '../data/event-data.service';
import { ObjetivoStore, ResultadoStore } from '../data/goal-stores';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { WallDataService } from '../data/wall-data.service';
import { SynchronizationService } from './synchronization.service';

it('SynchronizationService lists pending changes by object, with contacts first and segmentations last', () => {
  const pending = [{ __local__: true, __locally_updated__: true }];
  TestBed.inject(SegmentacionDataService).set(pending);
  TestBed.inject(WallDataService).set(pending);
  TestBed.inject(ResultadoStore).set(pending);
  TestBed.inject(ObjetivoStore).set(pending);
  TestBed.inject(EventDataService).set([...pending, {}]);
  TestBed.inject(ContactDataService).set(pending);

  const rows = TestBed.inject(SynchronizationService).getPendingRecords();
  expect(rows.map(({ object }) => object)).toEqual([
    'Contacto',
    'Actividad',
    'Objetivo',
    'Resultado',
    'Mensaje Muro',
    'Segmentacion',
  ]);
});
