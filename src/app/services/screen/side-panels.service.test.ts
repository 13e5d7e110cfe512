import { TestBed } from '@angular/core/testing';
import { MenuController } from '@ionic/angular';
import { SidePanelsService } from './side-panels.service';

describe('Side panels', () => {
  it.each([
    ['return the focus to the button that has opened them', [], 1],
    ['leave the focus in a message that has opened meanwhile', ['ion-alert'], 0],
  ])('%s', async (_, messages, focusCount) => {
    const panel = document.createElement('ion-menu');
    const menus = { enable: vi.fn(), get: () => Promise.resolve(panel), open: vi.fn() };
    TestBed.configureTestingModule({ providers: [{ provide: MenuController, useValue: menus }] });
    const button = document.createElement('button');
    document.body.replaceChildren(button);
    onTestFinished(() => document.body.replaceChildren());
    button.focus();
    await TestBed.inject(SidePanelsService).open('panel');

    document.body.append(...messages.map((name) => document.createElement(name)));
    const focus = vi.spyOn(button, 'focus');
    panel.dispatchEvent(new Event('ionDidClose'));
    expect(focus).toHaveBeenCalledTimes(focusCount);
  });
});
