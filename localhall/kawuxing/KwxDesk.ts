import { COVERED } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { readRequest } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { howItLies, ON_KONG } from '../../src/variants/kawuxing/changes.ts';
import type { Desk } from '../Desk.ts';
import { draw } from '../draw.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import type { MahjongGame, Told } from '../mahjong/MahjongGame.ts';
import { recorded } from '../mahjong/record.ts';
import { winsOf } from '../mahjong/winsOf.ts';
import type { KwxHand, Way } from './KwxHand.ts';

const { DING_ZHUANG, OPT_JIA_PIAO, OPT_NOTICE_PIAO, OPT_CHU_PAI } = Opt_Enum_MJ;
/** Seconds for a raise. */
const RAISING = 18;
const HIGHEST = 2;
/** How the players raise: 0 not at all, in the first hand for all others, in each, or as it is fixed from here on. */
const [ONCE, FIXED] = [1, 3];
/** What was chosen in the first hand. */
const raisesOf = new WeakMap<Desk, readonly number[]>();

export interface KwxGame extends MahjongGame<KwxHand> {
  /** As how many parts each coin of the stake is told. */
  partsOfStake: number;
  /** What a shown hand waits for, as this table is told. */
  waits(way: Way): object;
  /** The same of all of them, as other tiles come to light. */
  live?(shown: [seat: Seat, way: Way][]): Told;
  /** What a player hears before he is asked, beside what his hand waits for. */
  asked?(hand: KwxHand, seat: Seat): Told[];
}

type Tile = { paiVal: number; paiflg: number };
/** What doesn't lie open in a shown hand is known only to its owner. */
export const seenBy = (isOwner: boolean, tiles: readonly Tile[]): Tile[] =>
  tiles.map((tile) => {
    const paiflg = howItLies(tile.paiflg);
    return isOwner || !paiflg ? tile : { paiVal: 0, paiflg };
  });

/** Raises are chosen before the deal, and the coins change hands when all hands lie. */
export class KwxDesk extends MahjongDesk {
  declare hand: KwxHand;
  declare protected readonly game: KwxGame;
  /** What everybody knows of the shown hands. */
  private known?: string;

  // ---- raises

  protected override beforeDeal(): void {
    const { plan, hand } = this.desk;
    const [way = 0] = plan.rule;
    const before = way === ONCE && hand > 1 ? raisesOf.get(this.desk) : undefined;
    const fixed = before ?? (way >= FIXED ? this.desk.players.map(() => way - FIXED + 1) : undefined);
    // From then on they stand beside the players.
    if (fixed && !before) this.sendAll(304, { piao_arr: fixed });
    this.hand.raises = [...(fixed ?? [])];
    if (fixed || !way) this.deal();
    else this.askForRaises();
  }

  private askForRaises(): void {
    this.sendAll(DING_ZHUANG, { zhuangsite: this.hand.banker });
    this.sendAll(OPT_JIA_PIAO, {});
    this.askTogether(this.seats, RAISING, {
      ask: () => {},
      silent: (seat) => this.tellRaise(seat, this.desk.isComputer(seat) ? draw(3) : 0),
      done: (raises) => {
        raisesOf.set(this.desk, raises);
        this.deal();
      },
    });
  }

  private tellRaise(psite: Seat, wanted: number): number {
    const piao = Math.max(0, Math.min(wanted, HIGHEST));
    this.hand.raises[psite] = piao;
    this.sendAll(OPT_NOTICE_PIAO, { psite, piao });
    return piao;
  }

