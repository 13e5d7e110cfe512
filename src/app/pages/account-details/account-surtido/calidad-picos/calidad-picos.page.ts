import { Component, inject, input } from '@angular/core';
import { papelNegro } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { AccountLinksService } from '../../../../services/accounts/account-links/account-links.service';

/**
 * "Calidad" section of the PICOS tab: links to other systems, which contain the equipment installed at a
 * point of sale and its commercial orders.
 */
@Component({
  selector: 'page-calidad-picos',
  template: `
    <button type="button" class="card" (click)="verBaseInstalada()">
      <img [src]="papelNegro" width="24" height="24" alt="" />
      Ver Base Instalada
    </button>
    <button type="button" class="card" (click)="solicitarOrdenesComerciales()">
      <img [src]="papelNegro" width="24" height="24" alt="" />
      Solicitar Órdenes C.
    </button>
  `,
  styleUrl: 'calidad-picos.page.css',
})
export class CalidadPicosPage {
  readonly account = input.required<Account>();

  protected readonly papelNegro = papelNegro;
  private readonly links = inject(AccountLinksService);

  protected verBaseInstalada(): void {
    void this.links.open('mostrarIdb', this.account(), 'Ver Base Instalada');
  }

  protected solicitarOrdenesComerciales(): void {
    void this.links.order(this.account(), 'Solicitar Órdenes Comerciales');
  }
}
