/*
 * Runs a real `UiManager` against a faked asset loader whose loads stay pending until `finishLoad`
 * is called, so that a test can place requests, hides and scene changes before or after the moment
 * a form is created. Before each test, the setup installs a new manager, empties the configuration
 * down to one form, and opens an empty scene. Callbacks, event listeners and the forms themselves
 * write to the shared `events` list, so comparing it checks the order as well as the content.
 * Time-based tests replace the clock with a virtual one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { nextMidnight } from '../../core/tools/times.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { screen } from '../kit/elements/basic.ts';
import { UI_NAME } from '../UI_NAME.ts';
import type { WindowName } from './Forms.ts';
import { screens } from './screens.ts';
import { type FormRow, UI_CONFIG } from './UI_CONFIG.ts';
import { UiFrmBase } from './UiFrmBase.ts';
import { UiManager } from './UiManager.ts';

@registerClass('Demo')
class Demo extends UiFrmBase {
  override init(node: Node): void {
    super.init(node);
    // Fails after the manager has put the node on the canvas but before it has stored the form, so
    // the manager has to destroy the node itself.
    if (isBroken) throw new Error('broken layout');
  }
  override reload(word?: string): void {
    // The word given to `show` arrives here. Without one, nothing is recorded.
    if (word) events.push(word);
    if (word === 'ends itself') this.node.destroy();
  }
}

/**
 * Records calls instead of passing them to the base class, so the node of the mask stays hidden
 * after its creation.
 */
@registerClass('UiMask')
class Mask extends UiFrmBase {
  override show(): void {
    events.push('mask on');
  }
  override hide(): void {
    events.push('mask off');
  }
}

for (const name of ['hall', 'table']) app.registerScene(name, { fill: () => {} });

/** Windows that only this test has. */
const DEMO = 'Demo' as WindowName;
const OTHER = 'Other' as WindowName;
const OPENER = 'Opener' as WindowName;
const NOTHING = 'Nothing' as WindowName;
const FIRST = 'a' as WindowName;

/**
 * The same object as `UI_CONFIG` under a looser type, so rows added or deleted here are what the
 * manager sees.
 */
const rows = UI_CONFIG as Record<string, FormRow>;

let manager: UiManager;
let events: unknown[];
/**
 * Read when a form is created, not when it is requested, so it has to be set before `finishLoad`.
 */
let isBroken: boolean;
/** Completes the oldest load that is still running. */
let finishLoad: (found?: boolean) => Promise<void>;
let loads: string[];

beforeEach(async () => {
  events = [];
  loads = [];
  isBroken = false;

  const running: ((found: boolean) => void)[] = [];
  // Needs a running load, otherwise `shift` returns undefined and the call throws. Flushing lets
  // the manager create the form and answer its requests before this returns.
  finishLoad = async (found = true) => {
    running.shift()!(found);
    await flushPromises();
  };

  hub.assetHelper = {
    load_res: (address: string) => {
      loads.push(address);
      // Null stands for a layout that isn't found. The layout's own name becomes the name of the
      // node, which is why open and close events say `uidemo` while the manager's own events say
      // `Demo`.
      return new Promise((done) => running.push((found) => done(found ? screen({}, { name: 'uidemo' }) : null)));
    },
  } as never;

  // The table is shared by the whole module, so this also removes rows that earlier tests have
  // added.
  for (const name of Object.keys(rows)) delete rows[name];
  rows.Demo = { bundle: 'x://Demo', layer: 5, showMask: false };
  manager = hub.uiManager = new UiManager();
  // Without a row for `UiMask`, the manager logs an error when it first needs the canvas and
  // requests the mask.
  vi.spyOn(log, 'write').mockImplementation(() => {});

  const stopListening = combineStops(
    eventMananger.AddListener(EventName.on_uibase_event, (...[kind, name]) => events.push(`${kind} ${name}`)),
    eventMananger.AddListener(EventName.on_load_bundle_err, (name) => events.push(`no ${name}`)),
  );
  await app.showScene('hall');

  // Vitest runs the returned function after each test.
  return () => {
    stopListening();
    vi.restoreAllMocks();
  };
});

const request = (word: string) => manager.getUiFrm(DEMO, () => events.push(word));
const show = (word?: string) => manager.getUiFrm(DEMO, (form) => (form as Demo).show(word));
/** Records whether a requested form is delivered. */
const requestByPromise = () => void manager.getUiFrmPromise(DEMO).then((form) => events.push(form ? 'given' : 'none'));

