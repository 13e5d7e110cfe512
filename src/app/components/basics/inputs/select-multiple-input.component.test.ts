import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular';
import { SelectMultipleInputComponent } from './select-multiple-input.component';

const options = ['a', 'b', 'c'].map((value) => ({
  value,
  label: value.toUpperCase(),
  validFor: '',
}));

it.each([
  ['hands the ticked values back in the order of the list', options, 'accept', ['c', 'a'], ['a;c']],
  ['keeps what has left the list', options, 'accept', ['gone', 'c'], ['c;gone']],
  ['hands back that nothing is ticked', options, 'accept', [], ['']],
  ['keeps everything when it is closed', options, 'cancel', ['a'], []],
  ['keeps everything while there is no list', [], 'accept', [], []],
])('%s', async (_, values, role, ticked, expected) => {
  const create = vi.fn(async () => ({
    present: async () => undefined,
    onDidDismiss: async () => ({ role, data: { values: ticked } }),
  }));
  TestBed.configureTestingModule({
    providers: [{ provide: AlertController, useValue: { create } }],
  });
  const fixture = TestBed.createComponent(SelectMultipleInputComponent);
  const told: string[] = [];
  fixture.componentInstance.data.subscribe((value) => told.push(value ?? ''));
  fixture.componentRef.setInput('values', values);
  fixture.componentRef.setInput('data', 'b;gone');
  fixture.detectChanges();
  (fixture.nativeElement as HTMLElement).querySelector('button')!.click();
  await fixture.whenStable();
  expect(told).toEqual(expected);
});
