import { Hall } from '../../src/core/wire/hallMessages.ts';
import { FREE_CHOICE, optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { recordMessage } from '../../src/table/replay/sentMessages.ts';
import type { Wins } from '../mahjong/Hand.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { worthText } from '../mahjong/resultMessages.ts';
import type { Wall } from '../mahjong/Wall.ts';
import { randomBelow } from '../random.ts';
import { billsOf, sumOf } from './bill.ts';
import type { TianjinHand } from './TianjinHand.ts';

const { OPT_HU, GUO_HU } = Opt_Enum_MJ;

export interface TianjinGame extends MahjongGame {
  /**
   * Whether the winner and the payer both add a stake to each payment for a win (下炮). Players choose their own, unless
   * the room has fixed it. In these games, the banker always doubles the payments (坐庄).
   */
  hasStakes?: boolean;
}

/** A question that players answer before the deal with a number. */
interface EarlyQuestion {
  /** The message that asks the question. The request with the answer has the same id. */
  message: OutgoingMessage;
  /** The number of possible answers, which start at 0. Bots choose one at random. */
  answerCount: number;
  /** Whether all players see that the question is asked, even if only one of them has to answer. */
  isPublic?: boolean;
  /** Returns the answer in a player's request. Undefined if it contains none. */
  readAnswer(bytes: Uint8Array): number | undefined;
}

/** Asks how many stakes the player adds to each payment for a win (下炮). */
const STAKE_QUESTION: EarlyQuestion = {
  message: outgoing(common.OPT_JIA_PIAO, {}),
  answerCount: 5,
  readAnswer: (bytes) => requests.readRequest(requests.OPT_JIA_PIAO, bytes)?.piao,
};
/** Asks the banker whether to double the payments (坐庄). */
const BANKER_QUESTION: EarlyQuestion = {
  message: outgoing(common.ZUOZHUANG_START, {}),
  answerCount: 2,
  isPublic: true,
  readAnswer: (bytes) => requests.readRequest(requests.ZUOZHUANG_START, bytes)?.zuozhuangflag,
};
/** Asks how many times the player doubles their payments with the banker (拉庄). */
const RAISE_QUESTION: EarlyQuestion = {
  // The message needs an entry for each answer.
  message: outgoing(common.LAZHUANG_START, { la_ji: [0, 0, 0] }),
  answerCount: 3,
  readAnswer: (bytes) => requests.readRequest(requests.LAZHUANG_START, bytes)?.piao,
};

/** How long the payments for a kong are shown in a friend room, in seconds. */
const KONG_TIME = 3;

/**
 * Before the deal, the banker can double the payments for wins between them and the other players (坐庄), and each other
 * player can double their own payments for wins with the banker (拉庄). All other players pay for a kong.
 */
export class TianjinDesk extends MahjongDesk {
  declare hand: TianjinHand;
  declare readonly game: TianjinGame;
  protected override readonly phases = {
    beforePlay: [this.raiseStakes, this.deal, this.recordStakes, this.turnUpWildTile],
    afterMove: [this.showKongPayments],
    afterPlay: [this.revealHands],
  };
  /** The question before the deal that some players still have to answer. */
  private openQuestion: EarlyQuestion | null = null;

  protected override createHand(banker: Seat, wall: Wall): TianjinHand {
    const hand = super.createHand(banker, wall) as TianjinHand;
    const { gameId, rule } = this.desk.plan;
    // Game 4024 has all of these options, and the others have some of them. Coin rooms have none.
    hand.options = optionsOf(gameId as 4024, rule);
    return hand;
  }

  // ---- before the deal

  protected async raiseStakes(next: () => void): Promise<void> {
    const { hand, game } = this;
    this.sendAll(common.DING_ZHUANG, { zhuangsite: hand.banker });

    if (game.hasStakes) {
      hand.stakes = await this.chooseStakes();
      this.sendAll(common.OPT_NOTICE_PIAO, { piaoArr: hand.stakes });
    }

    const bankerRaise = await this.chooseBankerRaise();
    // -1 stands for players who haven't chosen yet.
    hand.raises = this.seats.map((seat) => (seat === hand.banker ? bankerRaise : -1));

    const raises = await this.chooseRaises();
    hand.raises = raises.with(hand.banker, bankerRaise);
    if (this.hasRaises) this.announceRaises();

    next();
  }

  /** Records the players' stakes here, because a recorded hand has to begin with the deal. */
  private recordStakes(next: () => void): void {
    const { game, hand } = this;
    if (game.hasStakes) {
      this.record.add([recordMessage(game.messages, common.OPT_NOTICE_PIAO, { piaoArr: hand.stakes })]);
    }

    next();
  }

  /** Returns the stake that each player adds to the payments for a win. */
  private async chooseStakes(): Promise<number[]> {
    const { addedStake = FREE_CHOICE } = optionsOf(4035, this.desk.plan.rule);
    if (addedStake !== FREE_CHOICE) return this.seats.map(() => addedStake);
    return this.ask(STAKE_QUESTION, this.seats);
  }

  /** Whether any player can raise the payments. Friends can switch that off for the banker and for the others. */
  private get hasRaises(): boolean {
    const { asksBanker, asksOthers } = this.hand.options;
    return asksBanker !== 0 || asksOthers !== 0;
  }

  /** Returns 1 if the banker doubles the payments, otherwise 0. */
  private async chooseBankerRaise(): Promise<number> {
    if (this.game.hasStakes) return 1;
    if (this.hand.options.asksBanker === 0) return 0;

    const { banker } = this.hand;
    const [zuozhuangflag] = (await this.ask(BANKER_QUESTION, [banker])) as [number];
    this.sendAll(common.ZUOZHUANG_END, { site: banker, zuozhuangflag });
    return zuozhuangflag;
  }

  /** Returns how many times each player doubles their payments with the banker. The banker's own answer has no effect. */
  private async chooseRaises(): Promise<number[]> {
    if (this.hand.options.asksOthers === 0) return this.seats.map(() => 0);
    return this.ask(RAISE_QUESTION, this.seats);
  }

  private announceRaises(): void {
    const { raises, banker: zhuangsite } = this.hand;
    for (const [pSite, piao] of raises.entries()) this.sendAll(common.LAZHUANG_BROST, { zhuangsite, pSite, piao });
    this.sendAll(common.LAZHUANG_END, { piaoArr: raises });
  }

  /** Asks several players the same question at once. Returns their answers in the order of `seats`. */
  private async ask(question: EarlyQuestion, seats: readonly Seat[]): Promise<number[]> {
    const { message, answerCount, isPublic } = question;
    const [id, draft] = message;
    this.openQuestion = question;

    const answers = await new Promise<number[]>((resolve) => {
      this.askTogether(seats, {
        ask: (seat) => (isPublic ? this.sendAll(id, draft) : this.sendTo(seat, id, draft)),
        defaultAnswer: (seat) => (this.desk.isBot(seat) ? randomBelow(answerCount) : 0),
        onAllAnswered: resolve,
      });
    });

    this.openQuestion = null;
    return answers;
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    const question = this.openQuestion;
    const answer = id === question?.message[0] ? question.readAnswer(bytes) : undefined;
    const isValidAnswer = answer !== undefined && answer >= 0 && answer < question!.answerCount;
    if (isValidAnswer) this.sharedQuestion!.submit(seat, answer);
    else super.handleRequest(seat, id, bytes);
  }

  // ---- after a reconnect

  protected override restoreMessages(seat: Seat): readonly OutgoingMessage[] {
    const { raises, board, outcome } = this.hand;
    const messages = [outgoing(common.Reconect_SELF, this.restoredState(seat))];

    const haveAllRaised = this.hasRaises && raises.length > 0 && !raises.includes(-1);
    if (haveAllRaised) messages.push(outgoing(common.LAZHUANG_END, { piaoArr: raises }));

    // Everybody sees that the banker is asked. No message asks for a stake again, because the state above says who still
    // has to choose one.
    if (this.openQuestion === BANKER_QUESTION) messages.push(BANKER_QUESTION.message);
    if (this.mustAnswer(seat, RAISE_QUESTION)) messages.push(RAISE_QUESTION.message);

    // In games with stakes, only this message contains the wild tiles, which the client doesn't know after a reload.
    const hasWildTiles = board.wild.length > 0 && !outcome;
    if (this.game.hasStakes && hasWildTiles) {
      messages.push(outgoing(common.OPT_FAN_LAIZI, { laizp: board.wild[0], laiz: board.wild[1] }));
    }

    return messages;
  }

  /** Whether this question is open and the player hasn't answered it yet. */
  private mustAnswer(seat: Seat, question: EarlyQuestion): boolean {
    return question === this.openQuestion && !!this.sharedQuestion?.isOpen(seat);
  }

  /** Returns the fields for all Tianjin games. Each game only sends those that its own message defines. */
  private restoredState(seat: Seat) {
    const { board, doubled } = this.hand;
    return {
      la_jiArr: this.hasRaises ? this.raisesVisibleTo(seat) : [],
      laiziArr: board.wild.map((paiVal, index) => ({ paiVal, paiflg: index ? 1 : 2 })),
      laizp: board.wild[0],
      tingdataArr: board.seats.map(({ declared }) => ({
        isdubao: Number(declared === 0),
        shangtaiNum: declared ?? 0,
      })),
      jiabei: doubled.map((times) => (times > 1 ? times : 0)),
      infoList: this.stakeStates(),
    };
  }

  /** While the others are still choosing, a player only sees the banker's raise and their own. */
  private raisesVisibleTo(seat: Seat): number[] {
    const { raises } = this.hand;
    const isOwnRaiseKnown = raises[seat] !== -1;
    if (isOwnRaiseKnown) return raises;

    const ownAnswer = this.sharedQuestion?.answerOf(seat) ?? -1;
    return raises.with(seat, ownAnswer);
  }

  /**
   * Each player's stake. If `PiaoOver` is 1, the player still has to choose it, so the client asks them again. The list
   * is empty between two hands, because nobody has a stake then.
   */
  private stakeStates() {
    const { stakes } = this.hand;
    const hasStakes = stakes.length > 0 || this.openQuestion === STAKE_QUESTION;
    if (!hasStakes) return [];
    return this.seats.map((seat) => ({ piao: stakes[seat], PiaoOver: Number(this.mustAnswer(seat, STAKE_QUESTION)) }));
  }

  // ---- payments

  protected override sendOffer(seat: Seat): void {
    const codes = (this.hand.openChoices.get(seat) ?? []).map(({ code }) => code);
    const canPassUpWin = codes.includes(OPT_HU) && codes.includes(GUO_HU);
    if (canPassUpWin) this.sendWinValue(seat);
    super.sendOffer(seat);
  }

  /**
   * Tells a player how many coins the hand would bring them if they won now, so that they can decide whether to pass up
   * the win. This includes the payments for kongs, which are only made at the end of the hand. If these cost the player
   * more than the win would bring, 0 is sent, and no amount is shown.
   */
  private sendWinValue(seat: Seat): void {
    const { hand, desk } = this;
    const bills = billsOf(hand, { winner: seat, times: hand.currentWorth(seat) });
    const scores = bills.map((bill) => desk.stake * sumOf(bill));
    const real_score = Math.max(0, this.expectedGain(seat, scores));
    desk.hall.push(desk.players[seat]!, Hall.winValueChanged, { real_score });
  }

  /**
   * Shows the payments for a kong before the next move. This only happens in the friend rooms of games where players
   * add stakes.
   */
  private showKongPayments(next: () => void): void {
    const { hand, game, desk } = this;
    const scores = this.scores();
    const haveScoresChanged = scores.some((score, seat) => score !== this.sentScores[seat]);
    const showsKongPayments = !!game.hasStakes && !!desk.plan.areFriends && !hand.outcome;
    if (showsKongPayments && haveScoresChanged) this.sendScores(scores, [], { showtime: KONG_TIME });
    next();
  }

  protected override scores(): number[] {
    return billsOf(this.hand).map((bill) => this.desk.stake * sumOf(bill));
  }

  protected override scoreParts(): readonly number[][] {
    return billsOf(this.hand).map(({ win, kongs, honours, alone, levels }) =>
      [win, kongs, honours, alone, levels].map((stakes) => this.desk.stake * stakes),
    );
  }

  /** Also reports the payments of a hand without a winner, because kongs are paid for in any case. */
  protected override reportWin(scores: number[]): Wins {
    const wins = super.reportWin(scores);
    if (wins.size) return wins;

    this.sendResult(this.winMessages(wins, scores));
    if (scores.some(Boolean)) this.desk.showScores(scores);
    return wins;
  }

  protected override winMessages(wins: Wins, scores: readonly number[]): readonly OutgoingMessage[] {
    const parts = this.scoreParts();
    const scoreArr = this.seats.map((pSite) => {
      const [hu_fen, gang_fen, chan_fen] = parts[pSite]!;
      const win = wins.get(pSite);
      return {
        pSite,
        // Each name is followed by a space, because the voice clips are looked up that way.
        strContent: win && `${win.names.join(' ')} :${worthText(win)}`,
        fenArr: this.countsOf(pSite).map((count, flag) => ({ flag, count })),
        fen: this.desk.scoreOf(pSite) + scores[pSite]!,
        change: scores[pSite],
        hu_fen,
        gang_fen,
        chan_fen,
      };
    });

    return [outgoing(common.PIAOFEN, { zhuangSite: this.hand.banker, scoreArr })];
  }

  /** A seat's raise, kongs and declaration of a ready hand, as a list of numbers that is always in this order. */
  private countsOf(seat: Seat): number[] {
    const { raises, board } = this.hand;
    const { declared: level } = board.seats[seat]!;
    const { count: kongCount, honours } = this.hand.kongsOf(seat);
    const hasDeclaredAlone = level === 0;
    return [raises[seat] ?? 0, kongCount, Number(honours > 0), Number(hasDeclaredAlone), level ?? 0];
  }

  protected override replayData() {
    return this.withRaises(this.hand.raises);
  }
}
