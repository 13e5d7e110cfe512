import { Component, inject, input, model } from '@angular/core';
import { IonButton, IonDatetime, IonModal } from '@ionic/angular';
import { format, isValid, parseISO } from 'date-fns';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { FieldDirective } from '../field.directive';
import { firstSelectableTime } from './first-selectable-time';

const dayFormat = 'yyyy-MM-dd';

/**
 * Field for a day or a time, which the user picks in a calendar or from wheels. The screen validates the
 * value and sets its format with `auxId`.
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
  /** Current value. A time is shown unchanged, a day as 24/12/2026. */
  readonly data = model.required<Value>();
  readonly displayFormat = input<'date' | 'time'>('date');
  /** First day (YYYY-MM-DD) or time (HH:mm) that can be picked. */
  readonly min = input('');
  /** Minutes that can be picked. By default, all of them. */
  readonly minutes = input<number[]>();
  /** Whether to show "Campo obligatorio". The screen sets it if the value is missing. */
  readonly isRequired = input(false);
  readonly isWeekend = input(false);
  /** Despite its name, true if the end is before the start. Shows a message. */
  readonly isValidDate = input(false);
  /** Format of the picked value: 1 is YYYY-MM-DD, 5 or nothing the picker's own, any other number HH:mm. */
  readonly auxId = input<number>();

  private readonly dates = inject(DateUtilsService);

  protected readonly lastDay = `${new Date().getFullYear() + 10}-12-31`;
  /** Initial value of the picker: the value of the field, or the current day and time. */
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
