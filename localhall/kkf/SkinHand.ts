import { handOf, suitOf } from '../../src/table/board/Board.ts';
import { setAsideTiles } from '../../src/table/board/changes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { SKIN, WILD } from '../../src/variants/kkf/layingAside.ts';
import { kkf } from '../../src/variants/kkf/messages.ts';
import { COMMENTED_EVENTS, type CommentedEvent } from '../../src/variants/kkf/streamerComments.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import { type Choice, Hand, type HandRules } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { hasTopPattern, isPillar, luckyFansOf, patternsOf } from './kinds.ts';
import { remarkOnTile } from './remarks.ts';

/** The number of fans for laying aside a skin tile or a wild tile. */
const FANS_BY_CODE: Record<number, number | undefined> = { [SKIN]: 1, [WILD]: 2 };

const [ZHONG, FA, BAI] = [5, 6, 7];
/** If one of these is turned up, the next one is wild. The red dragon never is. */
const HONOURS = [1, 2, 3, 4, FA, BAI];
/** Wild tiles that double every win: the same as in the last hand, a wind, any after equal dice, or a 2, 5 or 8. */
const [AGAIN, WIND, DICE, MIDDLE] = [1, 2, 3, 4];

/** Types of notices, and the number of fans from which a player is near the highest worth. */
const [NEAR_TOP_NOTICE, SEVEN_SKINS, TEN_KONGS, EXTRA] = [10, 13, 14, 20];
const NEAR_TOP_FANS = 6;
/** Value of `baopaiopt` in a notice: nobody pays for others. */
const NOBODY = 3;

/** The highest worth, and the highest that fans alone can reach, before the wild tile doubles it. */
const [MAX_WORTH, MAX_FANS_WORTH] = [32, 16];

/** The options of a friend room. */
export interface KkfRules extends HandRules {
  /** Kinds of wild tiles that double every win. */
  doubles: readonly number[];
  /** Whether the others pay at once for seven skin tiles, or for ten tiles laid aside. */
  paysExtra: boolean;
  /** Whether fans count without a limit. */
  isOpenEnded?: boolean;
  /** Whether the hand ends without a last draw for everybody. */
  endsAtOnce?: boolean;
}

/** The previous hand at a desk: its wild tile, and the seat that won with the highest worth, or -1. */
export interface PreviousHand {
  wild: number;
  gold: Seat;
}

/**
 * Rules with skin tiles: the turned-up tile and the red dragon. Like wild tiles, they are laid aside for fans and new
 * tiles.
 */
export class SkinHand extends Hand {
  declare protected readonly rules: KkfRules;
  before: PreviousHand = { wild: 0, gold: -1 };
  skins: number[] = [];
  /** Why the wild tile doubles every win, as one of the kinds above; 0 if it doesn't. */
  kind = 0;
  readonly fans = this.board.seats.map(() => 0);
  /** Players who are near the highest worth. */
  readonly pushing: Seat[] = [];
  /** By seat, the names of what the others had to pay for: seven skin tiles, or ten tiles laid aside. */
  readonly extraPaymentNames = this.board.seats.map(() => '');
  readonly payments: Payment[] = [];

  protected override get changes() {
    return { ...super.changes, [SKIN]: setAsideTiles(), [WILD]: setAsideTiles() };
  }

  // ---- the wild tile

  protected override wildTilesFor(turned: number): number[] {
    if (suitOf(turned)) return [nextOfKind(turned)];
    const { values } = this.rules;
    const honours = HONOURS.filter((value) => values?.includes(value) ?? true);
    return [turned === ZHONG ? FA : honours[(honours.indexOf(turned) + 1) % honours.length]!];
  }

  protected override flagOf(value: number): number {
    return this.board.wild.includes(value) ? 1 : this.skins.includes(value) ? 2 : 0;
  }

