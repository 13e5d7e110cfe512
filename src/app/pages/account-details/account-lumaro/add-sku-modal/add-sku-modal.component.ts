import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../../../components/basics/inputs/generic-input/generic-input.component';
import { NumberInputComponent } from '../../../../components/basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../../components/basics/inputs/select-input/select-option';
import { RetryComponent } from '../../../../components/basics/retry.component';
import {
  choiceOf,
  type MatrixChoice,
} from '../../../../components/programme/matrix-selects/matrix-choice';
import { MatrixSelectsComponent } from '../../../../components/programme/matrix-selects/matrix-selects.component';
import { MatrizDescuento } from '../../../../models/discount';
import type { PoliticaComercialSF } from '../../../../models/policy';
import type { Product } from '../../../../models/product';
import { UserDataService } from '../../../../services/data/user-data.service';
import {
  DownloadsService,
  failedDownloadMessage,
} from '../../../../services/org/downloads.service';
import { HttpService } from '../../../../services/org/http.service';
import { MatrizDescuentoService } from '../../../../services/programme/matriz-descuento.service';
import { Product2DataService } from '../../../../services/programme/product2-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import {
  RefusedFieldsService,
  type MandatoryField,
} from '../../../../services/screen/refused-fields.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { soqlText } from '../../../../services/utils/soql-text';

interface SkuSelection {
  producto: Product;
  /**
   * ID of the selected distributor. If the dialog hasn't asked for a distributor, this is the only one of the
   * account, or an empty text if there are several.
   */
  distribuidor: string;
  /** Volume that the user has entered. The dialog asks for it only if it adds the product to an expense. */
  volumen?: number | null;
}

type FoundProduct = Product & { KX_fld_jmMarcaHoreca__c: string | null };

/**
 * Dialog to select a product from the discount matrix. If the product is for a commercial policy, the dialog
 * also asks for the distributor. If it is for an expense, the dialog asks for the volume.
 */
@Component({
  selector: 'add-sku-modal',
  templateUrl: 'add-sku-modal.component.html',
  imports: [
    DialogComponent,
    GenericInputComponent,
    IonButton,
    MatrixSelectsComponent,
    NumberInputComponent,
    RetryComponent,
    SelectInputComponent,
  ],
})
export class AddSkuModalComponent extends OverlayDirective<SkuSelection> {
  /**
   * List to which the product is added: 0 for a commercial policy, 1 for expected volumes ("Resegmentar"), 2
   * for an expense.
   */
  readonly type = input<0 | 1 | 2>(0);
  readonly distribuidorSelect = input<SelectOption[]>([]);
  /** Lines of the commercial policy to which the product is added. */
  readonly politicas = input<PoliticaComercialSF[]>([]);
  /** Products that are already in the list of expected volumes or in the expense. */
  readonly listadoSku = input<{ idProducto: string }[]>([]);

