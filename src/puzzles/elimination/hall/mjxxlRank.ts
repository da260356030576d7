/*
 * Adapts the shared ranking window to this game's score and time rankings. The selected type
 * decides the title, the help entry, the settlement row and which list is requested; replies are
 * converted to the shared Ranked shape before RankForm gets them.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { timeDuration } from '../../../core/tools/times.ts';
import type { Ranked } from '../../../core/wire/hall/puzzles.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { RankForm, type RankKind, RankType, rankLayout } from '../../shared/RankForm.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlRank: mjxxlRank;
  }
}

const MAX_ENTRIES = 100;

/**
 * A score of 0 or less is shown as an empty text, while 250 becomes "250分".
 */
const KINDS: Record<number, RankKind> = {
  [RankType.score]: { title: '积分榜', help: 8021, formatResult: (score) => (score > 0 ? `${score}分` : '') },
  [RankType.time]: { title: '竞速榜', help: 8022, formatResult: timeDuration },
};

@window('ui_mjxxl://mjxxlRank', rankLayout)
export class mjxxlRank extends RankForm {
  protected readonly kinds = KINDS;

  protected showRewards(): void {
    showForm('mjxxlDanRewards', this.settledRanking);
  }

  protected get settlement() {
    return rowsOf(D.xxlRanktime).findLast(({ Id }) => Id === this.type);
  }

  /**
   * Returns null if the request failed. The player's own entry may be missing from a reply, and
   * its empty value is then passed on unconverted.
   */
  protected async fetchRanking() {
    const reply = await mjxxlStrengthManager.req_rankData(this.type, MAX_ENTRIES);
    if (!reply) return null;
    const { rank_list: entries, user_rank: ownEntry } = reply;
    return { all: entries.map(toRanked), own: ownEntry && toRanked(ownEntry) };
  }
}

/**
 * Being a const below the class, this can't be used while the module loads; fetchRanking needs it
 * only later, when it runs.
 */
const toRanked = ({ rank, user_id, score }: { rank: number; user_id: number; score: number }): Ranked => ({
  rank,
  uid: user_id,
  score,
});
