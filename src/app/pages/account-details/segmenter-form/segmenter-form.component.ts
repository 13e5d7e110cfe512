import { Component, inject, input, output } from '@angular/core';
import { SelectInputNoTitleComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/basics/inputs/select-input/select-option';
import { BackButtonComponent } from '../../../components/basics/back-button.component';
import type { MandatoryField } from '../../../services/screen/refused-fields.service';
import { AccountDetailsService } from '../account-details.service';

export interface Question {
  /** Name of the input field, by which it is marked if the user has not answered the question. */
  field: string;
  title: string;
  options: SelectOption[];
  /** Value of the selected option, or an empty text. */
  answer: string;
}

export const requiredFields = (questions: Question[]): MandatoryField[] =>
  questions.map(({ field, title, answer }) => [field, title, answer]);

/**
 * Form with the questions of a segmenter, such as the barometer, which determines the profile. Buttons
 * between the tags of this component are shown in the footer of the page, everything else below the
 * questions.
 */
@Component({
  selector: 'app-segmenter-form',
  templateUrl: 'segmenter-form.component.html',
  styleUrl: 'segmenter-form.component.css',
  host: { class: 'full-height' },
  imports: [SelectInputNoTitleComponent, BackButtonComponent],
})
export class SegmenterFormComponent {
  readonly title = input.required<string>();
  readonly questions = input.required<Question[]>();
  readonly questionAnswered = output<{ index: number; answer: string }>();

  protected readonly details = inject(AccountDetailsService);
}
