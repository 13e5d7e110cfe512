import { inject, Injectable, signal } from '@angular/core';
import type { Material } from '../../models/material';
import { setMaterials } from '../../services/trade/complements';
import { sheetOf, type ImplementacionFrostel } from '../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { SheetMaterialsService } from '../../services/trade/sheet-materials.service';

/** The stickers and bottles of all offered sheets. They come while the user is typing already. */
@Injectable()
export class ComplementosService {
  private readonly materials = inject(SheetMaterialsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  /** What has come, by sheet: nothing where it could not be read. */
  private readonly answers = signal<ReadonlyMap<string, Material[]>>(new Map());

  cargarMaterialesSecundarios(): void {
    this.answers.set(new Map());
    for (const item of this.request.getListadoImplementacionesFrostel()) void this.cargar(item);
  }

  async cargar(item: ImplementacionFrostel): Promise<void> {
    const sheet = sheetOf(item);
    const materials = await this.materials.dameMaterialSecundario(sheet).catch((error) => {
      console.error(error);
      return [];
    });
    this.answers.update((answers) => new Map(answers).set(sheet, materials));
    this.repartir();
  }

  /** Puts them on their sheets. The picker may have replaced these since they were asked for. */
  repartir(): void {
    for (const item of this.request.getListadoImplementacionesFrostel()) {
      const materials = this.answers().get(sheetOf(item));
      if (materials && !item.pegatinas.length && !item.botellas.length)
        setMaterials(item, materials);
    }
  }

  /** Takes what the user has chosen on the page of one sheet's complements, and tells whether he comes from there. */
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

  /** The sheet has some, but they could not be read. */
  isFailed(item: ImplementacionFrostel): boolean {
    return item.tieneMaterialSecundario && this.answers().get(sheetOf(item))?.length === 0;
  }
}
