import { clock } from '../clock.ts';
import type { Sound } from './sounds.ts';
import { speaker, type Voice } from './speaker.ts';

/** Minimum time between two plays of the same effect, in milliseconds. */
const MIN_INTERVAL = 60;
/**
 * The same for the melody of a big win. Several steps of a win play it, such as the name of the hand and the light over
 * its tiles, so it would start again in the middle of itself.
 */
const MIN_BIG_WIN_INTERVAL = 3000;
const MAX_PLAYING = 8;
/** Volume of effects. At full volume, the sounds of one move would be too loud together and crackle. */
const EFFECT_VOLUME = 0.65;
/** Volume of the weather, which usually accompanies other effects. */
const WEATHER_VOLUME = 0.4;
const WEATHER = new Set(['mj-thunder', 'mj-wind', 'mj-rain']);
/** Effects that lower the music while they play. */
const LOWERS_MUSIC = new Set(['mj-win-big', 'mj-win', 'ui-vip-up', 'ui-level-up', 'card-bomb', 'card-rocket']);
/**
 * Effects without a musical pitch. They play at a slightly different speed each time, so that they sound less
 * monotonous.
 */
const VARIES_SPEED = /^mj-tile-lay/;

const playingVoices = new Set<Voice>();
const lastPlays = new Map<string, { at: number; file: string }>();

/** Plays an effect once, on top of all other sounds. If too many effects are playing, the oldest one is stopped. */
export function playEffect(sound: Sound, volume = 1): void {
  const key = sound.say ?? sound.files[0]!;
  const previous = lastPlays.get(key);
  const now = clock.now();
  // The device's clock may have been set back, so the previous time may be in the future. It doesn't count then.
  const minInterval = key === 'mj-win-big' ? MIN_BIG_WIN_INTERVAL : MIN_INTERVAL;
  const hasJustPlayed = previous && now >= previous.at && now - previous.at < minInterval;
  if (hasJustPlayed) return;

  const file = chooseFile(sound.files, previous?.file);
  lastPlays.set(key, { at: now, file });

  if (sound.say) {
    const isSpoken = speaker.say(sound.say, sound.pitch ?? 1);
    // Many moves have an effect and a spoken text. If both use the same file, it must not play twice at the same time.
    if (!isSpoken) playEffect({ ...sound, say: undefined }, volume);
    return;
  }

  if (LOWERS_MUSIC.has(file)) speaker.lowerMusic(file);

  if (playingVoices.size >= MAX_PLAYING) {
    const [oldestVoice] = playingVoices;
    oldestVoice!.stop();
    playingVoices.delete(oldestVoice!);
  }

  const speed = VARIES_SPEED.test(file) ? almostNormalSpeed() : 1;
  const options = { volume: volume * (WEATHER.has(file) ? WEATHER_VOLUME : EFFECT_VOLUME), speed, loop: false };
  const voice = speaker.play(file, options, () => playingVoices.delete(voice));
  playingVoices.add(voice);
}

const almostNormalSpeed = (): number => 0.97 + Math.random() * 0.06;

/** Chooses one of the files at random, but not the previous one if there are others. */
function chooseFile(files: readonly string[], previous: string | undefined): string {
  const otherFiles = files.length > 1 ? files.filter((file) => file !== previous) : files;
  return otherFiles[Math.floor(Math.random() * otherFiles.length)]!;
}
