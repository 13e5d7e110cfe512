import { inject, Injectable } from '@angular/core';
import type { Account } from '../../models/account';
import type { Implementacion } from '../../models/trade-marketing';
import { DateUtilsService } from '../utils/date-utils.service';
import { setMaterials } from './complements';
import type { ImplementacionFrostel, RequestProgress } from './cooling-order';
import { ImplementationRowsService } from './implementation-rows.service';
import { addAwaitingOrder, toSavedImplementations } from './request-progress';
import { quantityOf, type RequestedPart } from './requested-parts';
import { SheetMaterialsService } from './sheet-materials.service';

/**
 * Rebuilds a request for promotional material from the org's records, so that the user can send its missing
 * service order.
 */
@Injectable({ providedIn: 'root' })
export class SavedRequestService {
  private readonly dates = inject(DateUtilsService);
  private readonly materials = inject(SheetMaterialsService);
  private readonly rows = inject(ImplementationRowsService);

  /**
   * Returns the request for promotional material to which these installations belong. Rejects if some of the
   * materials can't be read.
   */
  async restore(
    implementations: Implementacion[],
    account: Account,
  ): Promise<ImplementacionFrostel[]> {
    const parts = await this.materials.partsOf(implementations);
    const items = await Promise.all(
      implementations.map((implementation) =>
        this.itemOf(
          implementation,
          parts.filter((part) => part.Velmo_fld_implementacion__c === implementation.Id),
        ),
      ),
    );
    const materials = await this.materials.mainMaterials(items);
    const progress: RequestProgress = { previousIds: [], idsToDelete: [] };
    for (const item of items)
      addAwaitingOrder(
        progress,
        toSavedImplementations(item.implementacion, item, { materials, account }),
      );
    items[0].progreso = progress;
    return items;
  }

  private async itemOf(
    implementation: Implementacion,
    parts: RequestedPart[],
  ): Promise<ImplementacionFrostel> {
    const materials = await this.materials.dameMaterialSecundario(
      implementation.VELMO_fld_fichaPromocional__c,
    );
    for (const part of parts) {
      const name = part.Velmo_fld_nombreMaterialPLV__c;
      const material = materials.find(
        (candidate) => candidate.Velmo_fld_nombreMaterialPLV__c === name,
      );
      if (!material) throw new Error(`${name} does not belong to the sheet any more`);
      material.CupoSeleccionado = `${quantityOf(part) ?? ''}`;
    }
    const item: ImplementacionFrostel = {
      implementacion: {
        ...this.rows.rowOf(implementation),
        fechaCreacion: this.dates.formatDateToCalendar(implementation.CreatedDate),
      },
      seleccionado: true,
      creada: true,
      requiereImplementacion: true,
      implementacionCondicionada: false,
      tieneMaterialSecundario: !!materials.length,
      pegatinas: [],
      botellas: [],
      maxUnidadesSecundarios: 0,
    };
    setMaterials(item, materials);
    return item;
  }
}
