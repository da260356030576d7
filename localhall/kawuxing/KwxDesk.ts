import { optionsOf, Raises } from '../../src/services/rooms/roomOptions.ts';
import { COVERED_FLAG } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { KONG_DRAW_FLAG, placementOf } from '../../src/variants/kawuxing/changes.ts';
import { plain } from '../../src/variants/kawuxing/messages.ts';
import type { Desk } from '../Desk.ts';
import { toReplaySteps } from '../mahjong/HandRecord.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import type { MahjongGame, OutgoingMessage } from '../mahjong/MahjongGame.ts';
import { winsMessage } from '../mahjong/resultMessages.ts';
import type { Wall } from '../mahjong/Wall.ts';
import { randomBelow } from '../random.ts';
import type { KwxHand, ReadyWay } from './KwxHand.ts';

const { OPT_CHU_PAI } = Opt_Enum_MJ;
const MAX_RAISE = 2;
/** How much each player has last raised the stake. In some rooms, the raises of the first hand count for all hands. */
const raisesOf = new WeakMap<Desk, readonly number[]>();

export interface KwxGame extends MahjongGame<KwxHand> {
  /** The factor by which the stake is multiplied in this game's result messages. */
  stakeFactor: number;
  /** The tiles that a revealed ready hand waits for, in the format of this game's messages. */
  waitFields(way: ReadyWay): object;
  /**
   * The message with the tiles that all revealed hands wait for. It is sent again when more of these tiles become
   * visible.
   */
  allWaitsMessage?(shownHands: [seat: Seat, way: ReadyWay][]): OutgoingMessage;
  /** Additional messages that a player gets before they are asked to act. */
  turnMessages?(hand: KwxHand, seat: Seat): OutgoingMessage[];
}

type Tile = { paiVal: number; paiflg: number };
/** Hides the drawn and the covered tiles of a revealed hand from everybody but its owner. */
export const visibleTiles = (isOwner: boolean, tiles: readonly Tile[]): Tile[] =>
  tiles.map((tile) => {
    const paiflg = placementOf(tile.paiflg);
    return isOwner || !paiflg ? tile : { paiVal: 0, paiflg };
  });

/** A desk where players can raise the stake before the deal, and coins are paid after all hands have been revealed. */
export class KwxDesk extends MahjongDesk {
  declare hand: KwxHand;
  declare readonly game: KwxGame;
  protected override readonly phases = {
    beforePlay: [this.chooseRaises, this.deal, this.reportEqualDice],
    afterMove: [this.reportChangedWaits],
    afterPlay: [this.showWinEffects, this.revealHands, this.showResult],
  };
  /** The tiles that the revealed ready hands wait for, as last sent to the players, in JSON. */
  private waitsJson?: string;

  // ---- raises

  /** Until the players are asked again, those who reconnect still see the last raises. */
  protected override createHand(banker: Seat, wall: Wall): KwxHand {
    const hand = super.createHand(banker, wall) as KwxHand;
    hand.raises = [...(raisesOf.get(this.desk) ?? [])];
    return hand;
  }

  protected chooseRaises(next: () => void): void {
    const { plan, hand: handNumber } = this.desk;
    const { raises = Raises.none } = optionsOf(4131, plan.rule);
    if (raises >= Raises.fixed) {
      const fixedRaise = raises - Raises.fixed + 1;
      this.hand.raises = this.seats.map(() => fixedRaise);
      raisesOf.set(this.desk, this.hand.raises);
      this.sendAll(plain.EARLIER_RAISES, { piao_arr: this.hand.raises });
    }

    // The raises of the first hand are still shown next to the players, so they aren't sent again.
    const areKnown = raises === Raises.firstHand && handNumber > 1 && raisesOf.has(this.desk);
    const mustAsk = raises === Raises.eachHand || (raises === Raises.firstHand && !areKnown);
    if (mustAsk) this.askForRaises(next);
    else next();
  }

