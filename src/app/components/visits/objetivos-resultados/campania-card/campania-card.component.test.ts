import { TestBed } from '@angular/core/testing';
import { environment } from '../../../../../environments/environment';
import { failures, useOrg } from '../../../../../testing/org';
import { button, waitForText, tap, texts } from '../../../../../testing/screen';
import { CampaniaHija } from '../../../../models/campaign';
import { Event } from '../../../../models/event';
import { UserDataService } from '../../../../services/data/user-data.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { CampaniaDataService } from '../../../../services/visits/campania-data.service';
import { CampaniaCardComponent } from './campania-card.component';

describe('Campaigns card of a visit', () => {
  const org = useOrg();
  let show: (visit: string, state?: string) => void;
  let screen: HTMLElement;

  beforeEach(async () => {
    const child = {
      CampaniaPadre__c: 'a1',
      OwnerId: TestBed.inject(UserDataService).userId,
      Velmo_fld_pdv__c: 'bar',
      Velmo_fld_idVisitaSalesforce__c: '00U',
    };
    await org.client.steer({
      records: {
        Account: [{ Id: 'bar' }],
        Velmo_obj_Campanias__c: [
          { Id: 'a1', Name: 'Terrazas', Velmo_fld_Activo__c: true },
          { Id: 'a2', Name: 'Tapas', Velmo_fld_Activo__c: true },
          { Id: 'a3', ...child },
          { Id: 'a4', ...child, CampaniaPadre__c: 'a2' },
        ],
      },
    });
    const fixture = TestBed.createComponent(CampaniaCardComponent);
    screen = fixture.nativeElement as HTMLElement;
    show = (Id, Velmo_fld_estado__c = '1') => {
      const visit = new Event({ Id, Velmo_fld_cuenta__c: 'bar', Velmo_fld_estado__c });
      fixture.componentRef.setInput('eventSF', visit);
      fixture.autoDetectChanges();
    };
  });

  const waitForCards = (...names: string[]) =>
    vi.waitFor(() => expect(texts(screen, 'li b')).toEqual(names));

  it("never shows the campaigns of another visit, even if those of the current visit can't be downloaded", async () => {
    show('00U');
    await waitForText(screen, 'Cargando');
    await waitForCards('Terrazas', 'Tapas');

    await org.answer('FROM Velmo_obj_Campanias__c', { drop: true });
    show('00V');
    await waitForCards();
    await waitForText(screen, 'No se han podido descargar');
    await org.client.steer({ answers: [] });
    tap(screen, 'Volver a intentarlo');
    await waitForText(screen, 'La visita no tiene campañas');
  });

  it.each(Object.entries(failures))(
    "keeps a campaign in the list if the org doesn't delete it: %s",
    async (_, failure) => {
      show('00U');
      await waitForCards('Terrazas', 'Tapas');
      await org.answer('DELETE', failure);
      tap(screen, 'Eliminar Terrazas');
      await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
      await waitForCards('Terrazas', 'Tapas');

      // If the campaigns can't be downloaded again, the card keeps the campaigns that it has shown so far.
      await org.answer('FROM Velmo_obj_Campanias__c', failure);
      tap(screen, 'Eliminar Terrazas');
      await waitForCards('Tapas');
      await waitForText(screen, 'No se han podido descargar');
      await waitForCards('Tapas');
    },
  );

  it('refreshes when the user adds a campaign', async () => {
    show('00V');
    await waitForText(screen, 'Añádalas con «Campañas»');
    const campaign = Object.assign(new CampaniaHija({ campaniaId: 'a2' }), {
      Velmo_fld_pdv__c: 'bar',
      Velmo_fld_idVisitaSalesforce__c: '00V',
    });
    expect(await TestBed.inject(CampaniaDataService).createCamp([campaign])).toEqual([]);
    await waitForCards('Tapas');
  });

  it('links to the campaigns in the org, even if the visit is closed', async () => {
    const openSafari = vi
      .spyOn(TestBed.inject(WebviewService), 'openSafari')
      .mockResolvedValue(true);
    show('00U', '3');
    await waitForCards('Terrazas', 'Tapas');
    expect(button(screen, 'Eliminar Terrazas')).toBeUndefined();
    tap(screen, 'ACCEDER A CAMPAÑA');
    expect(openSafari).toHaveBeenCalledWith(`${environment.recordPageUrl}a3`);
  });
});