test.each<[string, () => unknown, unknown[]]>([
  [
    'all requests made while a form loads get the same form, in their order',
    async () => {
      // Starts the load without adding a request, so `a` is the first one in the queue.
      manager.getUiFrm(DEMO);
      request('a');
      request('b');
      await finishLoad();
      request('c');
    },
    ['a', 'b', 'on_ui_create Demo', 'c'],
  ],
  [
    'a form hidden while it loads ends up hidden',
    async () => {
      show('shown');
      requestByPromise();
      // Drops the promise, but queues the callback of `show` again with a hide behind it. The
      // promise's `none` is still recorded last, because it takes two promise steps, while the
      // load needs one and then runs all callbacks in one go.
      manager.HideFrm(DEMO);
      await finishLoad();
      events.push(manager.getUIVisible(DEMO));
    },
    ['shown', 'on_ui_open uidemo', 'on_ui_close uidemo', 'on_ui_create Demo', 'none', false],
  ],
  [
    'closing a form while it loads drops the requests made so far, but a later request still gets the form',
    async () => {
      request('early');
      requestByPromise();
      manager.closeFrm(DEMO);
      // Lets the dropped promise record `none` now. Without this, it would come after
      // `on_ui_create Demo`.
      await flushPromises();
      request('late');
      await finishLoad();
    },
    ['none', 'late', 'on_ui_create Demo'],
  ],
  [
    'a callback that throws an error doesn’t keep the other callbacks from getting the form',
    async () => {
      manager.getUiFrm(DEMO, () => {
        throw new Error('window');
      });
      request('next');
      await finishLoad();
    },
    ['next', 'on_ui_create Demo'],
  ],
  [
    'a form that destroys itself while it opens isn’t given to the requests that are still waiting for it',
    async () => {
      show('ends itself');
      // A plain callback isn't told that it was dropped, so only the promise below records
      // something.
      request('never');
      requestByPromise();
      await finishLoad();
    },
    ['ends itself', 'none'],
  ],
  [
    'a promise for a form resolves to null if the callback of another request has destroyed the form',
    async () => {
      // This promise has already received the form when the next callback destroys it. The manager
      // checks the form again before it returns it, which gives null.
      requestByPromise();
      manager.getUiFrm(DEMO, (form) => form.node.destroy());
      await finishLoad();
    },
    ['none'],
  ],
  [
    'a layout that fails to load is reported, and loaded again at the next request',
    async () => {
      requestByPromise();
      await finishLoad(false);
      request('again');
      await finishLoad();
    },
    ['no Demo', 'none', 'again', 'on_ui_create Demo'],
  ],
  [
    'a form that can’t be set up leaves no open requests and no nodes behind',
    async () => {
      isBroken = true;
      requestByPromise();
      await finishLoad();
      // The layout itself did load, so no `no Demo` is recorded, although the form is missing.
      events.push(manager.get_loaded_ui(DEMO), app.scene.canvas.children.length);
      isBroken = false;
      request('again');
      await finishLoad();
    },
    ['none', null, 0, 'again', 'on_ui_create Demo'],
  ],
  [
    'a request for an unregistered form gets null at once, even if the form’s name is one that every object has, like “constructor”',
    async () => {
      // Names are looked up in tables. In a plain object, `constructor` would find an inherited
      // function and be taken for a row.
      for (const name of ['Nothing', 'constructor']) {
        manager.getUiFrmPromise(name as WindowName).then((form) => events.push(form));
      }

      await flushPromises();
      // With a row, the same name now starts a load. It is the only one, so the two failed
      // requests have loaded nothing.
      rows.Nothing = rows.Demo!;
      manager.getUiFrm(NOTHING);
      events.push(loads.length);
    },
    [null, null, 1],
  ],
  [
    'if the scene changes while a form loads, requests from the old scene get null, and requests from the new scene get the form',
    async () => {
      requestByPromise();
      // The load goes on across the change of scene, so the second request joins it, and one
      // `finishLoad` answers both.
      await app.showScene('table');
      requestByPromise();
      await finishLoad();
      request('third');
    },
    ['on_ui_create Demo', 'none', 'given', 'third'],
  ],
])('%s', async (_, run, expected) => {
  await run();
  await flushPromises();
  expect(events).toEqual(expected);
});

