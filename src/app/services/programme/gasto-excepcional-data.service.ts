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
import { BegunExpenses } from './begun-expenses';

const object = 'Lum_obj_gastosExcepcionales__c';

interface ListAnswer {
  gastoExcepcional?: ListedExpense[] | null;
}

/** The exceptional expenses of an account, which the org alone holds. */
@Injectable({ providedIn: 'root' })
export class GastoExcepcionalDataService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);
  private readonly begun = inject(BegunExpenses);
  private readonly stores = inject(Stores);

  /**
   * Nothing when they could not be read; the user knows why. It also ends a new expense whose answer was lost: what the
   * org has made twice is deleted there, and the user reads that it was created.
   */
  async getListadoGastos(
    accountId: string,
    tipoCuenta: string,
    left?: AbortSignal,
  ): Promise<ListedExpense[] | undefined> {
    const answer = await this.apex.get<ListAnswer>(listRoute(accountId, tipoCuenta), {
      left,
      loading: 'Descargando listado de gastos...',
      task: 'recuperar el listado de gastos',
    });
    if (!answer) return undefined;
    const { expenses, isFound } = await this.settle(accountId, answer);
    if (isFound) await this.tellCreated();
    return expenses;
  }

  /** Gives true once the org has it and the user has read so. */
  async crearGastoExcepcional(
    accountId: string,
    tipoCuenta: string,
    gastoExcepcional: GastoExcepcional,
  ): Promise<boolean> {
    const typed = { ...gastoExcepcional };
    this.begun.begin(accountId, typed);
    const isCreated = await this.loading.during('Guardando...', () =>
      this.stores.whileSaving(() => this.create(accountId, tipoCuenta, typed)),
    );
    if (isCreated) await this.tellCreated();
    return isCreated;
  }

  /** Those that a new expense may name. */
  async getDistribuidores(
    wait: { loading?: string; left?: AbortSignal } = {},
  ): Promise<Choice[] | undefined> {
    const answer = await this.apex.get<{ distribuidores: DistribuidorLumaro[] }>(
      'getDistribuidores/',
      { ...wait, task: 'recuperar los distribuidores' },
    );
    return answer?.distribuidores && distributorChoices(answer.distribuidores);
  }

  private async create(
    accountId: string,
    tipoCuenta: string,
    typed: GastoExcepcional,
  ): Promise<boolean> {
    const begun = this.begun.ofAccount(accountId);
    this.refusedFields.note();
    const read = async () =>
      this.settle(accountId, await this.apex.request(listRoute(accountId, tipoCuenta)));
    try {
      // There may be one like it already: only those that come later can be this one.
      begun.sent = (await read().catch(unlessRefused)) && typed;
      await this.apex.request(`postAnadirGastoExcepcional?${queryOf(accountId, tipoCuenta)}`, {
        body: { gastoExcepcional: typed },
      });
      begun.typed = new GastoExcepcional();
      return true;
    } catch (error) {
      console.error(error);
      if (isRefused(error)) begun.sent = undefined;
      // Without an answer only the list can tell.
      else if ((await read().catch(() => undefined))?.isFound) return true;
      this.refusedFields.note(error);
      this.apex.tell(error, { task: 'crear el gasto' });
      return false;
    }
  }

  /** What the list says of the last new expense. One that the org has made twice is taken out. */
  private async settle(accountId: string, { gastoExcepcional }: ListAnswer) {
    const list = gastoExcepcional ?? [];
    const { isFound, twins } = this.begun.settle(accountId, list);
    const expenses = new Set(list);
    for (const twin of twins)
      if (await this.saving.delete(object, { Id: twin.id }, console.error)) expenses.delete(twin);
    return { isFound, expenses: [...expenses] };
  }

  private tellCreated(): Promise<true> {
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

/** An account may have no list before its first expense. */
function unlessRefused(error: unknown): undefined {
  if (!(error instanceof ApexRefusal)) throw error;
}
