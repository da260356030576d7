import { clock } from '../clock.ts';
import type { Sound } from './sounds.ts';
import { speaker, type Voice } from './speaker.ts';

/** The same effect plays at most once in this time, in milliseconds. */
const GAP = 60;
const MOST = 8;
/** Effects that lower the music while they play. */
const GREAT = new Set(['mj-win-big', 'mj-win', 'ui-vip-up', 'ui-level-up', 'card-bomb', 'card-rocket']);
/**
 * Effects without a musical pitch. They play at a slightly different speed each time, so that they sound less
 * monotonous.
 */
const LIVELY = /^mj-tile-lay/;

const sounding = new Set<Voice>();
const last = new Map<string, { at: number; file: string }>();

/** Plays an effect once, on top of all other sounds. If too many effects are playing, the oldest one is stopped. */
export function playEffect(sound: Sound, volume = 1): void {
  const key = sound.say ?? sound.files[0]!;
  const before = last.get(key);
  const now = clock.now();
  if (before && now >= before.at && now - before.at < GAP) return;
  const file = choose(sound.files, before?.file);
  last.set(key, { at: now, file });
  if (sound.say && speaker.say(sound.say, sound.pitch ?? 1)) return;
  if (GREAT.has(file)) speaker.duck(file);
  if (sounding.size >= MOST) {
    const [oldest] = sounding;
    oldest!.stop();
    sounding.delete(oldest!);
  }
  const speed = LIVELY.test(file) ? 0.97 + Math.random() * 0.06 : 1;
  const voice = speaker.play(file, { volume, speed, loop: false }, () => sounding.delete(voice));
  sounding.add(voice);
}

function choose(files: readonly string[], before: string | undefined): string {
  const others = files.length > 1 ? files.filter((file) => file !== before) : files;
  return others[Math.floor(Math.random() * others.length)]!;
}
