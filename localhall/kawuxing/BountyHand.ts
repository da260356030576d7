import { COVERED_FLAG, handOf, type Tile } from '../../src/table/board/Board.ts';
import { setAsideTiles } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import {
  BONDS,
  bondMultiplier,
  bondsOf,
  FLAGS,
  flagMultiplier,
  isCompleted,
} from '../../src/variants/kawuxing/bounty/bonds.ts';
import { bounty } from '../../src/variants/kawuxing/bounty/messages.ts';
import {
  getShowPaiVal,
  RED_FACES,
  RED_FIVE_FLAG,
  RED_FIVE_MULTIPLIER,
  valueOfFace,
} from '../../src/variants/kawuxing/bounty/redFives.ts';
import { plain } from '../../src/variants/kawuxing/messages.ts';
import type { Choice } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { type Factors, KwxHand } from './KwxHand.ts';

const { OPT_CHU_PAI, OPT_MGANG, OPT_AGANG, OPT_BGANG, CHAQI_PAI, LIANG_DAO } = Opt_Enum_MJ;
const DISCARDS: readonly number[] = [OPT_CHU_PAI, plain.REVEALED_HAND];
const KONGS: readonly number[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];
const DRAWS: readonly number[] = [common.OPT_FA_PAI, common.OPT_MO_PAI];

type SentTile = { paiVal: number; paiflg: number; paiOwner?: Seat };

/**
 * Referee for rules with three extras that raise a win: flags (special tiles that players lay aside), red fives (each
 * multiplies the win by five), and bounties (tile values; each of the winner's tiles with such a value doubles the
 * win).
 */
export class BountyHand extends KwxHand {
  /**
   * Tile values with a bounty: each of the winner's tiles with such a value doubles the win. A value can occur more
   * than once.
   */
  readonly bounties: number[] = [];
  /** The number of bounties (tile values that double wins) that were only revealed when the hand was won. */
  winBountyCount = 0;
  /**
   * The red fives, which each multiply a win by five. They are stored here because a covered kong overwrites the mark
   * on its tiles.
   */
  readonly redTiles = new Set<Tile>();

  protected override get changes() {
    return { ...super.changes, [CHAQI_PAI]: setAsideTiles() };
  }

  // ---- red fives: tiles that multiply a win by five

  /**
   * Red fives have their own values in the wall, and become normal fives with a mark when they are taken. Tiles that
   * are turned up for all players (`TABLE`) are never flags, special tiles that players lay aside.
   */
  protected override takeFromWall(seat: Seat) {
    if (seat === TABLE) {
      // The next tile is taken from the end of the wall, so the last tile that isn't a flag is moved there.
      const { tiles } = this.wall;
      const index = tiles.findLastIndex((value) => !FLAGS.includes(value));
      tiles.push(...tiles.splice(index, 1));
    }

    const tile = super.takeFromWall(seat);
    const isRedFive = RED_FACES.includes(tile.paiVal);
    return isRedFive ? { ...tile, paiVal: valueOfFace(tile.paiVal), paiflg: RED_FIVE_FLAG } : tile;
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    // Red fives are already marked when they are drawn.
    const isDraw = DRAWS.includes(id);
    const paiArr = isDraw ? message.paiArr : this.markReds(id, message);
    // Only the message about a revealed hand has the field `daChupaiflg`, the flag of the discard.
    super.applyAndReport(id, { ...message, paiArr, daChupaiflg: paiArr[0].paiflg });

    if (isDraw) this.rememberRedFives();
    else if (id === bounty.CHAQI_PAI) this.sendFlag(message.pSite, message.paiArr[0].paiVal);
    else if (KONGS.includes(id)) this.revealBounty();
  }

  private rememberRedFives(): void {
    for (const tile of this.board.seats.flatMap(handOf)) {
      if (tile.flag & RED_FIVE_FLAG) this.redTiles.add(tile);
    }
  }

