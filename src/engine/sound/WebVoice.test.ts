/*
 * Plays both pieces of music through fake audio nodes that record each volume a voice fades to,
 * first on starting and then after a change.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { MUSIC } from './sounds.ts';
import { type Output, WebVoice } from './WebVoice.ts';

afterEach(() => vi.unstubAllGlobals());

test('the music of a table is never louder than that of the hall, even before its volume has been lowered', () => {
  const volumes: number[] = [];
  class FakeNode {
    gain = { setTargetAtTime: (volume: number) => volumes.push(volume) };
    connect() {}
    start() {}
  }
  vi.stubGlobal('GainNode', FakeNode);
  vi.stubGlobal('AudioBufferSourceNode', FakeNode);

  for (const file of ['bgm-hall', 'bgm-table']) {
    const voice = new WebVoice({ volume: 1, speed: 1, loop: true }, MUSIC[file]);
    voice.start({ context: { currentTime: 0 } } as Output, {} as AudioBuffer, () => {});
    voice.volume = 0.3;
  }

  // The hall gives 1 × 0.6, then 0.3 × 0.6. The table gives 1.67, capped to 0.6, then 0.3 × 1.67.
  expect(volumes).toEqual([0.6, 0.18, 0.6, 0.5]);
});
