import { TestBed } from '@angular/core/testing';
import { Alerta } from '../../models/alert';
import { Stores } from '../screen/stores';
import { AlertaConfigModalService } from './alerta-config-modal.service';

it('Alert form: keeps the alert that another screen has passed to it, until a different user signs in', () => {
  const service = TestBed.inject(AlertaConfigModalService);
  const events: boolean[] = [];
  service.emitModalEvent(true);
  service.modalScalesListner().subscribe((isShowing) => events.push(isShowing));
  const [first, second] = [new Alerta(), new Alerta()];
  service.setValues(first, [], [], false, true);
  service.setValues(second, [], [], true);
  expect(service.getValues()).toEqual({
    alerta: second,
    values: [],
    valor: [],
    canceled: true,
    create: true,
  });
  TestBed.inject(Stores).clearAll();
  expect(service.getValues()).toMatchObject({ alerta: undefined, create: false });
  expect(events).toEqual([true, false]);
});
