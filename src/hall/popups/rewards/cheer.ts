/*
 * Defines an animated ribbon with a cat and a caption, and plays it. Importing the module
 * registers the figure under a name, by which the exported element refers to it. `playCheer` finds
 * the caption part by its name, gives it either the standard picture or custom words, and starts
 * the entrance, followed by the looping idle animation.
 */
import { registerAnimations } from '../../../engine/animation/figures.ts';
import type { Skeleton } from '../../../engine/animation/Skeleton.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { title } from '../../../ui/kit/elements/basic.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { buildNode } from '../../../ui/kit/layout.ts';

const CHEER_FIGURE = 'hall_player://cheer';
const WORD_PICTURE = 'art://word-reward';
/** Names of the figure's animations. */
const CheerAnimation = { APPEAR: 'tanchu', IDLE: 'daiji' } as const;

// Keys in the tracks are fractions of `seconds`: in the 0.6-second entrance, the word starts to
// grow at 0.35, which is after 0.21 seconds.
registerAnimations({
  [CHEER_FIGURE]: {
    parts: {
      ribbon: { picture: 'art://ribbon-red' },
      word: { picture: WORD_PICTURE, at: [0, 6], size: [238, 67] },
      // The cat holds on to the ribbon's upper edge.
      cat: { picture: 'art://cat-peek', at: [0, 42], anchor: [0.5, 0.097], size: [300, 198] },
      spark: { picture: 'art://light-spark', at: [112, 26], size: [44, 44], glow: true },
    },
    animations: {
      [CheerAnimation.APPEAR]: {
        seconds: 0.6,
        parts: {
          ribbon: { scaleX: { 0: 0.2, 0.5: 1 }, opacity: { 0: 0, 0.2: 255 }, ease: 'backOut' },
          word: { scale: { 0: 0, 0.35: 0, 0.8: 1 }, ease: 'backOut' },
          cat: { scaleY: { 0: 0, 0.45: 0, 1: 1 }, ease: 'backOut' },
          spark: { opacity: { 0: 0 } },
        },
      },
      [CheerAnimation.IDLE]: {
        seconds: 3,
        parts: {
          cat: { scaleY: { 0: 1, 0.5: 1.03, 1: 1 } },
          spark: { scale: { 0: 0, 0.15: 1, 0.3: 0 }, angle: { 0: 0, 0.3: 90 } },
        },
      },
    },
  },
});

/** A ribbon with a cat looking over it. */
export const cheerFigure = skeleton(CHEER_FIGURE, { at: [0, 120] });

/** Plays the entrance of the ribbon with the cat. `words` replaces the text "恭喜获得". */
export function playCheer(figure: Skeleton, words = ''): void {
  const word = figure.part('word');
  // A figure can be played again with other words. After a call with words, the picture is null
  // and a title hangs below the node, so a call without words has to undo both.
  word.picture = words ? null : pictureAt(WORD_PICTURE);
  word.node.removeChildren();
  if (words) buildNode(title(words, { fontSize: 52, spacing: 6 }), 'words', word.node);
  figure.play(CheerAnimation.APPEAR).playNext(CheerAnimation.IDLE, true);
}
