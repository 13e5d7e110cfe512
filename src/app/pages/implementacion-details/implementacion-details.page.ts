import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular';
import {
  GenericInputComponent,
  GenericInputNoTitleComponent,
} from '../../components/basics/inputs/generic-input/generic-input.component';
import { KeyboardSpaceDirective } from '../../components/basics/keyboard-space.directive';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import type { Material } from '../../models/material';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { areAmountsComplete, wholeAmount } from '../../services/trade/complements';
import { sheetIdOf } from '../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { needsCreation } from '../../services/trade/request-progress';
import { once } from '../../services/utils/once';

/**
 * Page for the stickers and bottles that come with a requested promotional sheet. The user enters how many
 * they want of each kind.
 */
@Component({
  selector: 'page-implementacion-details',
  templateUrl: 'implementacion-details.page.html',
  styleUrl: 'implementacion-details.page.css',
  imports: [
    GenericInputComponent,
    GenericInputNoTitleComponent,
    IonContent,
    KeyboardSpaceDirective,
    PageHeaderComponent,
  ],
})
export class ImplementacionDetailsPage {
  private readonly notifications = inject(NotificationsService);
  private readonly request = inject(ImplementacionFrostelDataService);
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;

  /**
   * Copy of the promotional sheet, in which the user enters the amounts. The request for promotional material
   * gets these amounts only when the user leaves the page and the totals are correct.
   */
  protected readonly item = structuredClone(
    this.findSheet(inject(ActivatedRoute).snapshot.paramMap.get('ficha')),
  );
  protected readonly cupoReservado = Number(this.item?.implementacion.VELMO_fld_cupoSolicitado__c);
  /**
   * Whether the user has tried to leave the page. Until then, messages about wrong total amounts are grey
   * instead of red.
   */
  protected readonly hasTriedToLeave = signal(false);
  protected readonly errorPegatinas = signal(false);
  protected readonly errorBotellas = signal(false);

  constructor() {
    this.checkCountPegatinas();
    this.checkCountBotellas();
  }

  protected checkCountPegatinas(): void {
    this.errorPegatinas.set(hasWrongTotal(this.item?.pegatinas, this.cupoReservado));
  }

  protected checkCountBotellas(): void {
    this.errorBotellas.set(hasWrongTotal(this.item?.botellas, this.item?.maxUnidadesSecundarios));
  }

  protected async goBack(): Promise<void> {
    await once(this, async () => {
      // An amount is usually checked when the user leaves its field. Check all amounts again, because the
      // cursor may still be in a field.
      this.checkCountPegatinas();
      this.checkCountBotellas();
      if (this.errorPegatinas() || this.errorBotellas()) {
        this.hasTriedToLeave.set(true);
        await this.notifications.showAlertAceptar(
          'Aviso',
          'Debes seleccionar la cantidad correcta de complementos y/o pegatinas',
        );
        return;
      }
      if (this.item) {
        const { botellas, pegatinas } = this.item;
        this.request.implementacionSubject.next({ botellas, pegatinas });
      }
      await this.screens.goBackFrom(this.url);
    });
  }

  /**
   * Returns the promotional sheet with this ID from the request for promotional material. Undefined if the
   * request doesn't contain the sheet, or if the org has already created its installation, which can't be
   * changed any more.
   */
  private findSheet(ficha: string | null) {
    return this.request
      .getListadoImplementacionesFrostel()
      .find((item) => sheetIdOf(item) === ficha && needsCreation(item));
  }
}

/**
 * Removes decimals and negative amounts from the user's input. Returns whether the sum of the amounts differs
 * from `units`.
 */
function hasWrongTotal(materials: Material[] = [], units = 0): boolean {
  for (const material of materials)
    material.CupoSeleccionado = wholeAmount(material.CupoSeleccionado);
  return !areAmountsComplete(materials, units);
}
