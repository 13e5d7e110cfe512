import { Component, computed, inject, signal, type OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton, IonContent, NavController } from '@ionic/angular';
import { filter } from 'rxjs';
import { AccountActionPlansPage } from '../../components/accounts/account-action-plans/account-action-plans.page';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { leaveDeletedRecord } from '../../components/basics/leave-deleted-record';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { ActivityGeneralInfoComponent } from '../../components/visits/activity-general-info/activity-general-info.component';
import { ActivityInformationPage } from '../../components/visits/activity-information/activity-information.page';
import { ActivityWizardService } from '../../components/visits/add-activity-modal/activity-wizard.service';
import { VisitClosingService } from '../../components/visits/visit-closing/visit-closing.service';
import {
  VisitFootComponent,
  type PageButton,
} from '../../components/visits/visit-foot/visit-foot.component';
import { EstadoVisita } from '../../constants/codes';
import { AccountDownloadService } from '../../services/accounts/account-download.service';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { EventDataService } from '../../services/data/event-data.service';
import { lookup } from '../../services/data/lookup';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { PagesService } from '../../services/screen/pages.service';
import { ScreensService } from '../../services/screen/screens.service';
import { once } from '../../services/utils/once';
import {
  visitPageRules,
  type ClosingState,
} from '../../services/visits/visit-closing/closing-rules';
import { VisitEditsService } from '../../services/visits/visit-edits.service';
import { AccountVisitsPage } from './account-visits/account-visits.page';
import { ActivityComosEvidenciasPage } from './activity-comos-evidencias/activity-comos-evidencias.page';
import { ActivityNotasPage } from './activity-notas/activity-notas.page';
import { ActivityResultPage } from './activity-result/activity-result.page';
import { ActivityValoracionPage } from './activity-valoracion/activity-valoracion.page';
import { BarrelAlertService } from './barrel-alert.service';
import { PlanOperativoReunionEquipoPage } from './plan-operativo-reunion-equipo/plan-operativo-reunion-equipo.page';
import { PuntosDiaReunionEquipoPage } from './puntos-dia-reunion-equipo/puntos-dia-reunion-equipo.page';
import { PuntosEspecificosReunionEquipoPage } from './puntos-especificos-reunion-equipo/puntos-especificos-reunion-equipo.page';
import { layoutOf, type HeadButton, type VisitPart } from './visit-layout';

const leadsToAccount = (button: HeadButton) =>
  button === 'Ver Cliente' || button === 'Ver Distribuidor';
const meetingLists: VisitPart[] = ['points-of-the-day', 'specific-points', 'month-plan'];

/** Page of a visit, from its preparation to its closing. `layoutOf` determines its tabs and buttons. */
@Component({
  selector: 'page-activity-details',
  templateUrl: 'activity-details.page.html',
  styleUrl: 'activity-details.page.css',
  imports: [
    AccountActionPlansPage,
    AccountTabsComponent,
    AccountVisitsPage,
    ActivityComosEvidenciasPage,
    ActivityGeneralInfoComponent,
    ActivityInformationPage,
    ActivityNotasPage,
    ActivityResultPage,
    ActivityValoracionPage,
    IonButton,
    IonContent,
    PageHeaderComponent,
    PlanOperativoReunionEquipoPage,
    PuntosDiaReunionEquipoPage,
    PuntosEspecificosReunionEquipoPage,
    VisitFootComponent,
    WhenReadDirective,
  ],
})
export class ActivityDetailsPage implements OnDestroy {
  protected readonly edits = inject(VisitEditsService);
  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly barrelAlert = inject(BarrelAlertService);
  private readonly closing = inject(VisitClosingService);
  private readonly downloads = inject(DownloadsService);
  private readonly events = inject(EventDataService);
  private readonly navigation = inject(NavController);
  private readonly pages = inject(PagesService);
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;
  private readonly wizard = inject(ActivityWizardService);

