/*
 * Drives `UiFrmBase` through a small subclass, `Demo`, and compares the order of what happens with
 * an expected list. `Demo` and a listener for `on_uibase_event` write into one shared array,
 * `events`, so calls of `reload` and `renew` and the sent events appear in a single sequence. Time
 * comes from a virtual clock and loads end when a test says so, which makes animations, time
 * limits and late results repeatable. The setup renews this shared state before each test and
 * returns the function that undoes it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { clock, flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from './Forms.ts';
import { downType } from './Preload.ts';
import type { UiEvent } from './UiFrmBase.ts';
import { UI_ANI_TYPE, UiFrmBase } from './UiFrmBase.ts';

let time: VirtualClock;
let events: string[];
let form: Demo;
/** Functions that complete the load of a form's asset, by the asset's address. */
let finishLoad: Record<string, (asset: unknown) => void>;

/**
 * Records its calls in `events`. `show()` without arguments leaves "reload" there and `show('b')`
 * leaves "b", which proves that arguments reach `reload`.
 */
class Demo extends UiFrmBase {
  urls: string[] = [];
  override initPreLoad(): void {
    for (const url of this.urls) this.setPreLoadUrl(url, downType.loadBundle, 'picture');
  }
  override reload(word = 'reload'): void {
    events.push(word);
    // Closing from inside `reload` makes `isCurrent` in `show` false, so `show` returns before it
    // animates or sends the open event.
    if (word === 'refused') this.hide();
  }
  override renew(): void {
    events.push('renewed');
  }
}

beforeEach(() => {
  time = setClock(new VirtualClock());
  events = [];
  finishLoad = {};
  hub.assetHelper = {
    // The promise stays pending until a test calls `finishLoad[url]`. A second request for the
    // same address replaces the stored function.
    load_res: (url: string) => new Promise((done) => Object.assign(finishLoad, { [url]: done })),
  } as never;

  // `form` is read when the lookup runs, so "Opener" means whichever form the variable holds at
  // that moment.
  hub.uiManager = { raise: () => {}, get_loaded_ui: (name: string) => (name === 'Opener' ? form : null) } as never;
  vi.spyOn(log, 'write').mockImplementation(() => {});

  // Cuts six characters off the kind, so the entries read "open a" or "close a".
  const recordEvent = (...[kind, name]: UiEvent) => events.push(`${kind.slice(6)} ${name}`);
  eventMananger.AddListener(EventName.on_uibase_event, recordEvent);

  const stop = app.run();
  form = createForm('a');

  // Vitest runs the returned function after each test. The listener must be the same function that
  // was added, or it would keep writing into later tests' `events`.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
    eventMananger.RemoveListener(EventName.on_uibase_event, recordEvent);
    vi.restoreAllMocks();
  };
});

function createForm(name: string, aniType: UI_ANI_TYPE = UI_ANI_TYPE.ani_none): Demo {
  const node = app.scene.canvas.add(new Node(name));
  // Has to exist before `init`, which binds nodes with "@" in their names to fields; the tests
  // reach this one as `form.root`.
  node.add(new Node('root@')).setPosition(7, 20);

  const created = node.addComponent(Demo);
  created.init(node);
  created.aniType = aniType;
  // Forms start closed. `restoreForm` does nothing to an active node, so the test of a returning
  // form depends on this.
  node.active = false;

  return created;
}

const target = (active: boolean) => {
  const node = app.scene.canvas.add(new Node('target').setPosition(400, 300));
  node.active = active;
  return node;
};

