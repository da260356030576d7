import { codeOf } from '../../src/battleroom/rules/codes.ts';
import { fanOf, HU_TYPE_X8G as WAY } from '../../src/battleroom/rules/FanConfig.ts';
import { meldsOf, remainingCounter } from '../../src/battleroom/rules/hints.ts';
import { isWin } from '../../src/battleroom/rules/winCheck.ts';
import { GetHuTypeCombo } from '../../src/battleroom/rules/worth.ts';
import { crazyChanges, type Draw, type Win } from '../../src/battleroom/table/crazyHours.ts';
import { battle } from '../../src/battleroom/table/messages.ts';
import { isGivenUp } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { chooseDiscard } from '../mahjong/ComputerPlayer.ts';
import { FlowHand } from '../mahjong/FlowHand.ts';
import type { Choice } from '../mahjong/Hand.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_GUO } = Opt_Enum_MJ;

/**
 * In the crazy hours, the last phase of a hand, players win automatically. They begin when `CRAZY_TILES` tiles are
 * left, or earlier if all players have won. `ROUND_TILES` tiles are drawn in each of their rounds.
 */
const [CRAZY_TILES, ROUND_TILES] = [16, 16];

/**
 * A blood battle in which winners play on until the crazy hours, the last phase of the hand. From then on, players no
 * longer choose their moves: they win automatically with the tiles that they are waiting for.
 */
export class BattleHand extends FlowHand {
  isCrazy = false;
  /** Seats that have given up. They neither draw nor pay. */
  readonly seatsOut = new Set<Seat>();
  /** By seat: the highest multiplier that a win can reach, and the factor by which it is multiplied afterwards. */
  readonly multiplierCaps = [0, 0, 0, 0].map(() => Number.POSITIVE_INFINITY);
  readonly raises = [1, 1, 1, 1];

  override isActive(seat: Seat = this.turn): boolean {
    return !this.seatsOut.has(seat);
  }

  // ---- when a hand wins, and how much it is worth

  protected override get mustDiscardSuitFirst(): boolean {
    return false;
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return isWin(values.map(codeOf)) && super.canWin(seat, values);
  }

  override worthOf(seat: Seat, values: readonly number[], winDetails: Partial<WonHand> = {}) {
    const { selfDrawn, robbedKong } = winDetails;
    const { melds } = this.board.seats[seat]!;
    // Whether the player still has the tiles that they were dealt.
    const isUntouched = !this.discarders.includes(seat) && !melds.length && !this.hasWon(seat);

    const winningTile = values.at(-1)!;
    const remainingCountOf = remainingCounter(this.board, seat);
    const claimedFrom = robbedKong ? 'kong' : 'discard';
    const wonHand = {
      hand: values.map(codeOf),
      tile: codeOf(winningTile),
      melds: meldsOf(this.board, seat),
      from: selfDrawn ? 'drawn' : claimedFrom,
      isLast: winDetails.lastTile ?? !this.tilesLeft,
      isOnly: remainingCountOf(winningTile) === 0,
      isDealt: isUntouched,
    } as const;

    // `selfDrawn` is undefined if a hand is only evaluated, not won.
    const isPlayed = selfDrawn !== undefined && !this.isCrazy;
    const winValue = GetHuTypeCombo(wonHand, {
      afterKong: isPlayed && this.drawnAfterKong,
      first: isPlayed && isUntouched ? this.earlyWinnerOf(seat, !!selfDrawn) : undefined,
    });

    const { multiple, fans } = winValue ?? { multiple: 1, fans: [] };
    const patterns = fans.filter((id) => id !== WAY.Ping_hu).map((id) => fanOf(id)!);
    const kinds = patterns.map((pattern) => ({ name: pattern.name, times: pattern.multiple }));

    const cappedTimes = Math.min(multiple, this.multiplierCaps[seat]!);
    return { kinds, times: cappedTimes * this.raises[seat]! };
  }

  /** Returns who wins at the very start of the hand, the banker or another player; undefined for later wins. */
  private earlyWinnerOf(seat: Seat, selfDrawn: boolean): 'banker' | 'other' | undefined {
    if (!selfDrawn) return this.discarders.length === 1 && this.turn === this.banker ? 'other' : undefined;
    if (this.board.seats.some(({ melds }) => melds.length)) return undefined;
    return seat === this.banker ? 'banker' : 'other';
  }

