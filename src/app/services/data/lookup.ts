import { computed, type Signal } from '@angular/core';

/**
 * Returns a signal with the result of a search in a store:
 * `lookup(() => this.contacts.getContactById(this.id()))`. Templates and other signals that use it are also
 * updated if only a field of the found record changes.
 */
export const lookup = <T>(find: () => T): Signal<T> => computed(find, { equal: () => false });
