import { inject, Injectable } from '@angular/core';
import { ExpenseState, type GastoExcepcionalDetalle } from '../../models/expense';
import { ApexService } from '../org/apex.service';
import { HttpService } from '../org/http.service';
import { SavingService } from '../saving/saving.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { uniqueRecords } from '../utils/lists';
import { withReason } from '../utils/messages';
import type { ReadOptions } from './read-options';

const object = 'Lum_obj_gastosExcepcionales__c';

interface StoredExpense {
  Id: string;
  /** State of the expense, an `ExpenseState` value. */
  Lum_fld_estado__c?: string;
}

interface DistributionAnswer {
  repartoGastos: GastoExcepcionalDetalle[];
}
const requiredLists = ['repartoGastos'];
const distributionRoute = (id: string) => `getRepartoGastos/${encodeURIComponent(id)}`;

/**
 * Reads and saves how an exceptional expense is distributed among products. Tells the user about failures.
 */
@Injectable({ providedIn: 'root' })
export class GastoExcepcionalDetalleDataService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);

  /**
   * Number of requests so far to save a distribution, including failed ones. If it has increased since a
   * screen read the distribution of an expense, the screen may show outdated amounts.
   */
  saveCount = 0;

  /**
   * Asks the org for the current state of the expense, because a colleague may have sent it for approval.
   * Returns null if the expense was deleted, an empty text if the user's profile can't read the state, and
   * undefined if the request failed.
   */
  async getEstado(id: string, task: string): Promise<string | null | undefined> {
    try {
      const expense = await this.http.getRecord<StoredExpense>(object, id, ['Lum_fld_estado__c']);
      return expense ? (expense.Lum_fld_estado__c ?? '') : null;
    } catch (error) {
      console.error(error);
      this.apex.showError(error, { task });
      return undefined;
    }
  }

  async getGastoExcepcionalDetalle(
    id: string,
    readOptions?: ReadOptions,
  ): Promise<GastoExcepcionalDetalle[] | undefined> {
    const answer = await this.apex.get<DistributionAnswer>(distributionRoute(id), {
      loading: 'Descargando listado de gastos...',
      task: 'recuperar el reparto del gasto',
      requiredLists,
      ...readOptions,
    });
    return answer && uniqueRecords(answer.repartoGastos, 'id');
  }

  /**
   * Lets the org calculate how much of the expense each of the products in `lines` gets, and returns the
   * result. If this fails, tells the user and returns an empty list. Returns undefined if the user leaves the
   * page or tab meanwhile.
   */
  repartoAutomatico(
    id: string,
    lines: GastoExcepcionalDetalle[],
  ): Promise<GastoExcepcionalDetalle[] | undefined> {
    return this.loading.whileReading('Calculando reparto automático...', async () => {
      const answer = await this.apex.post<{ gastoExcepcional: GastoExcepcionalDetalle[] }>(
        `postCalculoReparto/${encodeURIComponent(id)}`,
        { gastoExcepcional: lines },
        { task: 'calcular el reparto automático' },
      );
      return answer?.gastoExcepcional ?? [];
    });
  }

  /**
   * Replaces the distribution of the expense in the org by `lines`, one for each product. If the response is
   * lost, reads the distribution from the org and passes it to `isSaved`, which tells whether it is the new
   * one.
   */
  async guardarReparto(
    id: string,
    lines: GastoExcepcionalDetalle[],
    task: string,
    isSaved: (orgLines: GastoExcepcionalDetalle[]) => boolean,
  ): Promise<boolean> {
    this.saveCount++;
    const isDone = async () => {
      const route = distributionRoute(id);
      const answer = await this.apex.request<DistributionAnswer>(route, { requiredLists });
      return isSaved(answer.repartoGastos);
    };
    const answer = await this.apex.post(
      `postGuardarGastos/${encodeURIComponent(id)}`,
      { gastoExcepcional: lines },
      { task, isDone },
    );
    return !!answer;
  }

  /**
   * Sends the expense for approval. The org uses the distribution among products that it has stored, so the
   * caller has to save the distribution first.
   */
  enviarReparto(id: string): Promise<boolean> {
    const showError = (failure: unknown) =>
      this.notifications.showToast(
        withReason('Algo ha salido mal durante la modificación del estado del gasto', failure),
      );
    const changes = { Lum_fld_estado__c: ExpenseState.Sent };
    return this.saving.update<StoredExpense>(object, { Id: id }, changes, showError, {
      withUnchangedFields: true,
    });
  }
}
