import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../../testing/org';
import { fill, render, tap } from '../../../../../testing/screen';
import { EventDataService } from '../../../../services/data/event-data.service';
import { isPlanned } from '../../../../services/utils/visit-types';
import { ObjetivoResultadoDataService } from '../../../../services/visits/objetivo-resultado-data.service';
import { ModalObjetivoComponent } from './modal-objetivo.component';

describe('Correction of a result', () => {
  const org = useOrg();

  it('is refused if the visit already has another result with the same answer', async () => {
    await org.download();
    const eventSF = TestBed.inject(EventDataService).getEvents().find(isPlanned)!;
    const { objetivos, resultados } = TestBed.inject(ObjetivoResultadoDataService);
    objetivos.set([{ Id: 'a10', Name: eventSF.Id, Velmo_fld_objetivo__c: '76' }]);
    const rows = ['98', '99'].map((answer) => ({
      Id: `r${answer}`,
      Name: eventSF.Id,
      Velmo_fld_objetivo__c: 'a10',
      Velmo_fld_objetivos__c: '76',
      Velmo_fld_resultado__c: '216',
      Velmo_fld_respuestaDelResultado__c: answer,
    }));
    await org.client.steer({ records: { Velmo_obj_resultados__c: rows } });
    resultados.set(rows);

    const close = vi.fn();
    const resultado = resultados.find('r98')!;
    const dialog = render(ModalObjetivoComponent, { eventSF, resultado }, { close });
    fill(dialog, { Respuesta: '99' });
    tap(dialog, 'Modificar');
    await org.waitForMessages('El resultado ya existe para esta visita.');
    expect(await org.writes()).toEqual([]);

    fill(dialog, { Respuesta: '100' });
    tap(dialog, 'Modificar');
    await vi.waitFor(() => expect(close).toHaveBeenCalledOnce());
    expect(resultado.Velmo_fld_respuestaDelResultado__c).toBe('100');
  });
});
