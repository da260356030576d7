import { inTime } from './inTime.ts';
import { log } from './log.ts';
import { MemoryStore } from './storage.ts';

const NAME = 'protected';
const PATIENCE = 3_000;

/** A text as it lies on the disk. */
interface Sealed {
  start: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

interface Safe {
  base: IDBDatabase;
  key: CryptoKey;
}

/**
 * Texts that nobody may read on the disk, such as what logs a player in. They are encrypted with a key that never
 * leaves the browser's own storage. Read after `open`; without such a storage they last as long as the page.
 */
class ProtectedStore extends MemoryStore {
  private safe: Safe | null = null;
  private writing: Promise<unknown> = Promise.resolve();

  /** Always ends, so that a broken storage can't hold up the start. */
  async open(): Promise<void> {
    if (typeof indexedDB === 'undefined' || !globalThis.crypto?.subtle) return;
    try {
      const [safe, texts] = await inTime(openSafe(), PATIENCE);
      for (const [name, text] of texts) super.set(name, text);
      this.safe = safe;
    } catch (error) {
      log.warn('protected store', error);
    }
  }

  override set(name: string, text: string): void {
    if (this.get(name) === text) return;
    super.set(name, text);
    this.write(async ({ base, key }) => {
      const sealed = await seal(key, text);
      await answer(texts(base, 'readwrite').put(sealed, name));
    });
  }

  override remove(name: string): void {
    super.remove(name);
    this.write(({ base }) => answer(texts(base, 'readwrite').delete(name)));
  }

  /** When all that was set is on the disk. */
  async saved(): Promise<void> {
    await this.writing;
  }

  /** One after another, so that the last word on a name stays the last. */
  private write(act: (safe: Safe) => Promise<unknown>): void {
    const { safe } = this;
    if (!safe) return;
    this.writing = this.writing.then(() => act(safe)).catch((error) => log.warn('protected store', error));
  }
}

export const protectedStore = new ProtectedStore();

async function openSafe(): Promise<[Safe, Map<string, string>]> {
  const opening = indexedDB.open(NAME, 1);
  opening.onupgradeneeded = () => {
    opening.result.createObjectStore('keys');
    opening.result.createObjectStore('texts');
  };
  const base = await answer(opening);
  const key = await ownKey(base);
  const found = new Map<string, string>();
  const store = texts(base, 'readonly');
  const [names, all] = await Promise.all([answer(store.getAllKeys()), answer<Sealed[]>(store.getAll())]);
  for (const [i, sealed] of all.entries()) {
    const text = await unseal(key, sealed).catch(() => null);
    if (text === null) log.warn('protected store: unreadable', names[i]);
    else found.set(String(names[i]), text);
  }
  return [{ base, key }, found];
}

/** The key of this browser, made on the first visit. */
async function ownKey(base: IDBDatabase): Promise<CryptoKey> {
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  const keys = base.transaction('keys', 'readwrite').objectStore('keys');
  const known = await answer<CryptoKey | undefined>(keys.get('own'));
  // Still the same transaction: two pages that open at once end with one key.
  return known ?? answer(keys.put(fresh, 'own')).then(() => fresh);
}

async function seal(key: CryptoKey, text: string): Promise<Sealed> {
  const start = crypto.getRandomValues(new Uint8Array(12));
  return {
    start,
    data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv: start }, key, new TextEncoder().encode(text)),
  };
}

async function unseal(key: CryptoKey, { start, data }: Sealed): Promise<string> {
  return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv: start }, key, data));
}

const texts = (base: IDBDatabase, mode: IDBTransactionMode) => base.transaction('texts', mode).objectStore('texts');

function answer<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((done, fail) => {
    request.onsuccess = () => done(request.result);
    request.onerror = () => fail(request.error);
  });
}
