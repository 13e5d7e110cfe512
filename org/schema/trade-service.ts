import { object } from './define';

/**
 * Records of systems outside the org: the trade-marketing service and the stock of promotional material.
 * Tests read and change them in the same way as the org's records.
 */
export const tradeService = [
  object('Tapforge_solicitud', 'tf0', {
    texts: 'gestor jefatura ph1 nombrePdv categoria accion accionTipo estado subEstado',
    numbers: 'idSolicitud anio tipoAccionId inversion',
  }),
  object('Frostel_stock', 'fs0', { texts: 'codigo', numbers: 'unidades' }),
];
