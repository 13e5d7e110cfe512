import { Component, inject, input, output } from '@angular/core';
import { SelectInputNoTitleComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/basics/inputs/select-input/select-option';
import { BackButtonComponent } from '../../../components/basics/back-button.component';
import type { MandatoryField } from '../../../services/screen/refused-fields.service';
import { AccountDetailsService } from '../account-details.service';

export interface Question {
  /** Name of the field that is marked if the answer is missing. */
  field: string;
  title: string;
  options: SelectOption[];
  /** Value of the selected option, or ''. */
  answer: string;
}

export const requiredFields = (questions: Question[]): MandatoryField[] =>
  questions.map(({ field, title, answer }) => [field, title, answer]);

/**
 * Questions of a segmenter, one below the other. Buttons in its content are moved to the footer of the page,
 * everything else is shown below the questions.
 */
@Component({
  selector: 'app-segmenter-form',
  templateUrl: 'segmenter-form.component.html',
  styleUrl: 'segmenter-form.component.css',
  imports: [SelectInputNoTitleComponent, BackButtonComponent],
})
export class SegmenterFormComponent {
  readonly title = input.required<string>();
  readonly questions = input.required<Question[]>();
  readonly questionAnswered = output<{ index: number; answer: string }>();

  protected readonly details = inject(AccountDetailsService);
}
