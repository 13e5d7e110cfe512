import { developerNames, EstadoVisita, TipoEjecucion } from '../../../constants/codes';
import type { AccountFacts } from '../../../models/account-facts';
import type { Event } from '../../../models/event';
import { isOutletVisit } from '../../utils/visit-types';

const { event: visits, profile: profiles } = developerNames;

/** A planned visit is finished or annulled. */
export type ClosingState = typeof EstadoVisita.CERRADA | typeof EstadoVisita.NULA;

/** Whether the org wants an e-mail address of every client these days. */
export type ContactWindow = 'inside' | 'outside' | 'unknown';

/** All that the rules look at. */
export interface ClosingFacts {
  state: ClosingState;
  /** Developer name of the visit's record type. */
  type: string;
  visit: Pick<Event, 'Velmo_fld_resultadostxt__c' | 'Velmo_fld_resultados__c'>;
  /** The visit itself, or the next one. */
  isOnWeekend: boolean;
  isInStore: boolean;
  /** Codes of the visit's objectives. */
  objectives: string[];
  /** For each of the visit's results, the code of its objective. */
  results: string[];
  /** Nothing when the store does not have it. */
  account?: Pick<AccountFacts, 'desarrollo' | 'ejecucion' | 'perfil' | 'canal'>;
  /** Of the signed-in user. */
  profile: string;
  contacts: { Email: string }[];
  contactWindow: ContactWindow;
}

/** What keeps a visit as it is. */
export interface Obstacle {
  /** Both buttons of a question only close it. */
  shownAs: 'toast' | 'alert' | 'question';
  title: string;
  message: string;
  /** What the screen does once the user has read the message. He then closes the visit anew. */
  next?: 'createContact';
}

type Rule = (facts: ClosingFacts) => Obstacle | 'free' | false;
export type ClosingRules = readonly Rule[];

/** The first obstacle on the way down the rules. */
export function closingObstacle(rules: ClosingRules, facts: ClosingFacts): Obstacle | undefined {
  for (const rule of rules) {
    const answer = rule(facts);
    if (answer) return answer === 'free' ? undefined : answer;
  }
  return undefined;
}

/** Title and text of what the user is asked when nothing stands in the way. */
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

/** The rules that follow do not hold for such a visit. */
const freeIf =
  (applies: (facts: ClosingFacts) => boolean): Rule =>
  (facts) =>
    applies(facts) && 'free';

const isAnnulled = ({ state }: ClosingFacts) => state === EstadoVisita.NULA;
const hasNoObjectives = ({ objectives }: ClosingFacts) => !objectives.length;

const isOtherVisit = ({ type }: ClosingFacts) => !isOutletVisit(type);

const onWorkingDay: Rule = ({ isOnWeekend }) =>
  isOnWeekend && { shownAs: 'toast', title: '', message: 'Fecha fuera de horario comercial' };

const withVisit: Rule = ({ isInStore }) =>
  !isInStore && alert('Aviso', 'No se encuentra la visita. Vuelva a la agenda y ábrala de nuevo.');

const withAccount: Rule = ({ account }) =>
  !account &&
  alert('Aviso', 'No se ha cambiado nada porque no se encuentra la cuenta de la visita');

/** Whether the user has to know the profile and the channel of the point of sale. */
const isSegmented = ({ profile, account }: ClosingFacts) =>
  account?.ejecucion === TipoEjecucion.EC &&
  (profile === profiles.GCA || (profile === profiles.PRO_QVR && account.desarrollo));

const withProfile: Rule = (facts) =>
  isSegmented(facts) &&
  !facts.account?.perfil &&
  alert(
    'Perfil obligatorio',
    'Debe seleccionar el perfil contestando a las preguntas del barómetro',
  );

const withChannel: Rule = (facts) =>
  isSegmented(facts) &&
  !facts.account?.canal &&
  alert(
    'Canal obligatorio',
    'Debe seleccionar el canal contestando a las preguntas del segmentador',
  );

/** By the objective's code: one result is enough for all objectives that have the same. */
const withResultFor =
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

const withResult: Rule = (facts) =>
  !hasResult(facts) && {
    shownAs: 'question',
    title: 'Finalizar',
    message: 'Debe añadir un resultado antes de finalizar la actividad',
  };

/** The screens differ in what they take for granted when the org does not say whether the window is open. */
const withEmail =
  ({ unknownWindow }: { unknownWindow: Exclude<ContactWindow, 'unknown'> }): Rule =>
  ({ contacts, contactWindow }) => {
    const window = contactWindow === 'unknown' ? unknownWindow : contactWindow;
    if (window === 'outside' || contacts.some(({ Email }) => Email)) return false;
    if (contacts.length)
      return alert(
        'Aviso',
        'Por favor, para cerrar la visita es necesario completar los datos del cliente con su mail ',
      );
    return {
      ...alert(
        'Aviso',
        'Por favor, para cerrar la visita es necesario crear un contacto para este cliente (nombre, un teléfono y un mail)',
      ),
      next: 'createContact',
    };
  };

/** On the page of a visit. */
export const visitPageRules: ClosingRules = [
  onWorkingDay,
  withVisit,
  freeIf(isOtherVisit),
  freeIf(isAnnulled),
  withAccount,
  withProfile,
  withChannel,
  freeIf(hasNoObjectives),
  withResultFor('59', 'Visita al Bar'),
  withResultFor('58', 'VEDRA MAYOR'),
  withResult,
  withEmail({ unknownWindow: 'outside' }),
];

/** In the account's history. Other visits need a result here too, and so do those without objectives. */
export const pastVisitRules: ClosingRules = [
  onWorkingDay,
  withVisit,
  freeIf(isAnnulled),
  withProfile,
  withChannel,
  withResultFor('59', 'Visita al Bar'),
  withResultFor('58', 'VEDRA MAYOR'),
  withResult,
  freeIf(isOtherVisit),
  withEmail({ unknownWindow: 'inside' }),
];
