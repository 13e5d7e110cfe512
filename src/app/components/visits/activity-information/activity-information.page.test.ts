import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { fill, render } from '../../../../testing/screen';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { isPlanned } from '../../../services/utils/visit-types';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { ActivityInformationPage } from './activity-information.page';

describe('Tab "Actividad" of a visit', () => {
  const org = useOrg();

  it.each([
    [
      'office activity',
      'Velmo_rt_oficinaZOLK',
      { Objetivos: 'Cerrar el mes', Resultados: 'Informe enviado' },
      {
        Velmo_fld_objetivostxt__c: 'Cerrar el mes',
        Velmo_fld_resultadostxt__c: 'Informe enviado',
      },
    ],
    [
      "day with a distributor's representative",
      'Velmo_rt_salidaAcompanamientoDistribuidor',
      {
        'Preventa según gestor': 'Jorge',
        'Clientes Competencia': 3,
        'Clientes Propios': 12,
        'Clientes Visitados': 15,
        'Conclusiones Mercado': 'Crece',
        'Conclusiones Preventa': 'Conoce la zona',
      },
      {
        Velmo_fld_preventaSegunGestor__c: 'Jorge',
        Velmo_fld_clientesCompetencia__c: 3,
        Velmo_fld_clientesPropios__c: 12,
        Velmo_fld_clientesVisitados__c: 15,
        Velmo_fld_conclusionesMercado__c: 'Crece',
        Velmo_fld_conclusionesPreventa__c: 'Conoce la zona',
      },
    ],
    [
      'visit to a new point of sale',
      'Velmo_rt_visitaGenerica',
      {
        'Código Postal': '28004',
        Dirección: 'Calle del Pez 12',
        'Nombre punto de venta': 'Bar Nuevo',
        Descripción: 'Abre en mayo',
      },
      {
        Velmo_fld_codigoPostal__c: '28004',
        Velmo_fld_direccion__c: 'Calle del Pez 12',
        Velmo_fld_nombrePdv__c: 'Bar Nuevo',
        Description: 'Abre en mayo',
      },
    ],
    [
      'other activity',
      'Velmo_rt_actividadGenerica',
      { Título: 'Feria', Comentario: 'Llevar carteles' },
      { Velmo_fld_descActOtros__c: 'Feria', Velmo_fld_comentario__c: 'Llevar carteles' },
    ],
  ])(
    'saves the texts and figures that the user has entered about this type of activity: %s',
    async (_, type, inputs, expected) => {
      await org.download();
      const edits = TestBed.inject(VisitEditsService);
      const eventSF = TestBed.inject(EventDataService).getEvents().find(isPlanned)!;
      const recordTypes = TestBed.inject(RecordTypeDataService);
      eventSF.RecordTypeId = recordTypes.getRecordTypeByDeveloperName(type, 'Event')!.Id!;
      const page = render(ActivityInformationPage, { eventSF });
      page.componentInstance.changed.subscribe((texts) => edits.updateDraft(eventSF.Id, texts));
      fill(page, inputs);
      expect(await edits.save(eventSF.Id)).toBe(true);
      expect(await org.record('Event', eventSF.Id)).toMatchObject(expected);
    },
  );
});
