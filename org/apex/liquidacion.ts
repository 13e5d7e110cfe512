import type { Org } from '../org';
import type { Row, Value } from '../records';
import { accepted, managedBy, productOf, refused } from './programme';
import type { ApexRoute, ApexRequest } from './route';
import { rowOf } from './rows';

const expenses = 'Lum_obj_gastosExcepcionales__c';
const units = 'Lum_obj_unidadesRegaladasRappel__c';

/**
 * Returns the IDs of the distributors that the user manages. If the path of the request contains an ID,
 * returns only this distributor, or none if the user doesn't manage it.
 */
function distributorsOf({ org, path: [id], userId }: ApexRequest): Value[] {
  const managed = managedBy(org, userId);
  return id ? managed.filter((distributor) => distributor === id) : managed;
}
const unknownDistributor = refused('El distribuidor no existe');

/**
 * Returns the codes and names of the distributor and the point of sale to which a record belongs. Other
 * services return IDs instead of codes.
 */
const partiesOf = (org: Org, row: Row) => {
  const distributor = rowOf(org, 'Account', row['Lum_fld_distribuidor__c']);
  const outlet = rowOf(org, 'Account', row['Lum_fld_pdv__c']);
  return {
    codigoDistribuidor: distributor?.['KX_fld_disId__c'] ?? null,
    nombreDistribuidor: distributor?.['Name'] ?? null,
    codigoPdv: outlet?.['KX_fld_id__c'] ?? null,
    nombrePdv: outlet?.['Name'] ?? null,
  };
};

/**
 * Returns the sum of the exceptional expenses for each point of sale: in this year, in the same part of last
 * year, and in all of last year.
 */
export const getResumenGastos: ApexRoute = (request) => {
  const { org } = request;
  const distributors = distributorsOf(request);
  if (request.path[0] && !distributors.length) return { wpCod: unknownDistributor };

  const now = new Date();
  const yearAgo = new Date(now);
  yearAgo.setFullYear(now.getFullYear() - 1);
  const groups = new Map<string, Row[]>();
  for (const row of org.records.rows(org.records.typeOrThrow(expenses))) {
    if (!distributors.includes(row['Lum_fld_distribuidor__c'])) continue;
    const key = `${row['Lum_fld_distribuidor__c']} ${row['Lum_fld_pdv__c']}`;
    groups.set(key, [...(groups.get(key) ?? []), row]);
  }
  return {
    wpCod: accepted,
    gastoExcepcional: [...groups.values()].map((rows) => {
      const sum = (year: number, until: Date) =>
        rows
          .map((row) => ({ row, createdAt: new Date(row['CreatedDate'] as string) }))
          .filter(({ createdAt }) => createdAt.getFullYear() === year && createdAt <= until)
          .reduce((total, { row }) => total + Number(row['Lum_fld_importe__c']), 0);
      const { codigoDistribuidor: idDistribuidor, ...names } = partiesOf(org, rows[0]);
      return {
        idDistribuidor,
        ...names,
        importeAnioActual: sum(now.getFullYear(), now),
        importeAnioAnterior: sum(now.getFullYear() - 1, yearAgo),
        importeTotalAnioAnterior: sum(now.getFullYear() - 1, now),
      };
    }),
  };
};

export const getUnidadesRegaladas: ApexRoute = (request) => {
  const { org } = request;
  const distributors = distributorsOf(request);
  if (request.path[0] && !distributors.length) return { wpCod: unknownDistributor };
  const rows = org.records
    .rows(org.records.typeOrThrow(units))
    .filter(
      (row) =>
        !row['Lum_fld_liquidada__c'] && distributors.includes(row['Lum_fld_distribuidor__c']),
    );
  return {
    wpCod: accepted,
    unidadesRegaladas: rows.map((row) => {
      const { idProducto: _id, ...product } = productOf(org, row['Lum_fld_producto__c']);
      return {
        id: row['Id'],
        ...partiesOf(org, row),
        ...product,
        tarifaxUnidad: row['Lum_fld_tarifaUnidad__c'],
        unidadesRegaloOriginal: row['Lum_fld_unidadesPropuestas__c'],
        unidadesRegaloModif: row['Lum_fld_unidades__c'],
        concepto: row['Lum_fld_concepto__c'],
        mesTrasmision: row['Lum_fld_mesTransmision__c'],
        mesLiquidacion: row['Lum_fld_mesLiquidacion__c'],
      };
    }),
  };
};

interface Units {
  id: string;
  unidadesRegaloModif: number;
  concepto: string;
}

/**
 * Creates the function for a service that changes free products. The service saves how many products a point
 * of sale gets, and for which reason. It saves nothing if one of the rows is invalid.
 */
const save =
  (isSettled: boolean): ApexRoute =>
  ({ org, body }) => {
    const { unidadesRegaladas: lines = [] } = body as { unidadesRegaladas?: Units[] };
    const type = org.records.typeOrThrow(units);
    const changes = lines.map((line) => ({ line, row: org.records.find(type, line.id) }));
    const isValid = changes.every(
      ({ line, row }) =>
        row &&
        !row['Lum_fld_liquidada__c'] &&
        line.unidadesRegaloModif >= 0 &&
        line.unidadesRegaloModif <= Number(row['Lum_fld_unidadesPropuestas__c']),
    );
    if (!isValid) return { codigoRespuesta: '500' };
    for (const { line, row } of changes)
      org.records.put(type, {
        ...row,
        Lum_fld_unidades__c: line.unidadesRegaloModif,
        Lum_fld_concepto__c: line.concepto,
        Lum_fld_liquidada__c: isSettled,
      });
    return { codigoRespuesta: accepted.codigoRespuesta };
  };

export const postGuardarUnidadesRegaladas = save(false);
export const postEnviarUnidadesRegaladas = save(true);
