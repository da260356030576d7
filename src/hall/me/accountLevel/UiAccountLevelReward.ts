/*
 * Fills a small dark bubble with the free reward of one account level. The opener passes a row of
 * the account level table as `data`, of which only `level` is used: it determines both the rewards
 * and the wording above them.
 */
import type { AccountLevelRow } from '../../../core/config/D.ts';
import { freeReward } from '../../../services/player/AccountManager.ts';
import { fadeBeforeClose } from '../../../ui/delegate/fadeBeforeClose.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showRewards } from '../../widgets/rewardCells.ts';

/** Address of this bubble's content, with which other windows open it. */
export const LEVEL_REWARD = 'ui_common://prefab/uiaccountlevelreward';

const layout = darkPanel(
  { name: 'uiaccountlevelreward', size: [330, 150], radius: 16 },
  {
    'words@Label': text('', { at: [0, 48], fontSize: 22, color: INK.cream }),
    'items@': autoLayout({ at: [0, -18], layout: { spacingX: 12 } }, {}),
  },
);

/** Bubble with the rewards of the next level. */
@window(LEVEL_REWARD, layout, 'UiAccountLevelReward')
export class UiAccountLevelReward extends formOf(layout) {
  override onEnable(): void {
    fadeBeforeClose(this);
  }

  override reload({ data }: { data: AccountLevelRow }): void {
    // An empty list is a normal case: the text then says that the level has no reward, and
    // `showRewards` gets the empty list too, so the row doesn't depend on what an earlier opening
    // showed.
    const rewards = freeReward(data.level);
    this.words.text = rewards.length ? `升到${data.level}级可领取` : `${data.level}级没有奖励`;
    showRewards(this.items, rewards, 84);
  }
}
