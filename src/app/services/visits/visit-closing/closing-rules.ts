import { developerNames, EstadoVisita, TipoEjecucion } from '../../../constants/codes';
import type { AccountFacts } from '../../../models/account-facts';
import type { Event } from '../../../models/event';
import { isOutletVisit } from '../../utils/visit-types';

const { event: visits, profile: profiles } = developerNames;

/** State of a closed visit: finished or annulled. */
export type ClosingState = typeof EstadoVisita.CERRADA | typeof EstadoVisita.NULA;

/**
 * Whether today is in the period in which a visit can only be closed if its account has a contact with an
 * email address.
 */
export type ContactWindow = 'inside' | 'outside' | 'unknown';

/** Data that decide whether a visit can be closed. */
export interface ClosingFacts {
  state: ClosingState;
  /** Type of the visit, such as "Velmo_rt_visitaPdv" for a visit to a point of sale. */
  type: string;
  visit: Event;
  /** Whether the visit itself or the planned next visit is on a weekend. */
  isOnWeekend: boolean;
  isInStore: boolean;
  /** Codes of the visit's objectives, such as "59" for "Visita al Bar". */
  objectives: string[];
  /** For each result of the visit, the code of its objective. */
  results: string[];
  /** Account of the visit. Undefined if the in-memory store doesn't contain it. */
  account?: Pick<AccountFacts, 'desarrollo' | 'ejecucion' | 'perfil' | 'canal'>;
  /** Profile of the signed-in user, such as "GCA". */
  profile: string;
  contacts: { Email: string }[];
  contactWindow: ContactWindow;
}

/** Reason why a visit can't be closed, and how the screen shows it. */
export interface Obstacle {
  /** Kind of message. Both buttons of a "question" only close the message. */
  shownAs: 'toast' | 'alert' | 'question';
  title: string;
  message: string;
  /**
   * Form that opens after the user has read the message. After saving it, the user has to close the visit
   * again.
   */
  next?: 'createContact';
  /** Whether the reason is missing data of the account, which a colleague may have added since the sign-in. */
  isAccountIncomplete?: boolean;
}

type Rule = (facts: ClosingFacts) => Obstacle | 'free' | false;
export type ClosingRules = readonly Rule[];

/**
 * Returns the first reason why the visit can't be closed, or undefined if it can. If a rule returns "free",
 * the remaining rules don't apply.
 */
export function closingObstacle(rules: ClosingRules, facts: ClosingFacts): Obstacle | undefined {
  for (const rule of rules) {
    const result = rule(facts);
    if (result) return result === 'free' ? undefined : result;
  }
  return undefined;
}

/** Returns the title and text of the question that the user has to confirm before the visit is closed. */
export function closingQuestion(type: string, state: ClosingState): [string, string] {
  if (state === EstadoVisita.NULA) return ['Anular', '¿Seguro que quieres anular la actividad?'];
  return [
    'Finalizar',
    isOutletVisit(type)
      ? 'Asegúrate de verificar que has registrado los elementos de visibilidad. ¿Esta seguro de que desea finalizar la visita?'
      : '¿Seguro que quieres finalizar la actividad?',
  ];
}

const alert = (title: string, message: string): Obstacle => ({ shownAs: 'alert', title, message });
const incompleteAccount = (title: string, message: string): Obstacle => ({
  ...alert(title, message),
  isAccountIncomplete: true,
});

/**
 * Returns a rule that skips all remaining rules if the condition applies, for example if the visit is
 * annulled.
 */
const skipRestIf =
  (applies: (facts: ClosingFacts) => boolean): Rule =>
  (facts) =>
    applies(facts) && 'free';

const isAnnulled = ({ state }: ClosingFacts) => state === EstadoVisita.NULA;
const hasNoObjectives = ({ objectives }: ClosingFacts) => !objectives.length;

const isNotOutletVisit = ({ type }: ClosingFacts) => !isOutletVisit(type);

const requireWorkingDay: Rule = ({ isOnWeekend }) =>
  isOnWeekend && { shownAs: 'toast', title: '', message: 'Fecha fuera de horario comercial' };

const requireVisit: Rule = ({ isInStore }) =>
  !isInStore && alert('Aviso', 'No se encuentra la visita. Vuelva a la agenda y ábrala de nuevo.');

