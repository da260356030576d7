import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { messages, requests } from '../../src/variants/hunancs/messages.ts';
import type { Choice, Wins } from '../mahjong/Hand.ts';
import { UNCONFIRMED } from '../mahjong/MahjongDesk.ts';
import { outgoing } from '../mahjong/MahjongGame.ts';
import { runInTurn } from '../mahjong/phases.ts';
import { RaisingDesk } from '../mahjong/RaisingDesk.ts';
import { winText } from '../mahjong/resultMessages.ts';
import { type Bird, countHits, noParts, type Parts, partsOf, partsText, seatHitBy, totalOf } from './birds.ts';
import type { ChangshaHand } from './ChangshaHand.ts';

const { OPT_HU, OPT_GUO } = Opt_Enum_MJ;
/** Maximum time to wait until all players have seen an animation, in seconds. */
const MAX_WAIT = 14;
/**
 * How long players see what a win before the first discard has brought, in seconds. Only then does the hand go on.
 * Friends see a table of scores, which takes longer to read than the coins in coin rooms.
 */
const FIRST_SCORES_TIME = 3;
const FIRST_COINS_TIME = 2;
/** The answer with which a player accepts the last tile of the wall, or shows a win before the first discard. */
const ACCEPTED = 2;

/** Reads the answer to a question that only this game asks. `id` is the question. */
function answerIn(id: number, bytes: Uint8Array): number | undefined {
  if (id === messages.LAST_TILE_OFFER) return requests.readRequest(requests.LAST_TILE_CHOICE, bytes)?.opt;
  return requests.readRequest(requests.EARLY_WIN_CHOICE, bytes)?.piao;
}

export class ChangshaDesk extends RaisingDesk {
  declare hand: ChangshaHand;
  protected override readonly phases = {
    beforePlay: [this.chooseRaises, this.deal, this.turnUpWildTile, this.askForFirstWins],
    afterMove: [this.showOpenedTiles],
    afterPlay: [this.showWinEffects, this.revealHands],
  };
  /** Each seat's gains and losses in this hand so far. */
  private readonly parts = this.desk.players.map(noParts);
  /** The part of these gains and losses that comes from wins before the first discard. */
  private earlyParts = this.desk.players.map(noParts);

  /** Before the first hand, the players change seats. */
  protected override sendSeatsToAll(): void {
    if (!this.desk.isFirst) {
      super.sendSeatsToAll();
      return;
    }

    // Everybody first appears one seat before their own.
    const { players, plan, id } = this.desk;
    const finalSeats = players.map((uid, site) => ({ uid, site }));
    const firstSeats = players.map((_, site) => ({ uid: players[(site + 1) % players.length], site }));

    this.sendAll(messages.OPT_REFLASH_SITE, { gameId: plan.gameId, deskId: id, playerArr: firstSeats });
    this.sendAll(messages.SEATS_BY_DICE, { touzArr: [3, 4], playerArr: finalSeats });
  }

  // ---- before the first discard

  /** Asks players one after another whether they show a win before the first discard. */
  private askForFirstWins(next: () => void): void {
    const askWinner = (seat: Seat, askNext: () => void) => {
      this.hand.askForFirstWin(seat, (isAccepted) => {
        if (isAccepted) this.showFirstWin(seat, askNext);
        else askNext();
      });
      this.continueHand();
    };
    runInTurn(this.hand.firstWinners(), askWinner, next);
  }

  /** Shows a win before the first discard. It is paid once all players have seen it. */
  private showFirstWin(to: Seat, onDone: () => void): void {
    const dice = this.hand.throwDice();
    const birds = dice.map((number) => ({ value: number, seat: seatHitBy(number, to) }));
    const payAndGoOn = () => {
      const scores = this.addWin({ winner: to, from: null, times: 1 }, birds);
      this.earlyParts = this.parts.map((seatParts) => ({ ...seatParts }));
      this.pay({ code: messages.EARLY_WIN, to, scores, names: [], times: 1 });
      this.sendFirstScores(to);
      this.hand.hideFirstWin(to);
      this.waitForAll(UNCONFIRMED, this.desk.plan.areFriends ? FIRST_SCORES_TIME : FIRST_COINS_TIME, onDone);
    };

    this.waitForAll(messages.EARLY_WIN, MAX_WAIT, payAndGoOn);
    const message = this.hand.showFirstWin(to, dice, countHits(birds));
    this.record.add(this.replayStepsOf(messages.EARLY_WIN, message));
  }

