import { hasDeclared, type Tile } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import { isWin } from '../../src/table/rules/hand.ts';
import { type Kind, kindsOf } from '../../src/table/rules/kinds.ts';
import { ownChanges } from '../../src/variants/gyzj/changes.ts';
import { BLACK, CHARGED, CLAIMED, PLAIN } from '../../src/variants/gyzj/chickens.ts';
import { messages } from '../../src/variants/gyzj/messages.ts';
import { DeclaringHand } from '../mahjong/DeclaringHand.ts';
import type { Changes, Choice } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';

const { OPT_HU, OPT_BAOTING } = Opt_Enum_MJ;
/**
 * Types of `RULE_TIP`: the player can't win on a discard, or a discarded chicken (bonus tile) costs them points if they
 * aren't ready at the end.
 */
const [BARRED, RISKY] = [1, 2];

/** The points for winning patterns, with this game's own names for them. */
const KINDS: Record<string, Kind | undefined> = {
  对对胡: { name: '大对子', times: 5 },
  七对: { name: '七小对', times: 10 },
  清一色: { name: '清一色', times: 10 },
  豪华七对: { name: '龙七对', times: 20 },
};
const SINGLE = { name: '单吊', times: 10 };
const PLAIN_HAND = { name: '平胡', times: 1 };

/** The first chicken (bonus tile) of its value that was discarded. */
interface FirstChicken {
  tile: Tile;
  /** The seat that has discarded it. */
  seat: Seat;
  /** Whether another player has claimed it for a meld. */
  isClaimed: boolean;
}

/**
 * A hand with chickens, which are bonus tiles. The first chicken of each value to be discarded counts extra at the end.
 */
export class GuiyangHand extends DeclaringHand {
  raises: number[] = [];
  undecidedSeats: readonly Seat[] = [];
  readonly firstChickens: FirstChicken[] = [];

  protected override get changes(): Changes {
    return { ...changes, ...ownChanges };
  }

  /** A player can also win without having declared a ready hand. */
  protected override canWin(_seat: Seat, values: number[]): boolean {
    return isWin(values, this.winRules);
  }

  /** There is no need to declare a ready hand for absent players, because hands can also win without it. */
  override requiredChoice(): undefined {}

  isReady(seat: Seat): boolean {
    const values = this.valuesOf(seat);
    const hasDrawn = values.length % 3 === 2;
    const waitingHand = hasDrawn ? values.slice(0, -1) : values;
    return this.waitsOf(seat, waitingHand).length > 0;
  }

  /** Only the most valuable pattern counts. */
  override worthOf(seat: Seat, hand: readonly number[]) {
    const melds = this.meldsOf(seat);
    const patterns = kindsOf({ hand, melds, wild: this.board.wild }).flatMap(({ name }) => KINDS[name] ?? []);
    if (melds.length === 4) patterns.push(SINGLE);
    const kind = patterns.sort((a, b) => b.times - a.times)[0] ?? PLAIN_HAND;
    return { kinds: [kind], times: kind.times };
  }

  /** A plain hand can only win on a discard if its player has declared a ready hand or has a kong. */
  protected override refuseForbiddenWin(seat: Seat, claims: Choice[]): Choice[] {
    const win = claims.find(({ code }) => code === OPT_HU);
    if (!win || this.mayWinOnDiscard(seat, win.tiles[0]!)) return claims;
    this.report(messages.RULE_TIP, { pSite: seat, type: BARRED }, seat);
    return claims.filter((claim) => claim !== win);
  }

  private mayWinOnDiscard(seat: Seat, value: number): boolean {
    const seatTiles = this.board.seats[seat]!;
    const hasKong = seatTiles.melds.some(({ tiles }) => tiles.length === 4);
    const isPlain = this.worthOf(seat, [...this.valuesOf(seat), value]).times <= PLAIN_HAND.times;
    return !isPlain || hasKong || hasDeclared(seatTiles);
  }

  /** The tile discarded with a declaration lies face up, like any other discard. */
  protected override makeOwnMove(choice: Choice): void {
    if (choice.code !== OPT_BAOTING) {
      super.makeOwnMove(choice);
      return;
    }

    const [paiVal] = choice.tiles as [number];
    this.applyAndReport(messages.OPT_BAOTING, {
      pSite: this.turn,
      paiArr: [{ paiVal, paiflg: 0, paiOwner: this.turn }],
    });

    this.discarders.push(this.turn);
    this.offerClaims(paiVal, false);
  }

  // ---- chickens (bonus tiles)

  protected override offerClaims(value: number, isKong: boolean): void {
    const isDiscardedChicken = !isKong && (value === PLAIN || value === BLACK);
    const isFirst = this.firstChickens.every(({ tile }) => tile.value !== value);
    if (isDiscardedChicken && isFirst) this.addFirstChicken();
    super.offerClaims(value, isKong);
  }

  /** Stores and reports the latest discard as the first chicken (bonus tile) of its value. */
  private addFirstChicken(): void {
    const { turn, board } = this;
    const chicken = { tile: board.latest!.tiles[0]!, seat: turn, isClaimed: false };
    this.firstChickens.push(chicken);
    this.reportFirstChicken(chicken);
    // Players whose hand isn't ready at the end pay for this tile.
    if (!this.isReady(turn)) this.report(messages.RULE_TIP, { pSite: turn, type: RISKY }, turn);
  }

  protected override applyClaim(seat: Seat, choice: Choice): void {
    const [claimedTile] = this.board.latest!.tiles;
    const chicken = this.firstChickens.find(({ tile }) => tile === claimedTile);
    if (chicken && choice.code !== OPT_HU) {
      chicken.isClaimed = true;
      this.reportFirstChicken(chicken);
    }

    super.applyClaim(seat, choice);
  }

  private reportFirstChicken({ tile: { value }, seat, isClaimed }: FirstChicken): void {
    this.report(messages.FIRST_CHICKEN, {
      pSite: seat,
      paiVal: value,
      jipaiFlg: isClaimed ? CLAIMED : CHARGED,
      isWugu: Number(value === BLACK),
    });
  }

  /** Turns up a tile at the end of the hand; tiles of the value that follows it are chickens (bonus tiles), too. */
  turnChicken(): [turned: number, chicken: number] | [] {
    if (!this.tilesLeft) return [];
    const { paiVal } = this.takeFromWall(TABLE);
    return [paiVal, nextOfKind(paiVal)];
  }
}
