import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, lostAnswer, useOrg } from '../../../../../testing/org';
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

const tapIn = (screen: HTMLElement, name: string) =>
  [...screen.querySelectorAll<HTMLElement>('button, ion-button')]
    .find((button) => (button.ariaLabel ?? button.textContent).trim() === name)!
    .click();

describe('the comments on an account', () => {
  const org = useOrg();
  /** The dialog that stands open. */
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
        const modal = TestBed.createComponent(CrearComentarioModalComponent);
        for (const [name, value] of Object.entries(inputs))
          modal.componentRef.setInput(name, value);
        modal.componentInstance.close = () => {
          dialog = undefined;
          resolve(undefined);
          return Promise.resolve();
        };
        modal.autoDetectChanges();
        dialog = modal.nativeElement as HTMLElement;
      }) as Promise<never>;
  });

  const comment = (text: string, fecha = '2024-03-09T10:15:00') => ({
    Velmo_fld_cuenta__c: 'bar',
    Velmo_fld_texto__c: text,
    Velmo_fld_fecha__c: fecha,
    Velmo_fld_usuario__c: 'Luis Soto',
  });
  function show(Id = 'bar'): ComponentFixture<unknown> {
    const fixture = TestBed.createComponent(AccountComentariosPage);
    fixture.componentRef.setInput('account', new Account({ Id }));
    fixture.autoDetectChanges();
    page = fixture.nativeElement as HTMLElement;
    return fixture;
  }
  const says = (text: string) => vi.waitFor(() => expect(page.textContent).toContain(text));
  const has = (...texts: string[]) =>
    vi.waitFor(() =>
      expect([...page.querySelectorAll('li p')].map((one) => one.textContent)).toEqual(texts),
    );
  /** After a message has been closed, the dialog takes taps again. */
  async function told(...texts: string[]): Promise<void> {
    await vi.waitFor(() => expect(org.told).toEqual(texts));
    await new Promise((resolve) => setTimeout(resolve));
  }
  const closed = () => vi.waitFor(() => expect(!dialog).toBe(true));
  const field = () => dialog!.querySelector('textarea')!;
  function save(text: string, button = add): void {
    const screen = dialog!;
    field().value = text;
    field().dispatchEvent(new Event('input'));
    tapIn(screen, button);
    tapIn(screen, button);
  }
  const held = async () =>
    (await org.client.records(object)).map((one) => one['Velmo_fld_texto__c']);

  it.each([
    ['Café, ñ y ¿qué?', 'Caf%C3%A9,%20%C3%B1%20y%20%C2%BFqu%C3%A9?'],
    ['Uno\n\n  dos', 'Uno%0A%0A%20%20dos'],
    ['50% dto & 100%25 #1 + %23', '50%25%20dto%20&%20100%2525%20#1%20+%20%2523'],
    ['x'.repeat(255), 'x'.repeat(255)],
  ])('come back as typed: %j', async (text, stored) => {
    show();
    await has('Mañana');
    await says('9 Marzo 2024');
    tapIn(page, add);
    save(text);
    await has(text, 'Mañana');
    await closed();
    tapIn(page, 'editar comentario 1');
    expect(field().value).toBe(text);
    tapIn(dialog!, change);
    await closed();
    expect(await held()).toEqual(['Ma%C3%B1ana', stored]);
  });

  it('carry who wrote them, and the time at which the page was opened', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 6, 10, 15) });
    show();
    await has('Mañana');
    vi.setSystemTime(new Date(2026, 4, 7));
    tapIn(page, add);
    save('Uno & dos');
    await has('Uno & dos', 'Mañana');
    tapIn(page, 'editar comentario 2');
    save('Tarde', change);
    await has('Uno & dos', 'Tarde');
    vi.useRealTimers();
    const author = { Velmo_fld_fecha__c: '2026-05-06T10:15:00', Velmo_fld_usuario__c: 'Ana Ruiz' };
    expect(await org.client.records(object)).toMatchObject([author, author]);
  });

  it('are shown as the org has them where they were not written with Velmo', async () => {
    const texts = ['50% dto', '%E1', 'Hoy'];
    await org.client.steer({ records: { [object]: texts.map((text) => comment(text)) } });
    show();
    await has('Hoy', '%E1', '50% dto');
  });

  it.each(Object.entries(failures))('stay open until they are saved: %s', async (_, failure) => {
    show();
    await has('Mañana');
    await org.answer('textoComentario=Rotura', failure);
    tapIn(page, add);
    save('Rotura');
    await told(failed('añadir comentarios'));
    await org.client.steer({ answers: [] });
    expect(field().value).toBe('Rotura');
    save('Rotura de grifo');
    await has('Rotura de grifo', 'Mañana');
    expect(await held()).toEqual(['Ma%C3%B1ana', 'Rotura%20de%20grifo']);
  });

  it('are not made twice when an answer is lost', async () => {
    show();
    await has('Mañana');
    const lost = { match: 'textoComentario=Rotura', ...lostAnswer, times: 1 };
    const cutOff = { match: 'textoComentario=&', drop: true, times: 1 };
    await org.client.steer({ answers: [lost] });
    tapIn(page, add);
    save('Rotura');
    await has('Rotura', 'Mañana');

    // Nor can anybody ask at once.
    await org.client.steer({ answers: [lost, cutOff] });
    tapIn(page, add);
    save('Rotura total');
    await told(failed('añadir comentarios'));
    save('Rotura parcial');
    await has('Rotura parcial', 'Rotura', 'Mañana');
    expect(await held()).toEqual(['Ma%C3%B1ana', 'Rotura', 'Rotura%20parcial']);

    // The user gives up, and sees what the org has.
    await org.client.steer({ answers: [{ ...lost, match: 'textoComentario=Fuga' }, cutOff] });
    tapIn(page, 'editar comentario 2');
    save('Fuga', change);
    await told(failed('añadir comentarios'), failed('modificar el comentario'));
    tapIn(dialog!, 'Cerrar');
    await has('Rotura parcial', 'Fuga', 'Mañana');
  });

  it('that a browser has sent twice are one for the user', async () => {
    const twice = [comment('Hola'), comment('Hola'), comment('Hola', '2024-03-10T09:00:00')];
    await org.client.steer({ records: { [object]: twice } });
    show();
    await has('Hola', 'Hola');
    tapIn(page, 'editar comentario 2');
    save('Adiós', change);
    await has('Adiós', 'Hola');
    expect(await held()).toEqual(['Adi%C3%B3s', 'Adi%C3%B3s', 'Hola']);
  });

  it('are changed where they stand, whatever a colleague has done to the list since', async () => {
    const texts = ['Uno', 'Dos', 'Tres'];
    await org.client.steer({ records: { [object]: texts.map((text) => comment(text)) } });
    show();
    await has('Tres', 'Dos', 'Uno');
    const [, two, three] = await org.client.records(object);
    const changed = { ...three, Velmo_fld_texto__c: 'Tres y medio' };
    await org.client.steer({ records: { [object]: [two, changed, comment('Cuatro')] } });
    tapIn(page, 'editar comentario 2');
    save('Dos y medio', change);
    await has('Dos y medio', 'Cuatro', 'Tres y medio');

    // Nor is one sent that was only looked at.
    await org.client.steer({ records: { [object]: [comment('Cinco')] } });
    tapIn(page, 'editar comentario 2');
    tapIn(dialog!, change);
    await has('Cinco');
    expect(org.told).toEqual([]);
  });

  it('are sent only with a text that the org can take', async () => {
    show();
    await has('Mañana');
    await org.client.forgetRequests();
    tapIn(page, add);
    save('x'.repeat(256));
    const tooLong = 'Aviso: Máximo de 256 caracteres superado. Borre parte del comentario';
    await told(tooLong);
    expect(field().value).toHaveLength(256);
    save('');
    await vi.waitFor(() => expect(dialog!.querySelector('[data-refusal]')).not.toBeNull());
    tapIn(dialog!, 'Cerrar');
    await closed();
    expect(await org.client.requests()).toEqual([]);

    await org.answer('textoComentario=No', { body: { codigoRespuesta: 'KO' } });
    tapIn(page, add);
    save('No');
    await told(tooLong, 'Aviso: ');
    await has('Mañana');
  });

  it('are not missed by who has left', async () => {
    await org.answer('idCuenta=pub', { ...failures['cut off'], delay: 50 });
    show('pub').destroy();
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(org.told).toEqual([]);
  });

  it('can be asked for again, and are missed', async () => {
    await org.answer('idCuenta=pub', failures['cut off']);
    show('pub');
    await says('No se han podido descargar los comentarios');
    expect(org.told).toEqual([failed('obtener los comentarios')]);
    await org.client.steer({ answers: [] });
    tapIn(page, 'Volver a intentarlo');
    await says('Escriba el primero con «Añadir Comentario»');
  });
});
