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
  RED_FACES,
  RED_FIVE_FLAG,
  RED_FIVE_MULTIPLIER,
  valueOfFace,
} from '../../src/variants/kawuxing/bounty/redFives.ts';
import { plain } from '../../src/variants/kawuxing/messages.ts';
import type { Choice } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { KwxHand } from './KwxHand.ts';

const { OPT_CHU_PAI, OPT_MGANG, OPT_AGANG, OPT_BGANG, CHAQI_PAI, LIANG_DAO } = Opt_Enum_MJ;
const DISCARDS: readonly number[] = [OPT_CHU_PAI, plain.REVEALED_HAND];
const KONGS: readonly number[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];
const DRAWS: readonly number[] = [common.OPT_FA_PAI, common.OPT_MO_PAI];

type SentTile = { paiVal: number; paiflg: number; paiOwner?: Seat };

/**
 * Rules with flags to plant, red fives that multiply the win by five, and bounties on certain tile values: each of the
 * winner's tiles with such a value doubles the win.
 */
export class BountyHand extends KwxHand {
  /** Tile values with a bounty. A value can occur more than once. */
  readonly bounties: number[] = [];
  /** The number of bounties that were only revealed by the win. */
  extra = 0;
  /** The red fives. They are kept here because a covered kong overwrites their flag. */
  private readonly redTiles = new Set<Tile>();

  protected override get changes() {
    return { ...super.changes, [CHAQI_PAI]: setAsideTiles() };
  }

  // ---- red fives

  /** In the wall, red fives have values of their own. A tile turned up for everybody is never a flag. */
  protected override takeFromWall(seat: Seat) {
    const { tiles } = this.wall;
    if (seat === TABLE) {
      const index = tiles.findLastIndex((value) => !FLAGS.includes(value));
      tiles.push(...tiles.splice(index, 1));
    }
    const tile = super.takeFromWall(seat);
    return RED_FACES.includes(tile.paiVal)
      ? { ...tile, paiVal: valueOfFace(tile.paiVal), paiflg: RED_FIVE_FLAG }
      : tile;
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    const isDraw = DRAWS.includes(id);
    const paiArr = isDraw ? message.paiArr : this.markReds(id, message);
    super.applyAndReport(id, { ...message, paiArr, daChupaiflg: paiArr[0].paiflg });
    if (isDraw)
      for (const tile of this.board.seats.flatMap(handOf)) if (tile.flag & RED_FIVE_FLAG) this.redTiles.add(tile);
    if (id === bounty.CHAQI_PAI) this.sendFlag(message.pSite, message.paiArr[0].paiVal);
    if (KONGS.includes(id)) this.reveal();
  }

  /** Marks the red fives among the tiles of a message. */
  private markReds(id: number, { pSite, paiArr }: { pSite: Seat; paiArr: SentTile[] }): SentTile[] {
    const { drawn, hand, declared } = this.board.seats[pSite]!;
    const isDiscard = DISCARDS.includes(id);
    const own = isDiscard && declared !== null ? [...drawn] : [...drawn, ...hand];
    return paiArr.map((sent) => {
      const isOwn = (sent.paiOwner ?? pSite) === pSite;
      const tiles = isOwn ? own : (this.board.latest?.tiles ?? []);
      const same = tiles.filter(({ value }) => value === sent.paiVal);
      // A discard is the five that the player chose, red or plain. A meld uses the red one, which everybody then sees.
      const isPreferred = (tile: Tile) => this.redTiles.has(tile) === (!isDiscard || this.wantedFlag === RED_FIVE_FLAG);
      const tile = (id !== plain.OPT_HU && same.find(isPreferred)) || same[0];
      if (!tile) return sent;
      if (isOwn) own.splice(own.indexOf(tile), 1);
      return this.redTiles.has(tile) && sent.paiflg !== COVERED_FLAG ? { ...sent, paiflg: RED_FIVE_FLAG } : sent;
    });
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

  // ---- flags

  private flagsOf(seat: Seat): number[] {
    const { flowers = [] } = this.board.seats[seat]!.rows;
    return flowers.map(({ value }) => value).filter((value) => FLAGS.includes(value));
  }

  /** Flags have to be planted before the player can do anything else. */
  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    const flags = this.valuesOf(seat).filter((value) => FLAGS.includes(value));
    if (!flags.length) return super.layAsideChoicesOf(seat);
    return [...new Set(flags)].map((value) => ({ code: CHAQI_PAI, tiles: [value] }));
  }

