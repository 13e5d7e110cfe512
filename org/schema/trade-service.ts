import { object } from './define';

/**
 * Objects of systems outside the org: the trade-marketing service and the stock of materials. Tests read and
 * change them like those of the org.
 */
export const tradeService = [
  object('Tapforge_solicitud', 'tf0', {
    texts: 'gestor jefatura ph1 nombrePdv categoria accion accionTipo estado subEstado',
    numbers: 'idSolicitud anio tipoAccionId inversion',
  }),
  object('Frostel_stock', 'fs0', { texts: 'codigo', numbers: 'unidades' }),
];
