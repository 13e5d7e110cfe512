import { Component, input, output } from '@angular/core';
import { IonRadio, IonRadioGroup } from '@ionic/angular';
import { SwitchComponent } from '../../../../components/basics/switch.component';
import type { homeAccount } from '../../../../models/home-account';
import type { PerimeterChange } from '../wider-perimeter.service';

/**
 * Card of an account outside the user's perimeter, with controls to add it to the perimeter. The radio
 * buttons only show the selected front. The buttons around them handle the taps, so that nothing is saved
 * unless the user has tapped.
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
   * Whether the user is a promoter. Promoters add a point of sale to their perimeter with the switch
   * "Desarrollo de botella". Other users select one of two fronts for it.
   */
  readonly isPro = input(false);
  readonly disabled = input(false);
  /** Whether the user has already added the account to their perimeter. The controls are then disabled. */
  readonly isAdded = input(false);
  readonly changed = output<PerimeterChange>();

  protected readonly fronts = [
    { value: 'CB', label: 'Campo Base' },
    { value: 'KM', label: 'Km Cero' },
  ];
}
