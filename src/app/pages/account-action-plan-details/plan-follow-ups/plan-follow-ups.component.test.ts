import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { render, tap, texts } from '../../../../testing/screen';
import type { DataModalProvider } from '../../../models/modal-field';
import { SeguimientoPlanAccionesService } from '../../../services/data/seguimiento-plan-acciones.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PlanFollowUpsComponent } from './plan-follow-ups.component';

describe('Follow-ups of an action plan', () => {
  const org = useOrg();
  const openModal = vi.fn();
  let screen: HTMLElement;

  beforeEach(async () => {
    const followUp = { Plan_de_Accion__c: 'a1f', Fecha__c: '2026-03-09', Resultado__c: 12.5 };
    const records = [
      { ...followUp, Id: 'a1g', Finalizado__c: true },
      { ...followUp, Id: 'other', Plan_de_Accion__c: 'b', Resultado__c: null },
    ];
    await org.client.steer({ records: { Seguimiento__c: records } });
    TestBed.inject(SeguimientoPlanAccionesService).set(records);
    TestBed.inject(NotificationsService).openModal = openModal.mockReset();
  });

  function show(planId: string): void {
    const list = render(PlanFollowUpsComponent, { planId });
    screen = list.nativeElement as HTMLElement;
  }
  const rows = () =>
    [...screen.querySelectorAll('tbody tr')].map((row) => texts(row, 'td').join(' ').trim());
  /**
   * Prepares the simulated user. When the form opens, they fill in one field. If the org rejects the new
   * follow-up record, the form opens again with the same input, and they only confirm it.
   */
  const fillIn = (name: string, value: unknown) =>
    openModal
      .mockImplementationOnce(async (_, { fields }: { fields: DataModalProvider[] }) => {
        fields.find((field) => field.name === name)!.data = value;
        return fields;
      })
      .mockImplementationOnce(async (_, { fields }: { fields: DataModalProvider[] }) => {
        await org.client.steer({ answers: [] });
        return fields;
      });
  const sentBodies = async () => (await org.writes()).map(({ body }) => body);

  it.each([
    [
      'Añadir seguimiento',
      { Fecha__c: null, Finalizado__c: false, Plan_de_Accion__c: 'a1f', Resultado__c: 40 },
      ['09/03/2026 12.5 SI', '– 40 NO'],
    ],
    ['Editar seguimiento 09/03/2026', { Resultado__c: 40 }, ['09/03/2026 40 SI']],
  ])(
    'need not be typed again if the org rejects them: button "%s"',
    async (name, body, expectedRows) => {
      show('a1f');
      await org.answer('Seguimiento__c', { ...failures['refused by status'], times: 1 });
      fillIn('Resultado__c', 40);
      tap(screen, name);
      await vi.waitFor(() => expect(rows()).toEqual(expectedRows));
      expect(org.shownMessages).toEqual([expect.stringContaining('guardar el seguimiento')]);
      expect(await sentBodies()).toEqual([body, body]);
    },
  );

  it('disappear from the list only after the org has deleted them', async () => {
    show('a1f');
    await org.answer('DELETE', { ...failures['refused by status'], times: 1 });
    tap(screen, 'Eliminar seguimiento 09/03/2026');
    await org.waitForMessages(expect.stringContaining('eliminar el seguimiento'));
    expect(rows()).toHaveLength(1);
    tap(screen, 'Eliminar seguimiento 09/03/2026');
    await vi.waitFor(() => expect(rows()).toEqual([]));
    expect((await org.client.records('Seguimiento__c')).map(({ Id }) => Id)).toEqual(['other']);
  });

  it('show "–" for an unknown result', () => {
    show('b');
    expect(rows()).toEqual(['09/03/2026 – NO']);
  });

  it("can't be added before the plan itself is saved", () => {
    show('local_1');
    tap(screen, 'Añadir seguimiento');
    expect(org.shownMessages).toEqual([
      'Para crear un seguimiento, primero debes guardar el plan de acción',
    ]);
    expect(openModal).not.toHaveBeenCalled();
  });
});
