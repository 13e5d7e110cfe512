import { planBrands, plans } from '../trade-plans';
import type { Places } from './outlets';
import type { Seed } from './seed';

const states = [
  ['Abierta', 'Pendiente'],
  ['Cerrada', 'Entregada'],
  ['Abierta', 'En revisión'],
  ['Cerrada', 'Rechazada'],
];

/**
 * Creates the demo users' requests to the trade-marketing service, from this year and the two previous
 * ones.
 */
export function makeTradeRequests(seed: Seed, { outlets }: Places): void {
  for (let index = 0; index < 48; index++) {
    const plan = plans[index % plans.length];
    // Only every second point of sale has a PH1, which is its code in the trade-marketing service.
    const outletIndex = (index * 2) % Math.min(14, outlets.length);
    const [estado, subEstado] = states[index % states.length];
    seed.add('Tapforge_solicitud', {
      idSolicitud: 401 + index,
      anio: seed.today.getFullYear() - Math.max(0, (index % 5) - 2),
      gestor: ['ana', 'ana', 'marta', 'luis', 'ana', 'luis', 'marta'][index % 7],
      jefatura: 'Madrid',
      ph1: `PH-${1000 + outletIndex}`,
      nombrePdv: outlets[outletIndex].name,
      categoria: plan.name,
      accion: planBrands[index % planBrands.length].name,
      accionTipo: plan.types[index % plan.types.length].name,
      tipoAccionId: plan.types[index % plan.types.length].id,
      estado,
      subEstado,
      inversion: index % 7 === 6 ? null : 180 + ((index * 347) % 2400) + (index % 3 ? 0 : 0.5),
    });
  }
}
