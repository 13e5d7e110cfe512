import { inject, Injectable } from '@angular/core';
import {
  lineFields,
  type GastoExcepcionalDetalle,
  type GastoExcepcionalService,
} from '../../models/expense';
import { ApexService } from '../apex.service';
import { HttpService } from '../http.service';
import { LoadingService } from '../loading.service';
import { NotificationsService } from '../notifications.service';

/** How the amount of an exceptional expense is distributed over products. */
@Injectable({ providedIn: 'root' })
export class GastoExcepcionalDetalleDataService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  async getGastoExcepcionalDetalle(id: string): Promise<GastoExcepcionalService[]> {
    const answer = await this.apex.get<{ repartoGastos: GastoExcepcionalService[] }>(
      `getRepartoGastos/${encodeURIComponent(id)}`,
      { loading: 'Descargando listado de gastos...', task: 'recuperar el reparto del gasto' },
    );
    return answer?.repartoGastos ?? [];
  }

  /** The org's own distribution over these lines. */
  async repartoAutomatico(
    id: string,
    lines: GastoExcepcionalService[],
  ): Promise<GastoExcepcionalService[]> {
    const answer = await this.apex.post<{ gastoExcepcional: GastoExcepcionalService[] }>(
      `postCalculoReparto/${encodeURIComponent(id)}`,
      { gastoExcepcional: lines },
      { loading: 'Calculando reparto automático...', task: 'calcular el reparto automático' },
    );
    return answer?.gastoExcepcional ?? [];
  }

  /** Gives the lines as the org holds them afterwards. */
  async guardarReparto(
    id: string,
    lines: GastoExcepcionalService[],
  ): Promise<GastoExcepcionalService[] | undefined> {
    const saved = await this.apex.post(
      `postGuardarGastos/${encodeURIComponent(id)}`,
      { gastoExcepcional: lines },
      { loading: 'Guardando reparto...', task: 'guardar el reparto de gastos' },
    );
    if (!saved) return undefined;
    await this.notifications.showAlertAceptar(
      'Guardado',
      'El reparto se ha guardado correctamente.',
    );
    return this.getGastoExcepcionalDetalle(id);
  }

  /** Saves the distribution and hands the expense over for approval. */
  enviarReparto(
    id: string,
    lines: GastoExcepcionalService[],
  ): Promise<GastoExcepcionalService[] | undefined> {
    return this.loading.during('Enviando reparto...', async () => {
      const saved = await this.apex.post(
        `postGuardarGastos/${encodeURIComponent(id)}`,
        { gastoExcepcional: lines },
        { task: 'enviar los gastos' },
      );
      if (!saved) return undefined;
      try {
        await this.http.updateRecord(`Lum_obj_gastosExcepcionales__c/${id}`, {
          Lum_fld_estado__c: '3',
        });
      } catch (error) {
        console.error(error);
        void this.notifications.showToast(
          'Algo ha salido mal durante la modificación del estado del gasto',
        );
        return undefined;
      }
      return this.getGastoExcepcionalDetalle(id);
    });
  }

  obtenerGastoServicio(row: GastoExcepcionalDetalle): GastoExcepcionalService {
    const entries = lineFields.map((field) => [field, row[field]]);
    return Object.fromEntries(entries) as GastoExcepcionalService;
  }

  obtenerGastoVelmo(line: GastoExcepcionalService): GastoExcepcionalDetalle {
    return { ...this.obtenerGastoServicio(line), seleccionado: false };
  }
}
