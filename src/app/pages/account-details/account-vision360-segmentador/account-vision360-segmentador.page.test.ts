import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { componentsIn, render, tap } from '../../../../testing/screen';
import { SelectInputNoTitleComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { Account } from '../../../models/account';
import type { Row } from '../../../models/record';
import { BarometroPerfilDataService } from '../../../services/data/barometro-perfil-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { AccountDetailsService } from '../account-details.service';
import { AccountVision360SegmentadorPage } from './account-vision360-segmentador.page';

describe('Questionnaire for the profile of a point of sale (barometer)', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService],
    }),
  );
  const org = useOrg();
  let page: ComponentFixture<AccountVision360SegmentadorPage>;
  let details: AccountDetailsService;
  let segmentation: Row;

  const profile = (answers: string, segment: string | null, subsegment: string | null) => ({
    ...Object.fromEntries([...answers].map((one, at) => [`Velmo_fld_pregunta${at + 1}__c`, one])),
    Velmo_fld_segmento__c: segment,
    Velmo_fld_subsegmento__c: subsegment,
  });

  beforeEach(async () => {
    [segmentation] = await org.client.records('KX_obj_segmentacion__c');
    TestBed.inject(SegmentacionDataService).setSegmentaciones([segmentation]);
    TestBed.inject(BarometroPerfilDataService).append([
      profile('abcd', 'MIXTO', null),
      profile('abcd', 'Alba / Bruno', 'Alba'),
      profile('abca', null, 'Alba'),
    ]);
    details = TestBed.inject(AccountDetailsService);
    details.pages.set([
      { view: 'datos', name: 'Datos y Segmentación', load: vi.fn() },
      { view: 'vision-segmentador', load: vi.fn() },
    ]);
    details.selectMainTab('datos');
    expect(details.tab()?.name).toBe('Datos y Segmentación');
    details.segmentSelected.set('vision-segmentador');
    open(segmentation['KX_fld_pdv__c'] as string);
  });

  function open(Id: string): void {
    page = render(AccountVision360SegmentadorPage, { account: new Account({ Id }) });
  }
  const selects = () => componentsIn(page, SelectInputNoTitleComponent<string>);
  const answers = () => selects().map((select) => select.data());
  function choose(given: string): void {
    [...given].forEach((answer, at) => selects()[at].data.set(answer));
    page.detectChanges();
  }
  const sent = async () => (await org.client.requests()).map(({ body }) => body);

  it('saves the first profile that matches the answers, and sends it only once after a double tap', async () => {
    choose('abcd');
    await org.answer('PATCH', { delay: 30 });
    tap(page, 'Guardar', 2);
    await vi.waitFor(() => expect(details.segmentSelected()).toBe('vision'));
    expect(await sent()).toEqual([{ KX_fld_perfil__c: 'MIXTO', Velmo_fld_subsegmento__c: null }]);
    expect(org.shownMessages).toEqual([]);
  });

  it('stays open with its answers if the org rejects the profile, and can be saved again', async () => {
    choose('abcd');
    await org.answer('PATCH', { status: 400, body: [{ message: 'No' }], times: 1 });
    tap(page, 'Guardar');
    await org.waitForMessages('Error a la hora de subir a SF: No');
    await page.whenStable();
    expect(details.segmentSelected()).toBe('vision-segmentador');
    expect(answers()).toEqual(['a', 'b', 'c', 'd']);
    tap(page, 'Guardar');
    await vi.waitFor(() => expect(details.segmentSelected()).toBe('vision'));
  });

  it.each([
    ['an answer is missing', 'abc', 'Error: Debe responder a todas las preguntas'],
    [
      'no profile matches the answers',
      'aaaa',
      'Error: Hay algo mal en los datos, pongase en contacto',
    ],
    [
      'the matching profile is empty',
      'abca',
      'Error: Hay algo mal en los datos, pongase en contacto',
    ],
    ['the point of sale has no segmentation', 'abcd', 'Error al modificar: Ha fallado', 'other'],
  ])('saves no profile if %s', async (_, given, told, account?: string) => {
    if (account) open(account);
    choose(given);
    tap(page, 'Guardar');
    await org.waitForMessages(expect.stringContaining(told));
    await page.whenStable();
    expect(details.segmentSelected()).toBe('vision-segmentador');
    expect(await sent()).toEqual([]);
  });

  it('marks unanswered questions after the user has tried to save', async () => {
    const marked = () => {
      page.detectChanges();
      return [
        ...(page.nativeElement as HTMLElement).querySelectorAll('app-segmenter-form div'),
      ].filter((question) => question.querySelector(':scope > [data-refusal]')).length;
    };
    choose('ab');
    expect(marked()).toBe(0);
    tap(page, 'Guardar');
    expect(marked()).toBe(2);
  });

  it.each(['Cancelar', 'Volver a Datos y Segmentación'])(
    'closes without saving after a tap on "%s"',
    async (way) => {
      choose('abcd');
      tap(page, way);
      expect(details.segmentSelected()).toBe('datos');
      expect(await sent()).toEqual([]);
    },
  );
});
