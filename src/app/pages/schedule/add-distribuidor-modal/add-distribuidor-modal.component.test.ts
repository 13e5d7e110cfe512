import type { ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { button, componentsIn, render, tap } from '../../../../testing/screen';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { failedRequest } from '../../../services/utils/messages';
import { AddDistribuidorModalComponent } from './add-distribuidor-modal.component';

describe('Dialog to select the distributor that the user accompanies', () => {
  const org = useOrg();

  async function open() {
    const form = render(AddDistribuidorModalComponent);
    await answered(form);
    return form;
  }
  async function answered(form: ComponentFixture<AddDistribuidorModalComponent>): Promise<void> {
    const { componentInstance: picker } = form;
    await vi.waitFor(() => expect(picker['distribuidorList'] || picker['isFailed']).toBeTruthy());
    form.detectChanges();
  }
  const selectIn = (form: ComponentFixture<unknown>) =>
    componentsIn(form, SelectInputComponent<string>).at(0);

  it('offers the distributors from the org, and closes with the last selected one', async () => {
    const form = await open();
    const close = vi.spyOn(form.componentInstance, 'close').mockResolvedValue();
    const select = selectIn(form)!;
    const [first, second] = select.values();
    expect([first.label, second.label]).toEqual(['Distribuciones Norte', 'Bebidas Henares']);
    tap(form, 'Aceptar');
    expect(org.shownMessages).toEqual(['Debe seleccionar un distribuidor']);
    for (const { value } of [first, second]) select.data.set(value);
    tap(form, 'Aceptar');
    expect(close).toHaveBeenCalledExactlyOnceWith(second.value);
  });

  const answer = (content: object) => ({
    body: JSON.stringify(JSON.stringify(JSON.stringify(content))),
  });
  const failed = `Error: ${failedRequest('obtener los distribuidores')}`;
  it.each<[told: string, rule: object]>([
    [
      'Error: 204: Ninguno',
      answer({ respuesta: { codigoRespuesta: 204, mensajeRespuesta: 'Ninguno' } }),
    ],
    [failed, answer({})],
    ['', answer({ respuesta: { codigoRespuesta: 200 }, distribuidor: [] })],
    ...Object.values(failures).map((rule): [string, object] => [failed, rule]),
  ])(
    'offers no distributors and shows "%s", with a button to try again after a failure',
    async (told, rule) => {
      await org.answer('getDistribuidorRecurrencia', rule);
      const form = await open();
      expect(selectIn(form)).toBeUndefined();
      expect(org.shownMessages).toEqual(told ? [told] : []);

      // After a failed download, the user can try again.
      await org.client.steer({ answers: [] });
      const again = button(form, 'Volver a intentarlo');
      expect(!!again).toBe(told === failed);
      again?.click();
      await answered(form);
      expect(!!selectIn(form)).toBe(told === failed);
    },
  );
});