const requireAccount: Rule = ({ account }) =>
  !account &&
  alert(
    'Aviso',
    'No se ha cambiado nada porque no se encuentra la cuenta de la visita. Cierre la sesión y vuelva a entrar.',
  );

/**
 * Whether the segmentation of the point of sale has to contain a profile and a channel before the visit can
 * be closed.
 */
const isSegmentationRequired = ({ profile, account }: ClosingFacts) =>
  account?.ejecucion === TipoEjecucion.EC &&
  (profile === profiles.GCA || (profile === profiles.PRO_QVR && account.desarrollo));

const requireProfile: Rule = (facts) =>
  isSegmentationRequired(facts) &&
  !facts.account?.perfil &&
  incompleteAccount(
    'Perfil obligatorio',
    'Debe seleccionar el perfil contestando a las preguntas del barómetro',
  );

const requireChannel: Rule = (facts) =>
  isSegmentationRequired(facts) &&
  !facts.account?.canal &&
  incompleteAccount(
    'Canal obligatorio',
    'Debe seleccionar el canal contestando a las preguntas del segmentador',
  );

/**
 * Returns a rule that requires a result for the objectives with this code. One result is enough for all of
 * them.
 */
const requireResultFor =
  (code: string, objective: string): Rule =>
  ({ objectives, results }) =>
    objectives.includes(code) &&
    !results.includes(code) &&
    alert(
      'Resultado obligatorio',
      `Debes seleccionar un resultado para el objetivo '${objective}'`,
    );

function hasResult({ type, visit, results }: ClosingFacts): boolean {
  switch (type) {
    case visits.Velmo_rt_oficinaZOLK:
      return !!visit.Velmo_fld_resultadostxt__c;
    case visits.Velmo_rt_reunionComercialDistribuidor:
      return !!visit.Velmo_fld_resultados__c;
    case visits.Velmo_rt_salidaDeAcompanamientoAMGCA:
      return !!results.length;
    default:
      return !!results.length || !isOutletVisit(type);
  }
}

const requireResult: Rule = (facts) =>
  !hasResult(facts) && {
    shownAs: 'question',
    title: 'Finalizar',
    message: 'Debe añadir un resultado antes de finalizar la actividad',
  };

/**
 * Returns a rule that requires a contact with an email address if the org requires one today. If it is
 * unknown whether the org does, `defaultWindow` decides: "inside" requires an address, "outside" doesn't.
 */
const requireEmail =
  ({ defaultWindow }: { defaultWindow: Exclude<ContactWindow, 'unknown'> }): Rule =>
  ({ contacts, contactWindow }) => {
    const window = contactWindow === 'unknown' ? defaultWindow : contactWindow;
    if (window === 'outside' || contacts.some(({ Email }) => Email)) return false;
    if (contacts.length)
      return incompleteAccount(
        'Aviso',
        'Por favor, para cerrar la visita es necesario completar los datos del cliente con su mail ',
      );
    return {
      ...incompleteAccount(
        'Aviso',
        'Por favor, para cerrar la visita es necesario crear un contacto para este cliente (nombre, un teléfono y un mail)',
      ),
      next: 'createContact',
    };
  };

/** Rules for closing a visit on its own page, in the order in which they are checked. */
export const visitPageRules: ClosingRules = [
  requireWorkingDay,
  requireVisit,
  skipRestIf(isNotOutletVisit),
  skipRestIf(isAnnulled),
  requireAccount,
  requireProfile,
  requireChannel,
  skipRestIf(hasNoObjectives),
  requireResultFor('59', 'Visita al Bar'),
  requireResultFor('58', 'VEDRA MAYOR'),
  requireResult,
  requireEmail({ defaultWindow: 'outside' }),
];

/**
 * Rules for closing a visit on the page that opens from the account's history. Unlike on the visit's own
 * page, visits without objectives need a result too, and so do activities such as office work.
 */
export const pastVisitRules: ClosingRules = [
  requireWorkingDay,
  requireVisit,
  skipRestIf(isAnnulled),
  requireProfile,
  requireChannel,
  requireResultFor('59', 'Visita al Bar'),
  requireResultFor('58', 'VEDRA MAYOR'),
  requireResult,
  skipRestIf(isNotOutletVisit),
  requireEmail({ defaultWindow: 'inside' }),
];
