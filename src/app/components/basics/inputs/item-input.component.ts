import { Component, computed, inject, input, output } from '@angular/core';
import { btnSpinnerAcceder, informacionPolitica } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import { placeOf } from '../../../models/account-facts';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { CustomPopoverComponent } from '../custom-popover/custom-popover.component';
import { IconButtonComponent } from '../icon-button.component';

/**
 * A row of a pick list. Where it stands for an account, its code and town stand below. The information icon shows the
 * whole address.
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
  /** Handed back when the row is chosen. */
  readonly id = input<string | number>();
  readonly showInformation = input(false);
  readonly account = input<Account>();
  /** The row was chosen. */
  readonly idEmit = output<string | number | undefined>();

  protected readonly btnSpinnerAcceder = btnSpinnerAcceder;
  protected readonly informacionPolitica = informacionPolitica;
  private readonly notifications = inject(NotificationsService);

  protected readonly place = computed(() => placeOf(this.account()));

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
