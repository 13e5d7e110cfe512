import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { GastoExcepcional } from '../../models/expense';
import { NotificationsService } from '../notifications.service';
import { GastoExcepcionalDataService } from './gasto-excepcional-data.service';

describe('the exceptional expenses', () => {
  const org = useOrg();
  let service: GastoExcepcionalDataService;
  let outlet: string;

  beforeEach(async () => {
    service = TestBed.inject(GastoExcepcionalDataService);
    const [expense] = await org.client.records('Lum_obj_gastosExcepcionales__c');
    outlet = expense['Lum_fld_pdv__c'] as string;
  });

  const states = async () =>
    (await service.getListadoGastos(outlet, 'KX_rt_pdv')).map(({ estado }) => estado);

  it('are those of one account', async () => {
    expect(await states()).toEqual(['6', '3', '1', '1', '1']);
    expect(org.loading).toEqual(['Descargando listado de gastos...']);
  });

  it('are none when the org refuses', async () => {
    expect(await service.getListadoGastos('001X', '')).toEqual([]);
    expect(org.told).toEqual(['Error en servicio: No hay datos de la cuenta']);
  });

  describe('a new one', () => {
    let expense: GastoExcepcional;
    beforeEach(async () => {
      const [{ idDistribuidor }] = (await service.getDistribuidores())!;
      expense = Object.assign(new GastoExcepcional(), {
        importe: '150.5',
        detalle: 'Terraza',
        concepto: '3',
        idDistribuidor,
        tipoGasto: '1',
        estado: '6',
      });
    });

    it('is in the list that is read once the user has accepted', async () => {
      let accept!: (accepted: true) => void;
      const shown = vi
        .spyOn(TestBed.inject(NotificationsService), 'showAlertAceptar')
        .mockReturnValue(new Promise((resolve) => (accept = resolve)));
      const created = service.crearGastoExcepcional(outlet, 'KX_rt_pdv', expense);
      await vi.waitFor(() =>
        expect(shown).toHaveBeenCalledWith(
          'Creación realizada',
          'El gasto se ha grabado correctamente.',
        ),
      );
      expect(org.loading).toEqual(['Guardando...']);
      accept(true);
      expect((await created)!.at(-1)).toMatchObject({ ...expense, importe: 150.5 });
    });

    it('leaves the caller its list when the org refuses', async () => {
      expense.importe = '0';
      expect(await service.crearGastoExcepcional(outlet, 'KX_rt_pdv', expense)).toBeUndefined();
      expect(org.told).toEqual(['Error en servicio: Importe no permitido']);
      expect(await states()).toHaveLength(5);
    });
  });

  it('have no distributors when the request fails', async () => {
    await org.answer('getDistribuidores', failures['cut off']);
    expect(await service.getDistribuidores()).toBeUndefined();
    expect(org.told).toEqual([
      'Error: Error en la peticion para recuperar los distribuidores, por favor compruebe su conexión o vuelva a intentarlo más tarde.',
    ]);
  });
});