test('a form is destroyed together with its scene, and is loaded again when the next scene requests it', async () => {
  request('a');
  await finishLoad();
  await app.showScene('table');
  // The manager still has the entry, but ignores it because its node is no longer valid.
  expect(manager.get_loaded_ui(DEMO)).toBeNull();
  request('b');
  await finishLoad();
  expect(events).toEqual(['a', 'on_ui_create Demo', 'b', 'on_ui_create Demo']);
});

test('forms are ordered by layer, and a new form that isn’t a window is placed behind the others of its layer', async () => {
  // From back to front, the order grows as a, ba, bac, dbac, dbace, fdbace. Moving `a` to layer 10
  // then puts it between `c` (9) and `e` (20).
  const layers = { a: 5, b: 5, c: 9, d: 5, e: 20, f: 1 };
  for (const [name, layer] of Object.entries(layers)) {
    registerClass(name)(class extends UiFrmBase {});
    rows[name] = { bundle: name, layer, showMask: false };
    manager.getUiFrm(name as WindowName);
    await finishLoad();
  }

  // All nodes have the same name, so each is traced back to its form through the manager.
  const order = () =>
    app.scene.canvas.children
      .map((node) => [...manager.getLoadedUi()].find(([, loadedForm]) => loadedForm.node === node)![0])
      .join('');

  expect(order()).toBe('fdbace');
  manager.resetUiLayer(manager.get_loaded_ui(FIRST)!.node, 10);
  expect(order()).toBe('fdbcae');
});

test('of the windows in a layer, the one shown last is on top', async () => {
  for (const name of ['a', 'b', 'c']) {
    registerClass(name)(class extends UiFrmBase {});
    rows[name] = { bundle: name, layer: 10, showMask: false };
    manager.getUiFrm(name as WindowName, (form) => form.show());
    await finishLoad();
  }

  // Only tells where `a` is: at the back after loading, and in front once it is shown again.
  const order = () => app.scene.canvas.children.map((node) => manager.get_loaded_ui(FIRST)?.node === node);
  expect(order()).toEqual([true, false, false]);
  manager.get_loaded_ui(FIRST)!.show();
  expect(order()).toEqual([false, false, true]);
});

test('the loading mask is shown for every form that needs it, once the mask itself has loaded', async () => {
  UI_CONFIG.UiMask = { bundle: 'x://UiMask', layer: 60, showMask: false };
  rows.Other = { bundle: 'x://Other', layer: 5 };
  registerClass('Other')(class extends UiFrmBase {});
  manager.getUiFrm(DEMO);
  // The mask is first requested while `Demo` is put on the canvas, so its load starts second.
  await finishLoad();
  expect(loads).toEqual(['x://Demo', 'x://UiMask']);
  await finishLoad();
  events = [];
  manager.getUiFrm(OTHER);
  expect(events).toEqual(['mask on']);
  // The mask goes away even if the load fails, and before the failure is reported.
  await finishLoad(false);
  expect(events).toEqual(['mask on', 'mask off', 'no Other']);
  expect(manager.get_loaded_ui('UiMask')).toBeInstanceOf(Mask);
});

test('a window that is slow to load is reported, but only if a callback waits for it', async () => {
  const time = setClock(new VirtualClock());
  const late = vi.fn();

  eventMananger.AddListener(EventName.on_load_bundle_late, late);
  manager.getUiFrm(DEMO);
  // The check runs every 20 seconds from the start of the load. The one at 20 seconds finds no
  // request, and the one at 40 seconds finds the request made at 30.
  await time.pass(30_000);
  expect(late).not.toHaveBeenCalled();
  request('late');
  await time.pass(10_000);
  expect(late).toHaveBeenCalledOnce();
  await finishLoad();
  await time.pass(30_000);
  expect(late).toHaveBeenCalledOnce();
  eventMananger.RemoveListener(EventName.on_load_bundle_late, late);
});

test('the loading mask is loaded only once, even if it is requested before all other forms', async () => {
  UI_CONFIG.UiMask = { bundle: 'x://UiMask', layer: 60, showMask: false };
  manager.getUiFrm('UiMask');
  // Placing the mask on the canvas requests the mask again. It still counts as loading then, so no
  // second load starts.
  await finishLoad();
  expect(loads).toEqual(['x://UiMask']);
});

