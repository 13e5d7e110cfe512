import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { agendaNegra } from '../../../constants/pictures';
import { EnlaceDataService } from '../../../services/data/enlace-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { WebviewService } from '../../../services/screen/webview.service';

export type PageButton = 'Próxima Visita' | 'Anular' | 'Finalizar';
export type FootButton = PageButton | 'Cualifica tu PdV';

/**
 * Footer with the actions for a planned visit: `<footer [visitButtons]="buttons"
 * (buttonTapped)="run($event)">`.
 */
@Component({
  selector: 'footer[visitButtons]',
  template: `
    @for (button of visitButtons(); track button) {
      <ion-button [fill]="button === 'Finalizar' ? 'solid' : 'outline'" (click)="choose(button)">
        <img slot="start" [src]="agendaNegra" width="18" height="18" alt="" />
        {{ button }}
      </ion-button>
    }
  `,
  styles: `
    /* The icons of the buttons are black. On a green button, the icon has to be white. */
    ion-button:not([fill='outline']) img {
      filter: brightness(0) invert(1);
    }

    /* On a narrow screen, all four buttons have to fit into one line, even with enlarged text. */
    @media (max-width: 900px) {
      ion-button {
        --padding-start: 14px;
        --padding-end: 14px;
      }
    }
  `,
  host: { class: 'page-foot' },
  imports: [IonButton],
})
export class VisitFootComponent {
  readonly visitButtons = input.required<FootButton[]>();
  /**
   * Button that the user has tapped. The button for the survey is never emitted, because the footer opens the
   * survey itself.
   */
  readonly buttonTapped = output<PageButton>();

  protected readonly agendaNegra = agendaNegra;
  private readonly downloads = inject(DownloadsService);
  private readonly links = inject(EnlaceDataService);
  private readonly webview = inject(WebviewService);

  protected choose(button: FootButton): void {
    if (button === 'Cualifica tu PdV') void this.openEncuesta();
    else this.buttonTapped.emit(button);
  }

  private async openEncuesta(): Promise<void> {
    if (!(await this.downloads.ensureComplete('enlaces'))) return;
    const address = this.links.getEnlaceByName('encuestaVisita');
    if (address) void this.webview.openSafari(address);
  }
}
