/*
 * Declares the support request, its attachments and two types that hold help texts and required
 * fields for a classification. A request is classified on four levels, from the group down to the
 * third subgroup, and each level below the group is a picklist controlled by the level above it.
 * The two helper types repeat the same four field names, but as plain texts without choices.
 */
import { object, type ChoiceRow } from './define';

/**
 * Groups of support requests. The org stores for which groups a subgroup is valid, with one bit for each
 * group. There are more than eight groups, so that tests also cover a second byte.
 */
const groups: ChoiceRow[] = [
  ['1', 'Incidencias QDK'],
  ['2', 'Redes y tableta'],
  ['3', 'Datos de cliente'],
  ['4', 'Precios y tarifas'],
  ['5', 'Pedidos'],
  ['6', 'Equipos de frío'],
  ['7', 'Material de visibilidad'],
  ['8', 'Distribuidores'],
  ['9', 'Contratos'],
  ['11', 'Portal del empleado'],
  ['13', 'Peticiones QDK'],
];

/**
 * Inserted into the text lists of both helper types, which keeps their names equal to those of the
 * picklists in `Case`. The spaces around the placeholder matter, since without them the first or
 * last name would merge with its neighbour.
 */
const levels =
  'Velmo_fld_grupo__c Velmo_fld_subgrupo__c Velmo_fld_subgrupo_2__c Velmo_fld_subgrupo_3__c';

/**
 * Each `validFor` names codes of the level directly above. For example, '4111' needs '411', which
 * needs '41', which needs group '4', "Precios y tarifas". Groups '1', '11' and '13' have no
 * subgroups. Most flags of `Velmo_obj_camposObligatoriosCase__c` have the same name as a text
 * field of `Case`, so the kind of such a field depends on its object.
 */
export const support = [
  object('Case', '500', {
    texts: `Subject CaseNumber SourceId SuppliedName SuppliedPhone SuppliedCompany Type Reason Description
      ContactPhone ContactMobile ContactEmail Velmo_fld_lineaEspecificaPL__c Velmo_fld_motivoDeCierre__c
      Velmo_fld_comentariosAlProveedor__c Velmo_fld_comentariosDelProveedor__c Velmo_fld_textoDeAyuda__c
      Velmo_fld_idVelmo__c Velmo_fld_AAEE__c Velmo_fld_N_Simulador__c Velmo_fld_codigo_Orquil__c
      Velmo_fld_codigo_PH1__c Velmo_fld_periodo__c Velmo_fld_Importe__c OWTAL_fld_codDistribuidor__c`,
    flags: 'IsClosed IsEscalated Velmo_fld_misCasos__c',
    times: 'ClosedDate',
    lookups: { RecordTypeId: 'RecordType', AccountId: 'Account', ParentId: 'Case' },
    picklists: {
      Status: [
        ['1', 'Nueva'],
        ['2', 'Asignada'],
        ['3', 'En curso'],
        ['4', 'Resuelta'],
        ['5', 'Cancelada'],
        ['6', 'Enviada a QDK'],
        ['7', 'Enviada a Zuntar'],
      ],
      Velmo_fld_grupo__c: groups,
      Velmo_fld_subgrupo__c: [
        ['21', 'Sin conexión', ['2']],
        ['22', 'Tableta averiada', ['2']],
        ['31', 'Cambio de titular', ['3']],
        ['32', 'Cliente duplicado', ['3']],
        ['33', 'Baja de cliente', ['3']],
        ['41', 'Precio erróneo', ['4']],
        ['42', 'Descuento no aplicado', ['4']],
        ['51', 'Pedido no entregado', ['5']],
        ['61', 'Avería', ['6']],
        ['62', 'Retirada de equipo', ['6']],
        ['71', 'Material no recibido', ['7']],
        ['81', 'Alta de distribuidor', ['8']],
        ['91', 'Copia de contrato', ['9']],
      ],
      Velmo_fld_subgrupo_2__c: [
        ['411', 'Tarifa de barril', ['41']],
        ['412', 'Tarifa de botella', ['41']],
        ['421', 'Rappel', ['42']],
        ['611', 'No enfría', ['61']],
        ['612', 'Pierde agua', ['61']],
      ],
      Velmo_fld_subgrupo_3__c: [
        ['4111', 'Barril de 30 L', ['411']],
        ['4112', 'Barril de 50 L', ['411']],
      ],
    },
    controllers: {
      Velmo_fld_subgrupo__c: 'Velmo_fld_grupo__c',
      Velmo_fld_subgrupo_2__c: 'Velmo_fld_subgrupo__c',
      Velmo_fld_subgrupo_3__c: 'Velmo_fld_subgrupo_2__c',
    },
  }),
  object('Attachment', '00P', {
    texts: 'Name ContentType Body',
    lookups: { ParentId: 'Case' },
  }),
  object('Velmo_obj_textoDeAyuda__c', 'a30', { texts: `Name ${levels} Velmo_fld_textoDeAyuda__c` }),
  object('Velmo_obj_camposObligatoriosCase__c', 'a31', {
    texts: `Name ${levels} Velmo_fld_documentacion__c`,
    flags: `Velmo_fld_lineaEspecificaPL__c Velmo_fld_AccountId__c Velmo_fld_AAEE__c Velmo_fld_N_Simulador__c
      Velmo_fld_periodo__c Velmo_fld_codigo_Orquil__c Velmo_fld_codigo_PH1__c Velmo_fld_Importe__c
      OWTAL_fld_codDistribuidor__c`,
  }),
];
