import { inject, Injectable, signal } from '@angular/core';
import type { Material } from '../../models/material';
import { setMaterials } from '../../services/trade/complements';
import { sheetOf, type ImplementacionFrostel } from '../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { SheetMaterialsService } from '../../services/trade/sheet-materials.service';

/**
 * Stickers and bottles of all offered sheets. They are downloaded while the user already fills in the
 * request.
 */
@Injectable()
export class ComplementosService {
  private readonly materials = inject(SheetMaterialsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  /** Materials by sheet ID. An empty list if the sheet has none or the download failed. */
  private readonly materialsBySheet = signal<ReadonlyMap<string, Material[]>>(new Map());

  cargarMaterialesSecundarios(): void {
    this.materialsBySheet.set(new Map());
    for (const item of this.request.getListadoImplementacionesFrostel()) void this.cargar(item);
  }

  async cargar(item: ImplementacionFrostel): Promise<void> {
    const sheet = sheetOf(item);
    const materials = await this.materials.dameMaterialSecundario(sheet).catch((error) => {
      console.error(error);
      return [];
    });
    this.materialsBySheet.update((answers) => new Map(answers).set(sheet, materials));
    this.repartir();
  }

  /**
   * Adds the materials to their sheets. Has to run again after the sheet picker, which may have replaced the
   * sheets.
   */
  repartir(): void {
    for (const item of this.request.getListadoImplementacionesFrostel()) {
      const materials = this.materialsBySheet().get(sheetOf(item));
      if (materials && !item.pegatinas.length && !item.botellas.length)
        setMaterials(item, materials);
    }
  }

  /** Takes over the amounts from the complements page. Returns whether there were any. */
  recibir(): boolean {
    const { implementacionSubject } = this.request;
    const chosen = implementacionSubject.value;
    if (!chosen) return false;
    implementacionSubject.next(null);
    const [material] = chosen.botellas.concat(chosen.pegatinas);
    const item = this.request
      .getListadoImplementacionesFrostel()
      .find((one) => sheetOf(one) === material?.Velmo_fld_fichaPromocional__c);
    if (item) Object.assign(item, chosen);
    return true;
  }

  /** Whether the sheet has complements that could not be downloaded. */
  isFailed(item: ImplementacionFrostel): boolean {
    return item.tieneMaterialSecundario && this.materialsBySheet().get(sheetOf(item))?.length === 0;
  }
}
