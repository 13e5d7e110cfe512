import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  type OnDestroy,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import { InputModalComponent } from '../../../../components/basics/input-modal/input-modal.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
import { createEndScroller } from '../../../../components/basics/tables/end-scroller';
import { iconCruzVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { productOfLine } from '../../../../models/product';
import type { ResegmentacionLumaro } from '../../../../models/resegmentation';
import { DistribuidorPreferenteDataService } from '../../../../services/data/distribuidor-preferente-data.service';
import { DownloadsService } from '../../../../services/org/downloads.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { valueOrReload } from '../../../../services/utils/value-or-reload';
import { fixNumberNumber, getTotalSum, formatWhole } from '../../../../services/utils/numbers';
import { once } from '../../../../services/utils/once';
import { AddSkuModalComponent } from '../add-sku-modal/add-sku-modal.component';
import { Resegmentation } from './resegmentation';

/**
 * "Resegmentar" section of the Lumaro tab, in which the user enters the expected volume of each product at a
 * point of sale.
 */
@Component({
  selector: 'page-account-resegmentar',
  templateUrl: 'account-resegmentar.page.html',
  styleUrl: 'account-resegmentar.page.css',
  host: { class: 'full-height' },
  imports: [EmptyRowComponent, IonButton],
})
export class AccountResegmentarPage implements OnDestroy {
  readonly account = input.required<Account>();

  private readonly distributors = inject(DistribuidorPreferenteDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly notifications = inject(NotificationsService);

  private readonly table = viewChild.required<ElementRef<HTMLElement>>('table');
  private readonly scrollToEnd = createEndScroller(this.table);

  protected readonly resegmentation = new Resegmentation(() => this.account().Id);
  protected readonly mostrarTotal = computed(() =>
    this.resegmentation.orgData.value()
      ? formatWhole(getTotalSum(this.resegmentation.lines(), 'volEstimado'))
      : '–',
  );

  protected readonly formatWhole = formatWhole;
  protected readonly iconCruzVerde = iconCruzVerde;

  ngOnDestroy(): void {
    this.resegmentation.forgetEmptyLines();
  }

  /** Lets the user edit the expected volume of a product. An empty field or 0 changes nothing. */
  protected async openModal(line: ResegmentacionLumaro): Promise<void> {
    const enteredVolume = await this.notifications.openModal(InputModalComponent, {
      title: 'Modificar Volumen Estimado',
      type: 'number',
      data: fixNumberNumber(line.volEstimado),
    });
    const volEstimado = Number(enteredVolume);
    if (volEstimado) this.resegmentation.change({ ...line, volEstimado });
  }

  protected async addSku(): Promise<void> {
    const { Id } = this.account();
    if (!(await this.downloads.ensureComplete('distribuidores'))) return;
    if (!this.distributors.getDistribuidorLumaroByAccount(Id))
      return this.notifications.showToast('Distribuidor preferente no encontrado');
    const orgList = valueOrReload(this.resegmentation.orgData);
    if (!orgList) return;
    const selection = await this.notifications.openModal(AddSkuModalComponent, {
      type: 1,
      listadoSku: this.resegmentation.lines(),
      distribuidorSelect: orgList.distribuidores,
    });
    if (!selection) return;
    this.resegmentation.change({ id: '', ...productOfLine(selection.producto), volEstimado: 0 });
    this.scrollToEnd();
  }

  protected guardarListadoSku(): Promise<void> {
    return once(
      this,
      async () => valueOrReload(this.resegmentation.orgData) && this.resegmentation.save(),
    );
  }

  protected resegmentarListadoSku(): Promise<void> {
    return once(
      this,
      async () => valueOrReload(this.resegmentation.orgData) && this.resegmentation.request(),
    );
  }
}
