import { Component, input, output } from '@angular/core';
import { IconButtonComponent } from '../../../components/icon-button.component';
import {
  icnFlechaNegativo,
  icnFlechaPositivo,
  informacionPolitica,
} from '../../../constants/pictures';
import type { homeAccount } from '../../../models/home-account';
import { spanish } from '../home-rows';

/** A point of sale with its figures, or a distributor. */
@Component({
  selector: 'app-account-card',
  templateUrl: 'account-card.component.html',
  styleUrl: 'account-card.component.css',
  imports: [IconButtonComponent],
})
export class AccountCardComponent {
  readonly account = input.required<homeAccount>();
  readonly isDistributor = input(false);
  readonly opened = output<void>();
  readonly informationAsked = output<void>();

  protected readonly pictures = { icnFlechaNegativo, icnFlechaPositivo, informacionPolitica };
  protected readonly spanish = spanish;
}
