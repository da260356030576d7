import type { RoomOptions } from '../../src/services/rooms/roomOptions.ts';
import { ANY_OR_NONE } from '../../src/table/blood/swapKinds.ts';
import { COPIED_FLAG, wonTilesOf } from '../../src/table/board/Board.ts';
import { KONG, NOT_READY, PIG, WIN } from '../../src/table/flow/flow.ts';
import { messages as flowMessages } from '../../src/table/flow/messages.ts';
import { WIN_KINDS, type WinKinds, winKindIds } from '../../src/table/flow/winKinds.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { BloodDesk, SEATS, TIME_LIMITS } from './BloodDesk.ts';
import { isWin, type Payment } from './BloodHand.ts';
import { COIN_ROOMS, withCombinedNames } from './bloodRules.ts';
import type { FlowHand } from './FlowHand.ts';
import { UNCONFIRMED } from './MahjongDesk.ts';
import { outgoing } from './MahjongGame.ts';
import { winTexts } from './resultMessages.ts';
import type { ExchangeRules } from './TileExchange.ts';

/** Payments that are described to the players differently from kongs and wins. */
const PAYMENT_TYPES: Record<string, number | undefined> = { 查花猪: PIG, 查大叫: NOT_READY, 退税: NOT_READY };

/** Names of a win without a special pattern, and of one with a tile that the winner has drawn. */
const [PLAIN_WIN, SELF_DRAWN] = ['平胡', '自摸'];

/** How long the hand pauses when points are shown, in seconds. They stay visible after that. */
const POINTS_PAUSE = 1;

/**
 * Desk for a blood battle in which winners play on. The phases of a hand are those of `BloodDesk`, but each win is shown
 * before its coins are paid.
 */
export class FlowDesk extends BloodDesk {
  declare hand: FlowHand;
  override readonly exchangeRules: ExchangeRules = { kind: ANY_OR_NONE };
  private effect = 0;

  protected override get roomOptions(): RoomOptions<4041> {
    return { ...COIN_ROOMS, passesKongs: this.game.passesKongs ? 1 : 0 };
  }

  /** Players who have won aren't asked any more: they automatically win again, or discard the tile they drew. */
  protected isAsked(seat: Seat): boolean {
    return !this.hand.hasWon(seat);
  }

  protected override playsFor(seat: Seat): boolean {
    return super.playsFor(seat) || !this.isAsked(seat);
  }

  protected override sendOffer(seat: Seat): void {
    if (this.isAsked(seat)) super.sendOffer(seat);
  }

