import type { FootButton } from '../../components/visits/visit-foot/visit-foot.component';
import { developerNames, EstadoVisita } from '../../constants/codes';
import { isVisitEditable, isVisitNoEditableByGCA } from '../../services/utils/visit-types';

const { event: visits, profile: profiles } = developerNames;

/** What a tab shows. */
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
  /** Titles, each with what is below it. */
  tabs: [title: string, part: VisitPart][];
  head?: HeadButton[];
  foot: FootButton[];
}

const close: FootButton[] = ['Anular', 'Finalizar'];
const planAndClose: FootButton[] = ['Próxima Visita', ...close];

const outletVisit: VisitKind = {
  tabs: [
    ['Actividad', 'information'],
    ['Histórico de visitas', 'visits'],
    ['Notas de la visita', 'notes'],
  ],
  head: ['Alerta Oportunidad Barril', 'Ver Cliente', 'Alertas'],
  foot: [...planAndClose, 'Cualifica tu PdV'],
};
const distributorVisit: VisitKind = {
  tabs: [
    ['Actividad', 'information'],
    ['Plan de acción', 'action-plans'],
  ],
  head: ['Alerta Oportunidad Barril', 'Ver Distribuidor', 'Alertas'],
  foot: planAndClose,
};
const otherActivity: VisitKind = { tabs: [['Actividad', 'information']], foot: planAndClose };

/** By the developer name of the record type. The next visit of a meeting with colleagues needs them too. */
const kinds: Record<string, VisitKind> = {
  [visits.Velmo_rt_visitaPdv]: outletVisit,
  [visits.Velmo_rt_visitaPromotorBH]: outletVisit,
  [visits.Velmo_rt_visitaTelematica]: outletVisit,
  [visits.Velmo_rt_visitaDistribuidor]: distributorVisit,
  [visits.Velmo_rt_reunionCierreConDistribuidor]: distributorVisit,
  [visits.Velmo_rt_reunionComercialDistribuidor]: distributorVisit,
  [visits.Velmo_rt_salidaAcompanamientoDistribuidor]: distributorVisit,
  [visits.Velmo_rt_despachoAMGCA]: {
    tabs: [
      ['Actividad', 'information'],
      ['Resultado', 'results'],
    ],
    foot: close,
  },
  [visits.Velmo_rt_salidaDeAcompanamientoAMGCA]: {
    tabs: [
      ['Actividad', 'information'],
      ['Cómos y Evidencias', 'evidence'],
      ['Valoración', 'rating'],
      ['Plan de acción', 'action-plans'],
    ],
    foot: close,
  },
  [visits.Velmo_rt_reunionDeEquipo]: {
    tabs: [
      ['Puntos del día propuestos', 'points-of-the-day'],
      ['Puntos reunión específicos', 'specific-points'],
      ['Plan operativo del mes', 'month-plan'],
    ],
    foot: close,
  },
};

/** Whatever stands there has buttons of its own. */
const tabWithoutFoot = 1;

interface VisitFacts {
  type: string;
  state: string;
  /** Of the signed-in user. */
  profile: string;
  /** The visit was opened from a list of past ones. */
  isPast: boolean;
  /** Place of the chosen tab. */
  tab: number;
}

interface VisitLayout {
  /** Titles of the tabs. A single one needs no strip. */
  tabs: string[];
  part: VisitPart;
  head: HeadButton[];
  foot: FootButton[];
}

/** What the page of a visit consists of. */
export function layoutOf({ type, state, profile, isPast, tab }: VisitFacts): VisitLayout {
  const kind = kinds[type] ?? otherActivity;
  const tabs = isPast && kind === outletVisit ? kind.tabs.slice(0, 1) : kind.tabs;
  const isOpen =
    state === EstadoVisita.PLANIFICADA &&
    !isVisitNoEditableByGCA(type, profile === profiles.GCA) &&
    !isVisitEditable(type);
  const isForProfile = (button: HeadButton) =>
    button === 'Alertas'
      ? profile === profiles.GCA
      : button !== 'Alerta Oportunidad Barril' || profile === profiles.PRO_QVR;
  return {
    tabs: tabs.map(([title]) => title),
    // Lists of past visits lead to the notes of those too that have no tab for them.
    part: tabs[tab]?.[1] ?? 'notes',
    head: (kind.head ?? []).filter(isForProfile),
    foot: isOpen && tab !== tabWithoutFoot ? kind.foot : [],
  };
}
