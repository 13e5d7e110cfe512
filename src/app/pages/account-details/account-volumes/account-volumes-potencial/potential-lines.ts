import { isOwn, type VolumenPotencial } from '../../../../models/potential-volume';
import type {
  JerarquiaMaterialesDataService,
  MaterialLevel,
  MaterialName,
} from '../../../../services/data/jerarquia-materiales-data.service';

export const competition = '3';
export const volumeTypes = [
  { value: '1', label: 'Paralelo' },
  { value: '2', label: 'Facturado por Distribuidor' },
  { value: competition, label: 'Competencia' },
];

/** What the user reads where the org has not taken a line; its reason stands below. */
export const notCreated = 'Algo ha salido mal cuando se intentaba crear el volumen potencial';
export const notChanged = 'Algo ha salido mal durante la modificacion';

type Line = Pick<VolumenPotencial, 'KX_fld_tipo__c' | 'KX_fld_jm__c' | 'KX_fld_jm2__c'>;

/** Whatever the org may have besides counts as competition. */
export const getTipo = (tipo: string) =>
  (volumeTypes.find(({ value }) => value === tipo) ?? volumeTypes[2]).label;

/** Lets a long name break in a narrow column. */
export const formatSegmento = (text: string) =>
  text === 'Internacional/Especialidades' ? 'Internacional / Especialidades' : text;

/** The pack, segment, brand and format of a line. */
export function materialsOf(
  materials: JerarquiaMaterialesDataService,
  line: VolumenPotencial,
): MaterialName[] {
  const levels: MaterialLevel[] = isOwn(line) ? [0, 1, 2, 3] : [0, 2, 3, 1];
  return levels.map((level) => materials.getFieldFromJerarquiaPotenciales(line, level));
}

/** A format has one own line, of whichever type; a competitor has one for each brand and format. */
export function existCategory(line: Line, lines: Line[]): boolean {
  return lines.some(
    ({ KX_fld_jm__c, KX_fld_jm2__c }) =>
      KX_fld_jm__c === line.KX_fld_jm__c && (isOwn(line) || KX_fld_jm2__c === line.KX_fld_jm2__c),
  );
}

/** In litres a year. */
export function getTotalCompetencia(
  lines: Pick<VolumenPotencial, 'KX_fld_tipo__c' | 'KX_fld_volumen__c'>[],
): { propios: number; competencia: number } {
  const totals = { propios: 0, competencia: 0 };
  for (const line of lines)
    totals[isOwn(line) ? 'propios' : 'competencia'] += Number(line.KX_fld_volumen__c);
  return totals;
}
