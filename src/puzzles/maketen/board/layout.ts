/*
 * Describes the node tree of the game screen: the board, the buttons and counters along the top,
 * and the side column with the next tile and the helping items. It builds nothing itself. The
 * slots for helping items all come from one function, so they share their structure, and the type
 * of the screen's parts is derived from the tree.
 */
import { group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import type { FieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { staminaBar } from '../../shared/staminaBar.ts';

/**
 * Space around the grid of tiles. The top margin holds the clock and buttons, the right one the next tile to place and
 * the helping items, such as a hint.
 */
export const BOARD_MARGINS = { top: 92, right: 146, left: 16, bottom: 8 };

/**
 * Spread these styles before a node's own options, as below, so that the node can add its
 * position. `as const` keeps values such as 'text' as literal types instead of widening them to
 * string.
 */
const numberStyle = { font: 'text', fontSize: 28, weight: 900, color: INK.sum } as const;
const labelStyle = { fontSize: 20, weight: 700, color: INK.cream } as const;

/**
 * The button spans -29 to 49 within its slot, which leaves room for the name at -41. A larger
 * button would run into the name.
 */
const BUTTON_SIZE = 78;

/**
 * A button for a helping item, such as a hint, with the number that the player has. If a player who has none taps it,
 * `ways` opens next to it and offers to get more.
 */
const propSlot = (icon: string, name: string, y: number) =>
  group(
    { at: [0, y], size: [110, 108] },
    {
      'button@': roundBtn(icon, { size: [BUTTON_SIZE, BUTTON_SIZE], iconSize: 54, at: [0, 10] }),
      name: text(name, { ...labelStyle, at: [0, -41] }),
      'count@': dot({ number: '', at: [30, 40], hidden: true }),
      'hand@': image('art://hand-pointing', { at: [6, 4], anchor: [0.17, 0.83], size: [62, 62], hidden: true }),
      'ways@': darkPanel(
        { at: [-168, 4], size: [214, 136], radius: 18, hidden: true },
        {
          'advert@': btn('看广告', { at: [0, 32], size: [182, 54], color: 'jade' }),
          'buy@': btn('', { at: [0, -32], size: [182, 54], font: 'text' }),
        },
      ),
    },
  );
/**
 * Has the same parts as the three slots in `deskLayout`, so a change to `propSlot` reaches all of
 * them.
 */
export const slotLayout = propSlot('', '', 0);

/**
 * The side column takes up 130 plus a gap of 8 at the right edge, which fits into the right margin
 * of 146. Its slots are 126 apart and 108 high, so 18 remains between them. Parts marked as
 * hidden, such as the clock and the score, stay invisible until other code shows them.
 */
export const deskLayout = screen({
  'cloth@Sprite': image(null, { size: [2800, 1600] }),
  'board@': group(
    {},
    {
      'field@Sprite': image(null, { size: [1093, 512], kind: 'nine' }),
      'numbers@': group({}, {}),
      'cells@': group({}, {}),
    },
  ),
  'left@': autoLayout(
    { size: [270, 60], edge: { left: 18, top: 14 }, layout: { spacingX: 12, align: 'start', fit: false } },
    {
      'btn_back@': roundBtn('art://glyph-back', { size: [60, 60] }),
      'btn_witness_back@': btn('结束观战', { size: [150, 56], color: 'paper', fontSize: 24, hidden: true }),
      'btn_start@': roundBtn('art://glyph-refresh', { size: [60, 60] }),
      'btnMenu@': roundBtn('art://glyph-settings', { size: [60, 60] }),
      'btn_giveup@': btn('认输', { size: [112, 56], color: 'paper', fontSize: 24, hidden: true }),
    },
  ),
  'timeNode@': darkPanel(
    { size: [170, 50], radius: 25, at: [0, 0], edge: { top: 18 }, hidden: true },
    {
      icon: image('art://glyph-clock', { at: [-63, 0], size: [30, 30], color: INK.cream }),
      'time_txt@Label': text('', { ...numberStyle, at: [18, 0] }),
    },
  ),
  'scoreNode@': darkPanel(
    { size: [170, 50], radius: 25, edge: { top: 18 }, hidden: true },
    {
      icon: image('art://item-exp-star', { at: [-58, 0], size: [36, 36] }),
      'game_score@Label': text('', { ...numberStyle, at: [14, 0] }),
    },
  ),
  'game_strength@': staminaBar({ edge: { right: 18, top: 18 } }),
  'side@': group(
    { size: [130, 600], at: [0, -44], edge: { right: 8 } },
    {
      'slot@': darkPanel({ at: [0, 216], size: [104, 136], radius: 16 }, { 'supply@': group({ scale: 1.3 }, {}) }),
      'leftpai_num@Label': text('', { ...labelStyle, at: [0, 130] }),
      'exchange@': propSlot('art://item-shuffle', '洗牌', 56),
      'look@': propSlot('art://item-look', '透视', -70),
      'tip@': propSlot('art://item-hint', '提示', -196),
    },
  ),
});
/**
 * Follows the keys above, so renaming one also changes this type. Nested parts are reached
 * directly: `btn_back` lies inside `left`, but is read as `ui.btn_back`.
 */
export type DeskUi = FieldsOf<typeof deskLayout>;
