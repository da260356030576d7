import { serverTime } from '../../core/tools/serverTime.ts';
import type { Ranked } from '../../core/wire/hall/puzzles.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { showRankPlace } from '../../hall/widgets/placeMark.ts';
import { showHelp } from '../../hall/widgets/showHelp.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../ui/kit/elements/answerNote.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../ui/kit/elements/dialog.ts';
import { headFrame } from '../../ui/kit/elements/headFrame.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { listRow } from '../../ui/kit/skins/panels.ts';
import { SettledRanking } from './dans.ts';
import { nextSettlement, type SettlementRow, timeLeft } from './settlement.ts';

export const RankType = { score: 1, time: 2 } as const;
/** Value of `is_new` in the response to a submitted result, if it is the player's best one. */
export const NEW_RECORD = 2;

/** The title and help page of a ranking, and how it displays a result. */
export interface RankKind {
  title: string;
  help: number;
  formatResult(score: number): string;
}

const MAX_RANK = 999;

/** Shows a place in a ranking. Places beyond 999 are shown as "999+". */
export function showRank(node: Node, rank: number): void {
  showRankPlace(node, Math.max(0, rank), rank > MAX_RANK ? `${MAX_RANK}+` : undefined);
}

/** Highlights a row of a ranking if it shows the first place. All other rows are plain. */
export function highlightFirst(row: Node, rank: number): void {
  row.ensureComponent(Sprite).picture = listRow(rank === 1 ? 'chosen' : 'plain');
}

const ROW_WIDTH = 700;
const rankRow = (state: 'plain' | 'chosen') =>
  rowCard(
    { size: [ROW_WIDTH, 66], state },
    {
      'place@': image(null, { at: [-300, 0], size: [46, 46] }),
      'head@Sprite': image('art://face-01', { at: [-232, 0], size: [44, 44] }),
      'frame@Skeleton': headFrame({ at: [-232, 0], size: [44, 44] }),
      'nick@Label': nick(330, { at: [-190, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
      'result@Label': text('', { at: [320, 0], anchor: [1, 0.5], fontSize: 24, weight: 900, color: INK.warning }),
    },
  );
const row = rankRow('plain');

export const rankLayout = dialog(
  { size: [780, 620], title: '' },
  {
    'title@Label': changingTitle(620),
    'reset@Label': text('', { at: [0, 205], fontSize: 20, color: INK.second }),
    'btn_reward@': btn('奖励', { at: [-300, 205], size: [92, 40], fontSize: 22, color: 'jade' }),
    'btn_help@': roundBtn('art://glyph-help', { at: [324, 205], size: [42, 42] }),
    'view@ListView': list({ at: [0, -14], size: [ROW_WIDTH, 372], item: row, gap: 6 }),
    'note@AnswerNote': answerNote('还没有人上榜'),
    'own@': { ...rankRow('chosen'), place: { size: [ROW_WIDTH, 66], at: [0, -246] } },
    'btnClose@': closeBtn(),
  },
);

/** Ranking of the players in one of the ranked modes. */
export abstract class RankForm extends formOf(rankLayout) {
  protected type: number = RankType.score;
  /** Title, help page and result format of each ranking, by `RankType`. */
  protected abstract readonly kinds: Readonly<Record<number, RankKind>>;

  /** When the ranking ends and its rewards are given. */
  protected abstract get settlement(): SettlementRow | undefined;

  /** Fetches the entries of the ranking and, if there is one, the player's own entry. */
  protected abstract fetchRanking(): Promise<{ all: Ranked[]; own?: Ranked } | null>;

  protected abstract showRewards(): void;

  /**
   * Returns the value of `SettledRanking` for this ranking. It selects when the ranking is settled and which rewards it
   * gives.
   */
  protected get settledRanking(): number {
    return this.type === RankType.time ? SettledRanking.time : SettledRanking.score;
  }

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_help).Click(() => showHelp(this.kinds[this.type]!.help));
    UIEventListener.Get(this.btn_reward).Click(() => this.showRewards());
    this.note.retried.on(() => void this.load());
  }

  override reload(type: number = RankType.score): void {
    this.type = type;
    this.title.text = this.kinds[type]!.title;
    this.own.active = false;
    this.view.expectContent(type);
    this.note.showState('loading', this.view.count);
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    this.showSettlement();

    const isCurrent = this.trackOpening();
    const ranking = await this.fetchRanking();
    if (!isCurrent()) return;
    if (!ranking) {
      this.note.showState('failed', this.view.count);
      return;
    }

    const { all: entries, own: ownEntry } = ranking;
    this.note.showState('loaded', entries.length);
    this.showList(entries);
    this.own.active = !!ownEntry && entries.length > 0;
    if (ownEntry) this.fillRow(this.own, ownEntry);
  }

  private showSettlement(): void {
    const { settlement } = this;
    const now = serverTime.now() / 1000;
    const settlementTime = settlement ? nextSettlement(settlement, now) : 0;
    this.reset.text = settlementTime ? `榜单将在${timeLeft(settlementTime - now)}后结算` : '';
  }

  private showList(entries: Ranked[]): void {
    this.view.show(this.type, entries, (node, entry) => {
      highlightFirst(node, entry.rank);
      this.fillRow(node, entry);
    });
  }

  private fillRow(node: Node, { rank, uid, score }: Ranked): void {
    const parts = fieldsOf(node, row);
    showRank(parts.place, rank);
    parts.result.text = this.kinds[this.type]!.formatResult(score) || '暂无';
    void showPlayer(uid, { head: parts.head, frame: parts.frame, name: parts.nick });
  }
}
