import { developerNames } from '../../../constants/codes';
import type { VisitField } from '../visit-fields/visit-field';

const { event: visits } = developerNames;

const type: VisitField = { title: 'Tipo de actividad', columns: 2, fact: 'type' };
const state: VisitField = { title: 'Estado', columns: 2, fact: 'state' };
const subject: VisitField = { title: 'Asunto', columns: 2, fact: 'subject' };
const distributor: VisitField = { title: 'Distribuidor', columns: 2, fact: 'distributor' };
const description: VisitField = {
  title: 'Descripción',
  columns: 4,
  text: 'Description',
  kind: 'lines',
};
const comment: VisitField = {
  title: 'Comentario',
  columns: 4,
  text: 'Velmo_fld_comentario__c',
  kind: 'lines',
};

interface InfoFields {
  /** Fields of the card "Información" above the day and hours. */
  head: VisitField[];
  /** Fields of the card "Información" below the day and hours. */
  rows: VisitField[];
}

const managers: VisitField[] = [
  { title: 'Responsable', columns: 2, fact: 'user' },
  { title: 'Gestor Comercial', columns: 2, fact: 'manager' },
];

/** Fields of the card "Información" for each type of activity, by the developer name of its record type. */
const kinds: Record<string, Partial<InfoFields>> = {
  [visits.Velmo_rt_visitaGenerica]: {
    rows: [
      { title: 'Código Postal', columns: 2, text: 'Velmo_fld_codigoPostal__c', kind: 'digits' },
      { title: 'Dirección', columns: 2, text: 'Velmo_fld_direccion__c' },
      { title: 'Nombre punto de venta', columns: 4, text: 'Velmo_fld_nombrePdv__c' },
      description,
    ],
  },
  [visits.Velmo_rt_actividadGenerica]: {
    head: [
      type,
      state,
      { title: 'Título', columns: 4, text: 'Velmo_fld_descActOtros__c', kind: 'lines' },
    ],
    rows: [comment],
  },
  [visits.Velmo_rt_oficinaZOLK]: { rows: [comment] },
  [visits.Velmo_rt_reunionDeEquipo]: {
    rows: [{ title: 'Participantes añadidos a la reunión', columns: 4, fact: 'participants' }],
  },
  [visits.Velmo_rt_despachoAMGCA]: { rows: managers },
  [visits.Velmo_rt_salidaDeAcompanamientoAMGCA]: { rows: managers },
  [visits.Velmo_rt_salidaAcompanamientoDistribuidor]: {
    // The field "Estado" is narrower than usual, which leaves room for the button "Elegir preventa" in the
    // same row.
    head: [type, { ...state, columns: 1 }],
    rows: [
      distributor,
      { title: 'Preventa', columns: 2, fact: 'preventa' },
      { title: 'Preventa según gestor', columns: 4, text: 'Velmo_fld_preventaSegunGestor__c' },
    ],
  },
  [visits.Velmo_rt_reunionCierreConDistribuidor]: { rows: [distributor] },
  [visits.Velmo_rt_reunionComercialDistribuidor]: { rows: [distributor] },
  [visits.Velmo_rt_visitaDistribuidor]: { rows: [distributor, description] },
  Velmo_rt_outlook: { head: [type, subject] },
};

export const infoFieldsOf = (developerName: string): InfoFields => ({
  head: [type, state],
  rows: [],
  ...kinds[developerName],
});
