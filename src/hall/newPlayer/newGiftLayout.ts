/*
 * Describes the window for a new player's daily gift as plain data, without any behavior. It has
 * two pages, one with the closed box and one with the rewards and the buttons for claiming them.
 * Both pages start hidden, so the code that uses the layout has to show one of them.
 */
import { group, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { check } from '../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { cheerFigure } from '../popups/rewards/cheer.ts';
import { rewardEffect } from '../popups/rewards/RewardEffect.ts';
import { rewardBackdrop } from '../popups/rewards/rewardBackdrop.ts';
import { giftBox } from './box.ts';

const size = [250, 76] as const;
/**
 * The button rows of the three days lie at this same spot. Three buttons with two gaps take 3 *
 * 250 + 2 * 28 = 806 units, two buttons 528.
 */
const buttons = { at: [0, -250], layout: { spacingX: 28 } } as const;
const plain = btn('直接领取', { size, fontSize: 36 });
/**
 * Has no label here, so the window has to fill it in before the button is shown.
 */
const more = btn('', { size, fontSize: 36, color: 'jade' });
/**
 * Anchored at its left edge, 30 units right of the checkbox's position at x = -140, so that longer
 * texts grow away from the checkbox.
 */
const hint = { at: [-110, -322], anchor: [0, 0.5], fontSize: 22, color: INK.cream } as const;

/**
 * The groups for the three days aren't hidden themselves and would overlap, so exactly one of them
 * has to be active when the second page appears.
 */
export const newGiftLayout = screen({
  ...rewardBackdrop,
  'root@': group(
    {},
    {
      'giftAniBg@': group(
        { hidden: true },
        {
          head: title('新手大礼包', { at: [0, 262], fontSize: 72, spacing: 8 }),
          line: text('头三天，天天有礼', { at: [0, 196], fontSize: 26, color: INK.cream }),
          'ani@Skeleton': giftBox,
          'openBtn@': btn('打开礼包', { at: [0, -258], size: [280, 82], fontSize: 38 }),
        },
      ),
      'getGiftBg@': group(
        { hidden: true },
        {
          'goldEffobj@RewardEffect': rewardEffect,
          'splineNode@Skeleton': cheerFigure,
          'content@': group({ at: [0, -44] }, {}),
          'day1@': autoLayout(buttons, { 'more1@': more, 'plain1@': plain }),
          'day2@': group(
            {},
            {
              buttons: autoLayout(buttons, { 'more2@': more, 'plain2@': plain }),
              'Toggle2@Toggle': check({ at: [-140, -322] }),
              'adInfo2@Label': text('', hint),
            },
          ),
          'day3@': group(
            {},
            {
              buttons: autoLayout(buttons, { 'favorite3@': more, 'more3@': more, 'plain3@': plain }),
              'Toggle3@Toggle': check({ at: [-140, -322] }),
              'adInfo3@Label': text('', hint),
            },
          ),
          'vediotip@': darkPanel(
            { at: [0, 318], size: [460, 52], radius: 26, hidden: true },
            { text: text('点右上角的菜单，把游戏加入收藏', { fontSize: 22, color: INK.cream }) },
          ),
        },
      ),
    },
  ),
  'btnClose@': closeBtn({ edge: { right: 40, top: 96 } }),
});
