import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import {
  componentsIn,
  fill,
  render,
  setInputs,
  tap,
  texts,
  typeInto,
} from '../../../../../testing/screen';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import type { MatrizDescuento } from '../../../../models/discount';
import { PoliticaComercialSF } from '../../../../models/policy';
import { HttpService } from '../../../../services/org/http.service';
import { MatrizDescuentoService } from '../../../../services/programme/matriz-descuento.service';
import { ConnectionStatusEnum, NetworkService } from '../../../../services/screen/network.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AddSkuModalComponent } from './add-sku-modal.component';

describe('Add product dialog', () => {
  const org = useOrg();
  /** Two products from the discount matrix. All distributors sell them. */
  let barrel: MatrizDescuento;
  let can: MatrizDescuento;
  let distributors: { value: string; label: string }[];

  async function open(inputs: object = {}) {
    const close = vi.fn();
    const modal = render(AddSkuModalComponent, {}, { close });
    const matrix = TestBed.inject(MatrizDescuentoService);
    const waitUntilStable = async () => {
      await modal.whenStable();
      modal.detectChanges();
    };
    await waitUntilStable();
    const rows = matrix.getMatrizDescuento();
    barrel = rows.find((row) => row.Lum_fld_tipodeenvase__c === 'Barril')!;
    can = rows.find((row) => row.Lum_fld_tipodeenvase__c === 'Latas')!;
    distributors = [...new Set(rows.map((row) => row.Lum_fld_distribuidor__c))]
      .slice(0, 2)
      .map((value) => ({ value, label: value }));
    const changeInputs = async (newInputs: object) => {
      setInputs(modal, newInputs);
      await waitUntilStable();
    };
    await changeInputs({ distribuidorSelect: distributors, ...inputs });

    const element = modal.nativeElement as HTMLElement;
    const code = element.querySelector('input')!;
    return {
      close,
      code,
      changeInputs,
      waitUntilStable,
      async choose(title: string, value: string) {
        fill(modal, { [title]: value });
        await waitUntilStable();
      },
      async chooseProduct(row: MatrizDescuento) {
        await this.choose('Envase', row.Lum_fld_tipodeenvase__c);
        await this.choose('Marca', row.Lum_fld_marcamarketing__c);
        await this.choose('Material', row.Lum_fld_producto__c);
      },
      type: (text: string) => typeInto(code, text),
      typeVolume(text: string) {
        const volume = [...element.querySelectorAll('input')].at(-1)!;
        volume.value = text;
        if (text) volume.dispatchEvent(new Event('input'));
      },
      /**
       * Returns the values that are selected in the drop-down lists, followed by the number of pack formats
       * to choose from.
       */
      get displayedValues() {
        const packs = componentsIn(modal, SelectInputComponent)[0].values();
        return [...texts(element, '.field > .select'), packs.length];
      },
      async add() {
        tap(modal, 'Añadir SKU');
        await waitUntilStable();
      },
    };
  }
  const codeOf = (row: MatrizDescuento) => row.Lum_fld_producto__r.KX_fld_materialCodNum__c;
  const searchRequests = async () =>
    (await org.client.requests()).filter(({ url }) => url.includes('Product2'));

  it('lets the user select a product by pack format, brand and name, and requires a distributor', async () => {
    const modal = await open();
    await modal.chooseProduct(barrel);
    expect(modal.code.value).toBe(codeOf(barrel));
    await modal.add();
    await modal.choose('Distribuidor', distributors[1].value);
    await modal.add();
    expect(org.shownMessages).toEqual(['Debe seleccionar un SKU y un distribuidor']);
    const { Lum_fld_producto__r: producto } = barrel;
    expect(modal.close).toHaveBeenCalledExactlyOnceWith({
      producto,
      distribuidor: distributors[1].value,
    });
    expect(await searchRequests()).toEqual([]);
  });

  it('adds no product to the commercial policy of an account without distributors, and tells the user why', async () => {
    const modal = await open({ distribuidorSelect: [] });
    await modal.chooseProduct(barrel);
    await modal.add();
    expect(org.shownMessages).toEqual(['La cuenta no tiene distribuidores.']);
    expect(modal.close).not.toHaveBeenCalled();
  });

  it('sends only one request while the user types the code of a product, and deselects the product if the user deletes the code', async () => {
    const modal = await open();
    await modal.chooseProduct(barrel);
    const code = codeOf(can);
    for (let length = 1; length <= code.length; length++) modal.type(code.slice(0, length));
    await modal.waitUntilStable();
    const { Lum_fld_marcamarketing__c: brand, Lum_fld_producto__r: product } = can;
    expect(modal.displayedValues).toEqual(['Latas', brand, product.Name, '', 1]);
    expect(await searchRequests()).toHaveLength(1);

    await modal.changeInputs({ distribuidorSelect: distributors.slice(0, 1) });
    await modal.add();
    expect(modal.close.mock.lastCall![0]).toMatchObject({
      producto: { Id: product.Id, KX_fld_materialCodNum__c: code, KX_fld_jmEnvase__c: 'Latas' },
      distribuidor: distributors[0].value,
    });
    modal.type('');
    await modal.waitUntilStable();
    expect(modal.displayedValues).toEqual(['', distributors[0].label, 4]);
  });

  it('deselects the product if the user changes the pack format or the product code', async () => {
    const modal = await open({ type: 1 });
    await modal.chooseProduct(barrel);
    await modal.choose('Envase', 'Latas');
    expect(modal.code.value).toBe('');
    await modal.add();
    await modal.chooseProduct(barrel);
    modal.type('1');
    await modal.add();
    expect(org.shownMessages).toEqual(Array(2).fill('Debe seleccionar un SKU'));
    expect(modal.close).not.toHaveBeenCalled();
    expect(modal.displayedValues).toEqual(['', 4]);
  });

  it.each([
    ['succeeds', {}],
    ['fails', failures['refused by status']],
  ])(
    'if the user types two product codes in turn, selects the second product, even if the search for the first one %s later',
    async (_, answer) => {
      const modal = await open({ type: 1 });
      await org.answer(can.Lum_fld_producto__c, { ...answer, delay: 200 });
      const search = vi.spyOn(TestBed.inject(HttpService), 'get');
      modal.type(codeOf(can));
      modal.type(codeOf(barrel));
      await modal.waitUntilStable();
      expect(search).toHaveBeenCalledTimes(2);
      await Promise.allSettled(search.mock.results.map(({ value }) => value as Promise<unknown>));
      await modal.add();
      expect(modal.close.mock.lastCall![0]!.producto.Id).toBe(barrel.Lum_fld_producto__c);
      expect(org.shownMessages).toEqual([]);
    },
  );

  it('allows a product only once in the list of expected volumes, but once for each distributor in a commercial policy', async () => {
    const modal = await open();
    const [idProducto, [first, second]] = [barrel.Lum_fld_producto__c, distributors];
    const line = Object.assign(new PoliticaComercialSF(), {
      idProducto,
      idDistribuidor: first.value,
    });
    await modal.changeInputs({ politicas: [line], listadoSku: [{ idProducto }] });
    await modal.chooseProduct(barrel);
    await modal.choose('Distribuidor', first.value);
    await modal.add();
    await modal.changeInputs({ type: 1 });
    await modal.add();
    expect(org.shownMessages).toEqual(Array(2).fill('El SKU seleccionado ya existe.'));
    expect(modal.close).not.toHaveBeenCalled();

    await modal.changeInputs({ type: 0 });
    await modal.choose('Distribuidor', second.value);
    await modal.add();
    expect(modal.close.mock.lastCall![0]!.distribuidor).toBe(second.value);
  });

  it.each([
    ['', undefined],
    ['12,7', 12],
    ['-', null],
  ])(
    'allows a product only once in an expense, and reads the typed volume "%s" as %s',
    async (text, volumen) => {
      const modal = await open({ type: 2 });
      await modal.changeInputs({ listadoSku: [{ idProducto: barrel.Lum_fld_producto__c }] });
      modal.typeVolume(text);
      await modal.chooseProduct(barrel);
      await modal.add();
      expect(org.shownMessages).toEqual(['El SKU seleccionado ya existe.']);
      await modal.chooseProduct(can);
      await modal.add();
      expect(modal.close.mock.lastCall![0]).toMatchObject({
        producto: { Id: can.Lum_fld_producto__c },
        volumen,
      });
    },
  );

  it('downloads the discount matrix for an expense only if the tablet does not have it yet', async () => {
    const countDownloads = async () => {
      await org.client.clearRequests();
      const modal = render(AddSkuModalComponent, { type: 2 });
      await modal.whenStable();
      const packs = componentsIn(modal, SelectInputComponent)[0].values();
      return [(await org.client.requests()).length, packs.length];
    };
    expect(await countDownloads()).toEqual([1, 4]);
    expect(await countDownloads()).toEqual([0, 4]);
  });

  it("does not search for the code of a product that none of the account's distributors sells", async () => {
    const modal = await open({ distribuidorSelect: [{ value: 'other', label: 'Otro' }] });
    modal.type(codeOf(barrel));
    await modal.waitUntilStable();
    expect([modal.displayedValues, await searchRequests()]).toEqual([['', 'Otro', 4], []]);
  });

  it.each([
    ...Object.entries(failures).map(([name, failure]) => [name, failure] as const),
    ['without a connection', undefined] as const,
  ])(
    'lets the user select a product from the discount matrix if the search by code fails: %s',
    async (_, failure) => {
      const modal = await open({ type: 1 });
      if (failure) await org.answer('Product2', failure);
      else TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
      modal.type(codeOf(can));
      await modal.waitUntilStable();
      await org.waitForMessages(
        failure
          ? failedRequestMessage('buscar el material')
          : expect.stringContaining('No tiene conexión online'),
      );
      expect(modal.code.value).toBe(codeOf(can));
      await modal.chooseProduct(barrel);
      await modal.add();
      expect(modal.close).toHaveBeenCalledOnce();
    },
  );
});
