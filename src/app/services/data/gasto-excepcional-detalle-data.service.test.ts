import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import type { GastoExcepcionalService } from '../../models/expense';
import { GastoExcepcionalDetalleDataService } from './gasto-excepcional-detalle-data.service';

describe('the distribution of an expense', () => {
  const org = useOrg();
  let service: GastoExcepcionalDetalleDataService;
  let id: string;
  let lines: GastoExcepcionalService[];

  const expense = async () => (await org.client.records('Lum_obj_gastosExcepcionales__c'))[0];
  const shares = (list?: GastoExcepcionalService[]) =>
    list?.map(({ repartoModif }) => repartoModif);

  beforeEach(async () => {
    service = TestBed.inject(GastoExcepcionalDetalleDataService);
    id = (await expense())['Id'] as string;
    lines = await service.getGastoExcepcionalDetalle(id);
    org.loading.length = 0;
  });

  it('is made by the org in proportion to the volumes', async () => {
    [1, 6, 0].forEach((volume, at) => (lines[at].volumenAc = volume));
    expect(shares(await service.repartoAutomatico(id, lines))).toEqual([86, 514]);
    expect(await service.repartoAutomatico(id, [])).toEqual([]);
    expect(org.told).toEqual([]);
  });

  it('is saved, with lines that the user added', async () => {
    const [first] = lines;
    const added = { ...first, id: '', repartoOriginal: undefined, repartoModif: undefined };
    const saved = await service.guardarReparto(id, [{ ...first, repartoModif: 33.33 }, added]);
    expect(saved).toEqual([
      { ...first, repartoOriginal: 33.33, repartoModif: 33.33 },
      { ...first, id: expect.any(String), repartoOriginal: 0, repartoModif: 0 },
    ]);
    expect(org.told).toEqual(['Guardado: El reparto se ha guardado correctamente.']);
  });

  it('is sent: the expense is no longer new', async () => {
    lines[0].repartoModif = 600;
    expect(shares(await service.enviarReparto(id, lines))).toEqual([600, 0, 0]);
    expect((await expense())['Lum_fld_estado__c']).toBe('3');
    expect(org.told).toEqual([]);
    expect(org.loading).toEqual(['Enviando reparto...', 'Descargando listado de gastos...']);
  });

  it.each([
    ['guardarReparto', 'guardar el reparto de gastos'],
    ['enviarReparto', 'enviar los gastos'],
  ] as const)('stays as it was when the org gives %s no answer', async (operation, task) => {
    await org.answer('postGuardarGastos', failures['cut off']);
    expect(await service[operation](id, lines)).toBeUndefined();
    expect(org.told).toEqual([
      `Error: Error en la peticion para ${task}, por favor compruebe su conexión o vuelva a intentarlo más tarde.`,
    ]);
    expect((await expense())['Lum_fld_estado__c']).toBe('6');
  });

  it('can still be edited when the expense’s state is refused', async () => {
    await org.answer('PATCH', failures['refused by status']);
    expect(await service.enviarReparto(id, lines)).toBeUndefined();
    expect(org.told).toEqual(['Algo ha salido mal durante la modificación del estado del gasto']);
  });

  it('goes to the screen unticked, and to the org without the tick', () => {
    const [line] = lines;
    const row = service.obtenerGastoVelmo({ ...line, seleccionado: true } as typeof line);
    expect(row).toEqual({ ...line, seleccionado: false });
    expect(service.obtenerGastoServicio(row)).toEqual(line);
    expect(service.obtenerGastoServicio(row)).not.toHaveProperty('seleccionado');
  });
});
