import { Component, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { noImage } from '../../../../constants/pictures';
import { formatAssortmentVolume } from '../../../../services/utils/numbers';
import type { SurtidoPdv } from '../account-vision360-surtido/surtido';

/**
 * Tile with a brand of the assortment. Content between the tags of `<app-surtido-tile>` is shown at its
 * bottom.
 */
@Component({
  selector: 'app-surtido-tile',
  templateUrl: 'surtido-tile.component.html',
  styleUrl: 'surtido-tile.component.css',
  imports: [TranslatePipe],
})
export class SurtidoTileComponent {
  readonly surtido = input.required<SurtidoPdv>();
  /** Whether to show the volume that the point of sale has bought of this brand. */
  readonly vol = input(false);
  /** Whether to show a star if the org marks the brand as "ESTRELLA". */
  readonly estrella = input(false);

  protected readonly noImage = noImage;
  protected readonly imagen = linkedSignal(() => {
    const { imagen } = this.surtido();
    return imagen ? `data:image/jpg;base64,${imagen}` : noImage;
  });
  protected readonly formatAssortmentVolume = formatAssortmentVolume;
}
