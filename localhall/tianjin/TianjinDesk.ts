import { Hall } from '../../src/core/wire/hallMessages.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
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
  /**
   * Names of the patterns and declarations that friends can switch off, in the order of the settings in a room's rule.
   * They start at `FIRST_OPTION_INDEX`.
   */
  options?: readonly string[];
}

/** The number of possible answers to each question. Bots choose one at random. */
const ANSWER_COUNTS: Record<number, number> = {
  [common.ZUOZHUANG_START]: 2,
  [common.LAZHUANG_START]: 3,
  [common.OPT_JIA_PIAO]: 5,
};
/**
 * Indexes in a room's rule: whether the banker is asked to double the payments, whether the other players are asked,
 * and the first of the game's `options`.
 */
const [BANKER_RAISE_INDEX, RAISE_INDEX, FIRST_OPTION_INDEX] = [0, 1, 2];
/** If a room's rule contains this number instead of a fixed stake, the players choose their own stakes. */
const FREE_CHOICE = 15;
/** How long the payments for a kong are shown in a friend room, in seconds. */
const KONG_TIME = 3;

/** Returns the player's answer to a question before the deal, as a number. Undefined if the request contains none. */
function answerIn(id: number, bytes: Uint8Array): number | undefined {
  if (id === requests.ZUOZHUANG_START) return requests.readRequest(requests.ZUOZHUANG_START, bytes)?.zuozhuangflag;
  const raise = id === requests.LAZHUANG_START ? requests.LAZHUANG_START : requests.OPT_JIA_PIAO;
  return requests.readRequest(raise, bytes)?.piao;
}

/**
 * Before the deal, the banker can double the payments for wins between them and the other players (坐庄), and each other
 * player can double their own payments for wins with the banker (拉庄). All other players pay for a kong.
 */
export class TianjinDesk extends MahjongDesk {
  declare hand: TianjinHand;
  declare protected readonly game: TianjinGame;
  /** The id of the message with the question that is still open. */
  private question = 0;

  protected override createHand(banker: Seat, wall: Wall): TianjinHand {
    const hand = super.createHand(banker, wall) as TianjinHand;
    const { rule } = this.desk.plan;
    const { options = [] } = this.game;
    hand.leftOut = new Set(options.filter((_, index) => rule[FIRST_OPTION_INDEX + index] === 0));
    return hand;
  }

  // ---- before the deal

  protected override beforeDeal(): void {
    const { rule } = this.desk.plan;
    this.sendAll(common.DING_ZHUANG, { zhuangsite: this.hand.banker });

    // In games with stakes, the first setting is the fixed stake. The banker isn't asked, because they always double
    // the payments.
    if (this.game.hasStakes) this.askForStakes(rule[0] ?? FREE_CHOICE);
    else if (rule[BANKER_RAISE_INDEX] === 0) this.askForRaises(0);
    else this.askBanker();
  }

  private askBanker(): void {
    const { banker } = this.hand;
    this.askSeats(common.ZUOZHUANG_START, [banker], (answers) => {
      const [bankerRaise] = answers as [number];
      this.sendAll(common.ZUOZHUANG_END, { site: banker, zuozhuangflag: bankerRaise });
      this.askForRaises(bankerRaise);
    });
  }

  private askForStakes(fixedStake: number): void {
    const onAnswers = (stakes: number[]) => {
      this.hand.stakes = stakes;
      this.sendAll(common.OPT_NOTICE_PIAO, { piaoArr: stakes });
      this.askForRaises(1);
    };

    if (fixedStake === FREE_CHOICE) this.askSeats(common.OPT_JIA_PIAO, this.seats, onAnswers);
    else onAnswers(this.seats.map(() => fixedStake));
  }

  private askForRaises(bankerRaise: number): void {
    const { banker } = this.hand;
    // -1 stands for players who haven't chosen yet.
    this.hand.raises = this.seats.map((seat) => (seat === banker ? bankerRaise : -1));

    const onAnswers = (raises: number[]) => this.applyRaises(raises.with(banker, bankerRaise));
    if (this.desk.plan.rule[RAISE_INDEX] === 0) onAnswers(this.seats.map(() => 0));
    else this.askSeats(common.LAZHUANG_START, this.seats, onAnswers);
  }

  /** Stores and announces by how much each seat raises the payments, and deals the tiles. */
  private applyRaises(raises: number[]): void {
    this.hand.raises = raises;
    for (const [pSite, piao] of raises.entries()) {
      this.sendAll(common.LAZHUANG_BROST, { zhuangsite: this.hand.banker, pSite, piao });
    }
    this.sendAll(common.LAZHUANG_END, { piaoArr: raises });
    this.deal();
  }

  /** Asks the seats the question with this message id. */
  private askSeats(id: MessageId, seats: readonly Seat[], onAllAnswered: (answers: number[]) => void): void {
    this.question = id;
    this.askTogether(seats, {
      ask: (seat) => this.sendQuestion(id, seat),
      defaultAnswer: (seat) => (this.desk.isBot(seat) ? randomBelow(ANSWER_COUNTS[id]!) : 0),
      onAllAnswered: (answers) => {
        this.question = 0;
        onAllAnswered(answers);
      },
    });
  }

