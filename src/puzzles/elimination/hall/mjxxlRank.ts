import { D, rowsOf } from '../../../core/config/D.ts';
import { timeDuration } from '../../../core/tools/times.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { c10ttlRank, type RankKind, RankType, rankLayout } from '../../maketen/hall/c10ttlRank.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlRank: mjxxlRank;
  }
}

const PLACES = 100;

const KINDS: Record<number, RankKind> = {
  [RankType.score]: { title: '积分榜', help: 8021, write: (score) => (score > 0 ? `${score}分` : '') },
  [RankType.time]: { title: '竞速榜', help: 8022, write: timeDuration },
};

/** The best in one of the challenges, and what places are worth. */
@window('ui_mjxxl://mjxxlRank', rankLayout)
export class mjxxlRank extends c10ttlRank {
  protected override readonly kinds = KINDS;

  protected override showRewards(): void {
    hub.uiManager.getUiFrm('mjxxlDanRewards', (form) => form.show(this.type + 1));
  }

  protected override get settlement() {
    return rowsOf(D.xxlRanktime).findLast(({ Id }) => Id === this.type);
  }

  protected override async ask() {
    const reply = await mjxxlStrengthManager.req_rankData(this.type, PLACES);
    const ranked = ({ user_id: uid, ...entry }: { rank: number; user_id: number; score: number }) => ({
      uid,
      ...entry,
    });
    return reply && { all: reply.rank_list.map(ranked), own: ranked(reply.user_rank) };
  }
}
