import {
  Component,
  computed,
  inject,
  input,
  signal,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { GenericInputComponent } from '../../../../../components/basics/inputs/generic-input/generic-input.component';
import type { Account } from '../../../../../models/account';
import {
  AccountEditsService,
  type TextField,
} from '../../../../../services/accounts/account-edits/account-edits.service';
import { PagesService } from '../../../../../services/screen/pages.service';
import { RefusedFieldsService } from '../../../../../services/screen/refused-fields.service';
import { fieldCaptions } from '../../../../../services/utils/messages';
import { isValidMail } from '../../../../../services/utils/texts';

/**
 * Text field of an account, which is saved when the user leaves it. Rejected texts are shown below the field
 * with a retry button. An invalid email address stays in the field.
 */
@Component({
  selector: 'app-account-text',
  templateUrl: 'account-text.component.html',
  styleUrl: 'account-text.component.css',
  imports: [GenericInputComponent],
})
export class AccountTextComponent implements OnInit, OnDestroy {
  readonly account = input.required<Account>();
  readonly field = input.required<TextField>();
  readonly title = input.required<string>();
  readonly type = input<'text' | 'email'>('text');

  protected readonly edits = inject(AccountEditsService);
  /** Reasons why the org rejected the latest save, by field. */
  protected readonly reasons = inject(RefusedFieldsService).messages;
  private readonly pages = inject(PagesService);

  /**
   * Text that the user is typing, or undefined while the field shows the saved text. The input's `data` can't
   * be used for this, because it never contains an invalid email address.
   */
  protected readonly draft = signal<string | undefined>(undefined);
  protected readonly text = computed(
    () => this.draft() ?? this.edits.currentValueOf(this.account(), this.field()),
  );
  protected readonly isInvalid = computed(() => !this.isValid(this.draft()));
  protected readonly rejectedText = computed(() => {
    const text = this.edits.unsavedText(this.account(), this.field());
    return this.isValid(text) ? text : undefined;
  });

  ngOnInit(): void {
    fieldCaptions.set(this.field(), this.title());
    const unsavedText = this.edits.unsavedText(this.account(), this.field());
    if (!this.isValid(unsavedText)) this.draft.set(unsavedText);
  }

  /** Saves the text if the page closes while the cursor is still in the field. */
  ngOnDestroy(): void {
    this.pages.finishWork(this.account().Id, () => this.leaveField());
  }

  protected leaveField(): void {
    const text = this.draft();
    if (text === undefined) return;
    if (this.isInvalid()) {
      this.edits.keepDraft(this.account(), this.field(), text);
    } else {
      void this.edits.saveText(this.account(), this.field(), text.trim());
      this.draft.set(undefined);
    }
  }

  private isValid(text: string | undefined): boolean {
    return this.type() === 'text' || isValidMail(text);
  }
}
