import { computed, effect, inject, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular';
import type { RecordStore, StoredRecord } from '../../services/data/record-store';

/**
 * Leaves the page of a record, such as a visit, as soon as Velmo notices that a colleague has deleted the record. The
 * user has already seen a message about that. Call this function in the page's constructor.
 */
export function leaveDeletedRecord<T extends StoredRecord>(
  store: RecordStore<T>,
  id: string,
  leave: () => unknown,
): void {
  const modals = inject(ModalController);
  const router = inject(Router);
  const { url } = router;
  const isDeleted = computed(() => store.wasDeleted(id));
  effect(() => {
    // Do nothing if the user has already moved to another page.
    if (!isDeleted() || router.url !== url) return;
    untracked(() => {
      // Close the open dialog, because a form about a deleted record can't be saved any more.
      void modals.getTop().then((modal) => modal?.dismiss());
      leave();
    });
  });
}
