import { inject, Injectable, signal } from '@angular/core';
import { GastoExcepcional, type ListedExpense } from '../../models/expense';
import { distributorChoices, type DistribuidorLumaro } from '../../models/resegmentation';
import { ApexService, isRefused } from '../org/apex.service';
import { SavingService } from '../saving/saving.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService, type Choice } from '../screen/notifications.service';
import { RefusedFieldsService } from '../screen/refused-fields.service';
import { Stores } from '../screen/stores';
import { uniqueRecords } from '../utils/lists';
import { ApexRefusal } from '../utils/messages';
import { ExpenseDrafts } from './expense-drafts';

const object = 'Lum_obj_gastosExcepcionales__c';

interface ListAnswer {
  gastoExcepcional?: ListedExpense[] | null;
}

/** Creates exceptional expenses, and reads those of an account from the org whenever a screen needs them. */
@Injectable({ providedIn: 'root' })
export class GastoExcepcionalDataService {
  /** Increases when the user has created or deleted an expense, so that all open lists of expenses reload. */
  readonly changeCount = signal(0);

  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);
  private readonly drafts = inject(ExpenseDrafts);
  private readonly stores = inject(Stores);

  /**
   * Returns the exceptional expenses of an account, or null if the response has no list, which doesn't mean
   * that they were deleted. If they can't be read, tells the user and returns undefined.
   *
   * If the response to a new expense was lost, the list shows whether the org has created the expense anyway.
   * In that case, tells the user. Also deletes duplicates of a new expense in the org.
   */
  async getListadoGastos(
    accountId: string,
    tipoCuenta: string,
    abortSignal?: AbortSignal,
  ): Promise<ListedExpense[] | null | undefined> {
    const answer = await this.apex.get<ListAnswer>(listRoute(accountId, tipoCuenta), {
      abortSignal,
      loading: 'Descargando listado de gastos...',
      task: 'recuperar el listado de gastos',
    });
    if (!answer) return undefined;
    // Don't search the list for a new expense that is still being sent. The org may create it after this response.
    if (this.stores.isBeingSaved(this.drafts.ofAccount(accountId)))
      return answer.gastoExcepcional ? uniqueRecords(answer.gastoExcepcional, 'id') : null;
    const { expenses, isNewlyConfirmed } = await this.reconcileList(accountId, answer);
    if (isNewlyConfirmed) await this.showCreatedMessage();
    return expenses;
  }

  /**
   * Creates an expense. Returns true after the org has created it and the user has closed the success
   * message.
   */
  async crearGastoExcepcional(
    accountId: string,
    tipoCuenta: string,
    gastoExcepcional: GastoExcepcional,
  ): Promise<boolean> {
    const expense = { ...gastoExcepcional };
    this.drafts.startSending(accountId, expense);
    const isCreated = await this.loading.during('Guardando...', () =>
      this.stores.whileSaving(
        () => this.create(accountId, tipoCuenta, expense),
        this.drafts.ofAccount(accountId),
      ),
    );
    if (isCreated) await this.showCreatedMessage();
    return isCreated;
  }

  noteChange(): void {
    this.changeCount.update((count) => count + 1);
  }

  /** Returns the distributors that the user can select for a new expense. */
  async getDistribuidores(
    options: { loading?: string; abortSignal?: AbortSignal } = {},
  ): Promise<Choice[] | undefined> {
    const answer = await this.apex.get<{ distribuidores: DistribuidorLumaro[] }>(
      'getDistribuidores/',
      {
        ...options,
        task: 'recuperar los distribuidores',
        requiredLists: ['distribuidores'],
      },
    );
    return answer && distributorChoices(answer.distribuidores);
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
      // Read the account's existing expenses first. If the response to the new expense is lost, they help to
      // tell the new expense from an older one with the same content.
      draft.sentExpense = (await readList().catch(ignoreRejection)) && expense;
      await this.apex.request(`postAnadirGastoExcepcional?${queryOf(accountId, tipoCuenta)}`, {
        body: { gastoExcepcional: expense },
      });
      draft.expense = new GastoExcepcional();
      return true;
    } catch (error) {
      console.error(error);
      if (isRefused(error)) draft.sentExpense = undefined;
      // If the response was lost, only the account's list of expenses shows whether the org has created the
      // new expense.
      else if ((await readList().catch(() => undefined))?.isNewlyConfirmed) return true;
      this.refusedFields.updateMarks(error);
      this.apex.showError(error, { task: 'crear el gasto' });
      return false;
    }
  }

  /**
   * Returns the account's expenses without duplicates, and deletes duplicates in the org. `isNewlyConfirmed`
   * is true if one of them is a new expense whose response was lost.
   */
  private async reconcileList(accountId: string, { gastoExcepcional }: ListAnswer) {
    if (!gastoExcepcional) return { isNewlyConfirmed: false, expenses: null };
    const list = uniqueRecords(gastoExcepcional, 'id');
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

/**
 * Ignores the error if the org has rejected the request for an account's expenses, because the org may do so
 * for an account without expenses. Rethrows other errors.
 */
function ignoreRejection(error: unknown): undefined {
  if (!(error instanceof ApexRefusal)) throw error;
}
