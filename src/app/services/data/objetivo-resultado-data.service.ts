import { inject, Injectable } from '@angular/core';
import type { Event } from '../../models/event';
import { Objetivo, Resultado } from '../../models/objectives';
import type { SincroRecord } from '../../models/pending-change';
import { HttpService } from '../http.service';
import { SavingService } from '../saving.service';
import { AccountDataService } from './account-data.service';
import { isAlive, type StoredRecord } from './record-store';
import { VisitRecordStore } from './visit-record-store';

/** A visit made outside the application has no id of the application's own. */
type VisitIds = Pick<Event, 'Id' | 'Velmo_fld_idVelmo__c'>;

@Injectable()
abstract class GoalStore<
  T extends StoredRecord & { Name: string; Velmo_fld_idVisita__c: string },
> extends VisitRecordStore<T> {
  private readonly accounts = inject(AccountDataService);

  /** By the id that the application gave the visit. */
  ofVisitMadeHere(id: string): T[] {
    return this.by('Velmo_fld_idVisita__c', id).filter(isAlive);
  }

  /** What a new record of the visit must not repeat. */
  beside({ Id, Velmo_fld_idVelmo__c }: VisitIds): T[] {
    return Velmo_fld_idVelmo__c ? this.ofVisitMadeHere(Velmo_fld_idVelmo__c) : this.ofVisit(Id);
  }

  protected override visitName(id: string): string {
    return this.accounts.getAccountName(this.events.getEventById(id)?.Velmo_fld_cuenta__c ?? '');
  }
}

@Injectable({ providedIn: 'root' })
export class ObjetivoStore extends GoalStore<Objetivo> {
  readonly apiName = 'Velmo_obj_objetivos__c';
  protected readonly type = Objetivo;
  protected readonly label = 'Objetivo';

  /** Also by the local id that the objective had before. */
  findByAnyId(id: string): Objetivo | undefined {
    return this.find(id) ?? this.by('Velmo_fld_idVelmo__c', id)[0];
  }
}

@Injectable({ providedIn: 'root' })
export class ResultadoStore extends GoalStore<Resultado> {
  readonly apiName = 'Velmo_obj_resultados__c';
  protected readonly type = Resultado;
  protected readonly label = 'Resultado';

  findByLocalId(id: string): Resultado | undefined {
    return this.by('Velmo_fld_idVelmo__c', id)[0];
  }

  ofObjective(id: string): Resultado[] {
    return this.by('Velmo_fld_objetivo__c', id).filter(isAlive);
  }
}

/** Objectives whose results say from when to when they hold. */
const objectivesWithPeriod = ['65', '67'];

/** The objectives of all visits, and what came of them. */
@Injectable({ providedIn: 'root' })
export class ObjetivoResultadoDataService {
  readonly objetivos = inject(ObjetivoStore);
  readonly resultados = inject(ResultadoStore);
  private readonly http = inject(HttpService);
  private readonly saving = inject(SavingService);

  readonly getObjetivos = () => this.objetivos.list();
  readonly getObjetivoById = (id: string) => this.objetivos.findByAnyId(id);
  readonly getObjetivosByEventId = (id: string) => this.objetivos.ofVisit(id);
  readonly getObjetivosByEventExternalId = (id: string) => this.objetivos.ofVisitMadeHere(id);
  readonly modifyObjetivo = (objetivo: Objetivo) => this.objetivos.modify(objetivo);

  readonly getResultados = () => this.resultados.list();
  readonly getResultadoById = (id: string) => this.resultados.find(id);
  readonly getResultadoByVelmoId = (id: string) => this.resultados.findByLocalId(id);
  readonly getResultadosByEventId = (id: string) => this.resultados.ofVisit(id);
  readonly getResultadosByEventExternalId = (id: string) => this.resultados.ofVisitMadeHere(id);
  readonly getResultadosByObjetivoId = (id: string) => this.resultados.ofObjective(id);
  readonly addResultado = (resultado: Resultado) => this.resultados.add(resultado);
  readonly modifyResultado = (resultado: Resultado) => this.resultados.modify(resultado);
  readonly deleteResultado = (id: string) => this.resultados.delete(id);

  addObjetivo(objetivo: Objetivo, visitaCritica?: boolean | null): void {
    objetivo.Velmo_fld_visitaCritica__c = visitaCritica ?? objetivo.Velmo_fld_visitaCritica__c;
    this.objetivos.add(objetivo);
  }

  /** Takes its results with it, and tells which they were. */
  deleteObjetivo(id: string): Resultado[] | undefined {
    const objetivo = this.getObjetivoById(id);
    if (!objetivo) return undefined;
    const resultados = this.getResultadosByObjetivoId(objetivo.Id);
    for (const resultado of resultados) this.deleteResultado(resultado.Id);
    this.objetivos.delete(objetivo.Id);
    return resultados;
  }

  buscarObjetivoPorVisita(codigo: string, visita: VisitIds): Objetivo | undefined {
    return this.objetivos
      .beside(visita)
      .find((objetivo) => objetivo.Velmo_fld_objetivo__c === codigo);
  }

  /** The result that is being edited does not count. */
  buscarResultadoPorVisita(
    codigo: string,
    visita: VisitIds,
    editado?: string,
  ): Resultado | undefined {
    return this.resultados
      .beside(visita)
      .find(
        ({ Id, Velmo_fld_resultado__c }) => Id !== editado && Velmo_fld_resultado__c === codigo,
      );
  }

  /** A result without an answer stands in the way of every answer, and the other way round. */
  buscarRespuestaPorVisita(
    codigo: string,
    respuesta: string,
    visita: VisitIds,
    editado?: string,
  ): Resultado | undefined {
    return this.resultados.beside(visita).find((resultado) => {
      const { Id, Velmo_fld_resultado__c, Velmo_fld_respuestaDelResultado__c: other } = resultado;
      const sameAnswer = !respuesta || !other || respuesta === other;
      return Id !== editado && Velmo_fld_resultado__c === codigo && sameAnswer;
    });
  }

  /** Sends an edited result. Once the org has accepted it, nothing of it is pending. */
  async updateResultado(resultado: Resultado, changes: Partial<Resultado>): Promise<boolean> {
    const { Id: _inAddress, ...fields } = this.http.cleanObj({ ...resultado, ...changes });
    if (!objectivesWithPeriod.includes(fields.Velmo_fld_objetivos__c))
      fields.Velmo_fld_FechaInicio__c = fields.Velmo_fld_FechaFinalizacion__c = null;
    const accepted = await this.saving.update(
      this.resultados,
      resultado,
      fields,
      'guardar el resultado',
    );
    if (accepted) this.http.cleanObj(resultado);
    return accepted;
  }

  getRecordsToSync(): SincroRecord[] {
    return [...this.objetivos.getRecordsToSync(), ...this.resultados.getRecordsToSync()];
  }
}
