import { computed, type Signal } from '@angular/core';

/**
 * What a store finds, as a signal: `lookup(() => this.contacts.getContactById(this.id()))`. Whoever reads it
 * notices a change inside the record too, which stays the same object.
 */
export const lookup = <T>(find: () => T): Signal<T> => computed(find, { equal: () => false });
