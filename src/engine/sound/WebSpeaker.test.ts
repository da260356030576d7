/*
 * Runs the real WebSpeaker against a fake browser, so that what it does can be read from recorded
 * contexts, spoken texts and file requests. Each test gets fresh stubs, creates a speaker that
 * listens on the fake page, and then touches that page to open the output. Sounds are never
 * decoded: the tests let every load fail, hang or be aborted, and look at when loads are
 * requested, repeated or ended.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { app } from '../app.ts';
import { files } from '../assets/files.ts';
import { importDownloaded, loadBeforeMusic } from '../assets/importDownloaded.ts';
import { flushPromises } from '../clock.ts';
import { log } from '../log.ts';
import { effectFiles } from './sounds.ts';

const contexts: FakeContext[] = [];
const spoken: string[] = [];
let voices: { name: string; lang: string; default?: boolean }[];
/** Name of the voice that spoke last. */
let lastVoice: string | undefined;
/**
 * True only while the listeners of a touch run, which is when the fake speech synthesis can be
 * unlocked.
 */
let isTouching = false;
let page: EventTarget;

class FakeContext {
  state = 'running';
  constructor() {
    contexts.push(this);
  }
  async suspend() {
    this.state = 'suspended';
  }
  async resume() {
    this.state = 'running';
  }
}

