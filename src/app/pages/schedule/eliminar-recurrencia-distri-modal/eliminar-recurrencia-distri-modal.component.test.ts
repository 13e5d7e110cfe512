import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import { componentsIn, render, tap, typeInto } from '../../../../testing/screen';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { RecurrenciaVisitaDistribuidor } from '../../../models/distributor-recurrence';
import { RecurrenciaVisitaDistService } from '../../../services/data/recurrencia-visita-dist.service';
import { EliminarRecurrenciaDistriModalComponent } from './eliminar-recurrencia-distri-modal.component';

describe('Dialog to cancel a recurring visit to a distributor', () => {
  const org = useOrg();
  const close = vi.fn();
  let visit: RecurrenciaVisitaDistribuidor;
  let form: ComponentFixture<EliminarRecurrenciaDistriModalComponent>;

  async function open(Velmo_fld_tipodeVisita__c: string): Promise<void> {
    close.mockReset();
    const store = TestBed.inject(RecurrenciaVisitaDistService);
    const [row] = await org.client.records(store.apiName);
    store.set([{ ...row, Velmo_fld_tipodeVisita__c }]);
    [visit] = store.list();
    const recurrenciaDistribuidor = { distribuidor: visit };
    form = render(EliminarRecurrenciaDistriModalComponent, { recurrenciaDistribuidor }, { close });
  }
  function choose(reason: string): void {
    componentsIn(form, SelectInputComponent<string>)[0].data.set(reason);
    form.detectChanges();
  }
  async function press(): Promise<void> {
    tap(form, 'Eliminar');
    await vi.waitFor(() => expect(org.shownMessages.length + close.mock.calls.length).toBe(1));
  }

  it.each([
    ['Velmo_rt_reunionCierreConDistribuidor', 'Distribuidor Lumaro', '', 'Distribuidor Lumaro'],
    ['Velmo_rt_reunionComercialDistribuidor', 'Otros', 'Cierra', 'Cierra'],
    ['Velmo_rt_salidaAcompanamientoDistribuidor', '', '', ''],
  ])(
    'cancels a visit of type %s with the selected reason "%s" and the typed reason "%s"',
    async (kind, reason, text, comment) => {
      await open(kind);
      if (reason) choose(reason);
      if (text) typeInto(form, text);
      await press();
      const changes = {
        Velmo_fld_recurrencia__c: false,
        Velmo_fld_comentarioAnulacion__c: comment,
      };
      expect((await org.client.requests()).map(({ body }) => body)).toEqual([
        { ...changes, Velmo_fld_comentarioAnulacion__c: comment || null },
      ]);
      expect(visit).toMatchObject(changes);
      expect(close).toHaveBeenCalledOnce();
    },
  );

  it('requires a reason, and keeps the visit due if the org rejects the cancellation', async () => {
    await open('Velmo_rt_reunionComercialDistribuidor');
    await press();
    expect(org.shownMessages).toEqual([
      expect.stringContaining('Debe seleccionar una justificación'),
    ]);
    org.shownMessages.length = 0;
    choose('Otros');
    await org.answer('PATCH', failures['refused by status']);
    await press();
    expect(visit.Velmo_fld_recurrencia__c).toBe(true);
    expect(org.shownMessages).toEqual([expect.stringContaining('para eliminar la visita')]);
    expect(close).not.toHaveBeenCalled();

    expect(pending()).toHaveLength(1);
    form.destroy();
    expect(pending()).toEqual([]);
  });
});
