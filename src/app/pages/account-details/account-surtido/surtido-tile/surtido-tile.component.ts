import { Component, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { noImage } from '../../../../constants/pictures';
import { writeAssortmentVolume } from '../../../../services/utils/numbers';
import type { SurtidoPdv } from '../account-vision360-surtido/surtido';

/** A brand of the assortment. What stands between the tags comes to the foot of the tile. */
@Component({
  selector: 'app-surtido-tile',
  templateUrl: 'surtido-tile.component.html',
  styleUrl: 'surtido-tile.component.css',
  imports: [TranslatePipe],
})
export class SurtidoTileComponent {
  readonly surtido = input.required<SurtidoPdv>();
  /** Whether its volumes are shown. */
  readonly vol = input(false);
  /** Whether the star of a wanted brand is shown, if it has one. */
  readonly estrella = input(false);

  protected readonly noImage = noImage;
  protected readonly imagen = linkedSignal(() => {
    const { imagen } = this.surtido();
    return imagen ? `data:image/jpg;base64,${imagen}` : noImage;
  });
  protected readonly writeAssortmentVolume = writeAssortmentVolume;
}
