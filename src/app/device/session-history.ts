import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';

/** The browser's history, which outlives a sign-out. Each entry carries the session that it belongs to. */
@Injectable({ providedIn: 'root' })
export class SessionHistory extends PathLocationStrategy {
  private session = 0;

  beginSession(): void {
    this.session = Date.now();
  }

  /** A location that was typed is nobody's. */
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
