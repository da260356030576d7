/*
 * Registers the pictures and the layered figure of a gift box as soon as the module loads, then
 * builds from them an element that a layout can place. A closed and an open box lie on the same
 * spot between a glow behind and a flash in front, and the two animations work only by changing
 * opacity, scale, position and angle of these layers.
 */
import { registerAnimations } from '../../engine/animation/figures.ts';
import { registerPictures } from '../../engine/assets/pictures.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';

const BOX_FIGURE = 'hall_newPlayer://box';
const BOX_SIZE = 310;
/**
 * Both box pictures share this position, so the box doesn't jump when one replaces the other.
 */
const position = { at: [0, -110], anchor: [0.5, 0.14] } as const;

/** Pictures of the gift box, drawn at the size used here. */
const largePicture = (name: string) => ({ width: BOX_SIZE, height: BOX_SIZE, source: `/art/${name}.svg` });
registerPictures({
  'hall_newPlayer://closed': largePicture('item-box-closed'),
  'hall_newPlayer://open': largePicture('item-box-open'),
});

// In "zhankai", the closed box vanishes between 0.4 and 0.42, exactly while the open one appears.
// The flash peaks at 0.5 and covers the exchange, so these times have to be changed together.
registerAnimations({
  [BOX_FIGURE]: {
    parts: {
      light: { picture: 'art://light-glow', size: [620, 620], color: '#FFC766', glow: true },
      closed: { picture: 'hall_newPlayer://closed', ...position },
      open: { picture: 'hall_newPlayer://open', ...position },
      flash: { picture: 'art://light-glow', size: [520, 520], color: '#FFF4C9', glow: true },
    },
    animations: {
      // Animation of the closed box, which hops from time to time.
      daiji: {
        seconds: 1.6,
        parts: {
          open: { opacity: { 0: 0 } },
          flash: { opacity: { 0: 0 } },
          light: { scale: { 0: 0.9, 0.5: 1.05, 1: 0.9 } },
          closed: { y: { 0: 0, 0.55: 0, 0.68: 26, 0.8: 0, 1: 0 }, angle: { 0: 0, 0.6: 0, 0.66: -5, 0.74: 5, 0.82: 0 } },
        },
      },
      zhankai: {
        seconds: 1,
        parts: {
          closed: { scaleY: { 0: 1, 0.25: 0.82, 0.4: 1.12 }, opacity: { 0: 255, 0.4: 255, 0.42: 0 } },
          open: { scale: { 0: 0.9, 0.4: 0.9, 0.7: 1.08, 1: 1 }, opacity: { 0: 0, 0.4: 0, 0.42: 255 } },
          flash: { scale: { 0: 0.2, 0.4: 0.2, 0.8: 1.6 }, opacity: { 0: 0, 0.38: 0, 0.5: 255, 1: 0 } },
        },
      },
    },
  },
});

/** The gift box; the animation "zhankai" opens it. */
export const giftBox = skeleton(BOX_FIGURE, { at: [0, 10], size: [BOX_SIZE, BOX_SIZE] });
