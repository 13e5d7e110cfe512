import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { render, waitForText, tap } from '../../../testing/screen';
import { ContactDataService } from '../../services/data/contact-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { WhenReadDirective } from './when-read.directive';

@Component({
  template: `<p *whenRead="['contacts']">{{ contacts.getContacts().length }} contactos</p>`,
  imports: [WhenReadDirective],
})
class ListComponent {
  protected readonly contacts = TestBed.inject(ContactDataService);
}

describe('List whose records the sign-in could not download', () => {
  const org = useOrg();

  it('shows an error message, and the records after a successful retry', async () => {
    await org.answer('FROM Contact', { drop: true, times: 2 });
    await org.download();
    const list = render(ListComponent);
    // The component has already repeated the download once by itself.
    await waitForText(list, 'No se han podido descargar los contactos.');
    tap(list, 'Volver a intentarlo');
    await waitForText(list, /^[1-9]\d* contactos$/);
  });

  it('prevents tasks that need the records until a new download succeeds', async () => {
    const downloads = TestBed.inject(DownloadsService);
    await org.answer('FROM Contact', { drop: true, times: 2 });
    await org.download();
    expect(await downloads.ensureComplete('eventos')).toBe(true);
    expect(await downloads.ensureComplete('eventos', 'contacts')).toBe(false);
    expect(org.shownMessages).toEqual(['No se han podido descargar los contactos.']);
    expect(await Promise.all([1, 2].map(() => downloads.ensureComplete('contacts')))).toEqual([
      true,
      true,
    ]);
    const requests = (await org.client.requests()).filter(({ url }) =>
      url.includes('FROM Contact'),
    );
    expect(requests).toHaveLength(2);
  });
});
