import { PlayType } from '../../src/core/constants/PlayType.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { hasDeclared } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { messages, requests } from '../../src/variants/duel/messages.ts';
import { recordDouble } from '../../src/variants/duel/recorded.ts';
import type { Choice, Wins } from '../mahjong/Hand.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { readyOptions, seenFrom } from '../mahjong/readyOptions.ts';
import { winText } from '../mahjong/resultMessages.ts';
import { scoresOf } from '../mahjong/scores.ts';
import type { DuelHand } from './DuelHand.ts';

const { OPT_HU } = Opt_Enum_MJ;
/**
 * The longest time that clients get to show how the treasure tile (bonus tile of the hand) is turned up, in seconds.
 */
const TREASURE_TIME = 8;
/** How long the winner's gain is shown at the table of a divine-beast room, in seconds. */
const GAIN_TIME = 3;
/** Scores are sent in hundredths. */
const SCORE_SCALE = 100;

/** The desk of two-player mahjong. */
export class DuelDesk extends MahjongDesk {
  declare hand: DuelHand;
  protected override readonly phases = {
    beforePlay: [this.deal, this.replaceFlowers, this.turnUpTreasure],
    afterPlay: [this.revealHands],
  };
  /** Called once nobody holds a flower. Undefined after that. */
  private onFlowersReplaced?: () => void;

  private replaceFlowers(next: () => void): void {
    this.onFlowersReplaced = next;
    this.continueHand();
  }

  /** Before the first discard, asks for flowers until nobody holds one. */
  protected override askForMoves(): void {
    const { onFlowersReplaced, hand } = this;
    const areReplaced = onFlowersReplaced && !hand.openChoices.size && !hand.askForFlowers();
    if (areReplaced) {
      this.onFlowersReplaced = undefined;
      onFlowersReplaced();
    } else {
      super.askForMoves();
    }
  }

  /** Turns up the treasure tile, if the room plays with one. */
  private turnUpTreasure(next: () => void): void {
    const { hand } = this;
    if (optionsOf(4040, this.desk.plan.rule).noTreasure) {
      next();
      return;
    }

    hand.turnUpTreasure();
    this.waitForAll(messages.OPT_BAIPAI_ERRENMJ, TREASURE_TIME, next);
    const treasure = treasureOf(hand);
    this.record.add(this.replayStepsOf(messages.OPT_BAIPAI_ERRENMJ, { paiArr: treasure.baopaiArr }));
    this.sendAll(messages.OPT_BAIPAI_ERRENMJ, treasure);
    this.sendAll(messages.OPT_SHOW_LEFT, { pai_leavenum: hand.tilesLeft });
  }

  /** While a player or a bot chooses between winning and doubling, the opponent sees what the table waits for. */
  protected override askPlayer(seat: Seat, choices: readonly Choice[]): void {
    super.askPlayer(seat, choices);
    if (this.hand.mayDouble(seat)) this.sendTo(1 - seat, messages.OPT_TIP_ERRENMJ, { pSite: seat });
  }

  protected override sendOffer(seat: Seat): void {
    const choices = this.hand.openChoices.get(seat) ?? [];
    const win = choices.find(({ code }) => code === OPT_HU);
    if (win) this.sendWorth(seat, win.tiles[0]!);
    super.sendOffer(seat);
  }

  protected override replayStepsOf(id: number, message: any) {
    return super.replayStepsOf(id, id === messages.OPT_JIABEI ? recordDouble(message) : message);
  }

  private get isInBeastRoom(): boolean {
    return this.desk.plan.place.play_type === PlayType.DIVINE_BEASTS;
  }

  /** Also names by how much the players have multiplied the win together. */
  protected override namesOfWin(): string[] {
    const names = super.namesOfWin();
    const factor = this.hand.multiples[0]! * this.hand.multiples[1]!;
    return factor > 1 ? [...names, `加倍×${factor}`] : names;
  }

  /** In divine-beast rooms, also shows what the winner gets, because these rooms send no payments. */
  protected override reportWin(scores: number[]): Wins {
    const wins = super.reportWin(scores);
    const { winner } = this.hand.outcome!;
    if (!this.isInBeastRoom || winner === null) return wins;

    const gain = scores[winner]!;
    const newBalance = this.desk.plan.balance(winner) + gain;
    const txt = winText(wins.get(winner));
    const score = { pSite: winner, fen: SCORE_SCALE * newBalance, change: SCORE_SCALE * gain, txt };
    // The loser has no entry, because nobody pays anything in these rooms.
    this.sendAll(messages.OPT_RESULT, { scoreArr: [score], showtime: GAIN_TIME });

    return wins;
  }

  private get worthMessage() {
    if (this.desk.plan.areFriends) return Hall.friendRoomWinValueChanged;
    return this.isInBeastRoom ? Hall.beastWinValueChanged : Hall.winValueChanged;
  }

  /** Shows a player how much a win would bring them at this moment. */
  private sendWorth(seat: Seat, winningTile: number): void {
    const heldValues = this.hand.valuesOf(seat);
    // A player who has drawn a tile holds two more than a multiple of three.
    const selfDrawn = heldValues.length % 3 === 2;
    const winningHand = selfDrawn ? heldValues : [...heldValues, winningTile];
    const circumstances = this.hand.circumstancesOf(seat, selfDrawn ? null : this.hand.turn);
    const { kinds, times } = this.hand.worthOf(seat, winningHand, circumstances);
    const { desk } = this;
    const scores = scoresOf({ winner: seat, from: null, kinds, times }, desk.players.length, desk.stake);
    const real_score = this.expectedGain(seat, scores);
    desk.hall.push(desk.players[seat]!, this.worthMessage, { real_score });
  }

  /**
   * Sends the player the tiles that would complete their hand. Those that would complete the opponent's hand are only
   * included if the player has declared a ready hand.
   */
  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id !== requests.OPT_TINGPAI_ERRENMJ || !bytes.length) {
      super.handleRequest(seat, id, bytes);
      return;
    }

    const { hand } = this;
    const { seats } = hand.board;
    const seesBothHands = hasDeclared(seats[seat]!);
    // In both lists, the tiles left are those that this player can't see.
    const seenCounts = seenFrom(hand, seat, hand.valuesOf(seat));
    const playerTingArr = seats.map((_, site) => {
      const isVisible = site === seat || seesBothHands;
      const waits = isVisible ? this.currentWaitsOf(site) : [];
      const tingArr = waits.map((wait) => ({
        ...wait,
        leavenum: hand.copiesOf(wait.paiVal) - seenCounts[wait.paiVal]!,
      }));
      return { site, tingArr };
    });
    this.sendTo(seat, messages.OPT_TINGPAI_ERRENMJ, { playerTingArr });
  }

  /** The tiles that a hand waits for, without the tile that its player has just drawn, if any. */
  private currentWaitsOf(seat: Seat) {
    // Outside the player's turn, there is only one option, with the discard 0.
    const drawnValue = this.hand.board.seats[seat]!.drawn[0]?.value ?? 0;
    const currentOption = readyOptions(this.hand, seat).find(({ chuPai: discard }) => discard === drawnValue);
    return currentOption?.paiArr ?? [];
  }
}

/** The treasure tile as it is reported when it is turned up. After a reconnect, `isconn` is 1 instead. */
export const treasureOf = ({ treasure }: DuelHand) => ({
  baopaiArr: [{ paiVal: treasure, paiflg: 5 }],
  isconn: 0,
});
