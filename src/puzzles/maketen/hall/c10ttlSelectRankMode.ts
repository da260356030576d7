import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { RankType } from './c10ttlRank.ts';
import { enterLevel } from './enterLevel.ts';
import { COLORS, modeCard, showCost } from './modeCard.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlSelectRankMode: c10ttlSelectRankMode;
  }
}

const look = { size: [150, 56], fontSize: 24, color: 'jade' } as const;

const layout = dialog(
  { size: [640, 560], title: '排位模式' },
  {
    'time@': modeCard(
      { name: '竞速', words: '看谁翻得快', icon: 'art://glyph-clock', colors: COLORS.blue },
      { at: [-140, 32] },
    ),
    'score@': modeCard(
      { name: '积分', words: '连击越多分越高', icon: 'art://item-exp-star', colors: COLORS.gold },
      { at: [140, 32] },
    ),
    'timeRank@': btn('竞速榜', { ...look, at: [-140, -206] }),
    'scoreRank@': btn('积分榜', { ...look, at: [140, -206] }),
    'btnClose@': closeBtn(),
  },
);

/** The two levels with a ranking. */
@window('ui_c10ttl://c10ttlSelectRankMode', layout)
export class c10ttlSelectRankMode extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    const showRank = (type: number) => () => hub.uiManager.getUiFrm('c10ttlRank', (form) => form.show(type));
    UIEventListener.Get(this.time).Click(() => enterLevel(C10TTL_MODE.RANK_TIME, this));
    UIEventListener.Get(this.score).Click(() => enterLevel(C10TTL_MODE.RANK_SCORE, this));
    UIEventListener.Get(this.timeRank).Click(showRank(RankType.time));
    UIEventListener.Get(this.scoreRank).Click(showRank(RankType.score));
  }

  override reload(): void {
    showCost(this.time, C10TTL_MODE.RANK_TIME);
    showCost(this.score, C10TTL_MODE.RANK_SCORE);
  }
}
