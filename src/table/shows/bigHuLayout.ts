/*
 * Lays out the screen that celebrates a great hand: its tiles on a ribbon, its name, up to eight
 * scoring items and the buttons, over a dark backdrop. Loading the module also registers the
 * ribbon's picture and two animations, which the layout refers to by the same constants. The
 * labels start out empty, to be filled in through the named nodes.
 */
import { registerAnimations } from '../../engine/animation/figures.ts';
import { registerPictures } from '../../engine/assets/pictures.ts';
import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { drawBox, verticalGradient } from '../../ui/kit/brush.ts';
import { colorBackdrop, element, group, image, screen, surface, text, title } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { autoLayout, numberedKids } from '../../ui/kit/elements/rows.ts';
import { GOLD, INK, LACQUER } from '../../ui/kit/palette.ts';
import { nightPanel } from '../../ui/kit/skins/parts.ts';

const LIGHT = 'table_bigHu://light';
const BAND = 'table_bigHu://band';
const RIBBON = 'table_bigHu://ribbon';

registerPictures({
  [RIBBON]: {
    width: 16,
    height: 128,
    source: (canvas, w, h) => {
      // The picture is the same across its whole width, so the animation below can stretch it from
      // 16 to 2600 without visible distortion.
      drawBox(canvas, 0, 0, w + 2, h, 0, verticalGradient(LACQUER[0], LACQUER[1], LACQUER[2]));
      // The gold lines start at 5 and, with a height of 128, at 120. Each is 3 thick, which leaves
      // a margin of 5 at both edges.
      for (const y of [5, h - 8]) drawBox(canvas, 0, y, w + 2, 3, 0, GOLD[1]);
    },
  },
});

registerAnimations({
  [LIGHT]: {
    parts: { light: { picture: 'art://light-glow', size: [900, 300], glow: true } },
    animations: { animation: { seconds: 0.6, motion: 'flash' } },
  },
  // The ribbon behind the tiles of a great hand, which is a win of a high value.
  [BAND]: {
    parts: { band: { picture: RIBBON, size: [2600, 128] } },
    animations: {
      tanchu: { seconds: 0.25, motion: { scaleY: { 0: 0, 1: 1 }, ease: 'backOut' } },
      daiji: { seconds: 1, motion: 'still' },
    },
  },
});

/**
 * Together with the steps of 268 and 54 used below, this size leaves gaps of 18 between columns
 * and 10 between rows.
 */
const ITEM_SIZE = [250, 44] as const;
const COLUMNS = 2;

export const scoringItem = (index: number) => {
  // Items fill the rows from left to right. Index 5, for example, gets column 1 and row 2, and so
  // the position [134, -108]. The columns lie at -134 and 134, which centres them on the parent.
  const column = index % COLUMNS;
  const row = Math.floor(index / COLUMNS);
  return surface(
    nightPanel(22, 0.86),
    { size: ITEM_SIZE, at: [column * 268 - 134, -row * 54], kind: 'nine' },
    {
      'ani@': image('art://light-spark', { at: [-102, 0], size: [34, 34], color: '#FFD964' }),
      'txt@Label': text('', { at: [10, 0], size: [190, 34], fontSize: 24, weight: 700, color: INK.sum, fit: 'shrink' }),
    },
  );
};

/**
 * `btnTouch` is outside `root`, so it stays visible when `root` is hidden.
 */
export const bigHuLayout = screen({
  'root@': screen({
    dark: element({ size: [2600, 1500] }, (node) => {
      colorBackdrop('#1A0825', 0.88).build(node);
      node.addComponent(BlockInput);
    }),
    'inforoot@': screen({
      'rays@': image('art://light-rays', { at: [-280, 10], size: [1300, 1300], glow: true, opacity: 150 }),
      'bg_ani@Skeleton': skeleton(BAND, { at: [0, -196] }),
      'role@Skeleton': skeleton('art://cat-cheering', { at: [-280, -118] }),
      'paiarr@': group(
        { at: [-75, -67] },
        { 'tiles@': autoLayout({ at: [350, -129], layout: { spacingX: 0, align: 'middle' } }, {}) },
      ),
      'hunamebgani@Skeleton': skeleton(LIGHT, { at: [240, 216] }),
      'huname@Label': title('', { at: [240, 216], size: [620, 130], fontSize: 100, fit: 'shrink' }),
      'huInfoLayer@': group({ at: [240, 112] }, { 'huItems@': numberedKids(8, scoringItem) }),
    }),
    'btnInfo@': roundBtn('art://glyph-info', { edge: { right: 22, top: 18 } }),
    'btnNext@': closeOnTap(btn('继续', { at: [0, -308], size: [250, 78] })),
    'btnShare@': btn('炫耀一下', { at: [147.5, -308], size: [250, 78], color: 'jade' }),
  }),
  'btnTouch@': roundBtn('art://glyph-eye', { edge: { right: 92, top: 18 } }),
});
