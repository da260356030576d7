import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { group, image } from '../../ui/kit/elements/basic.ts';
import { INK } from '../../ui/kit/palette.ts';

registerSounds({ 'audio_c10://game_win': 'puzzle-cleared', 'audio_c10://game_lose': 'puzzle-failed' });

/** The top of a result's panel: light, the cat, and the word for a win or a loss. */
export const outcomeBanner = (y: number) =>
  group(
    { at: [0, y] },
    {
      'rays@Sprite': image('art://light-rays', { size: [520, 520], at: [0, 10], opacity: 170 }),
      'cat@Sprite': image(null, { size: [170, 170], at: [0, 52] }),
      'word@Sprite': image(null, { size: [250, 110], at: [0, -46] }),
    },
  );

/** Text color for the result of a winner or a loser. */
export const outcomeInk = (isWin: boolean): string => (isWin ? INK.warning : '#4A62A8');

const picturesOf = (isWin: boolean) => ({
  cat: pictureAt(isWin ? 'art://cat-cheering' : 'art://cat-sad'),
  word: pictureAt(isWin ? 'art://word-win' : 'art://word-lose'),
});

/**
 * Loads the pictures of the result while the game is still running. Otherwise the word for a win or a loss could appear
 * only after its animation has ended.
 */
export function preloadOutcomes(): void {
  const pictures = [picturesOf(true), picturesOf(false)].flatMap(({ cat, word }) => [cat, word]);
  void preloadAssets(...pictures.filter((picture) => !!picture));
}

interface Outcome {
  rays: Sprite;
  cat: Sprite;
  word: Sprite;
}

export function showOutcome({ rays, cat, word }: Outcome, isWin: boolean): void {
  rays.node.active = isWin;

  const pictures = picturesOf(isWin);
  cat.picture = pictures.cat;
  word.picture = pictures.word;
  hub.AudioHelper.Self?.playClip(`audio_c10://${isWin ? 'game_win' : 'game_lose'}`);
  animateWord(word.node);
  stopTweens(rays.node);
  tween(rays.node).by(12, { angle: -360 }, { ease: 'linear' }).forever().start();
}

function animateWord(node: Node): void {
  stopTweens(node);
  node.setScale(0.3);
  tween(node).to(0.4, { scale: 1 }, { ease: 'backOut' }).start();
}
