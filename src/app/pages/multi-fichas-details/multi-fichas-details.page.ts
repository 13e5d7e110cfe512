import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton, IonContent, type ViewWillEnter } from '@ionic/angular';
import { IconButtonComponent } from '../../components/basics/icon-button.component';
import { GenericInputComponent } from '../../components/basics/inputs/generic-input/generic-input.component';
import { NumberInputComponent } from '../../components/basics/inputs/generic-input/number-input.component';
import { KeyboardSpaceDirective } from '../../components/basics/keyboard-space.directive';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { RetryComponent } from '../../components/basics/retry.component';
import { AddImplementacionModalComponent } from '../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import { btnBorrarCampo, iconCruzVerde } from '../../constants/pictures';
import type { Account } from '../../models/account';
import type { Implementacion } from '../../models/trade-marketing';
import { AccountDataService } from '../../services/data/account-data.service';
import { ContactDataService } from '../../services/data/contact-data.service';
import { lookup } from '../../services/data/lookup';
import { PromocionesDataService } from '../../services/data/promociones-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import {
  RefusedFieldsService,
  type MandatoryField,
} from '../../services/screen/refused-fields.service';
import { ScreensService } from '../../services/screen/screens.service';
import { setQuota } from '../../services/trade/complements';
import { sheetIdOf, type ImplementacionFrostel } from '../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { ImplementationRequestService } from '../../services/trade/implementation-request.service';
import { needsCreation } from '../../services/trade/request-progress';
import { mandatoryFieldsHeading } from '../../services/utils/messages';
import { once } from '../../services/utils/once';
import { ComplementosService } from './complementos.service';
import { checkSheet, removalErrorOf, type SheetCheck } from './request-checks';

/**
 * Page of a request for promotional material at a point of sale. For each selected promotional sheet, the
 * user enters an amount, and selects stickers and bottles.
 */
