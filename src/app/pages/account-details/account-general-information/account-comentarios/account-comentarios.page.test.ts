import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { render, waitForText, tap, texts, typeInto } from '../../../../../testing/screen';
import { pending } from '../../../../../testing/pending';
import { Account } from '../../../../models/account';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { UserDataService } from '../../../../services/data/user-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountComentariosPage } from './account-comentarios.page';
import { CrearComentarioModalComponent } from './crear-comentario-modal/crear-comentario-modal.component';

const object = 'Velmo_obj_comentarioCuenta__c';
const addLabel = 'Añadir Comentario';
const changeLabel = 'Modificar Comentario';
const failureMessage = (task: string) =>
  `Error: Algo ha fallado en el servicio para ${task}: compruebe su conexión o vuelva a intentarlo más tarde.`;

describe('Account comments page', () => {
  const org = useOrg();
  let dialog: HTMLElement | undefined;
  let closeDialog: (result?: true) => Promise<void>;
  let page: HTMLElement;

  beforeEach(async () => {
    dialog = undefined;
    TestBed.inject(UserDataService).set(await org.client.records('User'));
    TestBed.inject(AccountDataService).set([{ Id: 'bar', Name: 'Bar Sol' }]);
    await org.client.steer({
      records: { Account: [{ Id: 'bar' }, { Id: 'pub' }], [object]: [comment('Ma%C3%B1ana')] },
    });
    TestBed.inject(NotificationsService).openModal = (_, inputs = {}) =>
      new Promise<true | undefined>((resolve) => {
        closeDialog = async (result?: true) => {
          dialog = undefined;
          resolve(result);
        };
        dialog = render(CrearComentarioModalComponent, inputs, {
          close: closeDialog,
        }).nativeElement;
      }) as Promise<never>;
  });

  const comment = (text: string, fecha = '2024-03-09T10:15:00') => ({
    Velmo_fld_cuenta__c: 'bar',
    Velmo_fld_texto__c: text,
    Velmo_fld_fecha__c: fecha,
    Velmo_fld_usuario__c: 'Luis Soto',
  });
  function show(Id = 'bar'): ComponentFixture<unknown> {
    const fixture = render(AccountComentariosPage, { account: new Account({ Id }) });
    page = fixture.nativeElement as HTMLElement;
    return fixture;
  }
  const waitForComments = (...comments: string[]) =>
    vi.waitFor(() => expect(texts(page, 'li p')).toEqual(comments));
  const waitUntilClosed = () => vi.waitFor(() => expect(!dialog).toBe(true));
  const dialogText = () => dialog!.querySelector('textarea')!.value;
  function save(text: string, button = addLabel): void {
    typeInto(dialog!, text);
    tap(dialog!, button, 2);
  }
  const storedTexts = async () =>
    (await org.client.records(object)).map((row) => row['Velmo_fld_texto__c']);

  it.each([
    ['Café, ñ y ¿qué?', 'Caf%C3%A9,%20%C3%B1%20y%20%C2%BFqu%C3%A9?'],
    ['Uno\n\n  dos', 'Uno%0A%0A%20%20dos'],
    ['50% dto & 100%25 #1 + %23', '50%25%20dto%20&%20100%2525%20#1%20+%20%2523'],
    ['x'.repeat(255), 'x'.repeat(255)],
  ])('shows a saved comment exactly as it was typed: %j', async (text, stored) => {
    show();
    await waitForComments('Mañana');
    await waitForText(page, '9 Marzo 2024');
    tap(page, addLabel);
    save(text);
    await waitForComments(text, 'Mañana');
    await waitUntilClosed();
    tap(page, 'editar comentario 1');
    expect(dialogText()).toBe(text);
    tap(dialog!, changeLabel);
    await waitUntilClosed();
    expect(await storedTexts()).toEqual(['Ma%C3%B1ana', stored]);
  });

  it('saves a comment with its author and the time at which the page was opened', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 6, 10, 15) });
    show();
    await waitForComments('Mañana');
    vi.setSystemTime(new Date(2026, 4, 7));
    tap(page, addLabel);
    save('Uno & dos');
    await waitForComments('Uno & dos', 'Mañana');
    tap(page, 'editar comentario 2');
    save('Tarde', changeLabel);
    await waitForComments('Uno & dos', 'Tarde');
    vi.useRealTimers();
    const author = { Velmo_fld_fecha__c: '2026-05-06T10:15:00', Velmo_fld_usuario__c: 'Ana Ruiz' };
    expect(await org.client.records(object)).toMatchObject([author, author]);
  });

  it('shows "50% dto" unchanged if somebody wrote it directly in the org, although Velmo stores comments URL-encoded', async () => {
    const texts = ['50% dto', '%E1', 'Hoy'];
    await org.client.steer({ records: { [object]: texts.map((text) => comment(text)) } });
    show();
    await waitForComments('Hoy', '%E1', '50% dto');
  });

  it.each(Object.entries(failures))(
    'keeps the typed text in the dialog until it is saved (failure: %s)',
    async (_, failure) => {
      show();
      await waitForComments('Mañana');
      await org.answer('textoComentario=Rotura', failure);
      tap(page, addLabel);
      save('Rotura');
      await org.waitForMessages(failureMessage('añadir comentarios'));
      await org.client.steer({ answers: [] });
      expect(dialogText()).toBe('Rotura');
      save('Rotura de grifo');
      await waitForComments('Rotura de grifo', 'Mañana');
      expect(await storedTexts()).toEqual(['Ma%C3%B1ana', 'Rotura%20de%20grifo']);
    },
  );

  it('does not save a comment twice if a response is lost', async () => {
    show();
    await waitForComments('Mañana');
    const lost = { match: 'textoComentario=Rotura', ...lostResponse, times: 1 };
    const cutOff = { match: 'textoComentario=&', drop: true, times: 1 };
    await org.client.steer({ answers: [lost] });
    tap(page, addLabel);
    save('Rotura');
    await waitForComments('Rotura', 'Mañana');

    // This time, the request that checks whether the org has saved the comment fails as well.
    await org.client.steer({ answers: [lost, cutOff] });
    tap(page, addLabel);
    save('Rotura total');
    await org.waitForMessages(failureMessage('añadir comentarios'));
    save('Rotura parcial');
    await waitForComments('Rotura parcial', 'Rotura', 'Mañana');
    expect(await storedTexts()).toEqual(['Ma%C3%B1ana', 'Rotura', 'Rotura%20parcial']);

    // If the user closes the dialog after a failure, the list shows the comments that the org has.
    await org.client.steer({ answers: [{ ...lost, match: 'textoComentario=Fuga' }, cutOff] });
    tap(page, 'editar comentario 2');
    save('Fuga', changeLabel);
    await org.waitForMessages(
      failureMessage('añadir comentarios'),
      failureMessage('modificar el comentario'),
    );
    tap(dialog!, 'Cerrar');
    await waitForComments('Rotura parcial', 'Fuga', 'Mañana');
  });

  it('keeps an unsaved comment if the session expires, and does not create it twice', async () => {
    const firstPage = show();
    await waitForComments('Mañana');
    await org.client.steer({
      answers: [
        { match: 'textoComentario=Rotura', ...lostResponse, times: 1 },
        { match: 'textoComentario=&', drop: true, times: 1 },
      ],
    });
    tap(page, addLabel);
    save('Rotura');
    await org.waitForMessages(failureMessage('añadir comentarios'));
    expect(pending()).toEqual(['Comentario: Bar Sol']);
    await closeDialog();
    firstPage.destroy();

    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
    show();
    await waitForComments('Rotura', 'Mañana');
    tap(page, addLabel);
    expect(dialogText()).toBe('Rotura');
    save('Rotura de grifo');
    await waitForComments('Rotura de grifo', 'Mañana');
    expect(pending()).toEqual([]);

    // The user discards a comment by closing its dialog.
    await org.answer('textoComentario=No', { drop: true });
    tap(page, addLabel);
    save('No');
    await vi.waitFor(() => expect(pending()).toHaveLength(1));
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
    tap(dialog!, 'Cerrar');
    await vi.waitFor(() => expect(pending()).toEqual([]));
  });

  it('shows a comment only once if the browser has sent it twice, and changes both copies together', async () => {
    const comments = [comment('Hola'), comment('Hola'), comment('Hola', '2024-03-10T09:00:00')];
    await org.client.steer({ records: { [object]: comments } });
    show();
    await waitForComments('Hola', 'Hola');
    tap(page, 'editar comentario 2');
    save('Adiós', changeLabel);
    await waitForComments('Adiós', 'Hola');
    expect(await storedTexts()).toEqual(['Adi%C3%B3s', 'Adi%C3%B3s', 'Hola']);
  });

  it('changes the right comment even if a colleague has added, changed and deleted others since the list was loaded', async () => {
    const texts = ['Uno', 'Dos', 'Tres'];
    await org.client.steer({ records: { [object]: texts.map((text) => comment(text)) } });
    show();
    await waitForComments('Tres', 'Dos', 'Uno');
    const [, two, three] = await org.client.records(object);
    const changed = { ...three, Velmo_fld_texto__c: 'Tres y medio' };
    await org.client.steer({ records: { [object]: [two, changed, comment('Cuatro')] } });
    tap(page, 'editar comentario 2');
    save('Dos y medio', changeLabel);
    await waitForComments('Dos y medio', 'Cuatro', 'Tres y medio');

    // If the user saves a comment without having changed it, Velmo only refreshes the list of comments.
    await org.client.steer({ records: { [object]: [comment('Cinco')] } });
    tap(page, 'editar comentario 2');
    tap(dialog!, changeLabel);
    await waitForComments('Cinco');
    expect(org.shownMessages).toEqual([]);
  });

  it('does not send empty or too long comments, and shows a message if the org rejects a comment', async () => {
    show();
    await waitForComments('Mañana');
    await org.client.clearRequests();
    tap(page, addLabel);
    save('x'.repeat(256));
    const tooLong = 'Aviso: Máximo de 256 caracteres superado. Borre parte del comentario';
    await org.waitForMessages(tooLong);
    expect(dialogText()).toHaveLength(256);
    save(' \n');
    await vi.waitFor(() => expect(dialog!.querySelector('[data-refusal]')).not.toBeNull());
    tap(dialog!, 'Cerrar');
    await waitUntilClosed();
    expect(await org.client.requests()).toEqual([]);

    await org.answer('textoComentario=No', { body: { codigoRespuesta: 'KO' } });
    tap(page, addLabel);
    save('No');
    await org.waitForMessages(tooLong, 'Aviso: ');
    await waitForComments('Mañana');
  });

  it('shows no message if the user leaves the page before the download of the comments fails', async () => {
    await org.answer('idCuenta=pub', { ...failures['cut off'], delay: 50 });
    show('pub').destroy();
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(org.shownMessages).toEqual([]);
  });

  it('shows a message and offers a retry if the download of the comments fails', async () => {
    await org.answer('idCuenta=pub', failures['cut off']);
    show('pub');
    await waitForText(page, 'No se han podido descargar los comentarios');
    expect(org.shownMessages).toEqual([failureMessage('obtener los comentarios')]);
    await org.client.steer({ answers: [] });
    tap(page, 'Volver a intentarlo');
    await waitForText(page, 'Escriba el primero con «Añadir Comentario»');
  });
});
