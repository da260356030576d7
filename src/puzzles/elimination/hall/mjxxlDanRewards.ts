import { D, rowsOf } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { tellItem } from '../../../hall/widgets/itemTip.ts';
import { showRewards } from '../../../hall/widgets/rewardCells.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { type RankRewardRow, rewardsOf } from '../levels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlDanRewards: mjxxlDanRewards;
  }
}

const TITLES: Record<number, string> = { 1: '榜单奖励', 2: '积分榜奖励', 3: '竞速榜奖励' };

const row = rowCard(
  { size: [620, 104] },
  {
    'places@Label': text('', { at: [-284, 0], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    'items@': live({ at: [110, 0], layout: { spacingX: 12 } }, {}),
  },
);

const layout = dialog(
  { size: [700, 540], title: '' },
  {
    'title@Label': changingTitle(540),
    'view@ListView': list({ at: [0, -30], size: [620, 430], item: row, gap: 8 }),
    'empty@': emptyNote('暂无奖励', { hidden: true }),
    'btnClose@': closeBtn(),
  },
);

/** What the places of a ranking are worth. */
@window('ui_mjxxl://mjxxlDanRewards', layout)
export class mjxxlDanRewards extends formOf(layout) {
  override reload(type: number): void {
    const rows = rowsOf(D.xxlRank).filter(({ rankType }) => rankType === type);
    this.title.text = TITLES[type] ?? '';
    this.empty.active = !rows.length;
    this.view.setAdapterV2(rows, (node, _, reward) => this.fill(node, reward));
  }

  private fill(node: Node, { rank_title, itemId, itemCount }: RankRewardRow): void {
    const { places, items } = fieldsOf(node, row);
    const props = rewardsOf(itemId, itemCount);
    places.text = rank_title;
    showRewards(items, props, 84);
    for (const [at, { prop_id }] of props.entries()) {
      const cell = items.children[at]!;
      UIEventListener.Get(cell).Click(() => tellItem(prop_id, cell));
    }
  }
}
