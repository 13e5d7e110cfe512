import { inject, Injectable } from '@angular/core';
import type { GastoExcepcional, ListedExpense } from '../../models/expense';
import { distributorChoices, type DistribuidorLumaro } from '../../models/resegmentation';
import { ApexRefusal, ApexService } from '../apex.service';
import { HttpService } from '../http.service';
import { LoadingService } from '../loading.service';
import { NotificationsService, type Choice } from '../notifications.service';
import { isRefusal } from '../saving.service';
import { BegunExpense, BegunExpenses } from './begun-expenses';

interface ListAnswer {
  gastoExcepcional?: ListedExpense[] | null;
}

/** The exceptional expenses of an account, which the org alone holds. */
@Injectable({ providedIn: 'root' })
export class GastoExcepcionalDataService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly begun = new BegunExpenses();

  /** Nothing when they could not be read; the user knows why. */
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
    return answer && this.settle(this.begunOf(accountId), answer.gastoExcepcional ?? []);
  }

  /** A copy of what the org has not accepted, or an empty one. */
  nuevoGasto(accountId: string): GastoExcepcional {
    return { ...this.begunOf(accountId).typed };
  }

  /** The user has closed its form. */
  descartarGasto(accountId: string): void {
    this.begunOf(accountId).end();
  }

  /** Whether the last new expense may be in the org though nobody has heard so. The list tells. */
  isInDoubt(accountId: string): boolean {
    return this.begunOf(accountId).isInDoubt;
  }

  /** Gives true once the org has it and the user has read so. */
  async crearGastoExcepcional(
    accountId: string,
    tipoCuenta: string,
    gastoExcepcional: GastoExcepcional,
  ): Promise<boolean> {
    const begun = this.begunOf(accountId);
    begun.typed = { ...gastoExcepcional };
    const isCreated = await this.loading.during('Guardando...', () =>
      this.create(accountId, tipoCuenta, begun),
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
    begun: BegunExpense,
  ): Promise<boolean> {
    const { typed } = begun;
    const read = async () =>
      (await this.apex.request<ListAnswer>(listRoute(accountId, tipoCuenta))).gastoExcepcional ??
      [];
    try {
      // There may be one like it already: only those that come later can be this one.
      const before = await read()
        .then((list) => this.settle(begun, list))
        .catch(unlessRefused);
      begun.sent = before && { gasto: typed, before: before.map(({ id }) => id) };
      await this.apex.request(`postAnadirGastoExcepcional?${queryOf(accountId, tipoCuenta)}`, {
        body: { gastoExcepcional: typed },
      });
    } catch (error) {
      console.error(error);
      // Without an answer only the list can tell.
      const list = isRefused(error) ? [] : await read().catch(() => undefined);
      const isMade = begun.isInDoubt && !!list && !!begun.madeOf(list).length;
      if (isMade) begun.end();
      if (list) await this.settle(begun, list);
      if (!isMade) this.apex.tell(error, { task: 'crear el gasto' });
      return isMade;
    }
    begun.end();
    return true;
  }

  /** Takes out what the org has made twice, and tells of a new expense whose answer was lost. */
  private async settle(begun: BegunExpense, list: ListedExpense[]): Promise<ListedExpense[]> {
    const [made, ...twins] = begun.madeOf(list);
    try {
      for (const { id } of twins)
        await this.http.deleteRecord('Lum_obj_gastosExcepcionales__c', id);
    } catch (error) {
      console.error(error);
      return list;
    }
    const wasInDoubt = begun.isInDoubt;
    begun.sent = undefined;
    if (made && wasInDoubt) {
      begun.end();
      await this.tellCreated();
    }
    return list.filter((row) => !twins.includes(row));
  }

  private tellCreated(): Promise<true> {
    return this.notifications.showAlertAceptar(
      'Creación realizada',
      'El gasto se ha grabado correctamente.',
    );
  }

  private begunOf(accountId: string): BegunExpense {
    return this.begun.of(accountId, () => new BegunExpense());
  }
}

const queryOf = (accountId: string, tipoCuenta: string) =>
  `idAccount=${encodeURIComponent(accountId)}&tipoCuenta=${encodeURIComponent(tipoCuenta)}`;
const listRoute = (accountId: string, tipoCuenta: string) =>
  `getGastoExcepcional?${queryOf(accountId, tipoCuenta)}`;

const isRefused = (error: unknown) => error instanceof ApexRefusal || isRefusal(error);

/** An account may have no list before its first expense. */
function unlessRefused(error: unknown): undefined {
  if (!(error instanceof ApexRefusal)) throw error;
}
