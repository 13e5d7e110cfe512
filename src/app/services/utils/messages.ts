import { HttpFailure } from '../../device/native-http';

/** A service of the org has answered that it does not do what it was asked; the message says why. */
export class ApexRefusal extends Error {
  constructor(
    readonly code: string,
    message: string,
    /** All that it answered. */
    readonly answer: object,
  ) {
    super(message);
  }
}

/** Somebody else has changed or deleted the record since the tablet read it. The message tells the user. */
export class ChangedElsewhere extends Error {
  constructor(
    message: string,
    /** The fields that were compared, as the org has them; absent if the record was deleted. */
    readonly current?: object,
  ) {
    super(message);
  }
}

/** One thing that the org does not accept. */
export interface Refusal {
  message?: string;
  errorCode?: string;
  /** Those that are wrong, by their names in the org. */
  fields?: string[];
  /** The org's label of the field, if the message doesn't name it. */
  label?: string;
}

/** The org does not know the user's token any more. */
export const isSessionOver = (failure: unknown) =>
  failure instanceof HttpFailure && failure.status === 401;

/** The org has answered, and has not done what it was asked. */
export const isRefusal = (failure: unknown) =>
  failure instanceof HttpFailure && failure.status >= 400 && failure.status < 500;

/** What the org says of a refusal, if it says anything. */
export function refusalsOf(failure: unknown): Refusal[] {
  try {
    const answer: unknown = isRefusal(failure) && JSON.parse((failure as HttpFailure).error);
    return Array.isArray(answer) ? (answer as Refusal[]).map(inPlainWords) : [];
  } catch {
    return [];
  }
}

/** Replaces the org's messages that are in English. One of them repeats the whole text of the field. */
function inPlainWords(refusal: Refusal): Refusal {
  const { errorCode, message = '' } = refusal;
  if (errorCode && errorCode in plainMessages)
    return { ...refusal, message: plainMessages[errorCode] };
  const [, label, length] = /^([^:]*): .*=(\d+)\)$/s.exec(message) ?? [];
  return errorCode === 'STRING_TOO_LONG' && length
    ? { ...refusal, label, message: `Texto demasiado largo: caben ${length} caracteres` }
    : refusal;
}

/** The caption of a field without the signs around it: "Nombre" for "Nombre (*):". */
export const plainCaption = (caption: string) => caption.replace(/ *(\(\*\))?:? *$/, '');

/** Captions of the fields that were on screen last, by their names in the org. */
export const fieldCaptions = new Map<string, string>();

/** Adds the field to a message that doesn't name it, for messages that are not shown below the field. */
const withCaption = ({ label, message, fields: [field] = [] }: Refusal) =>
  label ? `${message} en «${fieldCaptions.get(field) ?? label}»` : message;

export const deletedElsewhere = 'Ya no existe: alguien lo ha eliminado.';

/** The org's own messages for these codes are in English. */
const plainMessages: Record<string, string> = {
  ENTITY_IS_DELETED: deletedElsewhere,
  REQUEST_LIMIT_EXCEEDED:
    'Salesforce no admite hoy más operaciones de su empresa. Avise a su administrador.',
};

/** Why the org has refused something, each reason on a line of its own; empty where it does not say. */
export function reasonOf(failure: unknown): string {
  if (failure instanceof ApexRefusal || failure instanceof ChangedElsewhere) return failure.message;
  if (isSessionOver(failure)) return '';
  return refusalsOf(failure).map(withCaption).filter(Boolean).join('\n');
}

/** What the user can do when a request to the org was refused or got no answer. The org's reason takes its place. */
export const adviceAfter = (failure: unknown) =>
  reasonOf(failure) ||
  (isSessionOver(failure)
    ? 'inicie sesión de nuevo: la suya ha caducado.'
    : 'compruebe su conexión o vuelva a intentarlo más tarde.');

/** What a screen says in its own words, and the org's reason below it. */
export const withReason = (text: string, failure: unknown) =>
  [text, reasonOf(failure)].filter(Boolean).join('\n');

/** The same in one sentence with what has failed. */
export const withAdvice = (text: string, failure: unknown) =>
  `${text}${reasonOf(failure) ? ': ' : ', por favor '}${adviceAfter(failure)}`;

/** Before the names of the fields that a form was left without. */
export const mandatoryFields = 'Deben cumplimentarse los campos obligatorios:';

/** What the user reads where a screen has no words of its own. */
export const failedRequest = (task: string, failure?: unknown) =>
  withAdvice(`Error en la peticion para ${task}`, failure);

/** The same on the screens that do not say what was being done. */
export const connectionFailureOn = (failure: unknown) =>
  reasonOf(failure) ? `Ha habido un error: ${reasonOf(failure)}` : connectionFailure;

export const connectionFailure =
  'Ha habido un error en la conexión. Por favor, inténtelo de nuevo y, si el error persiste, contacte con su administrador';