test.each<[string, () => unknown, string[]]>([
  ['a form that is shown twice opens twice', () => [form.show(), form.show('b')], ['reload', 'open a', 'b', 'open a']],
  [
    'an animated form counts as open when the animation has ended',
    () => {
      form = createForm('b', UI_ANI_TYPE.ani_from_mini);
      form.show();
      // After 250 ms the animation is still running; 100 ms later, at 350 ms, it has ended and the
      // open event follows.
      time.advance(250);
      events.push('...');
      time.advance(100);
    },
    ['reload', '...', 'open b'],
  ],
  [
    'a form hidden during its opening animation never counts as open',
    () => {
      form = createForm('b', UI_ANI_TYPE.ani_from_mini);
      form.show();
      time.advance(100);
      form.hide();
    },
    ['reload', 'close b'],
  ],
  [
    'a form that hides itself because of its data never counts as open',
    () => form.show('refused'),
    ['refused', 'close a'],
  ],
  ['a form with nothing to load opens at once', () => form.preShow(), ['reload', 'open a']],
  [
    'a form opens when all loads have ended, even if one of them has failed',
    async () => {
      form.urls = ['1', '2'];
      form.preShow('b');
      finishLoad['1']!('asset');
      await flushPromises();
      events.push('...');
      // A load that yields null still counts as ended, so `Promise.all` resolves and the form
      // opens.
      finishLoad['2']!(null);
    },
    ['...', 'b', 'open a'],
  ],
  [
    'a load that never ends delays the form by 10 seconds',
    async () => {
      form.urls = ['1'];
      form.preShow();
      time.advance(9900);
      events.push('...');
      // 9.9 and 0.2 seconds make 10.1, just past the limit. The race settles once, so the late
      // asset doesn't open the form a second time.
      time.advance(200);
      finishLoad['1']!('late');
    },
    ['...', 'reload', 'open a'],
  ],
  [
    'a form hidden while it loads stays hidden',
    async () => {
      form.urls = ['1'];
      form.preShow();
      form.hide();
      finishLoad['1']!('late');
      // Goes beyond the 10-second limit, so that neither the finished load nor the timeout can
      // open the form unnoticed.
      await time.pass(11_000);
    },
    ['close a'],
  ],
  [
    'of two attempts to open a form, the newer one counts',
    async () => {
      form.urls = ['1'];
      form.preShow('old');

      // Saved now, because the next `preShow` requests the same address and overwrites the entry.
      const old = finishLoad['1']!;
      form.preShow('new');
      old('asset');
      await flushPromises();
      finishLoad['1']!('asset');
      await time.pass(11_000);
    },
    ['new', 'open a'],
  ],
  [
    'when a form closes, the form that opened it returns once, before the event is sent, accepts taps and updates its data',
    () => {
      const next = createForm('b');
      next.setFrom('Opener' as WindowName);
      next.show();
      next.hide();
      events.push(`${form.node.active && form.isFullyShown}`);
      form.hide();
      // The first `hide` cleared the link to the opener, so this one sends its event but leaves
      // `form` hidden.
      next.hide();
      events.push(`${form.node.active}`);
    },
    ['reload', 'open b', 'renewed', 'close b', 'true', 'close a', 'close b', 'false'],
  ],
  [
    'a form closes at once if the node that it should fly into is invisible',
    () => {
      form.show();
      form.hideTarget = target(false);
      // No time passes afterwards, so "close a" must come from a hide without a flight.
      form.hide(true);
    },
    ['reload', 'open a', 'close a'],
  ],
  [
    'a closing form flies into its target node, unless the form is shown again during the flight',
    () => {
      form.hideTarget = target(true);
      form.show();
      form.hide(true);
      time.advance(150);
      events.push(form.root.x > 10 && form.root.scaleX < 1 ? 'flies' : 'stands');
      // Showing the form in mid-flight ends the flight and drops its pending close, hence no
      // "close a" before the second `hide`.
      form.show();
      time.advance(400);
      events.push(`${form.root.x} ${form.root.scaleX} ${form.node.active}`);
      form.hide(true);
      time.advance(400);
      events.push(`${form.root.x} ${form.root.scaleX} ${form.node.active}`);
    },
    ['reload', 'open a', 'flies', 'reload', 'open a', '0 1 true', 'close a', '0 1 false'],
  ],
])('%s', async (_, run, expected) => {
  await run();
  // Lets promise callbacks run that a row has triggered but not awaited, such as the opening after
  // the time limit.
  await flushPromises();
  expect(events).toEqual(expected);
});

