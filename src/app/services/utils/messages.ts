import { HttpFailure } from '../../device/native-http';

/** Rejection by one of the org's services. The message gives its reason. */
export class ApexRefusal extends Error {
  constructor(
    readonly code: string,
    message: string,
    /** Whole response of the service. */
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
    /** Compared fields with the org's current values. Undefined if the record was deleted. */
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
  /** The org's label of the field, if the message doesn't name it. */
  label?: string;
}

/** Whether the org rejects the request because the user's session has expired. */
export const isSessionOver = (failure: unknown) =>
  failure instanceof HttpFailure && failure.status === 401;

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
 * Replaces English messages of the org with Spanish ones. The one about long texts would also repeat the
 * whole text.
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

/** Removes the signs after a field's caption: "Nombre (*):" becomes "Nombre". */
export const plainCaption = (caption: string) => caption.replace(/ *(\(\*\))?:? *$/, '');

/** Captions of the fields that were last on screen, by API name. */
export const fieldCaptions = new Map<string, string>();

/** Adds the field to a message that doesn't name it, for messages that are not shown below the field. */
const withCaption = ({ label, message, fields: [field] = [] }: Refusal) =>
  label ? `${message} en «${fieldCaptions.get(field) ?? label}»` : message;

export const deletedElsewhereMessage = 'Ya no existe: alguien lo ha eliminado.';

/** Spanish messages for error codes, because the org's own ones are in English. */
const spanishMessages: Record<string, string> = {
  ENTITY_IS_DELETED: deletedElsewhereMessage,
  REQUEST_LIMIT_EXCEEDED:
    'Salesforce no admite hoy más operaciones de su empresa. Avise a su administrador.',
};

/** Returns the org's reasons for a rejection, one per line. Empty if it gives none. */
export function reasonOf(failure: unknown): string {
  if (failure instanceof ApexRefusal || failure instanceof ChangedElsewhere) return failure.message;
  if (isSessionOver(failure)) return '';
  return refusalsOf(failure).map(withCaption).filter(Boolean).join('\n');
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

/** Returns one sentence with the message and the org's reason or, if there is none, advice for the user. */
export const withAdvice = (text: string, failure: unknown) =>
  `${text}${reasonOf(failure) ? ': ' : ', por favor '}${adviceAfter(failure)}`;

/** Heading for the names of mandatory fields that the user has left empty. */
export const mandatoryFieldsHeading = 'Deben cumplimentarse los campos obligatorios:';

/** Returns the message after a failed request, for screens without a text of their own. */
export const failedRequestMessage = (task: string, failure?: unknown) =>
  withAdvice(`Error en la peticion para ${task}`, failure);

/** Returns the message after a failed request, for screens that don't name the task. */
export const reasonOrConnectionFailure = (failure: unknown) =>
  reasonOf(failure) ? `Ha habido un error: ${reasonOf(failure)}` : connectionFailureMessage;

export const connectionFailureMessage =
  'Ha habido un error en la conexión. Por favor, inténtelo de nuevo y, si el error persiste, contacte con su administrador';
