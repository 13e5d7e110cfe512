import type { Type } from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { render, tap, typeInto } from '../../../../testing/screen';
import { developerNames } from '../../../constants/codes';
import { noAccountFilters } from '../../../models/account-filters';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { UserRoleDataService } from '../../../services/data/user-role-data.service';
import { PicklistsService, type FieldDescription } from '../../../services/org/picklists.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { CheckboxInputComponent } from '../../basics/inputs/checkbox-input.component';
import { DateInputComponent } from '../../basics/inputs/date-input/date-input.component';
import { ItemInputComponent } from '../../basics/inputs/item-input.component';
import { AddActivityModalComponent } from './add-activity-modal.component';

const tuesday = '2027-01-05T10:00';
const outlet = { RecordTypeId: 'KX_rt_pdv' };
const accounts = [
  { ...outlet, Name: 'Bar Sol', KX_fld_municipio__c: 'Alcalá' },
  { ...outlet, Name: 'Café Luna', Velmo_fld_visitaVirtual__c: true, KX_fld_desarrollo__c: true },
  { ...outlet, Name: 'Mesón Cerrado', KX_fld_bloqueado__c: true },
  { RecordTypeId: 'KX_rt_distribuidor', Name: 'Tajo' },
  { RecordTypeId: 'KX_rt_distribuidor', Name: 'Duero', KX_fld_desarrollo__c: true },
];

/** Picklist entries for two objectives of virtual visits, and for the category that contains both. */
const validForFirst = btoa('\x80');
const descriptions = Object.entries({
  Velmo_fld_frente__c: [{ value: 'Velmo_rt_visitaTelematica' }],
  Velmo_fld_objetivo__c: ['59', '63'].map((value) => ({
    value,
    label: value,
    validFor: validForFirst,
  })),
  Velmo_fld_Categoria__c: [{ value: 'REL', label: 'Relación', validFor: btoa('\xc0') }],
}).map(([name, picklistValues]) => ({ name, picklistValues }) as FieldDescription);

