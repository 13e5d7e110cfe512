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
import { onTabletBack } from '../../services/screen/tablet-back-button';
import { WebviewService } from '../../services/screen/webview.service';

const segments = [
  { value: 'info', title: 'Info Horeca' },
  { value: 'reporting', title: 'Reporting Horeca' },
];
const coolingFolder = 'Sistemas de frio';
/** Correct captions for folders whose names are spelled wrong in the org. */
const captions: Record<string, string> = {
  '24-91': '24/91',
  'Resto de Cataluna': 'Resto de Cataluña',
};

/** Page "Dodad Adezev": catalogue with folders and documents for the sales force. */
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
  /** Path to the current folder: the folders above it, from the outermost one, and the folder itself. */
  readonly padres: Documentos[] = [];
  /** Folders and documents that the page shows. Undefined while they are being downloaded. */
  imageArray?: Documentos[];

  protected readonly profiles = inject(ProfileDataService);
  private readonly documentos = inject(DocumentosDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly screens = inject(ScreensService);
  private readonly webview = inject(WebviewService);
  /**
   * Identifies the folder that the user has opened most recently. Downloads for other folders are ignored if
   * they end later.
   */
  private latestRequest?: () => Documentos[];

  constructor() {
    this.showFolder();
    onTabletBack(() => !!this.folder && this.goBack());
  }

  protected get folder(): Documentos | undefined {
    return this.padres.at(-1);
  }

  /**
   * Whether the current folder shows an assortment. The pictures in such a folder already contain the names
   * of the documents, so they need no captions.
   */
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

  /** Opens the page with the highest discounts that are allowed for the products of all distributors. */
  protected goToMatrizDescuento(): void {
    if (this.webview.isOnline()) this.screens.openDiscountMatrix([]);
    else void this.notifications.showToast('Para acceder necesitas estar conectado a internet');
  }

  /**
   * Returns to the parent folder. Finds its content only by the folder's name, as the org's own catalogue
   * does. If several folders have the same name, the content of all of them appears.
   */
  goBack(): void {
    const closedFolder = this.padres.pop()!;
    const { folder } = this;
    if (!folder) this.showFolder();
    else if (
      closedFolder.parent === coolingFolder &&
      (closedFolder.name === coolingFolder || this.padres.length === 2)
    )
      void this.show(() =>
        this.documentos.getDocumentosPorNivelPadre(closedFolder.level, closedFolder.parent),
      );
    else void this.show(() => this.documentos.getDocumentosPorPadre(folder));
  }

  /** Whether part of the current folder's content could not be downloaded. */
  protected get hasFailed(): boolean {
    return this.documentos.hasFailed(...this.currentLocation);
  }

  /**
   * Level of the documents in the current folder, and the name of this folder. Both together identify the
   * content of the folder. On the first screen of the catalogue, the level is 0.
   */
  private get currentLocation(): [level: number, parent: string] {
    const depth = this.padres.length;
    if (!this.folder) return [0, segments[this.segment].value];
    // Convert the number of open folders to a level. The levels 1 and 6 don't exist in the org's catalogue.
    return [depth < 5 ? depth + 1 : depth + 2, this.folder.name];
  }

  /** Shows the content of the current folder. If some of it is missing on the tablet, downloads it first. */
  protected showFolder(): void {
    const [level, name] = this.currentLocation;
    void this.show(
      () => this.documentos.getDocumentosPorNivelPadre(level, name),
      this.documentos.isComplete(level, name)
        ? undefined
        : this.documentos.getImagenes(level, name),
    );
  }

  /**
   * Waits for `download`, and then shows the documents and folders that `getNodes` returns. If the user has
   * opened another folder during the download, leaves the content of that folder on the page.
   */
  private async show(getNodes: () => Documentos[], download?: Promise<unknown>): Promise<void> {
    this.latestRequest = getNodes;
    this.imageArray = undefined;
    await download;
    if (this.latestRequest === getNodes) this.imageArray = getNodes();
  }
}
