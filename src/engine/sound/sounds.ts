import { findAssetsBy } from '../assets/assets.ts';
import { Signal } from '../Signal.ts';

/** The file in sound/ without its ending, or several of which one is chosen by chance, never the same twice running. */
export type SoundRow = string | readonly string[] | SpokenRow;

/** Spoken by the browser where it has a Chinese voice; else the file sounds. */
export interface SpokenRow {
  say: string;
  /** 1 is normal. */
  pitch?: number;
  file: string;
}

/** Sounds of a family by what their addresses have in place of the "*". */
export type SoundFamily = (name: string) => SoundRow | null;

export interface Sound {
  readonly address: string;
  /** The last part of the address. */
  readonly name: string;
  readonly files: readonly string[];
  readonly say?: string;
  readonly pitch?: number;
}

export interface Music {
  /** In seconds: from the start to `to`, then again and again from `from`. */
  from: number;
  to: number;
  volume: number;
}

/** Tables turn the music down to 0.3: what belongs to them is then heard at half its volume. */
const AT_TABLES = 0.5 / 0.3;

export const MUSIC: Record<string, Music | undefined> = {
  'bgm-hall': { from: 1, to: 81, volume: 0.6 },
  'bgm-table': { from: 1, to: 77.8, volume: AT_TABLES },
  'bgm-tournament': { from: 1, to: 52.2, volume: AT_TABLES },
  'bgm-festival': { from: 1, to: 39.4, volume: 0.6 },
};

const sounds = new Map<string, Sound>();
const families = new Map<string, SoundFamily>();

/** All files of registered effects, so that they can be decoded before they are needed. */
export const effectFiles = new Set<string>();
export const effectsAdded = new Signal();

/** Says what sounds at an address: `{ 'audio_bg://btn3': 'ui-tap' }`. One that ends in "*" is a family. */
export function registerSounds(rows: Record<string, SoundRow | SoundFamily>): void {
  for (const [address, row] of Object.entries(rows)) {
    if (typeof row === 'function') families.set(address.slice(0, -1), row);
    else sounds.set(address, soundOf(address, row));
  }
  effectsAdded.emit();
}

export function soundAt(address: string): Sound | null {
  const known = sounds.get(address);
  if (known) return known;
  for (const [prefix, family] of families) {
    const row = address.startsWith(prefix) && family(address.slice(prefix.length));
    // Asked each time: under the same number every table says something else.
    if (row) return soundOf(address, row);
  }
  return null;
}

function soundOf(address: string, row: SoundRow): Sound {
  const spoken = typeof row === 'object' && 'say' in row ? row : null;
  const files = spoken ? [spoken.file] : typeof row === 'string' ? [row] : (row as readonly string[]);
  for (const file of files) if (!MUSIC[file]) effectFiles.add(file);
  const name = address.slice(address.lastIndexOf('/') + 1);
  return { address, name, files, say: spoken?.say, pitch: spoken?.pitch };
}

declare module '../assets/assets.ts' {
  interface AssetKinds {
    audio: Sound;
  }
}

findAssetsBy('audio', soundAt);
