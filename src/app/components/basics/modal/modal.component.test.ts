import { TestBed } from '@angular/core/testing';
import { render, typeInto } from '../../../../testing/screen';
import type { DataModalProvider } from '../../../models/modal-field';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ModalComponent } from './modal.component';

describe('Generic record form', () => {
  const dismiss = vi.fn();
  const shownMessages: string[] = [];

  beforeEach(() => {
    dismiss.mockReset();
    shownMessages.length = 0;
    TestBed.configureTestingModule({
      providers: [
        {
          provide: NotificationsService,
          useValue: { showToast: (text: string) => shownMessages.push(text) },
        },
      ],
    });
  });

  function show(fields: DataModalProvider[]) {
    const fixture = render(ModalComponent, { mode: 1, fields }, { close: dismiss });
    const screen = fixture.nativeElement as HTMLElement;
    return {
      screen,
      /** Taps the save button, and returns whether the form has closed. */
      save() {
        screen.querySelector('ion-button')!.click();
        fixture.detectChanges();
        return !!dismiss.mock.lastCall;
      },
      redraw: () => fixture.detectChanges(),
    };
  }

  const field = (
    name: string,
    type: DataModalProvider['type'],
    data: unknown,
    overrides: Partial<DataModalProvider> = {},
  ): DataModalProvider => ({ name, title: name, type, data, ...overrides });
  const entry = (value: string, validFor = '') => ({ value, label: value, validFor });

  const results = { options: [entry('sold'), entry('lost')] };
  const result = (data: string, title = 'Resultado') =>
    field('Velmo_obj_resultados__c', 'picklist', data, { ...results, title });
  /**
   * Creates the drop-down list for the answer, which gives details of a result. Its only option, "why", is
   * valid for the result "sold", but not for the result "lost".
   */
  const answer = (data: string) =>
    field('Velmo_fld_respuestaDelResultado__c', 'picklistChild', data, {
      options: [entry('why', 'gA==')],
    });

  it.each<[string, DataModalProvider[], string[]]>([
    ['requires a result', [result(''), answer('')], ['Debe seleccionar un resultado']],
    [
      'requires an answer to the result',
      [result('sold'), answer('')],
      ['Debe seleccionar una respuesta'],
    ],
    ['accepts a result with an answer', [result('sold'), answer('why')], []],
    ['accepts a result that has no answers', [result('lost'), answer('')], []],
    ['accepts a follow-up without a result', [result('', 'Resultado Seguimiento'), answer('')], []],
    [
      'requires a result and a last name',
      [result(''), field('LastName', 'lastname', '')],
      ['Debe seleccionar un resultado', 'Es necesario introducir el apellido'],
    ],
    ['accepts a form without fields', [], []],
  ])('%s', (_, fields, messages) => {
    expect(show(fields).save()).toBe(!messages.length);
    expect(shownMessages).toEqual(messages);
  });

  it('stays open if the user replaces a valid email address with an invalid one', () => {
    const email = field('Email', 'email', 'ana@korvane.example');
    const form = show([field('Id', 'string', 'c1'), email]);
    typeInto(form.screen, 'luis@korvane');
    expect(form.save()).toBe(false);
    typeInto(form.screen, 'luis@korvane.example');
    expect(form.save()).toBe(true);
    expect(dismiss.mock.lastCall![0]).toMatchObject([
      { data: 'c1' },
      { data: 'luis@korvane.example' },
    ]);
  });

  it('can’t be saved with an invalid email address, even if the user has not changed it', () => {
    const form = show([field('Email', 'email', 'ana')]);
    expect(form.save()).toBe(false);
    expect(form.screen.textContent).toContain('Email incorrecto');
  });

  it("hides options that don't fit the value of another field, except the option that is already selected", () => {
    const parent = field('Canal', 'picklist', 'sold', results);
    const child = field('Motivo', 'picklistChild', 'why', {
      ...answer('why'),
      name: 'Motivo',
      parentName: 'Canal',
      visible: true,
    });
    const form = show([parent, child]);
    expect(form.screen.querySelector('button.select')?.textContent?.trim()).toBe('why');
    parent.data = 'lost';
    form.redraw();
    expect(form.screen.querySelector('button.select')).toBeNull();
    expect(child.data).toBe('why');
  });
});
