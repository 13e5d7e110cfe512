import { inject, Injectable } from '@angular/core';
import { developerNames } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { Resultado, type Objetivo } from '../../../models/objectives';
import type { PendingDraft } from '../../../models/pending-change';
import { AccountDownloadService } from '../../accounts/account-download.service';
import { isAlive } from '../../data/record-store';
import { RecordTypeDataService } from '../../data/record-type-data.service';
import { SegmentacionDataService } from '../../data/segmentacion-data.service';
import { DownloadsService } from '../../org/downloads.service';
import { PicklistsService } from '../../org/picklists.service';
import { NewRecordDrafts } from '../../saving/new-record-drafts';
import { EditDrafts } from '../../saving/edit-drafts';
import { SavingService, type Task } from '../../saving/saving.service';
import { isLocalId } from '../../utils/local-id';
import { isSameValue } from '../../utils/same-value';
import { isPlanned } from '../../utils/visit-types';
import { ObjetivoResultadoDataService } from '../objetivo-resultado-data.service';
import { OrgVisitService } from '../visit-closing/org-visit.service';
import { objectivesByCategory, type ObjectiveCategory } from './objectives-by-category';

const visits = developerNames.event;
/**
 * Types of visits that have their own objectives. For all other types, the objectives depend on the front of
 * the point of sale.
 */
const typesWithOwnObjectives: string[] = [
  visits.Velmo_rt_salidaDeAcompanamientoAMGCA,
  visits.Velmo_rt_visitaPromotorBH,
  visits.Velmo_rt_visitaTelematica,
];

/**
 * Returns an ID of the objective that stays the same, even after the org has given a new objective another
 * ID.
 */
const keyOf = ({ Id, Velmo_fld_idVelmo__c }: Objetivo) => Velmo_fld_idVelmo__c || Id;

const hasInput = ({
  Velmo_fld_resultado__c,
  Velmo_fld_comentarioResultado__c,
}: Partial<Resultado>) => !!(Velmo_fld_resultado__c || Velmo_fld_comentarioResultado__c);

