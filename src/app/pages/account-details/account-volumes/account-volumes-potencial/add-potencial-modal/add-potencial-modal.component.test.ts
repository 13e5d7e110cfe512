import { type ComponentFixture } from '@angular/core/testing';
import { useOrg } from '../../../../../../testing/org';
import { componentsIn, fill, render } from '../../../../../../testing/screen';
import { NumberInputComponent } from '../../../../../components/basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import { VolumenPotencial } from '../../../../../models/potential-volume';
import { AddPotencialModalComponent } from './add-potencial-modal.component';

describe('Potential volume dialog', () => {
  const org = useOrg();
  const save = vi.fn<(draft: VolumenPotencial) => Promise<boolean>>();
  const close = vi.fn();
  let form: ComponentFixture<AddPotencialModalComponent>;

  async function open(potencial: VolumenPotencial, mode: 0 | 1): Promise<void> {
    await org.download();
    save.mockReset().mockResolvedValue(true);
    close.mockReset();
    form = render(AddPotencialModalComponent, { potencial, mode, save }, { close });
  }
  const pickers = () => componentsIn(form, SelectInputComponent<string>);
  const volume = () => componentsIn(form, NumberInputComponent)[0];
  const optionLabels = () => pickers().map((picker) => picker.values().map(({ label }) => label));
  const selectedLabels = () =>
    pickers().map((picker) => picker.values().find(({ value }) => value === picker.data())?.label);
  function enterLitres(litres: number | null): void {
    volume().data.set(litres);
    form.detectChanges();
  }
  const confirm = () => form.nativeElement.querySelector('ion-button').click();

  it('offers only options that fit the previous selections, and clears all fields below a field that the user changes', async () => {
    await open(new VolumenPotencial(), 0);
    expect(optionLabels().slice(1)).toEqual([[], [], [], []]);
    fill(form, {
      Tipo: 'Paralelo',
      Envase: 'Barril',
      Segmento: 'Lager',
      Marca: 'Lumbre',
      Formato: 'Barril 30 L',
    });
    enterLitres(5);
    fill(form, { Formato: 'Barril 50 L' });
    expect(volume().data()).toBe(5);
    expect(optionLabels()).toEqual([
      ['Paralelo', 'Facturado por Distribuidor', 'Competencia'],
      ['Barril', 'Botella Hosteleria', 'Latas', 'Otras Botellas'],
      ['Lager', 'Especiales'],
      ['Korvane Clásica', 'Lumbre', 'Vedra Sin'],
      ['Barril 30 L', 'Barril 50 L'],
    ]);

    fill(form, { Segmento: 'Especiales' });
    expect(selectedLabels()).toEqual(['Paralelo', 'Barril', 'Especiales', undefined, undefined]);
    expect([optionLabels()[4], volume().data()]).toEqual([[], null]);
    enterLitres(5);
    fill(form, { Tipo: 'Facturado por Distribuidor' });
    expect(selectedLabels().slice(1)).toEqual([undefined, undefined, undefined, undefined]);
    expect(volume().data()).toBeNull();
  });

  it('saves the brand and pack format of a competitor, and stays open until the save succeeds', async () => {
    const potencial = new VolumenPotencial({ Id: 'local_1', KX_fld_pdv__c: 'bar' });
    await open(potencial, 0);
    fill(form, {
      Tipo: 'Competencia',
      Envase: 'Botella',
      Segmento: 'Especiales',
      Marca: 'Ribera Especiales',
    });
    expect(optionLabels().slice(1)).toEqual([
      ['Barril', 'Botella'],
      ['Lager', 'Especiales'],
      ['Ribera Especiales', 'Montaraz Especiales'],
      ['Botella 1/3', 'Botella 1/5'],
    ]);
    enterLitres(3);
    confirm();
    fill(form, { Formato: 'Botella 1/5' });
    for (const litres of [null, 0]) {
      enterLitres(litres);
      await vi.waitFor(() => {
        confirm();
        expect(org.shownMessages.at(-1)).toBe(
          litres === null
            ? 'No has rellenado todos los campos. Por rellenar: Volumen Litros/Año'
            : 'El volumen tiene que ser mayor que 0',
        );
      });
    }
    expect(save).not.toHaveBeenCalled();

    enterLitres(12.5);
    save.mockResolvedValueOnce(false);
    await vi.waitFor(() => {
      confirm();
      expect(close).toHaveBeenCalled();
    });
    expect(save).toHaveBeenCalledTimes(2);
    const id = async (object: string, values: object) =>
      (await org.client.records(object)).find((row) =>
        Object.entries(values).every(([name, value]) => row[name] === value),
      )!['Id'];
    const materials = 'KX_obj_jerarquiaMateriales__c';
    expect(save.mock.lastCall![0]).toMatchObject({
      Id: 'local_1',
      KX_fld_pdv__c: 'bar',
      KX_fld_tipo__c: '3',
      KX_fld_volumen__c: 12.5,
      KX_fld_jm__c: await id(materials, { Name: 'Ribera Especiales' }),
      KX_fld_jm2__c: await id(materials, { Name: 'Botella 1/5' }),
      RecordTypeId: await id('RecordType', {
        DeveloperName: 'KX_rt_competencia',
        SobjectType: 'KX_obj_volPotencial__c',
      }),
    });
    expect(potencial.KX_fld_tipo__c).toBe('');
  });

  it('shows the product of an existing volume, and changes only the litres', async () => {
    const rows = await org.client.records('KX_obj_volPotencial__c');
    const stored = new VolumenPotencial(rows.find((row) => row['KX_fld_tipo__c'] === '3'));
    await open(stored, 1);
    expect(selectedLabels()).toEqual([
      'Competencia',
      'Barril',
      'Lager',
      'Ribera Lager',
      'Barril 30 L',
    ]);
    expect(pickers().every((picker) => picker.disabled())).toBe(true);
    expect(volume().data()).toBe(900);
    enterLitres(950);
    confirm();
    await vi.waitFor(() => expect(close).toHaveBeenCalled());
    expect(save).toHaveBeenCalledWith({ ...stored, KX_fld_volumen__c: 950 });
    expect(stored.KX_fld_volumen__c).toBe(900);
  });
});
