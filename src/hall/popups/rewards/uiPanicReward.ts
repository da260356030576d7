/*
 * Shows the cells of a prize draw in front of the shared reward backdrop, with a cheer, an effect
 * and a row of buttons. On each reload, the number of cells decides between one row and two, which
 * sets the scale of the cells here and the place of the ribbon in showRewardScreen.
 */
import type { PanicView } from '../../../services/player/rewards/uiPanicReward.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, screen } from '../../../ui/kit/elements/basic.ts';
import { showCells } from './RewardItem.ts';
import { rewardBackdrop } from './rewardBackdrop.ts';
import { footnote, rewardParts, showRewardScreen } from './rewardScreen.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiPanicReward: uiPanicReward;
  }
}

const layout = screen({
  ...rewardBackdrop,
  'root@': group({}, { ...rewardParts, 'tip@': footnote('装扮碰杠特效后，对局中碰、杠、胡牌时会展示') }),
});

/** Maximum number of rewards in one row. */
const MAX_PER_ROW = 5;
const CELL_SIZE = 100;
const NAME_WIDTH = 146;

/** Shows the rewards of a prize draw, in random order. */
@window('hall_player://uiPanicReward', layout)
export class uiPanicReward extends formOf(layout) {
  override reload({ cells, effect, tip, buttons }: PanicView): void {
    // Five cells still count as one row. A sixth makes it two, so the cells drop from scale 1.3 to
    // 1 and the ribbon from 1 to 0.85.
    const rows = cells.length > MAX_PER_ROW ? 2 : 1;
    this.reward_content.y = -56;
    // A single row has room for larger cells.
    this.reward_content.setScale(rows > 1 ? 1 : 1.3);
    showCells(this.reward_content, cells, CELL_SIZE, NAME_WIDTH);
    showRewardScreen(this, { effect, buttons, rows, sound: AudioName.btnclose });
    this.btnArr.y = -286;
    // Assigned in both cases, so a note shown by an earlier reload disappears when this draw has
    // none.
    this.tip.active = tip;
  }
}