describe('New activity wizard', () => {
  const close = vi.fn();
  const save = vi.fn<(visit: unknown, objectives: string[]) => Promise<boolean>>();
  const openFilters = vi.fn();
  const showMessage = vi.fn();
  let wizard: ComponentFixture<AddActivityModalComponent>;

  beforeEach(() => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        {
          provide: NotificationsService,
          useValue: { openModal: openFilters, showToast: showMessage, showAlert: showMessage },
        },
      ],
    });
    TestBed.inject(PicklistsService).setFields('Velmo_obj_objetivos__c', descriptions);
    const types = (SobjectType: string, names: string[]) =>
      names.map((name) => ({ Id: name, Name: name, DeveloperName: name, SobjectType }));
    TestBed.inject(RecordTypeDataService).set([
      ...types('Account', ['KX_rt_pdv', 'KX_rt_distribuidor']),
      ...types('Event', ['Velmo_rt_outlook', ...Object.keys(developerNames.event)]),
    ]);
    TestBed.inject(AccountDataService).set(accounts.map((row) => ({ ...row, Id: row.Name })));
    TestBed.inject(UserRoleDataService).set([{ Id: 'managers', ParentRoleId: 'office' }]);
    TestBed.inject(UserDataService).set([
      { Id: 'ana', UserRoleId: 'office' },
      { Id: 'Irene', Name: 'Irene', FirstName: 'Irene', UserRoleId: 'managers' },
      { Id: 'Noa', Name: 'Noa', FirstName: 'Noa', UserRoleId: 'managers' },
    ]);
    TestBed.inject(UserDataService).userId = 'ana';
  });
  afterEach(() => vi.unstubAllEnvs());

  function open(inputs: Record<string, unknown>, profile = 'GCA'): void {
    TestBed.inject(ProfileDataService).myProfile = profile;
    wizard = render(AddActivityModalComponent, { save, ...inputs }, { close });
  }
  const visibleStep = () =>
    wizard.debugElement.children.find(({ nativeElement }) => !nativeElement.hidden)!;
  const step = () => visibleStep().nativeElement as HTMLElement;
  const componentsOf = <T>(type: Type<T>) =>
    visibleStep()
      .queryAll(By.directive(type))
      .map(({ componentInstance }) => componentInstance as T);
  const title = () => step().querySelector('h2')!.textContent;
  const rows = () => componentsOf(ItemInputComponent).map((row) => row.name());

  function choose(name: string): void {
    const row = componentsOf(ItemInputComponent).find((item) => item.name() === name)!;
    row.idEmit.emit(row.id());
    wizard.detectChanges();
  }
  function write(text: string): void {
    for (const field of step().querySelectorAll('input, textarea')) typeInto(field, text);
  }
  const dateField = (name: string) =>
    componentsOf(DateInputComponent).find((field) => field.title() === name)!;
  function pick(name: string, value: string): void {
    dateField(name).data.set(value);
    wizard.detectChanges();
  }

  const toDistributors = [
    'Velmo_rt_salidaAcompanamientoDistribuidor',
    'Velmo_rt_reunionCierreConDistribuidor',
    'Velmo_rt_reunionComercialDistribuidor',
    'Velmo_rt_visitaDistribuidor',
  ];
  it.each([
    ['GCA', toDistributors, 5],
    ['GCC', toDistributors.filter((name) => !name.includes('Cierre')), 4],
    ['PRO QVR', [toDistributors[0], toDistributors[3]], 4],
    ['DT', [], 0],
  ])('offers the activity types of the profile %s', (profile, forAccount, otherCount) => {
    open({ page: 'select-activity', accountId: 'Tajo' }, profile);
    expect(rows()).toEqual(forAccount);
    open({ page: 'select-activity' }, profile);
    expect(rows()).toHaveLength(forAccount.length + otherCount);
    expect(rows()).not.toContain('Velmo_rt_outlook');
  });

  const bothAccounts = (name: string) => ({
    Velmo_fld_cuenta__c: name,
    Velmo_fld_distribuidor__c: name,
  });
  it.each([
    ['GCA', 'visitaPdv', 'Bar Sol', '09:40', bothAccounts('Bar Sol')],
    ['GCA', 'visitaTelematica', 'Café Luna', '09:20', bothAccounts('Café Luna')],
    ['GCA', 'visitaDistribuidor', 'Tajo', '10:00', bothAccounts('Tajo')],
    ['GCA', 'reunionCierreConDistribuidor', 'Tajo', '10:00', bothAccounts('Tajo')],
    ['GCA', 'salidaAcompanamientoDistribuidor', 'Tajo', '17:00', bothAccounts('Tajo')],
    [
      'GCA',
      'reunionComercialDistribuidor',
      'Tajo',
      '10:00',
      {
        ...bothAccounts('Tajo'),
        Velmo_fld_tipoDeVisita__c: 'Velmo_rt_reunionComercialDistribuidor',
        Velmo_fld_tipoDeVisita2__c: 'Velmo_rt_reunionComercialDistribuidor',
      },
    ],
    [
      'PRO QVR',
      'visitaPromotorBH',
      'Café Luna',
      '09:40',
      {
        Velmo_fld_cuenta__c: 'Café Luna',
        Velmo_fld_distribuidor__c: '',
        Description: 'Descripción',
      },
    ],
    ['AM', 'despachoAMGCA', 'Irene', '10:00', { Velmo_fld_gestorComercial__c: 'Irene' }],
    ['AM', 'salidaDeAcompanamientoAMGCA', 'Noa', '17:00', { Velmo_fld_cuenta__c: '' }],
    ['GCA', 'oficinaZOLK', '', '10:00', { Velmo_fld_comentario__c: 'Comentarios' }],
    [
      'GCA',
      'visitaGenerica',
      '',
      '09:40',
      {
        Velmo_fld_nombrePdv__c: 'Nombre PdV',
        Velmo_fld_direccion__c: 'Dirección',
        Velmo_fld_codigoPostal__c: 'Código postal',
        Description: 'Descripción',
        Velmo_fld_tipoDeVisita__c: 'Velmo_rt_visitaGenerica',
      },
    ],
    [
      'GCA',
      'actividadGenerica',
      '',
      '10:00',
      { Velmo_fld_descActOtros__c: 'Titulo', Velmo_fld_comentario__c: 'Comentarios' },
    ],
  ])(
    'lets a user with the profile %s create an activity of type %s with the right fields and default duration',
    (profile, name, party, end, fields) => {
      const kind = `Velmo_rt_${name}`;
      open({ page: 'select-activity', date: tuesday }, profile);
      choose(kind);
      if (party) choose(party);
      for (const field of step().querySelectorAll<HTMLInputElement>('input, textarea'))
        typeInto(field, field.labels![0].textContent);
      tap(step(), 'Crear nueva actividad');
      expect(save).toHaveBeenCalledExactlyOnceWith(
        expect.objectContaining({
          Id: expect.stringMatching(/^local_\d{12}$/),
          RecordTypeId: kind,
          Subject: kind,
          StartDateTime: '2027-01-05T09:00:00.000Z',
          EndDateTime: `2027-01-05T${end}:00.000Z`,
          OwnerId: 'ana',
          Velmo_fld_estado__c: '1',
          ...fields,
        }),
        [],
      );
    },
  );

  it('creates nothing if the day or hours are missing or invalid, or if the user already has an activity of this type with the same start and end', () => {
    const expectMessage = (text: string) => {
      tap(step(), 'Crear nueva actividad');
      expect(showMessage.mock.lastCall!.at(-1)).toBe(text);
    };
    open({ page: 'select-data', accountId: 'Bar Sol' });
    expect(dateField('Fecha').isRequired()).toBe(false);
    expectMessage('Para crear la actividad es necesario introducir la fecha y la hora');
    expect(dateField('Fecha').isRequired()).toBe(true);
    pick('Hora inicio', '23:30');
    pick('Fecha', '2027-01-09');
    expectMessage('Fecha fuera de horario comercial');
    pick('Fecha', '2027-01-05');
    expect(dateField('Hora fin').data()).toBe('00:10');
    expectMessage('La hora final debe ser posterior a la inicial');

    TestBed.inject(EventDataService).set([
      {
        OwnerId: 'ana',
        RecordTypeId: 'Velmo_rt_visitaPdv',
        StartDateTime: '2027-01-05T09:00:00.000+0000',
        EndDateTime: '2027-01-05T09:50:00.000+0000',
      },
    ]);
    pick('Hora inicio', '10:00');
    pick('Hora fin', '10:50');
    expectMessage('Ya existe una actividad del mismo tipo para este horario');
    expect(save).not.toHaveBeenCalled();

    pick('Hora inicio', '10:10');
    expect(dateField('Hora fin').data()).toBe('10:50');
    tap(step(), 'Crear nueva actividad');
    expect(save).toHaveBeenCalledOnce();
  });

  it('keeps the typed text if the org rejects the activity, and ignores double taps', async () => {
    open({ page: 'select-activity', date: tuesday });
    choose('Velmo_rt_oficinaZOLK');
    write('Nota');
    let rejectSave = vi.fn();
    save.mockReturnValueOnce(new Promise((resolve) => (rejectSave = vi.fn(() => resolve(false)))));
    save.mockResolvedValueOnce(true);
    tap(step(), 'Crear nueva actividad');
    tap(step(), 'Crear nueva actividad');
    expect(save).toHaveBeenCalledOnce();
    rejectSave();
    await wizard.whenStable();
    expect(close).not.toHaveBeenCalled();

    tap(step(), 'Crear nueva actividad');
    await wizard.whenStable();
    expect(save.mock.lastCall![0]).toMatchObject({ Velmo_fld_comentario__c: 'Nota' });
    // The retry sends the same record, because the org may already have it if the first response was lost.
    expect(save.mock.calls[1][0]).toBe(save.mock.calls[0][0]);
    expect(close).toHaveBeenCalledOnce();
  });

  it('goes back step by step, and keeps the search text and filters of the list of accounts', async () => {
    open({ page: 'select-activity' });
    choose('Velmo_rt_visitaPdv');
    expect(rows()).toEqual(['Bar Sol', 'Café Luna']);
    openFilters.mockResolvedValueOnce({ ...noAccountFilters(), checkBloqueado: 'Todos' });
    tap(step(), 'Filtrar');
    await wizard.whenStable();
    wizard.detectChanges();
    choose('Mesón Cerrado');
    expect(showMessage).toHaveBeenCalledWith(expect.stringContaining('marcado para baja'));
    write(' ALCALA');
    expect(rows()).toEqual(['Bar Sol']);

    choose('Bar Sol');
    expect(title()).toBe('Datos de la actividad');
    pick('Fecha', '2027-01-05');
    tap(step(), '< Atrás');
    expect(rows()).toEqual(['Bar Sol']);
    write('');
    expect(rows()).toContain('Mesón Cerrado');
    // The day that the user has picked stays if they choose another point of sale.
    choose('Café Luna');
    expect(dateField('Fecha').data()).toBe('2027-01-05');
    tap(step(), '< Atrás');
    tap(step(), '< Atrás');
    expect(title()).toBe('Añadir actividad');
    choose('Velmo_rt_oficinaZOLK');
    expect(dateField('Fecha').data()).toBe('');

    open({ page: 'select-data', accountId: 'Bar Sol' });
    expect(close).not.toHaveBeenCalled();
    tap(step(), '< Atrás');
    expect(close).toHaveBeenCalledExactlyOnceWith();
  });

  it('moves by only one step if the user taps twice while the tablet is busy', () => {
    open({ page: 'select-activity' });
    const tapBeforeRedraw = (...names: string[]) => {
      const items = componentsOf(ItemInputComponent);
      for (const name of names) {
        const row = items.find((item) => item.name() === name)!;
        row.idEmit.emit(row.id());
      }
      wizard.detectChanges();
    };
    tapBeforeRedraw('Velmo_rt_visitaPdv', 'Velmo_rt_visitaTelematica');
    expect(rows()).toEqual(['Café Luna']);
    tapBeforeRedraw('Café Luna', 'Café Luna');
    expect(title()).toBe('Datos de la actividad');
    const back = step().querySelector<HTMLElement>('.back')!;
    back.click();
    back.click();
    wizard.detectChanges();
    expect(rows()).toEqual(['Café Luna']);
    tap(step(), '< Atrás');
    expect(rows()).toContain('Velmo_rt_visitaPdv');
  });

  it('lists at most thirty accounts, and shows promoters only the points of sale with bottle development and the distributors without it', () => {
    open({ page: 'select-activity' }, 'PRO QVR');
    choose('Velmo_rt_visitaPromotorBH');
    expect(rows()).toEqual(['Café Luna']);
    expect(step().querySelector('[aria-label="Hay filtros activos"]')).not.toBeNull();
    tap(step(), '< Atrás');
    choose('Velmo_rt_visitaDistribuidor');
    expect(rows()).toEqual(['Tajo']);
    const many = Array.from({ length: 31 }, (_, index) => ({
      ...outlet,
      Id: `${index}`,
      Name: `${index}`,
    }));
    TestBed.inject(AccountDataService).set(many);
    open({ page: 'select-account', isCaseView: true });
    expect(rows()).toHaveLength(30);
    expect(step().textContent).toContain('Se muestran 30 de 31. Afine la búsqueda.');
  });

  it.each([
    ['Velmo_rt_visitaTelematica', 'Ninguna de sus cuentas admite visitas virtuales.'],
    ['Velmo_rt_visitaPdv', 'No tiene cuentas asignadas.'],
    ['Velmo_rt_visitaDistribuidor', 'No tiene distribuidores asignados.'],
  ])(
    'lists the accounts for an activity of type %s, or explains why there are none',
    (type, emptyMessage) => {
      const isVirtual = type === 'Velmo_rt_visitaTelematica';
      open({ page: 'select-activity' });
      choose(type);
      if (isVirtual) expect(rows()).toEqual(['Café Luna']);
      write('Nadie');
      expect(step().textContent).toContain('Cambie la búsqueda o los filtros.');
      write('');
      TestBed.inject(AccountDataService).set(isVirtual ? [{ ...outlet, Id: 'Bar Sol' }] : []);
      wizard.detectChanges();
      expect(step().textContent).toContain(emptyMessage);
    },
  );

  it('returns the chosen point of sale if the wizard was opened for a support case', () => {
    open({ page: 'select-account', isCaseView: true });
    expect(title()).toBe('Seleccionar Pdv para Ticket');
    choose('Café Luna');
    expect(close).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ Id: 'Café Luna' }));
  });

  it('saves the selected objectives with the visit, and clears the selection if the user goes back', async () => {
    const addObjectives = async () => {
      tap(step(), 'Añadir Objetivo');
      await wizard.whenStable();
      wizard.detectChanges();
    };
    const tick = (index: number) => componentsOf(CheckboxInputComponent)[index].data.set(true);

    const type = TestBed.inject(RecordTypeDataService).getRecordTypeById(
      'Velmo_rt_visitaTelematica',
    );
    open({ page: 'select-data', accountId: 'Café Luna', actividad: type, date: tuesday });
    await addObjectives();
    const category = () => step().querySelector('details')!;
    category().open = true;
    category().dispatchEvent(new Event('toggle'));
    tick(0);
    tap(step(), '< Atrás');
    await addObjectives();
    expect(category().open).toBe(false);
    tap(step(), 'Crear Objetivo');
    expect(showMessage).toHaveBeenCalledExactlyOnceWith('Debe seleccionar un objetivo');
    expect(save).not.toHaveBeenCalled();

    tick(1);
    tick(0);
    tap(step(), 'Crear Objetivo');
    expect(save).toHaveBeenCalledExactlyOnceWith(expect.anything(), ['63', '59']);
  });

  it('offers no objectives if the visit answers an alert', () => {
    open({ page: 'select-data', accountId: 'Bar Sol', alerta: true });
    expect(step().textContent).not.toContain('Añadir Objetivo');
  });
});
