import { inject, Injectable, signal } from '@angular/core';
import type { Material } from '../../models/material';
import { setMaterials } from '../../services/trade/complements';
import { sheetIdOf, type ImplementacionFrostel } from '../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { SheetMaterialsService } from '../../services/trade/sheet-materials.service';

/**
 * Downloads the stickers and bottles of all promotional sheets that the user can request. The user can
 * already fill in the request for promotional material during this download.
 */
@Injectable()
export class ComplementosService {
  private readonly materials = inject(SheetMaterialsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  /**
   * Stickers and bottles, by the ID of their promotional sheet. A list is empty if the sheet has none, or if
   * the download has failed.
   */
  private readonly materialsBySheet = signal<ReadonlyMap<string, Material[]>>(new Map());

  cargarMaterialesSecundarios(): void {
    this.materialsBySheet.set(new Map());
    for (const item of this.request.getListadoImplementacionesFrostel()) void this.cargar(item);
  }

  async cargar(item: ImplementacionFrostel): Promise<void> {
    const sheet = sheetIdOf(item);
    const materials = await this.materials.dameMaterialSecundario(sheet).catch((error) => {
      console.error(error);
      return [];
    });
    this.materialsBySheet.update((previous) => new Map(previous).set(sheet, materials));
    this.repartir();
  }

  /**
   * Adds the downloaded stickers and bottles to their promotional sheets. Call this again after the dialog in
   * which the user selects promotional sheets. The dialog replaces the sheets by copies, which may not have
   * their stickers and bottles yet.
   */
  repartir(): void {
    for (const item of this.request.getListadoImplementacionesFrostel()) {
      const materials = this.materialsBySheet().get(sheetIdOf(item));
      if (materials && !item.pegatinas.length && !item.botellas.length)
        setMaterials(item, materials);
    }
  }

  /**
   * Copies the amounts of stickers and bottles into the request for promotional material, after the user has
   * entered them on a separate page. Returns false if there are no new amounts.
   */
  recibir(): boolean {
    const { implementacionSubject } = this.request;
    const complements = implementacionSubject.value;
    if (!complements) return false;
    implementacionSubject.next(null);
    const [material] = complements.botellas.concat(complements.pegatinas);
    const item = this.request
      .getListadoImplementacionesFrostel()
      .find((listedItem) => sheetIdOf(listedItem) === material?.Velmo_fld_fichaPromocional__c);
    if (item) Object.assign(item, complements);
    return true;
  }

  /** Whether the promotional sheet has stickers or bottles that could not be downloaded. */
  hasFailed(item: ImplementacionFrostel): boolean {
    return (
      item.tieneMaterialSecundario && this.materialsBySheet().get(sheetIdOf(item))?.length === 0
    );
  }
}
