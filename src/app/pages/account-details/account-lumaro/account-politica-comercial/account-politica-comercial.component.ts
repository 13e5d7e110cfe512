import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import { AccountTabsComponent } from '../../../../components/basics/account-tabs/account-tabs.component';
import { SelectInputPoliticaComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
import { createEndScroller } from '../../../../components/basics/tables/end-scroller';
import { DownloadErrorComponent } from '../../../../components/basics/when-read.directive';
import { iconCruzVerde, iconoDesplegar } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { PoliticaComercialSF } from '../../../../models/policy';
import { productOfLine } from '../../../../models/product';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { DiscountUnit } from '../../../../services/programme/policy/discounts';
import {
  isDeleted,
  mayChangeDistributor,
  rowsOf,
  withDistributor,
} from '../../../../services/programme/policy/policy-lines';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { ScreensService } from '../../../../services/screen/screens.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { valueOrReload } from '../../../../services/utils/value-or-reload';
import { getTotalSum, formatWhole } from '../../../../services/utils/numbers';
import { once } from '../../../../services/utils/once';
import { AddSkuModalComponent } from '../add-sku-modal/add-sku-modal.component';
import { PolicyNegotiation } from './policy-negotiation';
import { PolicyRowComponent } from './policy-row/policy-row.component';
import { SeleccionarDistribuidorModalComponent } from './seleccionar-distribuidor-modal/seleccionar-distribuidor-modal.component';
import { SendPoliticaModalComponent } from './send-politica-modal/send-politica-modal.component';

/** Tabs above the table with the policy lines, and the pack formats of the products that each tab shows. */
const tabs = [
  { name: 'Barril', packs: ['Barril'] },
  { name: 'No Retornables', packs: ['Latas', 'Otras Botellas'] },
  { name: 'B. Hostelería', packs: ['Botella Hosteleria'] },
];

type SummedField = 'volumenYtd' | 'volumenEstimado' | 'ventaNetaEstimada' | 'ventaNetaAA';

/**
 * "Política Comercial" section of the Lumaro tab: discounts that were agreed with a point of sale, and offers
 * for new discounts.
 */
@Component({
  selector: 'app-account-politica-comercial',
  templateUrl: 'account-politica-comercial.component.html',
  styleUrl: 'account-politica-comercial.component.css',
  imports: [
    AccountTabsComponent,
    EmptyRowComponent,
    IonButton,
    PolicyRowComponent,
    SelectInputPoliticaComponent,
    DownloadErrorComponent,
  ],
  host: { class: 'full-height', '[inert]': 'policy.isBusy()' },
})
export class AccountPoliticaComercialComponent {
  readonly account = input.required<Account>();

  private readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);
  private readonly screens = inject(ScreensService);
  private readonly webview = inject(WebviewService);

  private readonly table = viewChild.required<ElementRef<HTMLElement>>('table');
  private readonly scrollToEnd = createEndScroller(this.table);

  protected readonly policy = new PolicyNegotiation(() => this.account().Id);

  protected readonly tabNames = tabs.map(({ name }) => name);
  protected readonly tab = signal(0);
  protected readonly rows = computed(() =>
    rowsOf(this.policy.lines()).filter(({ envaseProducto }) =>
      tabs[this.tab()].packs.includes(envaseProducto ?? ''),
    ),
  );
  protected readonly expandedIds = new Set<string | null>();

  protected readonly units = inject(PicklistsService).of(
    'Lum_obj_politicacomercial__c',
    'Lum_fld_unidadesBonificacion__c',
  );
  protected readonly unit = signal<string>(DiscountUnit.EurosPerLitre);
  protected readonly month = computed(() =>
    this.dates.dameNombreMesAbreviado(this.policy.orgData.value()?.mes ?? -1),
  );

  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly iconoDesplegar = iconoDesplegar;

  protected sumOf(field: SummedField): string {
    return this.policy.orgData.value() ? formatWhole(getTotalSum(this.rows(), field)) : '–';
  }

  protected async addSku(): Promise<void> {
    if (!this.webview.isOnline() || !valueOrReload(this.policy.orgData)) return;
    const distributors = this.policy.distributors();
    const selection = await this.notifications.openModal(AddSkuModalComponent, {
      distribuidorSelect: distributors,
      politicas: this.policy.lines().filter((line) => !isDeleted(line)),
    });
    if (!selection) return;
    const { producto, distribuidor } = selection;
    const line = Object.assign(new PoliticaComercialSF(), {
      ...productOfLine(producto),
      idDistribuidor: distribuidor,
      nombreDistribuidor: distributors.find(({ value }) => value === distribuidor)?.label,
      unidadesBonificacion: this.unit(),
      unidadesRappel: this.unit(),
      unidadesAAEE: this.unit(),
    });
    this.policy.add(line);
    const tab = tabs.findIndex(({ packs }) => packs.includes(line.envaseProducto ?? ''));
    if (tab >= 0) this.tab.set(tab);
    // Scroll to the end of the table only if the policy line is new. If the user had deleted a line for the
    // same product, `add` has restored that line in its old place.
    if (this.rows().includes(line)) this.scrollToEnd();
  }

  /**
   * Lets the user select one distributor for all displayed policy lines whose distributor can still be
   * changed.
   */
  protected async seleccionarDistribuidor(): Promise<void> {
    const openRows = this.rows().filter(mayChangeDistributor);
    if (!openRows.length)
      return this.notifications.showToast(
        'Aquí no hay condiciones que puedan cambiar de distribuidor. Las aprobadas se renegocian con «EDITAR».',
      );
    const distributor = await this.notifications.openModal(SeleccionarDistribuidorModalComponent, {
      distribuidorSelect: this.policy.distributors(),
    });
    if (!distributor) return;
    const lines = openRows.reduce(
      (all, row) => withDistributor(all, row, distributor),
      this.policy.lines(),
    );
    this.policy.change(lines);
    if (this.rows().some(({ idDistribuidor }) => idDistribuidor !== distributor))
      await this.notifications.showToast(
        'Algunas condiciones no han cambiado: no admiten otro distribuidor, o ese distribuidor ya tiene esos SKU.',
      );
  }

  protected onClickMatrizDescuentos(): void {
    if (!valueOrReload(this.policy.orgData)) return;
    const ids = this.policy.distributors().map(({ value }) => value);
    if (ids.length) this.screens.openDiscountMatrix(ids);
    else
      void this.notifications.showAlertAceptar(
        'Aviso',
        `El punto de venta ${this.account().Name} no tiene distribuidor asociado`,
      );
  }

  protected guardarCondiciones(): Promise<void> {
    return once(this, async () => valueOrReload(this.policy.orgData) && this.policy.save());
  }

  protected solicitarCondiciones(): Promise<void> {
    return once(this, async () => {
      if (!valueOrReload(this.policy.orgData)) return;
      if (!this.policy.hasLinesToRequest())
        return this.notifications.showToast('No hay condiciones nuevas que solicitar.');
      const isComplete = await this.notifications.showAlert(
        '',
        '¿Está seguro que ha incluido todas las condiciones comerciales para botella y barril de este cliente?',
        'Si',
        'No',
      );
      if (!isComplete) return;
      const comment = await this.notifications.openModal(SendPoliticaModalComponent, {
        comentarios: this.policy.comment(),
      });
      if (comment) await this.policy.requestApproval(comment);
      else this.policy.forgetComment();
    });
  }
}
