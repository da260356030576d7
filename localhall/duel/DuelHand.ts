import { handOf, hasDeclared, isHandOpen } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { moveMessage } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { withoutTile } from '../../src/table/rules/hand.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';
import { duelChanges } from '../../src/variants/duel/changes.ts';
import { messages } from '../../src/variants/duel/messages.ts';
import { chooseDiscard } from '../mahjong/ComputerPlayer.ts';
import { type Choice, Hand } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { fansOf } from './fans.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_GUO, OPT_BUHUA, OPT_BUHUA_DUO, OPT_BAOTING, OPT_JIABEI } = Opt_Enum_MJ;

/** The first of the eight flowers; the others follow it. */
export const FLOWER = 46;
/**
 * Flags of an offered win that can't be doubled any further: `own` if the player has reached the limit, `both` if the
 * opponent has also declared a ready hand.
 */
const LIMIT_FLAGS = { own: 6, both: 7 };
const isFlower = (value: number) => value >= FLOWER;

/**
 * The highest multiplier that each player can reach by doubling. `MAX_STAKES` is the most that a hand can cost, as a
 * multiple of the room's stake.
 */
export const MAX_MULTIPLE = 4;
const MAX_STAKES = 200;

/**
 * How many tiles that complete a bot's hand must be left for the bot to declare a ready hand, and to pass up a win in
 * order to double.
 */
const MIN_USEFUL = { declares: 3, doubles: 4 };
/** With this few tiles left, bots no longer pass up a win. */
const LATE_TILES = 12;

/**
 * The referee of two-player mahjong, with flowers and a treasure tile. A player who declares a ready hand sees the
 * opponent's tiles.
 */
export class DuelHand extends Hand {
  /** The multiplier that each player has reached by doubling, by seat. A win is multiplied by both. */
  readonly multiples = [1, 1];
  /** The value of the treasure tile, a bonus tile: every copy adds to the score of the winning hand. */
  treasure = 0;

  protected override get changes() {
    return { ...changes, ...duelChanges };
  }

  // ---- before the first discard

  /** Asks the players to replace the flowers that they hold. Returns false if there are none. */
  askForFlowers(): boolean {
    for (const seat of this.seatsFrom(this.banker)) {
      const tiles = this.valuesOf(seat).filter(isFlower);
      if (tiles.length) this.openChoices.set(seat, [{ code: OPT_BUHUA_DUO, tiles }]);
    }
    return this.openChoices.size > 0;
  }

  /** Turns up the treasure tile. Flowers that come up first go back to the bottom of the wall. */
  turnUpTreasure(): void {
    const flowers: number[] = [];
    this.treasure = this.takeFromWall(TABLE).paiVal;

    while (isFlower(this.treasure)) {
      flowers.push(this.treasure);
      this.treasure = this.takeFromWall(TABLE).paiVal;
    }

    this.wall.tiles.unshift(...flowers);
  }

  /** A player who holds flowers before the first discard can only replace all of them. */
  override answer(seat: Seat, code: number, tiles: readonly number[]): boolean {
    const flowerMove = this.openChoices.get(seat)?.find((choice) => choice.code === OPT_BUHUA_DUO);
    if (!flowerMove) return super.answer(seat, code, tiles);
    if (code !== OPT_BUHUA_DUO) return false;

    this.openChoices.delete(seat);
    this.reportMove(seat, flowerMove);

    const replacements = flowerMove.tiles.map(() => this.takeFromWall(seat));
    this.applyAndReport(messages.OPT_FAPAI_BUHUA, { pSite: seat, paiArr: replacements, showAni: 0 });
    this.lastMove = { operCode: 0, pSite: 0, operPaiArr: [] };

    return true;
  }

