import { drawSeveral, setAsideTiles } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { withFlowers } from '../../src/variants/hzmj/messages.ts';
import type { Choice } from '../mahjong/Hand.ts';
import { type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { RedHand, ZHONG } from './RedHand.ts';

const { OPT_CHU_PAI, OPT_BUHUA_DUO } = Opt_Enum_MJ;

export const FLOWERS: readonly number[] = [46, 47, 48, 49, 50, 51, 52, 53];
const isFlower = (value: number) => FLOWERS.includes(value);

/**
 * Rules with flower tiles, which players lay aside and replace. A win is also multiplied by 1, plus 1 for each flower
 * laid aside and each discarded red dragon. A hand with more than one red dragon can't win.
 */
export class FlowerHand extends RedHand {
  protected override readonly factorName = '胡数';
  protected override readonly minDragonsForHint = 2;

  protected override get changes() {
    return { ...super.changes, [OPT_BUHUA_DUO]: setAsideTiles(), [withFlowers.REPLACEMENT_TILES]: drawSeveral };
  }

  /** The factor by which flowers and discarded red dragons multiply a win of this seat. */
  override factorOf(seat: Seat): number {
    return 1 + (this.board.seats[seat]!.rows.flowers?.length ?? 0) + this.discardedDragons(seat);
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    const isClean = !values.some(isFlower) && values.filter((value) => value === ZHONG).length < 2;
    return isClean && super.canWin(seat, values);
  }

  override waitsOf(seat: Seat, hand: readonly number[]): number[] {
    return super.waitsOf(seat, hand).filter((value) => this.canWin(seat, [...hand, value]));
  }

  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    const tiles = this.valuesOf(seat).filter(isFlower);
    return tiles.length ? [{ code: OPT_BUHUA_DUO, tiles }] : [];
  }

  /** Lays flowers aside, and discards all red dragons but one, because a hand with more of them can't win. */
  override findBestMove(seat: Seat): Choice | undefined {
    const choices = this.openChoices.get(seat) ?? [];
    const flowers = choices.find(({ code }) => code === OPT_BUHUA_DUO);
    if (flowers) return flowers;

    const dragons = this.valuesOf(seat).filter((value) => value === ZHONG);
    const dragonDiscard = choices.find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === ZHONG);
    return dragons.length > 1 ? dragonDiscard : undefined;
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();

    const choices = this.openChoices.get(this.turn)!;
    const isFlowerDiscard = ({ code, tiles }: Choice) => code === OPT_CHU_PAI && isFlower(tiles[0]!);
    const allowedChoices = choices.filter((choice) => !isFlowerDiscard(choice));
    this.openChoices.set(this.turn, allowedChoices);
  }

  protected override drawReplacements(pSite: Seat, count: number): void {
    this.applyAndReport(withFlowers.REPLACEMENT_TILES, {
      pSite,
      paiArr: Array.from({ length: count }, () => this.takeFromWall(pSite)),
    });
    this.offerOwnMoves();
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    super.applyAndReport(id, message);
    const isRedDiscard = id === withFlowers.OPT_CHU_PAI && message.paiArr[0].paiVal === ZHONG;
    if (isRedDiscard || id === withFlowers.OPT_BUHUA_DUO) this.report(...this.points);
  }

  get points(): OutgoingMessage {
    return outgoing(withFlowers.WIN_MULTIPLIERS, { hufen: this.board.seats.map((_, seat) => this.factorOf(seat)) });
  }
}
