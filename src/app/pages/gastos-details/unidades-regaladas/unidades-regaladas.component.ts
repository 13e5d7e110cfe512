import { Component, signal } from '@angular/core';
import type { DistributorChoice } from '../distribuidores.service';
import { EleccionDistribuidorComponent } from '../eleccion-distribuidor.component';

@Component({
  selector: 'app-unidades-regaladas',
  template: '<header><app-eleccion-distribuidor [(choice)]="choice" /></header>',
  styleUrl: '../part.css',
  imports: [EleccionDistribuidorComponent],
})
export class UnidadesRegaladasComponent {
  protected readonly choice = signal<DistributorChoice | undefined>(undefined);
}
