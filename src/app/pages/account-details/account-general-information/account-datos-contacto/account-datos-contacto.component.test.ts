/*
 * Checks how the general data of an account is displayed, and what happens to an edit that the org
 * accepts or rejects. Each test starts with freshly downloaded data and an empty request log. The
 * display test renders an account built by hand, whereas the edit tests change the downloaded one,
 * so that they can compare the input, the account and the request sent to the org.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { componentsIn, render } from '../../../../../testing/screen';
import { CheckboxInputComponent } from '../../../../components/basics/inputs/checkbox-input.component';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import { Account } from '../../../../models/account';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { AccountDatosContactoComponent } from './account-datos-contacto.component';

describe('General data of a point of sale', () => {
  const org = useOrg();
  let account: Account;
  let page: ComponentFixture<AccountDatosContactoComponent>;

  beforeEach(async () => {
    await org.download();
    // Must be loaded before the component is created, because the component asks for the picklist
    // of an Account field in a field initializer.
    await TestBed.inject(PicklistsService).download('Account');
    [account] = TestBed.inject(AccountDataService).getAccountsNoDis();
    // Removes the requests of the downloads, so that the tests only see requests caused by edits.
    await org.client.clearRequests();
  });

  function show(shownAccount: Account): void {
    page = render(AccountDatosContactoComponent, { account: shownAccount });
  }
  // Maps each caption (`dt`) to the text of the element right after it, for example "Web" to the
  // website.
  const shownFields = () =>
    Object.fromEntries(
      [...(page.nativeElement as HTMLElement).querySelectorAll('dt')].map((name) => [
        name.textContent,
        name.nextElementSibling!.textContent,
      ]),
    );

  it('formats addresses and dates, and shows HTML tags such as "<b>" as text instead of interpreting them', () => {
    const { OwnerId } = account;
    // Only the owner comes from the downloaded account, so that a real name can be found for
    // "Nombre GCA". The fields left out here show how missing values appear.
    show(
      new Account({
        OwnerId,
        BillingAddress: { street: 'Calle Mayor 3', city: 'Madrid' },
        KX_fld_fechaAlta__c: '2021-03-05',
        KX_fld_ultimosMovimientos__c: '2026-11-23',
        Velmo_fld_gmb__c: 'Bar Sol',
        KX_fld_web__c: '<b>sol.es</b>',
      }),
    );
    // The comparison covers the whole list. It therefore also proves that Instagram, Twitter and
    // Facebook get no caption when they have no text, while an empty postal code or end date keeps
    // its caption.
    expect(shownFields()).toEqual({
      'Nombre GCA': expect.stringMatching(/\w+ \w+/),
      Dirección: 'Calle Mayor 3 - Madrid',
      'Código Postal': '',
      'Grupo regional': '',
      'Fecha alta': '5 Marzo 2021',
      'Fecha baja': '',
      'Último movimiento': '23/11/2026',
      Web: '<b>sol.es</b>',
      'Google My Business': 'Bar Sol',
    });
  });

  it.each([
    ['KX_fld_temporalidad__c', CheckboxInputComponent, false, true],
    ['KX_fld_tipoTemporalidad__c', SelectInputComponent, 'V', 'I'],
    ['KX_fld_fechaFinCie__c', DateInputComponent, '2026-03-01', '2026-04-01'],
  ] as const)(
    'restores the previous value if the org rejects a change of the field %s',
    async (field, type, previousValue, newValue) => {
      // The computed key comes last, so it wins if the tested field is the checkbox field itself.
      Object.assign(account, { KX_fld_temporalidad__c: false, [field]: previousValue });
      show(account);
      const input = componentsIn<unknown>(page, type).at(-1) as SelectInputComponent<unknown>;
      const changeValue = async (...texts: string[]) => {
        input.data.set(newValue);
        page.detectChanges();
        // The new value is visible at once, before the org has answered.
        expect(input.data()).toBe(newValue);
        await org.waitForMessages(...texts);
        page.detectChanges();
      };
      const failureMessage = expect.stringContaining('guardar los datos de la cuenta');
      await org.answer('PATCH', failures['refused by status']);
      await changeValue(failureMessage);
      // After the rejection, both the input and the account are back at the old value.
      expect([input.data(), account[field]]).toEqual([previousValue, previousValue]);

      await org.client.steer({ answers: [] });
      await org.client.clearRequests();
      // The expected messages add up over the test, so the failure of the first attempt is listed
      // again.
      await changeValue(failureMessage, 'Datos guardados correctamente');
      expect([input.data(), account[field]]).toEqual([newValue, newValue]);
      // One request is sent, and it contains nothing but the changed field.
      expect((await org.client.requests()).map(({ body }) => body)).toEqual([
        { [field]: newValue },
      ]);
    },
  );
});
