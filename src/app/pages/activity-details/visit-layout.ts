import type { FootButton } from '../../components/visits/visit-foot/visit-foot.component';
import { developerNames, EstadoVisita } from '../../constants/codes';
import { isFromOutlook, isVisitNoEditableByGCA } from '../../services/utils/visit-types';

const { event: visitTypes, profile: profiles } = developerNames;

/** Possible contents of a tab on the page of a visit. */
export type VisitPart =
  | 'information'
  | 'visits'
  | 'notes'
  | 'action-plans'
  | 'results'
  | 'evidence'
  | 'rating'
  | 'points-of-the-day'
  | 'specific-points'
  | 'month-plan';

export type HeadButton =
  'Alerta Oportunidad Barril' | 'Ver Cliente' | 'Ver Distribuidor' | 'Alertas';

interface VisitKind {
  /** Tabs on the page of the visit, each with its title and its content. */
  tabs: [title: string, part: VisitPart][];
  head?: HeadButton[];
  foot: FootButton[];
}

const closeButtons: FootButton[] = ['Anular', 'Finalizar'];
const planAndCloseButtons: FootButton[] = ['Próxima Visita', ...closeButtons];

const outletVisit: VisitKind = {
  tabs: [
    ['Actividad', 'information'],
    ['Histórico de visitas', 'visits'],
    ['Notas de la visita', 'notes'],
  ],
  head: ['Alerta Oportunidad Barril', 'Ver Cliente', 'Alertas'],
  foot: [...planAndCloseButtons, 'Cualifica tu PdV'],
};
const distributorVisit: VisitKind = {
  tabs: [
    ['Actividad', 'information'],
    ['Plan de acción', 'action-plans'],
  ],
  head: ['Alerta Oportunidad Barril', 'Ver Distribuidor', 'Alertas'],
  foot: planAndCloseButtons,
};
const otherActivity: VisitKind = {
  tabs: [['Actividad', 'information']],
  foot: planAndCloseButtons,
};

/**
 * Tabs and buttons for each record type. Meetings with colleagues have no button to plan the next meeting,
 * because its date also depends on the colleagues.
 */
const kinds: Record<string, VisitKind> = {
  [visitTypes.Velmo_rt_visitaPdv]: outletVisit,
  [visitTypes.Velmo_rt_visitaPromotorBH]: outletVisit,
  [visitTypes.Velmo_rt_visitaTelematica]: outletVisit,
  [visitTypes.Velmo_rt_visitaDistribuidor]: distributorVisit,
  [visitTypes.Velmo_rt_reunionCierreConDistribuidor]: distributorVisit,
  [visitTypes.Velmo_rt_reunionComercialDistribuidor]: distributorVisit,
  [visitTypes.Velmo_rt_salidaAcompanamientoDistribuidor]: distributorVisit,
  [visitTypes.Velmo_rt_despachoAMGCA]: {
    tabs: [
      ['Actividad', 'information'],
      ['Resultado', 'results'],
    ],
    foot: closeButtons,
  },
  [visitTypes.Velmo_rt_salidaDeAcompanamientoAMGCA]: {
    tabs: [
      ['Actividad', 'information'],
      ['Cómos y Evidencias', 'evidence'],
      ['Valoración', 'rating'],
      ['Plan de acción', 'action-plans'],
    ],
    foot: closeButtons,
  },
  [visitTypes.Velmo_rt_reunionDeEquipo]: {
    tabs: [
      ['Puntos del día propuestos', 'points-of-the-day'],
      ['Puntos reunión específicos', 'specific-points'],
      ['Plan operativo del mes', 'month-plan'],
    ],
    foot: closeButtons,
  },
};

/** Index of the tab without buttons in the footer. The content of this tab has its own buttons. */
const tabWithoutFoot = 1;

interface VisitFacts {
  type: string;
  state: string;
  /** Profile of the signed-in user. */
  profile: string;
  /** Whether the visit was opened from a list of past visits. */
  isPast: boolean;
  /** Index of the selected tab. */
  tab: number;
}

interface VisitLayout {
  /** Titles of the tabs. A single tab needs no tab bar. */
  tabs: string[];
  part: VisitPart;
  head: HeadButton[];
  foot: FootButton[];
}

/** Returns the tabs, the content and the buttons for the page of a visit. */
export function layoutOf({ type, state, profile, isPast, tab }: VisitFacts): VisitLayout {
  const kind = kinds[type] ?? otherActivity;
  const tabs = isPast && kind === outletVisit ? kind.tabs.slice(0, 1) : kind.tabs;
  const isEditable =
    state === EstadoVisita.PLANIFICADA &&
    !isVisitNoEditableByGCA(type, profile === profiles.GCA) &&
    !isFromOutlook(type);
  const isForProfile = (button: HeadButton) =>
    button === 'Alertas'
      ? profile === profiles.GCA
      : button !== 'Alerta Oportunidad Barril' || profile === profiles.PRO_QVR;
  return {
    tabs: tabs.map(([title]) => title),
    // Lists of past visits can open the notes of any visit, even if the visit has no tab for notes.
    part: tabs[tab]?.[1] ?? 'notes',
    head: (kind.head ?? []).filter(isForProfile),
    foot: isEditable && tab !== tabWithoutFoot ? kind.foot : [],
  };
}
