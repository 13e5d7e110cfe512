import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { iconCalendar } from '../../../../constants/pictures';
import { AlertasDataService } from '../../../../services/data/alertas-data.service';
import { EnlaceDataService } from '../../../../services/data/enlace-data.service';
import { DownloadsService } from '../../../../services/org/downloads.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { ScreensService } from '../../../../services/screen/screens.service';
import { TodayService } from '../../../../services/screen/today.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { once } from '../../../../services/utils/once';
import { getLabelByPicklistValue } from '../../../../services/utils/picklists';
import { DateInputComponent } from '../../../basics/inputs/date-input/date-input.component';
import { AlertAnswersService } from '../alert-answers.service';
import type { AlertRow } from '../alert-row';
import { controlsOf, isPending, priorityOf, type Action } from './alert-controls';
import { detailsOf } from './alert-details';

/**
 * Card that shows an alert and the buttons for dealing with it. Uses OnPush change detection, because a list
 * can have many cards.
 */
@Component({
  selector: 'app-alert-card',
  templateUrl: 'alert-card.component.html',
  styleUrl: 'alert-card.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [DateInputComponent],
})
export class AlertCardComponent {
  readonly row = input.required<AlertRow>();
  /** Whether the user has dealt with the alert. Its card then stays in the list for a few seconds. */
  readonly isDone = input(false);

  protected readonly dates = inject(DateUtilsService);
  private readonly answers = inject(AlertAnswersService);
  private readonly downloads = inject(DownloadsService);
  private readonly links = inject(EnlaceDataService);
  private readonly screens = inject(ScreensService);
  private readonly today = inject(TodayService);
  private readonly webview = inject(WebviewService);

  protected readonly iconCalendar = iconCalendar;
  /** First day to which the user can postpone an alert, which is today. */
  protected readonly firstDay = computed(() => this.dates.getDayFromSFDate(this.today.day()));

  protected readonly alerta = computed(() => this.row().alerta);
  private readonly types = this.picklist('Velmo_fld_tipo__c');
  private readonly guarantees = this.picklist('Velmo_fld_tipoDeGarantia__c');
  private readonly matchingProblems = this.picklist('Velmo_fld_problemaMatching__c');
  protected readonly type = computed(() =>
    getLabelByPicklistValue(this.alerta().Velmo_fld_tipo__c, this.types()),
  );
  /** Whether the alert is about a new point of sale in the user's area. The org knows only its name. */
  protected readonly isNewOutlet = computed(() => this.alerta().Velmo_fld_tipo__c === '82');
  protected readonly hasVisit = computed(() => this.answers.hasVisit(this.alerta()));
  protected readonly isRejected = computed(() => this.answers.isRejected(this.alerta()));
  protected readonly controls = computed(() => controlsOf(this.row(), this.hasVisit()));
  protected readonly priority = computed(() => priorityOf(this.alerta()));
  protected readonly details = computed(() =>
    detailsOf(this.alerta(), {
      guarantees: this.guarantees(),
      matchingProblems: this.matchingProblems(),
      formatDay: (day) => this.dates.formatDateToTables(day),
    }),
  );
  /**
   * Day to which the alert is postponed. It changes as soon as the user picks another day, even before the
   * org has accepted that day.
   */
  protected readonly posponerA = linkedSignal(() => this.alerta().Velmo_fld_posponerA__c);
  protected readonly isPending = computed(() =>
    isPending(this.alerta(), this.posponerA(), this.firstDay()),
  );

  private readonly actions: Record<Action, () => unknown> = {
    visit: () => this.answers.createVisit(this.row()),
    answer: () => this.answers.showModal(this.alerta()),
    review: () => this.answers.alertaRevisada(this.alerta()),
    policies: () => this.goToAccount(),
    debts: () => this.openDebts(),
    details: () => (this.alerta().showInfo = !this.alerta().showInfo),
  };

  /** Runs the action of the button that the user has tapped on the alert card. Ignores double taps. */
  protected async run(action: Action): Promise<void> {
    await once(this, async () => this.actions[action]());
  }

  protected goToAccount(): void {
    this.screens.openAccount(this.alerta().Velmo_fld_pdv__c);
  }

  /**
   * Postpones the alert. Afterwards, shows the day that the org has stored, unless the user has picked
   * another day in the meantime.
   */
  protected async posponer(day: string): Promise<void> {
    this.posponerA.set(day);
    await this.answers.posponer(this.alerta(), day);
    if (this.posponerA() === day) this.posponerA.set(this.alerta().Velmo_fld_posponerA__c);
  }

  private async openDebts(): Promise<void> {
    if (await this.downloads.ensureComplete('enlaces'))
      await this.webview.openSafari(this.links.getEnlaceByName('expMorosidad'));
  }

  private picklist(field: string) {
    return inject(PicklistsService).of(inject(AlertasDataService).apiName, field);
  }
}
