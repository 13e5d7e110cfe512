import { inject, Injectable } from '@angular/core';
import { AlertaConfigModalComponent } from '../../components/alerts/alerta-config-modal/alerta-config-modal.component';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { NotificationsService } from '../../services/screen/notifications.service';

/** Creates alerts for points of sale that could start to sell beer from the barrel. */
@Injectable({ providedIn: 'root' })
export class BarrelAlertService {
  private readonly alertas = inject(AlertasDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly notifications = inject(NotificationsService);

  async create(account: string): Promise<void> {
    const type = this.recordTypes.getRecordTypeByDeveloperName(
      'Velmo_rt_oportBarril',
      this.alertas.apiName,
    );
    const alerta = Object.assign(this.alertas.createAlert(), {
      Velmo_fld_tipo__c: '60',
      Velmo_fld_pdv__c: account,
      Velmo_fld_notificacion__c: 'Campana',
      ...(type && { RecordTypeId: type.Id, RecordType: type }),
    });
    const answer = await this.notifications.openModal(AlertaConfigModalComponent, {
      alerta,
      create: true,
    });
    if (answer && !answer.canceled)
      void this.notifications.showToast('Alerta creada correctamente');
  }
}
