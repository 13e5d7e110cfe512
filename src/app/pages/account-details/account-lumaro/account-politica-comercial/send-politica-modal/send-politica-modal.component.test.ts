import { TestBed } from '@angular/core/testing';
import { render, tap, typeInto } from '../../../../../../testing/screen';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { SendPoliticaModalComponent } from './send-politica-modal.component';

const missing = 'Es necesario incluir un comentario para solicitar las condiciones';

it.each([
  [[], [], [missing]],
  [['Urge', ''], [], [missing]],
  [[' '], [' '], []],
  [['Urge '], ['Urge '], []],
])(
  'Approval request dialog needs a comment: after typing %j it closes with %j',
  (typed, comments, told) => {
    const showToast = vi.fn();
    TestBed.configureTestingModule({
      providers: [{ provide: NotificationsService, useValue: { showToast } }],
    });
    const close = vi.fn();
    const modal = render(SendPoliticaModalComponent, {}, { close });
    for (const text of typed) typeInto(modal, text);
    tap(modal, 'Solicitar');
    expect(close.mock.calls.flat()).toEqual(comments);
    expect(showToast.mock.calls.flat()).toEqual(told);
  },
);
