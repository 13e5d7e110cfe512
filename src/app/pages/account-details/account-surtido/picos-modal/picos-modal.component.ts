import { Component, computed, input } from '@angular/core';
import { DialogComponent } from '../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/basics/dialog/overlay.directive';
import { otrasMarcas, type SurtidoPdv } from '../account-vision360-surtido/surtido';
import { SurtidoTileComponent } from '../surtido-tile/surtido-tile.component';

/**
 * "Otras marcas" dialog: brands that a point of sale can choose instead of the preferred one of the same
 * group.
 */
@Component({
  selector: 'picos-modal',
  template: `
    <app-dialog title="Otras marcas" [width]="560" (closed)="close()">
      <div>
        @for (surtido of surtidos(); track surtido) {
          <app-surtido-tile [surtido]="surtido" [vol]="vol()" />
        } @empty {
          No hay otras marcas en este grupo.
        }
      </div>
    </app-dialog>
  `,
  styles: `
    div {
      display: flex;
      flex-wrap: wrap;
      gap: 10px;
    }

    app-surtido-tile {
      width: 160px;
      border: 1px solid var(--line);
      border-radius: var(--radius);
    }
  `,
  imports: [DialogComponent, SurtidoTileComponent],
})
export class PicosModalComponent extends OverlayDirective {
  /** Brands of the assortment group, including the preferred one. */
  readonly surtidosList = input<SurtidoPdv[]>([]);
  /** Whether to show the volume that the point of sale has bought of each brand. */
  readonly vol = input(false);

  protected readonly surtidos = computed(() => otrasMarcas(this.surtidosList()));
}
