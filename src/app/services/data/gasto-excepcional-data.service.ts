import { inject, Injectable } from '@angular/core';
import type { GastoExcepcional, ListedExpense } from '../../models/expense';
import type { DistribuidorLumaro } from '../../models/resegmentation';
import { ApexService } from '../apex.service';
import { NotificationsService } from '../notifications.service';

/** The exceptional expenses of an account. */
@Injectable({ providedIn: 'root' })
export class GastoExcepcionalDataService {
  private readonly apex = inject(ApexService);
  private readonly notifications = inject(NotificationsService);

  async getListadoGastos(accountId: string, tipoCuenta: string): Promise<ListedExpense[]> {
    const answer = await this.apex.get<{ gastoExcepcional: ListedExpense[] }>(
      `getGastoExcepcional?${queryOf(accountId, tipoCuenta)}`,
      {
        loading: 'Descargando listado de gastos...',
        task: 'recuperar el listado de gastos',
      },
    );
    return answer?.gastoExcepcional ?? [];
  }

  /** Gives the list with the new expense. */
  async crearGastoExcepcional(
    accountId: string,
    tipoCuenta: string,
    gastoExcepcional: GastoExcepcional,
  ): Promise<ListedExpense[] | undefined> {
    const created = await this.apex.post(
      `postAnadirGastoExcepcional?${queryOf(accountId, tipoCuenta)}`,
      { gastoExcepcional },
      { loading: 'Guardando...', task: 'crear el gasto' },
    );
    if (!created) return undefined;
    await this.notifications.showAlertAceptar(
      'Creación realizada',
      'El gasto se ha grabado correctamente.',
    );
    return this.getListadoGastos(accountId, tipoCuenta);
  }

  /** Those that a new expense may name. */
  async getDistribuidores(
    wait: { loading?: string; left?: AbortSignal } = {},
  ): Promise<DistribuidorLumaro[] | undefined> {
    const answer = await this.apex.get<{ distribuidores: DistribuidorLumaro[] }>(
      'getDistribuidores/',
      { ...wait, task: 'recuperar los distribuidores' },
    );
    return answer?.distribuidores;
  }
}

const queryOf = (accountId: string, tipoCuenta: string) =>
  `idAccount=${encodeURIComponent(accountId)}&tipoCuenta=${encodeURIComponent(tipoCuenta)}`;
