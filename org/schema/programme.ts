/*
 * Declares the object types for discounts, commercial policies, gifts, expenses and promotional
 * modules, together with the picklist rows that several of their fields share. The rows are plain
 * data: `object` turns them into new `Choice` objects for each field, so fields that use the same
 * rows don't share their choices. None of these picklists depends on another one, so the rows have
 * only a value and a label. Codes have a meaning only within their own field: in
 * `Lum_fld_estado__c`, '3' is "Pendiente de aprobación" for a policy but "Enviado" for an expense.
 */
import { object, type ChoiceRow } from './define';

/**
 * The values count from 1 and have no leading zero: index 0 gives '1' for "Enero" and index 11
 * gives '12' for "Diciembre". The concepts of exceptional expenses further down use the bare index
 * instead, so they run from '0' for "Aportación inicial" to '11' for "Degustación". In both lists
 * the position is the code, so inserting or moving a name changes the codes of the names after it.
 * The `ChoiceRow` return type is needed because TypeScript would otherwise infer `string[]`, which
 * doesn't fit the tuple that `object` expects.
 */
const months = [
  'Enero',
  'Febrero',
  'Marzo',
  'Abril',
  'Mayo',
  'Junio',
  'Julio',
  'Agosto',
  'Septiembre',
  'Octubre',
  'Noviembre',
  'Diciembre',
].map((name, index): ChoiceRow => [`${index + 1}`, name]);

/**
 * Shared by the unit picklists for bonus, rappel and AAEE of a commercial policy, so a change here
 * affects all three. The policy also has a separate number field for each of these units. For the
 * bonus they are `Lum_fld_bonificacionEuroLitro__c`, `Lum_fld_bonificacionPorcentaje__c` and
 * `Lum_fld_bonificacionEuroUnidad__c`. The schema doesn't link the chosen unit to one of these
 * numbers, so code that writes a policy has to keep them consistent itself. A fourth unit would
 * need new number fields as well as a row here.
 */
const units: ChoiceRow[] = [
  ['1', '€/L'],
  ['2', '%'],
  ['3', '€/Unidad'],
];

/**
 * Objects of the Lumaro programme: discounts, commercial policies, exceptional expenses, free products and
 * promotional modules.
 */
