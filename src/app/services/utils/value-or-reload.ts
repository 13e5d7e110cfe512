import type { ResourceRef } from '@angular/core';

/**
 * Returns the loaded value of a resource. If loading has failed, tries again and returns undefined. The
 * caller must not save anything then, because it would overwrite data in the org that was not loaded.
 */
export function valueOrReload<T>(resource: ResourceRef<T>): T {
  const value = resource.value();
  if (!value) resource.reload();
  return value;
}
