import { log } from './log.ts';

/** Text entries that outlive the process. Never throws: what a full or blocked store refuses lasts as long as the page. */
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

/** What the browser refuses to keep is still there as long as the page: a box that was ticked stays ticked. */
class BrowserStore implements TextStore {
  private readonly refused = new MemoryStore();

  constructor(private readonly area: Storage) {}

  get(key: string): string | null {
    return this.refused.get(key) ?? guard(key, () => this.area.getItem(key)) ?? null;
  }

  set(key: string, text: string): void {
    this.refused.set(key, text);
    guard(key, () => {
      this.area.setItem(key, text);
      this.refused.remove(key);
    });
  }

  remove(key: string): void {
    this.refused.remove(key);
    guard(key, () => this.area.removeItem(key));
  }

  keys(): string[] {
    const kept = guard('', () => Object.keys(this.area)) ?? [];
    return [...new Set([...kept, ...this.refused.keys()])];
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
