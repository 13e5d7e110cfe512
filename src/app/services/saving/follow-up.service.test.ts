import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { NotificationsService } from '../screen/notifications.service';
import { ChangedElsewhere, deletedElsewhereMessage } from '../utils/messages';
import { FollowUpService, type FollowUp } from './follow-up.service';

describe('FollowUpService', () => {
  const org = useOrg();

  it('does not offer a retry for a record that a colleague has deleted', async () => {
    const service = TestBed.inject(FollowUpService);
    const showAlert = vi.fn().mockResolvedValue(true);
    TestBed.inject(NotificationsService).showAlert = showAlert;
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
    expect(showAlert).not.toHaveBeenCalled();

    expect(
      await service.save('Enviando…', [deleted(), followUp('crear la visita', new Error('lost'))]),
    ).toBe(false);
    expect(showAlert).toHaveBeenCalledOnce();
    expect(service.declined).toEqual([]);
  });
});
