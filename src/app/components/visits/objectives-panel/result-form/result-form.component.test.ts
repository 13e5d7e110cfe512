import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { failures, useOrg } from '../../../../../testing/org';
import { unsavedInput } from '../../../../../testing/pending';
import { fill, setInputs, tap, texts } from '../../../../../testing/screen';
import type { Event } from '../../../../models/event';
import type { Objetivo } from '../../../../models/objectives';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EventDataService } from '../../../../services/data/event-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { ObjetivoResultadoDataService } from '../../../../services/visits/objetivo-resultado-data.service';
import { VisitObjectivesService } from '../../../../services/visits/visit-objectives/visit-objectives.service';
import { NumberInputComponent } from '../../../basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../../basics/inputs/select-input/select-input.component';
import { ResultFormComponent } from './result-form.component';

describe('New result form', () => {
  const org = useOrg();
  let form: ComponentFixture<ResultFormComponent>;
  let objective: Objetivo;
  let visit: Event;
  let closedCount: number;

  beforeEach(async () => {
    await org.download();
    const picklists = TestBed.inject(PicklistsService);
    const { objetivos, resultados } = TestBed.inject(ObjetivoResultadoDataService);
    for (const { apiName } of [objetivos, resultados]) await picklists.download(apiName);
    visit = TestBed.inject(EventDataService)
      .getEvents()
      .find(({ Velmo_fld_estado__c }) => Velmo_fld_estado__c === '1')!;
    // Objective about terrace material. It is not saved in the org yet.
    objective = TestBed.inject(VisitObjectivesService).create(visit, '76');
    await org.client.clearRequests();

    closedCount = 0;
    open();
  });

  function open(): void {
    form = TestBed.createComponent(ResultFormComponent);
    form.componentInstance.finished.subscribe(() => closedCount++);
    setInputs(form, { eventSF: visit, objetivo: objective });
    form.detectChanges();
  }

  const fields = () =>
    form.debugElement
      .queryAll(By.css('app-select-input, app-number-input'))
      .map(
        ({ componentInstance }) =>
          componentInstance as SelectInputComponent<unknown> | NumberInputComponent,
      );
  async function save(): Promise<void> {
    tap(form, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages.length + closedCount).toBeGreaterThan(0));
  }
  const material = { Marca: 'Vedra', 'Nº Juegos de Terrazas': 4.5, 'Nº de Sombrillas': 0 };

  it('sends only the values of visible fields, not of fields that disappeared when the user chose another type of result', async () => {
    fill(form, { Resultado: '216', Respuesta: '98', ...material });
    fill(form, { Resultado: '182' });
    expect(fields().map((field) => field.data())).toEqual(['182', '']);
    await save();
    expect((await org.client.records('Velmo_obj_resultados__c')).at(-1)).toMatchObject({
      Velmo_fld_resultado__c: '182',
      Velmo_fld_respuestaDelResultado__c: null,
      Velmo_fld_MarcaPLV__c: null,
      Velmo_fld_NumJuegosTerrazas__c: null,
    });
    form.destroy();
    const [result] = TestBed.inject(ObjetivoResultadoDataService).resultados.ofObjective(
      objective.Id,
    );
    expect(result.Velmo_fld_MarcaPLV__c || result.Velmo_fld_NumJuegosTerrazas__c).toBeFalsy();
  });

  it('ends the draft after a lost response if a refresh finds the result in the org, and then still saves corrections', async () => {
    const { objetivos, resultados } = TestBed.inject(ObjetivoResultadoDataService);
    const objectives = TestBed.inject(VisitObjectivesService);
    await objectives.save(objective, 'guardar el objetivo');
    fill(form, { Resultado: '182' });
    await org.loseNextCreation();
    await save();
    expect(objectives.findWithResultDraft(visit)).toBe(objective);

    await org.client.steer({ answers: [] });
    await resultados.refreshForVisit(visit);
    expect(objectives.findWithResultDraft(visit)).toBeUndefined();
    expect(unsavedInput()).toEqual([]);

    fill(form, { Comentario: 'Quiere repetir' });
    expect(objectives.findWithResultDraft(visit)).toBe(objective);
    org.shownMessages.length = 0;
    await save();
    expect(org.shownMessages).toEqual([]);
    expect(resultados.ofObjective(objetivos.findByAnyId(objective.Id)!.Id)).toMatchObject([
      { Velmo_fld_resultado__c: '182', Velmo_fld_comentarioResultado__c: 'Quiere repetir' },
    ]);
  });

  it('marks empty required fields only after the user has tried to save', async () => {
    const marked = () => {
      form.detectChanges();
      return texts(form, '[data-refusal] label');
    };
    fill(form, { Resultado: '216', Respuesta: '98', Marca: 'Vedra' });
    expect(marked()).toEqual([]);
    await save();
    expect(org.shownMessages).toEqual([
      'Numero Terrazas obligatorio: El campo de numero de terrazas es obligatorio.',
    ]);
    expect(marked()).toEqual(['Nº Juegos de Terrazas', 'Nº de Sombrillas']);
  });

  it('is listed as pending until the result is saved or discarded', async () => {
    await TestBed.inject(VisitObjectivesService).save(objective, '');
    expect(unsavedInput()).toEqual([]);
    fill(form, { Resultado: '182' });
    form.destroy();
    const accounts = TestBed.inject(AccountDataService);
    expect(unsavedInput()).toMatchObject([
      {
        object: 'Resultado',
        name: accounts.getAccountName(visit.Velmo_fld_cuenta__c),
        operation: 'Crear',
      },
    ]);
    open();
    expect(fields()[0].data()).toBe('182');
    tap(form, 'Cancelar');
    expect([
      unsavedInput(),
      closedCount,
      await org.client.records('Velmo_obj_resultados__c'),
    ]).toEqual([
      [],
      1,
      expect.not.arrayContaining([
        expect.objectContaining({ Velmo_fld_objetivo__c: objective.Id }),
      ]),
    ]);
  });

  it('creates the result only once if the first response was lost, even if the form was closed in between', async () => {
    await TestBed.inject(VisitObjectivesService).save(objective, '');
    const countResults = async () => (await org.client.records('Velmo_obj_resultados__c')).length;
    const previousCount = await countResults();
    fill(form, { Resultado: '182' });
    await org.loseNextCreation();
    await save();
    expect([org.shownMessages.splice(0).length, closedCount]).toEqual([1, 0]);
    form.destroy();
    open();
    expect(fields()[0].data()).toBe('182');
    await save();
    expect([closedCount, await countResults()]).toEqual([1, previousCount + 1]);
  });

  it("shows the org's error message until the user changes the rejected field", async () => {
    await TestBed.inject(VisitObjectivesService).save(objective, '');
    const rejection = { message: 'Ya no se ofrece', fields: ['Velmo_fld_resultado__c'] };
    await org.answer('POST', { status: 400, body: [rejection] });
    const marked = () => {
      form.detectChanges();
      return form.nativeElement.querySelectorAll('[data-refusal="Ya no se ofrece"]').length;
    };
    fill(form, { Resultado: '182' });
    await save();
    expect(marked()).toBe(1);
    const [field] = fields() as SelectInputComponent<string>[];
    Object.assign(TestBed.inject(NotificationsService), {
      openPopover: () => Promise.resolve({ value: '216' }),
    });
    await field['open'](new MouseEvent('click'));
    expect(marked()).toBe(0);
    org.shownMessages.length = 0;
    await save();
    // The org has rejected the result again. A newly opened form must not show the old error, however.
    form.destroy();
    open();
    expect(marked()).toBe(0);
  });

  it('keeps its values until the org has accepted both the objective and the result', async () => {
    fill(form, { Resultado: '216', Respuesta: '98', ...material });
    for (const object of ['Velmo_obj_objetivos__c', 'Velmo_obj_resultados__c']) {
      await org.answer(`POST /services/data/v53.0/sobjects/${object}`, failures['cut off']);
      await save();
      expect([org.shownMessages.length, closedCount]).toEqual([1, 0]);
      org.shownMessages.length = 0;
    }
    await org.client.steer({ answers: [] });
    await save();
    expect([org.shownMessages, closedCount]).toEqual([[], 1]);
    expect((await org.client.records('Velmo_obj_objetivos__c')).at(-1)!['Id']).toBe(objective.Id);
    expect((await org.client.records('Velmo_obj_resultados__c')).at(-1)).toMatchObject({
      Velmo_fld_objetivo__c: objective.Id,
      Velmo_fld_NumJuegosTerrazas__c: 4.5,
      Velmo_fld_NumSombrillas__c: 0,
    });
  });
});
