import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { componentsIn, render, waitForText, tap } from '../../../../testing/screen';
import { SelectInputNoTitleComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { Account } from '../../../models/account';
import type { Row } from '../../../models/record';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { SegmentadorCanalDataService } from '../../../services/data/segmentador-canal-data.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import { AccountDetailsService } from '../account-details.service';
import { AccountSegmentadorCanalPage } from './account-segmentador-canal.page';

describe('Channel segmenter', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [AccountDetailsService],
    }),
  );
  const org = useOrg();
  let page: ComponentFixture<AccountSegmentadorCanalPage>;
  let details: AccountDetailsService;
  let segmentation: Row;

  beforeEach(async () => {
    [segmentation] = await org.client.records('KX_obj_segmentacion__c');
    TestBed.inject(SegmentacionDataService).setSegmentaciones([segmentation]);
    TestBed.inject(SegmentadorCanalDataService).setSegmentadorCanal(
      await org.client.records('Velmo_obj_segmentadorCanal__c'),
    );
    await org.client.clearRequests();
    details = TestBed.inject(AccountDetailsService);
    details.segmentSelected.set('segmentador-canal');
    const account = new Account({ Id: segmentation['KX_fld_pdv__c'] });
    page = render(AccountSegmentadorCanalPage, { account });
  });

  const selects = () => componentsIn(page, SelectInputNoTitleComponent<string>);
  function selectAnswer(index: number, option: number): void {
    selects()[index].data.set(selects()[index].values()[option].value);
    page.detectChanges();
  }
  const save = () => tap(page, 'Guardar');

  it('clears all later answers when the user changes an answer', async () => {
    [2, 0, 1].forEach((option, index) => selectAnswer(index, option));
    expect(selects()).toHaveLength(3);
    selectAnswer(0, 0);
    selectAnswer(0, 2);
    expect(selects().map((select) => !!select.data())).toEqual([true, false]);
    save();
    expect(org.shownMessages).toEqual([
      'Aviso: Debe seleccionar una respuesta a la ultima pregunta',
    ]);
    await page.whenStable();
    expect(details.segmentSelected()).toBe('segmentador-canal');
    expect(await org.client.requests()).toEqual([]);
  });

  it('shows a message and no save button if the org has no questions', async () => {
    TestBed.inject(SegmentadorCanalDataService).setSegmentadorCanal([]);
    await waitForText(page, 'El segmentador todavía no tiene preguntas.');
    expect(page.nativeElement.querySelector('ion-button')).toBeNull();
  });

  it('closes as soon as the user taps "Guardar", and shows a message later if the org rejects the channel', async () => {
    selectAnswer(0, 1);
    await org.answer('PATCH', { ...failures['refused by status'], delay: 100 });
    save();
    await vi.waitFor(() => expect(details.segmentSelected()).toBe('vision'), { interval: 1 });
    save();
    expect(org.shownMessages).toEqual([]);
    await org.waitForMessages(failedRequestMessage('modificar el canal'));
    const [{ body }, ...others] = await org.writes('PATCH');
    expect(body).toMatchObject({ Velmo_fld_canalSegunGestor__c: 'CH4' });
    expect(others).toEqual([]);
  });
});
