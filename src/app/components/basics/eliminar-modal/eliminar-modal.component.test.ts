import { render } from '../../../../testing/screen';
import { EliminarModalComponent } from './eliminar-modal.component';

it.each([
  ['ion-button[fill=outline]', [true]],
  ['ion-button:not([fill])', []],
  ['[aria-label=Cerrar]', []],
])(
  'Dialog to confirm a deletion: a tap on %s calls its method "close" with the arguments %j',
  (control, result) => {
    const close = vi.fn();
    const modal = render(EliminarModalComponent, {}, { close });
    (modal.nativeElement as HTMLElement).querySelector<HTMLElement>(control)!.click();
    expect(close.mock.calls).toEqual([result]);
  },
);
