import { TestBed } from '@angular/core/testing';
import { MenuController } from '@ionic/angular';
import { SidePanelsService } from './side-panels.service';

describe('Side panels', () => {
  it.each([
    ['return the focus to the button that has opened them', [], 'BUTTON'],
    ['leave the focus in a message that has opened meanwhile', ['ion-alert'], 'INPUT'],
  ])('%s', async (_, dialogs, focused) => {
    const panel = document.createElement('ion-menu');
    const menus = { enable: vi.fn(), get: () => Promise.resolve(panel), open: vi.fn() };
    TestBed.configureTestingModule({ providers: [{ provide: MenuController, useValue: menus }] });
    const [button, field] = ['button', 'input'].map((name) => document.createElement(name));
    document.body.append(button, field);
    button.focus();
    await TestBed.inject(SidePanelsService).open('panel');
    field.focus();
    const messages = dialogs.map((name) => document.createElement(name));
    document.body.append(...messages);
    panel.dispatchEvent(new Event('ionDidClose'));
    expect(document.activeElement?.tagName).toBe(focused);
    for (const element of [button, field, ...messages]) element.remove();
  });
});
