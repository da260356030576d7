import { guideIDByName } from '../../../core/constants/guideIDByName.ts';
import type { Node } from '../../../engine/Node.ts';
import { showFlatTile } from '../../../table/screens/flatTiles.ts';
import { element, heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../ui/kit/elements/stamp.ts';
import { card, tray } from '../../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../../ui/kit/elements/tiles.ts';
import type { Element } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

interface Lesson {
  /** Id by which the server records finished lessons. */
  type: guideIDByName;
  title: string;
  explanation: string;
  /** The tiles that the player already holds in the example on the lesson's card. */
  heldTiles: readonly number[];
  /** The tile that completes the meld. */
  lastTile: number;
}

const { PENG, AGANG, MGANG, BGANG } = guideIDByName;

/** Lessons on pongs and on the three kinds of kongs. */
export const LESSONS = {
  peng: { type: PENG, title: '碰牌', explanation: '手里有一对\n别人打出第三张', heldTiles: [21, 21], lastTile: 21 },
  agang: {
    type: AGANG,
    title: '暗杠',
    explanation: '四张一样的牌\n全是自己摸来的',
    heldTiles: [14, 14, 14],
    lastTile: 14,
  },
  mgang: {
    type: MGANG,
    title: '明杠',
    explanation: '手里有三张\n别人打出第四张',
    heldTiles: [36, 36, 36],
    lastTile: 36,
  },
  bgang: { type: BGANG, title: '补杠', explanation: '碰过以后\n又摸到第四张', heldTiles: [5, 5, 5], lastTile: 5 },
} satisfies Record<string, Lesson>;
type LessonName = keyof typeof LESSONS;
export const lessonNames = Object.keys(LESSONS) as LessonName[];

const TILE_WIDTH = 54;

/**
 * Card for a lesson in the teaching hall, with a button, a mark for its reward, and one for its completion. These three
 * parts are available as fields of the window, whose names contain the lesson's name.
 */
export function lessonCard<Name extends LessonName>(
  name: Name,
): Element<'UITransform', Record<`btn_${Name}` | `${Name}_finish` | `${Name}_reward`, Node>> {
  const { title, explanation, heldTiles, lastTile } = LESSONS[name];
  const reward = autoLayout(
    { at: [226, 102], anchor: [1, 0.5], layout: { spacingX: 6 } },
    {
      icon: image('art://item-gift', { size: [40, 40] }),
      words: text('学完有礼', { fontSize: 20, weight: 700, color: INK.warning }),
    },
  );

  return card(
    { size: [488, 278] },
    {
      title: heading(title, { at: [-216, 100], anchor: [0, 0.5], fontSize: 34 }),
      tray: tray(
        { at: [0, 14], size: [452, 106] },
        { tiles: autoLayout({ layout: { spacingX: 36 } }, { held: tileRow(heldTiles), last: tileRow([lastTile]) }) },
      ),
      words: text(explanation, {
        at: [-216, -92],
        anchor: [0, 0.5],
        size: [270, 60],
        fit: 'wrap',
        align: 'left',
        color: INK.second,
      }),
      [`btn_${name}@`]: btn('开始学习', { at: [146, -92], size: [160, 60], color: 'jade' }),
      [`${name}_reward@`]: reward,
      [`${name}_finish@`]: stamp('已学会', { at: [184, 92], side: 84, color: 'jade', hidden: true }),
    },
  ) as Element<'UITransform', any>;
}

const tileRow = (values: readonly number[]) =>
  autoLayout(
    { layout: { spacingX: 2 } },
    Object.fromEntries(values.map((value, index) => [`tile${index}`, faceUpTile(value)])),
  );

const faceUpTile = (value: number): Element<'UITransform'> => {
  const tile = flatTile(TILE_WIDTH);
  return element(tile.place, (node) => {
    tile.build(node);
    showFlatTile(node, value);
  });
};
