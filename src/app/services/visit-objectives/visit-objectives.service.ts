import { inject, Injectable } from '@angular/core';
import { developerNames } from '../../constants/codes';
import { Begun } from '../begun';
import type { Event } from '../../models/event';
import type { Objetivo, Resultado } from '../../models/objectives';
import { ObjetivoResultadoDataService } from '../data/objetivo-resultado-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { PicklistsService } from '../picklists.service';
import { SavingService, type Task } from '../saving.service';
import { isLocalId } from '../utils/local-id';
import { objectivesByCategory, type ObjectiveCategory } from './objectives-by-category';

const visits = developerNames.event;
/** Visits whose kind decides which objectives there are, whatever the point of sale. */
const withOwnObjectives: string[] = [
  visits.Velmo_rt_salidaDeAcompanamientoAMGCA,
  visits.Velmo_rt_visitaPromotorBH,
  visits.Velmo_rt_visitaTelematica,
];

/** The same before and after the org has given an objective its id. */
const keyOf = ({ Id, Velmo_fld_idVelmo__c }: Objetivo) => Velmo_fld_idVelmo__c || Id;

/** Which objectives a visit can have, and how it gets one. */
@Injectable({ providedIn: 'root' })
export class VisitObjectivesService {
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly picklists = inject(PicklistsService);
  private readonly saving = inject(SavingService);
  private readonly newResults = new Begun<Resultado>();

  /** The front under which the objectives and results of a visit are found. */
  frontOf(visit: Event): string {
    const type = this.typeOf(visit);
    return withOwnObjectives.includes(type) ? type : this.outletFrontOf(visit);
  }

  outletFrontOf({ Velmo_fld_cuenta__c }: Event): string {
    return this.segmentations.getSegmentacionByPdv(Velmo_fld_cuenta__c).KX_fld_frente__c;
  }

  onOfferFor(visit: Event): ObjectiveCategory[] {
    const entriesOf = (field: string) => this.picklists.of(this.goals.objetivos.apiName, field)();
    return objectivesByCategory(
      this.frontOf(visit),
      entriesOf('Velmo_fld_frente__c'),
      entriesOf('Velmo_fld_objetivo__c'),
      entriesOf('Velmo_fld_Categoria__c'),
    );
  }

  /** A new objective by its code. It is not saved yet. */
  create(visit: Event, code: string, fields: Partial<Objetivo> = {}): Objetivo {
    const objective = this.goals.objetivos.create();
    const known: Partial<Objetivo> = {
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
    return Object.assign(objective, known, fields);
  }

  save(objective: Objetivo, task: Task): Promise<boolean> {
    return this.saving.create(this.goals.objetivos, objective, task);
  }

  /** The same one until the org has it, by its objective. */
  newResultOf(objective: Objetivo): Resultado {
    return this.newResults.of(keyOf(objective), () => this.goals.resultados.create());
  }

  /** Sends a new result. The org has to have its objective first. */
  async saveResult(visit: Event, objective: Objetivo, result: Resultado): Promise<boolean> {
    if (isLocalId(objective.Id) && !(await this.save(objective, 'guardar el objetivo')))
      return false;
    const known: Partial<Resultado> = {
      ...this.keysOf(visit),
      Velmo_fld_idVelmo__c: result.Velmo_fld_idVelmo__c || result.Id,
      Velmo_fld_objetivo__c: objective.Id,
      Velmo_fld_objetivos__c: objective.Velmo_fld_objetivo__c,
    };
    Object.assign(result, known);
    const accepted = await this.saving.create(
      this.goals.resultados,
      result,
      'guardar el resultado',
    );
    if (accepted) this.newResults.end(keyOf(objective));
    return accepted;
  }

  /** By which objectives and results are found. */
  private keysOf(visit: Event) {
    return {
      Name: visit.Id,
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_tipoDeVisita__c: this.typeOf(visit),
      Velmo_fld_frente__c: this.frontOf(visit),
    };
  }

  private typeOf({ RecordTypeId }: Event): string {
    return this.recordTypes.getRecordTypeDeveloperName(RecordTypeId);
  }
}
