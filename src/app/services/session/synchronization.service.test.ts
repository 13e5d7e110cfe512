import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AccountActionPlansService } from '../data/account-action-plans.service';
import { AccountDataService } from '../data/account-data.service';
import { ActivityActionPlanDataService } from '../data/activity-action-plan-data.service';
import { ActivityLongTextDataService } from '../data/activity-long-text-data.service';
import { ActivityValoracionDataService } from '../data/activity-valoracion-data.service';
import { AlertasDataService } from '../data/alertas-data.service';
import { AutoevaluacionGccDataService } from '../data/autoevaluacion-gcc-data.service';
import { ComosEvidenciasDataService } from '../data/comos-evidencias-data.service';
import { ContactDataService } from '../data/contact-data.service';
import { DistribuidorPreferenteDataService } from '../data/distribuidor-preferente-data.service';
import { EventDataService } from '../data/event-data.service';
import { EventResultDataService } from '../data/event-result-data.service';
import { ObjetivoStore, ResultadoStore } from '../data/goal-stores';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { PlanMesDataService } from '../data/plan-mes-data.service';
import { PuntosDiaDataService } from '../data/puntos-dia-data.service';
import { PuntosEspecificosDataService } from '../data/puntos-especificos-data.service';
import { RecurrenciaVisitaDistService } from '../data/recurrencia-visita-dist.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { SeguimientoPlanAccionesService } from '../data/seguimiento-plan-acciones.service';
import { TradeConditionDataService } from '../data/trade-condition-data.service';
import { WallDataService } from '../data/wall-data.service';
import { SynchronizationService } from './synchronization.service';

/** Names of the objects on the page "Sincronizar", in their order there, with their stores. */
const stores: [object: string, store: Type<{ set(rows: object[]): void }>][] = [
  ['Contacto', ContactDataService],
  ['Condición Comercial', TradeConditionDataService],
  ['Actividad', EventDataService],
  ['Objetivo', ObjetivoStore],
  ['Resultado', ResultadoStore],
  ['Mensaje Muro', WallDataService],
  ['Plan de acción', AccountActionPlansService],
  ['Cuenta', AccountDataService],
  ['Distribuidor preferente', DistribuidorPreferenteDataService],
  ['Implementación', ImplementacionDataService],
  ['Plan de Acción de Visita', ActivityActionPlanDataService],
  ['Como y Evidencia', ComosEvidenciasDataService],
  ['Valoración de Visita', ActivityValoracionDataService],
  ['Otros temas a tratar', ActivityLongTextDataService],
  ['Plan operativo del mes', PlanMesDataService],
  ['Punto específico', PuntosEspecificosDataService],
  ['Resultado de Visita', EventResultDataService],
  ['Autoevaluación GCC', AutoevaluacionGccDataService],
  ['Seguimiento', SeguimientoPlanAccionesService],
  ['Punto del día propuesto', PuntosDiaDataService],
  ['Alerta', AlertasDataService],
  ['Recurrencia', RecurrenciaVisitaDistService],
  ['Segmentacion', SegmentacionDataService],
];

it('SynchronizationService lists the pending changes of every store, with contacts first and segmentations last', () => {
  for (const [, store] of stores)
    TestBed.inject(store).set([{ __local__: true, __locally_updated__: true }, {}]);
  const rows = TestBed.inject(SynchronizationService).getPendingRecords();
  expect(rows.map(({ object }) => object)).toEqual(stores.map(([object]) => object));
});