test('a form that drops in from above always starts from the same place', () => {
  form = createForm('b', UI_ANI_TYPE.ani_from_up);
  form.show();
  time.advance(400);
  expect(form.root.y).toBe(20);
  // Simulates a displaced root. The drop must still start at 20 + 500 = 520; starting from the
  // current place would give 590.
  form.root.y = 90;
  form.show();
  expect(form.root.y).toBe(520);
  time.advance(400);
  expect(form.root.y).toBe(20);
});

test('a form with its own frame rate restores the usual one when it closes', () => {
  form.setUiConfig({ bundle: '', layer: 0, fps: 20 });
  form.show();
  expect(clock.frameRate).toBe(20);
  form.hide();
  expect(clock.frameRate).toBe(60);
});

test('on the mini-game platform, the platform itself sets the frame rate', () => {
  const frameRates: number[] = [];
  hub.miniGame = { setPreferredFramesPerSecond: (rate: number) => frameRates.push(rate) } as never;
  env.miniGame = true;
  form.setUiConfig({ bundle: '', layer: 0, fps: 20 });
  form.show();
  form.hide();
  // Reset before the comparison, so that a mismatch doesn't leave the flag on for later tests.
  env.miniGame = false;
  expect([frameRates, clock.frameRate]).toEqual([[20, 60], 60]);
});

test('closing a form cancels its timers, and destroys the form if its configuration says so', async () => {
  form.show();
  void form.waitForSeconds(1).then(() => events.push('waited'));
  form.close();
  // Twice the awaited second. "waited" is missing from the final list because `close` cancelled
  // the timer.
  await time.pass(2000);
  expect(form.isValid).toBe(true);
  form.setUiConfig({ bundle: '', layer: 0, release: true });
  form.close();
  // Returns at once, since the form has been destroyed: no further "reload" is recorded.
  form.show();
  expect([form.isValid, ...events]).toEqual([false, 'reload', 'open a', 'close a', 'close a']);
});

test('a popup reports why it was opened when it opens, but not again when it is reopened without a reason', () => {
  const reports: unknown[] = [];
  const report = (...args: unknown[]) => reports.push(args);

  eventMananger.AddListener(EventName.on_custom_shushu, report);
  form.ShushuData = { act_id: 7 };
  form.show();
  // Clears `ShushuData`, so the second `show` has nothing to report.
  form.hide();
  form.show();
  eventMananger.RemoveListener(EventName.on_custom_shushu, report);

  // Fields missing from the context are filled in with 0 or an empty object.
  const properties = { act_id: 7, act_type: 0, act_scene_id: 0, '#ops_receipt_properties': {} };
  expect(reports).toEqual([['package_pop_show', properties]]);
});

test('a form that retains an asset twice counts as one user of the asset, and releases it when the form is destroyed', () => {
  const counts: Record<string, number> = { a: 0, b: 0 };
  const asset = (name: string) => ({ addRef: () => counts[name]!++, decRef: () => counts[name]!-- });
  const [a, b] = [asset('a'), asset('b')];

  form.retain(a);
  form.retain(a);
  form.retain(b);
  form.release(b);
  expect(counts).toEqual({ a: 1, b: 0 });
  // Destroying the node releases what is still retained: `a` falls from 1 to 0, while `b`, already
  // released, stays at 0.
  form.node.destroy();
  expect(counts).toEqual({ a: 0, b: 0 });
});

test('`trackOpening` marks a result as outdated after the form was closed, or after a newer request for the same part of the form', () => {
  form.show();

  const checks = [form.trackOpening(), form.trackOpening('list'), form.trackOpening('picture')];
  const isCurrent = () => checks.map((check) => check());

  // Outdates the earlier "list" check alone; the unnamed one and "picture" stay current.
  form.trackOpening('list');
  expect(isCurrent()).toEqual([true, false, true]);
  form.hide();
  form.show();
  expect(isCurrent()).toEqual([false, false, false]);
});
