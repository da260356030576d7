/*
 * Builds the static layout of the table's main window: information panels along the top and left,
 * the balance and costs on the right, and the buttons for starting, buying and giving up. The
 * small helpers at the top fix the look of captions, amounts and coins, and the layout supplies
 * only their places. The window fills in the texts and reveals the hidden elements as the game
 * goes on.
 */
import { group, image, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { card, darkPanel } from '../../ui/kit/elements/surfaces.ts';
import type { NodeProps } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';

/**
 * `place` is spread last, here and in the helpers below, so a caller can override any default as
 * well as set the position.
 */
const caption = (content: string, place: NodeProps) => text(content, { fontSize: 20, color: INK.cream, ...place });
const value = (place: NodeProps) => text('0', { fontSize: 22, weight: 700, color: GOLD[1], align: 'right', ...place });
/**
 * Aligned left, unlike `value`, so that a longer price grows away from the coin in front of it. On
 * the buy button, the coin of size 30 at -48 ends at -33, and the price begins at -26.
 */
const price = (place: NodeProps) => text('0', { fontSize: 24, weight: 900, color: '#953313', align: 'left', ...place });
const coin = (size: number, place: NodeProps) => image('art://item-coin', { size: [size, size], ...place });

/**
 * Anchors that pin a text by its left or right edge, so its length doesn't shift it. In a panel
 * 232 wide, whose edges are at -116 and 116, a caption at -102 and a value at 102 both keep a
 * margin of 14.
 */
const LEFT = [0, 0.5] as const;
const RIGHT = [1, 0.5] as const;

/**
 * The part of a key before the `@` is the name by which code reaches the element, as in
 * `main().btn_startGame`, so renaming one breaks its users. The buy button and the hint to discard
 * overlap on purpose: `showTurn` shows the button only while the hand isn't full, and the hint
 * only when it is.
 */
export const mainLayout = screen({
  'btn_exit@': closeOnTap(roundBtn('art://glyph-exit', { size: [56, 56], edge: { left: 24, top: 18 } })),
  'btn_rule@': roundBtn('art://glyph-help', { size: [56, 56], edge: { left: 92, top: 18 } }),
  'roominfo@': darkPanel(
    { size: [232, 112], edge: { left: 24, top: 88 }, radius: 16 },
    {
      'label_roomname@Label': text('', { at: [0, 34], fontSize: 22, weight: 700, color: INK.sum }),
      single: caption('单倍奖励', { at: [-102, 2], anchor: LEFT }),
      'label_danbeireward@Label': value({ at: [102, 2], anchor: RIGHT }),
      share: caption('奖池份额', { at: [-102, -30], anchor: LEFT }),
      'label_bilireward@Label': value({ at: [102, -30], anchor: RIGHT }),
    },
  ),
  'lianhuinfo@': darkPanel(
    { size: [232, 76], edge: { left: 24, top: 208 }, radius: 16 },
    {
      row: caption('连续胡牌', { at: [-102, 16], anchor: LEFT }),
      'label_lianxucount@Label': value({ at: [102, 16], anchor: RIGHT }),
      'label_counttips@Label': text('', { at: [0, -16], fontSize: 18, color: '#D8C8E8' }),
    },
  ),
  pool: darkPanel(
    { size: [340, 66], edge: { top: 14 }, radius: 20 },
    {
      name: title('奖池', { at: [-118, 0], fontSize: 30 }),
      'label_rewardpool@Label': text('', { at: [30, 0], fontSize: 34, weight: 900, color: INK.sum }),
    },
  ),
  gold: darkPanel(
    { size: [190, 50], edge: { right: 24, top: 20 }, radius: 20 },
    {
      'icon_gold@Sprite': coin(38, { at: [-70, 0] }),
      'label_mygold@Label': text('0', { at: [14, 0], fontSize: 24, weight: 700, color: INK.cream }),
    },
  ),
  'leijinode@': darkPanel(
    { size: [190, 44], edge: { right: 24, top: 80 }, radius: 16, hidden: true },
    {
      name: caption('买牌花费', { at: [-82, 0], anchor: LEFT, scale: 0.9 }),
      'label_leiji@Label': value({ at: [82, 0], anchor: RIGHT }),
    },
  ),
  'btn_getGiveup@': btn('放弃牌局', {
    color: 'paper',
    size: [150, 54],
    fontSize: 24,
    edge: { right: 24, top: 136 },
    hidden: true,
  }),
  'effroot@': group({ at: [0, 20] }, {}),
  'tingpaizhong@': darkPanel(
    { at: [559, -54], size: [130, 44], edge: { right: 16 }, radius: 16, hidden: true },
    { words: text('听牌中', { fontSize: 24, weight: 700, color: '#9FE8C8' }) },
  ),
  'waitOutPai@': darkPanel(
    { at: [400, -148], size: [220, 44], radius: 16, hidden: true },
    { words: text('请打出一张牌', { fontSize: 24, weight: 700, color: INK.cream }) },
  ),
  'btn_getCard@': btn(
    '买牌',
    { size: [190, 70], at: [400, -104], hidden: true },
    {
      cost: card(
        { at: [0, -54], size: [150, 40] },
        { 'icon_buy@Sprite': coin(30, { at: [-48, 0] }), 'label_buygold@Label': price({ at: [-26, 0], anchor: LEFT }) },
      ),
      // How many more tiles the player can draw and pay for.
      left: darkPanel(
        { at: [0, 62], size: [168, 40], radius: 16 },
        { 'label_left@Label': text('', { fontSize: 22, weight: 700, color: INK.cream }) },
      ),
    },
  ),
  'btn_startGame@': btn(
    '开始游戏',
    { size: [280, 88], at: [0, -60], hidden: true },
    {
      cost: card(
        { at: [0, -68], size: [170, 44] },
        {
          'icon_start@Sprite': coin(32, { at: [-54, 0] }),
          'label_startgold@Label': price({ at: [-30, 0], anchor: LEFT }),
        },
      ),
    },
  ),
});