  /** Nobody can win while holding tiles of the suit they gave up, so bots discard these first. */
  override findBestMove(seat: Seat): Choice | undefined {
    const choices = this.openChoices.get(seat)!;
    const seatTiles = this.board.seats[seat]!;
    const discards = choices.filter(({ code }) => code === OPT_CHU_PAI).map(({ tiles }) => tiles[0]!);
    const givenUpTiles = discards.filter((value) => isGivenUp(seatTiles, { value, flag: 0 }));
    if (!givenUpTiles.length || choices.some(({ code }) => code === OPT_HU)) return undefined;
    return { code: OPT_CHU_PAI, tiles: [chooseDiscard(this, seat, this.valuesOf(seat), givenUpTiles)] };
  }

  /** Takes a player out of the hand. If they have an open question, it is answered for them. */
  giveUp(seat: Seat): void {
    this.seatsOut.add(seat);

    if (this.isDecided) {
      this.openChoices.clear();
      this.finish();
      return;
    }

    const choices = this.openChoices.get(seat) ?? [];
    const drawnValue = this.board.seats[seat]!.drawn[0]?.value;
    const answer =
      choices.find(({ code }) => code === OPT_GUO) ??
      choices.find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === drawnValue) ??
      choices.find(({ code }) => code === OPT_CHU_PAI);
    if (answer) this.answer(seat, answer.code, answer.tiles);
  }

  // ---- the crazy hours: the last phase of a hand, in which players win automatically

  protected override draw(seat: Seat, afterKong = false): void {
    const haveAllWon = this.board.seats.every((_, other) => this.hasWon(other) || !this.isActive(other));
    const areCrazyHoursDue = haveAllWon || this.tilesLeft <= CRAZY_TILES;
    if (!areCrazyHoursDue) {
      super.draw(seat, afterKong);
      return;
    }

    if (afterKong) this.payKong(seat);
    this.turn = seat;
    this.isCrazy = true;
  }

  /**
   * Plays one round of the crazy hours: the players draw and discard several tiles in turn, then they win with those
   * that they are waiting for. Returns null once the wall is empty and the hand settled.
   */
  playCrazyRound(): { draws: Draw[]; wins: Win[] } | null {
    if (!this.tilesLeft) {
      this.settleEmptyWall();
      return null;
    }

    const draws: Draw[] = [];
    while (draws.length < ROUND_TILES && this.tilesLeft) {
      draws.push({ site: this.turn, value: this.takeFromWall(this.turn).paiVal });
      this.turn = this.nextActiveSeat(this.turn);
    }

    // Changes the server's board in the same way as the clients change theirs.
    const addDiscards = crazyChanges[battle.CRAZY_DRAWS]!;
    const moveWinningTiles = crazyChanges[battle.CRAZY_WINS]!;

    addDiscards(this.board, { draws, left: this.tilesLeft });
    const winsByDraw = draws.map((draw) => this.winsOn(draw));
    const wins = winsByDraw.flat();
    moveWinningTiles(this.board, { wins });

    const lastWins = this.tilesLeft ? [] : winsByDraw.at(-1)!;
    for (const win of wins) this.payWin(win, lastWins.includes(win));

    return { draws, wins };
  }

  /**
   * Returns the wins with a tile that a player has drawn and discarded. If this player wins with it, the other players
   * don't.
   */
  private winsOn({ site: from, value }: Draw): Win[] {
    const activeSeats = this.seatsFrom(from).filter((seat) => this.isActive(seat));
    const seatsThatWin = activeSeats.filter((seat) => this.canWin(seat, [...this.valuesOf(seat), value]));
    const winners = seatsThatWin.includes(from) ? [from] : seatsThatWin;
    return winners.map((site, index) => ({ site, from, value, isCopy: index > 0 }));
  }

  /** `lastTile` is true for a win with the very last tile of the wall, which is worth more. */
  private payWin({ site, from, value }: Win, lastTile: boolean): void {
    const selfDrawn = site === from;
    const { kinds, times } = this.worthOf(site, [...this.valuesOf(site), value], { selfDrawn, lastTile });
    const losers = selfDrawn ? this.seatsFrom(site).slice(1) : [from];
    const payers = losers.filter((seat) => this.isActive(seat));
    const names = kinds.map(({ name }) => name);
    this.pay({ to: site, from: payers, times, code: OPT_HU, names });
  }
}
