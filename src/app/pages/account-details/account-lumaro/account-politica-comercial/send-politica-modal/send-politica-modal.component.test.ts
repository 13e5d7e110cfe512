import { TestBed } from '@angular/core/testing';
import { render, tap, typeInto } from '../../../../../../testing/screen';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { SendPoliticaModalComponent } from './send-politica-modal.component';

const missingCommentMessage = 'Es necesario incluir un comentario para solicitar las condiciones';

it.each([
  [[], [], [missingCommentMessage]],
  [['Urge', ''], [], [missingCommentMessage]],
  [[' '], [' '], []],
  [['Urge '], ['Urge '], []],
])(
  'Approval request dialog closes only if the user has typed a comment: typed %j, result %j',
  (inputs, comments, expectedMessages) => {
    const showToast = vi.fn();
    TestBed.configureTestingModule({
      providers: [{ provide: NotificationsService, useValue: { showToast } }],
    });
    const close = vi.fn();
    const modal = render(SendPoliticaModalComponent, {}, { close });
    for (const text of inputs) typeInto(modal, text);
    tap(modal, 'Solicitar');
    expect(close.mock.calls.flat()).toEqual(comments);
    expect(showToast.mock.calls.flat()).toEqual(expectedMessages);
  },
);
