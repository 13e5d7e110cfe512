import { inject, Injectable } from '@angular/core';
import { developerNames } from '../../constants/codes';
import { distributorsQuery } from '../../constants/downloads';
import { Account } from '../../models/account';
import type { SincroRecord } from '../../models/pending-change';
import type { Row } from '../../models/record';
import { EventsService } from '../events.service';
import { HttpService } from '../http.service';
import { isAlive, RecordStore } from './record-store';

interface VerTodoAnswer {
  codigoRespuesta: string;
  listaRegistros: Row[];
}

@Injectable({ providedIn: 'root' })
export class AccountDataService extends RecordStore<Account> {
  private readonly events = inject(EventsService);
  private readonly http = inject(HttpService);

  constructor() {
    super(Account, 'Account');
  }

  /**
   * Takes the accounts of the download. A GCC user's download lacks the distributors; they follow,
   * and without them the points of sale are there all the same.
   */
  async setAccounts(rows: Row[], profileName: string): Promise<void> {
    this.set(rows);
    if (profileName === developerNames.profile.GCC) await this.appendDistributors();
    if (
      profileName === developerNames.profile.GCA &&
      this.list().some((account) => account.Lum_fld_incluidoEnLumaro__c)
    )
      this.events.event.next({ eventName: 'verGastos' });
  }

  getAccounts(): Account[] {
    return this.list();
  }

  getAccountById(id: string): Account | undefined {
    return this.by('Id', id).find(isAlive);
  }

  getAccountName(id: string): string {
    return this.getAccountById(id)?.Name ?? '';
  }

  getAccountsByRecordType(id: string): Account[] {
    return this.by('RecordTypeId', id).filter(isAlive);
  }

  modifyAccount(modifiedAccount: Account): Account | undefined {
    return this.modify(modifiedAccount);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Cuenta', ({ Name }) => Name);
  }

  private async appendDistributors(): Promise<void> {
    try {
      const answer = await this.http.postApexRest<VerTodoAnswer>('verTodo', [distributorsQuery]);
      if (answer.codigoRespuesta === '200') this.append(answer.listaRegistros);
    } catch (error) {
      console.error('error en la peticion de cuentas', error);
    }
  }
}
