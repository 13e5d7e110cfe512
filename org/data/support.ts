import type { People } from './organisation';
import type { Places } from './outlets';
import type { Seed } from './seed';

const outletField = 'Velmo_fld_AccountId__c';
const priceFields = [outletField, 'Velmo_fld_Importe__c', 'Velmo_fld_codigo_PH1__c'];
const invoiceHelp = 'Adjunte la factura en la que aparece el precio.';
const coolingHelp = 'Compruebe que el equipo está enchufado y separado de la pared.';

/**
 * Kinds of support requests. Each has the codes of its group and subgroups, a help text, and the names of the
 * fields and documents that the user has to add.
 */
const kinds: [codes: string, help: string, needs?: string[], documents?: string][] = [
  ['2 21', 'Reinicie la tableta antes de enviar la petición.'],
  ['2 22', 'No envíe la tableta hasta que se lo pidan.', [], 'Foto de la tableta'],
  [
    '3 31',
    'El nuevo titular tiene que haber firmado.',
    [outletField],
    'CIF y contrato del titular',
  ],
  ['3 32', 'Indique el código que se mantiene.', [outletField, 'Velmo_fld_codigo_Orquil__c']],
  ['4 41', 'Elija la tarifa en la que está el error.'],
  ['4 41 411', 'Elija también el formato del barril.'],
  ['4 41 411 4111', invoiceHelp, priceFields, 'Factura'],
  ['4 41 411 4112', invoiceHelp, priceFields, 'Factura'],
  ['4 41 412', invoiceHelp, priceFields, 'Factura'],
  [
    '4 42 421',
    'Indique el acuerdo y el periodo al que corresponde el rappel.',
    [
      outletField,
      'Velmo_fld_AAEE__c',
      'Velmo_fld_N_Simulador__c',
      'Velmo_fld_periodo__c',
      'Velmo_fld_lineaEspecificaPL__c',
    ],
  ],
  ['6 61 611', coolingHelp, [outletField]],
  ['6 61 612', coolingHelp, [outletField]],
  ['6 62', 'El punto de venta tiene que estar avisado.', [outletField]],
  ['8 81', 'El alta tarda unos diez días.', ['OWTAL_fld_codDistribuidor__c'], 'Ficha de alta'],
];

export function makeSupport(seed: Seed, people: People, { outlets }: Places): void {
  const requests = [
    ['4', '41', '411', 'Precio erróneo del barril', '1'],
    ['2', '21', null, 'La tableta no se conecta', '3'],
    ['6', '61', '611', 'El botellero no enfría', '2'],
    ['3', '32', null, 'Cliente duplicado', '4'],
    ['7', '71', null, 'No han llegado las sombrillas', '5'],
    ['13', null, null, 'Alta en el programa de pedidos', '2'],
    // The last two support requests were created in other systems, so the org doesn't know their details.
    ['1', null, null, null, '6'],
    ['11', null, null, null, '7'],
  ] as const;
  let number = 0;
  for (const CreatedById of [people.gca, people.gcc, people.pro])
    requests.forEach(([group, subgroup, secondSubgroup, Subject, Status], index) =>
      seed.add('Case', {
        CreatedById,
        OwnerId: CreatedById,
        RecordTypeId: seed.recordType('Case', 'Velmo_rt_ZOLK'),
        CaseNumber: String(++number).padStart(8, '0'),
        Subject,
        Status,
        Description: Subject && `${Subject}. Pasa desde la semana pasada.`,
        AccountId: Subject && outlets[index * 4].id,
        CreatedDate: seed.time(-index * 6 - 1, 11, 20),
        LastModifiedDate: seed.time(-index * 3, 16),
        IsClosed: Number(Status) > 3,
        Velmo_fld_grupo__c: group,
        Velmo_fld_subgrupo__c: subgroup,
        Velmo_fld_subgrupo_2__c: secondSubgroup,
        Velmo_fld_comentariosDelProveedor__c: Number(Status) > 3 ? 'Resuelto' : null,
      }),
    );

  for (const [codes, help, requiredFields, documents] of kinds) {
    const [group, first, second = null, third = null] = codes.split(' ');
    const levels = {
      Velmo_fld_grupo__c: group,
      Velmo_fld_subgrupo__c: first,
      Velmo_fld_subgrupo_2__c: second,
      Velmo_fld_subgrupo_3__c: third,
    };
    seed.add('Velmo_obj_textoDeAyuda__c', { ...levels, Velmo_fld_textoDeAyuda__c: help });
    if (!requiredFields) continue;
    seed.add('Velmo_obj_camposObligatoriosCase__c', {
      ...levels,
      ...Object.fromEntries(requiredFields.map((field) => [field, true])),
      Velmo_fld_documentacion__c: documents ?? 'Sin documentacion obligatoria',
    });
  }
  seed.add('Velmo_obj_ocultarPicklistValues__c', {
    Name: 'Contratos',
    Velmo_fld_objeto__c: 'Case',
    Velmo_fld_campoHijo__c: 'Velmo_fld_grupo__c',
    Velmo_fld_valorAOcultar__c: '9',
  });
  seed.add('Velmo_obj_ocultarPicklistValues__c', {
    Name: 'Baja de cliente',
    Velmo_fld_objeto__c: 'Case',
    Velmo_fld_campoMaestro__c: 'Velmo_fld_subgrupo__c',
    Velmo_fld_valorAOcultar__c: '33',
  });
  seed.add('Velmo_obj_ocultarPicklistValues__c', {
    Name: 'Equipo retirado',
    Velmo_fld_objeto__c: 'Velmo_obj_alertas__c',
    Velmo_fld_campoMaestro__c: 'Velmo_fld_tipo__c',
    Velmo_fld_valorCampoMaestro__c: '50',
    Velmo_fld_campoHijo__c: 'Velmo_fld_seleccionarRespuesta__c',
    Velmo_fld_valorAOcultar__c: '33',
  });
}
