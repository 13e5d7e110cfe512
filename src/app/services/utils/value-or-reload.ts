import type { ResourceRef } from '@angular/core';

/**
 * Returns the value of a resource. If it couldn't be read, starts another attempt and returns undefined, so
 * that callers don't overwrite data that they don't know.
 */
export function valueOrReload<T>(resource: ResourceRef<T>): T {
  const value = resource.value();
  if (!value) resource.reload();
  return value;
}
