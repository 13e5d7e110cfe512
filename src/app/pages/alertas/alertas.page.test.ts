import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { render, texts } from '../../../testing/screen';
import { AccountDataService } from '../../services/data/account-data.service';
import { UserDataService } from '../../services/data/user-data.service';
import { WallDataService } from '../../services/data/wall-data.service';
import { shortId } from '../../services/utils/short-id';
import { AlertasPage } from './alertas.page';

describe('Messages page', () => {
  useOrg();

  it('lists only messages that are addressed to the user and belong to one of their accounts, oldest first', () => {
    const users = TestBed.inject(UserDataService);
    users.setUsers([{ Id: 'eva', Name: 'Eva Gil' }]);
    TestBed.inject(AccountDataService).set([
      { Id: 'bar', Name: 'Bar Sol' },
      { Id: 'pub', Name: 'Pub Luna' },
    ]);
    const walls = TestBed.inject(WallDataService);
    const message = (
      [Asunto__c, Velmo_fld_cuenta__c, Remitente__c]: string[],
      day: number,
      Destinatario__c = `eva;${users.userId}`,
    ) => ({
      Id: Asunto__c,
      Asunto__c,
      Velmo_fld_cuenta__c,
      Remitente__c,
      Destinatario__c,
      CreatedDate: `2026-03-0${day}T10:00:00.000+0000`,
      // The time of each message is noon, so that the page shows the same date in almost every time zone.
      Fecha_Hora__c: `2026-03-0${day}T12:00:00.000+0000`,
    });
    walls.setElementsInWall([
      message(['third', 'bar', 'eva'], 3),
      // The IDs of recipients can have the short form.
      message(['first', 'pub', 'nobody'], 1, shortId(users.userId)),
      message(['foreign account', 'other', 'eva'], 2),
      message(['for another', 'bar', 'eva'], 2, 'eva'),
      message(['fourth', 'pub', 'eva'], 3),
      message(['deleted', 'bar', 'eva'], 1),
    ]);
    walls.noteDeleted(walls.find('deleted')!);

    const fixture = render(AlertasPage);
    const rows = () =>
      [...(fixture.nativeElement as HTMLElement).querySelectorAll('tr')].map((row) =>
        texts(row, 'td').join('|'),
      );
    expect(rows()).toEqual([
      '|CuentaPub Luna|01/03/2026first|Remitente–|IR AL PDV',
      '|CuentaBar Sol|03/03/2026third|RemitenteEva Gil|IR AL PDV',
      '|CuentaPub Luna|03/03/2026fourth|RemitenteEva Gil|IR AL PDV',
    ]);
    walls.setElementsInWall([]);
    fixture.detectChanges();
    expect(rows()).toEqual(['No tiene mensajes.']);
  });
});
