import { inject, Injectable } from '@angular/core';
import type { Event } from '../../models/event';
import { Objetivo, Resultado } from '../../models/objectives';
import { AccountDataService } from './account-data.service';
import { isAlive, type StoredRecord } from './record-store';
import { VisitRecordStore } from './visit-record-store';

/** A visit made outside the application has no id of the application's own. */
export type VisitIds = Pick<Event, 'Id' | 'Velmo_fld_idVelmo__c'>;

type Goal = StoredRecord &
  Pick<Objetivo, 'Name' | 'Velmo_fld_idVelmo__c' | 'Velmo_fld_idVisita__c'>;

@Injectable()
abstract class GoalStore<T extends Goal> extends VisitRecordStore<T> {
  private readonly accounts = inject(AccountDataService);

  /** By the id that the application gave the visit. */
  ofVisitMadeHere(id: string): T[] {
    return this.by('Velmo_fld_idVisita__c', id).filter(isAlive);
  }

  /** All of a visit. Those planned together with it can know it by its local id alone. */
  of({ Id, Velmo_fld_idVelmo__c }: VisitIds): T[] {
    const found = new Set([...this.ofVisit(Id), ...this.ofVisitMadeHere(Velmo_fld_idVelmo__c)]);
    const keys = new Set<string>();
    // What was made outside the application has no key.
    return [...found].filter(
      ({ Velmo_fld_idVelmo__c: key }) => !key || (!keys.has(key) && keys.add(key)),
    );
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
