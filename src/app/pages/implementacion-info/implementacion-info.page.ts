import { Component, computed, inject, resource, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { RetryComponent } from '../../components/basics/retry.component';
import { Implementacion } from '../../models/trade-marketing';
import { ContactDataService } from '../../services/data/contact-data.service';
import { ImplementacionDataService } from '../../services/data/implementacion-data.service';
import { lookup } from '../../services/data/lookup';
import { PromocionesDataService } from '../../services/data/promociones-data.service';
import { HttpService } from '../../services/org/http.service';
import { LoadingService } from '../../services/screen/loading.service';
import { ConnectionStatusEnum, NetworkService } from '../../services/screen/network.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { ImplementationRowsService } from '../../services/trade/implementation-rows.service';
import { quantityOf, type RequestedPart } from '../../services/trade/requested-parts';
import { SheetMaterialsService } from '../../services/trade/sheet-materials.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { failedRequestMessage } from '../../services/utils/messages';
import { soqlText } from '../../services/utils/soql-text';

/**
 * Page of an installation, with its current data from the org and the stickers and bottles requested for it.
 */
@Component({
  selector: 'page-implementacion-info',
  templateUrl: 'implementacion-info.page.html',
  styleUrl: 'implementacion-info.page.css',
  imports: [IonContent, PageHeaderComponent, RetryComponent],
})
export class ImplementacionInfoPage {
  protected readonly dates = inject(DateUtilsService);
  private readonly contacts = inject(ContactDataService);
  private readonly http = inject(HttpService);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly loading = inject(LoadingService);
  private readonly materials = inject(SheetMaterialsService);
  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);
  private readonly rows = inject(ImplementationRowsService);
  private readonly screens = inject(ScreensService);
  private readonly sheets = inject(PromocionesDataService);
  private readonly url = inject(Router).url;

  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id') ?? '';
  private readonly storedImplementation = lookup(() => this.implementations.findAlive(this.id));
  private readonly materiales = signal<RequestedPart[]>([]);
  /**
   * Current data of the installation in the org. Null if the org doesn't have the installation. Undefined
   * during the download, and also after it if some of the data could not be downloaded.
   */
  protected readonly lectura = resource({
    loader: ({ abortSignal }) => this.getMaterialesSeleccionados(abortSignal),
  });

  protected readonly implementacion = computed(() => {
    const implementation = this.lectura.value() ?? this.storedImplementation();
    return implementation && this.rows.rowOf(implementation);
  });
  private readonly ficha = lookup(() =>
    this.sheets.getFichaPromocionalById(this.implementacion()?.VELMO_fld_fichaPromocional__c ?? ''),
  );
  /**
   * Whether to show the contact and the delivery data of the installation. They are hidden if the promotional
   * sheet needs no service order.
   */
  protected readonly requiereImplementacion = computed(
    () => !this.ficha() || !!this.ficha()!.Velmo_fld_requiereImplementacion__c,
  );
  protected readonly contacto = lookup(() =>
    this.contacts.getContactsByAccountId(this.implementacion()?.VELMO_fld_cuenta__c ?? '').at(0),
  );
  protected readonly solicitados = computed(() =>
    [
      {
        titulo: 'Pegatinas solicitadas',
        // Use the requested amount from the in-memory store, not the current one from the org. The user comes
        // from the list of installations, which shows the same amount.
        unidades: this.storedImplementation()?.VELMO_fld_cupoSolicitado__c,
        materiales: this.materialesDe('Pegatina'),
      },
      {
        titulo: 'Complementos solicitados',
        unidades: this.ficha()?.Velmo_fld_maximoUnidSecundario__c,
        materiales: this.materialesDe('Botella'),
      },
    ].filter(({ materiales }) => materiales.length),
  );

  protected goBack(): Promise<void> {
    return this.screens.goBackFrom(this.url);
  }

  private materialesDe(tipo: string) {
    return this.materiales()
      .filter(({ Velmo_fld_tipoDeMaterial__c }) => Velmo_fld_tipoDeMaterial__c === tipo)
      .map((material) => ({
        nombre: material.Velmo_fld_nombreMaterialPLV__c,
        cupo: quantityOf(material),
      }));
  }

  private async getMaterialesSeleccionados(
    abortSignal: AbortSignal,
  ): Promise<Implementacion | null | undefined> {
    if (this.network.networkStatus !== ConnectionStatusEnum.Online) {
      void this.notifications.showToast(
        'Para acceder a toda la información de la implementación necesita conexión a Internet',
      );
      return undefined;
    }
    try {
      return await this.loading.whileReading(
        'Cargando datos adicionales',
        () => this.read(),
        abortSignal,
      );
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(failedRequestMessage('consultar la implementación', error));
      return undefined;
    }
  }

  /** Downloads the installation, and the stickers and bottles that were requested for it. */
  private async read(): Promise<Implementacion | null> {
    const downloads = [
      this.http.getAll(
        `SELECT Id, VELMO_fld_cuenta__c, VELMO_fld_fichaPromocional__c, VELMO_fld_cupoImplementado__c, Velmo_fld_costeImplementacion__c, Coste_Unitario__c, Velmo_fld_cupoDisponible__c, VELMO_fld_cupoSolicitado__c, VELMO_fld_estado__c, VELMO_fld_mecanicaDeObservaciones__c, Velmo_fld_pegatina__c, Velmo_fld_actividad__c, Velmo_fld_codigoODSFrostel__c, Velmo_fld_codigoPedido__c, Velmo_fld_fechaDeCreacion__c, Velmo_fld_fechaDeEntrega__c, Velmo_fld_estadoEntrega__c, Velmo_fld_fechaRealDeEntrega__c FROM VELMO_obj_implementacion__c WHERE Id=${soqlText(this.id)}`,
      ),
      this.materials.partsOf([{ Id: this.id }]).then((parts) => this.materiales.set(parts)),
    ] as const;
    // Wait for both, because the page also shows the stickers and bottles if the first query fails.
    await Promise.allSettled(downloads);
    const [[row]] = await Promise.all(downloads);
    return row ? new Implementacion(row) : null;
  }
}
