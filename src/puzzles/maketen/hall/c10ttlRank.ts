import { D } from '../../../core/config/D.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { timeDuration } from '../../../core/tools/times.ts';
import type { Ranked } from '../../../core/wire/hall/puzzles.ts';
import type { Node } from '../../../engine/Node.ts';
import { showPlace } from '../../../hall/widgets/placeMark.ts';
import { showHelp } from '../../../hall/widgets/showHelp.ts';
import { hub } from '../../../hub.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { nextSettlement, timeLeft } from '../../shared/settlement.ts';
import { levelOf, type SettlementRow } from '../levels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlRank: c10ttlRank;
  }
}

export const RankType = { score: 1, time: 2 } as const;

/** How a ranking is called and explained, and how it writes a result. */
export interface RankKind {
  title: string;
  help: number;
  write(score: number): string;
}

const MODES: Record<number, number> = {
  [RankType.score]: C10TTL_MODE.RANK_SCORE,
  [RankType.time]: C10TTL_MODE.RANK_TIME,
};

const KINDS: Record<number, RankKind> = {
  [RankType.score]: {
    title: '积分榜',
    help: 8015,
    write: (score) => (score > 0 ? `${score}分` : ''),
  },
  [RankType.time]: { title: '竞速榜', help: 8016, write: timeDuration },
};

const WIDTH = 700;
const line = (state: 'plain' | 'chosen') =>
  rowCard(
    { size: [WIDTH, 66], state },
    {
      'place@': image(null, { at: [-300, 0], size: [46, 46] }),
      'head@Sprite': image('art://face-01', { at: [-232, 0], size: [50, 50] }),
      'nick@Label': text('', { at: [-190, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
      'result@Label': text('', { at: [320, 0], anchor: [1, 0.5], fontSize: 24, weight: 900, color: INK.warning }),
    },
  );
const row = line('plain');

export const rankLayout = dialog(
  { size: [780, 620], title: '' },
  {
    'title@Label': changingTitle(620),
    'reset@Label': text('', { at: [0, 216], fontSize: 20, color: INK.second }),
    'btn_reward@': btn('奖励', { at: [-300, 213], size: [92, 40], fontSize: 22, color: 'jade' }),
    'btn_help@': roundBtn('art://glyph-help', { at: [338, 214], size: [46, 46] }),
    'view@ListView': list({ at: [0, -6], size: [WIDTH, 396], item: row, gap: 6 }),
    'empty@': emptyNote('还没有人上榜', { at: [0, 0], hidden: true }),
    'own@': { ...line('chosen'), place: { size: [WIDTH, 66], at: [0, -250] } },
    'btnClose@': closeBtn(),
  },
);

/** The best in one of the ranked modes. */
@window('ui_c10ttl://c10ttlRank', rankLayout)
export class c10ttlRank extends formOf(rankLayout) {
  protected readonly kinds = KINDS;
  protected type: number = RankType.score;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_help).Click(() => showHelp(this.kinds[this.type]!.help));
    UIEventListener.Get(this.btn_reward).Click(() => this.showRewards());
  }

  protected showRewards(): void {
    hub.uiManager.getUiFrm('c10ttlDanRewards', (form) => form.show(this.type + 1));
  }

  override reload(type: number = RankType.score): void {
    this.type = type;
    this.title.text = this.kinds[type]!.title;
    this.own.active = this.empty.active = false;
    this.list([]);
    const settlement = this.settlement;
    const next = settlement && nextSettlement(settlement, serverTime.now() / 1000);
    this.reset.text = next ? `榜单将在${timeLeft(next - serverTime.now() / 1000)}后结算` : '';
    void this.load();
  }

  protected get settlement(): SettlementRow | undefined {
    return D.ResetConfig[this.type + 1];
  }

  /** All who are placed, and the player himself. */
  protected async ask(): Promise<{ all: Ranked[]; own: Ranked } | null> {
    const reply = await hub.GC10ttlService.req_rankData(this.type, levelOf(MODES[this.type]!)?.rankMax ?? 10);
    return reply && { all: reply.rank_list, own: reply.user_rank_info };
  }

  private async load(): Promise<void> {
    const still = this.opening();
    const ranking = await this.ask();
    if (!still()) return;
    this.empty.active = !ranking?.all.length;
    if (this.empty.active) return;
    this.list(ranking!.all);
    this.own.active = true;
    this.fill(this.own, ranking!.own);
  }

  private list(all: Ranked[]): void {
    this.view.setAdapterV2(all, (node, _, entry) => this.fill(node, entry));
  }

  private fill(node: Node, { rank, uid, score }: Ranked): void {
    const parts = fieldsOf(node, row);
    showPlace(parts.place, rank);
    parts.result.text = this.kinds[this.type]!.write(score) || '暂无';
    void showPlayer(uid, { head: parts.head, name: parts.nick, width: 8 });
  }
}
