import { Component, computed, inject, resource, signal } from '@angular/core';
import { IonButton, IonCheckbox, IonContent, IonMenu } from '@ionic/angular';
import type { CampaniaHija } from '../../../models/campaign';
import type { Event } from '../../../models/event';
import { copyOf } from '../../../models/record';
import { EventDataService } from '../../../services/data/event-data.service';
import { EditDrafts } from '../../../services/saving/edit-drafts';
import { EventsService } from '../../../services/screen/events.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import { SidePanelsService } from '../../../services/screen/side-panels.service';
import { Stores } from '../../../services/screen/stores';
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
    loader: async ({ params, abortSignal }) => {
      const available = await this.pages.startWork(() => this.campaigns.getCampanias(params));
      if (!abortSignal.aborted)
        this.keep(params.Id, (campaign) => available.some(isSameCampaign(campaign)));
      return available;
    },
  });
  /** Campaigns to choose from. If they can't be downloaded, the user can still deselect the selected ones. */
  protected readonly options = computed(() =>
    this.listCampanias.hasValue() ? this.listCampanias.value() : this.campanias(),
  );
  protected readonly errorMessage = computed(() =>
    withReason('No se han podido descargar las campañas.', this.listCampanias.error()),
  );
  /**
   * Selected campaigns, by the ID of their visit. If the user has tried to save them, they are kept until the
   * org has accepted them. Otherwise, only until the panel opens for another visit.
   */
  private readonly selections = new EditDrafts<{ campaigns: CampaniaHija[] }>().describedBy(
    (id) => {
      const names = this.attemptedOf(id).map(({ Name }) => Name);
      const name = [this.events.nameOf(id), ...names].join(', ');
      return names.length ? { object: 'Campaña', name, isNew: true } : undefined;
    },
  );
  private readonly campanias = computed(() => this.selectionOf(this.eventSF()?.Id ?? ''));
  /**
   * Campaigns that the user has tried to save without success. If a response was lost, the org may already have
   * those that were sent.
   */
  private readonly attempts = new WeakMap<CampaniaHija, { isSent: boolean }>();

  constructor() {
    inject(Stores).register(this);
    inject(VisitFormRegistry).register({
      findValidationError: ({ Id }) =>
        this.attemptedOf(Id).length
          ? 'Hay una campaña sin guardar: guárdela o desmárquela en «Campañas».'
          : undefined,
    });
    inject(EventsService)
      .on('clickMenuCampania')
      .subscribe(async ({ eventSF }) => {
        const previousId = this.eventSF()?.Id;
        if (previousId && previousId !== eventSF.Id)
          this.keep(previousId, (campaign) => this.attempts.has(campaign));
        this.eventSF.set(copyOf(eventSF));
        this.isOpen.set(true);
        await this.panels.open('menuCampania');
      });
  }

  /** Clears the visit, so that the next user doesn't see its campaigns. */
  clear(): void {
    this.eventSF.set(undefined);
  }

  forgetRecord(id: string): void {
    if (this.eventSF()?.Id === id) this.clear();
  }

  protected close(): void {
    void this.panels.close('menuCampania');
  }

  protected isSelectCamp(campaign: CampaniaHija): boolean {
    return this.campanias().some(isSameCampaign(campaign));
  }

  protected selectCampanias(campaign: CampaniaHija): void {
    const { Id } = this.eventSF()!;
    if (this.isSelectCamp(campaign)) this.keep(Id, (one) => !isSameCampaign(campaign)(one));
    else this.selections.update(Id, { campaigns: [...this.campanias(), campaign] });
  }

  /** Saves the selected campaigns. The panel stays open until the org has accepted all of them. */
  protected crearCampania(): Promise<void> {
    return once(this, async () => {
      const selected = this.campanias();
      // Save nothing while the list of campaigns is loading, because the user can't see which campaigns are
      // selected.
      if (this.listCampanias.status() === 'loading' || !this.options().length) return;
      if (!selected.length) return this.notifications.showToast('Debe seleccionar una campaña');
      const visit = this.eventSF()!;
      const outcome = await this.loading.during('Guardando…', () => this.save(visit, selected));
      if (outcome === 'saved') this.close();
      if (outcome !== 'duplicate') return;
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
  private async save(
    visit: Event,
    selected: CampaniaHija[],
  ): Promise<'saved' | 'duplicate' | 'failed'> {
    const existingCampaignsRequest = this.campaigns.getCamapaniasHijas(visit);
    // If the visit has ended, the user is only told that.
    existingCampaignsRequest.catch(() => undefined);
    // The panel can close, because the visit accepts no more campaigns.
    if (await this.orgVisits.hasEndedElsewhere(visit.Id)) return 'saved';
    try {
      const existingCampaigns = await existingCampaignsRequest;
      const names = existingCampaigns.map(({ CampaniaPadre__r }) => CampaniaPadre__r.Name);
      const isDuplicate = (campaign: CampaniaHija) =>
        names.includes(campaign.Name) && !this.attempts.get(campaign)?.isSent;
      if (selected.some(isDuplicate)) {
        // Keep only campaigns that an earlier attempt has failed to save.
        this.keep(visit.Id, (campaign) => this.attempts.has(campaign) && !isDuplicate(campaign));
        return 'duplicate';
      }
    } catch (error) {
      console.error(error);
      for (const campaign of selected)
        if (!this.attempts.has(campaign)) this.attempts.set(campaign, { isSent: false });
      await this.notifications.showToast(failedRequestMessage('guardar las campañas', error));
      return 'failed';
    }
    const failed = await this.campaigns.createCamp(selected);
    for (const campaign of selected)
      if (failed.includes(campaign)) this.attempts.set(campaign, { isSent: true });
      else this.attempts.delete(campaign);
    this.keep(visit.Id, (campaign) => failed.includes(campaign));
    return failed.length ? 'failed' : 'saved';
  }

  private selectionOf(visitId: string): CampaniaHija[] {
    return this.selections.of(visitId).campaigns ?? [];
  }

  private attemptedOf(visitId: string): CampaniaHija[] {
    return this.selectionOf(visitId).filter((campaign) => this.attempts.has(campaign));
  }

  /** Deselects all campaigns of a visit for which `isKept` returns false. */
  private keep(visitId: string, isKept: (campaign: CampaniaHija) => boolean): void {
    const campaigns = this.selectionOf(visitId).filter(isKept);
    if (campaigns.length) this.selections.update(visitId, { campaigns });
    else this.selections.forget(visitId);
  }
}

/**
 * Whether two records stand for the same campaign. The objects can differ, because the panel creates new ones
 * each time it opens.
 */
const isSameCampaign = (campaign: CampaniaHija) => (other: CampaniaHija) =>
  other.CampaniaPadre__c === campaign.CampaniaPadre__c;
