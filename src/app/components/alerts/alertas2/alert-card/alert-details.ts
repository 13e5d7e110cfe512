import type { Alerta } from '../../../../models/alert';
import type { PicklistEntry } from '../../../../models/picklist';
import { formatEuros } from '../../../../services/utils/numbers';
import { getLabelByPicklistValue } from '../../../../services/utils/picklists';

/**
 * Data for showing the details of an alert: picklists with the labels of codes, and a function that formats
 * dates.
 */
interface DetailLabels {
  guarantees: PicklistEntry[];
  matchingProblems: PicklistEntry[];
  formatDay: (day: string) => string;
}

/**
 * Line in the details of an alert. Its value is the name of a field of the alert, or a function that returns
 * the text. `kind` is "day" for a date. For a number, it is the unit, such as "€", or empty if the number has
 * no unit. Texts have no `kind`.
 */
type Line = [
  caption: string,
  value: keyof Alerta | ((alerta: Alerta, labels: DetailLabels) => string),
  kind?: 'day' | '%' | '€' | '',
];

const agreement: Line[] = [
  ['Acuerdo:', 'Velmo_fld_acuerdo__c'],
  ['Saldo:', 'Velmo_fld_saldoSegunCont__c', '€'],
  ['Fecha ult. Amortización:', 'Velmo_fld_fechaUltAmort__c', 'day'],
  [
    'Tipo de Garantía:',
    ({ Velmo_fld_tipoDeGarantia__c: type }, { guarantees }) =>
      getLabelByPicklistValue(type, guarantees),
  ],
  [
    'Problema matching:',
    ({ Velmo_fld_problemaMatching__c: problem }, { matchingProblems }) =>
      getLabelByPicklistValue(problem, matchingProblems),
  ],
];

/** Lines that an alert card shows after a tap on "Más Info". The keys are the codes of the alert types. */
const details: Partial<Record<string, Line[]>> = {
  21: agreement,
  22: agreement,
  23: [
    ['Rentabilidad que tiene:', 'Velmo_fld_rentabilidadQueTiene__c', '%'],
    ['Saldo según contrato:', 'Velmo_fld_saldoSegunCont__c', '€'],
    ['Consumo previsto:', 'Velmo_fld_consumoPrevisto__c', ''],
    ['Consumo mínimo anual:', 'Velmo_fld_consumoMinAnual__c', ''],
    ['Consumo real:', 'Velmo_fld_consumoReal__c', ''],
  ],
  24: [
    ['Fecha finalización:', 'Velmo_fld_fechaFinalizacion__c', 'day'],
    ['Saldo según contrato:', 'Velmo_fld_saldoSegunCont__c', '€'],
    ['Banco / sucursal contrato:', 'Velmo_fld_bancos__c'],
  ],
  25: [
    ['Bancos:', 'Velmo_fld_bancos__c'],
    ['Vencimiento aval:', 'Velmo_fld_vencimientoAval__c', 'day'],
    ['REA:', 'Velmo_fld_rea__c'],
    ['Importe Aval:', 'Velmo_fld_importeAval__c', '€'],
    ['Saldo según contrato:', 'Velmo_fld_saldoSegunCont__c', '€'],
  ],
  40: [
    ['Probabilidad fuga:', 'Velmo_fld_probabilidad__c', '%'],
    ['Alto riesgo:', ({ Velmo_fld_altoRiesgo__c: isHigh }) => (isHigh ? 'SI' : 'NO')],
    ['Ventas:', 'Velmo_fld_ventas__c', '%'],
    ['Surtido:', 'Velmo_fld_surtido__c', '%'],
    ['AAEE:', 'Velmo_fld_inversionAAEE__c', '%'],
    ['Inversión trade:', 'Velmo_fld_inversionTrade__c', '%'],
    ['Ser. Téc. (visitas):', 'Velmo_fld_visitaFrostel__c', '%'],
    ['Ser. Téc. (Base Instalada):', 'Velmo_fld_baseInstalada__c', '%'],
    ['Visitas Comerciales:', 'Velmo_fld_visitasComerciales__c', '%'],
  ],
  50: [
    ['Origen Frostel:', 'Velmo_fld_origenFrostel__c'],
    ['Nombre PdV:', 'Velmo_fld_nombrePdv__c'],
  ],
  81: [
    ['Gestor Comercial:', 'Velmo_fld_GestorComercial__c'],
    ['Ser. Téc. (visitas):', 'Velmo_fld_ServicioTecn_CalidProd__c'],
    ['Atención al Cliente:', 'Velmo_fld_atc__c'],
    ['Pedidos:', 'Velmo_fld_Pedidos__c'],
    ['Reparto:', 'Velmo_fld_Reparto__c'],
    ['Facturación:', 'Velmo_fld_Facturacion__c'],
    ['Soporte Negocio:', 'Velmo_fld_Soporte_negocio__c'],
    ['Comentario:', ({ Velmo_fld_comentario__c: comment }) => comment || 'Sin comentarios.'],
  ],
};

/**
 * Returns the caption and the text of each line in the details of an alert. The text is empty if the org has
 * no value.
 */
export const detailsOf = (alerta: Alerta, labels: DetailLabels): [string, string][] =>
  (details[alerta.Velmo_fld_tipo__c] ?? []).map(([caption, value, kind]) => [
    caption,
    formatValue(typeof value === 'function' ? value(alerta, labels) : alerta[value], kind, labels),
  ]);

/**
 * Formats a date or number in the details of an alert. If the org has free text such as "120 HL/año" instead
 * of a number, the text stays unchanged.
 */
function formatValue(value: unknown, kind: Line[2], { formatDay }: DetailLabels): string {
  const text = `${value}`;
  if (!text || kind === undefined) return text;
  if (kind === 'day') return /^\d{4}-\d\d-\d\d(T|$)/.test(text) ? formatDay(text) : text;
  // A text such as "1.200" is not converted, because it could mean 1200, or 1.2 with three decimals.
  const isPlainNumber = typeof value === 'number' || /^-?\d+(\.\d\d?)?$/.test(text);
  const figure = isPlainNumber ? formatEuros(text) : text;
  // Add the unit, such as "€", only after a digit, because the stored text may already end with a unit.
  return /\d$/.test(figure) ? `${figure} ${kind}`.trim() : figure;
}
