import { computed, inject, resource, type Signal } from '@angular/core';
import { TodayService } from '../../services/screen/today.service';
import { EntradaHorecaDataService } from '../../services/trade/entrada-horeca-data.service';

/** Tabs above a list of trade-marketing requests: the current year, and all other years. */
export const periodos = ['Año Actual', 'Histórico'];

/**
 * Returns a resource with the requests that the signed-in sales manager has sent to the trade-marketing
 * service. `periodo` is 0 for the current year, and 1 for all other years.
 */
export function solicitudesGestor(periodo: Signal<number>, filter: 'all' | 'in progress') {
  const trade = inject(EntradaHorecaDataService);
  const today = inject(TodayService);
  const currentYear = computed(() => today.day().getFullYear());
  return resource({
    params: () => ({ isHistoric: periodo() === 1, year: currentYear() }),
    loader: async ({ params: { isHistoric, year }, abortSignal }) => {
      const answer = await trade.consultaResumen(
        {
          ...trade.gestor,
          anio: isHistoric ? undefined : year,
          estado: filter === 'all' ? '0' : '1',
        },
        abortSignal,
      );
      return answer?.solicitudes.filter(({ anio }) => !isHistoric || anio !== year);
    },
  });
}
