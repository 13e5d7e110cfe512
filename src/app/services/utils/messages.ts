import { HttpFailure } from '../../device/native-http';

/** The org does not know the user's token any more. */
export const isSessionOver = (failure: unknown) =>
  failure instanceof HttpFailure && failure.status === 401;

/** What the user can do when a request to the org was refused or got no answer. */
export const adviceAfter = (failure: unknown) =>
  isSessionOver(failure)
    ? 'inicie sesión de nuevo: la suya ha caducado.'
    : 'compruebe su conexión o vuelva a intentarlo más tarde.';

/** What the user reads then. */
export const failedRequest = (task: string, failure?: unknown) =>
  `Error en la peticion para ${task}, por favor ${adviceAfter(failure)}`;

/** The same on the screens that do not say what was being done. */
export const connectionFailure =
  'Ha habido un error en la conexión. Por favor, inténtelo de nuevo y, si el error persiste, contacte con su administrador';