  override turnUpWildTile(): void {
    const { paiVal: laizp } = this.takeFromWall(TABLE);
    const [laiz] = this.wildTilesFor(laizp) as [number];
    this.board.wild = [laiz];
    this.skins = [laizp === ZHONG ? BAI : laizp, ZHONG];
    this.kind = this.kindOf(laiz);
    for (const tile of this.board.seats.flatMap(handOf)) tile.flag = this.flagOf(tile.value);
    this.report(kkf.OPT_FAN_LAIZI, { laizp, laiz, GudingGang: ZHONG, GudingGang2: BAI, IsFengLai: this.kind });
  }

  private kindOf(wild: number): number {
    const [first, second] = this.dice;
    const kinds: Record<number, boolean> = {
      [DICE]: first === second,
      [WIND]: wild < ZHONG,
      [MIDDLE]: isPillar(wild),
      [AGAIN]: wild === this.before.wild,
    };
    return this.rules.doubles.find((kind) => kinds[kind]) ?? 0;
  }

  // ---- laying tiles aside

  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    if (this.tilesLeft <= this.rules.undrawnTiles) return [];
    const held = new Set(this.valuesOf(seat));
    const aside = (code: number, values: readonly number[]) =>
      values.filter((value) => held.has(value)).map((value) => ({ code, tiles: [value] }));
    return [...aside(SKIN, this.skins), ...aside(WILD, this.board.wild)];
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    super.applyAndReport(id, message);
    const { pSite, paiArr } = message;
    const value: number = paiArr?.[0]?.paiVal ?? 0;
    this.sendRemark(pSite, remarkOnTile(id, value, this.skins.includes(value)));
    if (FANS_BY_CODE[id]) this.addFans(pSite, id);
  }

  private addFans(seat: Seat, id: number): void {
    this.fans[seat]! += FANS_BY_CODE[id]!;
    this.report(kkf.FANS, { FanshuArr: this.fans });
    const aside = this.board.seats[seat]!.rows.flowers!;
    const skins = aside.filter(({ value }) => this.skins.includes(value));
    if (id === SKIN && skins.length === 7) this.payExtra(seat, SEVEN_SKINS, '七皮');
    if (aside.length === 10) this.payExtra(seat, TEN_KONGS, '十杠');
    if (this.fans[seat]! < NEAR_TOP_FANS || this.pushing.includes(seat)) return;
    this.pushing.push(seat);
    this.notice(seat, NEAR_TOP_NOTICE);
    this.sendRemark(seat, 'push');
  }

  private payExtra(to: Seat, type: number, name: string): void {
    this.notice(to, type);
    if (!this.rules.paysExtra) return;
    this.extraPaymentNames[to] = `${this.extraPaymentNames[to]} ${name}`.trim();
    this.notice(to, EXTRA);
    this.sendRemark(to, 'extra');
    const payers = this.otherSeats();
    const scores = this.board.seats.map((_, seat) => (payers.includes(seat) ? -MAX_WORTH : 0));
    scores[to] = MAX_WORTH * payers.length;
    this.payments.push({ scores, code: SKIN, to, name, times: MAX_WORTH });
  }

  protected notice(playersite: Seat, type: number, to?: Seat): void {
    this.report(kkf.PAYER_NOTICE, { playersite, type, baopaiopt: NOBODY }, to);
  }

  /** Reports a move that only streamers' voices comment on. */
  protected sendRemark(siteId: Seat, turn: CommentedEvent | undefined): void {
    if (turn) this.report(kkf.VOICE, { siteId, type: COMMENTED_EVENTS[turn][0] });
  }

  override worthOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}) {
    const wonHand = { hand, melds: this.meldsOf(seat), wild: this.board.wild, ...winDetails };
    const kinds = patternsOf(super.worthOf(seat, hand, winDetails).kinds, wonHand);
    const isGreat = hasTopPattern(kinds);
    const fans = 2 ** (this.fans[seat]! + luckyFansOf(kinds));
    const limit = this.rules.isOpenEnded ? Number.POSITIVE_INFINITY : isGreat ? MAX_WORTH : MAX_FANS_WORTH;
    const times = Math.min(limit, isGreat ? Math.max(MAX_WORTH, fans) : fans);
    return { kinds, times: this.kind ? 2 * times : times };
  }
}
