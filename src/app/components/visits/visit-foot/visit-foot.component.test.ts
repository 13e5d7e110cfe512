import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { render, tap } from '../../../../testing/screen';
import { EnlaceDataService } from '../../../services/data/enlace-data.service';
import { WebviewService } from '../../../services/screen/webview.service';
import { VisitFootComponent } from './visit-foot.component';

describe('Visit footer', () => {
  useOrg();

  it('opens the survey if the user taps "Cualifica tu PdV"', async () => {
    const URL__c = 'https://encuestas.example/visita';
    TestBed.inject(EnlaceDataService).set([{ Name: 'encuestaVisita', URL__c, Activo__c: true }]);
    const open = vi.spyOn(TestBed.inject(WebviewService), 'openSafari').mockResolvedValue(true);
    tap(render(VisitFootComponent, { visitButtons: ['Cualifica tu PdV'] }), 'Cualifica tu PdV');
    await vi.waitFor(() => expect(open).toHaveBeenCalledExactlyOnceWith(URL__c));
  });
});
