import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { fill, provideAddress, render, tap, texts, scrollToEnd } from '../../../testing/screen';
import { AccountDataService } from '../../services/data/account-data.service';
import { MatrizDescuentoService } from '../../services/programme/matriz-descuento.service';
import { AccountLumaroSimuladorPage } from './account-lumaro-simulador.page';

const row = (distributor: string, pack: string, code: string, goldDiscounts: object = {}) => ({
  Lum_fld_distribuidor__c: distributor,
  Lum_fld_tipodeenvase__c: pack,
  Lum_fld_marcamarketing__c: 'Lumbre',
  Lum_fld_producto__c: code,
  Lum_fld_producto__r: { Id: code, Name: 'Lumbre', KX_fld_materialCodNum__c: code },
  ...goldDiscounts,
});

describe('Discount matrix', () => {
  function open(distribuidores?: string) {
    TestBed.configureTestingModule({
      providers: [
        { provide: NavController, useValue: {} },
        provideAddress(() => (distribuidores ? { distribuidores } : {})),
      ],
    });
    TestBed.inject(AccountDataService).set([{ Id: 'north', Name: 'Norte' }]);
    TestBed.inject(MatrizDescuentoService).set([
      row('north', 'Barril', '1', {
        Lum_fld_porcentajeoro__c: 0.125,
        Lum_fld_euroLitroOro__c: 1234.567,
        Lum_fld_euroUnidadOro__c: 10000.5,
      }),
      row('south', 'Barril', '1'),
      row('east', 'Barril', '1'),
      row('south', 'Latas', '2'),
      ...Array.from({ length: 200 }, () => row('west', 'Latas', '3')),
    ]);
    const page = render(AccountLumaroSimuladorPage);
    const screen = page.nativeElement as HTMLElement;
    return {
      screen: page,
      rows: () => [...screen.querySelectorAll('tbody tr')].map((line) => texts(line, 'td')),
    };
  }

  it('shows the highest discounts that are allowed for the products of the distributors in the URL, in percent, in euros per item ("€/UD") or in euros per litre', () => {
    const page = open('south,north');
    const names = ['Barril', 'Lumbre', '1 - Lumbre'];
    const zeroDiscounts = ['0\u00a0%', '0\u00a0%'];
    expect(page.rows()).toEqual([
      [...names, 'Norte', '12,5\u00a0%', ...zeroDiscounts],
      [...names, '', '0\u00a0%', ...zeroDiscounts],
      ['Latas', 'Lumbre', '2 - Lumbre', '', '0\u00a0%', ...zeroDiscounts],
    ]);
    fill(page.screen, { Envase: 'Barril' });
    tap(page.screen, '€/UD');
    expect(page.rows().map((cells) => cells[4])).toEqual(['10.000,5\u00a0€/UD', '0\u00a0€/UD']);
    tap(page.screen, '€/L');
    expect(page.rows().map((cells) => cells[4])).toEqual(['1234,57\u00a0€/L', '0\u00a0€/L']);
    fill(page.screen, { Envase: 'Latas' });
    expect(page.rows()).toHaveLength(1);
  });

  it('shows all distributors if the URL contains none, and renders more rows when the user scrolls down', () => {
    const page = open();
    expect(page.rows()).toHaveLength(50);
    scrollToEnd(page.screen);
    expect(page.rows()).toHaveLength(100);
    fill(page.screen, { Envase: 'Latas' });
    expect(page.rows()).toHaveLength(50);
  });
});