test('hiding all forms doesn’t show a form again that would normally return when another one closes', async () => {
  rows.Opener = { bundle: 'x://Opener', layer: 5, showMask: false };
  registerClass('Opener')(class extends UiFrmBase {});
  manager.getUiFrm(OPENER);
  await finishLoad();
  show();
  await finishLoad();
  // From now on, hiding `Demo` would show `Opener`, which the manager has already passed by then
  // because it was created first.
  manager.get_loaded_ui(DEMO)!.setFrom(OPENER);
  expect(manager.getUIVisible(DEMO)).toBe(true);
  manager.hideAllUiFrm();
  expect(manager.getUIVisible(OPENER)).toBe(false);
  expect(manager.getUIVisible(DEMO)).toBe(false);
  expect(manager.get_loaded_ui(DEMO)).toBeInstanceOf(Demo);
});

test('a form that is still loading when all forms are hidden stays hidden', async () => {
  const late = manager.getUiFrmPromise(DEMO);
  manager.getUiFrm(DEMO, (form) => form.show());
  manager.hideAllUiFrm();
  await finishLoad();
  expect([await late, manager.getUIVisible(DEMO)]).toEqual([null, false]);
});

test('a form that is hidden by a full-screen form is shown again when the full-screen form closes, unless all forms are hidden', async () => {
  screens.wake();
  rows.Opener = { bundle: 'x://Opener', layer: 1, showMask: false };
  registerClass('Opener')(class extends UiFrmBase {});
  rows.Demo!.covers = true;

  const visibility = () => [OPENER, DEMO].map((name) => manager.getUIVisible(name));
  manager.getUiFrm(OPENER, (form) => form.show());
  await finishLoad();
  manager.getUiFrm(DEMO, (form) => form.show());
  await finishLoad();
  expect(visibility()).toEqual([false, true]);

  const below = manager.get_loaded_ui(OPENER)!;
  const renew = vi.spyOn(below, 'renew');

  // Showing a covered form doesn't bring it back while the full-screen form is open.
  below.show();
  expect(visibility()).toEqual([false, true]);
  manager.HideFrm(DEMO);
  expect([visibility(), renew.mock.calls.length]).toEqual([[true, false], 1]);
  manager.get_loaded_ui(DEMO)!.show();
  // `Opener` is covered and thus invisible here, but has to count as open. Otherwise it would
  // return when `Demo` is hidden.
  manager.hideAllUiFrm();
  expect(visibility()).toEqual([false, false]);
});

test('shortly after midnight, visible forms are renewed once and the new day is announced', async () => {
  const time = setClock(new VirtualClock());
  // Remembers the current day and starts a timer, so the virtual clock has to be set before.
  manager.wake();

  const newDay = vi.fn();
  const stop = eventMananger.AddListener(EventName.on_new_day, newDay);

  manager.getUiFrm(DEMO, (form) => form.show());
  await finishLoad();

  const renew = vi.spyOn(manager.get_loaded_ui(DEMO)!, 'renew');
  const remaining = nextMidnight() - time.now();

  // The new day only counts from two seconds after midnight, so nothing happens yet.
  await time.pass(remaining);
  expect(renew).not.toHaveBeenCalled();
  // Covers about twelve checks, one every five seconds. Only the first that sees the new day may
  // renew the form.
  await time.pass(60_000);
  expect([renew.mock.calls.length, newDay.mock.calls.length]).toEqual([1, 1]);
  stop();
});

test('while a game’s table is open, the game’s own window can replace a common one', async () => {
  Object.assign(UI_NAME, { UiGameMain: 'Demo' });
  manager.getUiFrm('UiGameMain', (form) => form.show());
  await finishLoad();
  expect([manager.getUIVisible('UiGameMain'), manager.getUIVisible(DEMO)]).toEqual([true, true]);
  // The setup doesn't reset this table, so the test has to. The form is stored as `Demo`, so
  // hiding all forms still reaches it after the replacement has ended.
  Object.assign(UI_NAME, { UiGameMain: 'UiGameMain' });
  manager.hideAllUiFrm();
  expect([manager.get_loaded_ui('UiGameMain'), manager.getUIVisible(DEMO)]).toEqual([null, false]);
});
