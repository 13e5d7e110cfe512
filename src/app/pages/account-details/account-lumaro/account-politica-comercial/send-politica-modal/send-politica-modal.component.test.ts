import { TestBed } from '@angular/core/testing';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { SendPoliticaModalComponent } from './send-politica-modal.component';

const missing = 'Es necesario incluir un comentario para solicitar las condiciones';

it.each([
  [[], [], [missing]],
  [['Urge', ''], [], [missing]],
  [[' '], [' '], []],
  [['Urge '], ['Urge '], []],
])('after typing %j it closes with %j', (typed, comments, told) => {
  const showToast = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { showToast } }],
  });
  const modal = TestBed.createComponent(SendPoliticaModalComponent);
  const close = vi.spyOn(modal.componentInstance, 'close').mockResolvedValue();
  modal.detectChanges();
  const screen = modal.nativeElement as HTMLElement;
  for (const text of typed) {
    const area = screen.querySelector('textarea')!;
    area.value = text;
    area.dispatchEvent(new Event('input'));
    modal.detectChanges();
  }
  screen.querySelector('ion-button')!.click();
  expect(close.mock.calls.flat()).toEqual(comments);
  expect(showToast.mock.calls.flat()).toEqual(told);
});
