/*
 * Describes how the red envelope game looks: a card with a closed envelope on one side and a prize
 * on the other, and the screen around it. The envelope is painted in code. The screen doesn't
 * contain the cards, because its `content@` group is empty and `envelopeCard` is exported on its
 * own. The prize's icon and amount are empty here too.
 */
import { registerAnimations } from '../../../engine/animation/figures.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { begonia, drawBox, drawDisc, drawShape, verticalGradient } from '../../../ui/kit/brush.ts';
import { dim, element, group, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { flag } from '../../../ui/kit/elements/marks.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { GOLD, INK, LACQUER, PLUM } from '../../../ui/kit/palette.ts';
import { skin } from '../../../ui/kit/skin.ts';

const CARD_SIZE = [218, 300] as const;
const BURST = 'table_envelopes://burst';

// This runs when the module is loaded. `skeleton` below refers to the figure by the same address,
// so both have to use `BURST`.
registerAnimations({
  [BURST]: {
    parts: {
      rays: { picture: 'art://light-rays', size: [900, 900], glow: true },
      light: { picture: 'art://light-glow', size: [700, 700], glow: true },
    },
    animations: { baodian: { seconds: 0.7, motion: 'flash' } },
  },
});

/** Closed red envelope, as large as a card. */
const envelope = () =>
  skin('envelope', () => ({
    width: CARD_SIZE[0],
    height: CARD_SIZE[1],
    shadow: [6, 2, 12],
    paint: (canvas, w, h) => {
      drawBox(canvas, 2, 8, w - 4, h - 4, 22, PLUM, { alpha: 0.4, blur: 4 });
      // The next box is inset by 3 on each side, so this one stays visible as a rim. Its radius is
      // 22 - 3 = 19, which keeps the corners parallel.
      drawBox(canvas, 0, 0, w, h, 22, LACQUER[3]);
      drawBox(canvas, 3, 3, w - 6, h - 6, 19, verticalGradient(LACQUER[0], LACQUER[1], LACQUER[2]));
      drawBox(canvas, 9, 9, w - 18, h - 18, 14, GOLD[1], { line: 2, alpha: 0.7 });

      // The flap follows the corners of the inner box, then hangs down in a curve. The curve's
      // lowest point is halfway between 0.3 and 0.56 of the height, at 0.43, where the seal is
      // centered. With a height of 300, that is y = 129.
      const flap = `M3 22A19 19 0 0 1 22 3H${w - 22}A19 19 0 0 1 ${w - 3} 22V${h * 0.3}Q${w / 2} ${h * 0.56} 3 ${h * 0.3}Z`;
      drawShape(canvas, flap, [0, 0, w, h * 0.45], verticalGradient('#FF8A6C', LACQUER[1]));
      drawShape(canvas, flap, [0, 0, w, h * 0.45], GOLD[1], { line: 2.5 });
      drawDisc(canvas, w / 2, h * 0.43, 36, GOLD[3]);
      drawDisc(canvas, w / 2, h * 0.43, 32, verticalGradient(GOLD[0], GOLD[1], GOLD[2]));
      drawShape(canvas, begonia(w / 2, h * 0.43, 19), [0, 0, w, h], LACQUER[1]);
    },
  }));

/**
 * Starts with the closed side, since `main@` is hidden. Both sides have the same size, so the card
 * keeps its outline when they are swapped.
 */
export const envelopeCard = group(
  { size: CARD_SIZE },
  {
    'back@': image(envelope(), { size: CARD_SIZE }),
    'main@': card(
      { size: CARD_SIZE, hidden: true },
      {
        light: image('art://light-glow', { at: [0, 24], size: [250, 230], color: '#FFE9A8', opacity: 200 }),
        'icon@Sprite': image(null, { at: [0, 24], size: [132, 132] }),
        'itemnum@Label': text('', { at: [0, -104], size: [196, 40], fontSize: 28, weight: 900, fit: 'shrink' }),
        'surperReward@': flag('超级大奖', 'red', { at: [-52, 122] }),
      },
    ),
  },
);

/**
 * The two titles have the same position, so only one should be visible at a time. The same goes
 * for the tip and the confirm button, which covers y = -325 to -243.
 */
export const envelopesLayout = screen({
  // The background is almost opaque, because the buttons of the settlement behind it would show through the text.
  background: dim(0.88),
  'root@': group(
    { size: [1060, 584] },
    {
      'title1@': title('再玩几局，就能翻红包', { at: [0, 262], fontSize: 54 }),
      'title2@': title('红包来啦，翻一张吧', { at: [0, 262], fontSize: 54 }),
      'content@': group({}, {}),
      'ani@Skeleton': skeleton(BURST, { at: [0, -22] }),
      'tips@Label': text('', { at: [0, -262], fontSize: 28, weight: 700, color: INK.cream }),
      'block@': element({ size: [900, 460], at: [0, -30] }, (node) => void node.addComponent(BlockInput)),
      'confirmBtn@': btn('开心收下', { at: [0, -284], size: [250, 82] }),
      'btnClose@': closeBtn({ edge: { right: 0, top: 0 } }),
    },
  ),
});
