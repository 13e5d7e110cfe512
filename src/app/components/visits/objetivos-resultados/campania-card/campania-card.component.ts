import { Component, computed, inject, input, linkedSignal, resource } from '@angular/core';
import { environment } from '../../../../../environments/environment';
import { btnBorrarCampo } from '../../../../constants/pictures';
import type { Campania } from '../../../../models/campaign';
import type { Event } from '../../../../models/event';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { withReason } from '../../../../services/utils/messages';
import { isClosed } from '../../../../services/utils/visit-types';
import { CampaniaDataService } from '../../../../services/visits/campania-data.service';
import { OrgVisitService } from '../../../../services/visits/visit-closing/org-visit.service';
import { VisitEditsService } from '../../../../services/visits/visit-edits.service';
import { IconButtonComponent } from '../../../basics/icon-button.component';
import { RetryComponent } from '../../../basics/retry.component';

/** Card with the campaigns of a visit. */
@Component({
  selector: 'app-campania-card',
  templateUrl: 'campania-card.component.html',
  styleUrls: ['../visit-cards.css', 'campania-card.component.css'],
  host: { class: 'card block' },
  imports: [IconButtonComponent, RetryComponent],
})
export class CampaniaCardComponent {
  readonly eventSF = input.required<Event>();

  protected readonly btnBorrarCampo = btnBorrarCampo;
  protected readonly isClosed = computed(() => isClosed(this.eventSF()));
  protected readonly isEditable = computed(() => this.edits.isEditable(this.eventSF()));

  private readonly campaigns = inject(CampaniaDataService);
  private readonly edits = inject(VisitEditsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly webview = inject(WebviewService);

  /**
   * ID of the visit whose campaigns are fetched. The visit object is replaced at every keystroke, but its ID
   * stays the same. Using only the ID avoids repeated requests.
   */
  private readonly visitId = computed(() => this.eventSF().Id);
  private readonly accountId = computed(() => this.eventSF().Velmo_fld_cuenta__c);
  protected readonly campaignsResource = resource({
    params: () => ({
      Id: this.visitId(),
      Velmo_fld_cuenta__c: this.accountId(),
      changeCount: this.campaigns.changeCount(),
    }),
    loader: ({ params }) => this.campaigns.getCamapaniasHijas(params),
  });
  protected readonly errorMessage = computed(() =>
    withReason('No se han podido descargar las campañas.', this.campaignsResource.error()),
  );
  /**
   * Campaigns of the visit. During a new download, and if it fails, the card keeps the campaigns that it has
   * shown so far.
   */
  protected readonly listaCamps = linkedSignal<CampaignsSource, Campania[] | undefined>({
    source: () => ({
      visitId: this.visitId(),
      campaigns: this.campaignsResource.hasValue() ? this.campaignsResource.value() : undefined,
    }),
    computation: ({ visitId, campaigns }, previous) =>
      campaigns ?? (previous?.source.visitId === visitId ? previous.value : undefined),
  });

  protected async deleteCamp(campaign: Campania): Promise<void> {
    if (await this.notifications.confirmLoss('Eliminar Campaña', '¿Desea eliminar esta campaña?'))
      await this.loading.during('Eliminando…', () => this.delete(campaign));
  }

  protected goSalesforce({ Id }: Campania): void {
    void this.webview.openSafari(environment.recordPageUrl + Id);
  }

  private async delete(campaign: Campania): Promise<void> {
    if (await this.orgVisits.hasEndedElsewhere(this.visitId())) return;
    if (await this.campaigns.deleteCamp(campaign))
      this.listaCamps.update((campaigns) => campaigns?.filter((one) => one.Id !== campaign.Id));
  }
}

interface CampaignsSource {
  visitId: string;
  campaigns: Campania[] | undefined;
}
