import { Component, input, output } from '@angular/core';
import { IonRadio, IonRadioGroup } from '@ionic/angular';
import { SwitchComponent } from '../../../../components/basics/switch.component';
import type { homeAccount } from '../../../../models/home-account';
import type { PerimeterChange } from '../wider-perimeter.service';

/**
 * Card of an account outside the user's perimeter, with controls that add it. The toolkit's radio buttons
 * only display the current value. The buttons around them handle the taps, so that nothing but a tap can send
 * a change.
 */
@Component({
  selector: 'app-perimeter-card',
  templateUrl: 'perimeter-card.component.html',
  styleUrl: 'perimeter-card.component.css',
  imports: [IonRadio, IonRadioGroup, SwitchComponent],
})
export class PerimeterCardComponent {
  readonly account = input.required<homeAccount>();
  /**
   * Whether the user is a promoter. Promoters add an account by switching on its bottle development, other
   * users by selecting one of two fronts.
   */
  readonly isPro = input(false);
  readonly disabled = input(false);
  /** Whether the account was added to the user's perimeter. It can't be changed any more. */
  readonly isAdded = input(false);
  readonly changed = output<PerimeterChange>();

  protected readonly fronts = [
    { value: 'CB', label: 'Campo Base' },
    { value: 'KM', label: 'Km Cero' },
  ];
}
