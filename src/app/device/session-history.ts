import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';

/** Marks entries of the browser's history with their session, because the history outlives a sign-out. */
@Injectable({ providedIn: 'root' })
export class SessionHistory extends PathLocationStrategy {
  private session = 0;

  beginSession(): void {
    this.session = Date.now();
  }

  /** Whether the current entry is from before the last sign-in. False for an address that the user typed. */
  isOfEarlierSession(): boolean {
    const entry = this.getState() as { session?: number } | null;
    return !!entry && entry.session !== this.session;
  }

  override pushState(state: object, title: string, url: string, query: string): void {
    super.pushState({ ...state, session: this.session }, title, url, query);
  }

  override replaceState(state: object, title: string, url: string, query: string): void {
    super.replaceState({ ...state, session: this.session }, title, url, query);
  }
}
