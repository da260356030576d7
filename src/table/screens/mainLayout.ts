import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { activityStrip } from '../../hall/activities/bars/strip.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { autoLayout, numberedKids } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { beastBall } from '../beasts/BeastBall.ts';
import { standInParts } from './autoPlayBar.ts';
import { delayLayout } from './netDelay.ts';

/** Where a player's moves are announced, starting with the player at the bottom. The last position is the middle. */
const SIGN_PLACES = [
  [0, -130],
  [330, 60],
  [0, 190],
  [-330, 60],
  [0, 48],
] as const;

const menuItem = (words: string, icon: string) =>
  btn(words, { color: 'paper', size: [172, 56], fontSize: 24, icon: `art://glyph-${icon}` });

/** Returns the height of the table's menu for this number of items. */
export const menuHeight = (items: number): number => 66 * items + 10;

export const mainLayout = screen({
  'roomInfo@': darkPanel(
    { size: [190, 58], edge: { left: 24, top: 20 }, radius: 16 },
    {
      'lb_rule@Label': text('', {
        at: [0, 12],
        size: [176, 28],
        fontSize: 22,
        weight: 700,
        color: INK.cream,
        fit: 'shrink',
      }),
      'lb_stake@Label': text('', {
        at: [0, -14],
        size: [176, 24],
        fontSize: 20,
        weight: 700,
        color: GOLD[1],
        fit: 'shrink',
      }),
      // Tells players that they are only watching. Placed to the right of the wild tiles.
      'watched@': badge('观战中', 'red', { at: [54, -36], round: true, hidden: true }),
    },
  ),
  'laiziroot@': autoLayout(
    { edge: { left: 24, top: 88 }, size: [100, 62], anchor: [0, 0.5], hidden: true, layout: { spacingX: 4 } },
    { 0: flatTile(40), 1: flatTile(40) },
  ),
  'ball@BeastBall': beastBall({ edge: { right: 96, top: 76 } }),
  'activeBtnArr@ActivityBtnEnter': activityStrip({
    scene: SCENE_TYPE.COIN_TABLE,
    size: [240, 72],
    edge: { right: 24, top: 86 },
    align: 'end',
  }),
  'corner@': autoLayout(
    { size: [500, 56], edge: { right: 82, top: 18 }, layout: { spacingX: 4, align: 'end', fit: false } },
    {
      'netDelay@': delayLayout,
      'btn_record@': roundBtn('art://menu-records', { size: [56, 56], iconSize: 40, hidden: true }),
      'btnChat@': roundBtn('art://glyph-chat', { size: [56, 56] }),
      'btnAuto@': roundBtn('art://glyph-auto', { size: [56, 56] }),
      // Keeps space free for the buttons of friend rooms, which belong to another window.
      'friendsRoom@': group({ size: [252, 56], hidden: true }, {}),
    },
  ),
  'belowMenu@': autoLayout({ size: [104, 32], edge: { right: 22, top: 84 }, layout: { align: 'end', fit: false } }, {}),
  // A phone's back button opens the menu, which has the button to leave. Otherwise it would leave the page in the
  // middle of a hand.
  'btnMenu@': closeOnTap(roundBtn('art://glyph-menu', { size: [56, 56], edge: { right: 22, top: 18 } })),
  'bgmask@': closeOnTap(group({ size: [2600, 1500], hidden: true }, {})),
  'btns@': darkPanel(
    { size: [200, menuHeight(3)], edge: { right: 22, top: 84 }, hidden: true },
    {
      items: autoLayout(
        { layout: { kind: 'column', spacingY: 10 } },
        {
          'btnSettings@': menuItem('设置', 'settings'),
          'btnRules@': menuItem('规则', 'help'),
          'btnLeave@': menuItem('离开', 'exit'),
          'mjGM@': menuItem('做牌', 'edit'),
          'show_aipai@': menuItem('看牌', 'eye'),
        },
      ),
    },
  ),
  // Covers the player's hand tiles, which can't be used during auto-play.
  'tuoguan@': darkPanel(
    { edge: { bottom: 30 }, size: [640, 84], hidden: true },
    {
      'lbtips@Label': text('托管中，正在为您自动出牌', { at: [-106, 0], fontSize: 24, weight: 700, color: INK.cream }),
      'btn_cancle@': btn('取消托管', { at: [208, 0], size: [190, 62] }),
      ...standInParts,
      'img_tips@Label': text('现在不能取消托管', { at: [208, 0], fontSize: 20, color: INK.sum, hidden: true }),
    },
  ),
  // Drawn in front of the auto-play strip, so that the strip doesn't hide the announcement of a win.
  'effroot@': numberedKids(SIGN_PLACES.length, (view) => group({ at: SIGN_PLACES[view] }, {})),
});
