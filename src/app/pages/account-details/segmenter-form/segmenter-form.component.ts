import { Component, input, output } from '@angular/core';
import { SelectInputNoTitleComponent } from '../../../components/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/inputs/select-input/select-option';

export interface Question {
  title: string;
  options: SelectOption[];
  /** The value of the chosen option, or ''. */
  answer: string;
}

/**
 * The questions of a segmenter, one below the other. Buttons among its children go to the foot of the page,
 * everything else below the questions.
 */
@Component({
  selector: 'app-segmenter-form',
  templateUrl: 'segmenter-form.component.html',
  styleUrl: 'segmenter-form.component.css',
  imports: [SelectInputNoTitleComponent],
})
export class SegmenterFormComponent {
  readonly title = input.required<string>();
  readonly questions = input.required<Question[]>();
  readonly answered = output<{ at: number; answer: string }>();
}
