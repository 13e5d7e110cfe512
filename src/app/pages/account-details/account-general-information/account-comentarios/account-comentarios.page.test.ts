import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { render, waitForText, tap, texts, typeInto } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { UserDataService } from '../../../../services/data/user-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountComentariosPage } from './account-comentarios.page';
import { CrearComentarioModalComponent } from './crear-comentario-modal/crear-comentario-modal.component';

const object = 'Velmo_obj_comentarioCuenta__c';
const add = 'Añadir Comentario';
const change = 'Modificar Comentario';
const failed = (task: string) =>
  `Error: Algo ha fallado en el servicio para ${task}: compruebe su conexión o vuelva a intentarlo más tarde.`;

describe('Account comments page', () => {
  const org = useOrg();
  let dialog: HTMLElement | undefined;
  let page: HTMLElement;

  beforeEach(async () => {
    dialog = undefined;
    TestBed.inject(UserDataService).set(await org.client.records('User'));
    await org.client.steer({
      records: { Account: [{ Id: 'bar' }, { Id: 'pub' }], [object]: [comment('Ma%C3%B1ana')] },
    });
    TestBed.inject(NotificationsService).openModal = (_, inputs = {}) =>
      new Promise<undefined>((resolve) => {
        const close = async () => {
          dialog = undefined;
          resolve(undefined);
        };
        dialog = render(CrearComentarioModalComponent, inputs, { close }).nativeElement;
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
  const has = (...comments: string[]) =>
    vi.waitFor(() => expect(texts(page, 'li p')).toEqual(comments));
  const closed = () => vi.waitFor(() => expect(!dialog).toBe(true));
  const typed = () => dialog!.querySelector('textarea')!.value;
  function save(text: string, button = add): void {
    typeInto(dialog!, text);
    tap(dialog!, button, 2);
  }
  const held = async () =>
    (await org.client.records(object)).map((one) => one['Velmo_fld_texto__c']);

  it.each([
    ['Café, ñ y ¿qué?', 'Caf%C3%A9,%20%C3%B1%20y%20%C2%BFqu%C3%A9?'],
    ['Uno\n\n  dos', 'Uno%0A%0A%20%20dos'],
    ['50% dto & 100%25 #1 + %23', '50%25%20dto%20&%20100%2525%20#1%20+%20%2523'],
    ['x'.repeat(255), 'x'.repeat(255)],
  ])('shows a saved comment exactly as it was typed: %j', async (text, stored) => {
    show();
    await has('Mañana');
    await waitForText(page, '9 Marzo 2024');
    tap(page, add);
    save(text);
    await has(text, 'Mañana');
    await closed();
    tap(page, 'editar comentario 1');
    expect(typed()).toBe(text);
    tap(dialog!, change);
    await closed();
    expect(await held()).toEqual(['Ma%C3%B1ana', stored]);
  });

  it('saves a comment with its author and the time at which the page was opened', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 6, 10, 15) });
    show();
    await has('Mañana');
    vi.setSystemTime(new Date(2026, 4, 7));
    tap(page, add);
    save('Uno & dos');
    await has('Uno & dos', 'Mañana');
    tap(page, 'editar comentario 2');
    save('Tarde', change);
    await has('Uno & dos', 'Tarde');
    vi.useRealTimers();
    const author = { Velmo_fld_fecha__c: '2026-05-06T10:15:00', Velmo_fld_usuario__c: 'Ana Ruiz' };
    expect(await org.client.records(object)).toMatchObject([author, author]);
  });

  it('shows comments that were written directly in the org as they are', async () => {
    const texts = ['50% dto', '%E1', 'Hoy'];
    await org.client.steer({ records: { [object]: texts.map((text) => comment(text)) } });
    show();
    await has('Hoy', '%E1', '50% dto');
  });

  it.each(Object.entries(failures))(
    'keeps the typed text in the dialog until it is saved (failure: %s)',
    async (_, failure) => {
      show();
      await has('Mañana');
      await org.answer('textoComentario=Rotura', failure);
      tap(page, add);
      save('Rotura');
      await org.waitForMessages(failed('añadir comentarios'));
      await org.client.steer({ answers: [] });
      expect(typed()).toBe('Rotura');
      save('Rotura de grifo');
      await has('Rotura de grifo', 'Mañana');
      expect(await held()).toEqual(['Ma%C3%B1ana', 'Rotura%20de%20grifo']);
    },
  );

  it('does not save a comment twice if a response is lost', async () => {
    show();
    await has('Mañana');
    const lost = { match: 'textoComentario=Rotura', ...lostResponse, times: 1 };
    const cutOff = { match: 'textoComentario=&', drop: true, times: 1 };
    await org.client.steer({ answers: [lost] });
    tap(page, add);
    save('Rotura');
    await has('Rotura', 'Mañana');

    // The check whether the org has the comment now fails as well.
    await org.client.steer({ answers: [lost, cutOff] });
    tap(page, add);
    save('Rotura total');
    await org.waitForMessages(failed('añadir comentarios'));
    save('Rotura parcial');
    await has('Rotura parcial', 'Rotura', 'Mañana');
    expect(await held()).toEqual(['Ma%C3%B1ana', 'Rotura', 'Rotura%20parcial']);

    // The user closes the dialog. The list then shows what the org has.
    await org.client.steer({ answers: [{ ...lost, match: 'textoComentario=Fuga' }, cutOff] });
    tap(page, 'editar comentario 2');
    save('Fuga', change);
    await org.waitForMessages(failed('añadir comentarios'), failed('modificar el comentario'));
    tap(dialog!, 'Cerrar');
    await has('Rotura parcial', 'Fuga', 'Mañana');
  });

  it('shows duplicates that the browser has sent as one comment, and changes them together', async () => {
    const twice = [comment('Hola'), comment('Hola'), comment('Hola', '2024-03-10T09:00:00')];
    await org.client.steer({ records: { [object]: twice } });
    show();
    await has('Hola', 'Hola');
    tap(page, 'editar comentario 2');
    save('Adiós', change);
    await has('Adiós', 'Hola');
    expect(await held()).toEqual(['Adi%C3%B3s', 'Adi%C3%B3s', 'Hola']);
  });

  it('changes the right comment after a colleague has changed the list', async () => {
    const texts = ['Uno', 'Dos', 'Tres'];
    await org.client.steer({ records: { [object]: texts.map((text) => comment(text)) } });
    show();
    await has('Tres', 'Dos', 'Uno');
    const [, two, three] = await org.client.records(object);
    const changed = { ...three, Velmo_fld_texto__c: 'Tres y medio' };
    await org.client.steer({ records: { [object]: [two, changed, comment('Cuatro')] } });
    tap(page, 'editar comentario 2');
    save('Dos y medio', change);
    await has('Dos y medio', 'Cuatro', 'Tres y medio');

    // A comment without changes is not sent.
    await org.client.steer({ records: { [object]: [comment('Cinco')] } });
    tap(page, 'editar comentario 2');
    tap(dialog!, change);
    await has('Cinco');
    expect(org.shownMessages).toEqual([]);
  });

  it('does not send empty or too long texts, and shows a message if the org rejects one', async () => {
    show();
    await has('Mañana');
    await org.client.clearRequests();
    tap(page, add);
    save('x'.repeat(256));
    const tooLong = 'Aviso: Máximo de 256 caracteres superado. Borre parte del comentario';
    await org.waitForMessages(tooLong);
    expect(typed()).toHaveLength(256);
    save('');
    await vi.waitFor(() => expect(dialog!.querySelector('[data-refusal]')).not.toBeNull());
    tap(dialog!, 'Cerrar');
    await closed();
    expect(await org.client.requests()).toEqual([]);

    await org.answer('textoComentario=No', { body: { codigoRespuesta: 'KO' } });
    tap(page, add);
    save('No');
    await org.waitForMessages(tooLong, 'Aviso: ');
    await has('Mañana');
  });

  it('shows no message if the user has left before the download fails', async () => {
    await org.answer('idCuenta=pub', { ...failures['cut off'], delay: 50 });
    show('pub').destroy();
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(org.shownMessages).toEqual([]);
  });

  it('shows a message and offers a retry if the download fails', async () => {
    await org.answer('idCuenta=pub', failures['cut off']);
    show('pub');
    await waitForText(page, 'No se han podido descargar los comentarios');
    expect(org.shownMessages).toEqual([failed('obtener los comentarios')]);
    await org.client.steer({ answers: [] });
    tap(page, 'Volver a intentarlo');
    await waitForText(page, 'Escriba el primero con «Añadir Comentario»');
  });
});
