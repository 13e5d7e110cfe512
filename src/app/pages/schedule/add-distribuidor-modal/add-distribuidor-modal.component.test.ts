import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { failures, useOrg } from '../../../../testing/org';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { failedRequest } from '../../../services/utils/messages';
import { AddDistribuidorModalComponent } from './add-distribuidor-modal.component';

describe('the distributors to go out with', () => {
  const org = useOrg();

  async function open() {
    const form = TestBed.createComponent(AddDistribuidorModalComponent);
    form.detectChanges();
    await answered(form);
    return form;
  }
  async function answered(form: ComponentFixture<AddDistribuidorModalComponent>): Promise<void> {
    const { componentInstance: picker } = form;
    await vi.waitFor(() => expect(picker['distribuidorList'] || picker['isFailed']).toBeTruthy());
    form.detectChanges();
  }
  const selectIn = ({ debugElement }: Awaited<ReturnType<typeof open>>) =>
    debugElement.query(By.directive(SelectInputComponent))?.componentInstance as
      SelectInputComponent<string> | undefined;

  it('are the org’s, and the one chosen last goes back', async () => {
    const form = await open();
    const close = vi.spyOn(form.componentInstance, 'close').mockResolvedValue();
    const select = selectIn(form)!;
    const [first, second] = select.values();
    expect([first.label, second.label]).toEqual(['Distribuciones Norte', 'Bebidas Henares']);
    const accept = () => form.debugElement.query(By.css('ion-button')).nativeElement.click();
    accept();
    expect(org.told).toEqual(['Debe seleccionar un distribuidor']);
    for (const { value } of [first, second]) select.data.set(value);
    accept();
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
  ])('are none, and the user reads "%s"', async (told, rule) => {
    await org.answer('getDistribuidorRecurrencia', rule);
    const form = await open();
    expect(selectIn(form)).toBeUndefined();
    expect(org.told).toEqual(told ? [told] : []);

    // Those that could not be read may be there the next time.
    await org.client.steer({ answers: [] });
    const again = form.debugElement.query(By.css('app-retry ion-button'));
    expect(!!again).toBe(told === failed);
    again?.nativeElement.click();
    await answered(form);
    expect(!!selectIn(form)).toBe(told === failed);
  });
});
