import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';

/**
 * Marks each entry of the browser's history with the user's session. After a sign-out, the history still
 * contains the previous user's pages, which the next user must not open.
 */
@Injectable({ providedIn: 'root' })
export class SessionHistory extends PathLocationStrategy {
  private session = 0;

  beginSession(): void {
    this.session = Date.now();
  }

  /**
   * Whether the current page was opened before the latest sign-in. False if the user has typed the address.
   */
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
