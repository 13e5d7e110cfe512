/*
 * Drives the dialog through its rendered fields and button against a test org, then checks which
 * e-mails the org holds and what the user is shown. Opening the dialog already requests the
 * suggested addresses, so a test either waits for them or steers that answer beforehand. The
 * fields are read in screen order, manager first, whereas the sent text starts with the
 * distributor, so the expected orders differ.
 */
import { failures, asJsonText, lostResponse, useOrg } from '../../../../../testing/org';
import { render, tap, typeInto } from '../../../../../testing/screen';
import { CorreosDistribuidoresModalComponent } from './correos-distribuidores-modal.component';

describe('E-mail dialog for a visit report', () => {
  const org = useOrg();
  const close = vi.fn();
  let manager: string;

  beforeEach(async () => {
    // The mock is shared by the tests, so its calls must be cleared for the exact call counts
    // below to hold.
    close.mockReset();
    const [owner] = await org.client.records('User');
    manager = owner['Email'] as string;
    await org.client.steer({
      records: {
        Account: [{ Id: '001D', KX_fld_emailDistribuidor__c: 'pedidos@norte.example' }],
        Event: [
          {
            Id: '00U1',
            OwnerId: owner['Id'],
            Velmo_fld_distribuidor__c: '001D',
            Velmo_fld_estado__c: '3',
          },
        ],
      },
    });
  });

  // The close callback records a copy of the messages shown so far, so a test can tell whether the
  // dialog closed before or after a message.
  function open() {
    const fixture = render(
      CorreosDistribuidoresModalComponent,
      { idVisita: '00U1' },
      { close: async () => close([...org.shownMessages]) },
    );
    const screen = fixture.nativeElement as HTMLElement;
    const fields = () => {
      fixture.detectChanges();
      return [...screen.querySelectorAll('input')];
    };
    return {
      screen,
      get mails() {
        return fields().map(({ value }) => value);
      },
      get error() {
        fixture.detectChanges();
        return screen.querySelector('em')?.textContent;
      },
      async send() {
        // Messages accumulate over several sends, so the count from before the tap is the
        // baseline. The wait ends with a new message, so this helper doesn't suit a send that
        // shows none.
        const messageCount = org.shownMessages.length;
        tap(screen, 'Enviar correo');
        await vi.waitFor(() => expect(org.shownMessages.length).toBeGreaterThan(messageCount));
      },
    };
  }
  const sent = async () =>
    (await org.client.records('EmailMessage')).map(({ ToAddress }) => ToAddress);

  it('sends the report to the distributor, the manager and additional addresses', async () => {
    const modal = open();
    await vi.waitFor(() => expect(modal.mails).toEqual([manager, 'pedidos@norte.example', '']));

    typeInto(modal.screen, 'bar@sol.example; casa@olmo.example ', 'Añadir otros correos:');
    expect(modal.error).toBeUndefined();
    await modal.send();
    expect(await sent()).toEqual([
      `pedidos@norte.example; ${manager}; bar@sol.example; casa@olmo.example`,
    ]);
    expect(org.shownMessages).toEqual(['Mensaje enviado: El informe se ha enviado']);
    // The empty list means that no message had been shown when the dialog closed: the confirmation
    // comes afterwards.
    expect(close).toHaveBeenCalledExactlyOnceWith([]);
    expect(org.loadingTexts).toEqual(['Enviando correo ...']);
  });

  it("keeps what the user has typed or cleared before the org's suggested addresses arrive", async () => {
    await org.answer('getEmailPDFVisitas', { delay: 100 });
    const modal = open();
    // Typing and then clearing leaves an empty text instead of null, and a suggestion replaces
    // only null.
    typeInto(modal.screen, 'x', 'Correo Manager:');
    typeInto(modal.screen, '', 'Correo Manager:');
    await vi.waitFor(() => expect(modal.mails).toEqual(['', 'pedidos@norte.example', '']));
    await modal.send();
    const { url } = (await org.client.requests()).at(-1)!;
    // The parts are visit, distributor, manager and others, so the two empty ones at the end leave
    // ";;".
    expect(url).toMatch(/\?emailString=00U1;pedidos@norte.example;;$/);
  });

  it('warns about an invalid address, but lets the user send the e-mail', async () => {
    await org.answer('getEmailPDFVisitas', failures['cut off']);
    const modal = open();
    await org.waitForMessages(expect.stringContaining('descargar los correos'));
    expect(modal.error).toBeUndefined();
    // Taps directly, because send() would wait for a message, and a send without addresses shows
    // just the warning in the dialog.
    tap(modal.screen, 'Enviar correo');
    expect(modal.error).toBe('Escriba al menos un correo');
    expect(await sent()).toEqual([]);
    typeInto(modal.screen, 'norte', 'Correo Distribuidor:');
    expect(modal.error).toBe('El correo introducido no es correcto');
    await modal.send();
    expect(await sent()).toEqual(['norte']);
  });

  it("keeps the addresses if the e-mail can't be sent, and does not retry by itself", async () => {
    const modal = open();
    await vi.waitFor(() => expect(modal.mails[0]).toBe(manager));
    typeInto(modal.screen, 'otro@norte.example', 'Correo Distribuidor:');
    const rejection = asJsonText({
      codigoRespuesta: '500',
      mensajeRespuesta: 'No se ha podido enviar',
    });
    for (const answer of [rejection, ...Object.values(failures), lostResponse]) {
      await org.answer('sendEmailServ', answer);
      await modal.send();
    }
    expect(org.shownMessages).toEqual([
      'Error: 500: No se ha podido enviar',
      ...Array<unknown>(4).fill(
        expect.stringContaining('Error en la peticion para enviar el correo'),
      ),
    ]);
    // Five sends end in five error messages but one stored e-mail. An error therefore doesn't
    // prove that nothing was sent, and an automatic retry could mail the recipients twice.
    expect(await sent()).toEqual([`otro@norte.example; ${manager}`]);
    expect(modal.mails).toEqual([manager, 'otro@norte.example', '']);
    expect(close).not.toHaveBeenCalled();
  });
});