  private readonly downloads = inject(DownloadsService);
  private readonly http = inject(HttpService);
  private readonly matrix = inject(MatrizDescuentoService);
  private readonly notifications = inject(NotificationsService);
  private readonly products = inject(Product2DataService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly users = inject(UserDataService);
  private readonly webview = inject(WebviewService);

  protected readonly noDistributors = 'La cuenta no tiene distribuidores.';
  /** Whether no product can be added to the commercial policy, because the account has no distributors. */
  protected readonly hasNoDistributors = computed(
    () => this.type() === 0 && !this.distribuidorSelect().length,
  );
  /** ID of the selected distributor. If there is only one distributor, it is selected by default. */
  protected readonly distribuidorSeleccionado = linkedSignal(() => {
    const [first, second] = this.distribuidorSelect();
    return first && !second ? first.value : '';
  });
  protected readonly volumen = signal<SkuSelection['volumen']>(undefined);

  protected readonly matriz = resource({
    loader: async () => {
      // For an expense, use the matrix that was already downloaded, for example at the sign-in.
      const isDownloaded =
        this.downloads.isComplete('matrizDescuento') && this.matrix.getMatrizDescuento().length;
      if (this.type() !== 2 || !isDownloaded)
        await this.matrix.getMatrizDescuentoProv(this.users.userId);
      return this.matrix.getMatrizDescuento();
    },
  });

  /**
   * Error message if the download of the discount matrix has failed. Without the matrix, no product can be
   * selected.
   */
  protected readonly downloadErrorMessage = computed(() => {
    const missingStores = this.downloads.missing('matrizDescuento');
    return missingStores.length && !this.matriz.isLoading()
      ? failedDownloadMessage(missingStores)
      : '';
  });

  /**
   * Product code that the user has typed. Undefined once the user has selected a product in the drop-down
   * lists.
   */
  private readonly enteredCode = signal<string | undefined>(undefined);
  /** ID of the product whose code the user has typed. */
  private readonly searchedId = signal<string | undefined>(undefined);
  protected readonly foundProduct = resource({
    params: () => this.searchedId(),
    loader: ({ params, abortSignal }) => this.getProducto(params, abortSignal),
  });

  private readonly matrixChoice = signal<MatrixChoice>([]);
  /**
   * Options and selected values of the drop-down lists. If the user has found a product by its code, that
   * product is the only option.
   */
  protected readonly selects = computed(() => {
    const product = this.foundProduct.value();
    if (!product) return { rows: this.matriz.value() ?? [], choice: this.matrixChoice() };
    const row = rowOf(product);
    return { rows: [row], choice: choiceOf(row) };
  });
  private readonly producto = computed<Product | undefined>(
    () => this.foundProduct.value() ?? this.matrix.getProductById(this.matrixChoice()[2])[0],
  );
  protected readonly codigoMaterial = computed(
    () => this.enteredCode() ?? this.producto()?.KX_fld_materialCodNum__c ?? '',
  );

  protected onChangeCodigoMaterial(codigo: string): void {
    this.enteredCode.set(codigo);
    this.matrixChoice.set([]);
    this.searchedId.set(this.webview.isOnline() ? this.getProductIds(codigo)[0] : undefined);
  }

  protected onChangeChoice(choice: MatrixChoice): void {
    this.matrixChoice.set(choice);
    if (!choice[2]) return;
    // Clear the typed code, so that the field shows the code of the selected product.
    this.enteredCode.set(undefined);
    this.refusedFields.removeMarks(['producto']);
  }

  protected async addSku(): Promise<void> {
    if (this.hasNoDistributors()) return this.notifications.showToast(this.noDistributors);
    const producto = this.producto();
    const distribuidor = this.distribuidorSeleccionado();
    const isPolicy = this.type() === 0;
    const requiredFields: MandatoryField[] = [['producto', 'SKU', producto]];
    if (isPolicy) requiredFields.push(['distribuidor', 'Distribuidor', distribuidor]);
    const missingFields = this.refusedFields.markMissing(...requiredFields);
    if (!producto || missingFields)
      await this.notifications.showToast(
        isPolicy ? 'Debe seleccionar un SKU y un distribuidor' : 'Debe seleccionar un SKU',
      );
    else if (this.isInPolitica(producto.Id))
      await this.notifications.showToast('El SKU seleccionado ya existe.');
    else if (
      this.foundProduct.value() &&
      !this.getProductIds(producto.KX_fld_materialCodNum__c).length
    )
      await this.notifications.showToast(
        'El SKU no pertenece a la matriz de descuentos del distribuidor',
      );
    else await this.close({ producto, distribuidor, volumen: this.volumen() });
  }

  /**
   * Whether the product is already in the commercial policy, the list of expected volumes or the expense to
   * which the user adds it. A commercial policy can have the product once for each distributor.
   */
  private isInPolitica(id: string): boolean {
    if (this.type()) return this.listadoSku().some(({ idProducto }) => idProducto === id);
    return this.politicas().some(
      ({ idProducto, idDistribuidor }) =>
        idProducto === id && idDistribuidor === this.distribuidorSeleccionado(),
    );
  }

  private getProductIds(codigo: string): string[] {
    return this.products.getProductByCodDistribuidores(codigo, this.distribuidorSelect());
  }

  /** Fetches a product. Ignores errors if the user has changed the product code meanwhile. */
  private async getProducto(
    id: string,
    abortSignal: AbortSignal,
  ): Promise<FoundProduct | undefined> {
    try {
      const { records } = await this.http.get<FoundProduct>(
        `SELECT Id, Name, KX_fld_jmEnvase__c, KX_fld_materialCod__c, KX_fld_materialCodNum__c, KX_fld_jmMaterial__c, KX_fld_jmMarcaHoreca__c, KX_fld_jmDescripcionMarca__c, KX_fld_jmDescMarcaNombre__c, KX_fld_jmMarcaMarketing__c FROM Product2 where Id = ${soqlText(id)}`,
      );
      return records[0];
    } catch (error) {
      if (abortSignal.aborted) return undefined;
      console.error(error);
      await this.notifications.showToast(failedRequestMessage('buscar el material', error));
      return undefined;
    }
  }
}

const rowOf = (product: FoundProduct) =>
  new MatrizDescuento({
    Lum_fld_tipodeenvase__c: product.KX_fld_jmEnvase__c,
    Lum_fld_marcamarketing__c: product.KX_fld_jmMarcaHoreca__c,
    Lum_fld_producto__c: product.Id,
    Lum_fld_producto__r: product,
  });
