import { fronts, profiles } from './accounts';
import { object, type ChoiceRow } from './define';

export const packs = ['Barril', 'Botella Hosteleria', 'Latas', 'Otras Botellas'];
export const brands = ['Korvane Clásica', 'Korvane Tostada', 'Lumbre', 'Vedra Mayor', 'Vedra Sin'];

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
].map((name, at): ChoiceRow => [`${at + 1}`, name]);

const units: ChoiceRow[] = [
  ['1', '€/L'],
  ['2', '%'],
  ['3', '€/Unidad'],
];

const named = (names: readonly string[]) => names.map((name): ChoiceRow => [name, name]);

export const trade = [
  object('KX_obj_jerarquiaMateriales__c', 'a40', {
    texts: 'Name KX_fld_codigoCRM__c KX_fld_codigoDw__c KX_fld_nombre__c KX_fld_padreNombre__c',
    numbers: 'KX_fld_nivel__c',
    lookups: { KX_fld_padre__c: 'KX_obj_jerarquiaMateriales__c', RecordTypeId: 'RecordType' },
  }),
  object('Product2', '01t', {
    texts: `Name KX_fld_jmEnvase__c KX_fld_jmCapacidad__c KX_fld_materialCod__c KX_fld_materialCodNum__c
      KX_fld_jmMaterial__c KX_fld_jmMarcaHoreca__c KX_fld_jmDescMarcaNombre__c KX_fld_jmMarcaMarketing__c`,
    lookups: { KX_fld_jmDescripcionMarca__c: 'KX_obj_jerarquiaMateriales__c' },
  }),
  object('Velmo_obj_fichaPromocional__c', 'a41', {
    texts: `Name Velmo_fld_canalHoreca__c Velmo_fld_DT__c Velmo_fld_empresaResponsable__c
      Velmo_fld_estado__c Velmo_fld_frente__c Velmo_fld_instruccionesUbicacion__c Velmo_fld_marca__c
      Velmo_fld_mecanicaObservaciones__c Velmo_fld_objetivo__c Velmo_fld_tipoEnvase__c
      Velmo_fld_medalla__c`,
    numbers: `Velmo_fld_costeUnitario__c Velmo_fld_cupoGastado__c Velmo_fld_numeroBajadasDT__c
      Velmo_fld_totalCupo__c Velmo_fld_totalCupoAsignado__c Velmo_fld_totalCupoNoAsignado__c
      Velmo_fld_maximoPorPDV__c Velmo_fld_maximoUnidSecundario__c`,
    flags: 'Velmo_fld_requiereImplementacion__c Velmo_fld_implementacionCondicionada__c',
    days: 'Velmo_fld_desde__c Velmo_fld_hasta__c',
    picklists: {
      Velmo_fld_perfilHostelero__c: profiles.map((name, at): ChoiceRow => [`P${at + 1}`, name]),
      Velmo_fld_tipologia__c: [
        ['1', 'Terraza'],
        ['2', 'Barra'],
        ['3', 'Evento'],
      ],
    },
  }),
  object('Velmo_obj_detalleCupo__c', 'a42', {
    texts: `Name Velmo_fld_DT__c Velmo_fld_detalleCupoDT__c Velmo_fld_identificadorCupos__c
      Velmo_fld_usuarioCuenta__c`,
    numbers: `Velmo_fld_cupoAsignado__c Velmo_fld_cupoDisponible__c Velmo_fld_cupoGastado__c
      Velmo_fld_cupoImplementado__c Velmo_fld_cupoReservado__c Velmo_fld_cupoSAP__c`,
    lookups: {
      Velmo_fld_cuenta__c: 'Account',
      Velmo_fld_fichaPromocional__c: 'Velmo_obj_fichaPromocional__c',
      Velmo_fld_usuario__c: 'User',
    },
    picklists: { Velmo_fld_estado__c: named(['Activo', 'Cerrado']) },
  }),
  object('Velmo_obj_implementacion__c', 'a43', {
    texts: `Name Velmo_fld_instruccionesDeUbicacion__c Velmo_fld_mecanicaDeObservaciones__c
      Velmo_fld_pegatina__c Velmo_fld_actividad__c Velmo_fld_codigoODSFrostel__c Velmo_fld_codigoPedido__c
      Velmo_fld_estadoEntrega__c Velmo_fld_proyecto__c Velmo_fld_contactDiaAnt__c`,
    numbers: `Velmo_fld_cupoImplementado__c Velmo_fld_costeImplementacion__c Coste_Unitario__c
      Velmo_fld_cupoDisponible__c Velmo_fld_cupoSolicitado__c`,
    days: 'Velmo_fld_fecha__c Velmo_fld_fechaDeEntrega__c Velmo_fld_fechaRealDeEntrega__c',
    times: 'Velmo_fld_fechaDeCreacion__c',
    lookups: {
      Velmo_fld_cuenta__c: 'Account',
      Velmo_fld_fichaPromocional__c: 'Velmo_obj_fichaPromocional__c',
    },
    picklists: {
      Velmo_fld_estado__c: [
        ['1', 'Solicitada'],
        ['2', 'En curso'],
        ['3', 'Entregada'],
      ],
    },
  }),
  object('Condiciones_comerciales__c', 'a44', {
    texts: `Name Cc__c Nota_Bonificacion__c Promocion__c Condicion_Rappel__c Concepto__c
      Tipo_de_Envase_Texto__c Marca_Texto__c Material_Descripcion_Texto__c Velmo_fld_id_de_envio__c
      Persona_de_contacto__c Razon_social__c`,
    numbers: `Descuento_total_euro_litro__c Bonificacion_euro_litro__c Bonificacion_unitario__c
      Amortizacion_AAEE_EURO_LITRO__c Rappel_euro_litro__c Regalo_unidades__c Unidades__c
      Coste_unitario_euros__c Total_euros__c Velmo_fld_cantidad_de_envio__c
      Velmo_fld_rappelfacturacionmensual__c Velmo_fld_rappelfacturacionbimensual__c
      Velmo_fld_rappelfacturaciontrimestral__c Velmo_fld_rappelfacturacionsemestral__c
      Velmo_fld_rappelfacturacionanual__c`,
    days: 'Fecha_inicio__c Fecha_fin__c Fecha_ultimo_envio__c',
    lookups: { Cuenta__c: 'Account', Distribuidor__c: 'Account' },
    picklists: {
      Tipo__c: named(['Propia', 'Competencia']),
      Estado_envio__c: [
        ['3', 'Nuevo'],
        ['1', 'Enviado'],
      ],
      Tipo_de_Envase__c: named(packs),
      Marca__c: brands.map((name, at): ChoiceRow => [name, name, at < 4 ? packs : packs.slice(1)]),
      Material_Descripcion__c: [
        ['Barril 30 L', 'Barril 30 L', brands.slice(0, 4)],
        ['Barril 50 L', 'Barril 50 L', brands.slice(0, 2)],
        ['Botella 1/3', 'Botella 1/3', brands],
        ['Lata 33 cl', 'Lata 33 cl', brands],
      ],
    },
    controllers: { Marca__c: 'Tipo_de_Envase__c', Material_Descripcion__c: 'Marca__c' },
  }),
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
    numbers: `Lum_fld_volumenYtd__c Lum_fld_volumenEstimado__c Lum_fld_ventaNetaEstimada__c
      Lum_fld_ventaNetaAA__c Lum_fld_bonificacion__c Lum_fld_bonificacionEuroUnidad__c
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
    texts: 'Name',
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
      ].map((label, at): ChoiceRow => [`${at}`, label]),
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
];

/** Fronts and medals of a sheet travel as one text. */
export const everyFront = fronts.map(([code]) => code).join(';');
