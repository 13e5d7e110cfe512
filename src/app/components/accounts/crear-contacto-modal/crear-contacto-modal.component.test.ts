/*
 * Tests the contact form through its screen and against a test org. Each test opens the form on a
 * new or a stored contact, fills fields by their labels and taps a button, then compares the
 * messages, the requests, the contact store and the org's records. `form` and `close` are shared:
 * `open` replaces the first and resets the second, so a test can open the form several times and
 * its checks concern the latest opening.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import { field, fill, render, tap, texts, typeInto } from '../../../../testing/screen';
import type { Contact } from '../../../models/contact';
import { ContactDataService } from '../../../services/data/contact-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { CrearContactoModalComponent } from './crear-contacto-modal.component';

describe('Contact form', () => {
  const org = useOrg();
  const close = vi.fn();
  let contacts: ContactDataService;
  let form: ComponentFixture<CrearContactoModalComponent>;

  // The store and the picklist must be loaded before a form opens. Clearing comes last, so that no
  // request from this preparation stays in the log.
  beforeEach(async () => {
    contacts = TestBed.inject(ContactDataService);
    contacts.set(await org.client.records('Contact'));
    await TestBed.inject(PicklistsService).download('Contact');
    await org.client.clearRequests();
  });

  function open(contacto: Contact): void {
    // `press` counts the calls of `close`, so a call left from an earlier opening would end its
    // wait too soon.
    close.mockReset();
    form = render(CrearContactoModalComponent, { contacto }, { close });
  }
  const openNew = async () => {
    const [{ Id }] = await org.client.records('Account');
    // The form never sets `AccountId` itself, so a new contact must bring it along.
    open(Object.assign(contacts.create(), { AccountId: Id }));
  };
  // Taps a button and waits for the outcome, which is either a closed form or a message. A message
  // from an earlier press also ends the wait, so empty `org.shownMessages` before pressing again.
  async function press(name = 'Guardar'): Promise<void> {
    tap(form, name);
    await vi.waitFor(() =>
      expect(close.mock.calls.length + org.shownMessages.length).toBeGreaterThan(0),
    );
  }
  const sentRequests = async () => (await org.writes()).map(({ method, body }) => [method, body]);

  const irene = { 'Nombre (*)': 'Irene', 'Apellidos (*)': 'Sanz', 'Email (*)': 'IRENE@SOL.ES ' };

  // The first case has two errors but reports only the name, because the check for empty fields
  // returns before the check of the address format. In the second, the single space is trimmed to
  // an empty text and counts as missing.
  it.each([
    [
      { 'Nombre (*)': '', 'Email (*)': 'irene@sol' },
      'Deben cumplimentarse los campos obligatorios: Nombre',
    ],
    [{ 'Email (*)': ' ' }, 'Deben cumplimentarse los campos obligatorios: Email'],
    [{ 'Email (*)': 'irene@sol.e' }, 'Email con formato incorrecto'],
  ])('stays open with the input %j, and shows "%s"', async (invalidValues, message) => {
    await openNew();
    fill(form, { ...irene, ...invalidValues });
    await press();
    expect(org.shownMessages).toEqual([`Aviso: ${message}`]);
    expect(texts(form, '[data-refusal] label')).toHaveLength(1);
    expect(close).not.toHaveBeenCalled();
    expect(await sentRequests()).toEqual([]);
  });

  it.each(Object.entries(failures))(
    'keeps the typed text after a failed save (%s), and creates only one contact when the user tries again',
    async (_, failure) => {
      await openNew();
      const previousCount = contacts.getContacts().length;
      fill(form, { ...irene, 'Teléfono 5': '600 1' });
      // Only the first POST fails, so the second press reaches a working org.
      await org.answer('POST', { ...failure, times: 1 });
      await press();
      expect(org.shownMessages).toEqual([expect.stringContaining('guardar el contacto')]);
      expect(close).not.toHaveBeenCalled();
      expect(contacts.getContacts()).toHaveLength(previousCount);

      // Without this, the next `press` would see the old message and return before the second save
      // has finished.
      org.shownMessages.length = 0;
      await press();
      expect(org.shownMessages).toEqual([]);
      const createdContact = contacts.getContacts().at(-1)!;
      expect(contacts.getContacts()).toHaveLength(previousCount + 1);
      const orgContacts = await org.client.records('Contact');
      expect(orgContacts).toHaveLength(previousCount + 1);
      // The org's record has the address in lower case, unlike the request below. The pattern for
      // the creation date allows no milliseconds or time zone after the time.
      expect(orgContacts.at(-1)).toMatchObject({
        Id: createdContact.Id,
        AccountId: createdContact.AccountId,
        Email: 'irene@sol.es',
        Velmo_fld_telefono5__c: '600 1',
        Velmo_fld_fechaAlta__c: expect.stringMatching(/^[\d-]{10}T[\d:]{8}$/),
        Receptor_de_email__c: false,
      });
      // The HTTP request that creates the contact also contains the empty fields.
      expect((await sentRequests())[0]).toEqual([
        'POST',
        expect.objectContaining({
          Phone: null,
          Velmo_fld_otroCargo__c: null,
          Email: 'IRENE@SOL.ES',
        }),
      ]);
    },
  );

  it('sends only the changed fields of a contact, even if the user has just created it', async () => {
    await openNew();
    fill(form, irene);
    await press();
    // Removes the POST of the creation, so that the list below contains only the second save.
    await org.client.clearRequests();
    open(contacts.getContacts().at(-1)!);
    fill(form, { 'Teléfono 5': '600 1' });
    await press();
    expect(await sentRequests()).toEqual([['PATCH', { Velmo_fld_telefono5__c: '600 1' }]]);
  });

  it('saves contacts with the name of another one, although the org warns about duplicates', async () => {
    const [existingContact] = contacts.getContacts();
    // Two new contacts and one renamed contact make the three expected below. That count also
    // needs initial data without an "Irene".
    for (const openForm of [openNew, openNew, () => open(existingContact)]) {
      await openForm();
      fill(form, irene);
      await press();
    }
    expect(org.shownMessages).toEqual([]);
    const orgContacts = await org.client.records('Contact');
    expect(orgContacts.filter((contact) => contact['FirstName'] === 'Irene')).toHaveLength(3);
  });

  it('marks a field whose value the org has rejected, until the user changes it', async () => {
    open(contacts.getContacts()[0]);
    const markedFields = () => {
      form.detectChanges();
      return texts(form, '[data-refusal] label');
    };
    // These 300 characters pass the form's own checks, which only look for an empty name, so the
    // refusal comes from the org.
    fill(form, { 'Nombre (*)': 'Irene '.repeat(50) });
    await press();
    expect(org.shownMessages).toEqual([
      expect.stringMatching(/para guardar el contacto: Texto demasiado largo: .* en «Nombre»/),
    ]);
    expect(markedFields()).toEqual(['Nombre (*)']);
    // Typing alone removes the mark, without another save.
    typeInto(form, 'Irene', 'Nombre');
    expect(markedFields()).toEqual([]);
  });

  it('leaves the stored contact unchanged until the save, and sends only the changed fields', async () => {
    const [contact] = contacts.getContacts();
    // Keeps the old name as a separate value, because a successful save changes this same
    // `contact` object, as the last check shows.
    const { FirstName } = contact;
    open(contact);
    fill(form, { 'Nombre (*)': 'Otra' });
    await press('Cerrar');
    expect([contact.FirstName, await sentRequests()]).toEqual([FirstName, []]);

    // If the org rejects a change, the page "Sincronizar" lists it until the user closes the form.
    open(contact);
    fill(form, { 'Nombre (*)': 'Otra' });
    await org.answer('PATCH', { ...failures['refused by status'], times: 1 });
    await press();
    // The list shows the stored name, not the rejected "Otra".
    expect(pending()).toEqual([`Contacto: ${FirstName} ${contact.LastName}`]);
    org.shownMessages.length = 0;
    form.destroy();
    expect(pending()).toEqual([]);
    // Drops the rejected PATCH from the log before the requests are compared again.
    await org.client.clearRequests();

    open(contact);
    fill(form, { Cargo: '5', 'Otro cargo': 'Sumiller', ...irene });
    // The field "Otro cargo" is for jobs that aren't in the list "Cargo". The form shows it only for the code
    // "5".
    fill(form, { Cargo: '2' });
    expect(field(form, 'Otro cargo')).toBeUndefined();
    await press();
    // "Sumiller" is not sent: the change to code "2" empties that text, so the field no longer
    // counts as changed.
    expect(await sentRequests()).toEqual([
      [
        'PATCH',
        {
          FirstName: 'Irene',
          LastName: 'Sanz',
          Email: 'IRENE@SOL.ES',
          Velmo_fld_cargo__c: '2',
        },
      ],
    ]);
    expect(contact.FirstName).toBe('Irene');
  });
});
