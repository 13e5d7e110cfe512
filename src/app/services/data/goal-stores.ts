import { inject, Injectable } from '@angular/core';
import type { Event, VisitIds } from '../../models/event';
import { Objetivo, Resultado } from '../../models/objectives';
import { uniqueRecords } from '../utils/lists';
import { isAlive, type StoredRecord } from './record-store';
import { VisitRecordStore, type VisitReference } from './visit-record-store';

type Goal = StoredRecord &
  Pick<Objetivo, 'Name' | 'Velmo_fld_idVelmo__c' | 'Velmo_fld_idVisita__c'>;

@Injectable()
abstract class GoalStore<T extends Goal> extends VisitRecordStore<T> {
  /**
   * Returns the objectives or results of a visit by the visit's local ID (`Velmo_fld_idVelmo__c`). Visits
   * that were created outside the application have no local ID.
   */
  ofVisitByLocalId(id: string): T[] {
    return this.findBy('Velmo_fld_idVisita__c', id).filter(isAlive);
  }

  /**
   * Returns all objectives or results of a visit. Searches by both IDs of the visit, because records that
   * were created together with the visit may only contain its local ID.
   */
  of({ Id, Velmo_fld_idVelmo__c }: VisitIds): T[] {
    const goals = new Set([...this.ofVisit(Id), ...this.ofVisitByLocalId(Velmo_fld_idVelmo__c)]);
    // Objectives and results that were created in the application have a unique key. If several records have
    // the same key, return only the first, because the others are duplicates.
    return uniqueRecords([...goals], 'Velmo_fld_idVelmo__c');
  }

  /**
   * Returns the visit to which an objective or result belongs. The field `Name` of the objective or result
   * contains the ID of the visit, or the visit's local ID if both were created together. Some records only
   * contain the local ID, in `Velmo_fld_idVisita__c`.
   */
  visitOf({ Name, Velmo_fld_idVisita__c = '' }: VisitReference): Event | undefined {
    return (
      this.events.getEventById(Name) ??
      this.events.getEventByIdApp(Name) ??
      this.events.getEventByIdApp(Velmo_fld_idVisita__c)
    );
  }

  protected override visitName(goal: VisitReference): string {
    return this.events.titleOf(this.visitOf(goal));
  }
}

@Injectable({ providedIn: 'root' })
export class ObjetivoStore extends GoalStore<Objetivo> {
  readonly apiName = 'Velmo_obj_objetivos__c';
  protected readonly type = Objetivo;
  protected readonly label = 'Objetivo';

  /**
   * Returns the objective with this ID. Also finds an objective by the local ID that it had before it was
   * saved.
   */
  findByAnyId(id: string): Objetivo | undefined {
    return this.find(id) ?? this.findBy('Velmo_fld_idVelmo__c', id)[0];
  }
}

@Injectable({ providedIn: 'root' })
export class ResultadoStore extends GoalStore<Resultado> {
  readonly apiName = 'Velmo_obj_resultados__c';
  protected readonly type = Resultado;
  protected readonly label = 'Resultado';
  private readonly objetivos = inject(ObjetivoStore);

  /**
   * Returns the results of a visit. Leaves out results of deleted objectives, because the page shows results
   * only together with their objective.
   */
  override of(visit: VisitIds): Resultado[] {
    return super
      .of(visit)
      .filter(({ Velmo_fld_objetivo__c }) => this.objetivos.findAlive(Velmo_fld_objetivo__c));
  }

  findByLocalId(id: string): Resultado | undefined {
    return this.findBy('Velmo_fld_idVelmo__c', id)[0];
  }

  ofObjective(id: string): Resultado[] {
    return this.findBy('Velmo_fld_objetivo__c', id).filter(isAlive);
  }

  /**
   * Results that were created outside the application can lack the code of their objective, which determines
   * their fields. They get the code from the objective.
   */
  protected override findBy<Field extends keyof Resultado>(
    field: Field,
    value: Resultado[Field],
  ): readonly Resultado[] {
    const results = super.findBy(field, value);
    for (const result of results)
      result.Velmo_fld_objetivos__c ||=
        this.objetivos.find(result.Velmo_fld_objetivo__c)?.Velmo_fld_objetivo__c ?? '';
    return results;
  }
}
