import { findAssetsBy } from '../assets/assets.ts';
import { Signal } from '../Signal.ts';

/**
 * A file name in sound/ without its extension, or several names: one is chosen at random, never the same twice in a
 * row.
 */
type SoundRow = string | readonly string[] | SpokenRow;

/** A text that the browser speaks if it has a Chinese voice; otherwise the file is played. */
export interface SpokenRow {
  say: string;
  /** Pitch of the voice; 1 is normal. */
  pitch?: number;
  file: string;
}

/**
 * Returns the sound for an address that was registered with a "*" at its end. `name` is what the address has in place
 * of the "*".
 */
type SoundFamily = (name: string) => SoundRow | null;

export interface Sound {
  readonly address: string;
  /** The last part of `address`, after the last "/". */
  readonly name: string;
  readonly files: readonly string[];
  readonly say?: string;
  readonly pitch?: number;
}

export interface Music {
  /** In seconds: music plays from its beginning to `to`, then repeats the part between `from` and `to`. */
  from: number;
  to: number;
  volume: number;
}

/**
 * Tables set the music volume to 0.3. This factor makes up for it, so that their own music is heard at a volume of 0.5.
 */
const TABLE_VOLUME = 0.5 / 0.3;

/**
 * The highest volume of any music. Without this limit, the music of a table would be far too loud while its volume is
 * still being lowered, and after an advertisement.
 */
export const MAX_MUSIC_VOLUME = 0.6;

export const MUSIC: Record<string, Music | undefined> = {
  'bgm-hall': { from: 1, to: 81, volume: MAX_MUSIC_VOLUME },
  'bgm-table': { from: 1, to: 77.8, volume: TABLE_VOLUME },
  'bgm-tournament': { from: 1, to: 52.2, volume: TABLE_VOLUME },
  'bgm-festival': { from: 1, to: 39.4, volume: MAX_MUSIC_VOLUME },
};

const sounds = new Map<string, Sound>();
const families = new Map<string, SoundFamily>();

/** Files of effects, so that they can be decoded before they are needed. */
export const effectFiles = new Set<string>();
export const effectsAdded = new Signal();

/**
 * Registers which sound is played for an address, as in `{ 'audio_bg://btn3': 'ui-tap' }`. An address that ends in "*"
 * stands for many addresses and takes a function instead.
 */
export function registerSounds(rows: Record<string, SoundRow | SoundFamily>): void {
  for (const [address, row] of Object.entries(rows)) {
    if (typeof row === 'function') families.set(address.slice(0, -1), row);
    else sounds.set(address, createSound(address, row));
  }
  effectsAdded.emit();
}

/** Returns the sound that is registered for an address, or null if there is none. */
export function soundAt(address: string): Sound | null {
  const registeredSound = sounds.get(address);
  if (registeredSound) return registeredSound;

  for (const [prefix, family] of families) {
    if (!address.startsWith(prefix)) continue;
    const row = family(address.slice(prefix.length));
    // Not added to `sounds`, because some addresses contain a number that stands for another spoken text in each game.
    if (row) return createSound(address, row);
  }

  return null;
}

const isSpoken = (row: SoundRow): row is SpokenRow => typeof row === 'object' && 'say' in row;

function filesOf(row: SoundRow): readonly string[] {
  if (typeof row === 'string') return [row];
  return isSpoken(row) ? [row.file] : row;
}

/** Creates the sound for an address, and adds its files to `effectFiles`. */
function createSound(address: string, row: SoundRow): Sound {
  const files = filesOf(row);
  for (const file of files) {
    if (!MUSIC[file]) effectFiles.add(file);
  }

  const name = address.slice(address.lastIndexOf('/') + 1);
  if (isSpoken(row)) return { address, name, files, say: row.say, pitch: row.pitch };
  return { address, name, files };
}

declare module '../assets/assets.ts' {
  interface AssetKinds {
    audio: Sound;
  }
}

findAssetsBy('audio', soundAt);
