import { inject, Injectable } from '@angular/core';
import type { Objetivo, Resultado } from '../../models/objectives';
import type { SincroRecord } from '../../models/pending-change';
import { FollowUpService } from '../follow-up.service';
import { HttpService } from '../http.service';
import { LoadingService } from '../loading.service';
import { SavingService } from '../saving.service';
import { ObjetivoStore, ResultadoStore, type VisitIds } from './goal-stores';

/** Objectives whose results say from when to when they hold. */
const objectivesWithPeriod = ['65', '67'];

/** The objectives of all visits, and what came of them. */
@Injectable({ providedIn: 'root' })
export class ObjetivoResultadoDataService {
  readonly objetivos = inject(ObjetivoStore);
  readonly resultados = inject(ResultadoStore);
  private readonly followUps = inject(FollowUpService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly saving = inject(SavingService);

  readonly getObjetivos = () => this.objetivos.list();
  readonly getObjetivoById = (id: string) => this.objetivos.findByAnyId(id);

  readonly getResultados = () => this.resultados.list();
  readonly getResultadoById = (id: string) => this.resultados.find(id);
  readonly getResultadoByVelmoId = (id: string) => this.resultados.findByLocalId(id);
  readonly getResultadosByObjetivoId = (id: string) => this.resultados.ofObjective(id);

  /** Deletes an objective, and then its results. Tells whether the objective is gone. */
  async deleteObjetivo(objetivo: Objetivo): Promise<boolean> {
    const resultados = this.getResultadosByObjetivoId(objetivo.Id);
    const deleted = await this.loading.during('Eliminando…', () =>
      this.saving.delete(this.objetivos, objetivo, 'eliminar el objetivo'),
    );
    if (deleted)
      await this.followUps.save(
        'Eliminando…',
        resultados.map((resultado) => ({
          name: 'la eliminación de los resultados',
          save: (task) => this.saving.delete(this.resultados, resultado, task),
        })),
      );
    return deleted;
  }

  buscarObjetivoPorVisita(codigo: string, visita: VisitIds): Objetivo | undefined {
    return this.objetivos.of(visita).find((objetivo) => objetivo.Velmo_fld_objetivo__c === codigo);
  }

  /** A result without an answer stands in the way of every answer, and the other way round. The edited one does not count. */
  buscarRespuestaPorVisita(
    codigo: string,
    respuesta: string,
    visita: VisitIds,
    editado?: string,
  ): Resultado | undefined {
    return this.resultados.of(visita).find((resultado) => {
      const { Id, Velmo_fld_resultado__c, Velmo_fld_respuestaDelResultado__c: other } = resultado;
      const sameAnswer = !respuesta || !other || respuesta === other;
      return Id !== editado && Velmo_fld_resultado__c === codigo && sameAnswer;
    });
  }

  /** Whether another result of the visit says the same, or stands in its way. */
  isRepeated(resultado: Resultado, visita: VisitIds): boolean {
    const { Id, Velmo_fld_resultado__c, Velmo_fld_respuestaDelResultado__c } = resultado;
    return !!this.buscarRespuestaPorVisita(
      Velmo_fld_resultado__c,
      Velmo_fld_respuestaDelResultado__c,
      visita,
      Id,
    );
  }

  updateResultado(resultado: Resultado, changes: Partial<Resultado>): Promise<boolean> {
    const { Velmo_fld_objetivos__c: code } = { ...resultado, ...changes };
    const period = objectivesWithPeriod.includes(code)
      ? {}
      : { Velmo_fld_FechaInicio__c: null, Velmo_fld_FechaFinalizacion__c: null };
    const sent = { ...changes, ...period };
    return this.saving.update(this.resultados, resultado, sent, 'guardar el resultado');
  }

  getRecordsToSync(): SincroRecord[] {
    return [...this.objetivos.getRecordsToSync(), ...this.resultados.getRecordsToSync()];
  }
}
