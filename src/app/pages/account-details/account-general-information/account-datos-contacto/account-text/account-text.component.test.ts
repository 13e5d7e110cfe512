import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../../testing/org';
import { pending } from '../../../../../../testing/pending';
import { render, texts, typeInto } from '../../../../../../testing/screen';
import type { Account } from '../../../../../models/account';
import type { TextField } from '../../../../../services/accounts/account-edits/account-edits.service';
import { AccountDataService } from '../../../../../services/data/account-data.service';
import { AccountTextComponent } from './account-text.component';

const hours = 'KX_fld_horarioApertura__c';
const mail = 'KX_fld_email__c';
const saved = 'Datos guardados correctamente';
const failed = expect.stringContaining('guardar los datos de la cuenta');

describe('Text field of an account', () => {
  const org = useOrg();
  let account: Account;
  let text: ComponentFixture<AccountTextComponent>;

  beforeEach(async () => {
    await org.download();
    [account] = TestBed.inject(AccountDataService).getAccountsNoDis();
    Object.assign(account, { [hours]: '9 a 17', [mail]: 'ana@bar.es' });
  });

  function open(field: TextField = hours): void {
    text = render(AccountTextComponent, {
      account,
      field,
      title: 'Texto',
      type: field === mail ? 'email' : 'text',
    });
  }
  const element = <E extends HTMLElement>(selector: string) =>
    (text.nativeElement as HTMLElement).querySelector<E>(selector);
  function leave(): void {
    element('input')!.dispatchEvent(new Event('blur'));
    text.detectChanges();
  }
  function write(value: string): void {
    typeInto(text, value);
    leave();
  }
  /** Returns the text in the field, and the unsaved text below it. */
  function shown(): (string | undefined)[] {
    text.detectChanges();
    return [element<HTMLInputElement>('input')!.value, element('p b')?.textContent];
  }
  const sent = async () => (await org.client.requests()).map(({ body }) => body);

  it('saves a changed text when the user leaves the field or the page', async () => {
    open();
    leave();
    write('9 a 17');
    typeInto(text, '9');
    write('9 a 18');
    expect(shown()).toEqual(['9 a 18', undefined]);
    await org.waitForMessages(saved);
    expect(await sent()).toEqual([{ [hours]: '9 a 18' }]);
    expect(account[hours]).toBe('9 a 18');

    // The user leaves the page while the cursor is in the field.
    typeInto(text, '');
    text.destroy();
    await org.waitForMessages(saved, saved);
    expect(await sent()).toEqual([{ [hours]: '9 a 18' }, { [hours]: null }]);
  });

  it('shows a rejected text below the field with a retry button, also after the page is reopened', async () => {
    const body = [{ message: 'Es demasiado tarde', fields: [hours] }];
    await org.answer('PATCH', { status: 400, body });
    open();
    write('9 a 18');
    await org.waitForMessages(failed);
    expect(shown()).toEqual(['9 a 17', '9 a 18']);
    expect(element('p')!.textContent).toContain('Es demasiado tarde');

    text.destroy();
    open();
    expect(shown()).toEqual(['9 a 17', '9 a 18']);
    await org.client.steer({ answers: [] });
    element('p button')!.click();
    expect(shown()).toEqual(['9 a 18', undefined]);
    await org.waitForMessages(failed, saved);
    expect(shown()).toEqual(['9 a 18', undefined]);
  });

  it('names the field in the message if the text is too long', async () => {
    open();
    write('9 a 18, '.repeat(40));
    await org.waitForMessages(expect.stringMatching(/caben 255 caracteres en «Texto»$/));
  });

  it('keeps the text that the user is typing if saving the previous one fails', async () => {
    await org.answer('PATCH', { ...failures['cut off'], delay: 100 });
    open();
    write('9 a 18');
    typeInto(text, '9 a 19');
    await org.waitForMessages(failed);
    expect(shown()).toEqual(['9 a 19', '9 a 18']);

    // The user goes back to the saved text. It is sent again, because the org may
    // have received the other one.
    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    expect(pending()).toEqual([`Cuenta: ${account.Name}`]);
    write('9 a 17');
    expect(shown()).toEqual(['9 a 17', undefined]);
    await vi.waitFor(async () => expect(await sent()).toEqual([{ [hours]: '9 a 17' }]));
    await vi.waitFor(() => expect(pending()).toEqual([]));
  });

  it('keeps an invalid email address in the field without sending it', async () => {
    const errors = () => texts(text, 'em');
    open(mail);
    write('ana@sol');
    text.destroy();
    open(mail);
    expect(shown()).toEqual(['ana@sol', undefined]);
    expect(errors()).toEqual(['Email incorrecto']);
    expect([account[mail], await sent()]).toEqual(['ana@bar.es', []]);

    write('ana@sol.es');
    expect(errors()).toEqual([]);
    await org.waitForMessages(saved);
    expect(await sent()).toEqual([{ [mail]: 'ana@sol.es' }]);
  });
});
