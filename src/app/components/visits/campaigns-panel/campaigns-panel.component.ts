import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { IonButton, IonCheckbox, IonContent, IonMenu } from '@ionic/angular';
import type { CampaniaHija } from '../../../models/campaign';
import type { Event } from '../../../models/event';
import { pendingRow, type SincroRecord } from '../../../models/pending-change';
import { copyOf } from '../../../models/record';
import { EventDataService } from '../../../services/data/event-data.service';
import { EventsService } from '../../../services/screen/events.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import { SidePanelsService } from '../../../services/screen/side-panels.service';
import { Stores } from '../../../services/screen/stores';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { failedRequestMessage, withReason } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { CampaniaDataService } from '../../../services/visits/campania-data.service';
import { VisitFormRegistry } from '../../../services/visits/visit-form-registry';
import { OrgVisitService } from '../../../services/visits/visit-closing/org-visit.service';
import { RetryComponent } from '../../basics/retry.component';
import { PanelHeadComponent } from '../../basics/side-panel/panel-head.component';

/** Side panel for adding campaigns to a visit. */
@Component({
  selector: 'app-campaigns-panel',
  templateUrl: 'campaigns-panel.component.html',
  styleUrls: ['../../basics/side-panel/side-panel.css', 'campaigns-panel.component.css'],
  imports: [IonButton, IonCheckbox, IonContent, IonMenu, PanelHeadComponent, RetryComponent],
})
export class CampaignsPanelComponent {
  protected readonly isOpen = signal(false);

