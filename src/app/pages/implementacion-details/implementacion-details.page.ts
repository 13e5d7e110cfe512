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
import { isSharedOut, wholeAmount } from '../../services/trade/complements';
import { sheetOf } from '../../services/trade/cooling-order';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { isOpen } from '../../services/trade/request-progress';
import { once } from '../../services/utils/once';

/** Shares the requested quota of a sheet out among its stickers and complements. */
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

  /** A copy. The request gets the amounts once they are right. */
  protected readonly item = structuredClone(
    this.find(inject(ActivatedRoute).snapshot.paramMap.get('ficha')),
  );
  protected readonly cupoReservado = Number(this.item?.implementacion.VELMO_fld_cupoSolicitado__c);
  /** Until the user wants to go back, nothing is wrong yet. */
  protected readonly isTried = signal(false);
  protected readonly errorPegatinas = signal(false);
  protected readonly errorBotellas = signal(false);

  constructor() {
    this.checkCountPegatinas();
    this.checkCountBotellas();
  }

  protected checkCountPegatinas(): void {
    this.errorPegatinas.set(isWrong(this.item?.pegatinas, this.cupoReservado));
  }

  protected checkCountBotellas(): void {
    this.errorBotellas.set(isWrong(this.item?.botellas, this.item?.maxUnidadesSecundarios));
  }

  protected async goBack(): Promise<void> {
    await once(this, async () => {
      // The last field may still be open.
      this.checkCountPegatinas();
      this.checkCountBotellas();
      if (this.errorPegatinas() || this.errorBotellas()) {
        this.isTried.set(true);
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
      await this.screens.leave(this.url);
    });
  }

  /** What the org has made already cannot be changed any more. */
  private find(ficha: string | null) {
    return this.request
      .getListadoImplementacionesFrostel()
      .find((item) => sheetOf(item) === ficha && isOpen(item));
  }
}

/** Keeps of each amount what counts, and tells whether they add up to something else than so many units. */
function isWrong(materials: Material[] = [], units = 0): boolean {
  for (const material of materials)
    material.CupoSeleccionado = wholeAmount(material.CupoSeleccionado);
  return !isSharedOut(materials, units);
}
