import { inTime } from './inTime.ts';
import { log } from './log.ts';
import { MemoryStore } from './storage.ts';

const NAME = 'protected';
const PATIENCE = 5_000;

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
 * leaves the browser's own storage. Read when `answered`; without such a storage they last as long as the page.
 */
class ProtectedStore extends MemoryStore {
  private safe: Promise<Safe | null> = Promise.resolve(null);
  private writing: Promise<unknown> = Promise.resolve();
  /** What this page has set or removed: a late answer of the disk must not bring back what was there before. */
  private readonly changed = new Set<string>();
  /** By name, how the text on the disk began when this page last read or wrote it. */
  private readonly known = new Map<string, string>();

  /** Begins to read the disk; nothing waits for it but who asks whether it has `answered`. */
  open(): void {
    this.safe = this.read().catch((error) => {
      log.warn('protected store', error);
      return null;
    });
  }

  /** False when the disk still owes the answer after a while: then nobody knows yet what it holds. */
  answered(): Promise<boolean> {
    return inTime(this.safe, PATIENCE).then(
      () => true,
      () => false,
    );
  }

  override set(name: string, text: string): void {
    super.set(name, text);
    this.changed.add(name);
    this.write(async ({ base, key }) => {
      const sealed = await seal(key, text);
      this.known.set(name, `${sealed.start}`);
      await answer(texts(base, 'readwrite').put(sealed, name));
    });
  }

  /** On the disk only what this page knows: another page may have written its own since. */
  override remove(name: string): void {
    super.remove(name);
    this.changed.add(name);
    this.write(async ({ base }) => {
      const store = texts(base, 'readwrite');
      const sealed = await answer<Sealed | undefined>(store.get(name));
      if (sealed && `${sealed.start}` === this.known.get(name)) await answer(store.delete(name));
    });
  }

  private async read(): Promise<Safe | null> {
    if (typeof indexedDB === 'undefined' || !globalThis.crypto?.subtle) return null;
    const { base, key } = await openSafe();
    for (const [name, sealed] of await sealedTexts(base)) {
      this.known.set(name, `${sealed.start}`);
      const text = await unseal(key, sealed).catch(() => null);
      if (text === null) log.warn('protected store: unreadable', name);
      else if (!this.changed.has(name)) super.set(name, text);
    }
    return { base, key };
  }

  /** One after another, so that the last word on a name stays the last. */
  private write(act: (safe: Safe) => Promise<unknown>): void {
    this.writing = Promise.all([this.safe, this.writing])
      .then(([safe]) => safe && act(safe))
      .catch((error) => log.warn('protected store', error));
  }
}

export const protectedStore = new ProtectedStore();

async function openSafe(): Promise<Safe> {
  const opening = indexedDB.open(NAME, 1);
  opening.onupgradeneeded = () => {
    opening.result.createObjectStore('keys');
    opening.result.createObjectStore('texts');
  };
  const base = await answer(opening);
  return { base, key: await ownKey(base) };
}

async function sealedTexts(base: IDBDatabase): Promise<[string, Sealed][]> {
  const store = texts(base, 'readonly');
  const [names, all] = await Promise.all([answer(store.getAllKeys()), answer<Sealed[]>(store.getAll())]);
  return all.map((sealed, i) => [String(names[i]), sealed]);
}

/** The key of this browser, made on the first visit. */
async function ownKey(base: IDBDatabase): Promise<CryptoKey> {
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  const keys = base.transaction('keys', 'readwrite').objectStore('keys');
  const known = await answer<unknown>(keys.get('own'));
  // A browser whose data were damaged or copied may have something else there, which would keep nothing for ever.
  if (known instanceof CryptoKey) return known;
  // Still the same transaction: two pages that open at once end with one key.
  await answer(keys.put(fresh, 'own'));
  return fresh;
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
