import { OrgError } from '../errors';
import { runQuery } from '../soql/query';
import type { ApexRoute } from './route';

/** Runs a list of queries, and returns all their records in a single response instead of page by page. */
export const verTodo: ApexRoute = ({ org, body }) => {
  try {
    const listaRegistros = (body as string[]).flatMap((soql) => {
      const { rows, record } = runQuery(org.records, soql);
      return rows.map(record);
    });
    return listaRegistros.length
      ? { codigoRespuesta: '200', mensajeRespuesta: 'OK', listaRegistros }
      : {
          codigoRespuesta: '204',
          mensajeRespuesta: 'No se han encontrado registros',
          listaRegistros,
        };
  } catch (error) {
    if (!(error instanceof OrgError || error instanceof TypeError)) throw error;
    return { codigoRespuesta: '404', mensajeRespuesta: 'Consulta incorrecta', listaRegistros: [] };
  }
};
