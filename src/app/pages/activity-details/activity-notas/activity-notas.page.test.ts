import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../testing/org';
import {
  button,
  render,
  waitForText,
  setInputs,
  tap,
  texts,
  typeInto,
} from '../../../../testing/screen';
import { pending } from '../../../../testing/pending';
import { Event } from '../../../models/event';
import { EventDataService } from '../../../services/data/event-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { VisitFormRegistry } from '../../../services/visits/visit-form-registry';
import { ActivityNotasPage } from './activity-notas.page';
import { AddNotasModalComponent, type EditedNota } from './add-notas-modal.component';

const failureMessage = (task: string) =>
  `Error: Algo ha fallado en el servicio para ${task}: compruebe su conexión o vuelva a intentarlo más tarde.`;

describe('Notes of a visit', () => {
  const org = useOrg();
  /**
   * Texts that the user types and saves, one each time the dialog opens. After the last text, the user closes
   * the dialog.
   */
  let enteredTexts: string[];
  /** Title, text and buttons of the dialog, each time it opened. */
  let openedDialogs: unknown[][];

  beforeEach(async () => {
    enteredTexts = [];
    openedDialogs = [];
    await org.client.steer({
      records: {
        Event: [{ Id: 'bar' }, { Id: 'pub' }],
        Velmo_obj_notaVisita__c: [
          { Velmo_fld_visita__c: 'bar', Velmo_fld_texto__c: 'Ma%C3%B1ana' },
          { Velmo_fld_visita__c: 'pub', Velmo_fld_texto__c: 'Lunes' },
        ],
      },
    });
    TestBed.inject(NotificationsService).openModal = (_, inputs = {}) =>
      new Promise<never>((resolve) => {
        const close = async (result?: EditedNota) => resolve(result as never);
        const modal = render(AddNotasModalComponent, inputs, { close });
        const screen = modal.nativeElement as HTMLElement;
        const { value } = screen.querySelector('textarea')!;
        const buttons = texts(screen, 'ion-button');
        openedDialogs.push([screen.querySelector('h2')!.textContent, value, ...buttons]);
        const text = enteredTexts.shift();
        typeInto(screen, text ?? value);
        tap(screen, text === undefined ? 'Cerrar' : buttons[0], 2);
        // The dialog stays open if the text is too long, so close it. Don't use `tap`, because the test can end
        // before this timer, and `tap` would then start the next test's module too early.
        setTimeout(() => button(screen, 'Cerrar')!.click());
      });
  });

  function show(Id = 'bar', inputs: Record<string, unknown> = {}) {
    const fixture = TestBed.createComponent(ActivityNotasPage);
    const set = (id: string, { state = '1', ...others }: Record<string, unknown> = {}) => {
      const eventSF = new Event({ Id: id, Velmo_fld_estado__c: state });
      setInputs(fixture, { eventSF, ...others });
    };
    set(Id, inputs);
    fixture.autoDetectChanges();
    const screen = fixture.nativeElement as HTMLElement;
    return {
      set,
      screen,
      names: () =>
        [...screen.querySelectorAll<HTMLElement>('button, ion-button')].map(
          (button) => button.ariaLabel ?? button.textContent.trim(),
        ),
      waitForNotes: (...notes: string[]) =>
        vi.waitFor(() => expect(texts(screen, 'li p')).toEqual(notes)),
    };
  }
  const storedTexts = async () =>
    (await org.client.records('Velmo_obj_notaVisita__c'))
      .filter((note) => note['Velmo_fld_visita__c'] === 'bar')
      .map((note) => note['Velmo_fld_texto__c']);

  it.each([
    ['Café, ñ y ¿qué?', 'Caf%C3%A9,%20%C3%B1%20y%20%C2%BFqu%C3%A9?'],
    ['Uno\n\n  dos', 'Uno%0A%0A%20%20dos'],
    ['5%25 y 100%', '5%2525%20y%20100%25'],
    ['&#+=?/;:@$', '&#+=?/;:@$'],
    ['<b>"Salud"</b> 🍺', '%3Cb%3E%22Salud%22%3C/b%3E%20%F0%9F%8D%BA'],
    ['x'.repeat(256), 'x'.repeat(256)],
  ])('keep their text exactly as typed: %j', async (text, stored) => {
    const page = show();
    await page.waitForNotes('Mañana');
    enteredTexts = ['x', text];
    tap(page.screen, 'Añadir Nota', 2);
    await page.waitForNotes('Mañana', 'x');
    tap(page.screen, 'Editar nota 2');
    await page.waitForNotes('Mañana', text);
    tap(page.screen, 'Editar nota 2');
    expect(openedDialogs).toEqual([
      ['Añadir Nota', '', 'Añadir Nota'],
      ['Modificar Nota', 'x', 'Modificar Nota'],
      ['Modificar Nota', text, 'Modificar Nota'],
    ]);
    expect(await storedTexts()).toEqual(['Ma%C3%B1ana', stored]);
    expect(org.shownMessages).toEqual([]);
  });

  const noList = { body: { codigoRespuesta: 'OK', listadoNotas: null } };
  it.each([...Object.entries(failures), ['without a list', noList]])(
    'stay in the dialog after a failed request, and are created only once (failure: %s)',
    async (_, failure) => {
      const page = show();
      await page.waitForNotes('Mañana');
      await org.answer('textoNota=Rotura', { ...failure, times: 2 });
      enteredTexts = ['Rotura', 'Rotura', 'Rotura de grifo'];
      tap(page.screen, 'Añadir Nota');
      await page.waitForNotes('Mañana', 'Rotura de grifo');
      expect(openedDialogs.map(([title, text]) => [title, text])).toEqual([
        ['Añadir Nota', ''],
        ['Añadir Nota', 'Rotura'],
        ['Añadir Nota', 'Rotura'],
      ]);
      expect(org.shownMessages).toEqual([
        failureMessage('añadir nota'),
        failureMessage('añadir nota'),
      ]);
      expect(await storedTexts()).toEqual(['Ma%C3%B1ana', 'Rotura%20de%20grifo']);
    },
  );

  it('are not created twice after a lost response', async () => {
    const page = show();
    await page.waitForNotes('Mañana');
    await org.answer('textoNota=Rotura', { ...lostResponse, times: 1 });
    enteredTexts = ['Rotura'];
    tap(page.screen, 'Añadir Nota');
    await page.waitForNotes('Mañana', 'Rotura');
    expect(org.shownMessages).toEqual([]);

    // This time, the org saves "Rotura", but its response is lost, and so is the list of notes that Velmo
    // requests to check this. The user then changes the text to "Rotura total", and the response to the
    // change is lost too.
    const cutOff = { match: 'textoNota=&', drop: true, times: 1 };
    await org.client.steer({
      answers: [{ match: 'textoNota=Rotura', ...lostResponse, times: 2 }, cutOff],
    });
    enteredTexts = ['Rotura', 'Rotura total'];
    tap(page.screen, 'Añadir Nota');
    await page.waitForNotes('Mañana', 'Rotura', 'Rotura total');
    expect(org.shownMessages).toEqual([failureMessage('añadir nota')]);
    expect(await storedTexts()).toEqual(['Ma%C3%B1ana', 'Rotura', 'Rotura%20total']);

    // If the user closes the dialog after a failure, the list shows the notes that the org has.
    await org.client.steer({
      answers: [{ match: 'textoNota=Fuga', ...lostResponse, times: 1 }, cutOff],
    });
    enteredTexts = ['Fuga'];
    tap(page.screen, 'Editar nota 2');
    await page.waitForNotes('Mañana', 'Fuga', 'Rotura total');
  });

  it('are kept if the session expires before they are saved, until the user saves or discards them', async () => {
    TestBed.inject(EventDataService).set([{ Id: 'bar', Subject: 'Despacho' }]);
    const page = show();
    await page.waitForNotes('Mañana');
    await org.client.steer({
      answers: [
        { match: 'textoNota=Rotura', ...lostResponse, times: 1 },
        { match: 'textoNota=&', drop: true, times: 1 },
      ],
    });
    enteredTexts = ['Rotura'];
    const { openModal } = TestBed.inject(NotificationsService);
    // The session expires while the note is being saved. The dialog is then closed without a result.
    const expired = vi.spyOn(TestBed.inject(NotificationsService), 'openModal');
    expired.mockImplementationOnce(openModal).mockResolvedValueOnce(undefined);
    tap(page.screen, 'Añadir Nota');
    await vi.waitFor(() => expect(expired).toHaveBeenCalledTimes(2));
    expect(pending()).toEqual(['Nota: Despacho']);
    const forms = TestBed.inject(VisitFormRegistry);
    const isRefused = (Id: string) => !!forms.findValidationError(new Event({ Id }));
    expect(['bar', 'pub'].map(isRefused)).toEqual([true, false]);

    // The org has the note already, so it must not be created again. The user can save it even if a colleague has
    // closed the visit.
    enteredTexts = ['Rotura de grifo'];
    tap(show('bar', { state: '3' }).screen, 'Añadir Nota');
    await vi.waitFor(() => expect(pending()).toEqual([]));
    expect(openedDialogs.at(-1)!.slice(0, 2)).toEqual(['Añadir Nota', 'Rotura']);
    expect(await storedTexts()).toEqual(['Ma%C3%B1ana', 'Rotura%20de%20grifo']);
  });

  it('are not saved if they are too long or rejected by the org, and the user is told', async () => {
    const page = show();
    await page.waitForNotes('Mañana');
    const notes = ['Ma%C3%B1ana', 'Tarde'].map((Velmo_fld_texto__c) => ({
      Velmo_fld_visita__c: 'bar',
      Velmo_fld_texto__c,
    }));
    await org.client.steer({
      records: { Velmo_obj_notaVisita__c: notes },
      answers: [{ match: 'textoNota=No', body: { codigoRespuesta: 'KO' } }],
    });
    enteredTexts = ['No', 'x'.repeat(257)];
    tap(page.screen, 'Añadir Nota');
    // After the user has closed the dialog, the list shows the notes that the org has.
    await page.waitForNotes('Mañana', 'Tarde');
    const tooLong = 'Aviso: Máximo de 256 caracteres superado. Borre parte de la nota';
    expect(org.shownMessages).toEqual(['Aviso: ', tooLong]);
    expect(await storedTexts()).toHaveLength(2);
  });

  it("can't be saved without a text", async () => {
    const page = show();
    await page.waitForNotes('Mañana');
    await org.client.clearRequests();
    enteredTexts = [' \n'];
    tap(page.screen, 'Añadir Nota');
    await vi.waitFor(() => expect(TestBed.inject(RefusedFieldsService).messages().size).toBe(1));
    expect(await org.client.requests()).toEqual([]);
  });

  it('are read-only after the visit is closed, unless the user has opened the closed visit in order to add notes', async () => {
    const page = show('bar', { state: '3' });
    await page.waitForNotes('Mañana');
    expect(page.names()).toEqual(['Editar nota 1']);
    tap(page.screen, 'Editar nota 1');
    await vi.waitFor(() => expect(openedDialogs).toEqual([['Modificar Nota', 'Mañana']]));

    const past = show('pub', { state: '3', tengoQueVolver: true });
    await past.waitForNotes('Lunes');
    expect(past.names()).toEqual(['Añadir Nota', 'Editar nota 1']);
    // Text that ends with half an emoji. Some keyboards leave this half when the user deletes an emoji.
    enteredTexts = ['Martes \ud83c'];
    tap(past.screen, 'Añadir Nota');
    await past.waitForNotes('Lunes', 'Martes \ufffd');
  });

  it('are not replaced by a late response for the previously shown visit, and a failed download does not look like an empty list', async () => {
    await org.answer('idVisita=bar', { delay: 100 });
    const page = show();
    await waitForText(page.screen, 'Descargando notas');
    page.set('pub');
    await page.waitForNotes('Lunes');
    await new Promise((resolve) => setTimeout(resolve, 150));
    await page.waitForNotes('Lunes');

    await org.answer('idVisita=bar', { drop: true });
    page.set('bar');
    await waitForText(page.screen, 'No se han podido descargar las notas');
    expect(org.shownMessages).toEqual([failureMessage('obtener las notas de una visita')]);
    await org.client.steer({ answers: [], records: { Velmo_obj_notaVisita__c: [] } });
    tap(page.screen, 'Volver a intentarlo');
    await waitForText(page.screen, 'La visita no tiene notas.');

    page.set('unknown');
    await waitForText(page.screen, 'No se han podido descargar las notas');
    expect(org.shownMessages.at(-1)).toBe('Aviso: ');
  });
});
