/*
 * Tests the page on which the user divides a required number of units among stickers and bottles.
 * Each test fills the real request service with one promotional sheet, renders the page and works
 * with it through its fields and its back button. Navigation and alerts are replaced by mocks, so
 * the tests can tell whether the page was left or the user was stopped. The amounts that the page
 * hands over are read from the request service afterwards.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { provideAddress, render, tap, texts, typeInto } from '../../../testing/screen';
import { Material } from '../../models/material';
import { Implementacion } from '../../models/trade-marketing';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ImplementacionFrostelDataService } from '../../services/trade/implementacion-frostel-data.service';
import { ImplementacionDetailsPage } from './implementacion-details.page';

/**
 * Uses the name as the ID too, so the names within one list must differ.
 */
const materials = (...names: string[]) =>
  names.map((name) => new Material({ Id: name, Velmo_fld_nombreMaterialPLV__c: name }));

describe('Page with the stickers and bottles of a promotional sheet', () => {
  const back = vi.fn();
  const showAlertAceptar = vi.fn();
  let request: ImplementacionFrostelDataService;

  /**
   * Opens the page for the promotional sheet with the ID `ficha`. The request for promotional material
   * contains only one sheet, with the ID "terrace". The user has requested three units of it, which come with
   * six bottles in total.
   */
  function open(ficha: string, pegatinas: Material[], botellas: Material[]) {
    // The mocks are shared by all tests, so calls from an earlier test would otherwise be counted
    // in `toHaveBeenCalledOnce`.
    back.mockReset();
    showAlertAceptar.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideAddress(() => ({ ficha })),
        { provide: NavController, useValue: { back } },
        { provide: NotificationsService, useValue: { showAlertAceptar } },
      ],
    });
    // Must come after `configureTestingModule`, because the providers can't be changed once
    // something has been injected. The sheet is added before the page is rendered, so that it is
    // there from the start.
    request = TestBed.inject(ImplementacionFrostelDataService);
    request.addImplementacionFrostel({
      implementacion: new Implementacion({
        Velmo_fld_fichaPromocional__c: 'terrace',
        Velmo_fld_cupoSolicitado__c: 3,
      }),
      seleccionado: true,
      requiereImplementacion: true,
      implementacionCondicionada: false,
      tieneMaterialSecundario: true,
      pegatinas,
      botellas,
      maxUnidadesSecundarios: 6,
    });
    const fixture = render(ImplementacionDetailsPage);
    const page = fixture.nativeElement as HTMLElement;
    const fields = () => [...page.querySelectorAll('input')];
    return {
      text: () => page.textContent,
      // Leaves out status elements without text, so an empty list means that no total is missing.
      errors: () => texts(page, '[role=status]').filter(Boolean),
      showsError: () => !!page.querySelector('.wrong'),
      amounts: () => fields().map(({ value }) => value),
      /** Types an amount into a field. The cursor stays in the field. */
      type: (index: number, text: string) => typeInto(fields()[index], text),
      async goBack() {
        tap(page, 'Volver');
        // Lets pending promises finish before the page is updated and checked.
        await new Promise((resolve) => setTimeout(resolve));
        fixture.detectChanges();
      },
    };
  }
  const total = (units: number) => `Seleccione un total de ${units} unidades`;
  // Reads the amounts from the materials themselves, not from the fields, which shows what has
  // been stored.
  const amountsOf = (list: Material[]) => list.map(({ CupoSeleccionado }) => CupoSeleccionado);

  it('goes back to the request for promotional material only if the amounts add up to the required numbers of stickers and bottles', async () => {
    const stickers = materials('Lumbre', 'Vedra');
    const page = open('terrace', stickers, materials('Botella', 'Copa'));
    expect(page.text()).toContain('Unidades: 6');
    expect(page.errors()).toEqual([total(3), total(6)]);
    // The decimals are dropped: the field counts as 2, so one sticker is still missing from the
    // total of 3.
    page.type(0, '2,9');
    expect(page.errors()).toEqual([total(3), total(6)]);
    page.type(1, '1');
    expect(page.errors()).toEqual([total(6)]);
    // 7 and -1 would add up to the required 6 if negative amounts counted. The alert below shows
    // that they don't.
    page.type(2, '7');
    page.type(3, '-1');
    // The fields aren't marked as wrong while the user types, only after an attempt to go back.
    expect(page.showsError()).toBe(false);
    await page.goBack();
    expect(showAlertAceptar).toHaveBeenCalledOnce();
    expect(page.showsError()).toBe(true);
    expect(page.amounts()).toEqual(['2', '1', '7', '']);
    // A rejected attempt leaves the materials of the request untouched, although the fields keep
    // what was typed.
    expect(amountsOf(stickers)).toEqual(['', '']);

    // Now 2 + 1 stickers and 6 + 0 bottles match the totals. The second tap on the button must not
    // navigate again.
    page.type(2, '6');
    page.type(3, '0');
    await page.goBack();
    await page.goBack();
    expect(back).toHaveBeenCalledOnce();
    // An amount of 0 is stored as an empty text, like a field that was never filled in.
    const { pegatinas, botellas } = request.implementacionSubject.value!;
    expect([pegatinas, botellas].map(amountsOf)).toEqual([
      ['2', '1'],
      ['6', ''],
    ]);
  });

  // An empty list of bottles must not demand a total of its own, even though the sheet still
  // states a maximum of six.
  it('has no list of bottles if the promotional sheet only has stickers', () => {
    const page = open('terrace', materials('Lumbre'), []);
    expect(page.errors()).toEqual([total(3)]);
    expect(page.text()).not.toContain('Complementos disponibles');
  });

  // The request only contains "terrace", so the page finds nothing for "bar". Going back must
  // still work without any amounts, and no sheet is handed over.
  it('shows a notice if the request for promotional material does not contain the promotional sheet', async () => {
    const page = open('bar', materials('Lumbre'), []);
    expect(page.text()).toContain('Este plan ya no está en la solicitud.');
    await page.goBack();
    expect(back).toHaveBeenCalledOnce();
    expect(request.implementacionSubject.value).toBeNull();
  });
});
