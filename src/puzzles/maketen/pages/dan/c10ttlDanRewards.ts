import { D, rowsOf } from '../../../../core/config/D.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../../ui/kit/elements/dialog.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { live } from '../../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { showGifts } from '../tasks/tenTask.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDanRewards: c10ttlDanRewards;
  }
}

const TITLES = ['', '赛季奖励', '积分榜奖励', '竞速榜奖励'];

const row = rowCard(
  { size: [600, 92] },
  {
    'place@Label': text('', { at: [-270, 0], anchor: [0, 0.5], fontSize: 26, weight: 900 }),
    'rewards@': live({ at: [120, 0], layout: { spacingX: 12 } }, {}),
  },
);

const layout = dialog(
  { size: [680, 560], title: '' },
  {
    'title@Label': changingTitle(560),
    'view@ListView': list({ at: [0, -32], size: [600, 420], item: row, gap: 8, empty: '暂无奖励' }),
    'btnClose@': closeBtn(),
  },
);

/** What the places of a ranking bring when it is settled. */
@window('ui_c10pages://c10ttlDanRewards', layout)
export class c10ttlDanRewards extends formOf(layout) {
  override reload(type: number): void {
    this.title.text = TITLES[type] ?? '';
    const bands = rowsOf(D.RankrewardConfig).filter(({ rankType }) => rankType === type);
    this.view.setAdapterV2(bands, (node, _, { rank_title, itemId, itemCount }) => {
      const { place, rewards } = fieldsOf(node, row);
      place.text = rank_title;
      const props = itemId.map((prop_id, at) => ({ prop_id, prop_num: itemCount[at] ?? 0 }));
      showGifts(rewards, props, 76);
    });
  }
}
