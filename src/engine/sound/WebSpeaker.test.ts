import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

test('a touch brings the sound back that a phone call has taken', async () => {
  const page = new EventTarget();
  const contexts: FakeContext[] = [];
  class FakeContext {
    state = 'running';
    constructor() {
      contexts.push(this);
    }
    async resume() {
      this.state = 'running';
    }
  }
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
  const { WebSpeaker } = await import('./WebSpeaker.ts');
  new WebSpeaker().wake();
  page.dispatchEvent(new Event('pointerup'));
  contexts[0]!.state = 'interrupted';
  page.dispatchEvent(new Event('pointerup'));
  expect(contexts.map(({ state }) => state)).toEqual(['running']);
});
