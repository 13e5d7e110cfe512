import { developerNames, type EventType } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import type { RecordType } from '../../../models/organisation';

const { account: accounts, profile: profiles } = developerNames;

type TextField = keyof {
  [Field in keyof Event as Event[Field] extends string ? Field : never]: unknown;
};

/** Whom an activity concerns. */
interface Party {
  /** What there is to choose from: accounts of a type, or the user's sales managers. */
  list?: typeof accounts.Pdv | typeof accounts.Distribuidor | 'User';
  /** Heading of that list. */
  title: string;
  /** Stands over the choice in the activity's form; without it the form does not show the choice. */
  caption?: string;
  /** Where the visit holds the choice. */
  fields: TextField[];
}

/** A text that the user may write. */
interface Text {
  title: string;
  field: TextField;
  /** Of three: how wide a text of one line is. The others have several lines. */
  columns?: 1 | 2 | 3;
}

interface ActivityKind {
  party?: Party;
  texts?: Text[];
  /** How long it takes, until the user says otherwise. */
  minutes: number;
  /** Objectives can be given to the visit before it is created. */
  hasObjectives?: boolean;
  /** The visit's type decides which objectives and results its own fields take. */
  hasTypedResults?: boolean;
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
const nobody: Party = { title: '', fields: [] };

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
    hasTypedResults: true,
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
    hasTypedResults: true,
  },
  Velmo_rt_actividadGenerica: {
    texts: [{ title: 'Titulo', field: 'Velmo_fld_descActOtros__c' }, comments],
    minutes: 60,
  },
};

/** Kinds without an entry cannot be planned here, and find nobody whom they might concern. */
export const activityKindOf = (type: RecordType | undefined): ActivityKind =>
  activityKinds[type?.DeveloperName as EventType] ?? { party: nobody, minutes: 0 };

interface Offer {
  toDistributors: EventType[];
  others: EventType[];
}

const gccOffer: Offer = {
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
const gcaOffer: Offer = {
  toDistributors: [...gccOffer.toDistributors, 'Velmo_rt_reunionCierreConDistribuidor'],
  others: [...gccOffer.others, 'Velmo_rt_visitaTelematica'],
};

/** The kinds that each profile may plan. */
const offers: Record<string, Offer> = {
  [profiles.GCA]: gcaOffer,
  [profiles.GCC]: gccOffer,
  [profiles.KAM]: gccOffer,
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
    toDistributors: gcaOffer.toDistributors,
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

/** In the org's order. For an account that is chosen already there are the visits to distributors. */
export function offeredTypes(
  types: RecordType[],
  profile: string,
  fromAccount: boolean,
): RecordType[] {
  const { toDistributors, others } = offers[profile] ?? { toDistributors: [], others: [] };
  const offered = fromAccount ? toDistributors : [...toDistributors, ...others];
  return types.filter(({ DeveloperName }) => offered.includes(DeveloperName as EventType));
}

/** The visit that a profile pays to a point of sale. */
export const outletVisitOf = (profile: string): EventType =>
  profile === profiles.PRO_QVR ? 'Velmo_rt_visitaPromotorBH' : 'Velmo_rt_visitaPdv';