  override hear(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id === OPT_JIA_PIAO && this.choosing?.isOpen(seat)) {
      const { piao } = readRequest(id, bytes) as { piao: number };
      this.choosing.take(seat, this.tellRaise(seat, piao));
    }
    super.hear(seat, id, bytes);
  }

  // ---- the hand

  /** The dice lie. */
  protected override afterDeal(): void {
    if (this.hand.isDoubled) this.sendAll(301, { shanglou_num: 1 });
    super.afterDeal();
  }

  /** What a shown hand draws and covers is known only to its owner. */
  protected override isOpen(): boolean {
    return false;
  }

  protected override tell(id: number, message: any, to?: Seat): void {
    if (id !== 263) {
      super.tell(id, message, to);
      return;
    }
    // Watched again it is a discard as any other.
    this.record.add(recorded(OPT_CHU_PAI, message));
    const { pSite, liangDaopaiArr } = message;
    const waits = this.game.waits(this.hand.shown.get(pSite)!);
    for (const viewer of this.seats) {
      const seen = seenBy(viewer === pSite, liangDaopaiArr);
      this.sendTo(viewer, id, { ...message, liangDaopaiArr: seen, ...waits });
    }
    // Who showed his hand before may have waited for what lies open now.
    if (this.hand.shown.size < 2) this.known = JSON.stringify(this.liveWaits());
  }

  /** Also of a covered kong everybody hears that another one has brought it. */
  protected override sendTo(seat: Seat, id: number, message: any): void {
    const { isOnKong, paiArr } = message;
    const last = isOnKong && paiArr.at(-1);
    const isMarked = last?.paiflg <= COVERED;
    super.sendTo(seat, id, isMarked ? { ...message, paiArr: paiArr.with(-1, { ...last, paiflg: ON_KONG }) } : message);
  }

  private liveWaits(): Told | undefined {
    return this.game.live?.([...this.hand.shown.keys()].map((seat) => [seat, this.hand.liveWay(seat)]));
  }

  protected override askAll(): void {
    if (this.hand.shown.size && !this.hand.outcome) this.tellWaits();
    super.askAll();
  }

  private tellWaits(): void {
    const told = this.liveWaits();
    const known = told && JSON.stringify(told);
    if (!known || known === this.known) return;
    this.known = known;
    this.tellEach([told]);
  }

  /** What the hand waits for, also with triplets that could stay covered. */
  protected override sendReady(seat: Seat): void {
    const langqiData = this.hand.waysOf(seat).map(({ out, covered, paiArr }) => ({
      koupaiArr: [out, ...covered].map((paiVal) => ({ paiVal })),
      tingpaiArr: paiArr,
    }));
    this.sendTo(seat, 310, { pSite: seat, isLang: Number(this.hand.shown.has(seat)), langqiData });
    for (const [id, draft] of this.game.asked?.(this.hand, seat) ?? []) this.sendTo(seat, id, draft);
  }

  // ---- the end

  protected override replayed() {
    return this.withRaises(this.hand.raises);
  }

  protected override end(): void {
    const { winner, kinds } = this.hand.outcome!;
    const names = this.desk.players.map((_, seat) => (seat === winner ? kinds[0]!.name : ''));
    // The winner's hand is laid open before the horses are drawn.
    if (this.hand.isCrazy && winner !== null) this.tellEach([winsOf(this.hand, names)]);
    super.end();
  }

  /** Who wins gets the raises of both, too. */
  protected override scores(): number[] {
    const { outcome, raises, paysForAll } = this.hand;
    const { winner, from, times } = outcome!;
    const scores = this.desk.players.map(() => 0);
    if (winner === null) return scores;
    for (const seat of scores.keys()) {
      if (seat === winner || (from !== null && from !== seat && !paysForAll)) continue;
      const price = this.desk.stake * (times + (raises[winner] ?? 0) + (raises[seat] ?? 0));
      scores[paysForAll ? from! : seat]! -= price;
      scores[winner]! += price;
    }
    return scores;
  }

  /** How everybody has raised, and who showed his hand, is told after a drawn hand, too. */
  protected override tellWin(scores: number[]): string[] {
    const texts = super.tellWin(scores);
    if (this.hand.outcome!.winner === null) this.tellEach(this.won(texts, scores));
    return texts;
  }

  /** Not before all hands lie. */
  protected override showScores(): void {}

  protected override finish(scores: number[]): void {
    const { winner, times, kinds } = this.hand.outcome!;
    const grown = { base: this.game.partsOfStake * this.desk.stake, operateinfo: `1,${Math.floor(Math.log2(times))}` };
    // Elsewhere the hand was called out before.
    const name = 313 in this.game.messages.layouts ? '' : kinds[0]?.name;
    const names = scores.map((_, seat) => (seat === winner && name ? name : ''));
    if (winner !== null) this.desk.show(scores, names, grown);
    super.finish(scores);
  }
}
