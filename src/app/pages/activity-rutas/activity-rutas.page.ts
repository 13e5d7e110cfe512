import { Component, inject } from '@angular/core';
import { IonButton, IonContent, NavController, type ViewWillEnter } from '@ionic/angular';
import type { SelectOption } from '../../components/basics/inputs/select-input/select-option';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { RetryComponent } from '../../components/basics/retry.component';
import { RowActionsComponent } from '../../components/basics/tables/row-actions.component';
import { iconCruzBlanca } from '../../constants/pictures';
import type { Event } from '../../models/event';
import { isComplete, type Ruta } from '../../models/route';
import { AccountDownloadService } from '../../services/accounts/account-download.service';
import { AccountDataService } from '../../services/data/account-data.service';
import { ProfileDataService } from '../../services/data/profile-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { SavingService } from '../../services/saving/saving.service';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { PagesService } from '../../services/screen/pages.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { ApexRefusal, adviceAfter, withReason } from '../../services/utils/messages';
import { outletVisitTypeOf } from '../../services/utils/visit-types';
import { RouteDraftsService } from '../../services/visits/route-drafts.service';
import { VisitCreationService } from '../../services/visits/visit-creation.service';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import { GenerarRutaModalComponent } from './generar-ruta-modal/generar-ruta-modal.component';
import { visitTimes } from './visit-times';

/**
 * "Rutas": the user's weekly routes. On this page, the user can also plan the visits of a route for a certain
 * week.
 */
@Component({
  selector: 'page-activity-rutas',
  templateUrl: 'activity-rutas.page.html',
  imports: [IonButton, IonContent, PageHeaderComponent, RetryComponent, RowActionsComponent],
})
export class ActivityRutasPage implements ViewWillEnter {
  protected readonly iconCruzBlanca = iconCruzBlanca;
  protected listadoRutas: readonly Ruta[] = [];
  protected state: 'loading' | 'known' | 'failed' = 'loading';
  private runningDownload?: Promise<void>;

