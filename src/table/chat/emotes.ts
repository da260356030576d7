import { image } from '../../ui/kit/elements/basic.ts';

/** Number of emote pictures. */
export const EMOTES = 16;

export const emoteName = (at: number) => `emote-${String(at + 1).padStart(2, '0')}`;

const NAMES = Array.from({ length: EMOTES }, (_, at) => emoteName(at));

export const isEmote = (name: string): boolean => NAMES.includes(name);

export const emoteImage = (at: number, place: readonly [x: number, y: number], size: number) =>
  image(`art://${emoteName(at)}`, { at: place, size: [size, size] });
