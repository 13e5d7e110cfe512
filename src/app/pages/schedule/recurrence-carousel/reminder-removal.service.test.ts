import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular';
import { failures, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import type { Account } from '../../../models/account';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ReminderRemovalService } from './reminder-removal.service';

describe('Removing the visit reminders of a point of sale', () => {
  const org = useOrg();
  /** Types a comment, taps "Aceptar", and returns whether the dialog closes. */
  let accept: (comentario: string) => Promise<boolean>;

  beforeEach(async () => {
    vi.spyOn(TestBed.inject(AlertController), 'create').mockImplementation(async (options) => {
      const [, button] = options!.buttons as { handler: (values: object) => Promise<boolean> }[];
      accept = (comentario) => button.handler({ comentario });
      return { onDidDismiss: async () => ({}) } as HTMLIonAlertElement;
    });
    Object.assign(TestBed.inject(NotificationsService), {
      open: (_: unknown, createOverlay: () => unknown) => createOverlay(),
    });
    const alert = { Velmo_fld_pdv__c: 'sol', Velmo_fld_alertaActiva__c: true };
    const ids = (await org.client.records('Velmo_obj_alertas__c')).map(({ Id }) => Id);
    TestBed.inject(AlertasDataService).set([
      { ...alert, Id: ids[0], Velmo_fld_tipo__c: '4' },
      { ...alert, Id: ids[1], Velmo_fld_tipo__c: '50' },
      { ...alert, Id: ids[2], Velmo_fld_alertaActiva__c: false },
      { ...alert, Id: ids[3], Velmo_fld_pdv__c: 'luna' },
    ]);
    await TestBed.inject(ReminderRemovalService).remove({ Id: 'sol' } as Account);
  });

  const countActiveAlerts = () => TestBed.inject(AlertasDataService).getAlertas().length;
  const sentBodies = async () => (await org.writes()).map(({ body }) => body);

  it("closes all alerts of the point of sale with the user's comment, and also answers those that are not reminders of recurring visits", async () => {
    expect(await accept('')).toBe(true);
    expect(countActiveAlerts()).toBe(1);
    const changes = { Velmo_fld_comentarioAlerta__c: null, Velmo_fld_alertaActiva__c: false };
    const bodies = await sentBodies();
    expect(bodies).toHaveLength(2);
    expect(bodies).toEqual(
      expect.arrayContaining([changes, { ...changes, Velmo_fld_seleccionarRespuesta__c: '5' }]),
    );
  });

  it('does not overwrite the answer of a colleague who has answered an alert since the sign-in', async () => {
    const colleagueChanges = {
      Velmo_fld_seleccionarRespuesta__c: '1',
      Velmo_fld_alertaActiva__c: false,
    };
    await org.client.steer({ changes: { Velmo_obj_alertas__c: colleagueChanges } });
    expect(await accept('Cerrado')).toBe(true);
    const answeredAlert = TestBed.inject(AlertasDataService).list()[1];
    expect(await org.record('Velmo_obj_alertas__c', answeredAlert.Id)).toMatchObject({
      ...colleagueChanges,
      Velmo_fld_comentarioAlerta__c: null,
    });
    expect(countActiveAlerts()).toBe(1);
    expect(org.shownMessages).toEqual([
      expect.stringContaining('Esta alerta ya se había respondido'),
    ]);
  });

  it('closes the other alerts if one of them fails, and sends only that one again', async () => {
    await org.answer('PATCH', { ...failures['refused by status'], times: 1 });
    expect(await accept('Cerrado')).toBe(false);
    expect(countActiveAlerts()).toBe(2);
    expect(await accept('Cerrado')).toBe(true);
    expect(countActiveAlerts()).toBe(1);
    expect(await sentBodies()).toHaveLength(3);
    expect(org.shownMessages).toHaveLength(1);
  });

  it.each(Object.entries(failures).filter(([name]) => name !== 'unreadable'))(
    'keeps the alerts active and the dialog open if the HTTP request was %s, and lists only earlier changes as pending',
    async (_, failure) => {
      const alertas = TestBed.inject(AlertasDataService);
      const [alerta] = alertas.getAlertas();
      alertas.noteRefused(alerta, 'update', ['Velmo_fld_posponerA__c']);
      await org.answer('PATCH', failure);
      expect(await accept('Cerrado')).toBe(false);
      expect(countActiveAlerts()).toBe(3);
      expect(pending()).toHaveLength(1);
      expect(alerta.__rejected_fields__).toEqual(['Velmo_fld_posponerA__c']);
      expect(org.shownMessages).toEqual([expect.stringContaining('para eliminar la alerta')]);
    },
  );
});
