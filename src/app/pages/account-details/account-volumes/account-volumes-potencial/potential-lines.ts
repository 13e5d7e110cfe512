import { isOwnProduct, type VolumenPotencial } from '../../../../models/potential-volume';
import type {
  JerarquiaMaterialesDataService,
  MaterialLevel,
  MaterialName,
} from '../../../../services/data/jerarquia-materiales-data.service';

export const competitionType = '3';
export const volumeTypes = [
  { value: '1', label: 'Paralelo' },
  { value: '2', label: 'Facturado por Distribuidor' },
  { value: competitionType, label: 'Competencia' },
];

/** Messages if creating or changing a potential volume fails. The org's reason is added to them. */
export const creationError = 'Algo ha salido mal cuando se intentaba crear el volumen potencial';
export const changeError = 'Algo ha salido mal durante la modificacion';

type Line = Pick<VolumenPotencial, 'KX_fld_tipo__c' | 'KX_fld_jm__c' | 'KX_fld_jm2__c'>;

/** Returns the name of a potential volume's type. Codes that `volumeTypes` lacks count as competition. */
export const getTipo = (tipo: string) =>
  (volumeTypes.find(({ value }) => value === tipo) ?? volumeTypes[2]).label;

/** Adds spaces around the slash of a long name, so that it can wrap in a narrow column. */
export const formatSegmento = (text: string) =>
  text === 'Internacional/Especialidades' ? 'Internacional / Especialidades' : text;

/** Returns the pack, segment, brand and pack format of a potential volume. */
export function materialsOf(
  materials: JerarquiaMaterialesDataService,
  line: VolumenPotencial,
): MaterialName[] {
  const levels: MaterialLevel[] = isOwnProduct(line) ? [0, 1, 2, 3] : [0, 2, 3, 1];
  return levels.map((level) => materials.getFieldFromJerarquiaPotenciales(line, level));
}

/**
 * Whether there is already a potential volume for the same product. Products of the brewer are the same if
 * they have the same pack format, and products of competitors if they have the same brand and pack format.
 */
export function existCategory(line: Line, lines: Line[]): boolean {
  return lines.some(
    ({ KX_fld_jm__c, KX_fld_jm2__c }) =>
      KX_fld_jm__c === line.KX_fld_jm__c &&
      (isOwnProduct(line) || KX_fld_jm2__c === line.KX_fld_jm2__c),
  );
}

/** Returns the total litres a year for products of the brewer and of competitors. */
export function getTotalCompetencia(
  lines: Pick<VolumenPotencial, 'KX_fld_tipo__c' | 'KX_fld_volumen__c'>[],
): { propios: number; competencia: number } {
  const totals = { propios: 0, competencia: 0 };
  for (const line of lines)
    totals[isOwnProduct(line) ? 'propios' : 'competencia'] += Number(line.KX_fld_volumen__c);
  return totals;
}