  /** Returns the tiles of a message, with the visible red fives among them marked. */
  private markReds(id: number, { pSite, paiArr }: { pSite: Seat; paiArr: SentTile[] }): SentTile[] {
    const { drawn, hand, declared } = this.board.seats[pSite]!;
    const mustDiscardDrawnTile = DISCARDS.includes(id) && declared !== null;
    let ownTiles = mustDiscardDrawnTile ? drawn : [...drawn, ...hand];

    const markedTiles: SentTile[] = [];
    for (const sentTile of paiArr) {
      // The message only contains the value of the tile. Find the tile on the table that it refers to.
      const isOwn = (sentTile.paiOwner ?? pSite) === pSite;
      const possibleTiles = isOwn ? ownTiles : (this.board.latest?.tiles ?? []);
      const equalTiles = possibleTiles.filter(({ value }) => value === sentTile.paiVal);
      const movedTile = this.chooseRedOrPlain(id, equalTiles);
      // The next equal tile in the message refers to another one in the hand.
      ownTiles = ownTiles.filter((tile) => tile !== movedTile);

      const isRedFive = !!movedTile && this.redTiles.has(movedTile);
      const isVisible = sentTile.paiflg !== COVERED_FLAG;
      markedTiles.push(isRedFive && isVisible ? { ...sentTile, paiflg: RED_FIVE_FLAG } : sentTile);
    }

    return markedTiles;
  }

  /**
   * Returns the tile that a player moves if they hold several of the same value. A discard is the red or the plain
   * five, as the player has chosen. A meld uses the red five.
   */
  private chooseRedOrPlain(id: number, equalTiles: readonly Tile[]): Tile | undefined {
    const [firstTile] = equalTiles;
    if (id === plain.OPT_HU) return firstTile;
    const wantsRed = !DISCARDS.includes(id) || this.wantedFlag === RED_FIVE_FLAG;
    return equalTiles.find((tile) => this.redTiles.has(tile) === wantsRed) ?? firstTile;
  }

  override faceOf({ value, flag }: Tile): number {
    return getShowPaiVal(value, flag);
  }

  private redFiveCountOf(seat: Seat): number {
    const { melds } = this.board.seats[seat]!;
    const tiles = [...handOf(this.board.seats[seat]!), ...melds.flatMap((meld) => meld.tiles)];
    return tiles.filter((tile) => this.redTiles.has(tile)).length;
  }

  override flagInChoice(choice: Choice, value: number): number {
    const { flag } = choice as Choice & { flag?: number };
    return flag !== undefined && value === choice.tiles[0] ? flag : super.flagInChoice(choice, value);
  }

  // ---- flags: special tiles that players lay aside

  private flagsOf(seat: Seat): number[] {
    const { flowers = [] } = this.board.seats[seat]!.rows;
    return flowers.map(({ value }) => value).filter((value) => FLAGS.includes(value));
  }

