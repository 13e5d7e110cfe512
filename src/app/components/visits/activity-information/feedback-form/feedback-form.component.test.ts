import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../../testing/org';
import { unsavedInput } from '../../../../../testing/pending';
import { render, typeInto } from '../../../../../testing/screen';
import { Event } from '../../../../models/event';
import { copyOf } from '../../../../models/record';
import { EventDataService } from '../../../../services/data/event-data.service';
import { Stores } from '../../../../services/screen/stores';
import { VisitEditsService } from '../../../../services/visits/visit-edits.service';
import { FeedbackFormComponent } from './feedback-form.component';
import { FeedbackFormService } from './feedback-form.service';

const errorMessage =
  'Por favor, revise todos los campos. La puntuación debe ser un número del 1 al 4';
const reportButtons = ['Enviar informe', 'Ver Informe', 'Descargar pdf'];
const questions =
  `prepararRuta objetivosRuta revisarPlanes vinculoCliente asesorClientes conocimientoMarcas
  marcasPrioritariasZona politicaBarril asegurarSurtidoDisponible usoHerramientasDigitales`.split(
    /\s+/,
  );

describe('Feedback form', () => {
  const org = useOrg();
  let service: FeedbackFormService;
  let visit: Event;

  beforeEach(async () => {
    service = TestBed.inject(FeedbackFormService);
    const [{ Id }] = await org.client.records('Event');
    visit = new Event({
      Id,
      OwnerId: '005U1',
      StartDateTime: '2027-03-17T23:30:00.000+0000',
      Velmo_fld_distribuidor__c: '001D1',
      Velmo_fld_estado__c: '1',
      Velmo_fld_preventa__c: 'a1h1',
      Velmo_fld_preventaSegunGestor__c: 'Elena',
    });
  });

  async function open(state = '1') {
    const fixture = render(FeedbackFormComponent, {
      eventSF: new Event({ ...visit, Velmo_fld_estado__c: state }),
    });
    await service.load(visit.Id);
    fixture.detectChanges();
    const screen = fixture.nativeElement as HTMLElement;
    /**
     * Input fields of the feedback form: the score and evidence of each question, followed by the three free
     * texts.
     */
    const fields = [...screen.querySelectorAll<HTMLInputElement>('input, textarea')];
    return {
      fields,
      get values() {
        return fields.map(({ value }) => value);
      },
      get text() {
        return screen.textContent;
      },
      get error() {
        return screen.querySelector('.mistake')?.textContent;
      },
      /** Labels of the enabled buttons of the feedback form. */
      get buttons() {
        fixture.detectChanges();
        return [...screen.querySelectorAll('ion-button')]
          .filter((button) => !button.disabled)
          .map((button) => button.textContent?.trim());
      },
      write(index: number, text: string) {
        typeInto(fields[index], text);
      },
    };
  }
  const sent = async () =>
    (await org.client.requests())
      .filter(({ url }) => url.endsWith('postFeedback'))
      .map(({ body }) => Object.entries(body as Record<string, string>));

  it('sends all answers, and reads them back unchanged', async () => {
    const form = await open();
    const score = (index: number) => `${(index % 4) + 1}`;
    const texts = ['Trato', 'Orden', 'Salir antes'];
    const values = [...questions.flatMap((name, index) => [score(index), `Ev. ${name}`]), ...texts];
    values.forEach((text, index) => form.write(index, text));
    expect(await service.save(visit)).toBe(true);
    expect(await sent()).toEqual([
      [
        ['idVisita', visit.Id],
        ['gestorComercial', '005U1'],
        ['distribuidor', '001D1'],
        ['comercialDistrib', 'a1h1'],
        ['fecha', '2027-03-17T23:30:00.000+0000'],
        ['comercialDistribuidorTexto', 'Elena'],
        ...questions.map((name, index) => [name, score(index)]),
        ...questions.map((name) => [`${name}Ev`, `Ev. ${name}`]),
        ['puntosFuertes', 'Trato'],
        ['puntosTrabajar', 'Orden'],
        ['recomendaciones', 'Salir antes'],
      ],
    ]);

    TestBed.inject(Stores).clearAll();
    expect((await open()).values).toEqual(values);
  });

  it('sends a field that the user has emptied, but no fields that were always empty', async () => {
    (await open()).write(1, 'Lleva la ruta impresa');
    await service.save(visit);
    TestBed.inject(Stores).clearAll();
    (await open()).write(1, '');
    await service.save(visit);
    expect((await sent()).map((fields) => fields.slice(6))).toEqual([
      [['prepararRutaEv', 'Lleva la ruta impresa']],
      [['prepararRutaEv', '']],
    ]);
  });

  it('is listed as pending only while its answers differ from those in the org', async () => {
    const form = await open();
    form.write(1, 'Lleva la ruta impresa');
    expect(unsavedInput()).toHaveLength(1);
    form.write(1, '');
    expect(unsavedInput()).toHaveLength(0);

    form.write(1, 'Lleva la ruta impresa');
    await org.client.steer({ answers: [{ match: 'postFeedback', lose: true }] });
    expect(await service.save(visit)).toBe(false);
    await vi.waitFor(() => expect(unsavedInput()).toHaveLength(0));
    form.write(1, '');
    expect(unsavedInput()).toHaveLength(1);
  });

  it.each([
    ['1', true],
    ['4', true],
    ['', true],
    ['0', false],
    ['5', false],
    ['12', false],
    ['2,5', false],
  ])('can be saved with the score "%s": %s', async (score, isValid) => {
    const form = await open();
    form.write(1, 'Lleva la ruta impresa');
    form.write(2, score);
    expect(form.error).toBe(isValid ? undefined : errorMessage);
    // `saveUnsavedInput` also runs when the user closes the visit. If it returns false, the visit stays open.
    expect(await service.saveUnsavedInput(visit, '3')).toBe(isValid);
    expect(org.shownMessages).toEqual(isValid ? [] : [errorMessage]);
    expect(await sent()).toHaveLength(isValid ? 1 : 0);
    form.write(2, '3');
    expect(form.error).toBeUndefined();
  });

  it('is sent again when the user finishes the visit, and a failure keeps the visit open only if the user has chosen another representative since the last save', async () => {
    const otherVisit = { ...visit, Velmo_fld_preventa__c: 'a1h2' };
    const { Velmo_fld_estado__c, Velmo_fld_preventa__c } = visit;
    await org.client.steer({ changes: { Event: { Velmo_fld_estado__c, Velmo_fld_preventa__c } } });
    TestBed.inject(EventDataService).set([{ ...visit }]);
    (await open()).write(0, '3');
    await service.save(visit);
    const sentRepresentatives = async () =>
      (await sent()).map((fields) => Object.fromEntries(fields)['comercialDistrib']);
    await org.answer('postFeedback', { status: 500 });
    org.shownMessages.length = 0;
    expect(await service.saveUnsavedInput(visit, '4')).toBe(true);
    expect(await sentRepresentatives()).toEqual(['a1h1']);
    expect(await service.saveUnsavedInput(visit, '3')).toBe(true);
    expect(org.shownMessages).toEqual([]);
    expect(await service.saveUnsavedInput(otherVisit, '3')).toBe(false);
    expect(org.shownMessages).toHaveLength(1);

    await org.client.steer({ answers: [] });
    expect(await service.saveUnsavedInput(otherVisit, '3')).toBe(true);
    expect((await sentRepresentatives()).at(-1)).toBe('a1h2');
  });

  it('is marked as unsaved after the user has chosen another representative, until it is saved again, even if a colleague has chosen a third one', async () => {
    await org.client.steer({ changes: { Event: { Velmo_fld_estado__c: '1' } } });
    await org.download();
    const edits = TestBed.inject(VisitEditsService);
    const isMarked = async () => {
      visit = edits.visit(visit.Id)!;
      return (await open()).text.includes('Sin guardar');
    };
    service.updateDraft(visit.Id, { prepararRuta: '3' });
    expect(await isMarked()).toBe(true);
    await service.save(visit);
    expect(await isMarked()).toBe(false);

    await edits.save(visit.Id, { Velmo_fld_preventa__c: 'a1h2' });
    expect(await isMarked()).toBe(true);
    await org.client.steer({ changes: { Event: { Velmo_fld_preventa__c: 'a1h3' } } });
    await service.save(visit);
    expect(await isMarked()).toBe(false);
  });

  it('combines the answers that a colleague has saved with those of the user', async () => {
    await org.download();
    const storedVisit = TestBed.inject(EventDataService).getEventById(visit.Id)!;
    const colleagueChanges = {
      Velmo_fld_preventa__c: 'a1h3',
      Velmo_fld_preventaSegunGestor__c: 'Iker',
    };
    await org.client.steer({ changes: { Event: colleagueChanges } });
    await org.client.send('POST', '/services/apexrest/postFeedback', {
      body: { idVisita: visit.Id, puntosFuertes: 'Trato', prepararRuta: '2' },
    });
    await org.client.clearRequests();
    service.updateDraft(visit.Id, { prepararRuta: '3' });
    await service.save(
      Object.assign(copyOf(storedVisit), { Velmo_fld_preventaSegunGestor__c: 'Elena' }),
    );
    expect(Object.fromEntries((await sent())[0])).toMatchObject({
      comercialDistrib: 'a1h3',
      comercialDistribuidorTexto: 'Elena',
      puntosFuertes: 'Trato',
      prepararRuta: '3',
    });
  });

  it('keeps the answers if the org rejects them', async () => {
    await org.client.steer({
      answers: [
        {
          match: 'postFeedback',
          status: 200,
          body: { codigoRespuesta: '404', mensajeRespuesta: 'No se ha podido guardar' },
        },
      ],
    });
    (await open()).write(0, '3');
    expect(await service.save(visit)).toBe(false);
    expect(org.shownMessages).toEqual(['Error en servicio: No se ha podido guardar']);
    const form = await open();
    expect(form.values[0]).toBe('3');
    expect(form.buttons).toEqual(['Guardar']);
  });

  it.each([
    ['planned visit', '1', ['Guardar'], [...reportButtons, 'Guardar']],
    ['closed visit', '3', reportButtons, reportButtons],
    ['annulled visit', '4', [], []],
  ])(
    'enables its buttons according to the state of the visit: %s',
    async (_, state, buttonsBefore, buttonsAfter) => {
      const form = await open(state);
      expect(form.buttons).toEqual(buttonsBefore);
      expect(new Set(form.fields.map(({ disabled }) => disabled))).toEqual(
        new Set([state !== '1']),
      );
      service.updateDraft(visit.Id, { prepararRuta: '3' });
      await service.save(visit);
      expect(form.buttons).toEqual(buttonsAfter);
    },
  );
});
