import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { SavingService } from '../saving/saving.service';
import { AccountDataService } from './account-data.service';
import { AlertasDataService } from './alertas-data.service';

describe('Alert store', () => {
  const org = useOrg();
  let store: AlertasDataService;
  const ids = (alerts: { Id: string }[]) => alerts.map(({ Id }) => Id).join();

  beforeEach(async () => {
    store = TestBed.inject(AlertasDataService);
    await TestBed.inject(AccountDataService).setAccounts([{ Id: 'sol', Name: 'Bar Sol' }], 'GCA');
    const active = { Velmo_fld_pdv__c: 'sol', Velmo_fld_alertaActiva__c: true };
    store.setAlertas([
      { Id: 'notice', ...active, Velmo_fld_notificacion__c: 'Aviso' },
      { Id: 'reminder', ...active, Velmo_fld_notificacion__c: 'Agenda' },
      { Id: 'question', ...active, Velmo_fld_notificacion__c: 'Campana' },
      { Id: 'both', ...active, Velmo_fld_notificacion__c: 'Agenda-Campana' },
      {
        Id: 'answered',
        ...active,
        Velmo_fld_notificacion__c: 'Campana',
        Velmo_fld_seleccionarRespuesta__c: '1',
      },
      {
        Id: 'elsewhere',
        ...active,
        Velmo_fld_notificacion__c: 'Agenda',
        Velmo_fld_pdv__c: 'luna',
        Velmo_fld_puntoDeVenta__c: 'Bar Luna',
      },
      { Id: 'past', Velmo_fld_pdv__c: 'sol', Velmo_fld_notificacion__c: 'Agenda' },
      { Id: 'no kind', ...active, Velmo_fld_notificacion__c: 'campana' },
    ]);
  });

  it('tells notices, reminders and unanswered questions apart', () => {
    expect(ids(store.dameAlertasAutomaticasPorPdv('sol'))).toBe('notice');
    expect(ids(store.dameAlertasRecurrenciaPorPdv('sol'))).toBe('reminder,both');
    expect(ids(store.getAlertasCampanaSinRespuestaByPdv('sol'))).toBe('question,both');
    expect(ids(store.getAlertasCampanaSinRespuesta())).toBe('question,both');
  });

  it('lists the account of each active reminder about a due visit', () => {
    const accounts = () => store.dameAlertasRecurrencia().map(({ Name }) => Name);
    expect(accounts()).toEqual(['Bar Sol', 'Bar Sol']);
    for (const alert of store.dameAlertasRecurrenciaPorPdv('sol'))
      store.noteUpdated(alert, { Velmo_fld_alertaActiva__c: false });
    expect(accounts()).toEqual([]);
    expect(store.tieneAlertasDeRecurrencia('luna', true, store.getAlertas())).toBe(true);
    expect(store.tieneAlertasDeRecurrencia('sol', true, store.getAlertas())).toBe(false);
  });

  it('finds an alert by the ID of the visit that was created from it, but finds none by an empty ID', () => {
    const [alert] = store.getAlertas();
    expect(store.getAlertaByidVisita('')).toBeUndefined();
    store.noteUpdated(alert, { Velmo_fld_idVisita__c: 'local_1' });
    expect(store.getAlertaByidVisita('local_1')).toBe(alert);
  });

  it('lists unsaved input for an alert under the name of the point of sale, unless the alert is closed', () => {
    const names = ['question', 'elsewhere', 'past'].map((id) => store.describeDraft(id)?.name);
    expect(names).toEqual(['Bar Sol', 'Bar Luna', undefined]);
  });

  it('sets the start of a new alert to the current day in the tablet’s time zone', () => {
    vi.useFakeTimers({ now: new Date('2026-07-01T22:30:00Z') });
    vi.stubEnv('TZ', 'Europe/Madrid');
    expect(store.createAlert()).toMatchObject({
      Velmo_fld_fechaInicio__c: '2026-07-02',
      Velmo_fld_alertaActiva__c: true,
    });
    vi.unstubAllEnvs();
    vi.useRealTimers();
  });

  it('leaves out the survey score of a new alert if the score is empty', async () => {
    const alert = store.createAlert();
    expect(await TestBed.inject(SavingService).create(store, alert, '')).toBe(true);
    const [{ body }] = await org.client.requests();
    expect(body).toMatchObject({ Velmo_fld_alertaActiva__c: true });
    expect(body).not.toHaveProperty('Velmo_fld_NPS__c');
  });
});
