import { TestBed } from '@angular/core/testing';
import { render, texts } from '../../../testing/screen';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { ExternalLinksPage } from './external-links.page';

describe('External links page', () => {
  it('shows a notice if no link is active, and shows a link as soon as it becomes active', () => {
    const links = TestBed.inject(EnlaceDataService);
    const link = { Name: 'tapforge', URL__c: 'https://tf.example' };
    links.setEnlaces([{ ...link, Activo__c: false }]);
    const page = render(ExternalLinksPage);
    expect(texts(page, 'main')).toEqual([expect.stringContaining('No hay enlaces disponibles')]);
    links.setEnlaces([{ ...link, Activo__c: true }]);
    page.detectChanges();
    expect(texts(page, 'main')).toEqual(['TAP FORGE']);
  });
});
