import { Injectable } from '@angular/core';

/** Earliest and latest possible time on the org's clock, in milliseconds. */
export interface OrgTime {
  from: number;
  until: number;
}

/**
 * Tells the time on the org's clock, which can differ from the tablet's. New records are recognized by their
 * creation time, which comes from the org's clock.
 */
@Injectable({ providedIn: 'root' })
export class OrgClock {
  /** Difference between the org's clock and the tablet's. Undefined until a response had a Date header. */
  private difference?: OrgTime;

  /** Current time on the org's clock. Undefined until a response had a Date header. */
  get now(): OrgTime | undefined {
    if (!this.difference) return undefined;
    const now = Date.now();
    return { from: now + this.difference.from, until: now + this.difference.until };
  }

  /**
   * Sets the clock to the Date header of a response that has just arrived. `requestTime` is the tablet's time
   * when the request was sent.
   */
  set(date: string | null | undefined, requestTime: number): void {
    const orgTime = Date.parse(date ?? '');
    // The Date header has no fractions of a second, so the org's real time can be up to a second later.
    if (orgTime)
      this.difference = { from: orgTime - Date.now(), until: orgTime + 1000 - requestTime };
  }
}

/**
 * Whether a record was created between the two times, or up to `tolerance` milliseconds later. False if one
 * of the times is unknown.
 */
export function isCreatedIn(
  { from, until }: Partial<OrgTime>,
  { CreatedDate = '' }: { CreatedDate?: string },
  tolerance = 0,
): boolean {
  const time = Date.parse(CreatedDate);
  // The org stores creation times without fractions of a second.
  return !!from && !!until && time > from - 1000 && time <= until + tolerance;
}