  /** Flags are special tiles that have to be planted (laid aside) before the player can do anything else. */
  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    const flags = this.valuesOf(seat).filter((value) => FLAGS.includes(value));
    if (!flags.length) return super.layAsideChoicesOf(seat);
    return [...new Set(flags)].map((value) => ({ code: CHAQI_PAI, tiles: [value] }));
  }

  protected override offerOwnMoves(): void {
    const layAsideChoices = this.layAsideChoicesOf(this.turn);
    const mustPlantFlag = layAsideChoices[0]?.code === CHAQI_PAI;
    if (mustPlantFlag) {
      this.isOwnTurnOpen = true;
      this.openChoices.set(this.turn, layAsideChoices);
      return;
    }

    super.offerOwnMoves();
    const choices = this.openChoices.get(this.turn)!.flatMap((choice) => this.splitByColor(choice));
    this.openChoices.set(this.turn, choices);
  }

  /** If the player holds both a red and a plain five, they are offered as separate discards. */
  private splitByColor(choice: Choice): Choice[] {
    const isDiscard = choice.code === OPT_CHU_PAI || choice.code === LIANG_DAO;
    if (!isDiscard) return [choice];

    const tiles = this.discardableTiles(this.turn, choice.tiles[0]!);
    const flags = new Set(tiles.map((tile) => (this.redTiles.has(tile) ? RED_FIVE_FLAG : 0)));
    // The plain five comes first, because the client makes the first of equal moves for players who don't answer.
    return [...flags].sort((a, b) => a - b).map((flag) => ({ ...choice, flag }));
  }

  /**
   * The tiles of this value that the player can discard. Players who have revealed their hand can only discard what they
   * draw.
   */
  private discardableTiles(seat: Seat, value: number): Tile[] {
    const seatTiles = this.board.seats[seat]!;
    const tiles = seatTiles.declared === null ? handOf(seatTiles) : seatTiles.drawn;
    return tiles.filter((tile) => tile.value === value);
  }

  /**
   * The red five no longer multiplies the win if it is discarded. It is kept if the player can discard a plain one
   * instead.
   */
  override worthAfterDiscard(seat: Seat, hand: readonly number[], discard: number) {
    const [tile, ...otherTiles] = this.discardableTiles(seat, discard);
    const isRedFive = tile !== undefined && this.redTiles.has(tile) && !otherTiles.length;
    if (!isRedFive) return super.worthAfterDiscard(seat, hand, discard);

    this.redTiles.delete(tile);
    const worth = super.worthAfterDiscard(seat, hand, discard);
    this.redTiles.add(tile);
    return worth;
  }

  /** A player who holds a flag (a special tile) can only lay it aside, so this move is made automatically. */
  override isMoveForced(seat: Seat): boolean {
    return this.openChoices.get(seat)?.[0]?.code === CHAQI_PAI || super.isMoveForced(seat);
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return !values.some((value) => FLAGS.includes(value)) && super.canWin(seat, values);
  }

  /** Reports that a player has planted a flag, and the bond (a set of flags) that is now complete, if any. */
  private sendFlag(opersite: Seat, value: number): void {
    const planted = this.flagsOf(opersite);
    const previousFlags = planted.slice(0, -1);
    const newBond = BONDS.find((bond) => isCompleted(planted, bond) && !isCompleted(previousFlags, bond));

    // A win is multiplied by the flags and by the completed bonds. The new flag raises the multiplier first
    // (`UpdateBei1`), then the new bond does (`UpdateBei2`).
    const flagTimes = flagMultiplier(planted);
    const oldBondTimes = bondMultiplier(previousFlags);
    const newBondTimes = bondMultiplier(planted);
    this.report(bounty.PLANTED_FLAG, {
      opersite,
      ahanQiVal: value,
      extraAddBei: 1,
      UpdateBei1: flagTimes * oldBondTimes,
      triggleId: newBond?.id,
      triggleBei: newBond?.times,
      UpdateBei2: flagTimes * newBondTimes,
      zhanqiArr: this.allFlags,
    });
  }

  /** The flags (special tiles) that each player has planted, in the format of messages. */
  get allFlags() {
    return this.board.seats.map((_, seat) => {
      const planted = this.flagsOf(seat);
      const zhanQiBei = flagMultiplier(planted);
      const trammelsBei = bondMultiplier(planted);
      const trammelsArr = bondsOf(planted).map((bond) => ({
        trammelsid: bond.id,
        trammelsbei: isCompleted(planted, bond) ? bond.times : 0,
        trammelspaiArr: markPlanted(bond.flags, planted),
      }));
      const zhanQidataArr = FLAGS.map((zqVal) => ({ zqVal, zqNum: planted.filter((flag) => flag === zqVal).length }));

      return { zhanQidataArr, zhanQiBei, trammelsBei, totalBei: zhanQiBei * trammelsBei, trammelsArr };
    });
  }

  // ---- bounties: tile values that double wins

  /** Reveals another bounty, a tile value that doubles wins. It counts for every player who holds that value. */
  revealBounty(): void {
    const value = this.addBounty();
    if (value) this.report(bounty.BOUNTIES, { rewardState: 1, rewardPaiDataArr: [{ paiVal: value, paiflg: 0 }] });
  }

  /**
   * Adds a bounty (a tile value that doubles wins), and returns its value. The bounty is the value of one of the last
   * tiles in the wall, which stays there. Returns undefined if too few tiles are left.
   */
  private addBounty(): number | undefined {
    const { tiles, draws } = this.wall;
    const plainValues = tiles.filter((value) => !FLAGS.includes(value) && !RED_FACES.includes(value));
    const value = draws?.[TABLE]?.shift() || plainValues[this.bounties.length];
    if (value) this.bounties.push(value);
    return value;
  }

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    // The bounty that is added now is reported together with the win.
    if (this.addBounty()) this.winBountyCount++;
    super.win(winner, from, value);
  }

  protected override extraFactorsOf(seat: Seat, hand: readonly number[]): Factors {
    const values = [...hand, ...this.meldsOf(seat).flatMap((meld) => meld.values)];
    const bountyHits = this.bounties.flatMap((bountyValue) => values.filter((value) => value === bountyValue)).length;
    const planted = this.flagsOf(seat);
    return {
      悬赏: 2 ** bountyHits,
      红五: RED_FIVE_MULTIPLIER ** this.redFiveCountOf(seat),
      战旗: flagMultiplier(planted),
      羁绊: bondMultiplier(planted),
    };
  }
}

/** The flags of a bond (a set of flags that raises the multiplier), each marked as planted or not. */
function markPlanted(flags: readonly number[], planted: readonly number[]) {
  const remaining = [...planted];
  return flags.map((zqVal) => {
    const index = remaining.indexOf(zqVal);
    if (index >= 0) remaining.splice(index, 1);
    return { zqVal, zqflg: Number(index >= 0) };
  });
}
