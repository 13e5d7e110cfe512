import type { Event } from '../models/event';
import { developerNames, type EventType } from './codes';

const { account: accounts, profile: profiles } = developerNames;

type TextField = keyof {
  [Field in keyof Event as Event[Field] extends string ? Field : never]: unknown;
};

/** Settings for choosing the account or sales manager that an activity is about. */
interface Party {
  /** Accounts or users from which the user chooses: accounts of one type, or the user's sales managers. */
  list?: typeof accounts.Pdv | typeof accounts.Distribuidor | 'User';
  /** Translation key for the title of the list of accounts or sales managers. */
  title: string;
  /**
   * Label of the chosen account or sales manager in the next step of the wizard. Without a label, that step
   * doesn't show the choice.
   */
  caption?: string;
  /** Fields of the activity that store the ID of the chosen account or sales manager. */
  fields: TextField[];
}

/** Text field that the user can fill in when they plan an activity. */
interface Text {
  title: string;
  field: TextField;
  /**
   * Width of a single-line field, as a number of columns in a grid of three columns. Fields without a width
   * have several lines.
   */
  columns?: 1 | 2 | 3;
}

interface ActivityKind {
  /** Profiles whose users can plan this type of activity. At present, KAM and AM users can't sign in. */
  plannedBy: string[];
  party?: Party;
  texts?: Text[];
  /** Default duration of the activity. */
  minutes: number;
  /** Whether the user can choose objectives before the visit is created. */
  hasObjectives?: boolean;
  /**
   * Whether the type of the activity is also stored in two other fields of the visit. These fields determine
   * which objectives and results the user can choose.
   */
  hasResultsByType?: boolean;
  /** Whether an area manager leads the activity. Sales managers can't edit it then. */
  isLedByAM?: boolean;
}

const { GCA, GCC, KAM, PRO_QVR, AM } = profiles;
const salesManagers = [GCA, GCC, KAM];
const everyone = [...salesManagers, PRO_QVR, AM];

const outlet: Party = {
  list: accounts.Pdv,
  title: 'addActivity.selectAccount.titlePdv',
  caption: 'Punto de venta',
  fields: ['Velmo_fld_cuenta__c', 'Velmo_fld_distribuidor__c'],
};
const distributor: Party = {
  ...outlet,
  list: accounts.Distribuidor,
  title: 'addActivity.selectAccount.titleDis',
  caption: 'Distribuidor',
};
const manager: Party = {
  list: 'User',
  title: 'addActivity.selectAccount.titleGc',
  caption: 'Gestor comercial',
  fields: ['Velmo_fld_gestorComercial__c'],
};

const description: Text = { title: 'Descripción', field: 'Description' };
const comments: Text = { title: 'Comentarios', field: 'Velmo_fld_comentario__c' };

/** Setting for types that the wizard can't plan: it ends with an empty list of accounts. */
const noParty: Party = { title: '', fields: [] };

const activityKinds: Record<EventType, ActivityKind> = {
  Velmo_rt_visitaPdv: {
    plannedBy: [...salesManagers, AM],
    party: outlet,
    minutes: 40,
    hasObjectives: true,
  },
  Velmo_rt_visitaTelematica: {
    plannedBy: [GCA],
    party: outlet,
    minutes: 20,
    hasObjectives: true,
  },
  Velmo_rt_visitaPromotorBH: {
    plannedBy: [PRO_QVR],
    party: { ...outlet, caption: undefined, fields: ['Velmo_fld_cuenta__c'] },
    texts: [description],
    minutes: 40,
  },
  Velmo_rt_visitaDistribuidor: { plannedBy: everyone, party: distributor, minutes: 60 },
  Velmo_rt_reunionComercialDistribuidor: {
    plannedBy: [...salesManagers, AM],
    party: distributor,
    minutes: 60,
    hasResultsByType: true,
  },
  Velmo_rt_reunionCierreConDistribuidor: {
    plannedBy: [GCA, AM],
    party: { ...distributor, caption: outlet.caption },
    minutes: 60,
  },
  Velmo_rt_salidaAcompanamientoDistribuidor: {
    plannedBy: everyone,
    party: distributor,
    minutes: 8 * 60,
  },
  Velmo_rt_salidaDeAcompanamientoAMGCA: {
    plannedBy: [AM],
    party: manager,
    minutes: 8 * 60,
    isLedByAM: true,
  },
  Velmo_rt_despachoAMGCA: { plannedBy: [AM], party: manager, minutes: 60, isLedByAM: true },
  Velmo_rt_reunionDeEquipo: { plannedBy: [AM], party: noParty, minutes: 0, isLedByAM: true },
  Velmo_rt_oficinaZOLK: { plannedBy: everyone, texts: [comments], minutes: 60 },
  Velmo_rt_visitaGenerica: {
    plannedBy: [...salesManagers, PRO_QVR],
    texts: [
      { title: 'Nombre PdV', field: 'Velmo_fld_nombrePdv__c', columns: 3 },
      { title: 'Dirección', field: 'Velmo_fld_direccion__c', columns: 2 },
      { title: 'Código postal', field: 'Velmo_fld_codigoPostal__c', columns: 1 },
      description,
    ],
    minutes: 40,
    hasResultsByType: true,
  },
  Velmo_rt_actividadGenerica: {
    plannedBy: everyone,
    texts: [{ title: 'Titulo', field: 'Velmo_fld_descActOtros__c' }, comments],
    minutes: 60,
  },
};

/** Returns the settings for a type of activity, such as "Velmo_rt_visitaPdv". */
export const activityKindOf = (type: string | null | undefined): ActivityKind =>
  activityKinds[type as EventType] ?? { plannedBy: [], party: noParty, minutes: 0 };