/** Finds the objectives that a visit can have, and saves new objectives and results. */
@Injectable({ providedIn: 'root' })
export class VisitObjectivesService {
  private readonly accountDownload = inject(AccountDownloadService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly picklists = inject(PicklistsService);
  private readonly saving = inject(SavingService);
  /**
   * Values that the user has typed for a new result, but not saved yet. The key identifies the objective, see
   * `keyOf`.
   */
  private readonly resultDrafts = new EditDrafts<Resultado>().describedBy((key) =>
    this.describe(key),
  );
  /**
   * New results that the org has not accepted yet. The key identifies the objective, see `keyOf`. A retry
   * sends the same record, so that a result whose response was lost isn't created twice.
   */
  private readonly newResults = new NewRecordDrafts<Resultado>();

  outletFrontOf({ Velmo_fld_cuenta__c }: Event): string {
    return this.segmentations.getSegmentacionByPdv(Velmo_fld_cuenta__c).KX_fld_frente__c;
  }

  availableFor(visit: Event): ObjectiveCategory[] {
    const entriesOf = (field: string) => this.picklists.of(this.goals.objetivos.apiName, field)();
    return objectivesByCategory(
      this.frontOf(visit),
      entriesOf('Velmo_fld_frente__c'),
      entriesOf('Velmo_fld_objetivo__c'),
      entriesOf('Velmo_fld_Categoria__c'),
    );
  }

  /**
   * Returns a new, unsaved objective for the visit. `code` says which objective it is, such as "59" for
   * "Visita al Bar".
   */
  create(visit: Event, code: string, fields: Partial<Objetivo> = {}): Objetivo {
    const objective = this.goals.objetivos.create();
    const defaults: Partial<Objetivo> = {
      ...this.keysOf(visit),
      Velmo_fld_idVelmo__c: objective.Id,
      Velmo_fld_objetivo__c: code,
      Velmo_fld_estado__c: visit.Velmo_fld_estado__c,
      Velmo_fld_fechaDeCreacion__c: visit.StartDateTime,
      Velmo_fld_fechaDeCierre__c: visit.Velmo_fld_fechaHoraCierre__c,
      Velmo_fld_account__c:
        this.typeOf(visit) === visits.Velmo_rt_salidaDeAcompanamientoAMGCA
          ? ''
          : visit.Velmo_fld_cuenta__c,
      Velmo_fld_visitaCritica__c: visit.Velmo_fld_visitaCritica__c,
    };
    return Object.assign(objective, defaults, fields);
  }

  save(objective: Objetivo, task: Task): Promise<boolean> {
    return this.saving.create(this.goals.objetivos, objective, task);
  }

  /**
   * Returns the unsaved new result of an objective. It is kept until the org has accepted it or the user
   * discards it.
   */
  resultDraftOf(objective: Objetivo): Resultado {
    const key = keyOf(objective);
    return Object.assign(new Resultado(), this.resultDrafts.of(key), {
      Id: this.findCreated(key)?.Id ?? '',
      Velmo_fld_objetivos__c: objective.Velmo_fld_objetivo__c,
    });
  }

  /**
   * Returns the first objective of the visit for which the user has started a new result without saving it.
   */
  findWithResultDraft(visit: Event): Objetivo | undefined {
    return this.goals.objetivos.of(visit).find((objective) => this.hasResultDraft(objective));
  }

  /** Whether the user has started a new result of the objective without saving it. */
  hasResultDraft(objective: Objetivo): boolean {
    return this.hasUnsavedResult(keyOf(objective));
  }

  updateResultDraft(objective: Objetivo, changes: Partial<Resultado>): void {
    this.resultDrafts.update(keyOf(objective), changes);
  }

  discardResultDraft(objective: Objetivo): void {
    this.resultDrafts.forget(keyOf(objective));
  }

  /**
   * Sends a new result of an objective. If the org doesn't have the objective yet, sends the objective first.
   * `figures` are the numbers for the selected kind of result. They replace all numbers in the draft, because
   * the user may have typed some for another kind.
   */
  async saveResult(
    visit: Event,
    objective: Objetivo,
    figures: Partial<Resultado>,
  ): Promise<boolean> {
    if (!(await this.ensureFront(visit))) return false;
    const hasEnded = this.orgVisits.hasEndedElsewhere(visit.Id);
    const objectiveExists = this.saving.exists(
      this.goals.objetivos,
      objective,
      'El objetivo ya no existe: alguien lo ha eliminado.',
      hasEnded,
    );
    if (await hasEnded) return true;
    if (!(await objectiveExists)) return false;
    if (isLocalId(objective.Id) && !(await this.save(objective, 'guardar el objetivo')))
      return false;
    const key = keyOf(objective);
    const result = this.newResults.of(key, () => this.goals.resultados.create());
    const values: Partial<Resultado> = {
      ...this.resultDrafts.of(key),
      ...figures,
      ...this.keysOf(visit),
      Velmo_fld_idVelmo__c: result.Velmo_fld_idVelmo__c || result.Id,
      Velmo_fld_objetivo__c: objective.Id,
      Velmo_fld_objetivos__c: objective.Velmo_fld_objetivo__c,
    };
    Object.assign(result, values);
    const accepted = await this.saving.create(
      this.goals.resultados,
      result,
      'guardar el resultado',
    );
    if (accepted) {
      this.newResults.end(key);
      this.discardResultDraft(objective);
    }
    return accepted;
  }

  /**
   * Downloads the front of the point of sale if it is missing, because each result is stored with it. If that fails,
   * tells the user and returns false.
   */
  private async ensureFront(visit: Event): Promise<boolean> {
    if (!(await this.downloads.ensureComplete('segmentacion'))) return false;
    // The segmentations of points of sale outside the perimeter are downloaded separately. That download may have
    // failed or still be running.
    const download = () =>
      this.accountDownload.download([visit.Velmo_fld_cuenta__c], ['segmentacion']);
    return !!this.frontOf(visit) || this.saving.attempt('guardar el resultado', download);
  }

  /**
   * Returns the new result of an objective as the org has it, if the org has created it although the response
   * was lost. The in-memory store contains it after the next refresh.
   */
  private findCreated(key: string): Resultado | undefined {
    const result = this.newResults.find(key);
    return result && this.goals.resultados.findByLocalId(result.Velmo_fld_idVelmo__c);
  }

  /** Whether the user has typed a new result that the org doesn't have, or has with other values. */
  private hasUnsavedResult(key: string): boolean {
    const draft = this.resultDrafts.of(key);
    const created = this.findCreated(key);
    const isCreated = ([name, value]: [string, unknown]) =>
      !!created && isSameValue(value, created[name as keyof Resultado]);
    return hasInput(draft) && !Object.entries(draft).every(isCreated);
  }

  /**
   * Describes an unsaved result for the list of pending changes. Returns undefined if the objective was
   * deleted or the visit was closed, because the result can't be saved any more.
   */
  private describe(key: string): PendingDraft | undefined {
    const { objetivos, resultados } = this.goals;
    const objective = objetivos.findByAnyId(key);
    const visit = objective && isAlive(objective) && objetivos.visitOf(objective);
    return visit && isPlanned(visit) && this.hasUnsavedResult(key)
      ? resultados.describeDraft(visit.Id)
      : undefined;
  }

  /** Returns the fields that objectives and results share with their visit, such as the visit's ID. */
  private keysOf(visit: Event) {
    return {
      Name: visit.Id,
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_tipoDeVisita__c: this.typeOf(visit),
      Velmo_fld_frente__c: this.frontOf(visit),
    };
  }

  /**
   * Returns the front that is stored in the objectives and results of the visit. If the type of the visit has
   * its own objectives, the name of this type is stored instead.
   */
  private frontOf(visit: Event): string {
    const type = this.typeOf(visit);
    return typesWithOwnObjectives.includes(type) ? type : this.outletFrontOf(visit);
  }

  private typeOf({ RecordTypeId }: Event): string {
    return this.recordTypes.getRecordTypeDeveloperName(RecordTypeId);
  }
}
