/*
 * Checks the promotional modules tab against a test org: a late answer for the previous
 * distributor, rows that stay expanded, and the retry offer after a failed download. The `open`
 * helper creates the component and returns functions that choose a distributor, open a row and
 * wait for text. Nothing is downloaded before a distributor is selected, so each test prepares the
 * org's answers between `open` and the selection.
 */
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import { DistribuidoresService } from '../distribuidores.service';
import { ModulosPromocionalesComponent } from './modulos-promocionales.component';

describe('Promotional modules tab', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [DistribuidoresService] }));
  const org = useOrg();

  async function open() {
    const fixture = TestBed.createComponent(ModulosPromocionalesComponent);
    const screen = fixture.nativeElement as HTMLElement;
    const distributors = (await org.client.records('KX_obj_relGes__c')).map(
      ({ KX_fld_distribuidor__c }) => KX_fld_distribuidor__c as string,
    );
    return {
      distributors,
      async selectDistributor(id: string) {
        // The choice dialog is replaced before the click, so that the tap resolves at once with
        // this ID instead of waiting for a user.
        TestBed.inject(NotificationsService).showChoice = () => Promise.resolve(id);
        fixture.detectChanges();
        screen.querySelector('ion-button')!.click();
        // Lets the component receive the resolved choice before the next change detection renders
        // it.
        await Promise.resolve();
        fixture.detectChanges();
      },
      waitForText: (text: string) =>
        vi.waitFor(() => {
          fixture.detectChanges();
          expect(screen.textContent).toContain(text);
        }),
      text: () => screen.textContent,
      openRow: (index: number) =>
        screen.querySelectorAll<HTMLElement>('.arrow button')[index].click(),
    };
  }

  it('ignores a late response for the previous distributor, and keeps rows expanded if the user selects another distributor', async () => {
    const page = await open();
    const [first, second] = page.distributors;
    await page.waitForText('Elija un distribuidor');
    // The delay keeps the first answer pending while the second distributor is selected.
    await org.answer(first, { delay: 300 });
    await page.selectDistributor(first);
    await page.selectDistributor(second);
    await page.waitForText('Terraza de verano');
    page.openRow(1);
    await page.waitForText('Regalas');

    const skus = await org.client.records('Lum_obj_ModuloSKU__c');
    const modules = await org.client.records('Lum_obj_ModuloPromocional__c');
    const codes = (distributor: string) => {
      const ownModules = modules.filter(
        (module) => module['Lum_fld_Distribuidor__c'] === distributor,
      );
      // The percentage is stored as a fraction, so 0.1667 is 16.67 %. Both distributors need such
      // a module, or reading its ID throws.
      const openedModule = ownModules.find((module) => module['Lum_fld_Porcentaje__c'] === 0.1667)!;
      return skus
        .filter((sku) => sku['Lum_fld_ModuloPromocional__c'] === openedModule['Id'])
        .map((sku) => sku['Lum_fld_SKU__c'] as string);
    };
    for (const code of codes(second)) await page.waitForText(code);
    // By now the late answer has arrived too, so the check is repeated: the codes of the second
    // distributor must still be there.
    await org.waitForResponses();
    for (const code of codes(second)) await page.waitForText(code);

    await org.client.steer({ answers: [] });
    // No row is tapped again: the products appear only if the row is still expanded.
    await page.selectDistributor(first);
    for (const code of codes(first)) await page.waitForText(code);
    await page.selectDistributor('');
    await page.waitForText('Elija un distribuidor');
  });

  it('offers to retry a failed download', async () => {
    const page = await open();
    // Only the products are refused. The modules download succeeds, so the failure comes from the
    // second step.
    await org.answer('Lum_obj_ModuloSKU__c', failures['refused by status']);
    await page.selectDistributor(page.distributors[0]);
    await page.waitForText('Volver a intentarlo');
    expect(org.shownMessages).toEqual([failedRequestMessage('descargar los módulos')]);
  });
});
