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
 * A text of an account, which goes to the org when the user leaves the field. What the org refuses stands below it,
 * and what is no address stays in it.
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
  /** By field, why the org has refused the last change. */
  protected readonly reasons = inject(RefusedFieldsService).latest;
  private readonly pages = inject(PagesService);

  /** Nothing while the field shows what the org holds. A wrong address is in the field, and never in its `data`. */
  protected readonly typed = signal<string | undefined>(undefined);
  protected readonly text = computed(
    () => this.typed() ?? this.edits.valueOf(this.account(), this.field()),
  );
  protected readonly isWrong = computed(() => !this.isValid(this.typed()));
  protected readonly refused = computed(() => {
    const text = this.edits.refused(this.account(), this.field());
    return this.isValid(text) ? text : undefined;
  });

  ngOnInit(): void {
    fieldCaptions.set(this.field(), this.title());
    const kept = this.edits.refused(this.account(), this.field());
    if (!this.isValid(kept)) this.typed.set(kept);
  }

  /** The field may still have the cursor. */
  ngOnDestroy(): void {
    this.pages.finish(this.account().Id, () => this.leave());
  }

  protected leave(): void {
    const text = this.typed();
    if (text === undefined) return;
    if (this.isWrong()) {
      this.edits.keep(this.account(), this.field(), text);
    } else {
      void this.edits.write(this.account(), this.field(), text.trim());
      this.typed.set(undefined);
    }
  }

  private isValid(text: string | undefined): boolean {
    return this.type() === 'text' || isValidMail(text);
  }
}
