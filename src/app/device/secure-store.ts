import { Injectable } from '@angular/core';
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { Capacitor } from '@capacitor/core';

/** Stores the password and the tokens of the signed-in user. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new KeychainStore() : new MemoryStore()),
})
export abstract class SecureStore {
  abstract get(key: string): Promise<string | null>;
  abstract set(key: string, value: string): Promise<void>;
  abstract clear(): Promise<void>;
}

/** Stores the values in the tablet's own store for credentials. */
class KeychainStore implements SecureStore {
  get = (key: string) => SecureStorage.getItem(key);
  set = (key: string, value: string) => SecureStorage.setItem(key, value);
  clear = () => SecureStorage.clear();
}

/**
 * Keeps the values in memory until the page is closed, because browsers have no safe place to store
 * passwords.
 */
class MemoryStore implements SecureStore {
  private readonly values = new Map<string, string>();

  async get(key: string): Promise<string | null> {
    return this.values.get(key) ?? null;
  }

  async set(key: string, value: string): Promise<void> {
    this.values.set(key, value);
  }

  async clear(): Promise<void> {
    this.values.clear();
  }
}
