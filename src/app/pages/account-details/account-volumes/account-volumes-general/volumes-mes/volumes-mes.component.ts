import { Component, input } from '@angular/core';

/** "Por mes": what a point of sale buys of a brand, month by month. */
@Component({
  selector: 'app-volumes-mes',
  template: '',
})
export class VolumesMesComponent {
  /** The customer code of the point of sale. */
  readonly accountId = input.required<string>();
}
