import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { app } from '../app.ts';

const contexts: FakeContext[] = [];
const spoken: string[] = [];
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
  contexts.length = spoken.length = 0;
  page = new EventTarget();
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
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
  vi.stubGlobal('speechSynthesis', {
    getVoices: () => [{ lang: 'zh-CN' }],
    speak: ({ text }: { text: string }) => spoken.push(text),
    cancel: () => {},
  });
});
afterEach(() => vi.unstubAllGlobals());

const touch = () => page.dispatchEvent(new Event('pointerup'));

async function speaker() {
  const { WebSpeaker } = await import('./WebSpeaker.ts');
  return new WebSpeaker().wake();
}

test('a touch brings the sound back that a phone call has taken', async () => {
  await speaker();
  touch();
  contexts[0]!.state = 'interrupted';
  touch();
  expect(contexts.map(({ state }) => state)).toEqual(['running']);
});

test('tiles are called only where sound may be heard: after the first touch, while the page is seen', async () => {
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
