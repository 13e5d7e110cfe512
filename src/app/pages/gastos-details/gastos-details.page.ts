import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { UserDataService } from '../../services/data/user-data.service';
import { MatrizDescuentoService } from '../../services/programme/matriz-descuento.service';
import { DistribuidoresService } from './distribuidores.service';
import { ExcepcionesComponent } from './excepciones/excepciones.component';
import { ModulosPromocionalesComponent } from './modulos-promocionales/modulos-promocionales.component';
import { ResumenGastosComponent } from './resumen-gastos/resumen-gastos.component';
import { UnidadesRegaladasComponent } from './unidades-regaladas/unidades-regaladas.component';

/**
 * "Resumen Gastos Excepcionales", the settlement page. It lists what the Lumaro programme has to pay to
 * distributors: exceptional expenses, free products and discounts. Each tab keeps its selections and unsaved
 * input while another tab is open.
 */
@Component({
  selector: 'page-gastos-details',
  template: `
    <app-page-header title="Resumen Gastos Excepcionales" />
    <ion-content [scrollY]="false">
      <main class="page">
        <app-account-tabs
          [tabs]="names"
          [tabSelected]="segment()"
          (tabEmit)="segment.set($event)"
        />
        <app-resumen-gastos [hidden]="segment() !== 0" />
        <app-unidades-regaladas [hidden]="segment() !== 1" />
        <app-excepciones [hidden]="segment() !== 2" />
        <app-modulos-promocionales [hidden]="segment() !== 3" />
      </main>
    </ion-content>
  `,
  imports: [
    AccountTabsComponent,
    ExcepcionesComponent,
    IonContent,
    ModulosPromocionalesComponent,
    PageHeaderComponent,
    ResumenGastosComponent,
    UnidadesRegaladasComponent,
  ],
  providers: [DistribuidoresService],
})
export class GastosDetailsPage {
  private readonly translate = inject(TranslateService);

  protected readonly names = [
    this.translate.instant('gastos.title') as string,
    this.translate.instant('unidades.title') as string,
    'Excepciones',
    'Módulos Promocionales',
  ];
  /** Index of the selected tab. */
  protected readonly segment = signal(0);

  constructor() {
    // Load the discount matrix, which the exceptions tab needs to edit policy lines.
    void inject(MatrizDescuentoService).getMatrizDescuentoProv(inject(UserDataService).userId);
  }
}