export const programme = [
  object('Lum_obj_matrizdescuento__c', 'a50', {
    texts: `Name Lum_fld_idproducto__c Lum_fld_marcamarketing__c Lum_fld_tipodeenvase__c
      Lum_fld_prioridadEstrategica__c`,
    numbers: `Lum_fld_euroLitroBronce__c Lum_fld_euroLitroOro__c Lum_fld_euroLitroPlata__c
      Lum_fld_euroUnidadBronce__c Lum_fld_euroUnidadOro__c Lum_fld_euroUnidadPlata__c
      Lum_fld_porcentajebronce__c Lum_fld_porcentajeoro__c Lum_fld_porcentajeplata__c Lum_fld_tarifa__c
      Lum_fld_sobretarifa__c Lum_fld_litros_unidad__c Lum_fld_PrecioFin__c`,
    lookups: { Lum_fld_distribuidor__c: 'Account', Lum_fld_producto__c: 'Product2' },
  }),
  object('Lum_obj_descuento__c', 'a51', {
    texts: `Name Lum_fld_Counter__c Lum_fld_Descripcion__c Lum_fld_Id2__c Lum_fld_IdSAP__c
      Lum_fld_ProductoId__c`,
    numbers: `Lum_fld_Discount__c Lum_fld_Month__c Lum_fld_Year__c Lum_fld_MaxDiscount__c
      Lum_fld_MaxDiscountLit__c Lum_fld_MaxDiscountUni__c Lum_fld_DiscountUni__c Lum_fld_DiscountLit__c`,
    flags: 'Lum_fld_PoliticaCreada__c',
    days: 'Lum_fld_FechaLiquidacion__c',
    lookups: { Lum_fld_Distribuidor__c: 'Account', Lum_fld_Pdv__c: 'Account' },
  }),
  object('Lum_obj_politicacomercial__c', 'a52', {
    texts: `Name Lum_fld_nombreAprobador__c Lum_fld_comentariosAprobador__c Lum_fld_skuSustitutivo__c
      Lum_fld_dtoMaxSegmentoPorcentaje__c Lum_fld_dtoMaxSegmentoEuroUnidad__c
      Lum_fld_dtoMaxSegmentoEuroLitro__c`,
    numbers: `Lum_fld_volumenEstimado__c Lum_fld_bonificacion__c Lum_fld_bonificacionEuroUnidad__c
      Lum_fld_bonificacionPorcentaje__c Lum_fld_bonificacionEuroLitro__c Lum_fld_rappel__c
      Lum_fld_rappelEuroUnidad__c Lum_fld_rappelPorcentaje__c Lum_fld_rappelEuroLitro__c
      Lum_fld_AAEEeurounidad__c Lum_fld_AAEEporcentaje__c Lum_fld_AAEEeurolitro__c`,
    flags: 'Lum_fld_condicionado__c',
    days: 'Lum_fld_fechaAprobacion__c',
    lookups: {
      Lum_fld_pdv__c: 'Account',
      Lum_fld_productoKX__c: 'Product2',
      Lum_fld_distribuidor__c: 'Account',
    },
    picklists: {
      Lum_fld_unidadesBonificacion__c: units,
      Lum_fld_unidadesRappel__c: units,
      Lum_fld_unidadesAAEE__c: units,
      Lum_fld_estado__c: [
        ['1', 'Aprobada'],
        ['2', 'Rechazada'],
        ['3', 'Pendiente de aprobación'],
        ['4', 'Eliminada'],
        ['5', 'En proceso'],
        ['6', 'Nueva'],
        ['7', 'Obsoleta'],
      ],
      Lum_fld_periodoRappel__c: [
        ['1', 'Mensual'],
        ['2', 'Bimensual'],
        ['3', 'Trimestral'],
        ['4', 'Semestral'],
        ['5', 'Anual'],
      ],
      Lum_fld_mesInicioRappel__c: months,
      Lum_fld_mesInicioBonificacion__c: months,
    },
  }),
  object('Lum_obj_unidadesRegaladasRappel__c', 'a53', {
    texts: 'Name Lum_fld_mesTransmision__c Lum_fld_mesLiquidacion__c',
    numbers: 'Lum_fld_tarifaUnidad__c Lum_fld_unidadesPropuestas__c Lum_fld_unidades__c',
    flags: 'Lum_fld_liquidada__c',
    lookups: {
      Lum_fld_pdv__c: 'Account',
      Lum_fld_distribuidor__c: 'Account',
      Lum_fld_producto__c: 'Product2',
    },
    picklists: {
      Lum_fld_concepto__c: [
        ['1', 'Regalo de apertura'],
        ['2', 'Rappel en producto'],
        ['3', 'Promoción de temporada'],
      ],
    },
  }),
  object('Lum_obj_gastosExcepcionales__c', 'a54', {
    texts: 'Name Lum_fld_detalle__c Lum_fld_aprobador__c Lum_fld_comentariosAprobador__c',
    numbers: 'Lum_fld_importe__c',
    days: 'Lum_fld_fechaAprobacion__c',
    lookups: { Lum_fld_pdv__c: 'Account', Lum_fld_distribuidor__c: 'Account' },
    picklists: {
      Lum_fld_estado__c: [
        ['6', 'Nuevo'],
        ['3', 'Enviado'],
        ['1', 'Validado'],
      ],
      Lum_fld_tipoGasto__c: [
        ['1', 'Aportación'],
        ['2', 'Visibilidad'],
        ['3', 'Evento'],
        ['4', 'Otros'],
      ],
      Lum_fld_concepto__c: [
        'Aportación inicial',
        'Renovación de contrato',
        'Aniversario',
        'Terraza',
        'Rótulo',
        'Mobiliario',
        'Fiesta local',
        'Formación',
        'Cartelería',
        'Vasos de marca',
        'Gasto autorizado',
        'Degustación',
      ].map((label, index): ChoiceRow => [`${index}`, label]),
    },
  }),
  object('Lum_obj_repartoGasto__c', 'a55', {
    numbers: 'Lum_fld_volumen__c Lum_fld_reparto__c',
    lookups: {
      Lum_fld_gasto__c: 'Lum_obj_gastosExcepcionales__c',
      Lum_fld_producto__c: 'Product2',
    },
  }),
  object('Lum_obj_resegmentacion__c', 'a56', {
    numbers: 'Lum_fld_volumen__c',
    flags: 'Lum_fld_enviado__c',
    lookups: { Lum_fld_pdv__c: 'Account', Lum_fld_producto__c: 'Product2' },
  }),
  object('Lum_obj_ModuloPromocional__c', 'a57', {
    texts: `Name Lum_fld_Adit1__c Lum_fld_Adit2__c Lum_fld_Adit3__c Lum_fld_Descripcion__c
      Lum_fld_DistCode__c Lum_fld_ZolkCode__c Lum_fld_IdSAP__c Lum_fld_TipoModulo__c`,
    numbers: 'Lum_fld_Amount__c Lum_fld_Porcentaje__c',
    days: 'Lum_fld_FechaInicio__c Lum_fld_FechaFin__c',
    lookups: { Lum_fld_Distribuidor__c: 'Account' },
  }),
  object('Lum_obj_ModuloSKU__c', 'a58', {
    texts: 'Name Lum_fld_ADD1__c Lum_fld_Description__c Lum_fld_SKU__c',
    numbers: 'Lum_fld_Boxes__c',
    lookups: {
      Lum_fld_ModuloPromocional__c: 'Lum_obj_ModuloPromocional__c',
      RecordTypeId: 'RecordType',
    },
  }),
];