  private sendFirstScores(winner: Seat): void {
    if (!this.desk.plan.areFriends) return;
    const texts = this.parts.map((_, seat) => (seat === winner ? '起手胡' : ''));
    const fendArr = this.partsMessage('hand', 'birds');
    this.sendScores(this.scores(), texts, { fendArr, isQh: 1, showtime: FIRST_SCORES_TIME });
  }

  // ---- questions

  /** If tiles were just turned up, waits until all players have seen them before anybody is asked. */
  private showOpenedTiles(next: () => void): void {
    if (!this.hand.isOpening) {
      next();
      return;
    }

    this.hand.isOpening = false;
    this.sendAll(messages.OPT_SHOW_LEFT, { pai_leavenum: this.hand.tilesLeft });
    this.waitForAll(messages.OPENED_TILES, MAX_WAIT, next);
  }

  protected override sendOffer(seat: Seat): void {
    const question = this.hand.questionOf(seat);
    if (!question) {
      super.sendOffer(seat);
      return;
    }

    // Players need the list of tiles that would complete their hand to decide whether to take the last tile. Sent with
    // the question, so that they also get it after a reconnect.
    const [id, fields] = question;
    if (id === messages.LAST_TILE_OFFER) this.sendReadyOptions(seat);
    this.sendTo(seat, id, fields);
  }

  /** A player who doesn't answer whether to show a win before the first discard shows it automatically. */
  protected override defaultMove(seat: Seat): Choice {
    const isAskedForFirstWin = this.hand.questionOf(seat)?.[0] === messages.EARLY_WIN_OFFER;
    return isAskedForFirstWin ? { code: messages.EARLY_WIN_OFFER, tiles: [] } : super.defaultMove(seat);
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    const isOwnQuestion = id === messages.LAST_TILE_OFFER || id === messages.EARLY_WIN_OFFER;
    if (!isOwnQuestion) {
      super.handleRequest(seat, id, bytes);
      return;
    }

    const answer = answerIn(id, bytes);
    const isExpected = this.hand.questionOf(seat)?.[0] === id;
    if (answer !== undefined && isExpected) this.handleAnswer(seat, answer === ACCEPTED ? id : OPT_GUO, []);
  }

  // ---- the end

  /** Each bird (bonus tile) that hits the winner or the payer doubles the payment. The birds were already drawn. */
  protected override reportWin(): Wins {
    const { outcome, raises, birds } = this.hand;
    const { winner, from, kinds, times } = outcome!;
    if (winner === null) {
      const noWins = new Map();
      this.sendResultTexts(noWins);
      return noWins;
    }

    const winScores = this.addWin({ winner, from, times }, birds, raises);
    const wins: Wins = new Map([[winner, { names: kinds.map(({ name }) => name), times, unit: '分' }]]);
    this.sendResultTexts(wins);
    this.pay({ code: OPT_HU, to: winner, scores: winScores, names: [], times });

    return wins;
  }

  /** Reports the result of each seat, with its win before the first discard, if any, and the parts of its score. */
  private sendResultTexts(wins: Wins): void {
    const { banker, firstWinNames } = this.hand;
    const scoreArr = this.parts.map((seatParts, pSite) => {
      const amounts = partsText(seatParts, this.earlyParts[pSite]);
      const details = [firstWinNames.get(pSite), amounts].filter(Boolean).join('、');
      return { pSite, strContent: `${winText(wins.get(pSite)) || ':'}:${details}` };
    });
    this.sendResult([outgoing(messages.PIAOFEN, { zhuangSite: banker, scoreArr, fen: this.parts.map(totalOf) })]);
  }

  /** Adds a win to the totals of this hand. Returns what the win brings each seat, in multiples of the stake. */
  private addWin(win: Parameters<typeof partsOf>[0], birds: readonly Bird[], raises?: readonly number[]): number[] {
    const winParts = partsOf(win, birds, raises);
    for (const [seat, total] of this.parts.entries()) {
      const { hand, raises: raised, birds: birdPoints } = winParts[seat]!;
      total.hand += hand;
      total.raises += raised;
      total.birds += birdPoints;
    }

    return winParts.map(totalOf);
  }

  protected override sendScores(scores: readonly number[], texts: readonly string[], details?: object): void {
    // Each time, this game reports the scores of the whole hand, not only what has changed.
    this.sentScores = scores.map(() => 0);
    super.sendScores(scores, texts, details ?? { fendArr: this.partsMessage('hand', 'raises', 'birds'), isQh: -1 });
  }

  private partsMessage(...names: (keyof Parts)[]) {
    return this.parts.map((seatParts) => ({ fendArr: names.map((name) => seatParts[name] * this.desk.stake) }));
  }
}
