import { log } from './log.ts';

/**
 * Storage for texts that are kept after the page or app is closed. It never throws an error: if the device's storage is
 * full or blocked, new texts are kept only while the page is open.
 */
export interface TextStore {
  get(key: string): string | null;
  set(key: string, text: string): void;
  remove(key: string): void;
  keys(): string[];
}

export class MemoryStore implements TextStore {
  private readonly entries = new Map<string, string>();

  get(key: string): string | null {
    return this.entries.get(key) ?? null;
  }

  set(key: string, text: string): void {
    this.entries.set(key, text);
  }

  remove(key: string): void {
    this.entries.delete(key);
  }

  keys(): string[] {
    return [...this.entries.keys()];
  }
}

/**
 * Entries that the device refuses to store, for example because its storage is full, are kept in memory while the game
 * is open, so that a ticked box stays ticked.
 */
export class DeviceStore implements TextStore {
  private readonly refused = new MemoryStore();

  /** The functions of `device` may throw errors. */
  constructor(private readonly device: TextStore) {}

  get(key: string): string | null {
    return this.refused.get(key) ?? tryStorage(key, () => this.device.get(key)) ?? null;
  }

  set(key: string, text: string): void {
    this.refused.set(key, text);
    tryStorage(key, () => {
      this.device.set(key, text);
      this.refused.remove(key);
    });
  }

  remove(key: string): void {
    this.refused.remove(key);
    tryStorage(key, () => this.device.remove(key));
  }

  keys(): string[] {
    const savedKeys = tryStorage('', () => this.device.keys()) ?? [];
    return [...new Set([...savedKeys, ...this.refused.keys()])];
  }
}

/**
 * Returns the browser's storage, or one in memory if the player has blocked it: then even accessing `localStorage`
 * throws an error.
 */
export function pageStorage(): TextStore {
  try {
    const area = localStorage;
    return new DeviceStore({
      get: (key) => area.getItem(key),
      set: (key, text) => area.setItem(key, text),
      remove: (key) => area.removeItem(key),
      keys: () => Object.keys(area),
    });
  } catch {
    return new MemoryStore();
  }
}

/** Runs an action that the device may refuse. If it does, logs a warning and returns undefined. */
function tryStorage<T>(key: string, action: () => T): T | undefined {
  try {
    return action();
  } catch (error) {
    log.warn('storage', key, error);
    return undefined;
  }
}

/** The storage in use: in memory until the page sets the browser's or the platform's own. */
export let storage: TextStore = new MemoryStore();

export function setStorage<S extends TextStore>(next: S): S {
  storage = next;
  return next;
}
