import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../../testing/org';
import { unsavedInput } from '../../../../../../testing/pending';
import { componentsIn, render, tap, texts, typeInto } from '../../../../../../testing/screen';
import { SelectInputComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import { PicklistsService } from '../../../../../services/org/picklists.service';
import { AddGastoModalComponent } from './add-gasto-modal.component';

const object = 'Lum_obj_gastosExcepcionales__c';
const missingFieldsMessage =
  'Campos obligatorios: Debe seleccionar todos los campos. Por rellenar: ';

describe('New expense dialog', () => {
  const org = useOrg();
  const close = vi.fn();
  let form: ComponentFixture<AddGastoModalComponent>;
  let accountId: string;

  beforeEach(async () => {
    await TestBed.inject(PicklistsService).download(object);
    accountId = (await org.client.records(object))[0]['Lum_fld_pdv__c'] as string;
  });

  async function open(): Promise<void> {
    close.mockReset();
    form = render(AddGastoModalComponent, { accountId, tipoCuenta: 'KX_rt_pdv' }, { close });
    await form.whenStable();
  }
  const select = (title: string) =>
    componentsIn(form, SelectInputComponent<string>).find((input) => input.title() === title)!;
  async function choose(title: string, label: string): Promise<void> {
    const { value } = select(title)
      .values()
      .find((option) => option.label === label)!;
    select(title).data.set(value);
    await form.whenStable();
  }
  const element = () => form.nativeElement as HTMLElement;
  function enter(detail: string, amount: string): void {
    typeInto(form, detail, 'Detalle');
    typeInto(form, amount, 'Importe');
  }
  const markedFields = () => texts(element(), '[data-refusal] label');
  /** Taps the save button, after the previous tap has been handled. */
  async function add(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve));
    tap(form, 'Añadir Liquidación');
  }

  it('clears the expense concept if the user selects an expense type without this concept, and saves the decimals of the amount', async () => {
    await open();
    await choose('Distribuidor', 'Distribuciones Norte');
    await choose('Tipo', 'Aportación');
    await choose('Concepto', 'Mobiliario');
    enter('Verbena', '150,5');
    await choose('Tipo', 'Evento');
    expect(select('Concepto').data()).toBe('');
    await add();
    await org.waitForMessages(`${missingFieldsMessage}Concepto`);
    expect(markedFields()).toEqual(['Concepto']);
    await choose('Concepto', 'Cartelería');
    await choose('Tipo', 'Visibilidad');
    expect(select('Concepto').data()).toBe('8');
    enter('Verbena', ',');
    await add();
    await org.waitForMessages(`${missingFieldsMessage}Concepto`, `${missingFieldsMessage}Importe`);
    expect(markedFields()).toEqual(['Importe']);
    expect(close).not.toHaveBeenCalled();

    enter('Verbena', '150,5');
    await add();
    await vi.waitFor(() => expect(close).toHaveBeenCalledExactlyOnceWith(true));
    const createdExpenses = (await org.client.records(object)).slice(75);
    expect(createdExpenses).toMatchObject([
      {
        Lum_fld_pdv__c: accountId,
        Lum_fld_importe__c: 150.5,
        Lum_fld_detalle__c: 'Verbena',
        Lum_fld_concepto__c: '8',
        Lum_fld_tipoGasto__c: '2',
        Lum_fld_estado__c: '6',
      },
    ]);
  });

  it('closes if the org rejects the expense, and shows the rejected input when the dialog is opened again', async () => {
    await open();
    await choose('Distribuidor', 'Distribuciones Norte');
    await choose('Tipo', 'Otros');
    await choose('Concepto', 'Gasto autorizado');
    enter('Verbena', '0');
    await add();
    await org.waitForMessages('Error en servicio: Importe no permitido');
    await vi.waitFor(() => expect(close).toHaveBeenCalledExactlyOnceWith(undefined));
    await open();
    expect(
      [...element().querySelectorAll('.field > :is(button, input)')].map(displayedText),
    ).toEqual(['Distribuciones Norte', 'Otros', 'Gasto autorizado', 'Verbena', '0']);
    expect(!!unsavedInput().length).toBe(true);

    // Closing the dialog without saving discards the input.
    tap(form, 'Cerrar');
    await vi.waitFor(() => expect(close).toHaveBeenCalled());
    expect(!!unsavedInput().length).toBe(false);
  });

  it('stays open if there are no distributors, and says so in place of the drop-down list', async () => {
    const body = { wpCod: { codigoRespuesta: '200' }, distribuidores: [] };
    await org.answer('getDistribuidores', { status: 200, body });
    await open();
    expect(element().textContent).toContain('No hay distribuidores.');
    await add();
    await org.waitForMessages(`${missingFieldsMessage}Distribuidor, Tipo, Detalle, Importe`);
    expect(close).not.toHaveBeenCalled();
  });

  it('offers to retry a failed download of the distributors', async () => {
    await org.answer('getDistribuidores', failures['cut off']);
    await open();
    await org.client.steer({ answers: [] });
    tap(form, 'Volver a intentarlo');
    await vi.waitFor(() => expect(select('Distribuidor').values()).not.toEqual([]));
    expect(element().querySelector('app-retry')).toBeNull();
  });
});

const displayedText = (field: Element) =>
  field instanceof HTMLInputElement ? field.value : field.textContent.trim();
