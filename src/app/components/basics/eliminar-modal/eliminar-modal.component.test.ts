import { TestBed } from '@angular/core/testing';
import { EliminarModalComponent } from './eliminar-modal.component';

it.each([
  ['ion-button[color=danger]', [true]],
  ['ion-button[fill=outline]', []],
  ['[aria-label=Cerrar]', []],
])('%s closes it with %j', (control, result) => {
  const modal = TestBed.createComponent(EliminarModalComponent);
  const close = vi.spyOn(modal.componentInstance, 'close').mockResolvedValue();
  modal.detectChanges();
  (modal.nativeElement as HTMLElement).querySelector<HTMLElement>(control)!.click();
  expect(close.mock.calls).toEqual([result]);
});
