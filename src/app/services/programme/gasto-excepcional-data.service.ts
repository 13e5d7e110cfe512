import { inject, Injectable } from '@angular/core';
import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import { distributorChoices, type DistribuidorLumaro } from '../../models/resegmentation';
import { ApexService, isRefused } from '../org/apex.service';
import { SavingService } from '../saving/saving.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService, type Choice } from '../screen/notifications.service';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { Stores } from '../screen/stores';
import { ApexRefusal } from '../utils/messages';
import { ExpenseDrafts } from './expense-drafts';

const object = 'Lum_obj_gastosExcepcionales__c';

interface ListAnswer {
  gastoExcepcional?: ListedExpense[] | null;
}

/** Reads and creates the exceptional expenses of accounts. No store holds them. */
@Injectable({ providedIn: 'root' })
export class GastoExcepcionalDataService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);
  private readonly drafts = inject(ExpenseDrafts);
  private readonly stores = inject(Stores);

  /**
   * Returns the expenses of an account. If they can't be read, tells the user and returns undefined. If the
   * response to a new expense was lost, this also finds out whether the org created it, tells the user, and
   * deletes duplicates in the org.
   */
  async getListadoGastos(
    accountId: string,
    tipoCuenta: string,
    abortSignal?: AbortSignal,
  ): Promise<ListedExpense[] | undefined> {
    const answer = await this.apex.get<ListAnswer>(listRoute(accountId, tipoCuenta), {
      abortSignal,
      loading: 'Descargando listado de gastos...',
      task: 'recuperar el listado de gastos',
    });
    if (!answer) return undefined;
    const { expenses, isNewlyConfirmed } = await this.reconcileList(accountId, answer);
    if (isNewlyConfirmed) await this.showCreatedMessage();
    return expenses;
  }

  /** Creates an expense. Returns true after the org has created it and the user has confirmed the message. */
  async crearGastoExcepcional(
    accountId: string,
    tipoCuenta: string,
    gastoExcepcional: GastoExcepcional,
  ): Promise<boolean> {
    const expense = { ...gastoExcepcional };
    this.drafts.startSending(accountId, expense);
    const isCreated = await this.loading.during('Guardando...', () =>
      this.stores.whileSaving(() => this.create(accountId, tipoCuenta, expense)),
    );
    if (isCreated) await this.showCreatedMessage();
    return isCreated;
  }

  /** Returns the distributors that the user can select for a new expense. */
  async getDistribuidores(
    options: { loading?: string; abortSignal?: AbortSignal } = {},
  ): Promise<Choice[] | undefined> {
    const answer = await this.apex.get<{ distribuidores: DistribuidorLumaro[] }>(
      'getDistribuidores/',
      { ...options, task: 'recuperar los distribuidores' },
    );
    return answer?.distribuidores && distributorChoices(answer.distribuidores);
  }

  private async create(
    accountId: string,
    tipoCuenta: string,
    expense: GastoExcepcional,
  ): Promise<boolean> {
    const draft = this.drafts.ofAccount(accountId);
    this.refusedFields.updateMarks();
    const readList = async () =>
      this.reconcileList(accountId, await this.apex.request(listRoute(accountId, tipoCuenta)));
    try {
      // An equal expense may already exist. Only expenses that are missing in this list can be the new one.
      draft.sentExpense = (await readList().catch(ignoreRejection)) && expense;
      await this.apex.request(`postAnadirGastoExcepcional?${queryOf(accountId, tipoCuenta)}`, {
        body: { gastoExcepcional: expense },
      });
      draft.expense = new GastoExcepcional();
      return true;
    } catch (error) {
      console.error(error);
      if (isRefused(error)) draft.sentExpense = undefined;
      // After a lost response, only the list shows whether the org created the expense.
      else if ((await readList().catch(() => undefined))?.isNewlyConfirmed) return true;
      this.refusedFields.updateMarks(error);
      this.apex.showError(error, { task: 'crear el gasto' });
      return false;
    }
  }

  /**
   * Returns the listed expenses, and whether one of them is the new expense whose response was lost.
   * Duplicates of it are deleted in the org and left out.
   */
  private async reconcileList(accountId: string, { gastoExcepcional }: ListAnswer) {
    const list = gastoExcepcional ?? [];
    const { isNewlyConfirmed, duplicates } = this.drafts.matchWithList(accountId, list);
    const expenses = new Set(list);
    for (const duplicate of duplicates)
      if (await this.saving.delete(object, { Id: duplicate.id }, console.error))
        expenses.delete(duplicate);
    return { isNewlyConfirmed, expenses: [...expenses] };
  }

  private showCreatedMessage(): Promise<true> {
    return this.notifications.showAlertAceptar(
      'Creación realizada',
      'El gasto se ha grabado correctamente.',
    );
  }
}

const queryOf = (accountId: string, tipoCuenta: string) =>
  `idAccount=${encodeURIComponent(accountId)}&tipoCuenta=${encodeURIComponent(tipoCuenta)}`;
const listRoute = (accountId: string, tipoCuenta: string) =>
  `getGastoExcepcional?${queryOf(accountId, tipoCuenta)}`;

/** Ignores a rejection by the org, because an account may have no list before its first expense. */
function ignoreRejection(error: unknown): undefined {
  if (!(error instanceof ApexRefusal)) throw error;
}
