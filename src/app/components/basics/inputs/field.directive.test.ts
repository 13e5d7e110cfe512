import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { HttpFailure } from '../../../device/native-http';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { DateInputComponent } from './date-input/date-input.component';
import { SelectInputComponent } from './select-input/select-input.component';
import { optionsOf } from './select-input/select-option';

@Component({
  template: `
    <app-date-input field="Dia__c" [(data)]="day" />
    <app-select-input field="Motivo__c" [values]="reasons" [(data)]="reason" />
  `,
  imports: [DateInputComponent, SelectInputComponent],
})
class FormComponent {
  protected day = '2027-03-01';
  protected readonly reasons = optionsOf('Cierre', 'Otros');
  protected reason = 'Cierre';
}

describe('Form field', () => {
  it('keeps the error mark of a rejected value until the user selects another day or option', async () => {
    const openPopover = async () => ({ value: 'Otros' });
    TestBed.overrideProvider(NotificationsService, { useValue: { openPopover } });
    const form = TestBed.createComponent(FormComponent);
    const markedFields = () => {
      form.detectChanges();
      const fields = form.nativeElement.querySelectorAll('[data-refusal]') as HTMLElement[];
      return [...fields].map(({ dataset }) => dataset['refusal']);
    };
    const find = <Field>(type: new () => Field): Field =>
      form.debugElement.query(By.directive(type)).componentInstance;

    expect(markedFields()).toEqual([]);
    const body = ['Dia__c', 'Motivo__c'].map((field) => ({ message: field, fields: [field] }));
    TestBed.inject(RefusedFieldsService).updateMarks(new HttpFailure(400, JSON.stringify(body)));
    expect(markedFields()).toEqual(['Dia__c', 'Motivo__c']);
    find(DateInputComponent)['dateTimeChanged']('2027-03-02');
    expect(markedFields()).toEqual(['Motivo__c']);
    await find(SelectInputComponent)['open'](new Event('click'));
    expect(markedFields()).toEqual([]);
  });

  it('is marked if it is mandatory and empty, and the error message contains its caption', () => {
    const form = TestBed.createComponent(FormComponent);
    const countMarks = () => {
      form.detectChanges();
      return (form.nativeElement as HTMLElement).querySelectorAll(
        '[data-refusal="Campo obligatorio"]',
      ).length;
    };
    const refusedFields = TestBed.inject(RefusedFieldsService);
    expect(
      refusedFields.markMissing(['Dia__c', 'Día (*)', ''], ['Motivo__c', 'Motivo:', null]),
    ).toBe('Día, Motivo');
    expect(countMarks()).toBe(2);
    // The error marks disappear when the user fills in the first field and the screen fills in the second
    // one.
    form.debugElement.query(By.directive(DateInputComponent)).triggerEventHandler('input');
    refusedFields.removeMarks(['Motivo__c']);
    expect(countMarks()).toBe(0);
    refusedFields.markMissing(['Dia__c', 'Día (*)', '']);
    expect(
      refusedFields.markMissing(['Dia__c', 'Día (*)', 0], ['Motivo__c', 'Motivo:', 'Otros']),
    ).toBe('');
    expect(countMarks()).toBe(0);
  });
});
