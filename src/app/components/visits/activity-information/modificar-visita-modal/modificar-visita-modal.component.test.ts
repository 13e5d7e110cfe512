import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { pending } from '../../../../../testing/pending';
import { componentsIn, render, tap } from '../../../../../testing/screen';
import type { Event } from '../../../../models/event';
import { EventDataService } from '../../../../services/data/event-data.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { DateInputComponent } from '../../../basics/inputs/date-input/date-input.component';
import { ModificarVisitaModalComponent } from './modificar-visita-modal.component';

describe('Dialog "Modificar Visita"', () => {
  const org = useOrg();
  const close = vi.fn();
  let modal: ComponentFixture<ModificarVisitaModalComponent>;
  let visit: Event;

  beforeEach(async () => {
    close.mockReset();
    await org.download();
    visit = TestBed.inject(EventDataService)
      .getEvents()
      .find(({ Velmo_fld_estado__c }) => Velmo_fld_estado__c === '1')!;
    modal = render(ModificarVisitaModalComponent, { visita: visit }, { close });
  });

  function pick(...values: string[]): void {
    const fields = componentsIn(modal, DateInputComponent);
    values.forEach((value, index) => {
      fields[index].data.set(value);
      modal.detectChanges();
    });
  }
  async function press(): Promise<void> {
    const messageCount = org.shownMessages.length;
    tap(modal, 'Modificar');
    await vi.waitFor(() => expect(org.shownMessages.length).toBeGreaterThan(messageCount));
  }
  const toOrgTime = (hour: string) =>
    TestBed.inject(DateUtilsService).formatDateAndHourToSF('2040-03-15', hour);

  it('saves valid hours, and shows a confirmation once the org has accepted them', async () => {
    const previousVisit = { ...visit };
    pick('2040-03-15', '23:30');
    await press();
    expect(org.shownMessages).toEqual(['Aviso: Hora de fin anterior a hora de inicio']);
    expect(await org.client.requests()).toEqual([]);

    pick('2040-03-15', '09:00');
    await org.answer('PATCH', failures['refused by status']);
    await press();
    expect(org.shownMessages.at(-1)).toBe('Error al modificar la visita');
    expect(visit.StartDateTime).toBe(previousVisit.StartDateTime);
    expect(close).not.toHaveBeenCalled();

    await org.client.steer({ answers: [] });
    await press();
    expect(org.shownMessages.at(-1)).toBe(
      'Modificado: La fecha de la visita ha sido modificada correctamente',
    );
    expect(close).toHaveBeenCalledOnce();
    expect(org.loadingTexts).toContain('Modificando visita');
    expect(visit).toMatchObject({
      StartDateTime: toOrgTime('09:00'),
      EndDateTime: toOrgTime('09:40'),
    });
    const [{ body }] = await org.writes('PATCH');
    expect(body).not.toHaveProperty('ActivityDate');
  });

  it("rejects the user's hours and shows the org's current ones if a colleague has moved the visit while the dialog was open", async () => {
    pick('2040-03-15', '09:00');
    await press();
    const colleagueChanges = { StartDateTime: toOrgTime('08:00'), EndDateTime: toOrgTime('08:40') };
    await org.client.steer({ changes: { Event: colleagueChanges } });
    pick('2040-03-15', '09:00', '10:00');
    await press();
    expect(org.shownMessages.at(-1)).toContain('Otra persona ha cambiado las fechas');
    modal.detectChanges();
    const shownValues = componentsIn(modal, DateInputComponent).map((field) => field.data());
    expect(shownValues).toEqual(['2040-03-15', '08:00', '08:40']);
  });

  it('closes without moving the visit if a colleague has finished it since the sign-in', async () => {
    await org.client.steer({ changes: { Event: { Velmo_fld_estado__c: '3' } } });
    pick('2040-03-15', '09:00');
    await press();
    expect(org.shownMessages).toEqual([expect.stringContaining('ya se había finalizado')]);
    await vi.waitFor(() => expect(close).toHaveBeenCalledOnce());
    expect(await org.writes()).toEqual([]);
  });

  it('discards a change to the visit if the org has rejected it and the user closes the dialog', async () => {
    pick('2040-03-15', '09:00');
    await org.answer('PATCH', failures['refused by status']);
    await press();
    expect(pending()).toHaveLength(1);
    modal.destroy();
    expect(pending()).toEqual([]);
  });
});
