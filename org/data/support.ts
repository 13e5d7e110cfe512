import type { People } from './organisation';
import type { Places } from './outlets';
import type { Seed } from './seed';

export function makeSupport(seed: Seed, people: People, { outlets }: Places): void {
  const requests = [
    ['4', '41', '411', 'Precio erróneo del barril', '1'],
    ['2', '21', null, 'La tableta no se conecta', '3'],
    ['6', '61', '611', 'El botellero no enfría', '2'],
    ['3', '32', null, 'Cliente duplicado', '4'],
    ['7', '71', null, 'No han llegado las sombrillas', '5'],
  ] as const;
  let number = 0;
  for (const CreatedById of [people.gca, people.gcc, people.pro])
    requests.forEach(([group, subgroup, next, Subject, Status], at) =>
      seed.add('Case', {
        CreatedById,
        OwnerId: CreatedById,
        RecordTypeId: seed.recordType('Case', 'Velmo_rt_ZOLK'),
        CaseNumber: String(++number).padStart(8, '0'),
        Subject,
        Status,
        Description: `${Subject}. Pasa desde la semana pasada.`,
        AccountId: outlets[at * 4].id,
        CreatedDate: seed.time(-at * 6 - 1, 11, 20),
        LastModifiedDate: seed.time(-at * 3, 16),
        IsClosed: Number(Status) > 3,
        Velmo_fld_grupo__c: group,
        Velmo_fld_subgrupo__c: subgroup,
        Velmo_fld_subgrupo_2__c: next,
        Velmo_fld_comentariosDelProveedor__c: Number(Status) > 3 ? 'Resuelto' : null,
      }),
    );

  const help = [
    ['4', '41', '411', 'Adjunta la factura en la que aparece el precio.'],
    ['2', '21', null, 'Reinicia la tableta antes de enviar la petición.'],
    ['6', '61', '611', 'Comprueba que el equipo está enchufado y separado de la pared.'],
  ] as const;
  for (const [group, subgroup, next, Velmo_fld_textoDeAyuda__c] of help) {
    const levels = {
      Velmo_fld_grupo__c: group,
      Velmo_fld_subgrupo__c: subgroup,
      Velmo_fld_subgrupo_2__c: next,
    };
    seed.add('Velmo_obj_textoDeAyuda__c', { ...levels, Velmo_fld_textoDeAyuda__c });
    seed.add('Velmo_obj_camposObligatoriosCase__c', {
      ...levels,
      Velmo_fld_AccountId__c: group !== '2',
      Velmo_fld_Importe__c: group === '4',
      Velmo_fld_codigo_PH1__c: group === '4',
      Velmo_fld_documentacion__c: group === '4' ? 'Factura' : 'Sin documentacion obligatoria',
    });
  }
  seed.add('Velmo_obj_ocultarPicklistValues__c', {
    Name: 'Contratos',
    Velmo_fld_objeto__c: 'Case',
    Velmo_fld_campoHijo__c: 'Velmo_fld_grupo__c',
    Velmo_fld_valorAOcultar__c: '9',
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
