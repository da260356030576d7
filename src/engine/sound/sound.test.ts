/*
 * Plays registered sounds through a recorder that lists what was played or stopped, while a
 * virtual clock decides when sounds end. The effects keep their last plays and playing voices in
 * module state, which outlives a test, so the setup and cleanup below move time on to keep the
 * tests apart.
 */
import { beforeEach, expect, test } from 'vitest';
import { clock, setClock, VirtualClock } from '../clock.ts';
import { Node } from '../Node.ts';
import { AudioSource } from './AudioSource.ts';
import { playEffect } from './effects.ts';
import { registerSounds, soundAt } from './sounds.ts';
import { type Speaker, setSpeaker, speaker } from './speaker.ts';

/**
 * Kept before `setSpeaker` replaces it, because the imported `speaker` follows every later change.
 */
const silent = speaker;
let played: string[] = [];

/** Records what would be played, with the same timing as the silent speaker. */
const recorder: Speaker = {
  isMuted: false,
  play(file, options, ended) {
    played.push(file);

    const voice = silent.play(file, options, ended);
    const stop = () => {
      played.push(`${file} stopped`);
      voice.stop();
    };

    return { volume: options.volume, stop };
  },
  lowerMusic: (file) => played.push(`lower for ${file}`),
  // `push` returns the new length, so this one text is recorded and counts as spoken; any other
  // returns false.
  say: (text) => text === '碰' && played.push(text) > 0,
};

registerSounds({
  'test_audio://lay': ['mj-tile-lay-1', 'mj-tile-lay-2', 'mj-tile-lay-3'],
  'test_audio://win': 'mj-win-big',
  'test_audio://meld': 'mj-meld',
  'test_audio://back': 'bgm-hall',
  'test_audio://voice/*': (name) => ({ say: name, file: 'mj-meld' }),
  ...Object.fromEntries(Array.from({ length: 9 }, (_, i) => [`test_audio://${i}`, `effect-${i}`])),
});
const play = (name: string) => playEffect(soundAt(`test_audio://${name}`)!);

beforeEach(() => {
  // Continues from the previous clock, with a gap longer than the 3000 ms for which a big win is
  // held back.
  const time = setClock(new VirtualClock(clock.now() + 10_000));
  setSpeaker(recorder);
  played = [];
  // Lets sounds that don't loop end after their 1000 ms, so that they no longer count as playing.
  return () => time.advance(10_000);
});

test('an effect plays at most once in 60 ms, and never uses the same file twice in a row', () => {
  const time = clock as VirtualClock;
  // Tries at 0, 30, 60 ms and so on. Every second one is exactly 60 ms after the last play, which
  // is enough, so 30 of 60 are heard.
  for (let i = 0; i < 60; i++) {
    play('lay');
    time.advance(30);
  }

  // Sounds last longer than the interval, so more than eight would overlap and the oldest are
  // stopped along the way.
  const laid = played.filter((file) => !file.includes('stopped'));
  expect(laid).toHaveLength(30);
  expect(new Set(laid).size).toBe(3);
  expect(laid.every((file, i) => file !== laid[i + 1])).toBe(true);
});

test('the oldest effect stops when more than eight are playing', () => {
  for (let i = 0; i < 9; i++) play(String(i));
  expect(played.filter((line) => line.includes('stopped'))).toEqual(['effect-0 stopped']);
});

test('a big win lowers the music, and a text that can’t be spoken is replaced by its sound file', () => {
  play('win');
  play('voice/碰');
  play('voice/杠');
  expect(played).toEqual(['lower for mj-win-big', 'mj-win-big', '碰', 'mj-meld']);
});

test('an effect doesn’t play a second time in place of a text that is spoken along with it', () => {
  play('meld');
  // The text is refused, and its file was played at this very moment, so the minimum interval
  // drops the replacement.
  play('voice/杠');
  expect(played).toEqual(['mj-meld']);
});

test('the melody of a big win doesn’t start again before it has ended', () => {
  const time = clock as VirtualClock;
  // Tries at 0, 2000 and 4000 ms. The second is dropped and doesn't restart the wait, so the third
  // plays.
  for (let second = 0; second < 6; second += 2) {
    play('win');
    time.advance(2000);
  }
  expect(played.filter((file) => file === 'mj-win-big')).toHaveLength(2);
});

test('a looping source plays until it is stopped or its node is destroyed; any other ends after its sound', () => {
  const time = clock as VirtualClock;
  const node = new Node('', { root: true });
  const source = node.addComponent(AudioSource, { clip: soundAt('test_audio://back'), loop: true });

  source.play();
  time.advance(100_000);
  expect(source.playing).toBe(true);
  source.loop = false;
  source.play();
  time.advance(5000);
  expect(source.playing).toBe(false);
  source.loop = true;
  source.play();
  node.destroy();
  expect(played.at(-1)).toBe('bgm-hall stopped');
});