  private reportMove(pSite: Seat, { code, tiles }: Choice): void {
    this.applyAndReport(moveMessage(code), {
      pSite,
      paiArr: tiles.map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: pSite })),
    });
  }

  override isMoveForced(seat: Seat): boolean {
    return super.isMoveForced(seat) || this.openChoices.get(seat)?.[0]?.code === OPT_BUHUA_DUO;
  }

  // ---- the player's own turn

  /** A drawn flower is replaced automatically. */
  protected override offerOwnMoves(): void {
    const { turn } = this;
    const flower = this.valuesOf(turn).find(isFlower);
    if (flower) {
      this.reportMove(turn, { code: OPT_BUHUA, tiles: [flower] });
      this.draw(turn, this.drawnAfterKong);
      return;
    }

    super.offerOwnMoves();
    const choices = this.openChoices.get(turn)!;
    this.openChoices.set(turn, [...this.withDoubling(turn, choices), ...this.declarations(turn)]);
  }

  private declarations(seat: Seat): Choice[] {
    if (this.isHandFixed(seat) || !this.tilesLeft) return [];
    const values = this.valuesOf(seat);
    const leavesHandReady = (discard: number) => this.waitsOf(seat, withoutTile(values, discard)).length > 0;
    const discards = [...new Set(values)].filter(leavesHandReady);
    return discards.map((value) => ({ code: OPT_BAOTING, tiles: [value] }));
  }

  /** If a win can't be doubled any further, its flag says why. */
  override flagInChoice(choice: Choice, value: number): number {
    if (choice.code !== OPT_HU) return super.flagInChoice(choice, value);

    // The player who is offered this choice.
    const [seat] = [...this.openChoices].find(([, choices]) => choices.includes(choice)) ?? [];
    const isLimitReached = seat !== undefined && this.multiples[seat]! >= MAX_MULTIPLE;
    if (!isLimitReached) return super.flagInChoice(choice, value);

    const hasOpponentDeclared = this.isHandFixed(this.nextActiveSeat(seat));
    return hasOpponentDeclared ? LIMIT_FLAGS.both : LIMIT_FLAGS.own;
  }

  override canSelectTiles(seat: Seat): boolean {
    return !!this.openChoices.get(seat)?.some(({ code }) => code === OPT_BAOTING);
  }

  /** True while the player is asked whether to double. */
  mayDouble(seat: Seat): boolean {
    return !!this.openChoices.get(seat)?.some(({ code }) => code === OPT_JIABEI);
  }

  /**
   * Adds the choice to double: players who have declared a ready hand may pass up a win, which doubles the value of the
   * next win, whoever gets it.
   */
  private withDoubling(seat: Seat, choices: Choice[]): Choice[] {
    const [win, ...others] = choices;
    const mayDouble = win?.code === OPT_HU && this.isHandFixed(seat) && this.multiples[seat]! < MAX_MULTIPLE;
    return mayDouble ? [win, { code: OPT_JIABEI, tiles: win.tiles }, ...others] : choices;
  }

  protected override makeOwnMove(choice: Choice): void {
    const { turn } = this;
    const { code, tiles } = choice;
    if (code === OPT_JIABEI) {
      this.double(turn);
      // The player passes up the win by discarding the tile that they would have won with.
      super.makeOwnMove({ code: OPT_CHU_PAI, tiles });
    } else if (code === OPT_BAOTING) {
      this.reportMove(turn, choice);
      this.discarders.push(turn);
      this.showHand(this.nextActiveSeat(turn), turn);
      this.offerClaims(tiles[0]!, false);
    } else {
      super.makeOwnMove(choice);
    }
  }

  /** Shows one player's hand to the other. From then on, the hand counts as open on the table. */
  private showHand(pSite: Seat, viewer: Seat): void {
    const handpaiArr = this.valuesOf(pSite).map((paiVal) => ({ paiVal, paiflg: 0 }));
    this.changes[messages.OPT_HANDPAI_ERRENMJ]!(this.board, {
      pSite,
      PaiNum: handpaiArr.length,
      handpaiArr,
      lastpai: 0,
      lastpaiflg: 0,
    });
    this.report(messages.OPT_HANDPAI_ERRENMJ, { pSite, handpaiArr }, viewer);
  }

  private double(pSite: Seat): void {
    this.multiples[pSite]! *= 2;
    this.report(messages.OPT_JIABEI, { pSite, beiShu: this.multiples[pSite], maxbeiShu: MAX_MULTIPLE });
  }

  // ---- claims

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    return this.withDoubling(seat, super.claimsOf(seat, value, isKong));
  }

  protected override handleClaim(seat: Seat, choice: Choice): void {
    if (choice.code !== OPT_JIABEI) {
      super.handleClaim(seat, choice);
      return;
    }

    this.double(seat);
    // The player passes up the win.
    super.handleClaim(seat, { code: OPT_GUO, tiles: [] });
  }

  // ---- the value of a win

  fansOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}): Kind[] {
    const melds = this.meldsOf(seat);
    const allTiles = [...hand, ...melds.flatMap(({ values }) => values)];
    return fansOf({
      ...winDetails,
      hand,
      melds,
      hasDeclared: this.isHandFixed(seat),
      flowers: this.board.seats[seat]!.rows.flowers?.length ?? 0,
      treasures: allTiles.filter((value) => value === this.treasure).length,
    });
  }

  override worthOf(seat: Seat, hand: readonly number[], winDetails?: Partial<WonHand>) {
    const kinds = this.fansOf(seat, hand, winDetails);
    const fans = kinds.reduce((sum, { times }) => sum + times, 0);
    const [firstMultiple, secondMultiple] = this.multiples as [number, number];
    return { kinds, times: Math.min(MAX_STAKES, fans * firstMultiple * secondMultiple) };
  }

  // ---- bots

  /** The number of tiles that would complete the hand and that its player hasn't seen yet. */
  private countUseful(seat: Seat, hand: readonly number[]): number {
    const visibleTiles = this.board.seats.flatMap((other) => [
      ...other.discards,
      ...other.melds.flatMap(({ tiles }) => tiles),
      ...(other !== this.board.seats[seat] && isHandOpen(other) ? handOf(other) : []),
    ]);

    const seenCounts = countsOf([...hand, ...this.turnedUpValues, ...visibleTiles.map(({ value }) => value)]);
    return this.waitsOf(seat, hand).reduce((sum, value) => sum + 4 - seenCounts[value]!, 0);
  }

  /** Bots double and declare a ready hand as long as enough tiles are left that would complete their hand. */
  override findBestMove(seat: Seat): Choice | undefined {
    const choices = this.openChoices.get(seat)!;
    const win = choices.find(({ code }) => code === OPT_HU);
    return win ? this.chooseWinOrDoubling(seat, win) : this.chooseDeclaration(seat);
  }

  /** Passes up a win in order to double the next one, if enough tiles are left that would complete the hand again. */
  private chooseWinOrDoubling(seat: Seat, win: Choice): Choice {
    const doubling = this.openChoices.get(seat)!.find(({ code }) => code === OPT_JIABEI);
    if (!doubling || this.tilesLeft <= LATE_TILES) return win;

    const values = this.valuesOf(seat);
    // A player who has drawn a tile holds two more than a multiple of three.
    const isSelfDrawn = values.length % 3 === 2;
    const waitingHand = isSelfDrawn ? withoutTile(values, win.tiles[0]!) : values;
    return this.countUseful(seat, waitingHand) >= MIN_USEFUL.doubles ? doubling : win;
  }

  /** Declares a ready hand or, if too few tiles would complete it, discards without a declaration. */
  private chooseDeclaration(seat: Seat): Choice | undefined {
    if (hasDeclared(this.board.seats[seat]!)) return undefined;

    const choices = this.openChoices.get(seat)!;
    const values = this.valuesOf(seat);
    const declarations = choices.filter(({ code }) => code === OPT_BAOTING);
    const ratedDeclarations = declarations.map((choice) => {
      const handAfterDiscard = withoutTile(values, choice.tiles[0]!);
      return { choice, usefulTiles: this.countUseful(seat, handAfterDiscard) };
    });

    const [best] = ratedDeclarations.sort((a, b) => b.usefulTiles - a.usefulTiles);
    if (!best) return undefined;
    if (best.usefulTiles >= MIN_USEFUL.declares) return best.choice;

    const discards = choices.filter(({ code }) => code === OPT_CHU_PAI).flatMap(({ tiles }) => tiles);

    return { code: OPT_CHU_PAI, tiles: [chooseDiscard(this, seat, values, discards)] };
  }
}
