import { TestBed, type ComponentFixture } from '@angular/core/testing';
import es from '../../../../../assets/i18n/es.json';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { pending } from '../../../../../testing/pending';
import {
  componentsIn,
  field,
  fill,
  render,
  tap,
  texts,
  typeInto,
} from '../../../../../testing/screen';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import { Account } from '../../../../models/account';
import type { DataModalProvider } from '../../../../models/modal-field';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { AccountTradeConditionsDetailsPage } from './account-trade-conditions-details.page';

const object = 'Condiciones_comerciales__c';
const period = { Fecha_inicio__c: '2026-05-01', Fecha_fin__c: '2026-05-31' };
const storedCondition = {
  Id: 'a44',
  Name: 'Barril',
  Cuenta__c: 'sol',
  Tipo__c: 'Propia',
  Estado_envio__c: '3',
  Tipo_de_Envase__c: 'Barril',
  Marca__c: 'Lumbre',
  Descuento_total_euro_litro__c: 0.35,
  Rappel_euro_litro__c: 0,
  ...period,
};

describe('Trade condition form', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService],
    }),
  );
  const org = useOrg();
  let details: AccountDetailsService;
  let store: TradeConditionDataService;
  let page: ComponentFixture<AccountTradeConditionsDetailsPage>;
  let screen: HTMLElement;

  beforeEach(async () => {
    await org.client.steer({ records: { [object]: [storedCondition] } });
    store = TestBed.inject(TradeConditionDataService);
    store.set([storedCondition]);
    details = TestBed.inject(AccountDetailsService);
    Element.prototype.scrollIntoView = vi.fn();
  });

  function open(condition = store.find('a44')!): void {
    details.tradeCondition = condition;
    details.tradeEditMode = !!store.find(condition.Id);
    details.optVolume.set(VolumePage.TradeConditionDetails);
    show();
  }
  function show(): void {
    page = render(AccountTradeConditionsDetailsPage, {
      account: new Account({ Id: 'sol', Name: 'Bar Sol' }),
    });
    screen = page.nativeElement as HTMLElement;
  }
  const openNew = (fields = {}) =>
    open(
      Object.assign(store.create(), {
        Cuenta__c: 'sol',
        Tipo__c: 'Propia',
        Estado_envio__c: '3',
        ...fields,
      }),
    );
  const sentRequests = async () => (await org.writes()).map(({ method, body }) => [method, body]);
  const waitUntilClosed = () =>
    vi.waitFor(() => expect(details.optVolume()).toBe(VolumePage.TradeConditions));
  /** Makes the email dialog return an address, or undefined as if the user had cancelled the dialog. */
  function answerDialog(address?: string): void {
    TestBed.inject(NotificationsService).openModal = vi.fn((_, inputs: object) => {
      const { fields } = inputs as { fields: DataModalProvider[] };
      return Promise.resolve(address === undefined ? undefined : [{ ...fields[0], data: address }]);
    }) as never;
  }

  it('shows the stored pack and brand if the org no longer offers the pack', async () => {
    await TestBed.inject(PicklistsService).download(object);
    open(Object.assign(store.find('a44')!, { Tipo_de_Envase__c: 'Botijo' }));
    expect(texts(screen, 'app-product-selects .select')).toEqual(['Botijo', 'Lumbre', '']);
  });

  it('updates the condition on the tablet only after the org has accepted the changes', async () => {
    open();
    expect(field(screen, 'Rappel (€/L)')!.value).toBe('');
    typeInto(screen, '0,5', 'Descuento total (€/L)');
    typeInto(screen, '2,75', 'Bonificación (Unidades)');
    await org.answer('PATCH', failures['refused by status']);
    tap(screen, 'Guardar');
    await org.waitForMessages(expect.stringContaining('guardar la condición comercial'));
    expect(store.find('a44')).toMatchObject({ Descuento_total_euro_litro__c: 0.35 });
    expect(field(screen, 'Descuento total (€/L)')!.value).toBe('0,5');

    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    tap(screen, 'Guardar');
    await waitUntilClosed();
    const changes = { Descuento_total_euro_litro__c: 0.5, Bonificacion_unitario__c: 2 };
    expect(await sentRequests()).toEqual([['PATCH', changes]]);
    expect(store.find('a44')).toMatchObject(changes);
  });

  it.each(Object.entries(failures))(
    'keeps the input for a new condition after a failed save (%s), and creates the condition only once',
    async (_, failure) => {
      openNew({ ...period, Marca__c: 'Vedra Sin' });
      typeInto(screen, 'Terraza', 'Nombre Condicion Comercial');
      await org.answer('sobjects', failure);
      tap(screen, 'Guardar');
      await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
      expect(store.list()).toHaveLength(1);

      // The new condition is still in the form after the user has looked at another page.
      page.destroy();
      openNew();
      expect(field(screen, 'Nombre Condicion Comercial')!.value).toBe('Terraza');
      await org.client.steer({ answers: [] });
      tap(screen, 'Guardar', 2);
      await waitUntilClosed();
      const records = await org.client.records(object);
      expect(records.map(({ Name }) => Name)).toEqual(['Barril', 'Terraza']);
      expect(store.getTradeConditionsByAccountId('sol').map(({ Id }) => Id)).toEqual(
        records.map(({ Id }) => Id),
      );
      openNew();
      expect(field(screen, 'Nombre Condicion Comercial')!.value).toBe('');
    },
  );

  it('does not create a condition twice if the response is lost, even if the conditions were downloaded again before the retry', async () => {
    openNew({ ...period, Marca__c: 'Vedra Sin' });
    await org.loseNextCreation();
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    store.set(await org.client.records(object));
    tap(screen, 'Guardar');
    await waitUntilClosed();
    expect(await org.client.records(object)).toHaveLength(2);
  });

  it('marks a condition as sent only after the user has confirmed the email dialog and the org has accepted the change', async () => {
    open();
    answerDialog();
    tap(screen, 'Guardar y Enviar');
    await page.whenStable();
    expect(await sentRequests()).toEqual([]);

    answerDialog('ana@bar.example');
    await org.answer('PATCH', failures['refused by status']);
    tap(screen, 'Guardar y Enviar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    expect(store.find('a44')).toMatchObject({ Estado_envio__c: '3', Cc__c: '' });

    await org.client.steer({ answers: [] });
    tap(screen, 'Guardar y Enviar');
    await waitUntilClosed();
    const [rejected, accepted] = await sentRequests();
    expect(accepted).toEqual(rejected);
    expect(accepted).toEqual([
      'PATCH',
      {
        Estado_envio__c: '1',
        Cc__c: 'ana@bar.example',
        Velmo_fld_id_de_envio__c: expect.stringMatching(/^\d{12}$/),
        Velmo_fld_cantidad_de_envio__c: 1,
      },
    ]);
  });

  it('creates a new condition before emailing it. If emailing fails, "Guardar" only saves later changes and does not email them', async () => {
    openNew({ ...period, Marca__c: 'Vedra Sin' });
    answerDialog('');
    await org.answer('PATCH', failures['cut off']);
    tap(screen, 'Guardar y Enviar');
    await org.waitForMessages(expect.stringContaining('enviar la condición comercial'));
    const created = store.list().at(-1)!;
    // The user looks at another page of the account, and returns to the form.
    page.destroy();
    show();
    typeInto(screen, 'Seis y una', 'Promoción');
    expect(created.Promocion__c).toBe('');

    await org.client.steer({ answers: [] });
    await org.client.clearRequests();
    tap(screen, 'Guardar');
    await waitUntilClosed();
    expect(await sentRequests()).toEqual([['PATCH', { Promocion__c: 'Seis y una' }]]);
    expect(created).toMatchObject({ Estado_envio__c: '3', Promocion__c: 'Seis y una' });
  });

  it('deletes a text in the org even if Velmo does not know that the text was saved, because the response was lost', async () => {
    open();
    typeInto(screen, 'Seis y una', 'Promoción');
    await org.client.steer({
      answers: [
        { match: 'PATCH', ...lostResponse, times: 1 },
        { match: 'GET', drop: true, times: 1 },
      ],
    });
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    typeInto(screen, '', 'Promoción');
    tap(screen, 'Guardar');
    await waitUntilClosed();
    expect((await org.client.records(object))[0]['Promocion__c']).toBeFalsy();
  });

  it.each([
    ['without an end date', { ...period, Fecha_fin__c: '' }, 'errorMandatoryFields'],
    [
      'whose period overlaps with a condition for the same product',
      { ...period, Tipo_de_Envase__c: 'Barril', Marca__c: 'Lumbre' },
      'errorValidity',
    ],
  ] as const)('does not save a condition %s', async (_, fields, message) => {
    openNew(fields);
    tap(screen, 'Guardar');
    await org.waitForMessages(es.accountTradeConditions.errors[message]);
    expect(await sentRequests()).toEqual([]);
    expect(details.optVolume()).toBe(VolumePage.TradeConditionDetails);
    // The form scrolls to the dates, which are at its end.
    await vi.waitFor(() => expect(Element.prototype.scrollIntoView).toHaveBeenCalledOnce());
    const missing = texts(screen, '[data-refusal] label');
    expect(missing).toEqual(message === 'errorMandatoryFields' ? ['Fecha de fin'] : []);
  });

  it('allows no end date before the start date, and clears an end date that is before a newly selected start date', () => {
    open();
    const [start, end] = componentsIn(page, DateInputComponent<string | null>);
    start.data.set('2026-06-01');
    page.detectChanges();
    expect([end.min(), end.data()]).toEqual(['2026-06-01', '']);
  });

  it('keeps unsaved texts until the user goes back to the list of conditions', async () => {
    open();
    expect(pending()).toEqual([]);
    expect(screen.textContent).not.toContain('Sin guardar');
    typeInto(screen, 'Seis y una', 'Promoción');
    await org.answer('PATCH', failures['refused by status']);
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    expect(pending()).toEqual(['Condición Comercial: Barril']);
    page.destroy();
    open();
    expect(field(screen, 'Promoción')!.value).toBe('Seis y una');
    expect(screen.textContent).toContain('Sin guardar');
    tap(screen, 'Volver a Condiciones Comerciales');
    expect(details.optVolume()).toBe(VolumePage.TradeConditions);
    expect(pending()).toEqual([]);
    expect(store.find('a44')!.Promocion__c).toBe('');
    open();
    expect(field(screen, 'Promoción')!.value).toBe('');
  });

  it('shows the current data when a condition without unsaved changes is reopened, and sends nothing with "Guardar"', async () => {
    open();
    page.destroy();
    store.set([{ ...storedCondition, Promocion__c: 'Seis y una' }]);
    open();
    expect(field(screen, 'Promoción')!.value).toBe('Seis y una');
    tap(screen, 'Guardar');
    await waitUntilClosed();
    expect(await sentRequests()).toEqual([]);
  });

  it("shows a colleague's text as soon as the org responds, except in fields that the user has changed", async () => {
    const captions = ['Promoción', 'Condición Rappel', 'Rappel (€/L)'];
    const values = () => captions.map((caption) => field(screen, caption)!.value);
    const changes = { Promocion__c: 'Seis y una', Condicion_Rappel__c: 'Mil litros' };
    await org.client.steer({ changes: { [object]: changes } });
    await org.answer('query', { hold: true });
    open();
    typeInto(screen, 'Dos por uno', 'Promoción');
    expect(values()).toEqual(['Dos por uno', '', '']);
    await org.client.release();
    await vi.waitFor(() => expect(values()).toEqual(['Dos por uno', 'Mil litros', '']));
    typeInto(screen, 'Mil litros al mes', 'Condición Rappel');
    await org.client.clearRequests();
    tap(screen, 'Guardar');
    await waitUntilClosed();
    expect(await sentRequests()).toEqual([
      ['PATCH', { Promocion__c: 'Dos por uno', Condicion_Rappel__c: 'Mil litros al mes' }],
    ]);
  });

  it('has text fields for the brand of a competitor, and no button to email a condition of a competitor', () => {
    openNew({ Tipo__c: 'Competencia' });
    typeInto(screen, 'Ribera', 'Marca');
    expect(details.tradeCondition!.Marca_Texto__c).toBe('');
    expect(screen.textContent).not.toContain('Guardar y Enviar');
  });

  it.each([
    ['Propia', { Tipo_de_Envase__c: 'Latas', Marca__c: 'Vedra', Material_Descripcion__c: '33 cl' }],
    [
      'Competencia',
      {
        Tipo_de_Envase_Texto__c: 'Latas',
        Marca_Texto__c: 'Vedra',
        Material_Descripcion_Texto__c: '33 cl',
      },
    ],
  ])('saves each value in its own field (type of condition: %s)', async (type, product) => {
    openNew({ Tipo__c: type });
    fill(page, {
      'Nombre Condicion Comercial': 'Terraza',
      Envase: 'Latas',
      Marca: 'Vedra',
      Material: '33 cl',
      'Descuento total (€/L)': 1,
      'Amortización (AAEE) €/L': 2,
      'Bonificación (Unidades)': 3,
      'Bonificación (€/L)': 4,
      'Comentario bonificación': 'Una por caja',
      Promoción: 'Seis y una',
      'Rappel (€/L)': 5,
      'Condición Rappel': 'Mil litros',
      'Regalo (Unidades)': 6,
      'Persona de contacto': 'Ana',
      'Razón social': 'Sol S. L.',
      'Rappel facturación mensual': 7,
      'Rappel facturación bimensual': 8,
      'Rappel facturación trimestral': 9,
      'Rappel facturación semestral': 10,
      'Rappel facturación anual': 11,
      Concepto: 'Toldo',
      Unidades: 12,
      'Coste unitario': 13,
      'Total (€)': 14,
      'Fecha de inicio': '2026-06-01',
      'Fecha de fin': '2026-06-30',
    });
    tap(screen, 'Guardar');
    await waitUntilClosed();
    expect((await org.client.records(object)).at(-1)).toMatchObject({
      Name: 'Terraza',
      ...product,
      Descuento_total_euro_litro__c: 1,
      Amortizacion_AAEE_EURO_LITRO__c: 2,
      Bonificacion_unitario__c: 3,
      Bonificacion_euro_litro__c: 4,
      Nota_Bonificacion__c: 'Una por caja',
      Promocion__c: 'Seis y una',
      Rappel_euro_litro__c: 5,
      Condicion_Rappel__c: 'Mil litros',
      Regalo_unidades__c: 6,
      Persona_de_contacto__c: 'Ana',
      Razon_social__c: 'Sol S. L.',
      Velmo_fld_rappelfacturacionmensual__c: 7,
      Velmo_fld_rappelfacturacionbimensual__c: 8,
      Velmo_fld_rappelfacturaciontrimestral__c: 9,
      Velmo_fld_rappelfacturacionsemestral__c: 10,
      Velmo_fld_rappelfacturacionanual__c: 11,
      Concepto__c: 'Toldo',
      Unidades__c: 12,
      Coste_unitario_euros__c: 13,
      Total_euros__c: 14,
      Fecha_inicio__c: '2026-06-01',
      Fecha_fin__c: '2026-06-30',
    });
  });

  it('marks the fields that the org has rejected, and removes each mark when the user changes the field', async () => {
    open();
    const markedFields = () => texts(screen, '[data-refusal] label');
    const fields = ['Fecha_inicio__c', 'Tipo_de_Envase__c', 'Promocion__c', 'Rappel_euro_litro__c'];
    await org.answer('PATCH', { status: 400, body: [{ message: 'No', fields }] });
    typeInto(screen, 'Dos por uno', 'Promoción');
    tap(screen, 'Guardar');
    await vi.waitFor(() =>
      expect(markedFields()).toEqual(['Envase', 'Promoción', 'Rappel (€/L)', 'Fecha de inicio']),
    );
    const { scrollIntoView } = Element.prototype;
    await vi.waitFor(() => expect(scrollIntoView).toHaveBeenCalledOnce());

    componentsIn(page, DateInputComponent)[0]['dateTimeChanged']('2026-05-02');
    page.detectChanges();
    expect(markedFields()).toEqual(['Envase', 'Promoción', 'Rappel (€/L)']);
  });
});
