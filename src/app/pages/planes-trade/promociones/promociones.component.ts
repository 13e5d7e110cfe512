import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AddImplementacionModalComponent } from '../../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import { iconCruzVerde } from '../../../constants/pictures';
import { AccountDataService } from '../../../services/data/account-data.service';
import { DetalleCupoDataService } from '../../../services/data/detalle-cupo-data.service';
import { EnlaceDataService } from '../../../services/data/enlace-data.service';
import { lookup } from '../../../services/data/lookup';
import { PromocionesDataService } from '../../../services/data/promociones-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import { TodayService } from '../../../services/screen/today.service';
import { TradeRefreshService } from '../../../services/trade/trade-refresh.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { withReason } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import { sePuedeImplementar } from './cut-off';

/**
 * View "Planes Neveras y Visibilidad": the promotional sheets that are valid today, with the user's quotas,
 * and a button to request promotional material.
 */
@Component({
  selector: 'app-promociones',
  templateUrl: 'promociones.component.html',
  styleUrl: 'promociones.component.css',
  imports: [IonButton, TranslatePipe],
})
export class PromocionesComponent {
  protected readonly dates = inject(DateUtilsService);
  private readonly accounts = inject(AccountDataService);
  private readonly links = inject(EnlaceDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  private readonly picklists = inject(PicklistsService);
  private readonly quotas = inject(DetalleCupoDataService);
  private readonly refresh = inject(TradeRefreshService);
  private readonly sheets = inject(PromocionesDataService);
  private readonly today = inject(TodayService);
  private readonly users = inject(UserDataService);

  private readonly perfilSelect = this.picklists.of(
    this.sheets.apiName,
    'Velmo_fld_perfilHostelero__c',
  );
  private readonly tipologiaFichaSelect = this.picklists.of(
    this.sheets.apiName,
    'Velmo_fld_tipologia__c',
  );
  /** Promotional sheets that are meant for at least one of the user's points of sale, by its segmentation. */
  private readonly suitableSheets = lookup(() =>
    this.sheets.getFichasPromocionalesBySegmentacionCuentas(
      this.accounts.getAccounts(),
      this.perfilSelect(),
    ),
  );
  protected readonly fichasPromocionales = lookup(() => {
    const { Id = '', DT__c = '' } = this.users.getMyUser() ?? {};
    return this.suitableSheets()
      .filter(({ Velmo_fld_desde__c: from, Velmo_fld_hasta__c: to }) =>
        this.dates.isDateBetweenDates(this.today.day(), from, to),
      )
      .map((sheet) => ({
        sheet,
        tipologia: getLabelByPicklistValue(
          sheet.Velmo_fld_tipologia__c,
          this.tipologiaFichaSelect(),
        ),
        cupo: this.quotas.getDetalleCupoByUserAndFicha(Id, sheet.Id, DT__c),
      }));
  });

  protected readonly iconCruzVerde = iconCruzVerde;

  protected goToImplementacion(): Promise<void> {
    return once(this, () => this.addImplementacion());
  }

  private async addImplementacion(): Promise<void> {
    const failure = this.refresh.horasCorte() ? undefined : await this.leerHorasCorte();
    if (this.pages.hasLeftPage) return;
    const hours = this.refresh.horasCorte();
    if (!hours || !sePuedeImplementar(new Date(), hours))
      await this.notifications.showAlertAceptar(
        'Añadir implementación',
        withReason(
          'Lo sentimos, ahora mismo no puede crear una implementación. Revise su conexión a Internet o vuelva a intentarlo fuera del horario de corte',
          failure,
        ),
      );
    else if (this.links.isOnline())
      await this.notifications.openModal(AddImplementacionModalComponent);
  }

  /**
   * Downloads the daily period in which users can't request promotional material. If the download fails,
   * returns the error instead of throwing it.
   */
  private async leerHorasCorte(): Promise<unknown> {
    try {
      await this.loading.whileChecking('Descargando datos adicionales', () =>
        this.refresh.readHorasCorte(),
      );
      return undefined;
    } catch (error) {
      console.error(error);
      return error;
    }
  }
}
