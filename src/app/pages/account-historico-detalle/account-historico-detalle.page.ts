import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton, IonContent } from '@ionic/angular';
import { leaveDeletedRecord } from '../../components/basics/leave-deleted-record';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { ActivityInformationPage } from '../../components/visits/activity-information/activity-information.page';
import { ActivityWizardService } from '../../components/visits/add-activity-modal/activity-wizard.service';
import { VisitClosingService } from '../../components/visits/visit-closing/visit-closing.service';
import {
  VisitFootComponent,
  type FootButton,
  type PageButton,
} from '../../components/visits/visit-foot/visit-foot.component';
import { EstadoVisita } from '../../constants/codes';
import { AccountDataService } from '../../services/data/account-data.service';
import { EventDataService } from '../../services/data/event-data.service';
import { lookup } from '../../services/data/lookup';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { ScreensService } from '../../services/screen/screens.service';
import { once } from '../../services/utils/once';
import { esVisitaConCuenta, isOutletVisit } from '../../services/utils/visit-types';
import {
  pastVisitRules,
  type ClosingState,
} from '../../services/visits/visit-closing/closing-rules';
import { VisitEditsService } from '../../services/visits/visit-edits.service';

const commonButtons: FootButton[] = ['Próxima Visita', 'Anular', 'Finalizar'];

/** Page of a past visit, which the user opens from the visit history of an account. */
@Component({
  selector: 'page-account-historico-detalle',
  templateUrl: 'account-historico-detalle.page.html',
  styles: `
    page-activity-information {
      padding-bottom: 20px;
      flex: 1;
      align-content: start;
      overflow-y: auto;
    }
  `,
  imports: [
    ActivityInformationPage,
    IonButton,
    IonContent,
    PageHeaderComponent,
    VisitFootComponent,
    WhenReadDirective,
  ],
})
export class AccountHistoricoDetallePage {
  protected readonly edits = inject(VisitEditsService);
  private readonly accounts = inject(AccountDataService);
  private readonly closing = inject(VisitClosingService);
  private readonly downloads = inject(DownloadsService);
  private readonly events = inject(EventDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;
  private readonly wizard = inject(ActivityWizardService);

  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id') ?? '';
  protected readonly eventSF = lookup(() => this.edits.visit(this.id));
  protected readonly title = lookup(() => this.events.titleOf(this.eventSF()));
  private readonly activityType = computed(() =>
    this.recordTypes.getRecordTypeDeveloperName(this.eventSF()?.RecordTypeId ?? ''),
  );
  /**
   * Account of the visit, which the user can open with a button. Undefined if the visit has no account, or if
   * the account is not on the tablet.
   */
  protected readonly account = lookup(() =>
    esVisitaConCuenta(this.activityType())
      ? this.accounts.getAccountById(this.eventSF()?.Velmo_fld_cuenta__c ?? '')
      : undefined,
  );
  protected readonly footButtons = computed<FootButton[]>(() =>
    isOutletVisit(this.activityType()) ? [...commonButtons, 'Cualifica tu PdV'] : commonButtons,
  );

  private readonly actions: Record<PageButton, () => Promise<void>> = {
    'Próxima Visita': () => this.addActivity(),
    Anular: () => this.updateStatus(EstadoVisita.NULA),
    Finalizar: () => this.updateStatus(EstadoVisita.CERRADA),
  };

  constructor() {
    leaveDeletedRecord(this.events, this.id, () => this.volver());
  }

  /** Runs the action of a button. Ignores further taps until the action has ended. */
  protected run(button: PageButton): Promise<void> {
    return once(this, this.actions[button]);
  }

  /** Saves the user's input when they leave the page, even if they use the menu instead of a button. */
  ionViewWillLeave(): void {
    void this.edits.save(this.id);
  }

  protected volver(): Promise<void> {
    return this.screens.goBackFrom(this.url);
  }

  protected goNotas(): void {
    this.screens.openVisit(this.eventSF()!, { historico: true, volver: true, tabInicial: 'notas' });
  }

  protected verCliente(): void {
    this.screens.openAccountOf(this.eventSF()!);
  }

  private async addActivity(): Promise<void> {
    // The dialog that plans the next visit suggests the account of this one. If the download of the accounts
    // has failed, repeat it. Otherwise, this account could be missing on the tablet.
    if (!(await this.downloads.ensureComplete('accounts'))) return;
    const account = this.accounts.getAccountById(this.eventSF()!.Velmo_fld_cuenta__c);
    const visit = await (account
      ? this.wizard.planFor(account, 'pastVisit')
      : this.wizard.plan({ page: 'select-activity' }, 'pastVisit'));
    if (visit) await this.volver();
  }

  /**
   * Finishes or annuls the visit. If the point of sale is due for a visit again because this one was
   * annulled, leaves the page. Otherwise, the page stays open.
   */
  private async updateStatus(state: ClosingState): Promise<void> {
    await this.closing.close(this.id, state, pastVisitRules, () => void this.volver());
  }
}
