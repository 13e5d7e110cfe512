import { inject, Injectable } from '@angular/core';
import type { VisitIds } from '../../models/event';
import type { Objetivo, Resultado } from '../../models/objectives';
import type { SincroRecord } from '../../models/pending-change';
import { ObjetivoStore, ResultadoStore } from '../data/goal-stores';
import { FollowUpService } from '../saving/follow-up.service';
import { SavingService } from '../saving/saving.service';
import { LoadingService } from '../screen/loading.service';
import { OrgVisitService } from './visit-closing/org-visit.service';

/** Finds, changes and deletes the objectives and results of all visits. */
@Injectable({ providedIn: 'root' })
export class ObjetivoResultadoDataService {
  readonly objetivos = inject(ObjetivoStore);
  readonly resultados = inject(ResultadoStore);
  private readonly followUps = inject(FollowUpService);
  private readonly loading = inject(LoadingService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly saving = inject(SavingService);

  readonly getObjetivos = () => this.objetivos.list();
  readonly getObjetivoById = (id: string) => this.objetivos.findByAnyId(id);

  readonly getResultados = () => this.resultados.list();
  readonly getResultadoById = (id: string) => this.resultados.find(id);
  readonly getResultadoByVelmoId = (id: string) => this.resultados.findByLocalId(id);
  readonly getResultadosByObjetivoId = (id: string) => this.resultados.ofObjective(id);

  /** Deletes an objective and then its results. Returns whether the objective was deleted. */
  async deleteObjetivo(objetivo: Objetivo): Promise<boolean> {
    const resultados = this.getResultadosByObjetivoId(objetivo.Id);
    const visitId = this.objetivos.visitOf(objetivo)?.Id ?? '';
    const deleted = await this.loading.during(
      'Eliminando…',
      async () =>
        !(await this.orgVisits.hasEndedElsewhere(visitId)) &&
        this.saving.delete(this.objetivos, objetivo, 'eliminar el objetivo'),
    );
    if (!deleted) return false;
    const failedDeletions = this.followUps.saveInBackground(
      visitId,
      resultados.map((resultado) => ({
        task: 'eliminar los resultados',
        save: (task) => this.saving.delete(this.resultados, resultado, task),
      })),
      this.objetivos.describeDraft(visitId, objetivo),
    );
    // The objective was deleted, so no screen shows its results any more. If the deletion of a result has
    // failed, don't list it as a pending change.
    void failedDeletions.then(() => {
      for (const resultado of resultados) this.resultados.forgetRefused(resultado);
    });
    return true;
  }

  buscarObjetivoPorVisita(codigo: string, visita: VisitIds): Objetivo | undefined {
    return this.objetivos.of(visita).find((objetivo) => objetivo.Velmo_fld_objetivo__c === codigo);
  }

  /**
   * Returns a result of the visit that has this code and answer. An empty answer matches every answer. Skips
   * the result that the user is editing, whose ID is `editado`.
   */
  buscarRespuestaPorVisita(
    codigo: string,
    respuesta: string,
    visita: VisitIds,
    editado?: string,
  ): Resultado | undefined {
    return this.resultados.of(visita).find((resultado) => {
      const {
        Id,
        Velmo_fld_resultado__c,
        Velmo_fld_respuestaDelResultado__c: otherAnswer,
      } = resultado;
      const sameAnswer = !respuesta || !otherAnswer || respuesta === otherAnswer;
      return Id !== editado && Velmo_fld_resultado__c === codigo && sameAnswer;
    });
  }

  /**
   * Whether another result of the visit has the same code and answer. An empty answer matches every answer.
   */
  isDuplicate(resultado: Resultado, visita: VisitIds): boolean {
    const { Id, Velmo_fld_resultado__c, Velmo_fld_respuestaDelResultado__c } = resultado;
    return !!this.buscarRespuestaPorVisita(
      Velmo_fld_resultado__c,
      Velmo_fld_respuestaDelResultado__c,
      visita,
      Id,
    );
  }

  updateResultado(resultado: Resultado, changes: Partial<Resultado>): Promise<boolean> {
    return this.saving.update(this.resultados, resultado, changes, 'guardar el resultado');
  }

  getRecordsToSync(): SincroRecord[] {
    return [...this.objetivos.getRecordsToSync(), ...this.resultados.getRecordsToSync()];
  }
}