  private askForRaises(next: () => void): void {
    this.hand.raises = [];
    this.sendAll(plain.DING_ZHUANG, { zhuangsite: this.hand.banker });
    this.sendAll(plain.OPT_JIA_PIAO, {});
    this.askTogether(this.seats, {
      defaultAnswer: (seat) => this.applyRaise(seat, this.desk.isBot(seat) ? randomBelow(MAX_RAISE + 1) : 0),
      onAllAnswered: (raises) => {
        raisesOf.set(this.desk, raises);
        next();
      },
    });
  }

  /** Stores and announces a player's raise. Returns the raise after limiting it to the allowed range. */
  private applyRaise(psite: Seat, requestedRaise: number): number {
    const piao = Math.max(0, Math.min(requestedRaise, MAX_RAISE));
    this.hand.raises[psite] = piao;
    this.sendAll(plain.OPT_NOTICE_PIAO, { psite, piao });
    return piao;
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id === requests.OPT_JIA_PIAO && this.sharedQuestion?.isOpen(seat)) {
      const raise = requests.readRequest(requests.OPT_JIA_PIAO, bytes);
      if (raise) this.sharedQuestion.submit(seat, this.applyRaise(seat, raise.piao));
    }
    super.handleRequest(seat, id, bytes);
  }

  // ---- during the hand

  /** The dice have been thrown by now, so it is known whether they double the hand. */
  protected reportEqualDice(next: () => void): void {
    if (this.hand.isDoubled) this.sendAll(plain.EQUAL_DICE, { shanglou_num: 1 });
    next();
  }

  /**
   * Players who have revealed their ready hand still hide the tiles that they draw, and the triplets that they keep
   * face down.
   */
  protected override isHandVisible(): boolean {
    return false;
  }

  protected override sendRedacted(id: MessageId, message: any, to?: Seat): void {
    if (id === plain.REVEALED_HAND) this.sendRevealedHand(message);
    else super.sendRedacted(id, message, to);
  }

  /** Shows a revealed hand to everybody, together with the tiles that it waits for. */
  private sendRevealedHand(message: any): void {
    const { pSite, liangDaopaiArr } = message;
    const waitFields = this.game.waitFields(this.hand.currentReadyWay(pSite));
    // As at the table, replays first show the discard, and then the hand.
    this.record.add(toReplaySteps(OPT_CHU_PAI, message));
    this.record.add(this.replayStepsOf(plain.REVEALED_HAND, { ...message, ...waitFields }));

    for (const viewer of this.seats) {
      const visible = visibleTiles(viewer === pSite, liangDaopaiArr);
      this.sendTo(viewer, plain.REVEALED_HAND, { ...message, liangDaopaiArr: visible, ...waitFields });
    }

    // The message above already contains what the first revealed hand waits for, so that isn't sent again. When a
    // second hand is revealed, fewer tiles may be left for the first one, so everything is sent again.
    if (this.hand.shown.size < 2) this.waitsJson = JSON.stringify(this.allWaitsMessage());
  }

  /**
   * If a player who has drawn a tile for a kong forms another kong, the last tile of the new kong is marked. The client
   * then announces a special kong, even if the tiles are covered.
   */
  override sendTo(seat: Seat, id: MessageId, message: any): void {
    const { isOnKong, paiArr } = message;
    const lastTile = isOnKong ? paiArr.at(-1) : undefined;
    const mustMark = lastTile !== undefined && lastTile.paiflg <= COVERED_FLAG;
    const sentTiles = mustMark ? paiArr.with(-1, { ...lastTile, paiflg: KONG_DRAW_FLAG }) : paiArr;
    super.sendTo(seat, id, { ...message, paiArr: sentTiles });
  }

  private allWaitsMessage(): OutgoingMessage | undefined {
    const shownHands = [...this.hand.shown.keys()].map((seat): [Seat, ReadyWay] => [
      seat,
      this.hand.currentReadyWay(seat),
    ]);
    return this.game.allWaitsMessage?.(shownHands);
  }

  protected reportChangedWaits(next: () => void): void {
    if (this.hand.shown.size && !this.hand.outcome) this.sendChangedWaits();
    next();
  }

  private sendChangedWaits(): void {
    const message = this.allWaitsMessage();
    if (!message) return;
    const waitsJson = JSON.stringify(message);
    if (waitsJson === this.waitsJson) return;
    this.waitsJson = waitsJson;
    this.sendMessages([message]);
  }

  /**
   * Sends the discards that make the hand ready, each with the tiles that it then waits for. If the player can keep
   * triplets face down, there is an entry for each choice of triplets.
   */
  protected override sendReadyOptions(seat: Seat): void {
    const { hand } = this;
    const ways = hand.readyWaysOf(seat);
    const langqiData = ways.map(({ out, covered, paiArr }) => ({
      koupaiArr: [out, ...covered].map((paiVal) => ({ paiVal })),
      tingpaiArr: paiArr,
    }));
    const chu_numArr = ways.map((way) => ({ ting_BeiShu: hand.timesOnceShown(seat, way) }));
    const isLang = Number(hand.shown.has(seat));
    this.sendTo(seat, plain.REVEAL_OPTIONS, { pSite: seat, isLang, langqiData, chu_numArr });
    for (const [id, draft] of this.game.turnMessages?.(this.hand, seat) ?? []) this.sendTo(seat, id, draft);
  }

  // ---- the end of the hand

  protected override replayData() {
    return this.withRaises(this.hand.raises);
  }

  protected override endHand(): void {
    const { winner, kinds, times } = this.hand.outcome!;
    if (this.hand.isCrazy && winner !== null) {
      // The winner's hand is shown before the horses (bonus tiles).
      const wins = new Map([[winner, { names: [kinds[0]!.name], times }]]);
      this.sendMessages([winsMessage(this.hand, wins)]);
    }
    super.endHand();
  }

  /** Each payment includes the raises of the winner and of the player who owes it. */
  protected override scores(): number[] {
    const { outcome, raises, paysForAll } = this.hand;
    const { winner, from: discarder, times } = outcome!;
    const scores = this.seats.map(() => 0);
    if (winner === null) return scores;

    const losers = this.seats.filter((seat) => seat !== winner);
    const debtors = discarder === null || paysForAll ? losers : [discarder];
    for (const debtor of debtors) {
      const price = this.desk.stake * (times + (raises[winner] ?? 0) + (raises[debtor] ?? 0));
      // With `paysForAll`, the discarder also pays what the other losers owe.
      const payer = paysForAll ? discarder! : debtor;
      scores[payer]! -= price;
      scores[winner]! += price;
    }

    return scores;
  }

  /** Raises and revealed hands are also reported if nobody has won. */
  protected override reportWin(scores: number[]) {
    const wins = super.reportWin(scores);
    if (!wins.size) this.sendResult(this.winMessages(wins, scores));
    return wins;
  }

  /** Does nothing, because scores are only shown after all hands have been revealed; see `showResult`. */
  protected override showScores(): void {}

  protected showResult(next: () => void): void {
    const scores = this.scores();
    const { winner, times, kinds } = this.hand.outcome!;
    const extraFields = {
      base: this.game.stakeFactor * this.desk.stake,
      operateinfo: `1,${Math.floor(Math.log2(times))}`,
    };

    // Games with `PATTERN_NAMES` have already announced the winning pattern.
    const name = this.game.messages.layoutOf(plain.PATTERN_NAMES) ? '' : kinds[0]?.name;
    const names = scores.map((_, seat) => (seat === winner && name ? name : ''));

    if (winner !== null) this.desk.showScores(scores, names, extraFields);
    next();
  }
}
