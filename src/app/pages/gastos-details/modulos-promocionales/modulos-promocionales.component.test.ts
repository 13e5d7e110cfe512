import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { failedRequest } from '../../../services/utils/messages';
import { DistribuidoresService } from '../distribuidores.service';
import { ModulosPromocionalesComponent } from './modulos-promocionales.component';

describe('Promotional modules tab', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [DistribuidoresService] }));
  const org = useOrg();

  async function open() {
    const part = TestBed.createComponent(ModulosPromocionalesComponent);
    const screen = part.nativeElement as HTMLElement;
    const distributors = (await org.client.records('KX_obj_relGes__c')).map(
      ({ KX_fld_distribuidor__c }) => KX_fld_distribuidor__c as string,
    );
    return {
      distributors,
      async choose(id: string) {
        TestBed.inject(NotificationsService).showChoice = () => Promise.resolve(id);
        part.detectChanges();
        screen.querySelector('ion-button')!.click();
        await Promise.resolve();
        part.detectChanges();
      },
      shows: (text: string) =>
        vi.waitFor(() => {
          part.detectChanges();
          expect(screen.textContent).toContain(text);
        }),
      text: () => screen.textContent,
      unfold: (place: number) =>
        screen.querySelectorAll<HTMLElement>('.arrow button')[place].click(),
    };
  }

  it('shows the modules of the distributor selected last, and keeps the same rows open', async () => {
    const page = await open();
    const [first, second] = page.distributors;
    await page.shows('Elija un distribuidor');
    await org.answer(first, { delay: 300 });
    await page.choose(first);
    await page.choose(second);
    await page.shows('Terraza de verano');
    page.unfold(1);
    await page.shows('Regalas');

    const skus = await org.client.records('Lum_obj_ModuloSKU__c');
    const modules = await org.client.records('Lum_obj_ModuloPromocional__c');
    const codes = (distributor: string) => {
      const own = modules.filter((one) => one['Lum_fld_Distribuidor__c'] === distributor);
      const opened = own.find((one) => one['Lum_fld_Porcentaje__c'] === 0.1667)!;
      return skus
        .filter((one) => one['Lum_fld_ModuloPromocional__c'] === opened['Id'])
        .map((one) => one['Lum_fld_SKU__c'] as string);
    };
    for (const code of codes(second)) await page.shows(code);
    await org.waitForResponses();
    for (const code of codes(second)) await page.shows(code);

    await org.client.steer({ answers: [] });
    await page.choose(first);
    for (const code of codes(first)) await page.shows(code);
    await page.choose('');
    await page.shows('Elija un distribuidor');
  });

  it('offers a retry if the download fails', async () => {
    const page = await open();
    await org.answer('Lum_obj_ModuloSKU__c', failures['refused by status']);
    await page.choose(page.distributors[0]);
    await page.shows('Volver a intentarlo');
    expect(org.shownMessages).toEqual([failedRequest('descargar los módulos')]);
  });
});
