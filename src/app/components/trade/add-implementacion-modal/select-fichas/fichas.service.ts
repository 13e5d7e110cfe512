import { computed, inject, Injectable, untracked } from '@angular/core';
import type { StoreName } from '../../../../constants/store-names';
import type { Account } from '../../../../models/account';
import { Implementacion, type Promocion } from '../../../../models/trade-marketing';
import { DetalleCupoDataService } from '../../../../services/data/detalle-cupo-data.service';
import { PromocionesDataService } from '../../../../services/data/promociones-data.service';
import { UserDataService } from '../../../../services/data/user-data.service';
import { DownloadsService } from '../../../../services/org/downloads.service';
import { HttpService } from '../../../../services/org/http.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { TodayService } from '../../../../services/screen/today.service';
import { sheetIdOf, type ImplementacionFrostel } from '../../../../services/trade/cooling-order';
import { SheetMaterialsService } from '../../../../services/trade/sheet-materials.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';

/** In-memory stores that are needed to find the promotional sheets for a point of sale. */
export const neededStores: StoreName[] = ['detallesCupo', 'promociones', 'segmentacion'];

/**
 * Finds the promotional sheets that the user can request for a point of sale, and fetches their conditions.
 */
@Injectable({ providedIn: 'root' })
export class FichasService {
  private readonly dates = inject(DateUtilsService);
  private readonly downloads = inject(DownloadsService);
  private readonly http = inject(HttpService);
  private readonly materials = inject(SheetMaterialsService);
  private readonly picklists = inject(PicklistsService);
  private readonly quotas = inject(DetalleCupoDataService);
  private readonly sheets = inject(PromocionesDataService);
  private readonly today = inject(TodayService);
  private readonly users = inject(UserDataService);

  /**
   * Picklist with the profiles of points of sale. Without it, Velmo can't tell which promotional sheets suit
   * a point of sale.
   */
  readonly perfilSelect = this.picklists.of(this.sheets.apiName, 'Velmo_fld_perfilHostelero__c');

  private readonly isRead = computed(() => this.downloads.isComplete(...neededStores));

  cargarPickListPerfil(): Promise<void> {
    return this.picklists.download(this.sheets.apiName);
  }

  /**
   * Returns the promotional sheets that suit the point of sale, are valid today and have some quota left. The
   * list stays the same until midnight, even if the quotas are refreshed. Otherwise, the user would lose
   * their selection.
   */
  cargarSelectFichasPromocionales(cuenta: Account): ImplementacionFrostel[] {
    const perfilSelect = this.perfilSelect();
    const today = this.today.day();
    if (!perfilSelect.length || !this.isRead()) return [];
    return untracked(() =>
      this.sheets
        .getFichasPromocionalesBySegmentacion(cuenta, perfilSelect)
        .filter(({ Velmo_fld_desde__c, Velmo_fld_hasta__c }) =>
          this.dates.isDateBetweenDates(today, Velmo_fld_desde__c, Velmo_fld_hasta__c),
        )
        .map((sheet) => this.rowOf(cuenta, sheet))
        .filter(({ implementacion }) => implementacion.VELMO_fld_cupoDisponible__c! > 0),
    );
  }

  /**
   * Fetches the conditions of a promotional sheet from the org, for example whether it can only be requested
   * together with other sheets. They may have changed since the sign-in. Rejects if a query fails.
   */
  async setInfoAdicional(row: ImplementacionFrostel): Promise<void> {
    const id = sheetIdOf(row);
    const [sheet, secondaryMaterials] = await Promise.all([
      this.http.getRecord(this.sheets.apiName, id, [
        'Velmo_fld_implementacionCondicionada__c',
        'Velmo_fld_requiereImplementacion__c',
      ]),
      this.materials.dameMaterialSecundario(id),
    ]);
    if (!sheet) throw new Error(`The org does not know the sheet ${id} any more`);
    row.implementacionCondicionada = !!sheet['Velmo_fld_implementacionCondicionada__c'];
    row.requiereImplementacion = !!sheet['Velmo_fld_requiereImplementacion__c'];
    row.tieneMaterialSecundario = !!secondaryMaterials.length;
  }

  private rowOf(cuenta: Account, sheet: Promocion): ImplementacionFrostel {
    return {
      implementacion: Object.assign(new Implementacion(), {
        VELMO_fld_cuenta__c: cuenta.Id,
        VELMO_fld_fichaPromocional__c: sheet.Id,
        VELMO_fld_cupoDisponible__c: this.quotaOf(sheet),
        Nombre_ficha_promocional: sheet.Name,
        fechaCreacion: this.dates.formatCreatedDated(),
      }),
      seleccionado: false,
      implementacionCondicionada: false,
      requiereImplementacion: false,
      tieneMaterialSecundario: false,
      pegatinas: [],
      botellas: [],
      maxUnidadesSecundarios: 0,
    };
  }

  private quotaOf({ Id }: Promocion): number {
    const { userId } = this.users;
    const team = this.users.getMyUser()?.DT__c ?? '';
    const quota = this.quotas.getDetalleCupoByUserAndFicha(userId, Id, team);
    return Number(quota.Velmo_fld_cupoDisponible__c);
  }
}
