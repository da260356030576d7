import {
  type Board,
  COVERED_FLAG,
  emptyBoard,
  handOf,
  hasDeclared,
  type Tile,
  tilesWith,
} from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { sortHand } from '../../src/table/board/order.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common, moveMessage } from '../../src/table/protocol/common.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId, MessageOf } from '../../src/table/protocol/TableMessages.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import { isWin, type WinRules, winningTiles, withoutTile } from '../../src/table/rules/hand.ts';
import { type Kind, kindsOf, multiplierOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { TABLE, takeTile, type Wall } from './Wall.ts';

const { OPT_CHU_PAI, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO } = Opt_Enum_MJ;

/** A move that a seat can choose. */
export interface Choice {
  code: number;
  tiles: number[];
}

export interface HandRules {
  /** Whether the next player can claim a discard for a run. */
  chow: boolean;
  /** Whether players can win on a discard. */
  winOnDiscard: boolean;
  /** The number of tiles left at which the wall counts as empty. */
  undrawnTiles: number;
  /** Whether winners leave while the others play on. */
  playsOn?: boolean;
  /** Tiles that are wild from the deal on. */
  wild?: readonly number[];
  /** Whether the tiles from 1 to 9 of one suit count as a pattern. */
  countsDragon?: boolean;
  /** The values of the tiles if they differ from the common ones, and how many of each there are if not four. */
  values?: readonly number[];
  copies?: number;
  /** Whether tiles that can be laid aside must be laid aside before the player can do anything else. */
  mustLayAsideFirst?: boolean;
  /** Whether a tile is turned up after the deal to determine the wild ones. */
  turnsUpWild?: boolean;
  /**
   * Whether a discarded wild tile forces the others to discard what they draw, until the same player discards a plain
   * tile.
   */
  wildDiscardBinds?: boolean;
  /** Whether a wild tile can be the fourth tile of a kong in the player's own turn. */
  wildKongs?: boolean;
  /** Whether players who have declared a ready hand can still form kongs that don't change what they wait for. */
  kongsAfterDeclaring?: boolean;
}

/** The outcome of a hand. `winner` is null if nobody has won. */
export interface Outcome {
  winner: Seat | null;
  /** The seat that put out the winning tile; null if the winner drew it. `BloodHand` always leaves it null. */
  from: Seat | null;
  kinds: Kind[];
  times: number;
}

/** What a player has won with. */
export interface NamedWin {
  /** The names of the patterns, the most valuable one first. */
  names: readonly string[];
  times: number;
  /** What `times` counts: points (分) or, if absent, multipliers (倍). */
  unit?: '分' | '倍';
}

/** What each winner has won with, by seat. */
export type Wins = ReadonlyMap<Seat, NamedWin>;

/**
 * Reports what happens, as a message that contains all tile values. It is meant for everybody unless `to` names a seat.
 */
export type SendMessage = <L>(id: MessageId<L>, message: Draft<NoInfer<L>>, to?: Seat) => void;

/**
 * The ids of players' moves start with the discard and end below this number. Ids outside this range report other
 * events, such as draws.
 */
export const OPERATIONS_END = 300;
/** How each message changes the table, by message id. */
export type Changes = Record<number, ((board: Board, message: any) => void) | undefined>;

/** Value of the first tile that can be part of a run. Honors have lower values. */
const FIRST_SUIT_TILE = 10;

/** Names the kongs, each of which adds 1 to the multiplier (see `multiplierOf`). */
const KONGS: Kind = { name: '杠牌', times: 1 };
/** Doubles the whole win of a player who binds the others, see `wildDiscardBinds`. */
const WILD_DISCARDED: Kind = { name: '飘财', times: 2 };

/** If several players claim the same tile, the highest rank wins. */
const CLAIM_RANKS: Record<number, number | undefined> = { [OPT_HU]: 3, [OPT_MGANG]: 2, [OPT_PENG]: 2, [OPT_CHI]: 1 };

/**
 * Referee of a single hand: holds all tiles, offers moves, and carries out the players' answers. It has no time limits.
 */
export class Hand {
  readonly board: Board;
  /** The seats that are being asked, with the moves they can choose. */
  readonly openChoices = new Map<Seat, Choice[]>();
  turn: Seat;
  /** The last move, which is sent to players who reconnect. */
  lastMove = { operCode: 0, pSite: 0 as Seat, operPaiArr: [] as { paiVal: number; paiflg: number }[] };
  /** False until the banker's first turn. Before it, players may still exchange tiles or choose a suit to give up. */
  hasBegun = false;
  outcome: Outcome | null = null;
  /** All winners, in the order of their wins. */
  readonly winners: Seat[] = [];
  /** The seat that has discarded a wild tile, which forces the others to discard what they draw. */
  bindingSeat: Seat | null = null;
  /** The dice thrown at the beginning. */
  dice: readonly number[] = [];
  /** The tiles that were turned up for everybody, such as the one that determines the wild tile. */
  readonly turnedUpValues: number[] = [];
  /** Copies of a winning tile, which exists only once but lies next to the hand of each player who has won on it. */
  readonly copiedTiles = new Set<Tile>();
  protected readonly claims = new Map<Seat, Choice>();
  /**
   * Whether the player drew a replacement in this turn, after a kong or after laying a tile aside. Wins on it, or on
   * the next discard, can be worth more.
   */
  protected drawnAfterKong = false;
  /**
   * The seats that have discarded a tile, one for each discard. Claimed tiles are included, unlike in the rows of
   * discards on the table.
   */
  protected readonly discarders: Seat[] = [];
  /** Called with the answer to a question that only one seat is asked. */
  private onSingleAnswer: ((isTaken: boolean) => void) | null = null;
  /** True while the player in turn chooses a move, false while the others can claim a discard. */
  protected isOwnTurnOpen = false;
  private nextTileIndex = 0;

  constructor(
    readonly banker: Seat,
    protected readonly wall: Wall,
    protected readonly rules: HandRules,
    protected readonly report: SendMessage,
    seats = 4,
  ) {
    this.board = { ...emptyBoard(seats), wild: [...(rules.wild ?? [])] };
    this.turn = banker;
  }

  get tilesLeft(): number {
    return this.wall.tiles.length;
  }

  /** Deals four tiles to each seat three times, then one tile to each, and one more to the banker. */
  deal(): void {
    const seats = this.seatsFrom(this.banker);
    const owners: Seat[] = [];

    for (let round = 0; round < 3; round++) for (const seat of seats) owners.push(seat, seat, seat, seat);
    owners.push(...seats, this.banker);

    const paiArr = owners.map((paiOwner) => ({ ...this.takeFromWall(paiOwner), paiOwner }));
    // The wall is in random order, so the dice are random, too.
    this.dice = this.wall.tiles.slice(0, 2).map((value) => 1 + (value % 6));
    this.applyAndReport(common.OPT_FA_PAI, { zhuangSite: this.banker, touzArr: this.dice, paiArr });
  }

  get winRules(): WinRules {
    const { values, copies } = this.rules;
    return { wild: this.board.wild, values, copies };
  }

  /** Turns up the tile that determines the wild one. */
  turnUpWildTile(): void {
    const { paiVal: turnedUp } = this.takeFromWall(TABLE);
    this.board.wild = this.wildTilesFor(turnedUp);
    // The tiles that the players already hold are marked, too.
    for (const tile of this.board.seats.flatMap(handOf)) tile.flag = this.flagOf(tile.value);

    // Only games with several wild tiles have `paiArr`.
    const paiArr = this.board.wild.map((paiVal) => ({ paiVal, paiflg: this.flagOf(paiVal) }));
    const message = { laizp: turnedUp, laiz: this.board.wild.at(-1), paiflg1: 1, paiArr };
    this.report(common.OPT_FAN_LAIZI, message);
  }

  /** Returns the tiles that are wild if this one is turned up. */
  protected wildTilesFor(turned: number): number[] {
    return [nextOfKind(turned)];
  }

  /** A tile's flag in messages; 1 means wild. */
  protected flagOf(value: number): number {
    return Number(this.board.wild.includes(value));
  }

  /** The flag of a tile in a move that is offered to a player, for example 1 for a wild tile. */
  flagInChoice(_choice: Choice, value: number): number {
    return this.flagOf(value);
  }

  /** Gives the banker the first turn, for which they don't draw. */
  begin(): void {
    this.hasBegun = true;
    this.offerOwnMoves();
  }

  /** Carries out a seat's answer. Returns false if the move isn't offered, or no longer is. */
  answer(seat: Seat, code: number, tiles: readonly number[]): boolean {
    const choice = this.openChoices.get(seat)?.find((other) => isSameChoice(other, { code, tiles }));
    if (!choice) return false;

    this.openChoices.delete(seat);

    const { onSingleAnswer } = this;
    if (onSingleAnswer) {
      this.onSingleAnswer = null;
      onSingleAnswer(choice.code !== OPT_GUO);
    } else if (this.isOwnTurnOpen) {
      this.makeOwnMove(choice);
    } else {
      this.handleClaim(seat, choice);
    }

    return true;
  }

  protected canWin(_seat: Seat, values: number[]): boolean {
    return isWin(values, this.winRules);
  }

  /**
   * Asks one seat a yes-or-no question that only this game has. The desk sends it as the game's own message. Bots
   * choose the first answer.
   */
  protected askAlone(seat: Seat, code: number, onAnswer: (isAccepted: boolean) => void, botsAccept = true): void {
    const accept: Choice = { code, tiles: [] };
    const decline: Choice = { code: OPT_GUO, tiles: [] };
    this.openChoices.clear();
    this.openChoices.set(seat, botsAccept ? [accept, decline] : [decline, accept]);
    this.onSingleAnswer = onAnswer;
  }

  /** All seats in playing order, starting with this one. */
  protected seatsFrom(first: Seat): Seat[] {
    const { length } = this.board.seats;
    return Array.from({ length }, (_, distance) => (first + distance) % length);
  }

  /** Whether the seat still takes part in the hand. */
  isActive(seat: Seat): boolean {
    return !this.winners.includes(seat);
  }

  /** The seat that draws after this one. */
  protected nextActiveSeat(seat: Seat): Seat {
    const [, ...others] = this.seatsFrom(seat);
    return others.find((other) => this.isActive(other)) ?? seat;
  }

  /** The seats that can claim a tile, in playing order after the player in turn. */
  protected otherSeats(): Seat[] {
    const [, ...others] = this.seatsFrom(this.turn);
    return others.filter((seat) => this.isActive(seat));
  }

  // ---- the player's own turn

  protected draw(seat: Seat, afterKong = false): void {
    if (this.tilesLeft <= this.rules.undrawnTiles) {
      // If the others play on after a win, somebody may have won by now.
      this.outcome = { winner: this.winners[0] ?? null, from: null, kinds: [], times: 0 };
      return;
    }

    this.turn = seat;
    this.drawnAfterKong = afterKong;

    const drawCount = Math.min(this.drawCountOf(seat), this.tilesLeft);
    const paiArr = Array.from({ length: drawCount }, () => this.takeFromWall(seat));

    this.applyAndReport(common.OPT_MO_PAI, { pSite: seat, paiArr, showAni: afterKong ? 1 : 0 });
    this.offerOwnMoves();
  }

  /** The number of tiles in one draw. */
  protected drawCountOf(_seat: Seat): number {
    return 1;
  }

  /** Tiles that the seat can lay aside in its turn. */
  protected layAsideChoicesOf(_seat: Seat): readonly Choice[] {
    return [];
  }

  isLayAsideChoice(seat: Seat, { code }: Choice): boolean {
    return this.layAsideChoicesOf(seat).some((aside) => aside.code === code);
  }

  /**
   * Draws a tile to replace the one that was laid aside. Games in which players lay several tiles aside at once
   * override this.
   */
  protected drawReplacements(seat: Seat, _count: number): void {
    this.draw(seat, true);
  }

  protected offerOwnMoves(): void {
    this.isOwnTurnOpen = true;
    const layAsideChoices = this.layAsideChoicesOf(this.turn);
    const mustLayAside = !!this.rules.mustLayAsideFirst && layAsideChoices.length > 0;
    const otherChoices = mustLayAside ? [] : [...this.ownWins(), ...this.ownKongs(), ...this.ownDiscards()];
    this.openChoices.set(this.turn, [...otherChoices, ...layAsideChoices]);
  }

  /** False after a claim. The player can then neither win nor form a kong. */
  private get hasDrawn(): boolean {
    return this.lastMove.operCode !== OPT_CHI && this.lastMove.operCode !== OPT_PENG;
  }

  private ownWins(): Choice[] {
    const canWin = this.hasDrawn && this.canWin(this.turn, this.valuesOf(this.turn));
    return canWin ? [{ code: OPT_HU, tiles: [this.board.seats[this.turn]!.drawn[0]!.value] }] : [];
  }

  private ownDiscards(): Choice[] {
    const seat = this.board.seats[this.turn]!;
    const allowedTiles = this.isHandFixed(this.turn) ? seat.drawn : handOf(seat);
    const values = new Set(sortHand(allowedTiles).map(({ value }) => value));
    return [...values].map((value) => ({ code: OPT_CHU_PAI, tiles: [value] }));
  }

  private ownKongs(): Choice[] {
    const canDrawReplacement = this.tilesLeft > this.rules.undrawnTiles;
    if (!this.hasDrawn || !canDrawReplacement) return [];

    const kongs = this.kongsInHand();
    if (!this.isHandFixed(this.turn)) return kongs;

    const drawnValue = this.board.seats[this.turn]!.drawn[0]!.value;
    const waitingHand = withoutTile(this.valuesOf(this.turn), drawnValue);
    const kong = kongs.find(({ tiles }) => tiles[0] === drawnValue);
    return kong && this.keepsDeclaredWaits(this.turn, waitingHand, drawnValue) ? [kong] : [];
  }

  /** Whether the player has declared a ready hand that waits for the same tiles after a kong of this value. */
  private keepsDeclaredWaits(seat: Seat, waitingHand: readonly number[], value: number): boolean {
    if (!this.rules.kongsAfterDeclaring || !hasDeclared(this.board.seats[seat]!)) return false;
    const otherTiles = waitingHand.filter((other) => other !== value);
    return this.waitsOf(seat, otherTiles).join() === this.waitsOf(seat, waitingHand).join();
  }

  private kongsInHand(): Choice[] {
    const seat = this.board.seats[this.turn]!;
    const values = sortHand(handOf(seat)).map(({ value }) => value);

    // Four equal tiles in the hand.
    const plainValues = [...new Set(values)].filter((value) => !this.board.wild.includes(value));
    const concealedValues = plainValues.filter((value) => countOf(values, value) >= 4);
    const concealedKongs = concealedValues.map((value) => kongChoice(OPT_AGANG, value));

    // Three equal tiles that are already melded, and the fourth one in the hand.
    const pungValues = seat.melds.filter(({ code }) => code === OPT_PENG).map(({ tiles }) => tiles[0]!.value);
    const extendableValues = pungValues.filter((value) => values.includes(value));
    const extendedPungs = extendableValues.map((value) => kongChoice(OPT_BGANG, value));

    const wildKongs = this.rules.wildKongs ? this.kongsWithWildTile(pungValues) : [];
    return [...concealedKongs, ...wildKongs, ...extendedPungs];
  }

  /** Returns the kongs that consist of three equal tiles, in the hand or already melded, and a wild one. */
  private kongsWithWildTile(pungValues: readonly number[]): Choice[] {
    const values = this.valuesOf(this.turn);
    const wildValue = this.board.wild.find((value) => values.includes(value));
    if (!wildValue) return [];

    const tilesFor = (value: number) => [value, value, value, wildValue];
    const plainValues = [...new Set(values)].filter((value) => !this.board.wild.includes(value));
    const tripletValues = plainValues.filter((value) => countOf(values, value) >= 3);

    return [
      ...tripletValues.map((value) => ({ code: OPT_AGANG, tiles: tilesFor(value) })),
      ...pungValues.map((value) => ({ code: OPT_BGANG, tiles: tilesFor(value) })),
    ];
  }

  /** Carries out the move that the player in turn has chosen. */
  protected makeOwnMove(choice: Choice): void {
    const { code, tiles } = choice;
    const seat = this.turn;
    if (code === OPT_HU) {
      this.win(seat, null, tiles[0]!);
      return;
    }
    if (this.isLayAsideChoice(seat, choice)) {
      this.playOwnTiles(choice, 0);
      this.drawReplacements(seat, tiles.length);
      return;
    }

    if (code === OPT_AGANG) {
      this.playOwnTiles(choice, COVERED_FLAG);
      this.draw(seat, true);
      return;
    }

    if (code === OPT_CHU_PAI) {
      const [discard] = tiles as [number];
      this.updateBindingSeat(discard);
      this.playOwnTiles(choice, this.flagOf(discard));
      this.discarders.push(seat);
      this.offerClaims(discard, false);
      return;
    }

    // The player adds a tile to a meld. The other players may win on it.
    this.playOwnTiles(choice, this.flagOf(tiles[0]!));
    this.offerClaims(tiles.at(-1)!, code === OPT_BGANG);
  }

  private playOwnTiles({ code, tiles }: Choice, flag: number): void {
    const seat = this.turn;
    const paiArr = tiles.map((paiVal) => ({ paiVal, paiflg: flag, paiOwner: seat }));
    this.applyAndReport(moveMessage(code), { pSite: seat, paiArr });
  }

  /** Applies the rule `wildDiscardBinds`. */
  private updateBindingSeat(discard: number): void {
    if (!this.rules.wildDiscardBinds) return;
    if (this.board.wild.includes(discard)) this.bindingSeat = this.turn;
    else if (this.bindingSeat === this.turn) this.bindingSeat = null;
  }

  // ---- the other players

  protected offerClaims(value: number, isKong: boolean): void {
    this.claims.clear();
    this.isOwnTurnOpen = false;

    for (const seat of this.otherSeats()) {
      const choices = this.refuseForbiddenWin(seat, this.claimsOf(seat, value, isKong));
      if (choices.length) this.openChoices.set(seat, [...choices, { code: OPT_GUO, tiles: [] }]);
    }

    if (!this.openChoices.size) this.continueUnclaimed();
  }

  /**
   * In some games, a player can't win on every discard that completes the hand. These games remove the win from the
   * claims here, and tell the player why.
   */
  protected refuseForbiddenWin(_seat: Seat, claims: Choice[]): Choice[] {
    return claims;
  }

  protected claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    // A wild tile can't be claimed, not even for a win, because any ready hand would win on it.
    if (this.board.wild.includes(value)) return [];

    const hand = this.valuesOf(seat);
    const canWin = this.rules.winOnDiscard && this.canWin(seat, [...hand, value]);
    const wins = canWin ? [{ code: OPT_HU, tiles: [value] }] : [];
    if (isKong) return wins;

    const isWallEmpty = this.tilesLeft <= this.rules.undrawnTiles;
    if (isWallEmpty) return wins;

    const equalCount = countOf(hand, value);
    const kongs = equalCount >= 3 ? [kongChoice(OPT_MGANG, value)] : [];
    if (this.isHandFixed(seat)) {
      const keepsWaits = kongs.length > 0 && this.keepsDeclaredWaits(seat, hand, value);
      return keepsWaits ? [...wins, ...kongs] : wins;
    }

    const pungs = equalCount >= 2 ? [{ code: OPT_PENG, tiles: [value, value, value] }] : [];

    return [...wins, ...kongs, ...pungs, ...this.chowsOf(seat, value)];
  }

  /** Only the next player can claim a discard for a run, and wild tiles don't count in it. */
  private chowsOf(seat: Seat, discard: number): Choice[] {
    const canChow = this.rules.chow && seat === this.nextActiveSeat(this.turn) && discard >= FIRST_SUIT_TILE;
    if (!canChow) return [];
    const plainValues = this.valuesOf(seat).filter((value) => !this.board.wild.includes(value));
    return runsWith(plainValues, discard).map((tiles) => ({ code: OPT_CHI, tiles }));
  }

  /** Stores a claim, or that the player passes. Carries out the best claim once no other player can beat it. */
  protected handleClaim(seat: Seat, choice: Choice): void {
    if (choice.code !== OPT_GUO) this.claims.set(seat, choice);

    const best = this.bestClaim();
    if (this.canBeBeaten(best?.rank ?? 0)) return;

    this.openChoices.clear();
    if (best) this.applyClaim(best.seat, best.choice);
    else this.continueUnclaimed();
  }

  /** Whether a player who hasn't answered yet could still make a claim with a higher rank. */
  private canBeBeaten(rank: number): boolean {
    return [...this.openChoices].some(([seat, choices]) => {
      const claims = choices.filter(({ code }) => code !== OPT_GUO);
      return claims.some(({ code }) => this.rankOf(seat, code) > rank);
    });
  }

  /** Whether a move with this code wins. Games with additional codes for wins override this. */
  isWinningMove(code: number): boolean {
    return code === OPT_HU;
  }

  /** Between equal claims, the seat that comes first after the discarder wins. */
  protected rankOf(seat: Seat, code: number): number {
    const distanceFromDiscarder = this.seatsFrom(this.turn).indexOf(seat);
    const rank = CLAIM_RANKS[this.isWinningMove(code) ? OPT_HU : code] ?? 0;
    return rank * 4 - distanceFromDiscarder;
  }

  protected bestClaim() {
    const claims = [...this.claims].map(([seat, choice]) => ({ seat, choice, rank: this.rankOf(seat, choice.code) }));
    return claims.sort((a, b) => b.rank - a.rank)[0];
  }

  /**
   * Returns which of the tiles that were just discarded or opened the seat needs for this meld or win. The seat's hand
   * must contain all other tiles.
   */
  claimedOf(seat: Seat, tiles: readonly number[]): number {
    const hand = handOf(this.board.seats[seat]!);
    const isNeeded = ({ value }: Tile) => {
      if (!tiles.includes(value)) return false;
      const otherTiles = withoutTile(tiles, value);
      const heldTiles = tilesWith(hand, otherTiles);
      return heldTiles.length === otherTiles.length;
    };

    const claimableTiles = this.board.latest!.tiles;
    return claimableTiles.find(isNeeded)!.value;
  }

  protected applyClaim(seat: Seat, { code, tiles }: Choice): void {
    const from = this.turn;
    const value = this.claimedOf(seat, tiles);
    if (code === OPT_HU) {
      this.win(seat, from, value);
      return;
    }

    // One of the tiles is the discard of the other player.
    const claimedIndex = tiles.indexOf(value);
    const paiArr = tiles.map((paiVal, index) => ({
      paiVal,
      paiflg: 0,
      paiOwner: index === claimedIndex ? from : seat,
    }));

    this.applyAndReport(moveMessage(code), { pSite: seat, paiArr });
    this.turn = seat;

    if (code === OPT_MGANG) {
      this.draw(seat, true);
      return;
    }

    this.drawnAfterKong = false;
    this.offerOwnMoves();
  }

  /**
   * Called when nobody claims a tile. If it was added to a meld to form a kong, the same player draws again; otherwise
   * the next player draws.
   */
  protected continueUnclaimed(): void {
    if (this.lastMove.operCode === OPT_BGANG) this.draw(this.turn, true);
    else this.draw(this.nextActiveSeat(this.turn));
  }

  /** `from` is the player who has put out the winning tile, or null if the winner has drawn it. */
  protected win(winner: Seat, from: Seat | null, value: number): void {
    const circumstances = this.circumstancesOf(winner, from);
    this.applyAndReport(common.OPT_HU, {
      pSite: winner,
      paiArr: [{ paiVal: value, paiflg: 0, paiOwner: from ?? winner }],
    });

    const { kinds, times } = this.worthOf(winner, this.valuesOf(winner), circumstances);
    this.openChoices.clear();
    this.onWin({ winner, from, kinds, times });
  }

  /** Whether the player hasn't discarded anything, and nobody has a meld. */
  protected isFirstTurn(seat: Seat): boolean {
    return !this.discarders.includes(seat) && this.board.seats.every(({ melds }) => !melds.length);
  }

  /** The circumstances that add to the value of a win at this moment. `from` has the same meaning as in `win`. */
  circumstancesOf(winner: Seat, from: Seat | null): Partial<WonHand> {
    const selfDrawn = from === null;
    const robbedKong = this.lastMove.operCode === OPT_BGANG;
    const firstWinner = winner === this.banker ? 'banker' : 'other';
    return {
      selfDrawn,
      afterKong: selfDrawn && this.drawnAfterKong,
      robbedKong,
      isKongDiscard: !selfDrawn && !robbedKong && this.drawnAfterKong,
      lastTile: this.tilesLeft <= this.rules.undrawnTiles,
      first: selfDrawn && this.isFirstTurn(winner) ? firstWinner : undefined,
    };
  }

  /** Ends the hand after a win, or lets the others play on. */
  protected onWin(outcome: Outcome & { winner: Seat }): void {
    const { winner } = outcome;
    this.winners.push(winner);
    const remainingPlayers = this.board.seats.length - this.winners.length;
    if (this.rules.playsOn && remainingPlayers > 1) this.draw(this.nextActiveSeat(winner));
    else this.outcome = outcome;
  }

  valuesOf(seat: Seat): number[] {
    return handOf(this.board.seats[seat]!).map(({ value }) => value);
  }

  /** Returns the tile that has completed a winner's hand. */
  winningTileOf(seat: Seat): Tile | undefined {
    return this.board.seats[seat]!.drawn[0];
  }

  /** Returns the value whose face a tile shows. In some games, a few tiles look different from others of their value. */
  faceOf({ value }: Tile): number {
    return value;
  }

  /**
   * The patterns and the multiplier of a hand that includes its last tile. Also used to show what a ready hand would be
   * worth.
   */
  worthOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}): Pick<Outcome, 'kinds' | 'times'> {
    const melds = this.meldsOf(seat);
    const kinds = kindsOf({ hand, melds, wild: this.board.wild, countsDragon: this.rules.countsDragon, ...winDetails });
    if (melds.some(({ values }) => values.length === 4)) kinds.push(KONGS);

    const times = multiplierOf(kinds, melds);
    if (this.bindingSeat !== seat) return { kinds, times };
    return { kinds: [...kinds, WILD_DISCARDED], times: times * WILD_DISCARDED.times };
  }

  /**
   * Like `worthOf`, but for a win after this discard of the player in turn. In some games, discarding a wild tile changes
   * what the win is worth.
   */
  worthAfterDiscard(seat: Seat, hand: readonly number[], discard: number): ReturnType<Hand['worthOf']> {
    const { bindingSeat } = this;
    const { discards } = this.board.seats[seat]!;

    discards.push({ value: discard, flag: 0 });
    this.updateBindingSeat(discard);
    const worth = this.worthOf(seat, hand);

    discards.pop();
    this.bindingSeat = bindingSeat;
    return worth;
  }

  protected meldsOf(seat: Seat): WonHand['melds'] {
    return this.board.seats[seat]!.melds.map(({ code, tiles }) => ({ code, values: tiles.map(({ value }) => value) }));
  }

  /** How many tiles of this value the game has. */
  copiesOf(_value: number): number {
    return this.rules.copies ?? 4;
  }

  /** The tiles that a hand without its last tile waits for. */
  waitsOf(_seat: Seat, hand: readonly number[]): number[] {
    return winningTiles(hand, this.winRules);
  }

  /**
   * Returns the best move if choosing it takes knowledge of this game. Otherwise returns undefined, and `chooseMove`
   * decides.
   */
  findBestMove(_seat: Seat): Choice | undefined {
    return undefined;
  }

  /**
   * A move that is always made for players who are away, such as a declaration without which their hand could never win.
   */
  requiredChoice(_seat: Seat): Choice | undefined {
    return undefined;
  }

  // ---- helpers

  /**
   * Whether a player who has declared their hand has only one possible move, which the client then makes automatically.
   */
  isMoveForced(seat: Seat): boolean {
    return hasDeclared(this.board.seats[seat]!) && this.openChoices.get(seat)?.length === 1;
  }

  /** Whether the player can select tiles in their hand before answering, which takes longer. */
  canSelectTiles(_seat: Seat): boolean {
    return false;
  }

  /**
   * Whether the player has to discard what they draw, because they have declared a ready hand or another player has
   * discarded a wild tile.
   */
  protected isHandFixed(seat: Seat): boolean {
    const isBoundByOther = this.bindingSeat !== null && this.bindingSeat !== seat;
    return isBoundByOther || hasDeclared(this.board.seats[seat]!);
  }

  /** How messages change the table in this game. */
  protected get changes(): Changes {
    return changes;
  }

  /** Applies a message to the table, and reports it. */
  protected applyAndReport<L>(id: MessageId<L>, message: Draft<NoInfer<L>>): void {
    this.changes[id]!(this.board, message);

    const isMove = id >= OPT_CHU_PAI && id < OPERATIONS_END;
    if (isMove) {
      const { pSite, paiArr } = message as MessageOf<typeof common.OPT_CHU_PAI>;
      this.lastMove = { operCode: id, pSite, operPaiArr: this.claimableOf(paiArr) };
    } else {
      this.lastMove = { operCode: 0, pSite: 0, operPaiArr: [] };
    }

    this.report(id, message);
  }

  /**
   * The tiles of the last move, for a player who reconnects: those that can still be claimed, or only the first one if
   * there are none.
   */
  private claimableOf(paiArr: { paiVal: number; paiflg: number }[]) {
    return paiArr.slice(0, Math.max(1, this.board.latest?.tiles.length ?? 0));
  }

  /** Sets what a seat draws next, as long as the wall still contains it. */
  presetDraws(seat: Seat, tiles: number[]): void {
    this.wall.draws = { ...this.wall.draws, [seat]: tiles };
  }

  protected takeFromWall(seat: Seat): { paiVal: number; paiIndex: number; paiflg: number } {
    const paiVal = takeTile(this.wall, seat);
    if (seat === TABLE) this.turnedUpValues.push(paiVal);
    return { paiVal, paiIndex: this.nextTileIndex++, paiflg: this.flagOf(paiVal) };
  }
}

const countOf = (values: readonly number[], value: number): number => values.filter((other) => other === value).length;

const kongChoice = (code: number, value: number): Choice => ({ code, tiles: [value, value, value, value] });

/**
 * Whether two moves are the same. The order of the tiles matters: when a player reveals a ready hand, the first tile is
 * discarded, and the others name the triplets that stay face down.
 */
export const isSameChoice = (choice: Choice, other: { code: number; tiles: readonly number[] }): boolean =>
  choice.code === other.code && choice.tiles.join() === other.tiles.join();

/** The runs that a tile can form with two tiles of the hand. */
function runsWith(hand: readonly number[], value: number): number[][] {
  const runs = [value - 2, value - 1, value].map((first) => [first, first + 1, first + 2]);
  return runs.filter((run) => run.every((tile) => tile === value || hand.includes(tile)));
}
