import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { btnBorrarCampo, iconCruzVerde, iconoPoliticaAceptada } from '../../../constants/pictures';
import type { StoreName } from '../../../constants/store-names';
import type { Event } from '../../../models/event';
import { lookup } from '../../../services/data/lookup';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { EventsService } from '../../../services/screen/events.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { once } from '../../../services/utils/once';
import { isClosed, isOutletVisit, isPlanned } from '../../../services/utils/visit-types';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { VisitObjectivesService } from '../../../services/visits/visit-objectives/visit-objectives.service';
import { IconButtonComponent } from '../../basics/icon-button.component';
import { WhenReadDirective } from '../../basics/when-read.directive';
import { CampaniaCardComponent } from './campania-card/campania-card.component';
import { comprimido, objectiveCards, type ObjectiveCard } from './objective-cards';

/** Objectives of a visit with their results, and the campaigns of the visit. */
@Component({
  selector: 'app-objetivos-resultados',
  templateUrl: 'objetivos-resultados.component.html',
  styleUrls: ['./visit-cards.css', 'objetivos-resultados.component.css'],
  imports: [
    CampaniaCardComponent,
    IconButtonComponent,
    IonButton,
    TranslatePipe,
    WhenReadDirective,
  ],
})
export class ObjetivosResultadosComponent {
  readonly eventSF = input.required<Event>();

  protected readonly pictures = { btnBorrarCampo, iconCruzVerde, iconoPoliticaAceptada };
  protected readonly comprimido = comprimido;
  private readonly downloads = inject(DownloadsService);
  private readonly edits = inject(VisitEditsService);
  private readonly events = inject(EventsService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly notifications = inject(NotificationsService);
  protected readonly objectives = inject(VisitObjectivesService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly translate = inject(TranslateService);
  private readonly labels = inject(PicklistsService).of(
    this.goals.objetivos.apiName,
    'Velmo_fld_objetivo__c',
  );

  protected readonly cards = lookup(() =>
    objectiveCards(this.goals.objetivos.of(this.eventSF()), this.labels(), ({ Id }) =>
      this.goals.getResultadosByObjetivoId(Id),
    ),
  );
  protected readonly stores: StoreName[] = ['objetivos', 'resultados'];
  /**
   * Whether the objectives have been downloaded. Before that, the user can't add any, so that the visit
   * doesn't get the same objective twice.
   */
  protected readonly areObjectivesLoaded = computed(() =>
    this.downloads.isComplete(...this.stores),
  );
  protected readonly isPlanned = computed(() => isPlanned(this.eventSF()));
  protected readonly isClosed = computed(() => isClosed(this.eventSF()));
  /** Whether the visit is to a point of sale. Only such visits have campaigns. */
  protected readonly hasOutlet = computed(() =>
    isOutletVisit(this.recordTypes.getRecordTypeDeveloperName(this.eventSF().RecordTypeId)),
  );
  /** Whether the user can add objectives and campaigns. */
  protected readonly isEditable = computed(() => this.edits.isEditable(this.eventSF()));

  /**
   * Opens the side panel with the objective of a card. Without a card, the panel lets the user add new
   * objectives.
   */
  protected showModal(card?: ObjectiveCard, showPanelResultado = false): void {
    this.events.event.next({
      eventName: 'clickMenuObjetivos',
      eventSF: this.eventSF(),
      objetivo: card?.objetivo,
      showPanelResultado,
    });
  }

  protected showCampaigns(): void {
    this.events.event.next({ eventName: 'clickMenuCampania', eventSF: this.eventSF() });
  }

  protected async deleteObjetivoResultado({ objetivo, label }: ObjectiveCard): Promise<void> {
    await once(objetivo, async () => {
      const question = this.translate.instant('activityInformation.objectives.alert.title');
      if (await this.notifications.confirmLoss(question, label))
        await this.goals.deleteObjetivo(objetivo);
    });
  }
}
