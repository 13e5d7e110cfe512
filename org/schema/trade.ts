/*
 * Declares the object types for products, promotional sheets, their quotas and implementations,
 * and commercial conditions. It also exports the pack and brand names from which the dependent
 * picklists are built, and the joined codes of all fronts. `./accounts` must be loaded first,
 * because `profiles` and `fronts` are read while this module loads. In the commercial conditions,
 * the pack controls the brand and the brand controls the material.
 */
import { fronts, profiles } from './accounts';
import { object, type ChoiceRow } from './define';

/**
 * The order matters: 'Barril' must stay first, because `packs.slice(1)` below is how a brand
 * without barrels gets its list. With another name in front, that brand would lose the wrong pack.
 */
export const packs = ['Barril', 'Botella Hosteleria', 'Latas', 'Otras Botellas'];
/**
 * The position of a brand decides where it is valid. Indexes 0 to 3 are valid for every pack,
 * while 'Vedra Sin' at index 4 leaves out 'Barril'. The material rows slice the same array:
 * 'Barril 30 L' takes the first four brands and 'Barril 50 L' only the two Korvane ones. A brand
 * inserted in the middle would shift these limits, and one added at the end gets no barrel.
 */
export const brands = ['Korvane Clásica', 'Korvane Tostada', 'Lumbre', 'Vedra Mayor', 'Vedra Sin'];

/**
 * Makes rows whose value is also their label and that depend on no other picklist. Since
 * `Tipo_de_Envase__c` is built this way, the rows of `Marca__c` can list pack names directly as
 * the values for which they are valid.
 */
const toChoices = (names: readonly string[]) => names.map((name): ChoiceRow => [name, name]);

/**
 * Dependent picklists look only one level up. 'Vedra Sin' is valid for 'Botella Hosteleria',
 * 'Latas' and 'Otras Botellas', and it allows the materials 'Botella 1/3' and 'Lata 33 cl'. The
 * material rows know the brand but not the pack. Hostelry profiles get codes by position, 'P1' for
 * the first, so reordering `profiles` in `./accounts` changes what a stored code means. Text
 * fields whose names end in `Texto__c`, such as `Marca_Texto__c`, match the pattern for long texts
 * and hold up to 32,768 characters, whereas the picklist `Marca__c` gets 255.
 */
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
      Velmo_fld_perfilHostelero__c: profiles.map((name, index): ChoiceRow => [
        `P${index + 1}`,
        name,
      ]),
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
    picklists: { Velmo_fld_estado__c: toChoices(['Activo', 'Cerrado']) },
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
  object('Velmo_obj_cupoSolicitadoEnImplementacion__c', 'a46', {
    texts: 'Name Velmo_fld_tipoDeMaterial__c Velmo_fld_nombreMaterialPLV__c',
    numbers: 'Velmo_fld_cupoSolicitado__c Velmo_fld_cupoAEnviar__c',
    lookups: { Velmo_fld_implementacion__c: 'Velmo_obj_implementacion__c' },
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
      Tipo__c: toChoices(['Propia', 'Competencia']),
      Estado_envio__c: [
        ['3', 'Nuevo'],
        ['1', 'Enviado'],
      ],
      Tipo_de_Envase__c: toChoices(packs),
      Marca__c: brands.map((name, index): ChoiceRow => [
        name,
        name,
        index < 4 ? packs : packs.slice(1),
      ]),
      Material_Descripcion__c: [
        ['Barril 30 L', 'Barril 30 L', brands.slice(0, 4)],
        ['Barril 50 L', 'Barril 50 L', brands.slice(0, 2)],
        ['Botella 1/3', 'Botella 1/3', brands],
        ['Lata 33 cl', 'Lata 33 cl', brands],
      ],
    },
    controllers: { Marca__c: 'Tipo_de_Envase__c', Material_Descripcion__c: 'Marca__c' },
  }),
  object('Velmo_obj_material__c', 'a45', {
    texts: `Name Velmo_fld_materialPLV__c Velmo_fld_codigoMaterialPLV__c Velmo_fld_nombreMaterialPLV__c
      Velmo_fld_prioridad__c`,
    lookups: {
      Velmo_fld_fichaPromocional__c: 'Velmo_obj_fichaPromocional__c',
      RecordTypeId: 'RecordType',
    },
    picklists: { Velmo_fld_tipo__c: toChoices(['Pegatina', 'Botella', 'Copa']) },
  }),
];

/** Codes of all fronts in one text, separated by ";". Promotional sheets store fronts in this form. */
export const everyFront = fronts.map(([code]) => code).join(';');
