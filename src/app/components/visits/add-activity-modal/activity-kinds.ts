import { developerNames, type EventType } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import type { RecordType } from '../../../models/organisation';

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
}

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
const noParty: Party = { title: '', fields: [] };

const description: Text = { title: 'Descripción', field: 'Description' };
const comments: Text = { title: 'Comentarios', field: 'Velmo_fld_comentario__c' };

const activityKinds: Partial<Record<EventType, ActivityKind>> = {
  Velmo_rt_visitaPdv: { party: outlet, minutes: 40, hasObjectives: true },
  Velmo_rt_visitaTelematica: { party: outlet, minutes: 20, hasObjectives: true },
  Velmo_rt_visitaPromotorBH: {
    party: { ...outlet, caption: undefined, fields: ['Velmo_fld_cuenta__c'] },
    texts: [description],
    minutes: 40,
  },
  Velmo_rt_visitaDistribuidor: { party: distributor, minutes: 60 },
  Velmo_rt_reunionComercialDistribuidor: {
    party: distributor,
    minutes: 60,
    hasResultsByType: true,
  },
  Velmo_rt_reunionCierreConDistribuidor: {
    party: { ...distributor, caption: outlet.caption },
    minutes: 60,
  },
  Velmo_rt_salidaAcompanamientoDistribuidor: { party: distributor, minutes: 8 * 60 },
  Velmo_rt_salidaDeAcompanamientoAMGCA: { party: manager, minutes: 8 * 60 },
  Velmo_rt_despachoAMGCA: { party: manager, minutes: 60 },
  Velmo_rt_oficinaZOLK: { texts: [comments], minutes: 60 },
  Velmo_rt_visitaGenerica: {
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
    texts: [{ title: 'Titulo', field: 'Velmo_fld_descActOtros__c' }, comments],
    minutes: 60,
  },
};

/**
 * Returns the settings for a type of activity. The wizard can't plan types without settings, and shows an
 * empty list of accounts for them.
 */
export const activityKindOf = (type: RecordType | undefined): ActivityKind =>
  activityKinds[type?.DeveloperName as EventType] ?? { party: noParty, minutes: 0 };

interface PlannableTypes {
  toDistributors: EventType[];
  others: EventType[];
}

const gccTypes: PlannableTypes = {
  toDistributors: [
    'Velmo_rt_visitaDistribuidor',
    'Velmo_rt_reunionComercialDistribuidor',
    'Velmo_rt_salidaAcompanamientoDistribuidor',
  ],
  others: [
    'Velmo_rt_visitaPdv',
    'Velmo_rt_oficinaZOLK',
    'Velmo_rt_actividadGenerica',
    'Velmo_rt_visitaGenerica',
  ],
};
const gcaTypes: PlannableTypes = {
  toDistributors: [...gccTypes.toDistributors, 'Velmo_rt_reunionCierreConDistribuidor'],
  others: [...gccTypes.others, 'Velmo_rt_visitaTelematica'],
};

/** Types of activities that each profile can plan. */
const typesByProfile: Record<string, PlannableTypes> = {
  [profiles.GCA]: gcaTypes,
  [profiles.GCC]: gccTypes,
  [profiles.KAM]: gccTypes,
  [profiles.PRO_QVR]: {
    toDistributors: ['Velmo_rt_visitaDistribuidor', 'Velmo_rt_salidaAcompanamientoDistribuidor'],
    others: [
      'Velmo_rt_visitaPromotorBH',
      'Velmo_rt_oficinaZOLK',
      'Velmo_rt_actividadGenerica',
      'Velmo_rt_visitaGenerica',
    ],
  },
  [profiles.AM]: {
    toDistributors: gcaTypes.toDistributors,
    others: [
      'Velmo_rt_visitaPdv',
      'Velmo_rt_oficinaZOLK',
      'Velmo_rt_despachoAMGCA',
      'Velmo_rt_salidaDeAcompanamientoAMGCA',
      'Velmo_rt_reunionDeEquipo',
      'Velmo_rt_actividadGenerica',
    ],
  },
};

/**
 * Returns the types of activities that users with the given profile can plan, in the org's order. If an
 * account was already chosen, it is a distributor, so only activities with distributors are returned.
 */
export function plannableTypes(
  types: RecordType[],
  profile: string,
  fromAccount: boolean,
): RecordType[] {
  const { toDistributors, others } = typesByProfile[profile] ?? { toDistributors: [], others: [] };
  const allowedTypes = fromAccount ? toDistributors : [...toDistributors, ...others];
  return types.filter(({ DeveloperName }) => allowedTypes.includes(DeveloperName as EventType));
}

/** Returns the type of activity for visiting a point of sale. Promoters have a type of their own. */
export const outletVisitTypeOf = (profile: string): EventType =>
  profile === profiles.PRO_QVR ? 'Velmo_rt_visitaPromotorBH' : 'Velmo_rt_visitaPdv';
