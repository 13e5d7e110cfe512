import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { failures, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import type { Contact } from '../../../models/contact';
import { ContactDataService } from '../../../services/data/contact-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { FieldDirective } from '../../basics/inputs/field.directive';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { CrearContactoModalComponent } from './crear-contacto-modal.component';

describe('the form of a contact person', () => {
  const org = useOrg();
  const close = vi.fn();
  let contacts: ContactDataService;
  let form: ComponentFixture<CrearContactoModalComponent>;

  beforeEach(async () => {
    contacts = TestBed.inject(ContactDataService);
    contacts.set(await org.client.records('Contact'));
    await TestBed.inject(PicklistsService).download('Contact');
    await org.client.forgetRequests();
  });

  function open(contacto: Contact): void {
    close.mockReset();
    form = TestBed.createComponent(CrearContactoModalComponent);
    vi.spyOn(form.componentInstance, 'close').mockImplementation(close);
    form.componentRef.setInput('contacto', contacto);
    form.detectChanges();
  }
  const openNew = async () => {
    const [{ Id }] = await org.client.records('Account');
    open(Object.assign(contacts.create(), { AccountId: Id }));
  };
  const fields = () =>
    [GenericInputComponent, SelectInputComponent].flatMap((type) =>
      form.debugElement
        .queryAll(By.directive(type))
        .map(({ componentInstance }) => componentInstance as GenericInputComponent),
    );
  function fill(values: Record<string, string>): void {
    for (const [title, value] of Object.entries(values)) {
      fields()
        .find((field: FieldDirective) => field.title() === title)!
        .data.set(value);
      form.detectChanges();
    }
  }
  async function press(control = 'ion-button'): Promise<void> {
    form.debugElement.query(By.css(control)).nativeElement.click();
    await vi.waitFor(() => expect(close.mock.calls.length + org.told.length).toBeGreaterThan(0));
  }
  const sent = async () =>
    (await org.client.requests())
      .filter(({ method }) => method !== 'GET')
      .map(({ method, body }) => [method, body]);

  const irene = { 'Nombre (*)': 'Irene', 'Apellidos (*)': 'Sanz', 'Email (*)': 'IRENE@SOL.ES' };

  it.each([
    [
      { 'Nombre (*)': '', 'Email (*)': 'irene@sol' },
      'Deben cumplimentarse los campos obligatorios: Nombre',
    ],
    [{ 'Email (*)': '' }, 'Deben cumplimentarse los campos obligatorios: Email'],
    [{ 'Email (*)': 'irene@sol.e' }, 'Email con formato incorrecto'],
  ])('stays open with %j', async (wrong, message) => {
    await openNew();
    fill({ ...irene, ...wrong });
    await press();
    expect(org.told).toEqual([`Aviso: ${message}`]);
    expect(close).not.toHaveBeenCalled();
    expect(await sent()).toEqual([]);
  });

  it.each(Object.entries(failures))(
    'keeps what was typed when the answer is %s, and makes one contact',
    async (_, answer) => {
      await openNew();
      const before = contacts.getContacts().length;
      fill({ ...irene, 'Teléfono 5': '600 1' });
      await org.answer('POST', { ...answer, times: 1 });
      await press();
      expect(org.told).toEqual([expect.stringContaining('guardar el contacto')]);
      expect(close).not.toHaveBeenCalled();
      expect(contacts.getContacts()).toHaveLength(before);

      org.told.length = 0;
      await press();
      expect(org.told).toEqual([]);
      const made = contacts.getContacts().at(-1)!;
      expect(contacts.getContacts()).toHaveLength(before + 1);
      const held = await org.client.records('Contact');
      expect(held).toHaveLength(before + 1);
      expect(held.at(-1)).toMatchObject({
        Id: made.Id,
        AccountId: made.AccountId,
        Email: 'IRENE@SOL.ES',
        Velmo_fld_telefono5__c: '600 1',
        Velmo_fld_fechaAlta__c: expect.stringMatching(/^[\d-]{10}T[\d:]{8}$/),
        Receptor_de_email__c: false,
      });
      // What is empty goes too.
      expect((await sent())[0]).toEqual([
        'POST',
        expect.objectContaining({
          Phone: null,
          Velmo_fld_otroCargo__c: null,
          Email: 'IRENE@SOL.ES',
        }),
      ]);
    },
  );

  it('shows what the org finds wrong, until that was changed', async () => {
    open(contacts.getContacts()[0]);
    const marked = () => {
      form.detectChanges();
      return [...form.nativeElement.querySelectorAll('[data-refusal]')].map(
        (field: HTMLElement) => field.querySelector('label')!.textContent,
      );
    };
    fill({ 'Nombre (*)': 'Irene '.repeat(50) });
    await press();
    expect(org.told).toEqual([
      expect.stringMatching(/para guardar el contacto: FirstName: el texto es demasiado largo/),
    ]);
    expect(marked()).toEqual(['Nombre (*)']);
    const field = form.nativeElement.querySelector('[data-refusal] input') as HTMLInputElement;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    expect(marked()).toEqual([]);
  });

  it('changes what it shows and nothing else, once it is saved', async () => {
    const [contact] = contacts.getContacts();
    const { FirstName } = contact;
    open(contact);
    fill({ 'Nombre (*)': 'Otra' });
    await press('[aria-label=Cerrar]');
    expect([contact.FirstName, await sent()]).toEqual([FirstName, []]);

    // What the org has refused is pending until the form is gone, whoever has closed it.
    open(contact);
    fill({ 'Nombre (*)': 'Otra' });
    await org.answer('PATCH', { ...failures['refused by status'], times: 1 });
    await press();
    expect(pending()).toEqual([`Contacto: ${FirstName} ${contact.LastName}`]);
    org.told.length = 0;
    form.destroy();
    expect(pending()).toEqual([]);
    await org.client.forgetRequests();

    open(contact);
    fill({ Cargo: '5', 'Otro cargo': 'Sumiller', ...irene });
    // Another position has no name of its own.
    fill({ Cargo: '2' });
    expect(fields().map((field) => field.title())).not.toContain('Otro cargo');
    await press();
    expect(await sent()).toEqual([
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
