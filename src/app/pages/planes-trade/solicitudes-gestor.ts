import { computed, inject, resource, type Signal } from '@angular/core';
import { TodayService } from '../../services/screen/today.service';
import { EntradaHorecaDataService } from '../../services/trade/entrada-horeca-data.service';

/** What a list of requests can show: those of this year, or those of all others. */
export const periodos = ['Año Actual', 'Histórico'];

/** What the signed-in manager has asked the trade-marketing service for, in the period at that place. */
export function solicitudesGestor(periodo: Signal<number>, which: 'all' | 'in progress') {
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
          estado: which === 'all' ? '0' : '1',
        },
        abortSignal,
      );
      return answer?.solicitudes.filter(({ anio }) => !isHistoric || anio !== year);
    },
  });
}
