import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular';
import {
  GenericInputComponent,
  GenericInputNoTitleComponent,
} from '../../components/basics/inputs/generic-input/generic-input.component';
import { KeyboardSpaceDirective } from '../../components/basics/keyboard-space.directive';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { onTabletBack } from '../../services/screen/tablet-back-button';
import { areAmountsComplete, wholeAmount } from '../../services/trade/complements';
import { sheetIdOf, type ImplementacionFrostel } from '../../services/trade/cooling-order';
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

  constructor() {
    onTabletBack(() => this.goBack());
  }

  /** Whether the amounts of the stickers add up to the requested quota. */
  protected checkCountPegatinas(): boolean {
    return !this.item || areAmountsComplete(this.item.pegatinas, this.cupoReservado);
  }

  /** Whether the amounts of the bottles add up to the number that the promotional sheet allows. */
  protected checkCountBotellas(): boolean {
    return !this.item || areAmountsComplete(this.item.botellas, this.item.maxUnidadesSecundarios);
  }

  /** Removes decimals and negative amounts from the user's input. */
  protected correctAmounts({ pegatinas, botellas }: ImplementacionFrostel): void {
    for (const material of [...pegatinas, ...botellas])
      material.CupoSeleccionado = wholeAmount(material.CupoSeleccionado);
  }

  protected async goBack(): Promise<void> {
    await once(this, async () => {
      // Amounts are usually corrected when the user leaves their field, but the cursor may still be in one.
      if (this.item) this.correctAmounts(this.item);
      if (!this.checkCountPegatinas() || !this.checkCountBotellas()) {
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
