import { TestBed } from '@angular/core/testing';
import { RecurrenciaVisitaDistService } from './recurrencia-visita-dist.service';

describe('Recurring distributor visits', () => {
  beforeEach(() => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    vi.useFakeTimers({ now: new Date('2026-07-01T00:30:00+02:00') });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it.each([
    ['overdue', { Velmo_fld_fechaAlerta__c: '2025-01-01' }, true],
    ['in a week', { Velmo_fld_fechaAlerta__c: '2026-07-08' }, true],
    ['in more than a week', { Velmo_fld_fechaAlerta__c: '2026-07-09' }, false],
    ['date as a timestamp', { Velmo_fld_fechaAlerta__c: Date.UTC(2026, 6, 7) }, true],
    ['without a date', { Velmo_fld_fechaAlerta__c: null }, false],
    ['cancelled', { Velmo_fld_recurrencia__c: false }, false],
    ['visit of a colleague', { Velmo_fld_gestorComercial__c: 'luis' }, false],
  ])('are due if their date is at most a week away (%s): $2', (_, difference, isDue) => {
    const store = TestBed.inject(RecurrenciaVisitaDistService);
    store.setVisitas([
      {
        Velmo_fld_gestorComercial__c: 'ana',
        Velmo_fld_recurrencia__c: true,
        Velmo_fld_fechaAlerta__c: '2026-07-01',
        ...difference,
      },
    ]);
    expect(store.getVisitasRecurrenciaDistribuidor('ana')).toHaveLength(isDue ? 1 : 0);
  });
});
