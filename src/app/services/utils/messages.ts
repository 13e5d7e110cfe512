import { HttpFailure } from '../../device/native-http';

/** The org does not know the user's token any more. */
export const isSessionOver = (failure: unknown) =>
  failure instanceof HttpFailure && failure.status === 401;

/** What the org says of a refusal, if it says anything. */
export function refusalOf(failure: unknown): { message?: string; errorCode?: string } {
  try {
    const [refusal] = JSON.parse((failure as HttpFailure).error) as (object | undefined)[];
    return refusal ?? {};
  } catch {
    return {};
  }
}

/** What the user can do when a request to the org was refused or got no answer. */
export const adviceAfter = (failure: unknown) =>
  isSessionOver(failure)
    ? 'inicie sesión de nuevo: la suya ha caducado.'
    : 'compruebe su conexión o vuelva a intentarlo más tarde.';

/** What the user reads then. The org's own rules speak to him; what else it says is for developers. */
export function failedRequest(task: string, failure?: unknown): string {
  const { errorCode, message } = refusalOf(failure);
  const reason = errorCode === 'FIELD_CUSTOM_VALIDATION_EXCEPTION' && message;
  return `Error en la peticion para ${task}${reason ? `: ${reason}` : `, por favor ${adviceAfter(failure)}`}`;
}

/** The same on the screens that do not say what was being done. */
export const connectionFailure =
  'Ha habido un error en la conexión. Por favor, inténtelo de nuevo y, si el error persiste, contacte con su administrador';
