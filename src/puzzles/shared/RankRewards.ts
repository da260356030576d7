/*
 * Turns a subclass's reward table into a scrolling window for one ranking. The subclass supplies
 * the window titles and the reward rows; `reload` picks those that match the ranking it is given,
 * and each remaining row becomes a card with its place text and its gifts.
 */
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../ui/kit/elements/dialog.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import type { RankReward } from './dans.ts';
import { rewardsOf } from './rewardsOf.ts';
import { showGifts } from './showGifts.ts';

/**
 * The card spans -300 to 300. The gifts are anchored by their right edge at 282, so further gifts
 * extend to the left, towards the place text.
 */
const rewardRow = rowCard(
  { size: [600, 92] },
  {
    'place@Label': text('', { at: [-270, 0], anchor: [0, 0.5], fontSize: 26, weight: 900 }),
    'rewards@': autoLayout({ at: [282, 0], anchor: [1, 0.5], layout: { spacingX: 12 } }, {}),
  },
);

export const rewardsLayout = dialog(
  { size: [680, 560], title: '' },
  {
    'title@Label': changingTitle(560),
    'view@ListView': list({ at: [0, -32], size: [600, 420], item: rewardRow, gap: 8, empty: '暂无奖励' }),
    'btnClose@': closeBtn(),
  },
);

/** Lists the rewards that the places of a ranking give when it is settled. */
export abstract class RankRewards extends formOf(rewardsLayout) {
  /** Window titles, by `SettledRanking`. */
  protected abstract readonly titles: Readonly<Record<number, string>>;

  /**
   * May mix the rows of several rankings, because `reload` filters them by `rankType`. The list
   * keeps the order given here.
   */
  protected abstract get allRewards(): readonly RankReward[];

  /** `ranking` is a value of `SettledRanking`. */
  override reload(ranking: number): void {
    this.title.text = this.titles[ranking] ?? '';

    const rankRewards = this.allRewards.filter(({ rankType }) => rankType === ranking);
    this.view.show('rewards', rankRewards, (node, { rank_title, itemId, itemCount }) => {
      const { place, rewards } = fieldsOf(node, rewardRow);
      place.text = rank_title;
      showGifts(rewards, rewardsOf(itemId, itemCount), 76);
    });
  }
}
