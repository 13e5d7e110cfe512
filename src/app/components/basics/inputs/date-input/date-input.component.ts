import { Component, inject, input, model } from '@angular/core';
import { IonButton, IonDatetime, IonModal } from '@ionic/angular';
import { format, isValid, parseISO } from 'date-fns';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { FieldDirective } from '../field.directive';
import { timeOnOffer } from './time-on-offer';

const day = 'yyyy-MM-dd';

/**
 * A day, or a time of day, which the user picks in a calendar or from wheels. The screen says what is
 * wrong with it, and in which form it wants it: see `auxId`.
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
  /** An hour is shown as it is, a day as 24/12/2026. */
  readonly data = model.required<Value>();
  readonly displayFormat = input<'date' | 'time'>('date');
  /** First day (YYYY-MM-DD) or time (HH:mm) that can be picked. */
  readonly min = input('');
  /** The minutes that can be picked; all of them when there is no list. */
  readonly minutes = input<number[]>();
  /** Shows "Campo obligatorio". The screen tells when something is missing. */
  readonly isRequired = input(false);
  readonly isWeekend = input(false);
  /** True when the end lies before the start. */
  readonly isValidDate = input(false);
  /** 1 gives a day as YYYY-MM-DD, 5 or nothing the picker's own text, any other number HH:mm. */
  readonly auxId = input<number>();

  private readonly dates = inject(DateUtilsService);

  protected readonly lastDay = `${new Date().getFullYear() + 10}-12-31`;
  /** Where the picker starts: at the field's value, or now. */
  protected start = '';

  protected get shown(): string {
    const value = this.data() ?? '';
    return this.displayFormat() === 'time' ? value : this.dates.formatDateToTables(value);
  }

  protected async open(picker: IonModal): Promise<void> {
    const today = format(new Date(), day);
    const isTime = this.displayFormat() === 'time';
    const value = this.data() ?? '';
    const held = parseISO(isTime && value ? `${today}T${value}` : value);
    const start = isValid(held) ? held : new Date();
    const time = timeOnOffer(format(start, 'HH:mm'), isTime ? this.min() : '', this.minutes());
    this.start = `${isTime ? today : format(start, day)}T${time}:00`;
    await picker.present();
  }

  protected dateTimeChanged(picked: string): void {
    const auxId = this.auxId();
    const isRaw = !auxId || auxId === 5;
    const value = isRaw ? picked : format(parseISO(picked), auxId === 1 ? day : 'HH:mm');
    this.data.set(value as Value);
    this.mend();
  }
}
