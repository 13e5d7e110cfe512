import { TestBed } from '@angular/core/testing';
import { render, texts } from '../../../../../testing/screen';
import { Event } from '../../../../models/event';
import { Objetivo } from '../../../../models/objectives';
import { ObjetivoStore, ResultadoStore } from '../../../../services/data/goal-stores';
import { ResultsListComponent } from './results-list.component';

const dates = {
  Velmo_fld_FechaInicio__c: '2027-01-08',
  Velmo_fld_FechaFinalizacion__c: '2027-04-09',
};

describe('Results of an objective', () => {
  it.each([
    [
      'boxes per week',
      '65',
      '200',
      {
        Velmo_fld_MCajasSemanaAct__c: 10,
        Velmo_fld_MCajasSemanaIncr__c: 2.5,
        Velmo_fld_RapelCaja__c: 0,
      },
      [
        'Media Cajas/Semana Actual(NºCajas): 10',
        'Media Cajas/Semana Incremental(NºCajas): 2,5',
        'Rápel por Caja(€): 0',
      ],
    ],
    [
      'discount tiers',
      '67',
      '203',
      {
        Velmo_fld_CajasTramo1__c: 10,
        Velmo_fld_CajasTramo2__c: 20,
        Velmo_fld_CajasTramo3__c: 30,
        Velmo_fld_RapelcajaTramo1__c: 1,
        Velmo_fld_RapelcajaTramo2__c: 2,
        Velmo_fld_RapelcajaTramo3__c: null,
      },
      [
        'Total Cajas(€) Tramo 1: 10',
        'Total Cajas(€) Tramo 2: 20',
        'Total Cajas(€) Tramo 3: 30',
        'Rappel por caja Tramo 1: 1',
        'Rappel por caja Tramo 2: 2',
        'Rappel por caja Tramo 3: –',
      ],
    ],
  ])(
    "include the dates and figures of %s, even if a result lacks the objective's code",
    (_, objective, code, figures, expectedFigures) => {
      const objectiveRow = { Id: 'objective', Velmo_fld_objetivo__c: objective };
      TestBed.inject(ObjetivoStore).set([objectiveRow]);
      const result = { Velmo_fld_objetivo__c: 'objective', Velmo_fld_resultado__c: code };
      TestBed.inject(ResultadoStore).set([
        { ...result, ...dates, ...figures, Id: 'r1', Velmo_fld_objetivos__c: objective },
        { ...result, ...dates, ...figures, Id: 'r2', Velmo_fld_objetivos__c: null },
      ]);
      const objetivo = new Objetivo(objectiveRow);
      const list = render(ResultsListComponent, { eventSF: new Event(), objetivo });
      const values = texts(list, '.line dd');
      const lines = texts(list, '.line dt').map((title, index) => `${title}: ${values[index]}`);
      const expectedLines = [
        'Fecha de Inicio: 08/01/2027',
        ...expectedFigures,
        'Fecha Finalización: 09/04/2027',
      ];
      expect(lines).toEqual([...expectedLines, ...expectedLines]);
    },
  );
});
