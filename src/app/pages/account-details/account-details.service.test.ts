import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import type { AccountView } from '../../services/screen/screens.service';
import { AccountDetailsService, VolumePage } from './account-details.service';

describe('AccountDetailsService', () => {
  const createService = () => TestBed.runInInjectionContext(() => new AccountDetailsService());

  it('keeps a separate state for each open account, but remembers the selected page of the PICOS tab for all accounts together', () => {
    const [firstService, secondService] = [createService(), createService()];
    firstService.selectMainTab('volumen');
    firstService.ph1Selected.set([{ value: 'PH1', label: 'PH1' }]);
    firstService.tabSelectedPicos.set(2);
    expect([secondService.segmentSelected(), secondService.ph1Selected()]).toEqual([
      'vision',
      null,
    ]);
    expect(secondService.tabSelectedPicos()).toBe(2);
  });

  it('opens the volumes tab on its first page, even if the user last looked at another page of this tab', () => {
    const service = createService();
    service.optVolume.set(VolumePage.ProfitAndLoss);
    service.selectMainTab('volumen');
    expect([service.segmentSelected(), service.optVolume()]).toEqual([
      'volumen',
      VolumePage.General,
    ]);
  });

  it('keeps the tab "Datos y Segmentación" selected while the user opens two segmenters from it, and goes back from the second one directly to this tab', () => {
    const service = createService();
    const views: [AccountView, name?: string][] = [
      ['vision', 'Visión global'],
      ['datos', 'Datos y Segmentación'],
      ['segmentador-canal'],
      ['vision-segmentador'],
    ];
    service.pages.set(views.map(([view, name]) => ({ view, name, load: vi.fn() })));
    const selectedTab = () => service.tab()?.name;
    service.selectMainTab('datos');
    service.tabSelectedInfo.set(1);
    expect([selectedTab(), service.goBack()]).toEqual(['Datos y Segmentación', false]);
    service.segmentSelected.set('segmentador-canal');
    expect(selectedTab()).toBe('Datos y Segmentación');
    service.segmentSelected.set('vision-segmentador');
    expect([selectedTab(), service.goBack()]).toEqual(['Datos y Segmentación', true]);
    expect([service.segmentSelected(), service.tabSelectedInfo()]).toEqual(['datos', 1]);
    expect(service.goBack()).toBe(false);
  });

  describe('gotToPlanes', () => {
    const org = useOrg();

    it('loads the PH1 codes of the account, and leaves the list of codes empty if the request fails', async () => {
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
      const service = createService();
      await service.gotToPlanes('001S');
      expect(service.ph1Selected()).toEqual([
        { value: 'PH-2', label: 'PH-2' },
        { value: 'PH-1', label: 'PH-1' },
      ]);

      await org.answer('KX_obj_origen__c', failures['cut off']);
      const request = service.gotToPlanes('001L');
      expect(service.ph1Selected()).toBeNull();
      await request;
      expect(service.ph1Selected()).toEqual([]);
      expect(org.loadingTexts).toEqual(['Cargando PH1', 'Cargando PH1']);
      expect(org.shownMessages.join()).toContain('Error en la peticion para obtener los PH1');
    });
  });
});