  private readonly parameters = inject(ActivatedRoute).snapshot.paramMap;
  private readonly id = this.parameters.get('id') ?? '';
  /** Whether the visit was opened from a list of past visits, to which the back button returns. */
  protected readonly isPast = this.parameters.get('historico') === 'true';
  /** Whether the visit was opened only for its notes. */
  protected readonly volver = this.parameters.get('volver') === 'true';
  /** Visit with the user's unsaved changes, which every tab shows and updates. */
  protected readonly eventSF = lookup(() => this.edits.visit(this.id));
  protected readonly title = lookup(() => this.events.titleOf(this.eventSF()));
  /**
   * Index of the tab that is selected at first. NaN if the visit was opened for its notes, because some
   * visits have no tab for notes.
   */
  private readonly tabInicial = Number(this.parameters.get('tabInicial'));
  protected readonly tabSelected = signal(this.tabInicial);
  protected readonly layout = computed(() => {
    const { RecordTypeId = '', Velmo_fld_estado__c: state = '' } = this.eventSF() ?? {};
    return layoutOf({
      type: this.recordTypes.getRecordTypeDeveloperName(RecordTypeId),
      state,
      profile: this.profiles.myProfile,
      isPast: this.isPast,
      tab: this.tabSelected(),
    });
  });
  /**
   * Whether general information about the visit, such as its date, is shown above the list of the selected
   * tab. This is the case in all tabs of a team meeting.
   */
  protected readonly isMeetingList = computed(() => meetingLists.includes(this.layout().part));
  protected readonly alertasLength = computed(
    () =>
      this.alertas.getAlertasCampanaSinRespuestaByPdv(this.eventSF()?.Velmo_fld_cuenta__c ?? '')
        .length,
  );
  protected readonly head = computed(() =>
    this.layout().head.filter((button) => {
      // Show the button "Alertas" even if the alerts could not be downloaded, because the page that it opens
      // then offers a retry.
      if (button === 'Alertas') return this.alertasLength() || !this.downloads.isComplete('avisos');
      // Hide the button that opens the account if the account is not on the tablet, because its page would be
      // empty.
      return !leadsToAccount(button) || this.accounts.getAccountById(this.account);
    }),
  );

  private readonly actions: Record<HeadButton | PageButton, () => unknown> = {
    'Alerta Oportunidad Barril': () => this.barrelAlert.create(this.account),
    'Ver Cliente': () => this.verCliente(),
    'Ver Distribuidor': () => this.verCliente(),
    Alertas: () => this.verAlertas(),
    'Próxima Visita': () => this.addActivity(),
    Anular: () => this.updateStatus(EstadoVisita.NULA),
    Finalizar: () => this.updateStatus(EstadoVisita.CERRADA),
  };

  private get account(): string {
    return this.eventSF()?.Velmo_fld_cuenta__c ?? '';
  }

  constructor() {
    leaveDeletedRecord(this.events, this.id, () => this.leave());
    // Usually, the account is already on the tablet, but its download in the background may have failed.
    inject(AccountDownloadService).downloadMissing([this.account]).catch(console.error);
    this.screens.visitOpened
      .pipe(
        filter((url) => url === this.url),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.tabSelected.set(this.tabInicial));
  }

  /** Runs the action of a button. Ignores further taps until the action has ended. */
  protected async run(button: HeadButton | PageButton): Promise<void> {
    await once(this, async () => this.actions[button]());
  }

  /** Saves the text that the user was typing, however they leave the page. */
  ngOnDestroy(): void {
    void this.pages.finishWork(this.id, () => this.edits.save(this.id));
  }

  protected goBack(): void {
    void (this.isPast
      ? this.screens.goBackFrom(this.url)
      : this.navigation.navigateBack('/agenda'));
  }

  private verCliente(): void {
    this.screens.openAccountOf(this.eventSF()!);
  }

  private verAlertas(): void {
    this.screens.openAlerts(this.account);
  }

  /** Lets the user plan the next visit, with the same type and account. */
  private async addActivity(): Promise<void> {
    const actividad = this.recordTypes.getRecordTypeById(this.eventSF()!.RecordTypeId);
    const visit = await this.wizard.plan(
      { page: 'select-data', actividad, accountId: this.account },
      'visit',
    );
    if (visit) await this.screens.goBackFrom(this.url);
  }

  private async updateStatus(state: ClosingState): Promise<void> {
    if (await this.closing.close(this.id, state, visitPageRules)) await this.leave();
  }

  private leave(): Promise<boolean> {
    return this.navigation.navigateBack('/agenda');
  }
}
