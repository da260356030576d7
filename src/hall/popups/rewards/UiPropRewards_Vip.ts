import type { VipRewardView } from '../../../services/player/rewards/UiPropRewards_Vip.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, rich, screen } from '../../../ui/kit/elements/basic.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { arrangeInRows, showCells } from './RewardItem.ts';
import { rewardBackdrop } from './rewardBackdrop.ts';
import { footnote, REPLACED_TEXT, rewardParts, showRewardScreen } from './rewardScreen.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiPropRewards_Vip: UiPropRewards_Vip;
  }
}

const CELL_SIZE = 116;
const CELL_WIDTH = 160;
/** Space between the names of two items. */
const NAME_GAP = 8;
const MAX_WIDTH = 1220;
/** Heights of the row of items and of the button. The middle of the screen is at 0. */
const [CELLS_Y, BUTTON_Y] = [-16, -286];

const layout = screen({
  ...rewardBackdrop,
  'root@': group(
    {},
    {
      ...rewardParts,
      paper: card(
        { at: [0, -184], size: [620, 96] },
        {
          'lines@ScrollView': scroll(
            { size: [580, 76], flow: 0 },
            { 'desc@RichText': rich('', { size: [580, 76], fit: 'wrap', lineHeight: 1.5 }) },
          ),
        },
      ),
      'replacement@': footnote(REPLACED_TEXT),
    },
  ),
});

/** Shows to what amounts the player's items were topped up today, thanks to their VIP level. */
@window('hall_player://UiPropRewards_Vip', layout)
export class UiPropRewards_Vip extends formOf(layout) {
  override reload({ cells, isReplaced, effect, desc, button }: VipRewardView): void {
    // Scale the row of cells down if it would be wider than the screen.
    const rowWidth = CELL_WIDTH * cells.length;
    this.reward_content.y = CELLS_Y;
    this.reward_content.setScale(Math.min(1, MAX_WIDTH / rowWidth));

    const placedCells = arrangeInRows(cells, 1, [CELL_WIDTH, 0]);
    showCells(this.reward_content, placedCells, CELL_SIZE, CELL_WIDTH - NAME_GAP);

    showRewardScreen(this, { effect, buttons: [button] });
    this.btnArr.y = BUTTON_Y;

    this.desc.text = desc;
    this.lines.scrollToTop();
    this.replacement.active = isReplaced;
  }
}
