import { TestBed } from '@angular/core/testing';
import { setInputs, typeInto } from '../../../../testing/screen';
import { InputModalComponent } from './input-modal.component';

const maxMessage = (units: number) => `No puede superar las unidades propuestas: ${units}.`;
const negativeMessage = 'El número no puede ser negativo.';

it.each<[object, string[], unknown, string]>([
  [{ clave: true, udOrg: 5 }, ['6'], undefined, maxMessage(5)],
  [{ clave: true, udOrg: 5 }, ['6', '5'], '5', ''],
  [{ clave: true, udOrg: 5 }, ['5,7'], undefined, maxMessage(5)],
  [{ clave: true, udOrg: 5 }, ['0'], '0', ''],
  [{ clave: true, udOrg: 5 }, ['-1'], undefined, negativeMessage],
  [{ clave: true, udOrg: -2 }, ['1'], undefined, maxMessage(-2)],
  [{ clave: true, udOrg: -2 }, ['0'], '0', ''],
  [{ clave: true, udOrg: -2 }, ['-2'], '-2', ''],
  [{}, ['1000'], '1000', ''],
  [{}, ['-1.000'], undefined, negativeMessage],
  [{}, ['-0,5'], undefined, negativeMessage],
  [{}, ['-'], undefined, 'Número incorrecto'],
  [{}, ['-', ''], undefined, 'Número incorrecto'],
  [{}, [], 3, ''],
  [{ type: 'email' }, ['ana'], undefined, 'Email incorrecto'],
  [{ type: undefined }, ['-'], '-', ''],
])(
  'Dialog for a number, with the inputs %o: if the user types %o, it returns %o',
  (inputs, texts, result, error) => {
    const modal = document.createElement('ion-modal');
    modal.dismiss = vi.fn();
    const fixture = TestBed.createComponent(InputModalComponent);
    modal.append(fixture.nativeElement);
    setInputs(fixture, { type: 'number', data: 3, ...inputs });
    fixture.detectChanges();

    for (const text of texts) typeInto(modal, text);
    expect(modal.querySelector('em')?.textContent ?? '').toBe(error);

    const hideKeyboard = () => window.dispatchEvent(new Event('keyboardDidHide'));
    hideKeyboard();
    expect(modal.dismiss).not.toHaveBeenCalled();
    fixture.componentInstance.ionViewDidEnter();
    hideKeyboard();
    expect(modal.dismiss).toHaveBeenCalledExactlyOnceWith(result);
  },
);
