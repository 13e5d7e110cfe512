import { planBrands, plans } from '../trade-plans';
import type { Places } from './outlets';
import type { Seed } from './seed';

const states = [
  ['Abierta', 'Pendiente'],
  ['Cerrada', 'Entregada'],
  ['Abierta', 'En revisión'],
  ['Cerrada', 'Rechazada'],
];

/** Creates the managers' requests to the trade-marketing service, from this year and the two before. */
export function makeTradeRequests(seed: Seed, { outlets }: Places): void {
  for (let at = 0; at < 24; at++) {
    const plan = plans[at % plans.length];
    // Only every second point of sale has a customer code in the trade-marketing service.
    const outlet = (at * 2) % Math.min(14, outlets.length);
    const [estado, subEstado] = states[at % states.length];
    seed.add('Tapforge_solicitud', {
      idSolicitud: 401 + at,
      anio: seed.today.getFullYear() - Math.max(0, (at % 5) - 2),
      gestor: at % 6 === 5 ? 'luis' : 'ana',
      jefatura: 'Madrid',
      ph1: `PH-${1000 + outlet}`,
      nombrePdv: outlets[outlet].name,
      categoria: plan.name,
      accion: planBrands[at % planBrands.length].name,
      accionTipo: plan.types[at % plan.types.length].name,
      tipoAccionId: plan.types[at % plan.types.length].id,
      estado,
      subEstado,
      inversion: at % 7 === 6 ? null : 180 + ((at * 347) % 2400) + (at % 3 ? 0 : 0.5),
    });
  }
}
