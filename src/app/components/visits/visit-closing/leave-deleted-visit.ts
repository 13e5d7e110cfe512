import { computed, effect, inject, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular';
import { EventDataService } from '../../../services/data/event-data.service';
import { isAlive } from '../../../services/data/record-store';

/**
 * Leaves the page of a visit if it turns out that a colleague has deleted the visit. The user has already
 * been told. Call this function while the page is being created.
 */
export function leaveDeletedVisit(id: string, leave: () => unknown): void {
  const events = inject(EventDataService);
  const modals = inject(ModalController);
  const router = inject(Router);
  const { url } = router;
  const isDeleted = computed(() => {
    const visit = events.getEventById(id);
    return !!visit && !isAlive(visit);
  });
  effect(() => {
    // The user may be on another page by now.
    if (!isDeleted() || router.url !== url) return;
    untracked(() => {
      // Forms about the visit can't be saved any more.
      void modals.getTop().then((modal) => modal?.dismiss());
      leave();
    });
  });
}
