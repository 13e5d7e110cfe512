import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton, IonContent, NavController, type ViewWillEnter } from '@ionic/angular';
import { SelectsAccountPage } from '../../components/accounts/select-accounts/select-accounts.page';
import { GenericInputComponent } from '../../components/basics/inputs/generic-input/generic-input.component';
import { TextareaInputComponent } from '../../components/basics/inputs/textarea-input.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { RowActionsComponent } from '../../components/basics/tables/row-actions.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { iconCruzBlanca } from '../../constants/pictures';
import { codeAndTownOf } from '../../models/account-facts';
import { dias, isComplete, lineOf, type RutaPdv } from '../../models/route';
import { AccountDataService } from '../../services/data/account-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { groupBy } from '../../services/utils/lists';
import {
  ApexRefusal,
  ChangedElsewhere,
  adviceAfter,
  withAdvice,
  withReason,
} from '../../services/utils/messages';
import { once } from '../../services/utils/once';
import { GenerarLineaRutaModalComponent } from './generar-linea-ruta-modal/generar-linea-ruta-modal.component';
import { hasAllIds, validationMessage } from './route-rules';
import { RouteSavingService } from './route-saving.service';

/** "Crear ruta": editor for a weekly route. If the URL of the page has no ID, the route is new. */
@Component({
  selector: 'page-activity-rutas-details',
  templateUrl: 'activity-rutas-details.page.html',
  styleUrl: 'activity-rutas-details.page.css',
  providers: [RouteSavingService],
  imports: [
    GenericInputComponent,
    IonButton,
    IonContent,
    PageHeaderComponent,
    RowActionsComponent,
    TextareaInputComponent,
    WhenReadDirective,
  ],
})
export class ActivityRutasDetailsPage implements ViewWillEnter {
  private readonly routeSaving = inject(RouteSavingService);
  /**
   * Route with the user's changes. The URL of the page only contains the ID of the route, never the texts
   * that the user has typed.
   */
  protected ruta = this.routeSaving.open(inject(ActivatedRoute).snapshot.paramMap.get('id') ?? '');

  protected readonly iconCruzBlanca = iconCruzBlanca;
  protected readonly isComplete = isComplete;
  protected readonly placeOf = codeAndTownOf;
  /**
   * Lines of the route when the user last tried to save it, or undefined if the route was valid. The page
   * marks those of them that are still incomplete, and the name of the route if it is missing.
   */
  protected checkedLines?: RutaPdv[];

  protected readonly accounts = inject(AccountDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly navigation = inject(NavController);

  ionViewWillEnter(): void {
    this.ruta = this.routeSaving.reopen();
  }

  protected get isUnsaved(): boolean {
    return this.routeSaving.isUnsaved;
  }

  /**
   * Discards unsaved changes and returns to the list of routes. If the user leaves the page through the menu
   * instead, the changes are kept.
   */
  protected goBack(): void {
    this.routeSaving.discard();
    void this.navigation.navigateBack('/activity-rutas');
  }

  protected formatoDia({ dia }: RutaPdv): string | undefined {
    return dias.find(({ value }) => value === dia)?.label;
  }

  /**
   * Lets the user select the points of sale of the route. Points of sale that stay on the route keep their
   * day and hours. Those that are no longer in the user's perimeter are not in the dialog, and stay too.
   */
  protected async generarLinea(): Promise<void> {
    if (!(await this.downloads.ensureComplete('accounts'))) return;
    const choices = await this.notifications.openModal(SelectsAccountPage, {
      accounts: this.ruta.rutasPdv.map(({ pdv }) => pdv),
      isRuta: true,
    });
    if (!choices) return;
    const lines = groupBy(this.ruta.rutasPdv, 'pdv');
    const offered = new Set(choices.map(({ id }) => id));
    this.ruta.rutasPdv = [
      ...this.ruta.rutasPdv.filter(({ pdv }) => !offered.has(pdv)),
      ...choices
        .filter(({ selected }) => selected)
        .flatMap(({ id }) => lines.get(id) ?? { ...lineOf(), pdv: id }),
    ];
  }

  protected duplicarLinea({ pdv }: RutaPdv): void {
    this.ruta.rutasPdv.push({ ...lineOf(), pdv });
  }

  protected async modificarLinea(linea: RutaPdv): Promise<void> {
    const changes = await this.notifications.openModal(GenerarLineaRutaModalComponent, { linea });
    if (!changes) return;
    Object.assign(linea, changes);
    await this.guardarRuta();
  }

  protected async eliminarLinea(linea: RutaPdv): Promise<void> {
    const isConfirmed = await this.notifications.confirmLoss(
      'Eliminar punto de venta',
      '¿Esta seguro de que desea eliminar el punto de venta de la ruta?',
    );
    if (!isConfirmed) return;
    if (!linea.idRutaPdv) return this.removeLine(linea);
    try {
      await this.loading.during('Eliminando línea...', () => this.routeSaving.deleteLine(linea));
      this.removeLine(linea);
      this.showMessage('Línea eliminada', 'El punto de venta ha sido eliminado correctamente');
    } catch (error) {
      this.showMessage(
        'Error',
        error instanceof ApexRefusal
          ? withReason('Error al eliminar el punto de venta seleccionado', error)
          : `Algo ha fallado en el servicio de borrado de punto de venta: ${adviceAfter(error)}`,
      );
    }
  }

  protected guardarRuta(): Promise<void> {
    return once(this, () => this.checkAndSave());
  }

  private async checkAndSave(): Promise<void> {
    const message = validationMessage(this.ruta);
    this.checkedLines = message && [...this.ruta.rutasPdv];
    if (message) return this.showMessage(...message);
    try {
      await this.loading.during('Guardando ruta', () => this.routeSaving.save(this.ruta));
    } catch (error) {
      if (error instanceof ApexRefusal || error instanceof ChangedElsewhere)
        return this.showMessage('Aviso', error.message);
      console.error(error);
      return this.showMessage(
        'Error',
        withAdvice('Error en la petición para crear linea de ruta', error),
      );
    }
    await this.notifications.showAlertAceptar(
      'Confirmación',
      'La ruta se ha guardado correctamente',
    );
    if (hasAllIds(this.ruta)) return;
    await this.loading.during('Guardando ruta', () => this.routeSaving.waitForIds());
    // Without the org's IDs, another save would create the route or its lines again. The list of routes reads
    // the IDs from the org, so go back to it.
    if (!hasAllIds(this.ruta)) this.goBack();
  }

  private removeLine(linea: RutaPdv): void {
    this.ruta.rutasPdv = this.ruta.rutasPdv.filter((line) => line !== linea);
  }

  private showMessage(header: string, message: string): void {
    void this.notifications.showAlertAceptar(header, message);
  }
}
