import { inject, Injectable } from '@angular/core';
import { AlertasDataService } from '../../services/data/alertas-data.service';

/** Tells the org that a point of sale could take beer from the barrel. */
@Injectable({ providedIn: 'root' })
export class BarrelAlertService {
  private readonly alertas = inject(AlertasDataService);

  async create(account: string): Promise<void> {
    this.alertas.dameAlertasAutomaticasPorPdv(account);
  }
}
