/*
 * Tests the life of a text typed into an account field: when it is sent, what the user sees if the
 * org rejects it, and what survives closing the page. The helpers imitate the user by typing,
 * leaving the field and reopening the component. The results are checked in four places: the
 * input, the rejected text below it, the account and the request bodies. Invalid email addresses
 * are a special case, because they are kept but not sent.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../../testing/org';
import { pending } from '../../../../../../testing/pending';
import { render, texts, typeInto } from '../../../../../../testing/screen';
import type { Account } from '../../../../../models/account';
import type { TextField } from '../../../../../services/accounts/account-edits/account-edits.service';
import { AccountDataService } from '../../../../../services/data/account-data.service';
import { AccountTextComponent } from './account-text.component';

const hoursField = 'KX_fld_horarioApertura__c';
const emailField = 'KX_fld_email__c';
const savedMessage = 'Datos guardados correctamente';
/**
 * Matches only the fixed part of the message, so a reason from the org may surround it.
 */
const failureMessage = expect.stringContaining('guardar los datos de la cuenta');

describe('Text field of an account', () => {
  const org = useOrg();
  let account: Account;
  let fixture: ComponentFixture<AccountTextComponent>;

  beforeEach(async () => {
    await org.download();
    [account] = TestBed.inject(AccountDataService).getAccountsNoDis();
    // Known starting values. The tests of the opening hours treat "9 a 17" as the saved text.
    Object.assign(account, { [hoursField]: '9 a 17', [emailField]: 'ana@bar.es' });
  });

  // The type has to follow the field, because the component validates texts only if the type is
  // "email".
  function open(field: TextField = hoursField): void {
    fixture = render(AccountTextComponent, {
      account,
      field,
      title: 'Texto',
      type: field === emailField ? 'email' : 'text',
    });
  }
  const element = <E extends HTMLElement>(selector: string) =>
    (fixture.nativeElement as HTMLElement).querySelector<E>(selector);
  // Typing only fills the draft. The blur event is what makes the component save it.
  function leaveField(): void {
    element('input')!.dispatchEvent(new Event('blur'));
    fixture.detectChanges();
  }
  function enterText(value: string): void {
    typeInto(fixture, value);
    leaveField();
  }
  /** Returns the text in the input field, and the rejected text shown below it. */
  function shownTexts(): (string | undefined)[] {
    fixture.detectChanges();
    return [element<HTMLInputElement>('input')!.value, element('p b')?.textContent];
  }
  const requestBodies = async () => (await org.client.requests()).map(({ body }) => body);

  it('saves a changed text when the user leaves the field or the page', async () => {
    open();
    // None of the next three steps may cause a request: leaving an untouched field, entering the
    // text that is already saved, and typing "9" without leaving. Only "9 a 18" is sent.
    leaveField();
    enterText('9 a 17');
    typeInto(fixture, '9');
    enterText('9 a 18');
    expect(shownTexts()).toEqual(['9 a 18', undefined]);
    await org.waitForMessages(savedMessage);
    expect(await requestBodies()).toEqual([{ [hoursField]: '9 a 18' }]);
    expect(account[hoursField]).toBe('9 a 18');

    // The user leaves the page while the cursor is in the field.
    typeInto(fixture, '');
    // Destroying the component stands for closing the page. No blur event is sent, so the save
    // must come from `ngOnDestroy`.
    fixture.destroy();
    await org.waitForMessages(savedMessage, savedMessage);
    // A cleared field is sent as null, not as an empty string.
    expect(await requestBodies()).toEqual([{ [hoursField]: '9 a 18' }, { [hoursField]: null }]);
  });

  it('shows a rejected text below the field with a retry button, also after the page is reopened', async () => {
    const body = [{ message: 'Es demasiado tarde', fields: [hoursField] }];
    await org.answer('PATCH', { status: 400, body });
    open();
    enterText('9 a 18');
    await org.waitForMessages(failureMessage);
    // The input returns to the saved text, and the rejected one moves below it.
    expect(shownTexts()).toEqual(['9 a 17', '9 a 18']);
    expect(element('p')!.textContent).toContain('Es demasiado tarde');

    // Opening creates a new component instance, so the rejected text must have been kept outside
    // the component.
    fixture.destroy();
    open();
    expect(shownTexts()).toEqual(['9 a 17', '9 a 18']);
    await org.client.steer({ answers: [] });
    element('p button')!.click();
    // A retry moves the text back into the input immediately, before the org has confirmed it.
    expect(shownTexts()).toEqual(['9 a 18', undefined]);
    await org.waitForMessages(failureMessage, savedMessage);
    expect(shownTexts()).toEqual(['9 a 18', undefined]);
  });

  it('names the field in the message if the text is too long', async () => {
    open();
    // 8 characters repeated 40 times make 320. Trimming removes the last space, and the remaining
    // 319 are still above the limit of 255.
    enterText('9 a 18, '.repeat(40));
    await org.waitForMessages(expect.stringMatching(/caben 255 caracteres en «Texto»$/));
  });

  it('keeps the text that the user is typing while the save of an earlier text fails', async () => {
    // The delay keeps the first save running while the next text is typed.
    await org.answer('PATCH', { ...failures['cut off'], delay: 100 });
    open();
    enterText('9 a 18');
    // The field is not left here, so "9 a 19" is still a draft. It has priority over the saved
    // text in the input.
    typeInto(fixture, '9 a 19');
    await org.waitForMessages(failureMessage);
    expect(shownTexts()).toEqual(['9 a 19', '9 a 18']);

    // The connection broke while "9 a 18" was being saved, so the org may have this text or the old one, "9 a
    // 17". If the user types the old text again, it must be sent, although the tablet still has it.
    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    // The account stays listed as unsaved work until a later save succeeds.
    expect(pending()).toEqual([`Cuenta: ${account.Name}`]);
    enterText('9 a 17');
    expect(shownTexts()).toEqual(['9 a 17', undefined]);
    await vi.waitFor(async () =>
      expect(await requestBodies()).toEqual([{ [hoursField]: '9 a 17' }]),
    );
    await vi.waitFor(() => expect(pending()).toEqual([]));
  });

  it('keeps an invalid email address in the field without sending it', async () => {
    const errors = () => texts(fixture, 'em');
    open(emailField);
    enterText('ana@sol');
    // The invalid address is handed over as a draft when the component is destroyed, and
    // `ngOnInit` of the next instance puts it back into the input.
    fixture.destroy();
    open(emailField);
    // It is not shown below the field as a rejected text, because the org has never received it.
    expect(shownTexts()).toEqual(['ana@sol', undefined]);
    expect(errors()).toEqual(['Email incorrecto']);
    expect([account[emailField], await requestBodies()]).toEqual(['ana@bar.es', []]);

    enterText('ana@sol.es');
    expect(errors()).toEqual([]);
    await org.waitForMessages(savedMessage);
    expect(await requestBodies()).toEqual([{ [emailField]: 'ana@sol.es' }]);
  });
});
