import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular';
import { SelectMultipleInputComponent } from './select-multiple-input.component';

const options = ['a', 'b', 'c'].map((value) => ({
  value,
  label: value.toUpperCase(),
  validFor: '',
}));

it.each([
  ['returns the selected values in the order of the list', options, 'accept', ['c', 'a'], ['a;c']],
  [
    'keeps a selected value that was removed from the list',
    options,
    'accept',
    ['gone', 'c'],
    ['c;gone'],
  ],
  ['returns an empty text if nothing is selected', options, 'accept', [], ['']],
  ['changes nothing if the user cancels', options, 'cancel', ['a'], []],
  ['changes nothing while the list is empty', [], 'accept', [], []],
])(
  'Drop-down list in which the user can select several options: %s',
  async (_, values, role, selectedValues, expected) => {
    const create = vi.fn(async () => ({
      present: async () => undefined,
      onDidDismiss: async () => ({ role, data: { values: selectedValues } }),
    }));
    TestBed.configureTestingModule({
      providers: [{ provide: AlertController, useValue: { create } }],
    });
    const fixture = TestBed.createComponent(SelectMultipleInputComponent);
    const emittedValues: string[] = [];
    fixture.componentInstance.data.subscribe((value) => emittedValues.push(value ?? ''));
    fixture.componentRef.setInput('values', values);
    fixture.componentRef.setInput('data', 'b;gone');
    fixture.detectChanges();
    (fixture.nativeElement as HTMLElement).querySelector('button')!.click();
    await fixture.whenStable();
    expect(emittedValues).toEqual(expected);
  },
);
