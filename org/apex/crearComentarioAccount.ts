import type { Row } from '../records';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';

const comments = 'Velmo_obj_comentarioCuenta__c';

/**
 * Names of a comment's fields: in requests and responses of `crearComentarioAccount` (left), and in the org
 * (right).
 */
const fields = {
  idCuenta: 'Velmo_fld_cuenta__c',
  textoComentario: 'Velmo_fld_texto__c',
  idComentario: 'Id',
  fecha: 'Velmo_fld_fecha__c',
  usuario: 'Velmo_fld_usuario__c',
};

/**
 * Adds a comment to an account, or changes the comment with the given ID. An empty text changes nothing.
 * Returns all comments on the account, newest first.
 */
export const crearComentarioAccount: ApexRoute = ({ org, query }) => {
  // Store the text of the comment as it arrives. The application encodes it before sending, and decodes it
  // when reading.
  const values = Object.fromEntries(
    Object.entries(fields).map(([name, field]) => [field, query.get(name) ?? '']),
  );
  const { Velmo_fld_cuenta__c: account, Id } = values;
  const storedComment = rowOf(org, comments, Id);
  const isValid =
    rowOf(org, 'Account', account) && (!Id || storedComment?.['Velmo_fld_cuenta__c'] === account);
  if (!isValid) return { codigoRespuesta: 'KO', listadoComentarios: [] };
  const type = org.records.typeOrThrow(comments);
  if (values['Velmo_fld_texto__c'])
    org.records.put(type, { ...storedComment, ...values, Id: Id || org.records.newId(type) });
  const listadoComentarios = rowsBy(org, comments, 'Velmo_fld_cuenta__c', account)
    .reverse()
    .sort((one, other) => dateOf(other).localeCompare(dateOf(one)))
    .map((comment) =>
      Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, comment[field]])),
    );
  return { codigoRespuesta: 'OK', listadoComentarios };
};

const dateOf = (comment: Row) => String(comment['Velmo_fld_fecha__c'] ?? '');
