import { HttpFailure } from '../../device/native-http';

/** Rejection by one of the org's Apex services. `message` is the reason that the service gives. */
export class ApexRefusal extends Error {
  constructor(
    readonly code: string,
    message: string,
    /** Whole response of the Apex service. */
    readonly answer: object,
  ) {
    super(message);
  }
}

/**
 * Error because another user has changed or deleted a record since the tablet read it. The message is for the
 * user.
 */
export class ChangedElsewhere extends Error {
  constructor(
    message: string,
    /**
     * Values that the colleague has saved in the org, such as the new start and end of a visit. Undefined if
     * the colleague has deleted the record.
     */
    readonly current?: object,
  ) {
    super(message);
  }
}

/** Single reason why the org rejects a request. */
export interface Refusal {
  message?: string;
  errorCode?: string;
  /** API names of the invalid fields. */
  fields?: string[];
  /** Label of the field in the org. Undefined if `message` already names the field. */
  label?: string;
}

/** Whether the user has to sign in again, because their session or their password has expired. */
export const isSessionOver = (failure: unknown) =>
  (failure instanceof HttpFailure && failure.status === 401) ||
  refusalsOf(failure)[0]?.errorCode === expiredPassword;

/** Whether the org has rejected the request, and therefore not carried it out. */
export const isRefusal = (failure: unknown) =>
  failure instanceof HttpFailure && failure.status >= 400 && failure.status < 500;

/** Returns the org's reasons for a rejection, if it gives any. */
export function refusalsOf(failure: unknown): Refusal[] {
  try {
    const answer: unknown = isRefusal(failure) && JSON.parse((failure as HttpFailure).error);
    return Array.isArray(answer) ? (answer as Refusal[]).map(translateRefusal) : [];
  } catch {
    return [];
  }
}

/**
 * Replaces English messages of the org with Spanish ones. The English message about a text that is too long
 * would also repeat the whole text.
 */
function translateRefusal(refusal: Refusal): Refusal {
  const { errorCode, message = '' } = refusal;
  if (errorCode && errorCode in spanishMessages)
    return { ...refusal, message: spanishMessages[errorCode] };
  const [, label, length] = /^([^:]*): .*=(\d+)\)$/s.exec(message) ?? [];
  return errorCode === 'STRING_TOO_LONG' && length
    ? { ...refusal, label, message: `Texto demasiado largo: caben ${length} caracteres` }
    : refusal;
}

/** Removes the characters after the caption of a field: "Nombre (*):" becomes "Nombre". */
export const plainCaption = (caption: string) => caption.replace(/ *(\(\*\))?:? *$/, '');

/** Captions that the input fields had when they were last on the screen, by the API name of the field. */
export const fieldCaptions = new Map<string, string>();

/**
 * Adds the caption of the field to a message that doesn't name the field. Needed for messages that are not
 * shown directly below the field.
 */
const withCaption = ({ label, message, fields: [field] = [] }: Refusal) =>
  label ? `${message} en «${fieldCaptions.get(field) ?? label}»` : message;

export const deletedElsewhereMessage = 'Ya no existe: alguien lo ha eliminado.';

const expiredPassword = 'INVALID_OPERATION_WITH_EXPIRED_PASSWORD';
const noPermissionMessage = 'No tiene permiso para cambiar estos datos. Avise a su administrador.';

/** Spanish messages for error codes, because the org's own messages are in English. */
const spanishMessages: Record<string, string> = {
  DUPLICATES_DETECTED: 'Ya existe otro igual o muy parecido.',
  ENTITY_IS_DELETED: deletedElsewhereMessage,
  INSUFFICIENT_ACCESS_ON_CROSS_REFERENCE_ENTITY: noPermissionMessage,
  INSUFFICIENT_ACCESS_OR_READONLY: noPermissionMessage,
  [expiredPassword]:
    'Su contraseña ha caducado. Cámbiela en Salesforce, con un navegador, y vuelva a entrar.',
  INVALID_CROSS_REFERENCE_KEY:
    'Depende de una cuenta o de otro dato que ya no existe o que su perfil no puede usar. Cierre la sesión y vuelva a entrar. Si se repite, avise a su administrador.',
  // No message, because Velmo asks the user to sign in again.
  INVALID_SESSION_ID: '',
  REQUEST_LIMIT_EXCEEDED:
    'Salesforce no admite más operaciones de su empresa en este momento. Inténtelo dentro de unos minutos y, si se repite, avise a su administrador.',
  UNABLE_TO_LOCK_ROW: 'Otra persona está guardando datos de la misma cuenta. Vuelva a intentarlo.',
};

/** Returns the org's reasons for a rejection, one per line. Empty if it gives none. */
export function reasonOf(failure: unknown): string {
  if (failure instanceof ApexRefusal || failure instanceof ChangedElsewhere) return failure.message;
  return [...new Set(refusalsOf(failure).map(withCaption))].filter(Boolean).join('\n');
}

/** Returns the org's reason for a failed request or, if there is none, advice on what the user can do. */
export const adviceAfter = (failure: unknown) =>
  reasonOf(failure) ||
  (isSessionOver(failure)
    ? 'inicie sesión de nuevo: la suya ha caducado.'
    : 'compruebe su conexión o vuelva a intentarlo más tarde.');

/** Returns the screen's own message, followed by the org's reason on the next line. */
export const withReason = (text: string, failure: unknown) =>
  [text, reasonOf(failure)].filter(Boolean).join('\n');

/**
 * Returns one sentence: the message, followed by the org's reason or, if there is none, by advice for the
 * user.
 */
export const withAdvice = (text: string, failure: unknown) =>
  `${text}${reasonOf(failure) ? ': ' : ', por favor '}${adviceAfter(failure)}`;

/** Heading for the names of mandatory fields that the user has left empty. */
export const mandatoryFieldsHeading = 'Deben cumplimentarse los campos obligatorios:';

/**
 * Returns the standard error message after a failed request. `task` says what has failed, such as "guardar el
 * contacto".
 */
export const failedRequestMessage = (task: string, failure?: unknown) =>
  withAdvice(`Error en la peticion para ${task}`, failure);

/** Returns an error message that does not say which task has failed. */
export const reasonOrConnectionFailure = (failure: unknown) =>
  reasonOf(failure) ? `Ha habido un error: ${reasonOf(failure)}` : connectionFailureMessage;

export const connectionFailureMessage =
  'Ha habido un error en la conexión. Por favor, inténtelo de nuevo y, si el error persiste, contacte con su administrador';