  private readonly campaigns = inject(CampaniaDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly events = inject(EventDataService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly loading = inject(LoadingService);
  private readonly pages = inject(PagesService);
  private readonly panels = inject(SidePanelsService);
  private readonly notifications = inject(NotificationsService);

  /**
   * Copy of the visit whose campaigns the panel shows. Every time the panel opens, a new copy is made, so
   * that the campaigns are fetched again.
   */
  private readonly eventSF = signal<Event | undefined>(undefined);
  protected readonly listCampanias = resource({
    params: () => this.eventSF(),
    // Start new work, because the panel outlives the session in which it was created. The download would
    // otherwise belong to that session, and fail after the first sign-out.
    loader: ({ params }) => this.pages.startWork(() => this.campaigns.getCampanias(params)),
  });
  /** Campaigns to choose from. If they can't be downloaded, the user can still deselect the selected ones. */
  protected readonly options = computed(() =>
    this.listCampanias.hasValue() ? this.listCampanias.value() : this.campanias(),
  );
  protected readonly errorMessage = computed(() =>
    withReason('No se han podido descargar las campañas.', this.listCampanias.error()),
  );
  /** Selected campaigns. The selection is kept if the user opens the panel for the same visit again. */
  private readonly campanias = linkedSignal<SelectionSource, CampaniaHija[]>({
    source: () => ({
      visitId: this.eventSF()?.Id,
      available: this.listCampanias.hasValue() ? this.listCampanias.value() : undefined,
    }),
    computation: ({ visitId, available }, previous) => {
      const selected = previous && previous.source.visitId === visitId ? previous.value : [];
      return available
        ? selected.filter((campaign) => available.some(isSameCampaign(campaign)))
        : selected;
    },
  });
  /**
   * Campaigns that the user has tried to save, but that the org has not confirmed. If a response was lost,
   * the org may already have them.
   */
  private unconfirmed: CampaniaHija[] = [];
  /** Campaigns that the user has tried to save, even if nothing was sent. */
  private attempted: CampaniaHija[] = [];
  /** Local time at which the user last tried to save campaigns. */
  private lastSaveTime = '';

  constructor() {
    inject(Stores).register(this);
    inject(VisitFormRegistry).register({
      findValidationError: ({ Id }) =>
        Id === this.eventSF()?.Id && this.getUnsavedInput().length
          ? 'Hay una campaña sin guardar: guárdela o desmárquela en «Campañas».'
          : undefined,
    });
    inject(EventsService)
      .on('clickMenuCampania')
      .subscribe(async ({ eventSF }) => {
        this.eventSF.set(copyOf(eventSF));
        this.isOpen.set(true);
        await this.panels.open('menuCampania');
      });
  }

  /** Clears the visit and the selected campaigns, so that the next user doesn't see them. */
  clear(): void {
    this.eventSF.set(undefined);
    this.campanias.set([]);
    this.unconfirmed = this.attempted = [];
  }

  forgetRecord(id: string): void {
    if (this.eventSF()?.Id === id) this.clear();
  }

  /**
   * Returns the selected campaigns that the user has tried to save without success, for the list of pending
   * changes.
   */
  getUnsavedInput(): SincroRecord[] {
    const visitName = this.events.nameOf(this.eventSF()?.Id ?? '');
    return this.campanias()
      .filter((campaign) => this.attempted.includes(campaign))
      .map(({ Name }) =>
        pendingRow(
          { object: 'Campaña', name: `${visitName}, ${Name}`, isNew: true },
          this.lastSaveTime,
        ),
      );
  }

  protected close(): void {
    void this.panels.close('menuCampania');
  }

  protected isSelectCamp(campaign: CampaniaHija): boolean {
    return this.campanias().some(isSameCampaign(campaign));
  }

  protected selectCampanias(campaign: CampaniaHija): void {
    this.campanias.update((selected) =>
      selected.some(isSameCampaign(campaign))
        ? selected.filter((one) => !isSameCampaign(campaign)(one))
        : [...selected, campaign],
    );
  }

  /** Saves the selected campaigns. The panel stays open until the org has accepted all of them. */
  protected crearCampania(): Promise<void> {
    return once(this, async () => {
      const selected = this.campanias();
      // Save nothing while the list of campaigns is loading, because the user can't see which campaigns are
      // selected.
      if (!this.listCampanias.hasValue() || !this.listCampanias.value().length) return;
      if (!selected.length) return this.notifications.showToast('Debe seleccionar una campaña');
      const outcome = await this.loading.during('Guardando…', () => this.save(selected));
      if (outcome === 'saved') this.close();
      if (outcome !== 'duplicate') return;
      this.campanias.set([]);
      await this.notifications.showAlertAceptar(
        'Campaña duplicada',
        'La campaña ya existe para esta visita.',
      );
    });
  }

  /**
   * Creates the selected campaigns. Creates none if the visit already has one of them, or if the visit's
   * campaigns can't be downloaded.
   */
  private async save(selected: CampaniaHija[]): Promise<'saved' | 'duplicate' | 'failed'> {
    this.attempted = selected;
    this.lastSaveTime = this.dates.formatCreatedDated();
    const visit = this.eventSF()!;
    const existingCampaignsRequest = this.campaigns.getCamapaniasHijas(visit);
    // If the visit has ended, the user is only told that.
    existingCampaignsRequest.catch(() => undefined);
    // The panel can close, because the visit accepts no more campaigns.
    if (await this.orgVisits.hasEndedElsewhere(visit.Id)) return 'saved';
    try {
      const existingCampaigns = await existingCampaignsRequest;
      const names = existingCampaigns.map(({ CampaniaPadre__r }) => CampaniaPadre__r.Name);
      if (
        selected.some(
          (campaign) => names.includes(campaign.Name) && !this.unconfirmed.includes(campaign),
        )
      )
        return 'duplicate';
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(failedRequestMessage('guardar las campañas', error));
      return 'failed';
    }
    this.unconfirmed = await this.campaigns.createCamp(selected);
    this.campanias.set(this.unconfirmed);
    return this.unconfirmed.length ? 'failed' : 'saved';
  }
}

interface SelectionSource {
  visitId: string | undefined;
  available: CampaniaHija[] | undefined;
}

/**
 * Whether two records stand for the same campaign. The objects can differ, because the panel creates new ones
 * each time it opens.
 */
const isSameCampaign = (campaign: CampaniaHija) => (other: CampaniaHija) =>
  other.CampaniaPadre__c === campaign.CampaniaPadre__c;
