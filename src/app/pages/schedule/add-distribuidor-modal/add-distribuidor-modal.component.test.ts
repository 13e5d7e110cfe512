import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { button, componentsIn, render, tap } from '../../../../testing/screen';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { AccountDataService } from '../../../services/data/account-data.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import { AddDistribuidorModalComponent } from './add-distribuidor-modal.component';

describe('Dialog to select the distributor that the user accompanies', () => {
  const org = useOrg();

  async function open() {
    const form = render(AddDistribuidorModalComponent);
    await waitForResponse(form);
    return form;
  }
  async function waitForResponse(
    form: ComponentFixture<AddDistribuidorModalComponent>,
  ): Promise<void> {
    const { componentInstance: component } = form;
    await vi.waitFor(() =>
      expect(component['distribuidorList'] || component['hasFailed']).toBeTruthy(),
    );
    form.detectChanges();
  }
  const responseWith = (content: object) => ({
    body: JSON.stringify(JSON.stringify(JSON.stringify(content))),
  });
  const selectIn = (form: ComponentFixture<unknown>) =>
    componentsIn(form, SelectInputComponent<string>).at(0);

  it('lists the distributors from the org, and returns the one that the user has selected last', async () => {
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

  it("returns the ID of the distributor's account, even if the org lists the distributor with a short ID", async () => {
    const Id = '001000000000009AAA';
    TestBed.inject(AccountDataService).set([{ Id }]);
    const distribuidor = [{ id: Id.slice(0, 15), nombre: 'Bebidas Luna' }];
    const respuesta = { codigoRespuesta: '200' };
    await org.answer('getDistribuidorRecurrencia', responseWith({ respuesta, distribuidor }));
    const form = await open();
    const close = vi.spyOn(form.componentInstance, 'close').mockResolvedValue();
    selectIn(form)!.data.set(distribuidor[0].id);
    tap(form, 'Aceptar');
    expect(close).toHaveBeenCalledExactlyOnceWith(Id);
  });

  const errorMessage = `Error: ${failedRequestMessage('obtener los distribuidores')}`;
  it.each<[told: string, rule: object]>([
    [
      'Error: 204: Ninguno',
      responseWith({ respuesta: { codigoRespuesta: 204, mensajeRespuesta: 'Ninguno' } }),
    ],
    [errorMessage, responseWith({})],
    ['', responseWith({ respuesta: { codigoRespuesta: 200 }, distribuidor: [] })],
    ['', responseWith({ respuesta: { codigoRespuesta: 200 }, distribuidor: null })],
    ...Object.values(failures).map((rule): [string, object] => [errorMessage, rule]),
  ])(
    'shows the message "%s" instead of a list, and a button to try again only if the download has failed',
    async (message, rule) => {
      await org.answer('getDistribuidorRecurrencia', rule);
      const form = await open();
      expect(selectIn(form)).toBeUndefined();
      expect(org.shownMessages).toEqual(message ? [message] : []);

      await org.client.steer({ answers: [] });
      const retryButton = button(form, 'Volver a intentarlo');
      expect(!!retryButton).toBe(message === errorMessage);
      retryButton?.click();
      await waitForResponse(form);
      expect(!!selectIn(form)).toBe(message === errorMessage);
    },
  );
});
