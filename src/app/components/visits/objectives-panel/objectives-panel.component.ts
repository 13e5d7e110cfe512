import { Component, computed, effect, inject, signal } from '@angular/core';
import { IonButton, IonMenu } from '@ionic/angular';
import { iconCruzVerde } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import { PicklistsService } from '../../../services/org/picklists.service';
import type { Task } from '../../../services/saving/saving.service';
import { EventsService, type EventNamed } from '../../../services/screen/events.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { SidePanelsService } from '../../../services/screen/side-panels.service';
import { Stores } from '../../../services/screen/stores';
import { failedRequestMessage } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { labelOrValue } from '../../../services/utils/picklists';
import { saveAll } from '../../../services/utils/save-all';
import { isClosed } from '../../../services/utils/visit-types';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import { OrgVisitService } from '../../../services/visits/visit-closing/org-visit.service';
import { ObjectiveDraftsService } from '../../../services/visits/visit-objectives/objective-drafts.service';
import { ObjectiveCommentsService } from '../../../services/visits/visit-objectives/objective-comments.service';
import { VisitObjectivesService } from '../../../services/visits/visit-objectives/visit-objectives.service';
import { TextareaInputComponent } from '../../basics/inputs/textarea-input.component';
import { PanelHeadComponent } from '../../basics/side-panel/panel-head.component';
import { ObjectivesChoiceComponent } from '../objectives-choice/objectives-choice.component';
import { UnsavedComponent } from '../visit-fields/unsaved.component';
import { ResultFormComponent } from './result-form/result-form.component';
import { ResultsListComponent } from './results-list/results-list.component';

/** Side panel that shows an objective of a visit, or lets the user add new objectives. */
@Component({
  selector: 'app-objectives-panel',
  templateUrl: 'objectives-panel.component.html',
  styleUrls: ['../../basics/side-panel/side-panel.css', 'objectives-panel.component.css'],
  imports: [
    IonButton,
    IonMenu,
    ObjectivesChoiceComponent,
    PanelHeadComponent,
    ResultFormComponent,
    ResultsListComponent,
    TextareaInputComponent,
    UnsavedComponent,
  ],
})
export class ObjectivesPanelComponent {
  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly comments = inject(ObjectiveCommentsService);
  private readonly objectiveDrafts = inject(ObjectiveDraftsService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly loading = inject(LoadingService);
  private readonly panels = inject(SidePanelsService);
  private readonly notifications = inject(NotificationsService);
  private readonly labels = inject(PicklistsService).of(
    this.goals.objetivos.apiName,
    'Velmo_fld_objetivo__c',
  );

  /**
   * Visit and objective that the panel shows. Undefined while the panel is closed, so that its forms are
   * empty when it opens again.
   */
  protected readonly panelContent = signal<EventNamed<'clickMenuObjetivos'> | undefined>(undefined);
  protected readonly showPanelResultado = signal(false);
  protected readonly titulo = computed(() => {
    if (!this.panelContent()?.objetivo) return 'Nuevo Objetivo';
    return this.showPanelResultado() ? 'Añadir Resultado' : 'DETALLE';
  });
  protected readonly isClosed = computed(() => {
    const visit = this.panelContent()?.eventSF;
    return !!visit && isClosed(visit);
  });
  /** Whether a colleague has deleted the objective that the panel shows. */
  private readonly isDeleted = computed(() =>
    this.goals.objetivos.wasDeleted(this.panelContent()?.objetivo?.Id ?? ''),
  );
  /** Codes of the objectives that the user wants to add, in the order in which they were selected. */
  protected readonly objetivos = signal<string[]>([]);
  /**
   * Indexes of the categories of objectives that the user has expanded. They stay expanded until another user
   * signs in.
   */
  protected readonly itemDesplegado = new Set<number>();

  constructor() {
    inject(Stores).register(this.itemDesplegado);
    inject(EventsService)
      .on('clickMenuObjetivos')
      .subscribe(async (event) => {
        this.panelContent.set(event);
        this.showPanelResultado.set(!!event.showPanelResultado);
        // Select the objectives again that the user has tried to add to this visit, but that the org has
        // rejected.
        this.objetivos.set(this.objectiveDrafts.codesFor(event.eventSF));
        await this.panels.open('menuObjetivos');
      });
    effect(() => {
      if (this.isDeleted()) void this.closeMenuObjetivos();
    });
  }

  protected labelOf({ Velmo_fld_objetivo__c }: Objetivo): string {
    return labelOrValue(Velmo_fld_objetivo__c, this.labels());
  }

  protected choose(codes: string[]): void {
    this.objetivos.set(codes);
    this.objectiveDrafts.select(this.panelContent()!.eventSF, codes);
  }

  protected guardarObjetivo(): Promise<void> {
    return once(this, async () => {
      const { eventSF } = this.panelContent()!;
      const codes = this.objetivos();
      const validationError = this.validationErrorOf(eventSF, codes);
      if (validationError) await this.notifications.showAlertAceptar(...validationError);
      else if (await this.loading.during('Guardando…', () => this.create(eventSF, codes)))
        await this.closeMenuObjetivos();
    });
  }

  /** Saves the comment on the objective, and closes the panel if the org has accepted the comment. */
  protected modificarObjetivo(objetivo: Objetivo): Promise<void> {
    return once(this, async () => {
      if (await this.loading.during('Guardando…', () => this.comments.save(objetivo)))
        await this.closeMenuObjetivos();
    });
  }

  protected closeMenuObjetivos(): Promise<boolean> {
    return this.panels.close('menuObjetivos');
  }

  /**
   * Saves the comment on the objective when the user leaves the comment field, or closes the panel in any
   * way.
   */
  protected saveComment(): void {
    const objetivo = this.panelContent()?.objetivo;
    if (objetivo) void this.comments.save(objetivo);
  }

  private validationErrorOf(
    eventSF: Event,
    codes: string[],
  ): [header: string, message: string] | undefined {
    if (!codes.length) return ['Objetivo obligatorio', 'Debe seleccionar un objetivo.'];
    if (codes.some((code) => this.goals.buscarObjetivoPorVisita(code, eventSF)))
      return ['Objetivo duplicado', 'El objetivo ya existe para esta visita.'];
    return undefined;
  }

  /**
   * Creates the selected objectives. Objectives that the org rejects stay selected. Returns false only if the
   * user can retry the save.
   */
  private async create(eventSF: Event, codes: string[]): Promise<boolean> {
    if (await this.orgVisits.hasEndedElsewhere(eventSF.Id)) return true;
    const { failed: rejectedCodes, reason } = await saveAll(codes, (code, task) =>
      this.createOne(eventSF, code, task),
    );
    this.objectiveDrafts.select(eventSF, rejectedCodes);
    // During the save, the user may have closed the side panel, or opened it for another visit.
    if (this.panelContent()?.eventSF.Id === eventSF.Id) this.objetivos.set(rejectedCodes);
    if (rejectedCodes.length)
      await this.notifications.showToast(failedRequestMessage('guardar el objetivo', reason));
    return !rejectedCodes.length;
  }

  private async createOne(eventSF: Event, code: string, task: Task): Promise<boolean> {
    const key = `${eventSF.Id} ${code}`;
    const objective = this.objectiveDrafts.of(key, () => this.objectives.create(eventSF, code));
    const accepted = await this.objectives.save(objective, task);
    if (accepted) this.objectiveDrafts.end(key);
    return accepted;
  }
}