  /** Sends a seat a question. If the banker is asked, everybody receives the question, because all players see this. */
  private sendQuestion(id: MessageId, seat: Seat): void {
    if (id === common.ZUOZHUANG_START) this.sendAll(common.ZUOZHUANG_START, {});
    else this.sendTo(seat, ...questionFor(id));
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    const answer = id === this.question ? answerIn(id, bytes) : undefined;
    const isValidAnswer = answer !== undefined && answer >= 0 && answer < ANSWER_COUNTS[id]!;
    if (isValidAnswer) this.sharedQuestion!.submit(seat, answer);
    else super.handleRequest(seat, id, bytes);
  }

  // ---- after a reconnect

  protected override restoreMessages(seat: Seat): readonly OutgoingMessage[] {
    const { board, raises, stakes, doubled } = this.hand;
    const isAsked = (other: Seat, id: number) => id === this.question && !!this.sharedQuestion?.isOpen(other);

    // While the others are still choosing, players only see their own raise.
    const visibleRaises = raises.map((raise, other) => {
      const isStillHidden = raise < 0;
      if (!isStillHidden || other !== seat) return raise;
      return this.sharedQuestion?.answerOf(seat) ?? raise;
    });

    const hasStakes = stakes.length > 0 || this.question === common.OPT_JIA_PIAO;
    // Contains the fields for all Tianjin games. Each game only sends those that its own message defines.
    const state = {
      la_jiArr: visibleRaises,
      laiziArr: board.wild.map((paiVal, index) => ({ paiVal, paiflg: index ? 1 : 2 })),
      laizp: board.wild[0],
      tingdataArr: board.seats.map(({ declared }) => ({
        isdubao: Number(declared === 0),
        shangtaiNum: declared ?? 0,
      })),
      jiabei: doubled.map((times) => (times > 1 ? times : 0)),
      // If `PiaoOver` is 1, the player still has to choose a stake, so the client asks them again. The list is empty
      // between two hands, because nobody has a stake then.
      infoList: (hasStakes ? this.seats : []).map((other) => ({
        piao: stakes[other],
        PiaoOver: Number(isAsked(other, common.OPT_JIA_PIAO)),
      })),
    };

    const messages = [outgoing(common.Reconect_SELF, state)];

    const haveAllRaised = raises.length > 0 && !raises.includes(-1);
    if (haveAllRaised) messages.push(outgoing(common.LAZHUANG_END, { piaoArr: raises }));
    // Everybody sees that the banker is asked.
    if (this.question === common.ZUOZHUANG_START) messages.push(questionFor(common.ZUOZHUANG_START));
    if (isAsked(seat, common.LAZHUANG_START)) messages.push(questionFor(common.LAZHUANG_START));

    // In games with stakes, only this message contains the wild tiles, which the client doesn't know after a reload.
    const hasWildTiles = board.wild.length > 0 && !this.hand.outcome;
    if (this.game.hasStakes && hasWildTiles) {
      messages.push(outgoing(common.OPT_FAN_LAIZI, { laizp: board.wild[0], laiz: board.wild[1] }));
    }

    return messages;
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
    const total = desk.payoutOf(seat, desk.stake * sumOf(bills[seat]!));
    desk.hall.push(desk.players[seat]!, Hall.winValueChanged, { real_score: Math.max(0, total) });
  }

  /**
   * Shows the payments for a kong before the next move. This only happens in the friend rooms of games where players
   * add stakes.
   */
  protected override askAll(): void {
    const { hand, game, desk } = this;
    const scores = this.scores();
    const haveScoresChanged = scores.some((score, seat) => score !== this.sentScores[seat]);
    const showsKongPayments = !!game.hasStakes && !!desk.plan.areFriends && !hand.outcome;
    if (showsKongPayments && haveScoresChanged) this.sendScores(scores, [], { showtime: KONG_TIME });
    super.askAll();
  }

  protected override scores(): number[] {
    return billsOf(this.hand).map((bill) => this.desk.stake * sumOf(bill));
  }

  protected override scoreParts(): readonly number[][] {
    return billsOf(this.hand).map(({ win, kongs, honours, alone, levels }) =>
      [win, kongs, honours, alone, levels].map((stakes) => this.desk.stake * stakes),
    );
  }

  /** Kongs are paid for even if nobody has won. These payments and the reasons for them are reported, too. */
  protected override reportWin(scores: number[]): string[] {
    const texts = super.reportWin(scores);
    if (this.hand.outcome!.winner !== null) return texts;

    this.sendResult(this.winMessages(texts, scores));
    if (scores.some(Boolean)) this.showScores(scores, texts);
    return texts;
  }

  protected override winMessages(texts: string[], scores: readonly number[]): readonly OutgoingMessage[] {
    const parts = this.scoreParts();
    const scoreArr = texts.map((text, pSite) => {
      const [hu_fen, gang_fen, chan_fen] = parts[pSite]!;
      const [names, multiplierText] = text.split(':');
      return {
        pSite,
        // Each name is followed by a space, because the voice clips are looked up that way.
        strContent: text && `${names} :${multiplierText}`,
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
    const { raises, kongs, board } = this.hand;
    const { declared: level } = board.seats[seat]!;
    const { count: kongCount, honours } = kongs[seat]!;
    const hasDeclaredAlone = level === 0;
    return [raises[seat] ?? 0, kongCount, Number(honours > 0), Number(hasDeclaredAlone), level ?? 0];
  }

  protected override replayData() {
    return this.withRaises(this.hand.raises);
  }
}

/**
 * The message that asks a question before the deal. If the other players are asked whether they double, it needs an
 * entry for each of the three answers.
 */
const questionFor = (id: MessageId): [id: MessageId, draft: object] => [
  id,
  id === common.LAZHUANG_START ? { la_ji: [0, 0, 0] } : {},
];
