import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { NotificationsService } from '../screen/notifications.service';
import { PagesService } from '../screen/pages.service';
import { Stores } from '../screen/stores';
import { ChangedElsewhere, deletedElsewhereMessage } from '../utils/messages';
import { FollowUpService, type FollowUp } from './follow-up.service';

describe('FollowUpService', () => {
  const org = useOrg();

  it('does not offer a retry for a record that a colleague has deleted', async () => {
    const service = TestBed.inject(FollowUpService);
    const askForRetry = vi.fn().mockResolvedValue(true);
    TestBed.inject(NotificationsService).askForRetry = askForRetry;
    const followUp = (step: string, ...failures: unknown[]): FollowUp => ({
      task: step,
      save: async (task) => {
        if (!failures.length) return true;
        await (task as (failure: unknown) => unknown)(failures.shift());
        return false;
      },
    });
    const deleted = () => followUp('enviar el plan', new ChangedElsewhere(deletedElsewhereMessage));
    expect(await service.save('Enviando…', [deleted()])).toBe(false);
    expect(org.shownMessages).toEqual([
      `Aviso: No se ha podido completar lo siguiente: enviar el plan.\n${deletedElsewhereMessage}`,
    ]);
    expect(askForRetry).not.toHaveBeenCalled();

    expect(
      await service.save('Enviando…', [deleted(), followUp('crear la visita', new Error('lost'))]),
    ).toBe(false);
    expect(askForRetry).toHaveBeenCalledOnce();
  });

  it.each([
    ['the same user', 'repeats', false, 2],
    ['another user', 'forgets', true, 1],
  ])(
    'if the session expires before a slow step has ended and %s signs in, %s the step',
    async (_user, _verb, isOther, times) => {
      const service = TestBed.inject(FollowUpService);
      const stores = TestBed.inject(Stores);
      let fail = (): void => undefined;
      const save = vi
        .fn()
        .mockImplementationOnce(
          () => new Promise<boolean>((resolve) => (fail = () => resolve(false))),
        )
        .mockResolvedValue(true);
      const steps = [{ task: 'guardar los objetivos', save }];
      const run = TestBed.inject(PagesService).startWork(() =>
        service.saveInBackground('a0X', steps, { object: 'Actividad', name: 'Bar Sol' }),
      );
      await vi.waitFor(() => expect(save).toHaveBeenCalledOnce());
      stores.signOutCount++;
      if (isOther) stores.clearAll();
      const repetition = service.repeatInterrupted();
      fail();
      await Promise.all([run, repetition]);
      expect(save).toHaveBeenCalledTimes(times);
      expect(service.getUnsavedInput()).toEqual([]);
    },
  );
});