  /** `WIN_EFFECTS_INDEX` only confirms that a win was shown if it contains a number. After kongs it arrives empty. */
  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id !== requests.WIN_EFFECTS_INDEX || bytes.length) super.handleRequest(seat, id, bytes);
  }

  // ---- wins and their coins

  protected override payNext(payments: Payment[], next: () => void): void {
    // Wins come first in the list. If several players have won on the same discard, they are paid together.
    const wins = payments.filter(({ code }) => code === Opt_Enum_MJ.OPT_HU);
    if (!wins.length) {
      this.payAll(this.takeNextPayments(payments), next);
      return;
    }

    payments.splice(0, wins.length);
    this.showWins(wins, () => this.payAll(wins, next));
  }

  /** Removes the payments to be made next from the list and returns them. */
  private takeNextPayments(payments: Payment[]): Payment[] {
    const nextPayments: Payment[] = [];
    const laterPayments: Payment[] = [];
    for (const payment of payments) {
      const isNext = !nextPayments.length || this.canPayTogether(nextPayments, payment);
      if (isNext) nextPayments.push(payment);
      else laterPayments.push(payment);
    }

    payments.splice(0, payments.length, ...laterPayments);
    return nextPayments;
  }

  /**
   * Whether a payment is shown together with the others, so that nobody has to watch the same penalty several times. The
   * client receives a single amount and reason for each seat, so the same players have to pay, and each to a different
   * seat.
   */
  protected canPayTogether(others: readonly Payment[], payment: Payment): boolean {
    const [other] = others as [Payment];
    const reason = payment.names[0]!;
    const isSamePenalty = reason in PAYMENT_TYPES && reason === other.names[0];
    const isForSameSeat = others.some(({ to }) => to === payment.to);
    return isSamePenalty && haveSamePayers(payment, other) && !isForSameSeat;
  }

  /** Shows all wins on the same discard together. */
  private showWins(wins: readonly Payment[], next: () => void): void {
    this.waitForAll(flowMessages.WIN_EFFECTS_INDEX, TIME_LIMITS.effects, next);
    this.sendAll(flowMessages.WIN_EFFECTS_INDEX, { idx: ++this.effect });

    const texiao = SEATS.map((seat) => {
      const win = wins.find(({ to }) => to === seat);
      return { idxArr: win ? this.announcementIdsFor(win.names) : [] };
    });

    // If several players have won, `site` is the seat that discarded the tile, counted from 1; otherwise 0. The
    // discarder is the only player with a negative score then.
    const discarder = wins[0]!.scores.findIndex((score) => score < 0);
    const site = wins.length > 1 ? discarder + 1 : 0;

    // `isPoFeng` announces that a win has reached the payout cap. Only some of the games have this field in their
    // message.
    const isPoFeng = Number(wins.some((win) => this.isCapped(win)));
    const effects = { texiao, site, zwkHuaSe: 1, isPoFeng, isZhan: Number(this.ruinsPlayer(wins)) };
    this.sendAll(flowMessages.WIN_EFFECTS, effects);
  }

  /** Whether the wins take the last coins of a player. */
  private ruinsPlayer(wins: readonly Payment[]): boolean {
    if (!this.game.eliminatesBrokePlayers) return false;
    return SEATS.some((seat) => {
      const lostStakes = wins.reduce((sum, { scores }) => sum + Math.max(0, -scores[seat]!), 0);
      return lostStakes > 0 && this.coinsOf(seat) <= lostStakes * this.desk.stake;
    });
  }

  /** Whether the win has reached the highest possible multiplier, in games that announce this. */
  protected isCapped(_win: Payment): boolean {
    return false;
  }

  /** The announcements for a hand with these patterns: that it has won, and what is most special about it. */
  protected announcementIdsFor(patternNames: readonly string[]): number[] {
    return announcementIds(patternNames, WIN_KINDS);
  }

  /**
   * Waits until all clients have shown a payment. Outside coin rooms, they don't confirm it, so there is only a short
   * pause.
   */
  protected waitForPayment(onDone: () => void): void {
    if (this.desk.room) this.waitForAll(flowMessages.SHOWN_REQUEST, TIME_LIMITS.scores, onDone);
    else this.waitForAll(UNCONFIRMED, POINTS_PAUSE, onDone);
  }

  /** Makes payments together. Calls `next` when everybody has seen them. */
  protected payAll(payments: readonly Payment[], next: () => void): void {
    const { scores, extradata } = this.settle(payments);
    this.waitForPayment(next);
    this.sendPayment(scores, { score_type: payments[0]!.code, extradata });
  }

  /** Makes the payments for one event, and records what they were for. */
  protected settle(payments: readonly Payment[]) {
    this.madePayments.push(...payments);
    const scores = this.transferCoins(payments);
    const [firstPayment] = payments as [Payment];
    const type = isWin(firstPayment) ? WIN : (PAYMENT_TYPES[firstPayment.names[0]!] ?? KONG);

    // For each seat: what it was paid for, the multiplier, the type of the payment, and the winning tile.
    const describeSeat = (seat: Seat) => {
      const payment = payments.find(({ to }) => to === seat);
      if (!payment) return `;0;${type};0`;
      const { times, tile = 0 } = payment;
      return `${this.describePayment(payment)};${times};${type};${tile}`;
    };

    const reasons = SEATS.map(describeSeat);
    const report = { scores, extradata: reasons.join(), names: firstPayment.names };
    this.reportedPayments.push(report);

    return { ...report, reasons };
  }

  /** Describes a payment from the winner's point of view. The client rewords it for those who pay. */
  protected describePayment(payment: Payment): string {
    const { names } = payment;
    if (!isWin(payment)) return names[0]!;
    const patterns = names.filter((name) => name !== PLAIN_WIN && name !== SELF_DRAWN);
    return [names.includes(SELF_DRAWN) ? SELF_DRAWN : '接炮', ...patterns].join(' ');
  }

  protected override canLeave(): boolean {
    return false;
  }

  protected override reportWin() {
    const { hand } = this;
    const wins = hand.bestWins;
    const player_n = winTexts(hand, wins).map((txt, seat) => ({ txt, lpaiVal1_add: hand.winningTileOf(seat)?.value }));

    this.sendResult([outgoing(flowMessages.WINNING_HANDS, { player_n })]);
    return wins;
  }

  // ---- after a reconnect

  /**
   * Tells winners what their hand waits for. This has to follow the report of their wins: otherwise, the client takes a
   * hand with a drawn tile for one that still needs a discard, and hides the list.
   */
  protected override sendWholeTable(seat: Seat): void {
    super.sendWholeTable(seat);
    if (this.stage === 'played' && this.hand.hasWon(seat)) this.sendReadyOptions(seat);
  }

  protected override winsOf(seat: Seat): object {
    const paiArr = wonTilesOf(this.hand.board.seats[seat]!).map(({ value, flag }) => ({
      paiValu: value,
      isMorehu: Number(flag === COPIED_FLAG),
    }));
    return { paiArr };
  }
}

/** Returns the number of a plain win and, if anything is special about this one, that of its most special name. */
export function announcementIds(patternNames: readonly string[], kinds: WinKinds): number[] {
  const names = withCombinedNames(patternNames);
  // The most valuable pattern comes first. A drawn tile is the least special, for example after a kong.
  const patterns = names.filter((name) => name !== PLAIN_WIN && name !== SELF_DRAWN);
  const selfDrawn = names.filter((name) => name === SELF_DRAWN);

  return [...winKindIds([PLAIN_WIN], kinds), ...winKindIds([...patterns, ...selfDrawn], kinds).slice(0, 1)];
}

const haveSamePayers = (payment: Payment, other: Payment): boolean =>
  payment.scores.every((score, seat) => score < 0 === other.scores[seat]! < 0);
