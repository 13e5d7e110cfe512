import type { ResourceRef } from '@angular/core';

/** What was read. Where that has failed it is tried again: nothing is sent in the place of what nobody knows. */
export function ensureRead<T>(held: ResourceRef<T>): T {
  const value = held.value();
  if (!value) held.reload();
  return value;
}
