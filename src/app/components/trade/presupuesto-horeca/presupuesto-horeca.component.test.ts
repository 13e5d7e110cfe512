/*
 * Taps the request button of a budget table and checks what follows in the simulated org: the
 * draft requests, the messages shown and the pages opened in the browser. The dialog for the point
 * of sale is not operated, its result is set in advance.
 */
import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { render, tap } from '../../../../testing/screen';
import { SystemBrowser } from '../../../device/system-browser';
import { EntradaHorecaDataService } from '../../../services/trade/entrada-horeca-data.service';
import { PresupuestoHorecaComponent } from './presupuesto-horeca.component';
import { SelectPh1ModalPage } from './select-ph1-modal/select-ph1-modal.page';

describe('Button to request a trade-marketing action', () => {
  const open = vi.fn();
  // The mock is shared by all cases, so its calls must be cleared. The provider has to be replaced
  // before the first `inject`.
  beforeEach(() => {
    open.mockReset();
    TestBed.configureTestingModule({
      providers: [{ provide: SystemBrowser, useValue: { open } }],
    });
  });
  const org = useOrg();

  // An undefined code stands for a dialog closed without a choice. The last two actions are
  // blocked, so they create nothing although a code is available.
  it.each([
    ['Rótulos', 'PH-1002', 1, []],
    ['Rótulos', undefined, 0, []],
    ['Terraza', 'PH-1002', 0, ['Aviso: La campaña de terrazas empieza en primavera.']],
    ['Mobiliario', 'PH-1002', 0, ['Aviso: ']],
  ])(
    'for the action "%s" and a point of sale with the PH1 code %s, creates %i draft requests',
    async (name, ph1, count, messages) => {
      await org.download();
      const trade = TestBed.inject(EntradaHorecaDataService);
      const answer = await trade.consultaPlan({ ...trade.gestor, agrupador: 'marca' });
      org.dialogResults.set(SelectPh1ModalPage, ph1);

      // `presupuestosPorPdv` keeps its default false, because only the tables by brand have
      // request buttons.
      const tiposPresupuestos = answer!.planes!.flatMap(({ tiposAccion }) => tiposAccion);
      const budgets = render(PresupuestoHorecaComponent, { tiposPresupuestos });
      tap(budgets, `Nueva Solicitud ${name}`);
      await budgets.whenStable();
      await vi.waitFor(() =>
        expect([open.mock.calls.length, org.shownMessages]).toEqual([count, messages]),
      );
      const drafts = (await org.client.records('Tapforge_solicitud')).filter(
        ({ subEstado }) => subEstado === 'Borrador',
      );
      // With a count of 0, this expects an empty array, so no draft may exist at all.
      expect(drafts).toEqual(Array(count).fill(expect.objectContaining({ ph1, accionTipo: name })));
    },
  );
});
