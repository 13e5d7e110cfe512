import { computed, effect, inject, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular';
import { EventDataService } from '../../../services/data/event-data.service';

/**
 * Leaves the page of a visit as soon as Velmo notices that a colleague has deleted the visit. The user has
 * already seen a message about that. Call this function in the page's constructor.
 */
export function leaveDeletedVisit(id: string, leave: () => unknown): void {
  const events = inject(EventDataService);
  const modals = inject(ModalController);
  const router = inject(Router);
  const { url } = router;
  const isDeleted = computed(() => events.wasDeleted(id));
  effect(() => {
    // Do nothing if the user has already moved to another page.
    if (!isDeleted() || router.url !== url) return;
    untracked(() => {
      // Close the open dialog, because a form about a deleted visit can't be saved any more.
      void modals.getTop().then((modal) => modal?.dismiss());
      leave();
    });
  });
}
