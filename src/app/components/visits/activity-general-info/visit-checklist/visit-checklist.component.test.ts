import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import type { MockInstance } from 'vitest';
import { failures, useOrg } from '../../../../../testing/org';
import { button, tap, typeInto } from '../../../../../testing/screen';
import type { Event as Visit } from '../../../../models/event';
import { checklistOf } from './checklists';
import { VisitChecklistComponent } from './visit-checklist.component';
import { VisitChecklistService } from './visit-checklist.service';

describe('Meeting checklist', () => {
  const org = useOrg();
  let navigateForward: MockInstance;
  let visit: Visit;
  let list: ComponentFixture<VisitChecklistComponent>;
  let screen: HTMLElement;

  beforeEach(async () => {
    navigateForward = vi
      .spyOn(TestBed.inject(NavController), 'navigateForward')
      .mockResolvedValue(true);
    const [type] = (await org.client.records('RecordType')).filter(
      ({ DeveloperName }) => DeveloperName === 'Velmo_rt_reunionCierreConDistribuidor',
    );
    visit = (await org.client.records('Event')).find(
      ({ RecordTypeId }) => RecordTypeId === type['Id'],
    ) as unknown as Visit;
    list = TestBed.createComponent(VisitChecklistComponent);
    list.componentRef.setInput('checklist', checklistOf(type as never));
    show('1');
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
  });

  function show(state: string): void {
    list.componentRef.setInput('eventSF', { ...visit, Velmo_fld_estado__c: state });
    list.detectChanges();
    screen = list.nativeElement as HTMLElement;
  }
  function answer(row: number, value: boolean): void {
    const group = screen.querySelectorAll('ion-radio-group')[row];
    group.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
    list.detectChanges();
  }

  it('can be saved only if every question has the answer OK or a comment', async () => {
    for (const row of [0, 1, 2, 3, 4]) answer(row, row !== 2);
    expect(screen.textContent).not.toContain('Necesitas rellenar este campo');
    tap(screen, 'Guardar');
    await org.waitForMessages('Aviso: Deben cumplimentarse los campos obligatorios:\nRotación');
    list.detectChanges();
    expect(screen.textContent).toContain('Necesitas rellenar este campo');
    expect(await org.writes('POST')).toEqual([]);

    typeInto(screen.querySelectorAll('textarea')[2], 'Menos terraza');
    expect(screen.textContent).not.toContain('Necesitas rellenar este campo');
    tap(screen, 'Guardar');
    await vi.waitFor(async () => expect(await org.writes('POST')).toHaveLength(1));
  });

  it('is read-only once the meeting is closed, but still lets the user add an action plan', async () => {
    const fields = () => [...screen.querySelectorAll<HTMLInputElement>('ion-radio, textarea')];
    expect(fields().filter(({ disabled }) => disabled)).toEqual([]);
    show('3');
    expect(fields().filter(({ disabled }) => !disabled)).toEqual([]);
    expect(button(screen, 'Guardar')).toBeUndefined();
    expect(screen.textContent).not.toContain('COMENTARIOS:');
    tap(screen, 'Añadir plan');
    await vi.waitFor(() => expect(navigateForward).toHaveBeenCalledOnce());
    expect(await org.writes('POST')).toEqual([]);
  });

  it.each([
    ['1', false],
    ['3', null],
  ])(
    'keeps unsaved answers when the user leaves the page, but only if the meeting is still planned (state %s)',
    async (state, expected) => {
      const form = TestBed.inject(VisitChecklistService);
      await form.load(visit.Id);
      form.updateDraft(visit.Id, { vn: false });
      // A colleague may have closed the meeting while the user was answering.
      show(state);
      list.destroy();
      expect(form.answersOf(visit.Id).vn).toBe(expected);
    },
  );

  it('is saved before the user adds an action plan, unless the org already has all answers', async () => {
    answer(0, false);
    expect(screen.textContent).toContain('Sin guardar');
    await org.answer('postCheck', failures['refused by status']);
    tap(screen, 'Añadir plan');
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    expect(navigateForward).not.toHaveBeenCalled();

    await org.client.steer({ answers: [] });
    for (const time of [1, 2]) {
      tap(screen, 'Añadir plan');
      await vi.waitFor(() => expect(navigateForward).toHaveBeenCalledTimes(time));
    }
    expect(navigateForward).toHaveBeenCalledWith([
      '/account-action-plans-details',
      { idVisita: visit.Id, aux: 1 },
    ]);
    expect((await org.writes('POST')).map(({ body }) => (body as { vn: string }).vn)).toEqual([
      'false',
      'false',
    ]);
    list.detectChanges();
    expect(button(screen, 'Ver Informe')!.disabled).toBe(false);
    expect(screen.textContent).not.toContain('Sin guardar');
  });
});
