import { Component, input } from '@angular/core';

/** "Por marca": what a point of sale buys of each brand. */
@Component({
  selector: 'app-volumes-marca',
  template: '',
})
export class VolumesMarcaComponent {
  /** The customer code of the point of sale. */
  readonly accountId = input.required<string>();
}
