/*
 * Downloads and shows the promotional modules of the distributor that the user selects. A new
 * `choice` makes the `modulos` resource load again: it reads the modules, then the products of
 * each, and passes both to `offeredModules`, which sorts them and drops modules without products.
 * A failure ends as a toast and an undefined value, which keeps it apart from an empty list. The
 * expanded rows are stored by index, separately from the data.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { IconButtonComponent } from '../../../components/basics/icon-button.component';
import { AmountCellComponent } from '../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../components/basics/tables/empty-row.component';
import { btnSpinnerFormContraer, btnSpinnerFormDesplegar } from '../../../constants/pictures';
import { HttpService } from '../../../services/org/http.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { withSelection } from '../../../services/utils/lists';
import { failedRequestMessage } from '../../../services/utils/messages';
import { fixNumber } from '../../../services/utils/numbers';
import { soqlText } from '../../../services/utils/soql-text';
import type { DistributorChoice } from '../distribuidores.service';
import { EleccionDistribuidorComponent } from '../eleccion-distribuidor.component';
import { offeredModules, type ModuloPromocional, type ModuloSKU } from './modules';

/**
 * "Módulos Promocionales" tab: promotions of a distributor, with the products that customers have to buy and
 * those that they get free of charge.
 */
@Component({
  selector: 'app-modulos-promocionales',
  templateUrl: 'modulos-promocionales.component.html',
  styleUrls: ['../part.css', 'modulos-promocionales.component.css'],
  imports: [
    AmountCellComponent,
    EleccionDistribuidorComponent,
    EmptyRowComponent,
    IconButtonComponent,
  ],
})
export class ModulosPromocionalesComponent {
  private readonly dates = inject(DateUtilsService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  protected readonly choice = signal<DistributorChoice | undefined>(undefined);
  /**
   * As long as the choice is undefined, the resource stays idle and the loader does not run. If
   * the choice changes during a download, Angular aborts the signal and ignores the old result, so
   * a late answer cannot replace newer modules.
   */
  protected readonly modulos = resource({
    params: () => this.choice(),
    loader: ({ params, abortSignal }) => this.obtenerModulos(params.id, abortSignal),
  });
  /**
   * Indexes of the rows that are expanded to show their products. The same rows stay expanded if the user
   * selects another distributor.
   */
  protected readonly promosDesplegadas = signal<ReadonlySet<number>>(new Set());

  protected readonly arrows = { open: btnSpinnerFormContraer, closed: btnSpinnerFormDesplegar };

  protected desplegar(index: number): void {
    // The last argument is the new state of the row. With row 1 expanded, a tap on row 1 passes
    // false, and a tap on row 2 passes true.
    this.promosDesplegadas.update((indexes) =>
      withSelection(indexes, [index], !indexes.has(index)),
    );
  }

  protected periodOf(module: ModuloPromocional): string {
    const days = [module.Lum_fld_FechaInicio__c, module.Lum_fld_FechaFin__c];
    // The separator is there even if one of the dates is null.
    return days.map((day) => this.dates.formatShortDay(day)).join(' - ');
  }

  protected percentOf({ Lum_fld_Porcentaje__c }: ModuloPromocional): string {
    // Turns the fraction into a percentage, so 0.25 becomes 25, and null counts as 0. The
    // multiplication can leave a remainder, for example 7.000000000000001 for 0.07.
    return fixNumber((Lum_fld_Porcentaje__c ?? 0) * 100);
  }

  /**
   * Fetches the promotional modules of a distributor. Tells the user about a failure, and then resolves with
   * undefined.
   */
  private async obtenerModulos(distribuidor: string, abortSignal: AbortSignal) {
    // A choice can have an empty ID. This returns an empty list without a request or a loading
    // text.
    if (!distribuidor) return [];
    try {
      return await this.loading.whileReading(
        'Descargando módulos...',
        () => this.readModules(distribuidor),
        abortSignal,
      );
    } catch (error) {
      console.error(error);
      // The toast is not awaited, so the resource gets its result without waiting for the message.
      void this.notifications.showToast(failedRequestMessage('descargar los módulos', error));
      return undefined;
    }
  }

  private async readModules(distribuidor: string) {
    const modules = await this.http.getAll<ModuloPromocional>(
      `SELECT Id, Lum_fld_Adit1__c, Lum_fld_Adit2__c, Lum_fld_Adit3__c, Lum_fld_Amount__c, Lum_fld_Descripcion__c, Lum_fld_DistCode__c, Lum_fld_Distribuidor__c, Lum_fld_FechaFin__c, Lum_fld_FechaInicio__c, Lum_fld_ZolkCode__c, Lum_fld_IdSAP__c, Lum_fld_Porcentaje__c, Lum_fld_TipoModulo__c FROM Lum_obj_ModuloPromocional__c WHERE Lum_fld_Distribuidor__c = ${soqlText(distribuidor)} ORDER BY Lum_fld_ZolkCode__c ASC`,
    );
    // Sends one request per module, all at the same time, so 12 modules mean 12 requests. If one
    // of them fails, the whole download fails, and no incomplete list is shown. Without modules,
    // nothing is requested.
    const skus = await Promise.all(
      modules.map(({ Id }) =>
        this.http.getAll<ModuloSKU>(
          `SELECT Id, RecordType.Name, Lum_fld_ADD1__c, Lum_fld_Boxes__c, Lum_fld_Description__c, Lum_fld_ModuloPromocional__c, Lum_fld_SKU__c FROM Lum_obj_ModuloSKU__c WHERE Lum_fld_ModuloPromocional__c = ${soqlText(Id)}`,
        ),
      ),
    );
    // `offeredModules` groups the products by module ID again, so the lists can be joined here. It
    // also sorts again, so the order of the query is not the final one.
    return offeredModules(modules, skus.flat());
  }
}
