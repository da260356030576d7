/*
 * Opens the store several times on one fake database, as several pages of a browser would. Each
 * page has its own memory and meets the others only on the disk. Writes run in the background
 * without a signal for their end, so the tests open new pages until one of them reads the expected
 * texts.
 */
import { afterEach, expect, test, vi } from 'vitest';

/** The browser's databases, as far as the store uses them. `closeAll` closes all open connections, as Safari does. */
function fakeDatabases() {
  const stores = { keys: new Map<string, unknown>(), texts: new Map<string, unknown>() };
  let connection = 0;

  const request = (result?: unknown) => {
    const answer = { result, onsuccess: () => {} };
    // Answers in a microtask, because the store sets onsuccess only after the request has been
    // returned.
    queueMicrotask(() => answer.onsuccess());
    return answer;
  };

  const objectStore = (name: keyof typeof stores) => ({
    get: (key: string) => request(stores[name].get(key)),
    put: (value: unknown, key: string) => request(void stores[name].set(key, value)),
    delete: (key: string) => request(void stores[name].delete(key)),
    getAll: () => request([...stores[name].values()]),
    getAllKeys: () => request([...stores[name].keys()]),
  });

  const open = () => {
    const ownConnection = connection;
    const transaction = () => {
      // A connection from before the last closeAll fails here, which makes the store open the
      // database again.
      if (ownConnection !== connection) throw new Error('The connection is closed');
      return { objectStore };
    };
    return request({ transaction });
  };

  return { indexedDB: { open }, closeAll: () => void connection++ };
}

/** Returns the store of a page that has just opened. */
async function openPage() {
  // A fresh module contains a new store with empty memory, while the stubbed indexedDB keeps its
  // data.
  vi.resetModules();
  const { protectedStore } = await import('./protectedStore.ts');
  protectedStore.open();
  await protectedStore.waitUntilRead();
  return protectedStore;
}

afterEach(() => vi.unstubAllGlobals());

test('a text is also kept if the browser has closed the database in the background', async () => {
  const { indexedDB, closeAll } = fakeDatabases();
  vi.stubGlobal('indexedDB', indexedDB);

  const store = await openPage();
  closeAll();
  store.set('account', 'a');
  store.set('login', 'b');
  await vi.waitFor(async () => {
    const nextStore = await openPage();
    expect([nextStore.get('account'), nextStore.get('login')]).toEqual(['a', 'b']);
  });
});

test('a page that claims a text doesn’t bring it back after another page has removed it', async () => {
  vi.stubGlobal('indexedDB', fakeDatabases().indexedDB);
  const openPageWith = (login: string | null, other: string | null) =>
    vi.waitFor(async () => {
      const page = await openPage();
      expect([page.get('login'), page.get('other')]).toEqual([login, other]);
      return page;
    });

  const first = await openPage();
  first.set('login', 'a');
  const second = await openPageWith('a', null);
  second.remove('login');
  await openPageWith(null, null);

  first.claim('login');
  // Writes run in order, so once this text is on the disk, the claim has finished and can't bring
  // the login back.
  first.set('other', 'b');
  await openPageWith(null, 'b');
});
