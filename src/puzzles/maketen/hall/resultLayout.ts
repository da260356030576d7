/*
 * Holds what result windows share: the banner with the cat and the word, its animation, and the
 * question before leaving. `outcome` creates the cat and the word without pictures, so
 * `showOutcome` has to run before the banner is complete.
 */
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { ask } from '../../../net/ask.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { group, image } from '../../../ui/kit/elements/basic.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { backToLobby } from '../board/deskControls.ts';
import { playSound } from '../sounds.ts';

/** Over a result's panel: light, the cat, and the word for how it went. */
export const outcome = (y: number) =>
  group(
    { at: [0, y] },
    {
      'rays@Sprite': image('art://light-rays', { size: [520, 520], at: [0, 10], opacity: 170 }),
      'cat@Sprite': image(null, { size: [170, 170], at: [0, 52] }),
      'word@Sprite': image(null, { size: [250, 110], at: [0, -46] }),
    },
  );

/**
 * The names match the sprites in `outcome`, so a form that contains that group's fields can be
 * passed directly.
 */
interface Outcome {
  rays: Sprite;
  cat: Sprite;
  word: Sprite;
}

export function showOutcome({ rays, cat, word }: Outcome, isWin: boolean): void {
  rays.node.active = isWin;
  cat.picture = pictureAt(isWin ? 'art://cat-cheering' : 'art://cat-sad');
  word.picture = pictureAt(isWin ? 'art://word-win' : 'art://word-lose');
  playSound(isWin ? 'game_win' : 'game_lose');
  pop(word.node);
  // The rotation below never ends by itself. Without this, each further result would add another
  // one and the rays would turn faster.
  stopTweens(rays.node);
  // A full turn in 12 seconds is 30 degrees a second; linear easing avoids a visible pause where
  // the turns join.
  tween(rays.node).by(12, { angle: -360 }, { ease: 'linear' }).forever().start();
}

/**
 * Grows the node from 0.3 to full size in 0.4 seconds, going slightly beyond it before settling.
 * An unfinished earlier run is stopped first, so the two don't compete for the scale.
 */
function pop(node: Node): void {
  stopTweens(node);
  node.setScale(0.3);
  tween(node).to(0.4, { scale: 1 }, { ease: 'backOut' }).start();
}

/** The way back to the lobby. */
export function askToLeave(result: UiFrmBase, board: c10ttlGameDesk): void {
  ask({ message: '是否退出房间？', ok: '确定', cancel: '取消' }, () => {
    result.hide();
    backToLobby(board);
  });
}
