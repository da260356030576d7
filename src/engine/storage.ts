import { log } from './log.ts';

/** Text entries that outlive the process. Never throws: a full or blocked store loses the entry after a log line. */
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

class BrowserStore implements TextStore {
  constructor(private readonly area: Storage) {}

  get(key: string): string | null {
    return guard(key, () => this.area.getItem(key)) ?? null;
  }

  set(key: string, text: string): void {
    guard(key, () => this.area.setItem(key, text));
  }

  remove(key: string): void {
    guard(key, () => this.area.removeItem(key));
  }

  keys(): string[] {
    return guard('', () => Object.keys(this.area)) ?? [];
  }
}

/** Where the player has forbidden it to keep anything, even asking for the browser's storage fails. */
export function pageStorage(): TextStore {
  try {
    return new BrowserStore(localStorage);
  } catch {
    return new MemoryStore();
  }
}

function guard<T>(key: string, act: () => T): T | undefined {
  try {
    return act();
  } catch (error) {
    log.warn('storage', key, error);
    return undefined;
  }
}

/** The store in use: in memory until the page gives the browser's or the platform's own. */
export let storage: TextStore = new MemoryStore();

export function useStorage<S extends TextStore>(next: S): S {
  storage = next;
  return next;
}