@Component({
  selector: 'page-multi-fichas-details',
  templateUrl: 'multi-fichas-details.page.html',
  styleUrl: 'multi-fichas-details.page.css',
  imports: [
    GenericInputComponent,
    IconButtonComponent,
    IonButton,
    IonContent,
    KeyboardSpaceDirective,
    NumberInputComponent,
    PageHeaderComponent,
    RetryComponent,
  ],
  providers: [ComplementosService],
})
export class MultiFichasDetailsPage implements ViewWillEnter {
  private readonly accounts = inject(AccountDataService);
  private readonly contacts = inject(ContactDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  private readonly screens = inject(ScreensService);
  private readonly sheets = inject(PromocionesDataService);
  private readonly url = inject(Router).url;

  protected readonly complementos = inject(ComplementosService);
  protected readonly envio = inject(ImplementationRequestService);
  protected readonly btnBorrarCampo = btnBorrarCampo;
  protected readonly iconCruzVerde = iconCruzVerde;

  /** Whether the user can only read the request for promotional material, not change it. */
  protected readonly editMode = signal(
    inject(ActivatedRoute).snapshot.paramMap.get('editMode') === 'true',
  );
  /**
   * Whether the user has tried to send the request or to check the stock. Until then, missing stickers and
   * bottles are not shown as an error.
   */
  private readonly hasTriedToSubmit = signal(false);
  /**
   * Promotional sheets that the user can request for the point of sale. The objects are the same as in
   * `ImplementacionFrostelDataService`, so that other pages and services always have the latest input.
   */
  private readonly items = signal<ImplementacionFrostel[]>([]);
  protected readonly account = lookup(() => {
    const [first] = this.items();
    return this.accounts.getAccountById(first?.implementacion.VELMO_fld_cuenta__c ?? '');
  });

  /**
   * Shows the current request for promotional material. The user may have started a new request since this
   * page was last visible.
   */
  ionViewWillEnter(): void {
    const items = this.request.getListadoImplementacionesFrostel();
    if (items !== this.items()) {
      this.items.set(items);
      this.hasTriedToSubmit.set(false);
      this.complementos.cargarMaterialesSecundarios();
      void this.refreshContacts();
    }
    if (this.complementos.recibir()) this.editMode.set(false);
  }

  protected selectedItems(): ImplementacionFrostel[] {
    return this.items().filter(({ seleccionado }) => seleccionado);
  }

  /**
   * Data of the first promotional sheet in the request for promotional material. The page shows its remarks
   * and contact, because these are the same for all sheets of a request.
   */
  protected get solicitud(): Implementacion {
    return this.items()[0].implementacion;
  }

  protected change(values: Partial<Implementacion>): void {
    for (const { implementacion } of this.items()) Object.assign(implementacion, values);
  }

  protected get requiereImplementacion(): boolean {
    return this.selectedItems().some((item) => item.requiereImplementacion);
  }

  protected check(item: ImplementacionFrostel) {
    return checkSheet(item, this.fichaDe(item)?.Velmo_fld_maximoPorPDV__c ?? 0);
  }

  /**
   * Selected promotional sheets whose installation the org hasn't created yet. Only these are checked and
   * sent.
   */
  protected get pendientes(): ImplementacionFrostel[] {
    return this.items().filter(needsCreation);
  }

  /**
   * Returns the error message that appears below the requested amount of a promotional sheet. Missing
   * stickers and bottles count as an error only after the user has tried to send the request or to check the
   * stock.
   */
  protected errorOf(item: ImplementacionFrostel, check: SheetCheck): string {
    const hasAmounts = item.pegatinas
      .concat(item.botellas)
      .some((material) => material.CupoSeleccionado);
    return check.siFaltanMateriales && !hasAmounts && !this.hasTriedToSubmit() ? '' : check.error;
  }

  protected onChangeCupoSolicitado(item: ImplementacionFrostel, cupo?: number | null): void {
    setQuota(item, cupo, this.fichaDe(item));
  }

  /**
   * Opens the dialog in which the user selects promotional sheets. The dialog changes a copy of the request
   * for promotional material. The copy replaces the request only if the user accepts the selection.
   */
  protected async seleccionarFichas(cuenta: Account): Promise<void> {
    await this.notifications.openModal(AddImplementacionModalComponent, {
      cuenta,
      implementacionesFrostel: structuredClone(this.items()),
    });
    this.items.set(this.request.getListadoImplementacionesFrostel());
    this.complementos.repartir();
  }

  protected async borrarImplementacion(item: ImplementacionFrostel): Promise<void> {
    const removalError = removalErrorOf(this.selectedItems(), item);
    if (removalError) await this.notifications.showAlertAceptar('Aviso', removalError);
    else {
      item.seleccionado = false;
      this.onChangeCupoSolicitado(item, 0);
    }
  }

  /**
   * Opens the page for the stickers and bottles of a promotional sheet. Their number depends on the requested
   * amount, so this amount has to be valid first.
   */
  protected async verComplementos(item: ImplementacionFrostel): Promise<void> {
    await once(this, async () => {
      const { faltaCupo, superadoCupo } = this.check(item);
      if (faltaCupo || superadoCupo) await this.isComplete([item]);
      else this.screens.openComplements(sheetIdOf(item));
    });
  }

  protected async consultaStock(): Promise<void> {
    this.hasTriedToSubmit.set(true);
    // Don't use `once` for this page here, because the user can go back while the stock is queried.
    if (await this.isComplete(this.pendientes)) await this.envio.consultaStock();
  }

  /**
   * Sends the request for promotional material. If a promotional sheet needs a service order, the contact is
   * mandatory, because the carrier has to know whom to call.
   */
  protected async enviar(): Promise<void> {
    this.hasTriedToSubmit.set(true);
    const { Nombre_contacto, Telefono_contacto } = this.solicitud;
    const contact: MandatoryField[] = [
      ['Nombre_contacto', 'NOMBRE DE CONTACTO', Nombre_contacto.trim()],
      ['Telefono_contacto', 'TELÉFONO DE CONTACTO', Telefono_contacto.trim()],
    ];
    await once(this, async () => {
      const isComplete = await this.isComplete(
        this.pendientes,
        this.requiereImplementacion ? contact : [],
      );
      if (isComplete && (await this.envio.crearImplementacionFrostel())) await this.leave();
    });
  }

  protected async goBack(): Promise<void> {
    await once(this, async () => {
      if (await this.envio.askToGiveUp()) await this.leave();
    });
  }

  /**
   * Returns whether the request for promotional material is complete and valid. If not, marks missing fields
   * and tells the user what is missing or wrong.
   */
  private async isComplete(
    items: ImplementacionFrostel[],
    otherFields: MandatoryField[] = [],
  ): Promise<boolean> {
    const sheets = items.map((item) => {
      const { Nombre_ficha_promocional: name, VELMO_fld_cupoSolicitado__c } = item.implementacion;
      return { item, name, cupo: VELMO_fld_cupoSolicitado__c || null, ...this.check(item) };
    });
    const missingFields = this.refusedFields.markMissing(
      ...otherFields,
      ...sheets.map(({ item, name, cupo }): MandatoryField => [
        sheetIdOf(item),
        `CUPO SOLICITADO de ${name}`,
        cupo,
      ]),
    );
    const errors = sheets
      .filter(({ cupo, error, siFaltanMateriales }) => cupo && (error || siFaltanMateriales))
      .map(({ name, error }) => `${name}: ${error || 'Faltan los complementos'}`);
    if (missingFields) errors.unshift(`${mandatoryFieldsHeading} ${missingFields}`);
    if (errors.length) await this.notifications.showAlertAceptar('Aviso', errors.join('\n'));
    return !errors.length;
  }

  private async leave(): Promise<void> {
    this.request.setListadoImplementacionesFrostel([]);
    await this.screens.goBackFrom(this.url);
  }

  private fichaDe(item: ImplementacionFrostel) {
    return this.sheets.getFichaPromocionalById(sheetIdOf(item));
  }

  /**
   * Fills in the name and phone number of the point of sale's first contact, unless the user has already
   * entered a contact.
   */
  private async refreshContacts(): Promise<void> {
    // Wait only if the contacts have to be downloaded again. Even a short `await` would let the form appear
    // without a contact for a moment.
    if (!this.downloads.isComplete('contacts')) await this.downloads.retry('contacts');
    const account = this.account();
    if (!account || this.solicitud.Nombre_contacto || this.solicitud.Telefono_contacto) return;
    const [contact] = this.contacts.getContactsByAccountId(account.Id);
    this.change({
      Nombre_contacto: contact?.FirstName ?? '',
      Telefono_contacto: contact?.MobilePhone ?? '',
    });
  }
}
