import type { Row } from '../records';
import { accepted, distributorOf, managedBy, productOf, refused, replaceLines } from './programme';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';

const expenses = 'Lum_obj_gastosExcepcionales__c';
const lines = 'Lum_obj_repartoGasto__c';
const ownerField = 'Lum_fld_gasto__c';
const unknownExpense = refused('El gasto no existe');
const alreadySent = refused('El gasto ya se ha enviado', '500');
/**
 * Whether the exceptional expense was sent for approval. After that, the user can't change how it is divided
 * among products.
 */
const isSent = (expense: Row) => expense['Lum_fld_estado__c'] !== '6';

/**
 * Returns the exceptional expenses of an account. For a point of sale, these are the payments that it gets.
 * For a distributor, these are all payments that are assigned to the distributor.
 */
export const getGastoExcepcional: ApexRoute = ({ org, query }) => {
  const account = query.get('idAccount');
  if (!rowOf(org, 'Account', account)) return { wpCod: refused('No hay datos de la cuenta') };
  const list = org.records
    .rows(org.records.typeOrThrow(expenses))
    .filter(({ Lum_fld_pdv__c, Lum_fld_distribuidor__c }) =>
      [Lum_fld_pdv__c, Lum_fld_distribuidor__c].includes(account),
    );
  return {
    wpCod: accepted,
    gastoExcepcional: list.map((expense) => ({
      id: expense['Id'],
      ...distributorOf(org, expense['Lum_fld_distribuidor__c']),
      tipoGasto: expense['Lum_fld_tipoGasto__c'],
      concepto: expense['Lum_fld_concepto__c'],
      detalle: expense['Lum_fld_detalle__c'],
      importe: expense['Lum_fld_importe__c'],
      estado: expense['Lum_fld_estado__c'],
      nombreUsuarioAprobador: expense['Lum_fld_aprobador__c'] ?? null,
      fechaAprobacion: expense['Lum_fld_fechaAprobacion__c'] ?? null,
      comentariosAprobador: expense['Lum_fld_comentariosAprobador__c'] ?? null,
    })),
  };
};

export const postAnadirGastoExcepcional: ApexRoute = ({ org, query, body, userId }) => {
  const account = query.get('idAccount');
  const { gastoExcepcional: expense } = body as { gastoExcepcional: Record<string, string> };
  if (!rowOf(org, 'Account', account)) return refused('No hay datos de la cuenta');
  if (!rowOf(org, 'Account', expense['idDistribuidor']))
    return refused('El distribuidor no existe');
  if (!(Number(expense['importe']) > 0)) return refused('Importe no permitido');
  const fields = {
    Lum_fld_pdv__c: account,
    Lum_fld_distribuidor__c: expense['idDistribuidor'],
    Lum_fld_tipoGasto__c: expense['tipoGasto'],
    Lum_fld_concepto__c: expense['concepto'],
    Lum_fld_detalle__c: expense['detalle'],
    Lum_fld_importe__c: expense['importe'],
    Lum_fld_estado__c: expense['estado'],
  };
  org.writes.create(expenses, fields, userId);
  return accepted;
};

/** Returns the IDs and names of the distributors that the user manages. */
export const getDistribuidores: ApexRoute = ({ org, userId }) => ({
  wpCod: accepted,
  distribuidores: managedBy(org, userId).map((id) => distributorOf(org, id)),
});

export const getRepartoGastos: ApexRoute = ({ org, path: [expense] }) => {
  if (!rowOf(org, expenses, expense)) return { wpCod: unknownExpense };
  return {
    wpCod: accepted,
    repartoGastos: rowsBy(org, lines, ownerField, expense).map((line) => ({
      id: line['Id'],
      ...productOf(org, line['Lum_fld_producto__c']),
      volumenAc: line['Lum_fld_volumen__c'],
      repartoOriginal: line['Lum_fld_reparto__c'],
      repartoModif: line['Lum_fld_reparto__c'],
    })),
  };
};

interface Line {
  id: string;
  idProducto: string;
  volumenAc: number;
  repartoModif?: number;
}

/**
 * Divides an exceptional expense among the given products, in proportion to their volumes. Only returns the
 * result, and doesn't store it.
 */
export const postCalculoReparto: ApexRoute = ({ org, path: [id], body }) => {
  const expense = rowOf(org, expenses, id);
  if (!expense) return { wpCod: unknownExpense };
  if (isSent(expense)) return { wpCod: alreadySent };
  const linesWithVolume = linesOf(body).filter(({ volumenAc }) => volumenAc > 0);
  const shares = splitIntoEuros(
    expense['Lum_fld_importe__c'] as number,
    linesWithVolume.map(({ volumenAc }) => volumenAc),
  );
  return {
    wpCod: accepted,
    gastoExcepcional: linesWithVolume.map((line, index) => ({
      ...line,
      repartoOriginal: shares[index],
      repartoModif: shares[index],
    })),
  };
};

export const postGuardarGastos: ApexRoute = ({ org, path: [id], body }) => {
  const expense = rowOf(org, expenses, id);
  if (!expense) return unknownExpense;
  if (isSent(expense)) return alreadySent;
  const list = linesOf(body).map((line) => ({
    Id: line.id,
    Lum_fld_producto__c: line.idProducto,
    Lum_fld_volumen__c: line.volumenAc,
    Lum_fld_reparto__c: line.repartoModif ?? 0,
  }));
  return replaceLines(org, lines, ownerField, id, list);
};

const linesOf = (body: unknown) => (body as { gastoExcepcional: Line[] }).gastoExcepcional;

/**
 * Splits an amount into whole euros, in proportion to the weights, such as the volumes of products. First
 * rounds all shares down. The euros that remain go to the shares that lost most by the rounding.
 */
function splitIntoEuros(amount: number, weights: number[]): number[] {
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  const exact = weights.map((weight) => (amount * weight) / total);
  const shares = exact.map(Math.floor);
  let remaining = shares.reduce((rest, part) => rest - part, amount);
  const byRemainder = [...exact.keys()].sort((a, b) => (exact[b] % 1) - (exact[a] % 1));
  for (const index of byRemainder) {
    const part = Math.min(remaining, 1);
    shares[index] += part;
    remaining -= part;
  }
  return shares;
}
