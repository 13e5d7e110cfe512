import type { Org } from '../org';
import type { Row } from '../records';
import { litresOfLine, closedMonthCount } from './product-sales';
import { accepted, distributorOf, productOf, programmeDistributors, refused } from './programme';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';
import { closedMonth, pricePerLitre } from './sales';

const policies = 'Lum_obj_politicacomercial__c';
const deletedState = '4';
const unknownOutlet = refused('El punto de venta no existe');

/** Returns the lines of a point of sale's commercial policy, and its distributors in the Lumaro programme. */
export const getPoliticaComercial: ApexRoute = ({ org, path: [outlet] }) => {
  if (!rowOf(org, 'Account', outlet)) return { wpCod: unknownOutlet };
  return {
    wpCod: accepted,
    mes: closedMonth().getMonth(),
    distribuidores: programmeDistributors(org, outlet),
    politicasComerciales: rowsBy(org, policies, 'Lum_fld_pdv__c', outlet)
      .filter((row) => row['Lum_fld_estado__c'] !== deletedState)
      .map((row) => lineOf(org, row)),
  };
};

/**
 * Returns the figures of a policy line that the org calculates itself, such as the litres sold this year. The
 * application can't change them.
 */
function figuresOf(org: Org, row: Row) {
  const discount = ['bonificacion', 'rappel', 'AAEE'].reduce(
    (sum, name) => sum + Number(row[`Lum_fld_${name}Porcentaje__c`] ?? 0),
    0,
  );
  const net = (litres: number) => Math.round(litres * pricePerLitre * (1 - discount / 100));
  return {
    volumenYtd: litresOfLine(org, row, 0, closedMonthCount()),
    ventaNetaEstimada: net(Number(row['Lum_fld_volumenEstimado__c'])),
    ventaNetaAA: net(litresOfLine(org, row, closedMonthCount(), 12)),
  };
}

interface Body {
  comentario: string;
  /** Whether the request only saves the policy lines ("0"), or also asks for their approval ("1"). */
  tipo: '0' | '1';
  politicasComerciales: Row[];
}

/**
 * States of policy lines that the service accepts, by the `tipo` of the request. The application sends a new
 * line with state 6 (new) if the line is only saved, and with state 3 (pending) if its approval is requested.
 */
const acceptedStates: Record<Body['tipo'], string[]> = {
  0: ['2', '3', deletedState, '6'],
  1: ['2', '3', deletedState],
};

/** Saves policy lines of a point of sale. If one of them is invalid, saves none. */
export const postPoliticaComercial: ApexRoute = ({ org, path: [outlet], body, userId }) => {
  const { comentario, tipo, politicasComerciales: lines } = body as Body;
  if (!rowOf(org, 'Account', outlet)) return unknownOutlet;
  if (tipo === '1' && !comentario) return refused('Falta el comentario');
  const storedIds = rowsBy(org, policies, 'Lum_fld_pdv__c', outlet).map(({ Id }) => Id);
  for (const { Id, estado, idProducto, idDistribuidor } of lines) {
    if (Id && !storedIds.includes(Id)) return refused('La política no existe');
    if (!acceptedStates[tipo].includes(estado as string))
      return refused('La política no se puede cambiar');
    if (!rowOf(org, 'Product2', idProducto)) return refused('El producto no existe');
    if (!idDistribuidor) return refused('Falta el distribuidor', '500');
    if (!rowOf(org, 'Account', idDistribuidor)) return refused('El distribuidor no existe');
  }

  const { writes } = org;
  for (const line of lines) {
    const row = {
      Lum_fld_pdv__c: outlet,
      Lum_fld_productoKX__c: line['idProducto'],
      Lum_fld_distribuidor__c: line['idDistribuidor'],
      ...Object.fromEntries(members(org).map(([member, field]) => [field, line[member]])),
    };
    if (line['Id']) writes.update(policies, line['Id'] as string, row, userId);
    else writes.create(policies, row, userId);
  }
  return accepted;
};

const lineOf = (org: Org, row: Row) => ({
  Id: row['Id'],
  ...productOf(org, row['Lum_fld_productoKX__c']),
  ...distributorOf(org, row['Lum_fld_distribuidor__c']),
  ...Object.fromEntries(members(org).map(([member, field]) => [member, row[field] ?? null])),
  ...figuresOf(org, row),
});

/**
 * Returns pairs of names for the values of a policy line: the name in requests and responses, and the name of
 * the org's field, such as `estado` and `Lum_fld_estado__c`. Excludes lookup fields.
 */
const members = ({ records }: Org) =>
  [...records.typeOrThrow(policies).fields.values()]
    .filter(({ name, kind }) => name.startsWith('Lum_fld_') && kind !== 'lookup')
    .map(({ name }) => [name.slice('Lum_fld_'.length, -'__c'.length), name]);
