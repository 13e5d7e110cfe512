import { TestBed } from '@angular/core/testing';
import { UserDataService } from './user-data.service';
import { UserRoleDataService } from './user-role-data.service';

describe('User store', () => {
  let store: UserDataService;

  beforeEach(() => {
    TestBed.inject(UserRoleDataService).setUserRoles([
      { Id: 'top', ParentRoleId: null },
      { Id: 'north', ParentRoleId: 'top' },
      { Id: 'south', ParentRoleId: 'top' },
      { Id: 'bilbao', ParentRoleId: 'north' },
    ]);
    store = TestBed.inject(UserDataService);
    store.setUsers([
      { Id: '1', Name: 'Eva', UserRoleId: 'top' },
      { Id: '2', Name: 'Ana', UserRoleId: 'south' },
      { Id: '3', Name: 'Luis', UserRoleId: 'bilbao' },
      { Id: '4', Name: 'Noa', UserRoleId: 'north' },
      { Id: '5', Name: 'Sin rol' },
      { Id: '005000000000006AAA', Name: 'Sol', UserRoleId: 'bilbao' },
    ]);
  });

  it.each([
    ['1', 'Noa Ana'],
    ['3', ''],
    ['5', 'Eva'],
    ['unknown', ''],
  ])('lists the users who report to user %s: "%s"', (id, names) => {
    store.userId = id;
    expect(
      store
        .getChildUsers()
        .map(({ Name }) => Name)
        .join(' '),
    ).toBe(names);
  });

  it.each([
    ['2;unknown;4', 'Ana; Noa; '],
    ['005000000000006;005000000000006AAA', 'Sol; Sol; '],
    ['unknown', ''],
    ['', ''],
  ])('turns the user IDs "%s" into the names "%s"', (ids, names) => {
    expect(store.getNameUserFormated(ids)).toBe(names);
  });
});