  protected readonly drafts = inject(RouteDraftsService);
  private readonly routes = inject(WeeklyRoutesService);
  private readonly accounts = inject(AccountDataService);
  private readonly accountDownload = inject(AccountDownloadService);
  private readonly profiles = inject(ProfileDataService);
  private readonly visitCreation = inject(VisitCreationService);
  private readonly downloads = inject(DownloadsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  private readonly saving = inject(SavingService);
  private readonly dates = inject(DateUtilsService);
  private readonly navigation = inject(NavController);

  ionViewWillEnter(): void {
    void this.obtenerRutas();
  }

  /** Loads the routes. A second call during the download waits for the same response. */
  protected obtenerRutas(): Promise<void> {
    return (this.runningDownload ??= this.loadRoutes().finally(
      () => (this.runningDownload = undefined),
    ));
  }

  protected goBack(): void {
    void this.navigation.navigateBack('/agenda');
  }

  protected addRuta(): void {
    void this.navigation.navigateForward('/add-ruta');
  }

  protected modificarRuta({ idRuta }: Ruta): void {
    void this.navigation.navigateForward(['/add-ruta', { id: idRuta }]);
  }

  protected async eliminarRuta(ruta: Ruta): Promise<void> {
    const isConfirmed = await this.notifications.confirmLoss(
      'Eliminar ruta',
      '¿Esta seguro de que desea eliminar la ruta?',
    );
    if (!isConfirmed) return;
    try {
      await this.loading.during('Eliminando ruta...', () => this.routes.deleteRoute(ruta.idRuta));
      void this.notifications.showAlertAceptar(
        'Ruta eliminada',
        'La ruta ha sido eliminada correctamente',
      );
    } catch (error) {
      this.showError(
        error instanceof ApexRefusal
          ? withReason('Error al eliminar la ruta seleccionada', error)
          : `Algo ha fallado en el servicio para eliminar la ruta seleccionada:${adviceAfter(error)}`,
      );
    } finally {
      this.listadoRutas = this.routes.list();
    }
  }

  /**
   * Creates a planned visit for each line of a route, in a week that the user selects. A line is a point of
   * sale with a day and hours.
   */
  protected async generarRuta(): Promise<void> {
    if (this.state !== 'known') await this.obtenerRutas();
    if (this.state !== 'known' || !(await this.downloads.ensureComplete('accounts'))) return;
    if (!this.listadoRutas.length)
      return this.notifications.showToast('No hay ninguna ruta creada');
    const choice = await this.notifications.openModal(GenerarRutaModalComponent, {
      ruta: this.listadoRutas.map(({ idRuta, nombreRuta }) => ({
        value: idRuta,
        label: nombreRuta,
      })),
      lunes: this.dates.getAllMondays().map((monday) => this.optionOf(monday)),
    });
    const ruta = this.listadoRutas.find(({ idRuta }) => idRuta === choice?.rutaId);
    if (!choice || !ruta) return;
    if (!ruta.rutasPdv.length)
      return this.notifications.showToast('La ruta seleccionada no tiene ningun PdV');
    const areOutletsKnown = await this.loading.whileChecking('Comprobando la ruta', () =>
      this.saving.attempt('crear las visitas', () => this.downloadOutlets([ruta])),
    );
    if (!areOutletsKnown) return;
    if (!ruta.rutasPdv.every((line) => isComplete(line) && this.accounts.getAccountById(line.pdv)))
      return this.notifications.showToast('La ruta seleccionada tiene un PdV no valido');

    const visits = this.visitsOf(ruta, choice.fechaRuta);
    if (!(await this.visitCreation.createPlain(visits, 'Creando visitas...'))) return;
    void this.notifications.showToast('Visitas volcadas correctamente');
    this.goBack();
  }

  private async loadRoutes(): Promise<void> {
    this.state = 'loading';
    try {
      const routes = await this.loading.whileReading('Descargando rutas...', async () => {
        // After the confirmation of a save, the org may still have lines that the user has removed.
        await this.drafts.runningSaves;
        // Don't read after the user has left the page. A late response could lack a route that was created
        // meanwhile, and its draft would be discarded.
        return this.pages.isObsolete ? undefined : this.routes.read();
      });
      // If the user has left the page, it loads the routes again when it is shown the next time.
      if (!routes) return;
      this.listadoRutas = routes;
      this.state = 'known';
      // The editor of a route needs the names of its points of sale.
      void this.downloadOutlets(routes).catch(console.error);
    } catch (error) {
      console.error(error);
      // Hide the routes that were loaded before. If the user edited an outdated route, later changes by
      // others would be lost.
      this.listadoRutas = [];
      this.state = 'failed';
      this.showError(withReason('Error al obtener el listado de rutas', error));
    }
  }

  /** Downloads points of sale that have left the user's perimeter since they were added to a route. */
  private downloadOutlets(routes: Ruta[]): Promise<void> {
    const outlets = routes.flatMap(({ rutasPdv }) => rutasPdv.map(({ pdv }) => pdv));
    return this.accountDownload.downloadMissing(outlets);
  }

  /**
   * Returns a visit for each line of the route. If the user retries after a failure, the same visits are
   * returned again, so that none is created twice.
   */
  private visitsOf({ rutasPdv }: Ruta, week: string): Event[] {
    const type = outletVisitTypeOf(this.profiles.myProfile);
    return rutasPdv.map((line) =>
      this.visitCreation.draftVisit(line.pdv, type, ...visitTimes(line, week, this.dates)),
    );
  }

  private optionOf(monday: Date): SelectOption {
    const month = this.dates.getMonthName(monday.getMonth());
    return {
      value: this.dates.formatMomentToString(monday, 0),
      label: `Lunes ${monday.getDate()} de ${month}, ${monday.getFullYear()}`,
    };
  }

  private showError(message: string): void {
    void this.notifications.showAlertAceptar('Error', message);
  }
}
