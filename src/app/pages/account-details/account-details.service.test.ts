import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import type { AccountView } from '../../services/screen/screens.service';
import { AccountDetailsService, VolumePage } from './account-details.service';

describe('AccountDetailsService', () => {
  const open = () => TestBed.runInInjectionContext(() => new AccountDetailsService());

  it('keeps the state of each account page separate, except for the last selected PICOS page', () => {
    const [below, above] = [open(), open()];
    below.selectMainTab('volumen');
    below.ph1Selected.set([{ value: 'PH1', label: 'PH1' }]);
    below.tabSelectedPicos.set(2);
    expect([above.segmentSelected(), above.ph1Selected()]).toEqual(['vision', null]);
    expect(above.tabSelectedPicos()).toBe(2);
  });

  it('opens each tab on its first page', () => {
    const page = open();
    page.optVolume.set(VolumePage.ProfitAndLoss);
    page.selectMainTab('volumen');
    expect([page.segmentSelected(), page.optVolume()]).toEqual(['volumen', VolumePage.General]);
  });

  it('keeps the tab selected while one of its inner pages is open, and goes back to it in one step', () => {
    const page = open();
    const views: [AccountView, name?: string][] = [
      ['vision', 'Visión global'],
      ['datos', 'Datos y Segmentación'],
      ['segmentador-canal'],
      ['vision-segmentador'],
    ];
    page.pages.set(views.map(([view, name]) => ({ view, name, load: vi.fn() })));
    const marked = () => page.tab()?.name;
    page.selectMainTab('datos');
    page.tabSelectedInfo.set(1);
    expect([marked(), page.goBack()]).toEqual(['Datos y Segmentación', false]);
    page.segmentSelected.set('segmentador-canal');
    expect(marked()).toBe('Datos y Segmentación');
    page.segmentSelected.set('vision-segmentador');
    expect([marked(), page.goBack()]).toEqual(['Datos y Segmentación', true]);
    expect([page.segmentSelected(), page.tabSelectedInfo()]).toEqual(['datos', 1]);
    expect(page.goBack()).toBe(false);
  });

  describe('gotToPlanes', () => {
    const org = useOrg();

    it('loads the PH1 codes of the account, and leaves the list empty if the request fails', async () => {
      const code = (KX_fld_id__c: string, KX_fld_pdv__c: string, KX_fld_tipo__c = 'ZPH1') => ({
        KX_fld_id__c,
        KX_fld_pdv__c,
        KX_fld_tipo__c,
      });
      await org.client.steer({
        records: {
          Account: [{ Id: '001S' }, { Id: '001L' }],
          KX_obj_origen__c: [
            code('PH-2', '001S'),
            code('PH-1', '001S'),
            code('PH-3', '001S', 'ZCRM'),
            code('PH-4', '001L'),
          ],
        },
      });
      const page = open();
      await page.gotToPlanes('001S');
      expect(page.ph1Selected()).toEqual([
        { value: 'PH-2', label: 'PH-2' },
        { value: 'PH-1', label: 'PH-1' },
      ]);

      await org.answer('KX_obj_origen__c', failures['cut off']);
      const reading = page.gotToPlanes('001L');
      expect(page.ph1Selected()).toBeNull();
      await reading;
      expect(page.ph1Selected()).toEqual([]);
      expect(org.loading).toEqual(['Cargando PH1', 'Cargando PH1']);
      expect(org.shownMessages.join()).toContain('Error en la peticion para obtener los PH1');
    });
  });
});
