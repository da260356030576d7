/*
 * Describes the rules window and the nodes that fill its two lists. `UiHallRule` opens with
 * `ruleLayout`, then builds a title, a text or an example hand for each entry and adds it to one
 * of the columns. The example hand shares `TILE_PITCH` with `exampleHand`, so that the offsets
 * calculated there match the slots here.
 */
import { group, heading, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { flower } from '../../../ui/kit/elements/flower.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { autoLayout, numberedKids } from '../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { flatTile } from '../../../ui/kit/elements/tiles.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { TILE_PITCH } from './exampleHand.ts';

const WIDTH = 784;
const VIEW_SIZE = [WIDTH, 424] as const;
/** Width of a tile in a meld: four of them have to fit into the space of three tiles of the hand. */
const MELD_TILE_WIDTH = 35;
/**
 * Four melds of four slots; a meld of three tiles leaves its last slot empty. If the sixteenth
 * slot has a tile, `UiHallRule` moves the hand to a second line.
 */
const MELD_SLOTS = 16;
const HAND_SLOTS = 14;

/** Height of an example whose hand fits next to its melds, and of one whose hand doesn't. */
export const EXAMPLE_HEIGHT = { oneLine: 70, twoLines: 140 };

/** Height of a title in the rules. Most of the free space is above the text, because it belongs to what follows. */
const TITLE_HEIGHT = 48;

/**
 * The parts hang from the top edge, because `addTitle` sets the vertical anchor to 1. The
 * description starts 48 below it, outside the node's initial height, so `addTitle` adds the
 * description's height.
 */
export const pfb_title1 = group(
  { size: [WIDTH, TITLE_HEIGHT] },
  {
    flower: flower({ at: [-WIDTH / 2 + 12, 18 - TITLE_HEIGHT] }),
    'title@Label': heading('', {
      at: [-WIDTH / 2 + 32, 18 - TITLE_HEIGHT],
      anchor: [0, 0.5],
      size: [WIDTH - 40, 36],
      fit: 'cut',
    }),
    'des@Label': text('', {
      at: [0, -TITLE_HEIGHT],
      anchor: [0.5, 1],
      size: [WIDTH - 8, 30],
      fit: 'wrap',
      align: 'left',
      fontSize: 22,
      color: INK.second,
    }),
  },
);

export const pfb_des0 = text('', { size: [WIDTH - 8, 30], fit: 'wrap', align: 'left', fontSize: 22, lineHeight: 1.5 });

/**
 * The winning tile, last in the hand, is 16 further to the right to set it apart.
 */
export const pfb_des1 = group(
  { size: [WIDTH, EXAMPLE_HEIGHT.oneLine] },
  {
    'paiarr@': group(
      { at: [-10, 0], size: [WIDTH, EXAMPLE_HEIGHT.oneLine] },
      {
        'hand@': numberedKids(
          HAND_SLOTS,
          (i) => flatTile(TILE_PITCH, { at: [TILE_PITCH / 2 + (i === HAND_SLOTS - 1 ? 16 : 0), 0] }),
          {
            step: [TILE_PITCH, 0],
          },
        ),
        'cpgpai@': group(
          { at: [-378, 0] },
          Object.fromEntries(
            Array.from({ length: MELD_SLOTS }, (_, i) => [
              `pai${i + 1}`,
              flatTile(MELD_TILE_WIDTH, { at: [MELD_TILE_WIDTH * (i + 0.5), -6] }),
            ]),
          ),
        ),
      },
    ),
  },
);

/**
 * With the anchor at the top, a column grows downwards as entries are added.
 */
const columnStyle = {
  anchor: [0.5, 1],
  size: VIEW_SIZE,
  layout: { kind: 'column', spacingY: 4, padding: [0, 0, 0, 24] },
} as const;

/**
 * The two views share one place, since at most one is active. The tabs have to keep the order of
 * `Tab` in `UiHallRule`.
 */
export const ruleLayout = dialog(
  { size: [880, 620], title: '' },
  {
    'title0@Label': title('', { at: [0, 272], size: [660, 56], fit: 'shrink', spacing: 4 }),
    'togGroup@ToggleContainer': tabs(['游戏规则', '胡牌番型'], { at: [-232, 194], tab: [150, 50] }),
    'btn_feelback@': btn('意见反馈', { color: 'paper', at: [316, 194], size: [140, 50] }),
    'scrollview_rule@ScrollView': scroll(
      { at: [0, -56], size: VIEW_SIZE },
      { 'content_rule@Layout': autoLayout(columnStyle, {}) },
    ),
    'scrollview_paitype@ScrollView': scroll(
      { at: [0, -56], size: VIEW_SIZE },
      { 'conten_paitype@Layout': autoLayout(columnStyle, {}) },
    ),
    'empty@': emptyNote('暂时没有规则说明', { at: [0, -56], hidden: true }),
    'btnClose@': closeBtn(),
  },
);
