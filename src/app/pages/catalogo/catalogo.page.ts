import { Component, inject } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { IconButtonComponent } from '../../components/basics/icon-button.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { RetryComponent } from '../../components/basics/retry.component';
import { btnPdf, flechaAtras, icnCarpeta } from '../../constants/pictures';
import type { Documentos } from '../../models/document';
import { DocumentosDataService } from '../../services/data/documentos-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { WebviewService } from '../../services/screen/webview.service';

const segments = [
  { value: 'info', title: 'Info Horeca' },
  { value: 'reporting', title: 'Reporting Horeca' },
];
const cooling = 'Sistemas de frio';
/** Names that the org writes in its own way. */
const captions: Record<string, string> = {
  '24-91': '24/91',
  'Resto de Cataluna': 'Resto de Cataluña',
};

/** "Dodad Adezev": folders and documents for the sales force. */
@Component({
  selector: 'page-catalogo',
  templateUrl: 'catalogo.page.html',
  styleUrl: 'catalogo.page.css',
  imports: [
    PageHeaderComponent,
    AccountTabsComponent,
    IconButtonComponent,
    IonButton,
    IonContent,
    RetryComponent,
  ],
})
export class CatalogoPage {
  protected readonly icons = { btnPdf, flechaAtras, icnCarpeta };
  readonly titles = segments.map(({ title }) => title);
  segment = 0;
  /** The folders that were opened, one inside the other. */
  readonly padres: Documentos[] = [];
  /** What is on screen; nothing while it is on its way. */
  imageArray?: Documentos[];

  protected readonly profiles = inject(ProfileDataService);
  private readonly documentos = inject(DocumentosDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly screens = inject(ScreensService);
  private readonly webview = inject(WebviewService);
  /** Gives what the user asked for last. */
  private wanted?: () => Documentos[];

  constructor() {
    this.showFolder();
  }

  protected get folder(): Documentos | undefined {
    return this.padres.at(-1);
  }

  /** The pictures of an assortment carry their names themselves. */
  get mostrandoSurtido(): boolean {
    const { name, parent } = this.folder ?? { name: '', parent: '' };
    return name.startsWith('DT ') && parent.startsWith('Surtido y Visibilidad');
  }

  protected captionOf({ name }: Documentos): string {
    return (this.folder && captions[name]) ?? name;
  }

  onChanged(segment: number): void {
    this.segment = segment;
    this.padres.length = 0;
    this.showFolder();
  }

  open(node: Documentos): void {
    if (!node.isLeaf) {
      this.padres.push(node);
      this.showFolder();
    } else if (node.url) void this.webview.openSFOAuth(node.url);
  }

  /** That of every distributor. */
  protected goToMatrizDescuento(): void {
    if (this.webview.isOnline()) this.screens.openDiscountMatrix([]);
    else void this.notifications.showToast('Para acceder necesitas estar conectado a internet');
  }

  /** The way back shows a folder as the org's own catalogue does: by name, whatever the level. */
  goBack(): void {
    const left = this.padres.pop()!;
    const { folder } = this;
    if (!folder) this.showFolder();
    else if (left.parent === cooling && (left.name === cooling || this.padres.length === 2))
      void this.show(() => this.documentos.getDocumentosPorNivelPadre(left.level, left.parent));
    else void this.show(() => this.documentos.getDocumentosPorPadre(folder));
  }

  /** Something is missing in what is on screen. */
  protected get isBroken(): boolean {
    return this.documentos.isBroken(...this.place);
  }

  /** The level of what is on screen, and the name of its folder. */
  private get place(): [level: number, parent: string] {
    const depth = this.padres.length;
    if (!this.folder) return [0, segments[this.segment].value];
    // There are no levels 1 and 6.
    return [depth < 5 ? depth + 1 : depth + 2, this.folder.name];
  }

  /** Downloads it first where a part is missing. */
  protected showFolder(): void {
    const [level, name] = this.place;
    void this.show(
      () => this.documentos.getDocumentosPorNivelPadre(level, name),
      this.documentos.isComplete(level, name)
        ? undefined
        : this.documentos.getImagenes(level, name),
    );
  }

  /** Shows them once they have arrived, unless the user has gone elsewhere by then. */
  private async show(nodes: () => Documentos[], arrival?: Promise<unknown>): Promise<void> {
    this.wanted = nodes;
    this.imageArray = undefined;
    await arrival;
    if (this.wanted === nodes) this.imageArray = nodes();
  }
}
