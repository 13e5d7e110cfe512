import { sortRows } from '../../../../services/utils/sort-rows';

/** Code of a point of sale in another system, such as its customer code at a distributor. */
export interface Origen {
  Name?: string | null;
  KX_fld_tipo__c?: string | null;
  KX_fld_id__c?: string | null;
  KX_fld_distribuidor__r?: { KX_fld_id__c?: string | null; Name?: string | null } | null;
  KX_fld_dirCalle__c?: string | null;
  KX_fld_dirCodigoPostal__c?: string | null;
  KX_fld_dnFechaCreacion__c?: string | null;
  KX_fld_dnFechaModificacion__c?: string | null;
  KX_fld_dnFechaUltMovimiento__c?: string | null;
  KX_fld_nif__c?: string | null;
}

const porTipo = (origenes: Origen[]) =>
  sortRows(origenes, { by: 'KX_fld_tipo__c', descending: false });

/**
 * Sorts the origins by the date of their last movement, newest first. Origins without this date follow,
 * sorted by type.
 */
export function ordenarPrimeroOrigenesConMovimiento(origenes: Origen[]): Origen[] {
  const ordenados = porTipo(origenes);
  const conMovimiento = ordenados.filter((origen) => origen.KX_fld_dnFechaUltMovimiento__c);
  return [
    ...sortRows(conMovimiento, { by: 'KX_fld_dnFechaUltMovimiento__c', descending: true }),
    ...ordenados.filter((origen) => !origen.KX_fld_dnFechaUltMovimiento__c),
  ];
}

/** Lists one origin of each type first: the one with the latest movement. All other origins follow. */
export function ordenarOrigenes(origenes: Origen[]): Origen[] {
  const primeros = new Map<string, Origen>();
  const resto: Origen[] = [];
  for (const origen of ordenarPrimeroOrigenesConMovimiento(origenes)) {
    const tipo = origen.KX_fld_tipo__c ?? '';
    if (primeros.has(tipo)) resto.push(origen);
    else primeros.set(tipo, origen);
  }
  return [...porTipo([...primeros.values()]), ...resto];
}
