import { Component, computed, inject, input } from '@angular/core';
import { CustomPopoverComponent } from '../../../components/basics/custom-popover/custom-popover.component';
import { IconButtonComponent } from '../../../components/basics/icon-button.component';
import { iconRecurrence, informacionPolitica } from '../../../constants/pictures';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import type { OutletEntry } from '../carousel-entry';

/** Card of the carousel that proposes a visit to a point of sale. */
@Component({
  selector: 'visit-card',
  templateUrl: 'visit-card.component.html',
  styleUrl: 'visit-card.component.css',
  imports: [IconButtonComponent],
})
export class VisitCardComponent {
  readonly acc = input.required<OutletEntry>();
  /**
   * Whether the card is in the list of points of sale that the user has never visited. It then shows the
   * town, the execution and the front, instead of the week in which a visit is due.
   */
  readonly clientes = input(false);

  protected readonly pictures = { iconRecurrence, informacionPolitica };
  protected readonly alertas = computed(() =>
    this.reminders.dameAlertasRecurrenciaPorPdv(this.acc().cuenta.Id),
  );
  protected readonly week = computed(() => {
    const { KX_fld_fechadeAlerta__c: date } = this.acc().cuenta;
    return date && this.dates.getRecurrencyWeek(date);
  });
  private readonly reminders = inject(AlertasDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly downloads = inject(DownloadsService);
  private readonly dates = inject(DateUtilsService);
  private readonly picklists = inject(PicklistsService);

  protected readonly segmentacion = computed(() => {
    const segmentation = this.segmentations.getSegmentacionByPdv(this.acc().cuenta.Id);
    const labelOf = (field: 'KX_fld_ejecucion__c' | 'KX_fld_frente__c') =>
      getLabelByPicklistValue(
        segmentation[field],
        this.picklists.of(this.segmentations.apiName, field)(),
      );
    const execution = labelOf('KX_fld_ejecucion__c').replace('Ejecución', 'Ej.');
    return `${execution} ${labelOf('KX_fld_frente__c')}`;
  });

  protected async showInformation(): Promise<void> {
    // The information about a point of sale includes its alerts. If their download has failed, repeat it. If
    // it fails again, the user sees an error message, and then the information without the alerts.
    if ((await this.downloads.ensureComplete('avisos')) === undefined) return;
    await this.notifications.openPopover(CustomPopoverComponent, {
      type: 3,
      account: this.acc().cuenta,
      alertas: this.alertas(),
    });
  }
}
