/*
 * Offers the timed and the score level, each with a button to play and a button to see its
 * ranking. Playing goes through `enterLevel`, which hides this window once the game has started;
 * looking at a ranking opens it while this window stays as it is.
 */
import type { Node } from '../../../engine/Node.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { showPrice } from '../../shared/modeCard.ts';
import { RankType } from '../../shared/RankForm.ts';
import { rankedModes } from '../../shared/rankedModes.ts';
import { priceOf } from '../levels.ts';
import { enterLevel } from './enterLevel.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlSelectRankMode: c10ttlSelectRankMode;
  }
}

const layout = rankedModes('排位模式', '看谁翻得快', '连击越多分越高');

/** Window to choose one of the two levels with a ranking. */
@window('ui_c10ttl://c10ttlSelectRankMode', layout)
export class c10ttlSelectRankMode extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    // The number is a `RankType`, which tells the ranking window what to show. It is not the
    // `C10TTL_MODE` that the play buttons use, so the two must not be mixed up.
    const showRank = (type: number) => showForm('c10ttlRank', type);
    UIEventListener.Get(this.btn_play_time).Click(() => enterLevel(C10TTL_MODE.RANK_TIME, this));
    UIEventListener.Get(this.btn_play_score).Click(() => enterLevel(C10TTL_MODE.RANK_SCORE, this));
    UIEventListener.Get(this.btn_rank_time).Click(() => showRank(RankType.time));
    UIEventListener.Get(this.btn_rank_score).Click(() => showRank(RankType.score));
  }

  override reload(): void {
    showPrice(this.btn_play_time, priceOf(C10TTL_MODE.RANK_TIME));
    showPrice(this.btn_play_score, priceOf(C10TTL_MODE.RANK_SCORE));
  }
}
