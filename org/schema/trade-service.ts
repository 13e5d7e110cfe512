import { object } from './define';

/**
 * What servers beside the org keep, the trade-marketing service and the store of cooling equipment. Tests read and steer
 * them like the org.
 */
export const tradeService = [
  object('Tapforge_solicitud', 'tf0', {
    texts: 'gestor jefatura ph1 nombrePdv categoria accion accionTipo estado subEstado',
    numbers: 'idSolicitud anio tipoAccionId inversion',
  }),
  object('Frostel_stock', 'fs0', { texts: 'codigo', numbers: 'unidades' }),
];
