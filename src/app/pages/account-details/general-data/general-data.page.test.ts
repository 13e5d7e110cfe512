import { TestBed } from '@angular/core/testing';
import { environment } from '../../../../environments/environment';
import { Account } from '../../../models/account';
import { WebviewService } from '../../../services/screen/webview.service';
import { GeneralDataPage } from './general-data.page';

it('General data of a distributor: shows formatted values, and opens the map', () => {
  const openSafari = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: WebviewService, useValue: { openSafari } }],
  });
  const fixture = TestBed.createComponent(GeneralDataPage);
  const screen = fixture.nativeElement as HTMLElement;
  const show = (account: object) => {
    fixture.componentRef.setInput('account', new Account({ ...account }));
    fixture.detectChanges();
  };
  const valueOf = (title: string) =>
    [...screen.querySelectorAll('dt')]
      .find((element) => element.textContent === title)!
      .nextElementSibling!.textContent.trim();

  show({
    Name: 'Norte',
    Lum_fld_disLumaro__c: false,
    PKV_fld_barrilWeight__c: 0,
    PKV_fld_specialistNumber__c: 0,
  });
  expect(valueOf('Nombre de la cuenta')).toBe('Norte');
  expect(valueOf('Distribuidor Lumaro')).toBe('No');
  expect(valueOf('Peso (%) barril')).toBe('0 %');
  expect(valueOf('Nº especialistas')).toBe('0');
  expect(valueOf('Peso (%) cerv. en facturación')).toBe('–');
  show({ Lum_fld_disLumaro__c: true });
  expect(valueOf('Nombre de la cuenta')).toBe('–');
  expect(valueOf('Distribuidor Lumaro')).toBe('Sí');

  screen.querySelector('button')!.click();
  expect(openSafari).toHaveBeenCalledExactlyOnceWith(environment.mapReportUrl);
});
