import type { Org } from '../org';
import { rowsBy } from './rows';

export interface Position {
  Codigoarticulo: string;
  Cantidad: string;
}

/**
 * Returns all records of the promotional material with the given code. Each promotional sheet has its own
 * record, so there can be several.
 */
export const materialsOf = (org: Org, code: string) =>
  rowsBy(org, 'Velmo_obj_material__c', 'Velmo_fld_codigoMaterialPLV__c', code);

export const isKnownMaterial = (org: Org, code: string) => materialsOf(org, code).length > 0;

/**
 * Returns how many units of a material are in stock. Unless a test has set another number, there are ten
 * units of each known material.
 */
export function unitsOf(org: Org, code: string): number {
  const [stockRecord] = rowsBy(org, 'Frostel_stock', 'codigo', code);
  return stockRecord ? Number(stockRecord['unidades']) : isKnownMaterial(org, code) ? 10 : 0;
}

/**
 * Returns two messages: one names main materials that are out of stock, and the other secondary materials,
 * such as stickers. A message is empty if there is enough stock.
 */
export function shortages(org: Org, positions: Position[]) {
  const secondaryType = org.records
    .rows(org.records.typeOrThrow('RecordType'))
    .find(({ DeveloperName }) => DeveloperName === 'Velmo_rt_secundario')?.['Id'];
  const missingPositions = positions.filter(
    ({ Codigoarticulo: code, Cantidad }) => Number(Cantidad) > unitsOf(org, code),
  );
  const messageFor = (isSecondary: boolean) => {
    const codes = missingPositions
      .map(({ Codigoarticulo }) => Codigoarticulo)
      .filter(
        (code) =>
          materialsOf(org, code).some(({ RecordTypeId }) => RecordTypeId === secondaryType) ===
          isSecondary,
      );
    return codes.length ? `Sin stock de ${codes.join(', ')}` : '';
  };
  return { cantidadStock: messageFor(false), stockSecundario: messageFor(true) };
}
