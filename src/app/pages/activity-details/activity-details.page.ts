import { Component, computed, inject, signal, type OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton, IonContent, NavController } from '@ionic/angular';
import { filter } from 'rxjs';
import { AccountActionPlansPage } from '../../components/accounts/account-action-plans/account-action-plans.page';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { ActivityGeneralInfoComponent } from '../../components/visits/activity-general-info/activity-general-info.component';
import { ActivityInformationPage } from '../../components/visits/activity-information/activity-information.page';
import { ActivityWizardService } from '../../components/visits/add-activity-modal/activity-wizard.service';
import { leaveDeletedVisit } from '../../components/visits/visit-closing/leave-deleted-visit';
import { VisitClosingService } from '../../components/visits/visit-closing/visit-closing.service';
import {
  VisitFootComponent,
  type PageButton,
} from '../../components/visits/visit-foot/visit-foot.component';
import { EstadoVisita } from '../../constants/codes';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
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

/** One visit, from the way to the point of sale to its closing. What it consists of stands in `layoutOf`. */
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
  private readonly navigation = inject(NavController);
  private readonly pages = inject(PagesService);
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;
  private readonly wizard = inject(ActivityWizardService);

  private readonly parameters = inject(ActivatedRoute).snapshot.paramMap;
  private readonly id = this.parameters.get('id') ?? '';
  /** The visit was opened out of a list that the user wants to see again. */
  protected readonly isPast = this.parameters.get('historico') === 'true';
  /** For its notes alone. */
  protected readonly volver = this.parameters.get('volver') === 'true';
  /** With what the user has written: every tab gets it, and tells what it changes. */
  protected readonly eventSF = lookup(() => this.edits.visit(this.id));
  /** Place in the strip; NaN for the notes alone, which have none. */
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
  /** All tabs of a team meeting begin with what is known of it. */
  protected readonly isMeetingList = computed(() => meetingLists.includes(this.layout().part));
  protected readonly alertasLength = computed(
    () =>
      this.alertas.getAlertasCampanaSinRespuestaByPdv(this.eventSF()?.Velmo_fld_cuenta__c ?? '')
        .length,
  );
  protected readonly head = computed(() =>
    this.layout().head.filter((button) => {
      // The page of the alerts says whether they could be read.
      if (button === 'Alertas') return this.alertasLength() || !this.downloads.isRead('avisos');
      // The page of an account that is not on the tablet would be empty.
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
    leaveDeletedVisit(this.id, () => this.leave());
    this.screens.visitOpened
      .pipe(
        filter((url) => url === this.url),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.tabSelected.set(this.tabInicial));
  }

  /** A hurried user taps twice. */
  protected async run(button: HeadButton | PageButton): Promise<void> {
    await once(this, async () => this.actions[button]());
  }

  /** Whichever way the user leaves, what he was typing goes out. */
  ngOnDestroy(): void {
    void this.pages.finish(this.id, () => this.edits.save(this.id));
  }

  protected goBack(): void {
    void (this.isPast ? this.screens.leave(this.url) : this.navigation.navigateBack('/agenda'));
  }

  private verCliente(): void {
    this.screens.openAccountOf(this.eventSF()!);
  }

  private verAlertas(): void {
    this.screens.openAlerts(this.account);
  }

  /** The next visit is of the same kind, to the same account. */
  private async addActivity(): Promise<void> {
    const actividad = this.recordTypes.getRecordTypeById(this.eventSF()!.RecordTypeId);
    const visit = await this.wizard.plan(
      { page: 'select-data', actividad, accountId: this.account },
      'visit',
    );
    if (visit) await this.screens.leave(this.url);
  }

  private async updateStatus(state: ClosingState): Promise<void> {
    if (await this.closing.close(this.id, state, visitPageRules)) await this.leave();
  }

  private leave(): Promise<boolean> {
    return this.navigation.navigateBack('/agenda');
  }
}
