import { Component, ElementRef, inject, input, model, viewChild } from '@angular/core';
import { IonButton, IonDatetime, IonModal } from '@ionic/angular';
import { format, isValid, parseISO } from 'date-fns';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { FieldDirective } from '../field.directive';
import { firstSelectableTime } from './first-selectable-time';
import { translateNames } from './translate-names';

const dayFormat = 'yyyy-MM-dd';

/**
 * Field for a day or a time. The user selects a day in a calendar, and a time with wheels for hours and
 * minutes. The screen has to validate the value. `auxId` sets the value's format.
 */
@Component({
  selector: 'app-date-input',
  templateUrl: 'date-input.component.html',
  styleUrl: 'date-input.component.css',
  imports: [IonButton, IonDatetime, IonModal],
})
export class DateInputComponent<
  Value extends string | null | undefined = string,
> extends FieldDirective {
  /** Day or time in the field. Times are shown unchanged, and days as 24/12/2026. */
  readonly data = model.required<Value>();
  readonly displayFormat = input<'date' | 'time'>('date');
  /** First day (YYYY-MM-DD) or time (HH:mm) that the user can select. */
  readonly min = input('');
  /** Minutes that the user can select, such as 0 and 30. By default, all minutes. */
  readonly minutes = input<number[]>();
  /** Whether to show the error "Campo obligatorio". Screens set it if the user has left the field empty. */
  readonly isRequired = input(false);
  readonly isWeekend = input(false);
  /** Despite its name, true if the end of a visit is before its start. The field then shows an error. */
  readonly isValidDate = input(false);
  /**
   * Format of the selected value: 1 is YYYY-MM-DD, 5 or a missing number is the format of Ionic's picker, and
   * any other number is HH:mm.
   */
  readonly auxId = input<number>();

  private readonly dates = inject(DateUtilsService);
  private readonly datetime = viewChild('datetime', { read: ElementRef<HTMLElement> });

  protected readonly lastDay = `${new Date().getFullYear() + 10}-12-31`;
  /**
   * Value that is selected when the calendar opens: that of the field or, if it is empty, the current day and
   * time.
   */
  protected initialValue = '';

  protected get shownText(): string {
    const value = this.data() ?? '';
    return this.displayFormat() === 'time' ? value : this.dates.formatDateToTables(value);
  }

  protected async open(picker: IonModal): Promise<void> {
    const today = format(new Date(), dayFormat);
    const isTime = this.displayFormat() === 'time';
    const value = this.data() ?? '';
    const selectedDate = parseISO(isTime && value ? `${today}T${value}` : value);
    const initialDate = isValid(selectedDate) ? selectedDate : new Date();
    const time = firstSelectableTime(
      format(initialDate, 'HH:mm'),
      isTime ? this.min() : '',
      this.minutes(),
    );
    this.initialValue = `${isTime ? today : format(initialDate, dayFormat)}T${time}:00`;
    await picker.present();
    // If the form was closed meanwhile, there is no calendar any more.
    const datetime = this.datetime();
    if (datetime) translateNames(datetime.nativeElement);
  }

  protected dateTimeChanged(pickedValue: string): void {
    const auxId = this.auxId();
    const isRaw = !auxId || auxId === 5;
    const value = isRaw
      ? pickedValue
      : format(parseISO(pickedValue), auxId === 1 ? dayFormat : 'HH:mm');
    this.data.set(value as Value);
    this.removeMark();
  }
}
