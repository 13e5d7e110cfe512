import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { InfoExtraModalComponent } from './info-extra-modal.component';

it.each([
  ['04', '12', ['ABRIL', 'DICIEMBRE']],
  ['', '13', ['', '']],
])('the months "%s" and "%s" are shown as %o', (mesTras, mesLiq, names) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const modal = TestBed.createComponent(InfoExtraModalComponent);
  modal.componentRef.setInput('mesTras', mesTras);
  modal.componentRef.setInput('mesLiq', mesLiq);
  modal.detectChanges();
  const shown = (modal.nativeElement as HTMLElement).querySelectorAll('dd');
  expect([...shown].map(({ textContent }) => textContent)).toEqual(names);
});
