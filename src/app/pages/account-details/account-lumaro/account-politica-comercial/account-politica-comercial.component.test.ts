import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { button, componentsIn, fill, render, tap } from '../../../../../testing/screen';
import { EliminarModalComponent } from '../../../../components/basics/eliminar-modal/eliminar-modal.component';
import {
  SelectInputNoTitleComponent,
  SelectInputPoliticaComponent,
} from '../../../../components/basics/inputs/select-input/select-input.component';
import { EditarPoliticaModalComponent } from '../../../../components/programme/editar-politica-modal/editar-politica-modal.component';
import { Account } from '../../../../models/account';
import type { PoliticaComercialSF } from '../../../../models/policy';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { DownloadsService } from '../../../../services/org/downloads.service';
import { MatrizDescuentoService } from '../../../../services/programme/matriz-descuento.service';
import { ScreensService } from '../../../../services/screen/screens.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AddSkuModalComponent } from '../add-sku-modal/add-sku-modal.component';
import { AccountPoliticaComercialComponent } from './account-politica-comercial.component';
import { SeleccionarDistribuidorModalComponent } from './seleccionar-distribuidor-modal/seleccionar-distribuidor-modal.component';
import { SendPoliticaModalComponent } from './send-politica-modal/send-politica-modal.component';

const policies = 'Lum_obj_politicacomercial__c';
const successMessage = 'Grabación realizada: Las politicas se han grabado correctamente.';
const downloadErrorMessage = `Error: ${failedRequestMessage('obtener las politicas comerciales')}`;

