import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular';
import { AccountTabsComponent } from '../../components/basics/account-tabs/account-tabs.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { AmountCellComponent } from '../../components/basics/tables/amount-cell.component';
import { ListEndComponent } from '../../components/basics/tables/list-end.component';
import { RenderedRows } from '../../components/basics/tables/rendered-rows';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import {
  matchingRows,
  type MatrixChoice,
} from '../../components/programme/matrix-selects/matrix-choice';
import { MatrixSelectsComponent } from '../../components/programme/matrix-selects/matrix-selects.component';
import { icnCirculoBronce, icnCirculoOro, icnCirculoPlata } from '../../constants/pictures';
import type { MatrizDescuento } from '../../models/discount';
import { AccountDataService } from '../../services/data/account-data.service';
import { lookup } from '../../services/data/lookup';
import { MatrizDescuentoService } from '../../services/programme/matriz-descuento.service';
import { DiscountUnit, highestDiscount } from '../../services/programme/policy/discounts';
import { ScreensService } from '../../services/screen/screens.service';
import { fixNumber } from '../../services/utils/numbers';

const units = [
  { name: '%', code: DiscountUnit.Percent },
  { name: '€/UD', code: DiscountUnit.EurosPerUnit },
  { name: '€/L', code: DiscountUnit.EurosPerLitre },
];
const medals = [
  { code: 'O', name: 'Oro', picture: icnCirculoOro },
  { code: 'P', name: 'Plata', picture: icnCirculoPlata },
  { code: 'B', name: 'Bronce', picture: icnCirculoBronce },
];

/**
 * Discount matrix: the highest discounts that the Lumaro programme allows for each product of a distributor.
 */
@Component({
  selector: 'page-account-politica-comercial-simulador',
  templateUrl: 'account-lumaro-simulador.page.html',
  styleUrl: 'account-lumaro-simulador.page.css',
  imports: [
    AccountTabsComponent,
    AmountCellComponent,
    IonContent,
    ListEndComponent,
    MatrixSelectsComponent,
    PageHeaderComponent,
    WhenReadDirective,
  ],
})
export class AccountLumaroSimuladorPage {
  private readonly accounts = inject(AccountDataService);
  private readonly matrix = inject(MatrizDescuentoService);
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;

  protected readonly medals = medals;
  protected readonly unitNames = units.map(({ name }) => name);
  /**
   * Index of the selected entry in `units`. It decides whether the discounts are in percent, in euros per
   * item or in euros per litre.
   */
  protected readonly unidad = signal(0);

  private readonly distribuidores = inject(ActivatedRoute).snapshot.paramMap.get('distribuidores');
  /**
   * Rows of the discount matrix for the distributors in the URL. If the URL contains no distributors, all
   * rows.
   */
  protected readonly matriz = lookup(() =>
    filtrarPorDistribuidor(this.matrix.getMatrizDescuento(), this.distribuidores),
  );
  protected readonly choice = signal<MatrixChoice>([]);
  private readonly rows = computed(() => matchingRows(this.matriz(), this.choice()));

  protected readonly renderedRows = new RenderedRows(this.rows, { source: this.choice });
  protected readonly lines = computed(() =>
    this.renderedRows.rows().map((row) => ({
      row,
      material: nombreMaterial(row),
      distribuidor: this.accounts.getAccountById(row.Lum_fld_distribuidor__c)?.Name,
      discounts: medals.map(({ code }) =>
        fixNumber(highestDiscount(row, code, units[this.unidad()].code)),
      ),
    })),
  );

  protected readonly nombreMaterial = nombreMaterial;

  protected goBack(): Promise<void> {
    return this.screens.goBackFrom(this.url);
  }
}

/**
 * Returns the rows of the discount matrix that belong to certain distributors. `distribuidores` contains
 * their IDs, separated by commas. Without IDs, returns all rows.
 */
function filtrarPorDistribuidor(matriz: MatrizDescuento[], distribuidores: string | null) {
  if (!distribuidores) return matriz;
  const ids = distribuidores.split(',');
  return matriz.filter((row) => ids.includes(row.Lum_fld_distribuidor__c));
}

const nombreMaterial = ({ Lum_fld_producto__r: product }: MatrizDescuento) =>
  [product.KX_fld_materialCodNum__c, product.Name].filter(Boolean).join(' - ');
