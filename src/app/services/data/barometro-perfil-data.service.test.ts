import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { DownloadsService } from '../org/downloads.service';
import { BarometroPerfilDataService } from './barometro-perfil-data.service';
import { BarometroPreguntasDataService } from './barometro-preguntas-data.service';

describe('Barometer, a questionnaire about points of sale', () => {
  const org = useOrg();
  const answers = (...values: string[]) =>
    Object.fromEntries(
      values.map((answer, index) => [`Velmo_fld_pregunta${index + 1}__c`, answer]),
    );

  it('finds the profile of a point of sale by the answers to four questions, and downloads the questions again after a failure', async () => {
    const store = TestBed.inject(BarometroPerfilDataService);
    const questions = TestBed.inject(BarometroPreguntasDataService);
    store.setSegmentador([
      { ...answers('1', '2', '3', '4'), Velmo_fld_segmento__c: 'Alba' },
      { ...answers('1', '2', '3', '5'), Velmo_fld_segmento__c: 'Bruno' },
    ]);
    expect(store.getSegmento('1', '2', '3', '5')?.Velmo_fld_segmento__c).toBe('Bruno');
    expect(store.getSegmento('1', '2', '3', '6')).toBeUndefined();
    await vi.waitFor(() => expect(questions.getSegmentador()).toHaveLength(4));

    await org.answer('barometroVelmo', failures['refused by status']);
    store.setSegmentador([]);
    await vi.waitFor(() => expect(console.error).toHaveBeenCalled());
    expect(questions.getSegmentador()).toHaveLength(4);

    // When the user opens the barometer, the page calls `ensureComplete`, which repeats the failed download.
    const downloads = TestBed.inject(DownloadsService);
    await vi.waitFor(() => expect(downloads.missing()).toEqual(['barometroPerfil']));
    questions.clear();
    await org.client.steer({ answers: [] });
    expect(await downloads.ensureComplete('barometroPerfil')).toBe(true);
    expect(questions.getSegmentador()).toHaveLength(4);
  });
});