describe('Commercial policy section of the Lumaro tab', () => {
  const org = useOrg();
  let fixture: ComponentFixture<AccountPoliticaComercialComponent>;
  let page: HTMLElement;

  async function show(Id: string): Promise<void> {
    fixture = render(AccountPoliticaComercialComponent, {
      account: new Account({ Id, Name: 'Bar Sol' }),
    });
    page = fixture.nativeElement as HTMLElement;
    await fixture.whenStable();
  }
  const textOf = (element: Element) => element.textContent.trim().replace(/\s+/g, ' ');
  const cells = (selector: string) =>
    [...page.querySelectorAll(selector)].map((row) =>
      [...row.querySelectorAll('.number')].map(textOf),
    );
  const tapInTurn = async (...names: string[]) => {
    for (const name of names) {
      await vi.waitFor(() => expect(button(page, name)).toBeTruthy());
      tap(page, name);
      await new Promise((resolve) => setTimeout(resolve));
    }
  };

  const line = (values: Partial<PoliticaComercialSF>) => ({
    ...{ Id: 'x', idProducto: 'A', codigoProducto: '1', descripcionProducto: 'Barril' },
    ...{ envaseProducto: 'Barril', idDistribuidor: 'D', nombreDistribuidor: 'Norte', estado: '1' },
    ...values,
  });
  /**
   * Returns the fields of a new bonus in euros per litre. The org has not calculated the bonus in percent
   * yet.
   */
  const bonusFields = (bonificacion: number) => ({
    ...{ bonificacion, bonificacionEuroLitro: bonificacion, unidadesBonificacion: '1' },
  });
  const answerWith = (...politicasComerciales: object[]) =>
    org.answer('getPoliticaComercial', {
      status: 200,
      body: {
        wpCod: { codigoRespuesta: '200' },
        mes: 3,
        distribuidores: [{ idDistribuidor: 'D', nombreDistribuidor: 'Norte' }],
        politicasComerciales,
      },
    });

  it('does not say whether an offer exceeds the maximum discount until the discount matrix was downloaded', async () => {
    TestBed.inject(SegmentacionDataService).set([{ KX_fld_pdv__c: 'bar', KX_fld_opb__c: 'P' }]);
    const row = { Lum_fld_producto__c: 'A', Lum_fld_distribuidor__c: 'D' };
    const download = vi.fn(async () => TestBed.inject(MatrizDescuentoService).set([row]));
    download.mockRejectedValueOnce(new Error());
    TestBed.inject(DownloadsService).noteFailure('matrizDescuento', download);
    await answerWith(line({}), line({ Id: 'y', estado: '3', ...bonusFields(0.23) }));
    await show('bar');
    await tapInTurn('Negociación de Barril');
    const verdict = () => textOf(page.querySelector('.offer th')!);
    expect(verdict()).toBe('En negociación');
    await tapInTurn('Volver a intentarlo');
    await vi.waitFor(() => expect(verdict()).toBe('En negociación, por encima del máximo'));
  });

  it('shows discounts in euros per litre or in percent, as selected, and whether an offer exceeds the maximum discount', async () => {
    TestBed.inject(SegmentacionDataService).set([{ KX_fld_pdv__c: 'bar', KX_fld_opb__c: 'P' }]);
    TestBed.inject(MatrizDescuentoService).set([
      {
        ...{ Lum_fld_producto__c: 'A', Lum_fld_distribuidor__c: 'D' },
        ...{ Lum_fld_euroLitroPlata__c: 0.24, Lum_fld_euroUnidadPlata__c: 12 },
      },
    ]);
    await answerWith(
      line({
        ...{ volumenYtd: 1234.99, volumenEstimado: null as never, ventaNetaAA: -1234.5 },
        ...{ bonificacionEuroLitro: 0.1, AAEEeurolitro: 0.01, rappelEuroLitro: 0.0254 },
      }),
      line({ Id: 'y', estado: '3', ...bonusFields(0.23), AAEEeurolitro: 7 }),
      line({ Id: 'z', idProducto: 'B', codigoProducto: '2', volumenYtd: 10 }),
      line({ Id: 'v', idProducto: 'C', envaseProducto: 'Latas', volumenYtd: 5 }),
      line({ Id: 'w', idProducto: 'E', envaseProducto: 'Otras Botellas', volumenYtd: 7 }),
    );
    await show('bar');
    await tapInTurn('Negociación de Barril');
    expect(textOf(page.querySelector('thead')!)).toContain('VOL YTD (ABR)');
    expect(cells('tbody tr')).toEqual([
      ['1.234', '0', '0,1', '0,025', '0,01', '0,135', '0', '-1.234'],
      ['0,23', '0', '0,01', '0,24'],
      ['10', '0', '0', '0', '0', '0', '0', '0'],
    ]);
    expect(cells('tfoot tr')).toEqual([['1.244', '0', '0', '-1.234']]);
    const icons = [...page.querySelectorAll<HTMLImageElement>('.status img')];
    expect(icons.map(({ alt }) => alt)).toEqual(['Pendiente de aprobación', 'Aprobada']);
    expect(textOf(page.querySelector('.offer')!)).toContain('dentro del máximo');
    componentsIn(fixture, SelectInputPoliticaComponent<string>)[0].data.set('2');
    await fixture.whenStable();
    expect(textOf(page.querySelector('.offer')!)).toContain('dentro del máximo');
    expect(cells('.offer')).toEqual([['–', '0%', '–', '–']]);

    // The second product is missing in the discount matrix.
    const unlistedProduct = { idProducto: 'B', codigoProducto: '2', descripcionProducto: 'Otro' };
    await answerWith(
      line({}),
      line({ Id: 'y', estado: '6', ...bonusFields(0.2401) }),
      line({ ...unlistedProduct, Id: 'z' }),
      line({ ...unlistedProduct, Id: 'v', estado: '6' }),
    );
    fixture.destroy();
    await show('bar');
    await tapInTurn('Negociación de Barril', 'Negociación de Otro');
    expect([...page.querySelectorAll('.offer th')].map(textOf)).toEqual([
      'En negociación, por encima del máximo',
      'En negociación, sin máximo en la matriz',
    ]);
  });

  it('opens the edit dialog with the offer and the agreed discounts, and keeps the offer unchanged if the user cancels', async () => {
    await answerWith(line({}), line({ Id: 'y', estado: '6', bonificacionEuroLitro: 0.1 }));
    const edit = vi.fn(({ politica }: { politica: object }) => {
      Object.assign(politica, { bonificacionEuroLitro: 0.2 });
    });
    org.dialogResults.set(EditarPoliticaModalComponent, edit);
    await show('bar');
    await tapInTurn('Acciones de Barril', 'EDITAR');
    expect(edit).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        politica: expect.objectContaining({ Id: 'y' }) as object,
        politicaPrincipal: [expect.objectContaining({ Id: 'x' })],
      }),
    );
    await tapInTurn('B. Hostelería', 'Barril', 'Negociación de Barril');
    expect(cells('.offer')).toEqual([['0,1', '0', '0', '0,1']]);
  });

  it('saves each value of the edit dialog in its own field', async () => {
    const lines = await org.client.records(policies);
    const { Id, ...line } = lines.find((row) => row['Lum_fld_estado__c'] === '6')!;
    TestBed.inject(MatrizDescuentoService).set([
      {
        Lum_fld_producto__c: line['Lum_fld_productoKX__c'],
        Lum_fld_distribuidor__c: line['Lum_fld_distribuidor__c'],
        Lum_fld_tarifa__c: 100,
      },
    ]);
    const fillIn = (inputs: object) =>
      new Promise((close) => {
        const dialog = render(EditarPoliticaModalComponent, inputs, { close: close as never });
        fill(dialog, {
          'VOLUMEN ESTIMADO (L)': 500,
          'UNIDADES RAPPEL': '1',
          RAPPEL: 0.5,
          'MES EFECTO RAPPEL': '2',
          'PERIODICIDAD DEL RAPPEL': '4',
          Condicionado: true,
          'UNIDADES BONIFICACIÓN': '2',
          BONIFICACIÓN: 7,
          'MES EFECTO BONIFICACIÓN': '3',
        });
        tap(dialog, 'Guardar');
      });
    org.dialogResults.set(EditarPoliticaModalComponent, fillIn);
    await show(line['Lum_fld_pdv__c'] as string);
    await tapInTurn('B. Hostelería', 'Acciones de Lumbre 1/3', 'EDITAR', 'Guardar');
    await org.waitForMessages(successMessage);
    expect(await org.record(policies, Id)).toMatchObject({
      Lum_fld_volumenEstimado__c: 500,
      Lum_fld_unidadesRappel__c: '1',
      Lum_fld_rappel__c: 0.5,
      Lum_fld_rappelEuroLitro__c: 0.5,
      Lum_fld_mesInicioRappel__c: '2',
      Lum_fld_periodoRappel__c: '4',
      Lum_fld_condicionado__c: true,
      Lum_fld_unidadesBonificacion__c: '2',
      Lum_fld_bonificacion__c: 7,
      Lum_fld_bonificacionPorcentaje__c: 7,
      Lum_fld_mesInicioBonificacion__c: '3',
    });
  });

  it('shows cans and non-returnable bottles on the same tab', async () => {
    await answerWith(
      line({ envaseProducto: 'Latas', volumenYtd: 5 }),
      line({ Id: 'b', idProducto: 'E', envaseProducto: 'Otras Botellas', volumenYtd: 7 }),
    );
    await show('bar');
    await vi.waitFor(() => expect(textOf(page)).toContain('Todavía no hay condiciones aquí'));
    await tapInTurn('No Retornables');
    expect(cells('tfoot tr')[0][0]).toBe('12');
  });

  it('shows all discounts in percent after the user has made an offer in percent', async () => {
    const approved = { bonificacionEuroLitro: 0.1, bonificacionPorcentaje: 4 };
    await answerWith(line({ ...approved, unidadesBonificacion: '2', unidadesRappel: '1' }));
    org.dialogResults.set(
      EditarPoliticaModalComponent,
      ({ politica }: { politica: PoliticaComercialSF }) =>
        Object.assign(politica, { bonificacion: 6 }),
    );
    await show('bar');
    await tapInTurn('Acciones de Barril', 'EDITAR');
    await vi.waitFor(() => expect(cells('.offer')).toEqual([['6%', '0%', '0%', '6%']]));
    expect(cells('tbody tr')[0].slice(2, 6)).toEqual(['4%', '0%', '0%', '4%']);
  });

  it('does not let the user edit a policy line that is pending approval, obsolete or without a distributor', async () => {
    const openDialog = vi.fn();
    org.dialogResults
      .set(EditarPoliticaModalComponent, openDialog)
      .set(EliminarModalComponent, openDialog);
    for (const change of [{ estado: '3' }, { estado: '7' }, { idDistribuidor: '' }]) {
      await answerWith(line(change));
      await show('bar');
      await tapInTurn('Acciones de Barril', 'EDITAR');
      if (change.estado) await tapInTurn('Acciones de Barril', 'ELIMINAR');
      fixture.destroy();
    }
    expect(openDialog).not.toHaveBeenCalled();
    await org.waitForMessages(
      'No se puede editar una politica pendiente de aprobación.',
      'No se puede eliminar una politica pendiente de aprobación.',
      'No se puede editar una politica obsoleta.',
      'No se puede eliminar una politica obsoleta.',
      'No se puede renegociar sin un distribuidor seleccionado.',
    );
  });

  it('lets the user move an unapproved policy line to another distributor, unless that distributor already has the product', async () => {
    await answerWith(
      line({}),
      line({ Id: 'y', idDistribuidor: 'E', estado: '6' }),
      line({ Id: 'z', idProducto: 'B', estado: '6' }),
      line({ Id: 'w', idProducto: 'C', estado: '2' }),
      line({ Id: 'v', idProducto: 'C', estado: '6', idDistribuidor: 'E' }),
    );
    await show('bar');
    await vi.waitFor(() => expect(cells('tbody tr')).toHaveLength(5));
    expect(textOf(page.querySelector('tbody td')!)).toBe('Norte');
    const selects = () => componentsIn(fixture, SelectInputNoTitleComponent<string>);
    for (const select of selects()) select.data.set('E');
    await fixture.whenStable();
    expect(selects().map(({ data }) => data())).toEqual(['E', 'E', 'D', 'E']);
    expect(org.shownMessages).toEqual(['El SKU seleccionado ya existe.']);
  });

  it('moves unapproved policy lines to the selected distributor, and tells the user if approved lines stay with another one', async () => {
    await answerWith(
      line({}),
      line({ Id: 'y', idProducto: 'B', idDistribuidor: 'F', estado: '6' }),
    );
    await show('bar');
    const selects = () => componentsIn(fixture, SelectInputNoTitleComponent<string>);
    // The approved line belongs to the distributor D.
    for (const distributor of ['D', 'E']) {
      expect(org.shownMessages).toEqual([]);
      org.dialogResults.set(SeleccionarDistribuidorModalComponent, distributor);
      await tapInTurn('DISTRIBUIDOR');
      await vi.waitFor(() => expect(selects().map(({ data }) => data())).toEqual([distributor]));
    }
    await org.waitForMessages(
      expect.stringContaining('Algunas condiciones no han cambiado') as string,
    );
  });

  it('an approval request sends all policy lines that the user has deleted, added or edited', async () => {
    const [{ Lum_fld_pdv__c: outlet }] = await org.client.records(policies);
    const [product] = await org.client.records('Product2');
    const accounts = await org.client.records('Account');
    const otherDistributor = accounts.find(
      (account) => account['Name'] === 'Distribuciones Norte',
    )!['Id'];
    let existingLines: object[] = [];
    const selectSku = ({ politicas }: { politicas: object[] }) => {
      existingLines = politicas;
      return { producto: product, distribuidor: otherDistributor };
    };
    org.dialogResults
      .set(EliminarModalComponent, true)
      .set(AddSkuModalComponent, selectSku)
      .set(SeleccionarDistribuidorModalComponent, otherDistributor)
      .set(EditarPoliticaModalComponent, ({ politica }: { politica: object }) =>
        Object.assign(politica, { bonificacion: 8 }),
      )
      .set(SendPoliticaModalComponent, 'Urgente');

    await show(outlet as string);
    await tapInTurn('B. Hostelería', 'Acciones de Korvane Clásica 1/3', 'ELIMINAR');
    expect(cells('tbody tr')).toHaveLength(1);
    await tapInTurn('Añadir SKU');
    expect(textOf(page.querySelector('tbody:last-of-type')!)).toContain(product['Name']);
    await tapInTurn('B. Hostelería', 'DISTRIBUIDOR', 'Acciones de Lumbre 1/3', 'EDITAR');
    // The dialog for adding a product gets the policy lines of all pack formats, except the deleted line.
    expect(existingLines).toHaveLength(3);
    await tapInTurn('Solicitar condiciones');
    await org.waitForMessages(expect.stringContaining('¿Está seguro') as string, successMessage);
    const orgRows = (await org.client.records(policies)).filter(
      (row) => row['Lum_fld_pdv__c'] === outlet,
    );
    expect(
      orgRows.map((row) => [
        row['Lum_fld_estado__c'],
        row['Lum_fld_bonificacion__c'],
        row['Lum_fld_distribuidor__c'] === otherDistributor,
      ]),
    ).toEqual([
      ['1', 5, false],
      ['3', 7, false],
      ['4', 4, false],
      ['3', 8, true],
      ['3', 0, true],
    ]);
  });

  it.each<[string, object, string, string]>([
    [
      'rejected by the org',
      { status: 200, body: { wpCod: { codigoRespuesta: '404', mensajeRespuesta: 'No' } } },
      'Error en servicio: No',
      'Volver a intentarlo',
    ],
    [
      'response without lists',
      { status: 200, body: { wpCod: { codigoRespuesta: '200' } } },
      downloadErrorMessage,
      'Matriz Descuentos',
    ],
    ['connection lost', failures['cut off'], downloadErrorMessage, 'Añadir SKU'],
  ])(
    'shows unknown totals after a failed download, and downloads the policy again when the user taps a button: %s',
    async (_, answer, message, name) => {
      const [policy] = await org.client.records(policies);
      await org.answer('getPoliticaComercial', answer);
      await show(policy['Lum_fld_pdv__c'] as string);
      await org.waitForMessages(message);
      const unknownTotals = ['–', '–', '–', '–'];
      expect(cells('tfoot tr')).toEqual([unknownTotals]);
      await org.client.steer({ answers: [] });
      await tapInTurn(name);
      await vi.waitFor(() => expect(cells('tfoot tr')).not.toEqual([unknownTotals]));
      expect(org.shownMessages).toEqual([message]);
    },
  );

  it('opens the discount matrix for the distributors of the point of sale', async () => {
    const open = vi.spyOn(TestBed.inject(ScreensService), 'openDiscountMatrix').mockReturnValue();
    await answerWith(line({}));
    await show('bar');
    await vi.waitFor(() => expect(cells('tbody tr')).toHaveLength(1));
    tap(page, 'Matriz Descuentos');
    expect(open).toHaveBeenCalledExactlyOnceWith(['D']);
  });

  it('downloads the policy again before each save, and reports a failure of this download as a failed save', async () => {
    const [policy] = await org.client.records(policies);
    await show(policy['Lum_fld_pdv__c'] as string);
    await org.answer('getPoliticaComercial', failures['cut off']);
    await tapInTurn('Guardar');
    await org.waitForMessages(`Error: ${failedRequestMessage('grabar las politicas')}`);
  });
});
