import { object } from './define';

/** What the trade-marketing service keeps. It is a server of its own; tests read and steer it like the org. */
export const tradeService = [
  object('Tapforge_solicitud', 'tf0', {
    texts: 'gestor jefatura ph1 nombrePdv categoria accion accionTipo estado subEstado',
    numbers: 'idSolicitud anio tipoAccionId inversion',
  }),
];
