import { computed, type Signal } from '@angular/core';

/**
 * Returns a signal with what a store finds: `lookup(() => this.contacts.getContactById(this.id()))`. The
 * signal also notifies its readers if a field of the record changes, although the record remains the same
 * object.
 */
export const lookup = <T>(find: () => T): Signal<T> => computed(find, { equal: () => false });