  protected override offerOwnMoves(): void {
    const [first, ...others] = this.layAsideChoicesOf(this.turn);
    if (first?.code === CHAQI_PAI) {
      this.isOwnTurnOpen = true;
      this.openChoices.set(this.turn, [first, ...others]);
      return;
    }
    super.offerOwnMoves();
    this.openChoices.set(
      this.turn,
      this.openChoices.get(this.turn)!.flatMap((choice) => this.splitByColor(choice)),
    );
  }

  /** If the player holds both a red and a plain five, they are offered as separate discards. */
  private splitByColor(choice: Choice): Choice[] {
    if (choice.code !== OPT_CHU_PAI && choice.code !== LIANG_DAO) return [choice];
    const own = this.board.seats[this.turn]!;
    const tiles = (own.declared === null ? handOf(own) : own.drawn).filter(({ value }) => value === choice.tiles[0]);
    const kinds = new Set(tiles.map((tile) => (this.redTiles.has(tile) ? RED_FIVE_FLAG : 0)));
    return [...kinds].map((flag) => ({ ...choice, flag }));
  }

  /** A flag has to be planted, so the player has nothing to decide. */
  override isMoveForced(seat: Seat): boolean {
    return this.openChoices.get(seat)?.[0]?.code === CHAQI_PAI || super.isMoveForced(seat);
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return !values.some((value) => FLAGS.includes(value)) && super.canWin(seat, values);
  }

  private sendFlag(opersite: Seat, value: number): void {
    const planted = this.flagsOf(opersite);
    const previousFlags = planted.slice(0, -1);
    const bond = BONDS.find((candidate) => isCompleted(planted, candidate) && !isCompleted(previousFlags, candidate));
    this.report(bounty.PLANTED_FLAG, {
      opersite,
      ahanQiVal: value,
      extraAddBei: 1,
      UpdateBei1: flagMultiplier(planted) * bondMultiplier(previousFlags),
      triggleId: bond?.id,
      triggleBei: bond?.times,
      UpdateBei2: flagMultiplier(planted) * bondMultiplier(planted),
      zhanqiArr: this.allFlags,
    });
  }

  /** The flags that each player has planted, in the format of messages. */
  get allFlags() {
    return this.board.seats.map((_, seat) => {
      const planted = this.flagsOf(seat);
      const [zhanQiBei, trammelsBei] = [flagMultiplier(planted), bondMultiplier(planted)];
      const trammelsArr = bondsOf(planted).map((bond) => ({
        trammelsid: bond.id,
        trammelsbei: isCompleted(planted, bond) ? bond.times : 0,
        trammelspaiArr: markPlanted(bond.flags, planted),
      }));
      const zhanQidataArr = FLAGS.map((zqVal) => ({ zqVal, zqNum: planted.filter((flag) => flag === zqVal).length }));
      return { zhanQidataArr, zhanQiBei, trammelsBei, totalBei: zhanQiBei * trammelsBei, trammelsArr };
    });
  }

  // ---- bounties

  /** Reveals another bounty. It counts for every player who holds that value. */
  reveal(isWon = false): void {
    const value = this.nextBounty();
    if (!value) return;
    this.bounties.push(value);
    if (isWon) this.extra++;
    else this.report(bounty.BOUNTIES, { rewardState: 1, rewardPaiDataArr: [{ paiVal: value, paiflg: 0 }] });
  }

  /** The last tiles of the wall determine the bounties, but stay in the wall. */
  private nextBounty(): number | undefined {
    const { tiles, draws } = this.wall;
    const plain = tiles.filter((value) => !FLAGS.includes(value) && !RED_FACES.includes(value));
    return draws?.[TABLE]?.shift() || plain[this.bounties.length];
  }

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    this.reveal(true);
    super.win(winner, from, value);
  }

  protected override extraFactor(seat: Seat, hand: readonly number[]): number {
    const values = [...hand, ...this.meldsOf(seat).flatMap((meld) => meld.values)];
    const doublings = values.reduce((sum, value) => sum + this.bounties.filter((other) => other === value).length, 0);
    const planted = this.flagsOf(seat);
    return (
      2 ** doublings *
      RED_FIVE_MULTIPLIER ** this.redFiveCountOf(seat) *
      flagMultiplier(planted) *
      bondMultiplier(planted)
    );
  }
}

/** The flags of a bond, each marked as planted or not. */
function markPlanted(flags: readonly number[], planted: readonly number[]) {
  const remaining = [...planted];
  return flags.map((zqVal) => {
    const index = remaining.indexOf(zqVal);
    if (index >= 0) remaining.splice(index, 1);
    return { zqVal, zqflg: Number(index >= 0) };
  });
}
