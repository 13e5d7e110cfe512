import { Component, computed, inject, input, output } from '@angular/core';
import { btnSpinnerAcceder, informacionPolitica } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import { codeAndTownOf } from '../../../models/account-facts';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { CustomPopoverComponent } from '../custom-popover/custom-popover.component';
import { IconButtonComponent } from '../icon-button.component';

/**
 * Row of a list from which the user selects one entry. If the entry is an account, the row also shows its
 * customer code and town. An information icon can open the full address.
 */
@Component({
  selector: 'app-item-input',
  template: `
    <button type="button" (click)="selectItem()">
      <span>
        {{ name() }}
        @if (place(); as place) {
          <small class="place">{{ place }}</small>
        }
      </span>
      <img [src]="btnSpinnerAcceder" width="18" height="18" alt="" />
    </button>
    @if (showInformation()) {
      <button
        [icon]="informacionPolitica"
        aria-label="Información"
        (click)="showAccountInformation()"
      ></button>
    }
  `,
  styleUrl: 'item-input.component.css',
  imports: [IconButtonComponent],
})
export class ItemInputComponent {
  readonly name = input('');
  readonly id = input<string | number>();
  readonly showInformation = input(false);
  readonly account = input<Account>();
  /** Emits the `id` of this row when the user selects it. */
  readonly idEmit = output<string | number | undefined>();

  protected readonly btnSpinnerAcceder = btnSpinnerAcceder;
  protected readonly informacionPolitica = informacionPolitica;
  private readonly notifications = inject(NotificationsService);

  protected readonly place = computed(() => codeAndTownOf(this.account()));

  protected selectItem(): void {
    this.idEmit.emit(this.id());
  }

  protected showAccountInformation(): void {
    void this.notifications.openPopover(CustomPopoverComponent, {
      type: 0,
      account: this.account(),
    });
  }
}
