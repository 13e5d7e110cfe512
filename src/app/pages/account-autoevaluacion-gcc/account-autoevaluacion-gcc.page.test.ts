import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { pending } from '../../../testing/pending';
import { provideAddress, render, texts, typeInto } from '../../../testing/screen';
import { AccountDataService } from '../../services/data/account-data.service';
import { AutoevaluacionGccDataService } from '../../services/data/autoevaluacion-gcc-data.service';
import { PicklistsService } from '../../services/org/picklists.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { AccountAutoevaluacionGCCPage } from './account-autoevaluacion-gcc.page';

const object = 'Velmo_obj_autoevaluaciongcc__c';
const savedMessage = 'Datos guardados correctamente';

describe('Self-assessment for a point of sale', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [provideAddress(() => ({ AccountId: 'bar' }))],
    }),
  );
  const org = useOrg();
  let screen: HTMLElement;

  beforeEach(async () => {
    const answers = [
      ['bar', 'P1', '2'],
      ['pub', 'P2', '1'],
      ['bar', 'P3', '4', 'Llegar antes'],
    ].map(([pdv, pregunta, respuesta, texto]) => ({
      Velmo_fld_pdv__c: pdv,
      Velmo_fld_pregunta__c: pregunta,
      Velmo_fld_respuesta__c: respuesta,
      Velmo_fld_respuestatexto__c: texto,
    }));
    await org.client.steer({
      records: { Account: [{ Id: 'bar' }, { Id: 'pub' }], [object]: answers },
    });
    await TestBed.inject(PicklistsService).download(object);
    TestBed.inject(AccountDataService).set([{ Id: 'bar', Name: 'Bar Sol' }]);
    TestBed.inject(AutoevaluacionGccDataService).set(await org.client.records(object));
  });

  function show(): void {
    const page = render(AccountAutoevaluacionGCCPage);
    screen = page.nativeElement as HTMLElement;
  }
  const lastAnswers = () => texts(screen, 'td:nth-child(2)');
  /**
   * Selects an answer to a question. `question` is the index of the question, and `option` the index of the
   * answer.
   */
  async function choose(question: number, option: number): Promise<void> {
    TestBed.inject(NotificationsService).openPopover = (_, inputs) =>
      Promise.resolve((inputs as unknown as { options: never[] }).options[option]);
    screen.querySelectorAll<HTMLElement>('td .select')[question].click();
    await vi.waitFor(() =>
      expect(screen.querySelectorAll('.select')[question].textContent.trim()).not.toBe(''),
    );
  }
  async function save(...messages: string[]): Promise<void> {
    org.shownMessages.length = 0;
    screen.querySelector<HTMLElement>('footer ion-button')!.click();
    await org.waitForMessages(...messages);
  }
  const storedAnswers = async () =>
    (await org.client.records(object)).map((answer) =>
      ['pdv', 'pregunta', 'respuesta', 'respuestatexto']
        .map((field) => answer[`Velmo_fld_${field}__c`] ?? '')
        .join(' ')
        .trim(),
    );

  it('leaves out questions that are switched off in the org', async () => {
    const questions = [
      { value: 'P1', label: 'Atención', active: false },
      { value: 'P2', label: 'Puntualidad' },
    ];
    await org.client.steer({ picklists: { [object]: { Velmo_fld_pregunta__c: questions } } });
    await TestBed.inject(PicklistsService).download(object);
    show();
    await vi.waitFor(() => expect(texts(screen, 'td:first-child')).toEqual(['Puntualidad']));
  });

  it("replaces the user's previous answers in the org, but still shows them next to the new answers", async () => {
    show();
    expect(lastAnswers()).toEqual(['Regular', '', 'Llegar antes']);
    await choose(0, 2);
    await choose(1, 0);
    typeInto(screen, '12');
    await save(savedMessage);
    const updatedAnswers = ['bar P1 3', 'pub P2 1', 'bar P3 4 12', 'bar P2 1'];
    expect(await storedAnswers()).toEqual(updatedAnswers);

    expect(lastAnswers()).toEqual(['Regular', '', 'Llegar antes']);
    await choose(1, 1);
    await save(savedMessage);
    expect(await storedAnswers()).toEqual([...updatedAnswers.slice(0, 3), 'bar P2 2']);
    show();
    expect(lastAnswers()).toEqual(['Mal', 'Regular', '12']);
  });

  it('also replaces answers that were saved on another tablet after the sign-in', async () => {
    TestBed.inject(AutoevaluacionGccDataService).set([]);
    show();
    await choose(0, 0);
    await save(savedMessage);
    expect(await storedAnswers()).toEqual(['bar P1 1', 'pub P2 1', 'bar P3 4 Llegar antes']);
  });

  it('sends nothing if no question is answered', async () => {
    show();
    screen.querySelector<HTMLElement>('footer ion-button')!.click();
    await new Promise((resolve) => setTimeout(resolve));
    expect([...org.loadingTexts, ...org.shownMessages]).toEqual([
      'Debe responder al menos a una pregunta',
    ]);
  });

  it.each(Object.entries(failures))(
    'keeps the answers if the save fails (%s), and sends them when the user tries again',
    async (_, failure) => {
      show();
      await choose(0, 0);
      await choose(1, 1);
      await org.answer('sobjects', failure);
      const errorMessage = 'Error en la peticion para guardar la autoevaluación';
      await save(expect.stringContaining(errorMessage));
      expect(await storedAnswers()).toEqual(['bar P1 2', 'pub P2 1', 'bar P3 4 Llegar antes']);

      // The unsaved answers are still there when the user returns to the page.
      show();
      expect(pending()).toEqual(['Autoevaluación GCC: Bar Sol']);
      expect(screen.textContent).toContain('Sin guardar');

      await org.client.steer({ answers: [] });
      await save(savedMessage);
      expect(await storedAnswers()).toEqual([
        'bar P1 1',
        'pub P2 1',
        'bar P3 4 Llegar antes',
        'bar P2 2',
      ]);
      expect(pending()).toEqual([]);
      expect(screen.textContent).not.toContain('Sin guardar');
    },
  );
});
