import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import es from '../../../../../assets/i18n/es.json';
import { failures, lostAnswer, useOrg } from '../../../../../testing/org';
import { pending } from '../../../../../testing/pending';
import {
  componentsIn,
  field,
  render,
  tap,
  texts,
  typeInto,
  useSpanish,
} from '../../../../../testing/screen';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import { Account } from '../../../../models/account';
import type { DataModalProvider } from '../../../../models/modal-field';
import { TradeConditionDataService } from '../../../../services/data/trade-condition-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { AccountTradeConditionsDetailsPage } from './account-trade-conditions-details.page';

const object = 'Condiciones_comerciales__c';
const period = { Fecha_inicio__c: '2026-05-01', Fecha_fin__c: '2026-05-31' };
const held = {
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

describe('the form of a trade condition', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService, provideTranslateService()],
    }),
  );
  const org = useOrg();
  let details: AccountDetailsService;
  let store: TradeConditionDataService;
  let page: ComponentFixture<AccountTradeConditionsDetailsPage>;
  let screen: HTMLElement;

  beforeEach(async () => {
    useSpanish();
    await org.client.steer({ records: { [object]: [held] } });
    store = TestBed.inject(TradeConditionDataService);
    store.set([held]);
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
  const sent = async () => (await org.writes()).map(({ method, body }) => [method, body]);
  const isLeft = () =>
    vi.waitFor(() => expect(details.optVolume()).toBe(VolumePage.TradeConditions));
  /** The dialog closes with this address, or with nothing. */
  function answerDialog(address?: string): void {
    TestBed.inject(NotificationsService).openModal = vi.fn((_, inputs: object) => {
      const { fields } = inputs as { fields: DataModalProvider[] };
      return Promise.resolve(address === undefined ? undefined : [{ ...fields[0], data: address }]);
    }) as never;
  }

  it('changes the stored condition once the org has taken what was changed', async () => {
    open();
    expect(field(screen, 'Rappel (€/L)')!.value).toBe('');
    typeInto(screen, '0,5', 'Descuento total (€/L)');
    typeInto(screen, '2,75', 'Bonificación (Unidades)');
    await org.answer('PATCH', failures['refused by status']);
    tap(screen, 'Guardar');
    await org.tells(expect.stringContaining('guardar la condición comercial'));
    expect(store.find('a44')).toMatchObject({ Descuento_total_euro_litro__c: 0.35 });
    expect(field(screen, 'Descuento total (€/L)')!.value).toBe('0,5');

    await org.client.steer({ answers: [] });
    await org.client.forgetRequests();
    tap(screen, 'Guardar');
    await isLeft();
    const changes = { Descuento_total_euro_litro__c: 0.5, Bonificacion_unitario__c: 2 };
    expect(await sent()).toEqual([['PATCH', changes]]);
    expect(store.find('a44')).toMatchObject(changes);
  });

  it.each(Object.entries(failures))(
    'keeps a new condition that was %s, and creates it once',
    async (_, failure) => {
      openNew({ ...period, Marca__c: 'Vedra Sin' });
      typeInto(screen, 'Terraza', 'Nombre Condicion Comercial');
      await org.answer('sobjects', failure);
      tap(screen, 'Guardar');
      await vi.waitFor(() => expect(org.told).toHaveLength(1));
      expect(store.list()).toHaveLength(1);

      // Looking at something else in between changes nothing.
      page.destroy();
      openNew();
      expect(field(screen, 'Nombre Condicion Comercial')!.value).toBe('Terraza');
      await org.client.steer({ answers: [] });
      tap(screen, 'Guardar', 2);
      await isLeft();
      const records = await org.client.records(object);
      expect(records.map(({ Name }) => Name)).toEqual(['Barril', 'Terraza']);
      expect(store.getTradeConditionsByAccountId('sol').map(({ Id }) => Id)).toEqual(
        records.map(({ Id }) => Id),
      );
      openNew();
      expect(field(screen, 'Nombre Condicion Comercial')!.value).toBe('');
    },
  );

  it('creates a condition once although nobody hears of it', async () => {
    openNew({ ...period, Marca__c: 'Vedra Sin' });
    await org.loseNextCreation();
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.told).toHaveLength(1));
    tap(screen, 'Guardar');
    await isLeft();
    expect(await org.client.records(object)).toHaveLength(2);
  });

  it('marks a condition as sent only together with its address, and only once the org has it', async () => {
    open();
    answerDialog();
    tap(screen, 'Guardar y Enviar');
    await page.whenStable();
    expect(await sent()).toEqual([]);

    answerDialog('ana@bar.example');
    await org.answer('PATCH', failures['refused by status']);
    tap(screen, 'Guardar y Enviar');
    await vi.waitFor(() => expect(org.told).toHaveLength(1));
    expect(store.find('a44')).toMatchObject({ Estado_envio__c: '3', Cc__c: '' });

    await org.client.steer({ answers: [] });
    tap(screen, 'Guardar y Enviar');
    await isLeft();
    const [refused, taken] = await sent();
    expect(taken).toEqual(refused);
    expect(taken).toEqual([
      'PATCH',
      {
        Estado_envio__c: '1',
        Cc__c: 'ana@bar.example',
        Velmo_fld_id_de_envio__c: expect.stringMatching(/^\d{12}$/),
        Velmo_fld_cantidad_de_envio__c: 1,
      },
    ]);
  });

  it('sends a new condition once it is in the org, and not by the next "Guardar"', async () => {
    openNew({ ...period, Marca__c: 'Vedra Sin' });
    answerDialog('');
    await org.answer('PATCH', failures['cut off']);
    tap(screen, 'Guardar y Enviar');
    await org.tells(expect.stringContaining('enviar la condición comercial'));
    const created = store.list().at(-1)!;
    // The user looks at another page of the account, and comes back to the form.
    page.destroy();
    show();
    typeInto(screen, 'Seis y una', 'Promoción');
    expect(created.Promocion__c).toBe('');

    await org.client.steer({ answers: [] });
    await org.client.forgetRequests();
    tap(screen, 'Guardar');
    await isLeft();
    expect(await sent()).toEqual([['PATCH', { Promocion__c: 'Seis y una' }]]);
    expect(created).toMatchObject({ Estado_envio__c: '3', Promocion__c: 'Seis y una' });
  });

  it('takes back in the org what was typed, although nobody knows whether it got there', async () => {
    open();
    typeInto(screen, 'Seis y una', 'Promoción');
    await org.client.steer({
      answers: [
        { match: 'PATCH', ...lostAnswer, times: 1 },
        { match: 'GET', drop: true, times: 1 },
      ],
    });
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.told).toHaveLength(1));
    typeInto(screen, '', 'Promoción');
    tap(screen, 'Guardar');
    await isLeft();
    expect((await org.client.records(object))[0]['Promocion__c']).toBeFalsy();
  });

  it.each([
    ['without its end', { ...period, Fecha_fin__c: '' }, 'errorMandatoryFields'],
    [
      'while an equivalent one holds',
      { ...period, Tipo_de_Envase__c: 'Barril', Marca__c: 'Lumbre' },
      'errorValidity',
    ],
  ] as const)('saves no condition %s', async (_, fields, message) => {
    openNew(fields);
    tap(screen, 'Guardar');
    await org.tells(es.accountTradeConditions.errors[message]);
    expect(await sent()).toEqual([]);
    expect(details.optVolume()).toBe(VolumePage.TradeConditionDetails);
    // The days are at the end of the form.
    await vi.waitFor(() => expect(Element.prototype.scrollIntoView).toHaveBeenCalledOnce());
    const missing = texts(screen, '[data-refusal] label');
    expect(missing).toEqual(message === 'errorMandatoryFields' ? ['Fecha de fin'] : []);
  });

  it('offers no end before the start, and drops one that the start has passed', () => {
    open();
    const [start, end] = componentsIn(page, DateInputComponent<string | null>);
    start.data.set('2026-06-01');
    page.detectChanges();
    expect([end.min(), end.data()]).toEqual(['2026-06-01', '']);
  });

  it('keeps what was typed until the user goes back to the list', async () => {
    open();
    expect(pending()).toEqual([]);
    expect(screen.textContent).not.toContain('Sin guardar');
    typeInto(screen, 'Seis y una', 'Promoción');
    await org.answer('PATCH', failures['refused by status']);
    tap(screen, 'Guardar');
    await vi.waitFor(() => expect(org.told).toHaveLength(1));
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

  it('shows a condition that was only read as the org has it by now, and does not send it', async () => {
    open();
    page.destroy();
    store.set([{ ...held, Promocion__c: 'Seis y una' }]);
    open();
    expect(field(screen, 'Promoción')!.value).toBe('Seis y una');
    tap(screen, 'Guardar');
    await isLeft();
    expect(await sent()).toEqual([]);
  });

  it('types what a competitor offers, and cannot send it', () => {
    openNew({ Tipo__c: 'Competencia' });
    typeInto(screen, 'Ribera', 'Marca');
    expect(details.tradeCondition!.Marca_Texto__c).toBe('');
    expect(screen.textContent).not.toContain('Guardar y Enviar');
  });

  it('shows what the org finds wrong, until that was changed', async () => {
    open();
    const marked = () => texts(screen, '[data-refusal] label');
    const fields = ['Fecha_inicio__c', 'Tipo_de_Envase__c', 'Promocion__c', 'Rappel_euro_litro__c'];
    await org.answer('PATCH', { status: 400, body: [{ message: 'No', fields }] });
    typeInto(screen, 'Dos por uno', 'Promoción');
    tap(screen, 'Guardar');
    await vi.waitFor(() =>
      expect(marked()).toEqual(['Envase', 'Promoción', 'Rappel (€/L)', 'Fecha de inicio']),
    );
    const { scrollIntoView } = Element.prototype;
    await vi.waitFor(() => expect(scrollIntoView).toHaveBeenCalledOnce());

    componentsIn(page, DateInputComponent)[0]['dateTimeChanged']('2026-05-02');
    page.detectChanges();
    expect(marked()).toEqual(['Envase', 'Promoción', 'Rappel (€/L)']);
  });
});
