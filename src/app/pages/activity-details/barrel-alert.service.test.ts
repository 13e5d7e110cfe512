import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { render, tap, typeInto } from '../../../testing/screen';
import { AlertaConfigModalComponent } from '../../components/alerts/alerta-config-modal/alerta-config-modal.component';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { BarrelAlertService } from './barrel-alert.service';

describe('Alert about an opportunity for barrel beer', () => {
  const org = useOrg();
  const close = vi.fn();
  let modal: ComponentFixture<AlertaConfigModalComponent>;
  let outlet: string;

  beforeEach(async () => {
    close.mockReset();
    TestBed.inject(RecordTypeDataService).set(await org.client.records('RecordType'));
    outlet = (await org.client.records('Account'))[0]['Id'] as string;
    vi.spyOn(TestBed.inject(NotificationsService), 'openModal').mockImplementation(
      (_, inputs: object = {}) => {
        modal = render(AlertaConfigModalComponent, inputs, { close });
        return Promise.resolve(undefined);
      },
    );
    await TestBed.inject(BarrelAlertService).create(outlet);
    await org.client.clearRequests();
  });

  it('is created only once after a double tap, and appears among the unanswered alerts', async () => {
    typeInto(modal, 'Quieren un grifo');
    tap(modal, 'Guardar', 2);
    await vi.waitFor(() => expect(close).toHaveBeenCalled());
    const [alerta, ...others] =
      TestBed.inject(AlertasDataService).getAlertasCampanaSinRespuestaByPdv(outlet);
    expect(others).toEqual([]);
    expect(alerta.RecordType.DeveloperName).toBe('Velmo_rt_oportBarril');
    expect(close.mock.calls).toEqual([[{ alerta, canceled: false }]]);
    expect((await org.writes('POST')).map(({ body }) => body)).toEqual([
      {
        RecordTypeId: alerta.RecordTypeId,
        Velmo_fld_tipo__c: '60',
        Velmo_fld_pdv__c: outlet,
        Velmo_fld_notificacion__c: 'Campana',
        Velmo_fld_alertaActiva__c: true,
        Velmo_fld_fechaInicio__c: alerta.Velmo_fld_fechaInicio__c,
        Velmo_fld_descripcionAlerta__c: 'Quieren un grifo',
      },
    ]);
  });

  it('keeps the typed comment if the org rejects the alert, and is discarded when the user goes back', async () => {
    await org.answer('POST', failures['refused by status']);
    typeInto(modal, 'Quieren un grifo');
    tap(modal, 'Guardar');
    await org.waitForMessages(expect.stringContaining('para crear la alerta'));
    modal.detectChanges();
    expect(modal.nativeElement.querySelector('input')!.value).toBe('Quieren un grifo');
    expect(close).not.toHaveBeenCalled();
    expect(TestBed.inject(AlertasDataService).getAlertas()).toEqual([]);

    tap(modal, 'Atrás');
    expect(close).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ canceled: true }));
    expect(await org.writes('POST')).toHaveLength(1);
  });
});