beforeEach(() => {
  // Empties the arrays in place, because the fakes keep writing to these same ones.
  contexts.length = spoken.length = 0;
  voices = [{ name: 'Tingting', lang: 'zh-CN' }];
  // A new page for each test keeps speakers of earlier tests from hearing its touches.
  page = new EventTarget();
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  // Without `userActivation`, the speaker takes the first touch event of any kind as permission to
  // open its output.
  vi.stubGlobal('navigator', {});
  vi.stubGlobal('OfflineAudioContext', class {});
  vi.stubGlobal('AudioContext', FakeContext);
  vi.stubGlobal(
    'GainNode',
    class {
      connect() {}
    },
  );

  vi.stubGlobal(
    'SpeechSynthesisUtterance',
    class {
      constructor(readonly text: string) {}
    },
  );

  // Like Safari on iOS, ignores all texts until one is spoken during a touch.
  let isAllowed = false;
  vi.stubGlobal('speechSynthesis', {
    getVoices: () => voices,
    speak: ({ text, voice }: { text: string; voice?: { name: string } }) => {
      lastVoice = voice?.name;
      // The empty text that the speaker speaks while it handles the first touch sets this for
      // good. That text itself isn't recorded.
      isAllowed ||= isTouching;
      if (isAllowed && text) spoken.push(text);
    },
    cancel: () => {},
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * `dispatchEvent` calls the listeners before it returns, so the output is open once this function
 * ends.
 */
function touch(): void {
  isTouching = true;
  page.dispatchEvent(new Event('pointerup'));
  isTouching = false;
}

/**
 * Must be called after the stubs are in place, since the speaker creates an `OfflineAudioContext`
 * and adds its listeners to the page right away.
 */
async function speaker() {
  const { WebSpeaker } = await import('./WebSpeaker.ts');
  return new WebSpeaker().wake();
}

test('a touch resumes the sound after a phone call interrupted it', async () => {
  await speaker();
  touch();
  contexts[0]!.state = 'interrupted';
  touch();
  // A single entry also shows that the second touch resumed the existing context instead of
  // opening another.
  expect(contexts.map(({ state }) => state)).toEqual(['running']);
});

test('tile names are spoken only after the first touch and while the page is visible', async () => {
  const sound = await speaker();
  sound.say('一万', 1);
  touch();
  sound.say('二万', 1);
  app.hidden.emit();
  sound.say('三万', 1);
  app.shown.emit();
  sound.say('四万', 1);
  expect(spoken).toEqual(['二万', '四万']);
});

const eddy = { name: 'Eddy', lang: 'zh-CN' };
const meijia = { name: 'Meijia', lang: 'zh-TW' };
const sinji = { name: 'Sinji', lang: 'zh-HK' };
const tingting = { name: 'Tingting', lang: 'zh-CN', default: true };

// In the first case, Eddy comes earlier in the list, but Tingting is the default. In the second,
// the default is zh-HK, so the first zh-CN voice wins.
test.each([
  ['the default voice for Mandarin', [eddy, meijia, sinji, tingting], 'Tingting'],
  ['a voice from the mainland if another Chinese one is the default', [{ ...sinji, default: true }, eddy], 'Eddy'],
  ['another Chinese voice if there is none from the mainland', [{ name: 'Alex', lang: 'en-US' }, meijia], 'Meijia'],
])('tile names are spoken by %s', async (_, installedVoices, name) => {
  voices = installedVoices;
  const sound = await speaker();
  touch();
  sound.say('一万', 1);
  expect(lastVoice).toBe(name);
});

test('music that failed to load is loaded again after a reconnect, unless it was stopped', async () => {
  vi.spyOn(log, 'write').mockReturnValue();

  const load = vi.spyOn(files, 'bytes').mockRejectedValue(new Error('no line'));
  const sound = await speaker();

  touch();
  load.mockClear();

  const music = sound.play('bgm-hall', { volume: 1, speed: 1, loop: true }, () => {});
  const attempts: number[] = [];
  // Each step runs after its attempts are counted: one load at first, a second after the
  // reconnect, and still two after the stop. The last reconnect wakes the waiting loop, which must
  // then end without a third load.
  for (const next of [() => app.connected.emit(), () => music.stop(), () => app.connected.emit()]) {
    await flushPromises();
    attempts.push(load.mock.calls.length);
    next();
  }

  await flushPromises();
  expect([...attempts, load.mock.calls.length]).toEqual([1, 2, 2, 2]);
});

test('music and effects are only downloaded once the scripts, the hall’s pictures and the first table have arrived', async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  const load = vi.spyOn(files, 'bytes').mockRejectedValue(new Error('no line'));
  let finishDownload = (_response: Response) => {};
  const response = new Promise<Response>((done) => {
    finishDownload = done;
  });
  vi.stubGlobal('fetch', () => response);
  const script = importDownloaded(async () => {}, ['assets/hall.js']);
  let showPictures = () => {};
  const pictures = new Promise<void>((done) => {
    showPictures = done;
  });
  loadBeforeMusic(pictures);
  let finishTable = () => {};
  const table = new Promise<void>((done) => {
    finishTable = done;
  });
  const showHall = () => {
    // The table is announced before the pictures finish, so that there is no gap in which the
    // music could start loading.
    loadBeforeMusic(table);
    showPictures();
  };

  // Has to be added before the touch, which goes through the effects at once and would find none.
  effectFiles.add('ui-tap');
  const sound = await speaker();
  touch();
  const music = sound.play('bgm-hall', { volume: 1, speed: 1, loop: true }, () => {});
  for (const finishLoading of [() => finishDownload(new Response()), showHall, finishTable]) {
    await flushPromises();
    expect(load).not.toHaveBeenCalled();
    finishLoading();
  }

  await script;
  await flushPromises();
  // One load is for the music, the other for the effect.
  expect(load).toHaveBeenCalledTimes(2);
  music.stop();
  effectFiles.clear();
});

test('scripts that are requested while music is being downloaded can overtake it', async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  const request = vi.fn(async (_url: string, _options: RequestInit) => new Response(null, { status: 404 }));
  vi.stubGlobal('fetch', request);

  const sound = await speaker();
  touch();
  request.mockClear();
  const music = sound.play('bgm-hall', { volume: 1, speed: 1, loop: true }, () => {});
  await flushPromises();
  // Keeps the failed download from being tried again.
  music.stop();
  expect(request).toHaveBeenCalledExactlyOnceWith(
    expect.stringContaining('bgm-hall'),
    expect.objectContaining({ priority: 'low' }),
  );
});

test('music that is stopped is no longer downloaded, and loads again when it is played again', async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  const request = vi.fn((_url: string, { signal }: { signal: AbortSignal }) => {
    // Never settles unless it is aborted, like a download that is still going on.
    return new Promise((_, fail) => signal.addEventListener('abort', () => fail(signal.reason)));
  });
  vi.stubGlobal('fetch', request);

  const sound = await speaker();
  touch();
  for (const _ of ['in the hall', 'after the table']) {
    const music = sound.play('bgm-hall', { volume: 1, speed: 1, loop: true }, () => {});
    await flushPromises();
    music.stop();
    // Lets the aborted load remove itself from the speaker's buffers. Otherwise, the second round
    // would be given the old promise and request nothing.
    await flushPromises();
  }
  expect(request.mock.calls.map(([, { signal }]) => signal.aborted)).toEqual([true, true]);
});
