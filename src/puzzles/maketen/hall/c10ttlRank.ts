/*
 * Supplies the shared ranking window with this game's two rankings, by score and by time.
 * `RankForm` holds the common behaviour; this class adds the titles and formats, the settlement
 * row, the request for entries and the way to the rewards. The inherited `type` selects the
 * ranking to fetch, while `settledRanking` selects the settlement and its rewards.
 */
import { D } from '../../../core/config/D.ts';
import { timeDuration } from '../../../core/tools/times.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { RankForm, type RankKind, RankType, rankLayout } from '../../shared/RankForm.ts';
import { levelOf } from '../levels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlRank: c10ttlRank;
  }
}

/** The game mode that each ranking belongs to. */
const MODES: Record<number, number> = {
  [RankType.score]: C10TTL_MODE.RANK_SCORE,
  [RankType.time]: C10TTL_MODE.RANK_TIME,
};

/**
 * A score of 0 becomes an empty text instead of "0分", while 350 becomes "350分".
 */
const KINDS: Record<number, RankKind> = {
  [RankType.score]: { title: '积分榜', help: 8015, formatResult: (score) => (score > 0 ? `${score}分` : '') },
  [RankType.time]: { title: '竞速榜', help: 8016, formatResult: timeDuration },
};

@window('ui_c10ttl://c10ttlRank', rankLayout)
export class c10ttlRank extends RankForm {
  protected readonly kinds = KINDS;

  protected get settlement() {
    return D.ResetConfig[this.settledRanking];
  }

  protected async fetchRanking() {
    // `||` makes a `rankMax` of 0 fall back to 10 entries, just like a missing row or value.
    const maxEntries = levelOf(MODES[this.type]!)?.rankMax || 10;
    const reply = await hub.GC10ttlService.req_rankData(this.type, maxEntries);
    return reply && { all: reply.rank_list, own: reply.user_rank_info };
  }

  protected showRewards(): void {
    showForm('c10ttlDanRewards', this.settledRanking);
  }
}
