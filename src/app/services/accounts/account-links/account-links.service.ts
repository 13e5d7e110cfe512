import { inject, Injectable } from '@angular/core';
import type { Account } from '../../../models/account';
import { EnlaceDataService } from '../../data/enlace-data.service';
import { DownloadsService } from '../../org/downloads.service';
import { NotificationsService } from '../../screen/notifications.service';
import { WebviewService, type LinkParameter } from '../../screen/webview.service';
import { once } from '../../utils/once';
import { SegmentationChangeService } from '../segmentation-change/segmentation-change.service';
import { createEvent, orderTypes } from './order-types';

/**
 * Links whose only URL parameter is the customer code of the point of sale, each with the name of that
 * parameter.
 */
const codeParameters = {
  mostrarAAEE: 'bp',
  mostrarIdb: 'bp',
  workflow: 'pdv',
  [createEvent]: 'pdv',
} as const;

/**
 * Opens the company's other systems for a point of sale. The addresses of these systems are configured in the
 * org. If an address is missing there, the user sees a message with `linkLabel`, the name of the link on the
 * screen. Without `linkLabel`, there is no message.
 */
@Injectable({ providedIn: 'root' })
export class AccountLinksService {
  private readonly downloads = inject(DownloadsService);
  private readonly links = inject(EnlaceDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly segmentations = inject(SegmentationChangeService);
  private readonly webview = inject(WebviewService);

  open(link: keyof typeof codeParameters, account: Account, linkLabel?: string): Promise<void> {
    const code = { name: codeParameters[link], value: account.KX_fld_id__c };
    return this.openWith(link, [code], linkLabel);
  }

  /** Asks the user for the type of a commercial order, and opens the page where they can place it. */
  async order(account: Account, linkLabel: string): Promise<void> {
    if (!(await this.downloads.ensureComplete('segmentacion', 'enlaces'))) return;
    const { KX_fld_frente__c: front } = this.segmentations.currentSegmentationOf(account.Id);
    const type = await this.notifications.showChoice(
      'Seleccione el Tipo de Orden',
      orderTypes(front),
    );
    if (type === createEvent) await this.open(type, account, linkLabel);
    else if (type)
      await this.openWith(
        'crearIdb',
        [
          // The company's system expects the user's name and password in the URL. Both stay empty, because a
          // URL must not contain them.
          { name: 'userid', value: '' },
          { name: 'password', value: '' },
          { name: 'appAction', value: 'loginIDB' },
          { name: 'idpdv', value: account.KX_fld_id__c },
          { name: 'motivo', value: type },
          { name: 'appType', value: 'ZOLK' },
        ],
        linkLabel,
      );
  }

  private async openWith(link: string, params: LinkParameter[], linkLabel?: string): Promise<void> {
    if (!(await this.downloads.ensureComplete('enlaces'))) return;
    const url = this.links.getEnlaceByName(link);
    if (url || !linkLabel) await this.webview.openWebViewWithParams(url, params);
    else
      await once(this, () =>
        this.notifications.showAlertAceptar(
          'Enlace no disponible',
          `El enlace de ${linkLabel} no esta disponible`,
        ),
      );
  }
}
