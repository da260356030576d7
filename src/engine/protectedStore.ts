import { log } from './log.ts';
import { MemoryStore } from './storage.ts';
import { withTimeout } from './withTimeout.ts';

const DATABASE_NAME = 'protected';
const READ_TIMEOUT = 5_000;

/**
 * An encrypted text as stored on disk. `start` is the initialization vector, which is a new random value for each
 * encryption.
 */
interface EncryptedText {
  start: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

interface OpenDatabase {
  base: IDBDatabase;
  key: CryptoKey;
}

/**
 * Encrypted storage for texts that nobody may read on the disk, such as login data. The encryption key never leaves the
 * browser's own storage. Stored texts are available once `waitUntilRead` resolves; in a browser without this storage,
 * texts last only as long as the page.
 */
class ProtectedStore extends MemoryStore {
  private database: Promise<OpenDatabase | null> = Promise.resolve(null);
  private pendingWrites: Promise<unknown> = Promise.resolve();
  /**
   * Names whose texts this page has set or removed. Older texts that are read from disk afterwards must not undo these
   * changes.
   */
  private readonly changedNames = new Set<string>();
  /**
   * For each name, which text on disk this page has last read or written. Each text is identified by its `start`. If
   * another page has stored a newer one meanwhile, `remove` doesn't delete it.
   */
  private readonly known = new Map<string, string>();

  /** Starts reading from disk in the background; `waitUntilRead` waits for the result. */
  open(): void {
    this.database = this.read().catch((error) => {
      log.warn('protected store', error);
      return null;
    });
  }

  /**
   * Waits until the stored texts have been read, or reading them has failed. Returns false if that takes too long; then
   * it isn't known yet what is stored.
   */
  waitUntilRead(): Promise<boolean> {
    return withTimeout(this.database, READ_TIMEOUT).then(
      () => true,
      () => false,
    );
  }

  /** Whether texts are kept after the page is closed. Browsers don't allow this on pages without HTTPS. */
  async isLasting(): Promise<boolean> {
    return (await this.database) !== null;
  }

  /** Keeps a text, and writes it to the disk in the background. */
  override set(name: string, text: string): void {
    super.set(name, text);
    this.changedNames.add(name);
    this.write((database) => this.put(database, name, text));
  }

  /**
   * Writes a text to the disk again, so that other pages no longer delete it. Does nothing if another page has already
   * removed or replaced it there.
   */
  claim(name: string): void {
    this.write(async (database) => {
      const textOnDisk = await requestResult<EncryptedText | undefined>(textStore(database.base, 'readonly').get(name));
      const text = textOnDisk && (await decryptText(database.key, textOnDisk));
      if (text !== undefined && text === this.get(name)) await this.put(database, name, text);
    });
  }

  /**
   * Removes a text, and deletes it from the disk in the background. Another page may have stored a newer text on the
   * disk, which stays there.
   */
  override remove(name: string): void {
    super.remove(name);
    this.changedNames.add(name);
    this.write(async ({ base }) => {
      const store = textStore(base, 'readwrite');
      const textOnDisk = await requestResult<EncryptedText | undefined>(store.get(name));
      // Each text on the disk has another random `start`, which shows whether this page knows the text.
      const isKnown = textOnDisk && `${textOnDisk.start}` === this.known.get(name);
      if (isKnown) await requestResult(store.delete(name));
    });
  }

  /** Opens the database and decrypts all texts in it. Returns null if the browser doesn't support this. */
  private async read(): Promise<OpenDatabase | null> {
    if (typeof indexedDB === 'undefined' || !globalThis.crypto?.subtle) return null;

    const { base, key } = await openDatabase();
    for (const [name, sealed] of await readEncryptedTexts(base)) {
      this.known.set(name, `${sealed.start}`);
      const text = await decryptText(key, sealed).catch(() => null);
      if (text === null) log.warn('protected store: unreadable', name);
      else if (!this.changedNames.has(name)) super.set(name, text);
    }

    return { base, key };
  }

  private async put({ base, key }: OpenDatabase, name: string, text: string): Promise<void> {
    const sealed = await encryptText(key, text);
    this.known.set(name, `${sealed.start}`);
    await requestResult(textStore(base, 'readwrite').put(sealed, name));
  }

  /**
   * Runs writes one after another, so that the last change to a name wins. Does nothing without a database. If a write
   * fails, opens the database again and repeats the write, because Safari may have closed the database while the page
   * was in the background.
   */
  private write(action: (database: OpenDatabase) => Promise<unknown>): void {
    const reopenAndRepeat = async () => {
      const database = await openDatabase();
      this.database = Promise.resolve(database);
      return action(database);
    };

    this.pendingWrites = Promise.all([this.database, this.pendingWrites])
      .then(([database]) => database && action(database).catch(reopenAndRepeat))
      .catch((error) => log.warn('protected store', error));
  }
}

export const protectedStore = new ProtectedStore();

/** Opens the database, which is created on the first visit, together with its encryption key. */
async function openDatabase(): Promise<OpenDatabase> {
  const opening = indexedDB.open(DATABASE_NAME, 1);
  opening.onupgradeneeded = () => {
    opening.result.createObjectStore('keys');
    opening.result.createObjectStore('texts');
  };

  const base = await requestResult(opening);
  return { base, key: await browserKey(base) };
}

async function readEncryptedTexts(base: IDBDatabase): Promise<[string, EncryptedText][]> {
  const store = textStore(base, 'readonly');
  const [names, all] = await Promise.all([
    requestResult(store.getAllKeys()),
    requestResult<EncryptedText[]>(store.getAll()),
  ]);
  return all.map((sealed, index) => [String(names[index]), sealed]);
}

/** Returns this browser's encryption key, which is created on the first visit. */
async function browserKey(base: IDBDatabase): Promise<CryptoKey> {
  // Created in any case, because waiting for it later would end the transaction.
  const newKey = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);

  const keys = base.transaction('keys', 'readwrite').objectStore('keys');
  const known = await requestResult<unknown>(keys.get('own'));
  // Damaged or copied browser data may hold something else here. It has to be replaced, or nothing could ever be
  // stored.
  if (known instanceof CryptoKey) return known;

  // This is still the same transaction, so two pages that open at the same time end up with the same key.
  await requestResult(keys.put(newKey, 'own'));

  return newKey;
}

async function encryptText(key: CryptoKey, text: string): Promise<EncryptedText> {
  const start = crypto.getRandomValues(new Uint8Array(12));
  const bytes = new TextEncoder().encode(text);
  const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv: start }, key, bytes);
  return { start, data };
}

async function decryptText(key: CryptoKey, { start, data }: EncryptedText): Promise<string> {
  const bytes = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: start }, key, data);
  return new TextDecoder().decode(bytes);
}

const textStore = (base: IDBDatabase, mode: IDBTransactionMode) => base.transaction('texts', mode).objectStore('texts');

/** Converts a request to the database to a promise of its result. */
function requestResult<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((done, fail) => {
    request.onsuccess = () => done(request.result);
    request.onerror = () => fail(request.error);
  });
}
