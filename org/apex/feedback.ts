import type { ApexRoute } from './route';
import { putLines, rowOf, rowsBy } from './rows';

const forms = 'Velmo_obj_complementarioVisitas__c';

const scores = [
  'prepararRuta',
  'objetivosRuta',
  'revisarPlanes',
  'vinculoCliente',
  'asesorCliente',
  'conocimientoMarcas',
  'marcasPrioritariasZona',
  'politicaBarril',
  'surtidoDisponible',
  'herramientasDigitales',
];
const names = [
  ...scores.flatMap((score) => [score, `${score}Ev`]),
  'puntosFuertes',
  'puntosTrabajar',
  'recomendaciones',
];

/**
 * Returns the org's field for a part of the feedback, such as `puntosFuertes`. The field for `revisarPlanes`
 * has a longer name, because `Velmo_fld_revisarPlanes__c` belongs to the checklists of distributor meetings.
 */
const fieldOf = (name: string) =>
  `Velmo_fld_${name === 'revisarPlanes' ? 'revisarPlanesCurso' : name}__c`;

/**
 * Returns the name that a part of the feedback has in requests to `postFeedback`. Some parts have a different
 * name in the responses of `getDistribuidora`.
 */
const requestNameOf = (name: string) =>
  name
    .replace('asesorCliente', 'asesorClientes')
    .replace('surtidoDisponible', 'asegurarSurtidoDisponible')
    .replace('herramientasDigitales', 'usoHerramientasDigitales');

/**
 * Returns the feedback that a sales manager gave a distributor's representative after a day together. The
 * response is encoded as JSON twice.
 */
export const getDistribuidora: ApexRoute = ({ org, query }) => {
  const visit = query.get('visita');
  if (!rowOf(org, 'Event', visit)) {
    const respuesta = { codigoRespuesta: '404', mensajeRespuesta: 'Visita no encontrada' };
    return JSON.stringify({ respuesta });
  }
  const [form] = rowsBy(org, forms, 'Name', visit);
  return JSON.stringify({
    respuesta: { codigoRespuesta: '200', mensajeRespuesta: '' },
    guardadoCheckOk: !!form,
    complementVisita: form
      ? Object.fromEntries(names.map((name) => [name, form[fieldOf(name)] ?? null]))
      : null,
  });
};

/**
 * Saves the feedback about the representative whom the user has accompanied on a visit. Replaces earlier
 * feedback for the same visit.
 */
export const postFeedback: ApexRoute = ({ org, body }) => {
  const feedback = body as Record<string, string>;
  if (!rowOf(org, 'Event', feedback['idVisita']))
    return { codigoRespuesta: '404', mensajeRespuesta: 'No se ha podido guardar' };
  const form = {
    Velmo_fld_gestorComercial__c: feedback['gestorComercial'],
    Velmo_fld_distribuidor__c: feedback['distribuidor'],
    Velmo_fld_comercialDistribuidor__c: feedback['comercialDistrib'],
    Velmo_fld_fecha__c: feedback['fecha'],
    Velmo_fld_comercialDistribuidorTexto__c: feedback['comercialDistribuidorTexto'],
    ...Object.fromEntries(names.map((name) => [fieldOf(name), feedback[requestNameOf(name)]])),
  };
  putLines(org, forms, 'Name', feedback['idVisita'], [form]);
  return { codigoRespuesta: '200', mensajeRespuesta: 'OK' };
};
