import { Component, input, output } from '@angular/core';
import { IonRadio, IonRadioGroup } from '@ionic/angular';
import { SwitchComponent } from '../../../../components/basics/switch.component';
import type { homeAccount } from '../../../../models/home-account';
import type { PerimeterChange } from '../wider-perimeter.service';

/**
 * An account outside the user's perimeter, with what takes it in. The toolkit's controls only show what
 * the row holds. The buttons around them take the taps, so that nothing but a tap can send a change.
 */
@Component({
  selector: 'app-perimeter-card',
  templateUrl: 'perimeter-card.component.html',
  styleUrl: 'perimeter-card.component.css',
  imports: [IonRadio, IonRadioGroup, SwitchComponent],
})
export class PerimeterCardComponent {
  readonly account = input.required<homeAccount>();
  /** Promoters take accounts in by bottle development, the others by one of two fronts. */
  readonly isPro = input(false);
  readonly disabled = input(false);
  /** It belongs to the user now, and there is nothing more to change. */
  readonly taken = input(false);
  readonly changed = output<PerimeterChange>();

  protected readonly fronts = [
    { value: 'CB', label: 'Campo Base' },
    { value: 'KM', label: 'Km Cero' },
  ];
}
