/*
 * Runs the identity check on a virtual clock and compares the windows it has opened, whose names
 * collect in `opened`. Before each test, the clock, storage, session and config tables are
 * replaced, and then a new check is created. Tests vary the tables or the session, and look at
 * what `run` returns as well as at the windows.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { MemoryStore, setStorage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { LoginMethod } from './channels.ts';
import { IdentityCheck } from './IdentityCheck.ts';

let opened: string[];
let time: VirtualClock;
let check: IdentityCheck;

beforeEach(() => {
  opened = [];
  time = setClock(new VirtualClock());
  setStorage(new MemoryStore());
  setSession({ myUid: 500001, card_ID: '', card_Name: '' });
  // Players with a phone number are never asked for their identity, guests after 12 seconds, which are counted in steps
  // of 5.
  D.Client_Config = { 16: { globalArry: [0, 1] }, 17: { globalArry: [-1, 12], miniapk_id: [201] } };
  D.globalConfig = {};
  // Stands in for the window manager and only records which window was requested.
  hub.uiManager = { getUiFrm: (name: string) => opened.push(name) } as any;
  check = new IdentityCheck();

  // Vitest calls the returned function after each test, so the check is stopped before the next
  // one is created.
  return () => check.stop();
});

test('a guest can play for a while, counted across restarts, and then has to verify their identity', () => {
  expect(check.run(LoginMethod.GUEST)).toBe(false);
  time.advance(5000);
  check.run(LoginMethod.GUEST);
  // With the 5 seconds from before the second `run`, this makes 14.999. The limit of 12 falls
  // between two steps, so the window only opens at 15.
  time.advance(9999);
  expect(opened).toEqual([]);
  time.advance(1);
  expect(opened).toEqual(['uiVerify']);
  time.advance(60_000);
  check.run(LoginMethod.GUEST);
  expect(opened).toEqual(['uiVerify', 'uiVerify']);
});

test.each<[string, LoginMethod, () => void]>([
  ['the identity check skips a player who signed in with a phone number', LoginMethod.PHONE, () => {}],
  ['the identity check skips a player who signed in through a channel', LoginMethod.CHANNEL, () => {}],
  [
    'the identity check skips a player who has verified their identity in the meantime',
    LoginMethod.GUEST,
    () => setSession({ card_ID: '1', card_Name: 'a' }),
  ],
  [
    'the identity check skips a player who is no longer signed in',
    LoginMethod.GUEST,
    () => setSession({ myUid: 500002 }),
  ],
])('%s', (_, method, change) => {
  check.run(method);
  // After 5 of the 12 seconds the window isn't due yet, so the change happens while time is still
  // being counted. The following minute goes far beyond the limit.
  time.advance(5000);
  change();
  time.advance(60_000);
  expect(opened).toEqual([]);
});

test('in app packages without a grace period, players have to verify their identity immediately or not at all', () => {
  D.Client_Config = {};
  // True goes with no window: `opened` has a single entry at the end, although `run` was called
  // twice.
  expect(check.run(LoginMethod.GUEST)).toBe(true);
  D.globalConfig = { 16: { globalArry: [401, 201] } };
  expect(check.run(LoginMethod.GUEST)).toBe(false);
  expect(opened).toEqual(['uiVerify']);
});

test('players can log in even if a table contains the ID of an app package without brackets', () => {
  // Both tables hold a bare number where a list is expected; `as never` gets it past the type
  // check. The result matches that of the lists `[401]` and `[201]`: no grace period, and a window
  // at once.
  D.Client_Config = { 17: { miniapk_id: 401 as never } };
  D.globalConfig = { 16: { globalArry: 201 as never } };
  expect(check.run(LoginMethod.GUEST)).toBe(false);
  expect(opened).toEqual(['uiVerify']);
});

test('if the login returns the player to a table, the identity window opens again there, until the identity is verified', () => {
  D.Client_Config = {};
  D.globalConfig = { 16: { globalArry: [201] } };
  check.run(LoginMethod.GUEST);
  app.sceneChanged.emit('');
  expect(opened).toEqual(['uiVerify', 'uiVerify']);
  // The count stays at 2 after this, so the second scene change opens nothing.
  setSession({ card_ID: '1', card_Name: 'a' });
  app.sceneChanged.emit('');
  expect(opened).toHaveLength(2);
});
