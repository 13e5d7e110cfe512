import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { field, render, waitForText, tap, texts } from '../../../../../testing/screen';
import { ConnectionStatusEnum, NetworkService } from '../../../../services/screen/network.service';
import {
  NotificationsService,
  type Inputs,
} from '../../../../services/screen/notifications.service';
import { VisitEditsService } from '../../../../services/visits/visit-edits.service';
import { ActivityGeneralInfoComponent } from '../activity-general-info.component';

const outing = 'Velmo_rt_salidaAcompanamientoDistribuidor';
const downloadError = /No se ha podido descargar la lista/;

describe('Dialog "Elegir Preventa"', () => {
  const org = useOrg();
  let fixture: ComponentFixture<ActivityGeneralInfoComponent>;
  let modal: ComponentFixture<unknown> | undefined;

  beforeEach(async () => {
    const visit = (Id: string, Velmo_fld_cuenta__c: string, state: string, type = outing) => ({
      Id,
      Velmo_fld_cuenta__c,
      Velmo_fld_estado__c: state,
      Velmo_fld_preventa__c: 'jorge',
      StartDateTime: '2027-03-17T08:00:00.000+0000',
      EndDateTime: '2027-03-17T09:00:00.000+0000',
      RecordType: { DeveloperName: type },
    });
    await org.client.steer({
      pageSize: { KX_obj_preventa__c: 2 },
      records: {
        Account: [{ Id: 'north' }, { Id: 'south' }, { Id: 'west' }],
        Event: [
          visit('to the north', 'north', '3'),
          visit('to the south', 'south', '1'),
          visit('to the west', 'west', '1'),
          visit('a meeting', 'north', '1', 'Velmo_rt_visitaDistribuidor'),
        ],
        KX_obj_preventa__c: [
          { Id: 'jorge', Name: 'Jorge Marín', KX_fld_distribuidor__c: 'north' },
          { Id: 'elena', Name: 'Elena Cano', KX_fld_distribuidor__c: 'north' },
          { Id: 'other', Name: 'Elena Cano', KX_fld_distribuidor__c: 'north' },
          { Id: 'sara', Name: 'Sara Gil', KX_fld_distribuidor__c: 'south' },
        ],
      },
    });
    await org.download();

    modal = undefined;
    TestBed.inject(NotificationsService).openModal = (component, inputs: Inputs<object> = {}) =>
      new Promise((resolve) => {
        const close = async (id: unknown) => {
          modal = undefined;
          resolve(id as never);
        };
        modal = render<object>(component, inputs, { close } as object);
      });
    const edits = TestBed.inject(VisitEditsService);
    fixture = TestBed.createComponent(ActivityGeneralInfoComponent);
    fixture.componentInstance.onSaveEmit.subscribe(async (picked) => {
      const { Id } = fixture.componentInstance.eventSF();
      await edits.save(Id, picked);
      show(Id);
    });
  });

  function show(visitId: string): void {
    fixture.componentRef.setInput('eventSF', TestBed.inject(VisitEditsService).visit(visitId));
    fixture.autoDetectChanges();
  }
  const waitForOptions = (...names: string[]) =>
    vi.waitFor(() => expect(texts(modal!, 'ion-radio')).toEqual(names));
  function choose(index: number): void {
    const group = (modal!.nativeElement as HTMLElement).querySelector('ion-radio-group')!;
    const { value } = group.querySelectorAll('ion-radio')[index];
    group.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
    tap(modal!, 'Aceptar');
  }
  const waitForName = (name: string) =>
    vi.waitFor(() => expect(field(fixture, 'Preventa')?.value).toBe(name));
  const readStoredPreventa = async (visitId: string) =>
    (await org.record('Event', visitId))!['Velmo_fld_preventa__c'];

  it("offers the distributor's representatives, and saves the choice at once, even for a closed visit", async () => {
    show('to the north');
    await waitForName('Jorge Marín');
    tap(fixture, 'Elegir preventa');
    await waitForOptions('Jorge Marín', 'Elena Cano', 'Elena Cano');
    tap(modal!, 'Aceptar');
    tap(fixture, 'Elegir preventa');
    choose(2);
    await waitForName('Elena Cano');
    expect(await readStoredPreventa('to the north')).toBe('other');

    await org.answer('PATCH', failures['cut off']);
    tap(fixture, 'Elegir preventa');
    choose(0);
    await org.waitForMessages(expect.stringMatching('guardar la visita'));
    await waitForName('Elena Cano');
  });

  it('ignores the list of representatives for the previous visit if that list arrives late', async () => {
    await org.answer("'north'", { delay: 300 });
    show('to the north');
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
    show('to the south');
    tap(fixture, 'Elegir preventa');
    await waitForOptions('Sara Gil');
    await new Promise((resolve) => setTimeout(resolve, 400));
    await waitForOptions('Sara Gil');
    await waitForName('–');
  });

  it.each(Object.entries(failures))(
    "allows a retry if the list of representatives can't be downloaded: %s",
    async (_, rule) => {
      await org.answer('KX_obj_preventa__c', { ...rule, times: 2 });
      show('to the north');
      await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
      tap(fixture, 'Elegir preventa');
      await waitForText(modal!, downloadError);
      expect(org.shownMessages).toEqual(
        Array(2).fill(expect.stringMatching('descargar la lista de preventas')),
      );
      tap(modal!, 'Volver a intentarlo');
      await waitForOptions('Jorge Marín', 'Elena Cano', 'Elena Cano');
    },
  );

  it('tells the user if there is no connection, or if the distributor has no representatives', async () => {
    const network = TestBed.inject(NetworkService);
    network.networkStatus = ConnectionStatusEnum.Offline;
    show('a meeting');
    await fixture.whenStable();
    expect(org.shownMessages).toEqual([]);
    show('to the west');
    tap(fixture, 'Elegir preventa');
    await waitForText(modal!, downloadError);
    expect(org.shownMessages).toContainEqual(expect.stringMatching('No tiene conexión online'));
    expect(await org.client.requests()).toEqual([]);

    network.networkStatus = ConnectionStatusEnum.Online;
    tap(modal!, 'Volver a intentarlo');
    await waitForText(modal!, 'El distribuidor no tiene preventas.');
  });
});
