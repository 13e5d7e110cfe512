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

describe('a text of an account', () => {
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
  /** In the field, and below it. */
  function shown(): (string | undefined)[] {
    text.detectChanges();
    return [element<HTMLInputElement>('input')!.value, element('p b')?.textContent];
  }
  const sent = async () => (await org.client.requests()).map(({ body }) => body);

  it('goes to the org when the field is left, if it was changed', async () => {
    open();
    leave();
    write('9 a 17');
    typeInto(text, '9');
    write('9 a 18');
    expect(shown()).toEqual(['9 a 18', undefined]);
    await org.tells(saved);
    expect(await sent()).toEqual([{ [hours]: '9 a 18' }]);
    expect(account[hours]).toBe('9 a 18');

    // The page is left with the cursor in the field.
    typeInto(text, '');
    text.destroy();
    await org.tells(saved, saved);
    expect(await sent()).toEqual([{ [hours]: '9 a 18' }, { [hours]: null }]);
  });

  it('waits below the field once it was refused, also for who comes back, to be sent again', async () => {
    const body = [{ message: 'Es demasiado tarde', fields: [hours] }];
    await org.answer('PATCH', { status: 400, body });
    open();
    write('9 a 18');
    await org.tells(failed);
    expect(shown()).toEqual(['9 a 17', '9 a 18']);
    expect(element('p')!.textContent).toContain('Es demasiado tarde');

    text.destroy();
    open();
    expect(shown()).toEqual(['9 a 17', '9 a 18']);
    await org.client.steer({ answers: [] });
    element('p button')!.click();
    expect(shown()).toEqual(['9 a 18', undefined]);
    await org.tells(failed, saved);
    expect(shown()).toEqual(['9 a 18', undefined]);
  });

  it('is named by its caption if it is too long', async () => {
    open();
    write('9 a 18, '.repeat(40));
    await org.tells(expect.stringMatching(/caben 255 caracteres en «Texto»$/));
  });

  it('is left alone by a refusal while the user goes on writing', async () => {
    await org.answer('PATCH', { ...failures['cut off'], delay: 100 });
    open();
    write('9 a 18');
    typeInto(text, '9 a 19');
    await org.tells(failed);
    expect(shown()).toEqual(['9 a 19', '9 a 18']);

    // Who writes what the org holds has thought better of it. It may have got the other text all the same.
    await org.client.steer({ answers: [] });
    await org.client.forgetRequests();
    expect(pending()).toEqual([`Cuenta: ${account.Name}`]);
    write('9 a 17');
    expect(shown()).toEqual(['9 a 17', undefined]);
    await vi.waitFor(async () => expect(await sent()).toEqual([{ [hours]: '9 a 17' }]));
    await vi.waitFor(() => expect(pending()).toEqual([]));
  });

  it('stays in the field as long as it is no address', async () => {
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
    await org.tells(saved);
    expect(await sent()).toEqual([{ [mail]: 'ana@sol.es' }]);
  });
});
