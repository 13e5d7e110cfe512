import { inject, Injectable } from '@angular/core';
import type { Event } from '../../models/event';
import { Objetivo, Resultado } from '../../models/objectives';
import { isLocalId } from '../utils/local-id';
import { soqlText } from '../utils/soql-text';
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

  /** Takes over what colleagues have added to a visit, or deleted there, since the sign-in. */
  async readOf(visit: VisitIds): Promise<void> {
    const { Id, Velmo_fld_idVelmo__c: localId } = visit;
    const known = this.of(visit)
      .map((goal) => goal.Id!)
      .filter((id) => !isLocalId(id));
    const fields = Object.keys(this.http.cleanObj(this.create()));
    const ofVisit = [
      `Name = ${soqlText(Id)}`,
      localId && `Velmo_fld_idVisita__c = ${soqlText(localId)}`,
    ];
    const rows = await this.http.getAll(
      `SELECT ${fields.join(', ')} FROM ${this.apiName} WHERE ${ofVisit.filter(Boolean).join(' OR ')}`,
    );
    const held = rows.map((row) => row['Id'] as string);
    this.append(rows.filter((row) => !this.find(row['Id'] as string)));
    for (const id of known.filter((one) => !held.includes(one))) {
      this.noteDeleted(this.find(id)!);
      this.stores.noteGone(id);
    }
  }

  /** Those planned together with it can have its local id as their `Name`. */
  visitOf({ Name }: Pick<Goal, 'Name'>): Event | undefined {
    return this.events.getEventById(Name) ?? this.events.getEventByIdApp(Name);
  }

  protected override visitName(Name: string): string {
    const { Subject = '', Velmo_fld_cuenta__c = '' } = this.visitOf({ Name }) ?? {};
    return this.accounts.getAccountName(Velmo_fld_cuenta__c) || Subject;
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
  private readonly objetivos = inject(ObjetivoStore);

  /** One whose objective is gone stands on no card, and counts nowhere. */
  override of(visit: VisitIds): Resultado[] {
    return super
      .of(visit)
      .filter(({ Velmo_fld_objetivo__c }) => this.objetivos.findAlive(Velmo_fld_objetivo__c));
  }

  findByLocalId(id: string): Resultado | undefined {
    return this.by('Velmo_fld_idVelmo__c', id)[0];
  }

  ofObjective(id: string): Resultado[] {
    return this.by('Velmo_fld_objetivo__c', id).filter(isAlive);
  }
}
