import { image } from '../../ui/kit/elements/basic.ts';

/** Number of emote pictures. */
export const EMOTE_COUNT = 16;

export const emoteName = (index: number) => `emote-${String(index + 1).padStart(2, '0')}`;

const EMOTE_NAMES = Array.from({ length: EMOTE_COUNT }, (_, index) => emoteName(index));

export const isEmote = (name: string): boolean => EMOTE_NAMES.includes(name);

export const emoteImage = (index: number, position: readonly [x: number, y: number], size: number) =>
  image(`art://${emoteName(index)}`, { at: position, size: [size, size] });
