import { handOf, isPillar, suitOf, WILD_FLAG } from '../../src/table/board/Board.ts';
import { setAsideTiles } from '../../src/table/board/changes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import { missingToWin } from '../../src/table/rules/hand.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { SKIN, WILD } from '../../src/variants/kkf/layingAside.ts';
import { kkf } from '../../src/variants/kkf/messages.ts';
import { COMMENTED_EVENTS, type CommentedEvent } from '../../src/variants/kkf/streamerComments.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import { type Choice, Hand, type HandRules } from '../mahjong/Hand.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { hasTopPattern, luckyFansOf, patternsOf } from './kinds.ts';
import { remarkOnTile } from './remarks.ts';

const SKIN_FLAG = 2;
/** The number of fans (scoring points) for laying aside a skin tile (bonus tile) or a wild tile. */
const FANS_BY_CODE: Record<number, number | undefined> = { [SKIN]: 1, [WILD]: 2 };
/** Bots lay wild tiles aside as long as their hand lacks at least this many tiles to win. */
const MIN_MISSING_TO_LAY_WILD_ASIDE = 5;

export const WINDS = [1, 2, 3, 4];
const [ZHONG, FA, BAI] = [5, 6, 7];
/** If one of these is turned up, the next one is wild. The red dragon never is. */
const HONOURS = [...WINDS, FA, BAI];
/**
 * Why every win in a hand counts double: the wild tile is the same as in the previous hand, it is a wind, the dice were
 * equal, or the wild tile is a 2, 5 or 8.
 */
export const DoublingReason = { sameAsBefore: 1, wind: 2, equalDice: 3, middle: 4 } as const;

/** The notice that warns the others about a player with at least `NEAR_TOP_FANS` fans (scoring points). */
export const NEAR_TOP_NOTICE = 10;
const NEAR_TOP_FANS = 6;
/** Types of other notices to the players. */
const [SEVEN_SKINS, TEN_KONGS, EXTRA] = [13, 14, 20];
/** Value of `baopaiopt` in a notice: nobody pays for others. */
export const NOBODY_PAYS = 3;

/**
 * The maximum multiplier of a win, and the highest multiplier that a win can reach with fans (scoring points) alone,
 * unless `isOpenEnded` is set. A `DoublingReason` can still double either of them.
 */
const [MAX_WORTH, MAX_FANS_WORTH] = [32, 16];

/** Options of these rules, which friend rooms can choose. */
export interface KkfRules extends HandRules {
  /**
   * The reasons (`DoublingReason`) for which wins count double in this room. If several apply, the first one is
   * announced, and wins are still only doubled once.
   */
  doublingReasons: readonly number[];
  /**
   * Whether the other players have to pay extra when a player has laid aside seven skin tiles (bonus tiles), or ten
   * skin and wild tiles.
   */
  paysExtra: boolean;
  /** Whether fans (scoring points) raise the multiplier of a win without a limit. */
  isOpenEnded?: boolean;
  /**
   * Whether play goes on normally until the wall is empty. Otherwise, once no more tiles can be drawn than there are
   * players left, each of them only draws once more, and can only win or pass.
   */
  endsAtOnce?: boolean;
}

export interface PreviousHand {
  /** The value of the wild tile in the previous hand. */
  wild: number;
  /** The seat that won the previous hand with a pattern worth the maximum, or -1. */
  topWinner: Seat;
}

/**
 * Rules with two kinds of skin tiles (bonus tiles), one of which is the red dragon. Players lay skin tiles and wild
 * tiles aside, get fans (scoring points) for them, and draw new tiles.
 */
export class SkinHand extends Hand {
  declare protected readonly rules: KkfRules;
  previousHand: PreviousHand = { wild: 0, topWinner: -1 };
  skins: number[] = [];
  /** Why every win in this hand counts double, as a value of `DoublingReason`; 0 if it doesn't. */
  doublingReason = 0;
  readonly fans = this.board.seats.map(() => 0);
  /** Players who have so many fans (scoring points) that the others are warned about them. */
  readonly pushing: Seat[] = [];
  /**
   * By seat, why the other players have to pay this player extra: for seven skin tiles (bonus tiles), or for ten tiles
   * laid aside.
   */
  readonly extraPaymentNames = this.board.seats.map(() => '');
  readonly payments: Payment[] = [];

  protected override get changes() {
    return { ...super.changes, [SKIN]: setAsideTiles(), [WILD]: setAsideTiles() };
  }

  // ---- the wild tile

  protected override wildTilesFor(turnedUp: number): number[] {
    if (suitOf(turnedUp)) return [nextOfKind(turnedUp)];
    if (turnedUp === ZHONG) return [FA];
    const { values: valuesInGame } = this.rules;
    const honours = HONOURS.filter((value) => !valuesInGame || valuesInGame.includes(value));
    const nextIndex = (honours.indexOf(turnedUp) + 1) % honours.length;
    return [honours[nextIndex]!];
  }

  protected override flagOf(value: number): number {
    if (this.board.wild.includes(value)) return WILD_FLAG;
    return this.skins.includes(value) ? SKIN_FLAG : 0;
  }

  override turnUpWildTile(): void {
    const { paiVal: turnedUp } = this.takeFromWall(TABLE);
    const [wild] = this.wildTilesFor(turnedUp) as [number];

    this.board.wild = [wild];
    // The red dragon is always a skin tile (bonus tile). The other one is the turned-up tile, or the white dragon if the
    // red one was turned up.
    this.skins = [turnedUp === ZHONG ? BAI : turnedUp, ZHONG];
    this.doublingReason = this.findDoublingReason(wild);
    for (const tile of this.board.seats.flatMap(handOf)) tile.flag = this.flagOf(tile.value);
    this.report(kkf.OPT_FAN_LAIZI, {
      laizp: turnedUp,
      laiz: wild,
      GudingGang: ZHONG,
      GudingGang2: BAI,
      IsFengLai: this.doublingReason,
    });
  }

  private findDoublingReason(wild: number): number {
    const [firstDie, secondDie] = this.dice;
    const applies: Record<number, boolean> = {
      [DoublingReason.equalDice]: firstDie === secondDie,
      [DoublingReason.wind]: wild < ZHONG,
      [DoublingReason.middle]: isPillar(wild),
      [DoublingReason.sameAsBefore]: wild === this.previousHand.wild,
    };

    return this.rules.doublingReasons.find((reason) => applies[reason]) ?? 0;
  }

  // ---- laying tiles aside

  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    if (this.tilesLeft <= this.rules.undrawnTiles) return [];

    const heldValues = this.valuesOf(seat);
    const heldSkins = this.skins.filter((value) => heldValues.includes(value));
    const heldWildTiles = this.board.wild.filter((value) => heldValues.includes(value));

    return [
      ...heldSkins.map((value) => ({ code: SKIN, tiles: [value] })),
      ...heldWildTiles.map((value) => ({ code: WILD, tiles: [value] })),
    ];
  }

  /** Recommends laying a wild tile aside if the hand is so poor that the fans are worth more than the tile. */
  override findBestMove(seat: Seat): Choice | undefined {
    const wildChoice = this.openChoices.get(seat)!.find(({ code }) => code === WILD);
    if (!wildChoice) return undefined;
    const missingTiles = missingToWin(this.valuesOf(seat), this.winRules);
    return missingTiles >= MIN_MISSING_TO_LAY_WILD_ASIDE ? wildChoice : undefined;
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    super.applyAndReport(id, message);
    const { pSite, paiArr } = message;
    const value: number = paiArr?.[0]?.paiVal ?? 0;
    this.sendRemark(pSite, remarkOnTile(id, value, this.skins.includes(value)));
    if (FANS_BY_CODE[id]) this.addFans(pSite, id);
  }

  /**
   * Adds the fans (scoring points) for a tile that the player has just laid aside. The other players may have to pay
   * extra for it, and are warned once the player has many fans.
   */
  private addFans(seat: Seat, id: number): void {
    this.fans[seat]! += FANS_BY_CODE[id]!;
    this.report(kkf.FANS, { FanshuArr: this.fans });

    const tilesAside = this.board.seats[seat]!.rows.flowers!;
    const skinsAside = tilesAside.filter(({ value }) => this.skins.includes(value));

    if (id === SKIN && skinsAside.length === 7) this.payExtra(seat, SEVEN_SKINS, '七皮');
    if (tilesAside.length === 10) this.payExtra(seat, TEN_KONGS, '十杠');

    const isNearTop = this.fans[seat]! >= NEAR_TOP_FANS;
    if (isNearTop && !this.pushing.includes(seat)) {
      this.pushing.push(seat);
      this.notice(seat, NEAR_TOP_NOTICE);
      this.sendRemark(seat, 'push');
    }
  }

  private payExtra(to: Seat, type: number, name: string): void {
    if (!this.rules.paysExtra) return;

    this.notice(to, type);
    this.extraPaymentNames[to] = `${this.extraPaymentNames[to]} ${name}`.trim();
    this.notice(to, EXTRA);
    this.sendRemark(to, 'extra');

    const payers = this.otherSeats();
    const scores = this.board.seats.map((_, seat) => (payers.includes(seat) ? -MAX_WORTH : 0));

    scores[to] = MAX_WORTH * payers.length;
    // The payment has no name, because the notice has already told the players the reason.
    this.payments.push({ scores, code: SKIN, to, names: [], times: MAX_WORTH });
  }

  protected notice(playersite: Seat, type: number, to?: Seat): void {
    this.report(kkf.PAYER_NOTICE, { playersite, type, baopaiopt: NOBODY_PAYS }, to);
  }

  /** Announces an event on which the streamers' voices comment. Normal voices have no clips for it. */
  protected sendRemark(siteId: Seat, turn: CommentedEvent | undefined): void {
    if (turn) this.report(kkf.VOICE, { siteId, type: COMMENTED_EVENTS[turn][0] });
  }

  override worthOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}) {
    const wonHand = { hand, melds: this.meldsOf(seat), wild: this.board.wild, ...winDetails };
    const kinds = patternsOf(super.worthOf(seat, hand, winDetails).kinds, wonHand);
    const fansWorth = 2 ** (this.fans[seat]! + luckyFansOf(kinds));
    const times = this.limitWorth(fansWorth, hasTopPattern(kinds));
    return { kinds, times: this.doublingReason ? 2 * times : times };
  }

  /** A hand with a top pattern is always worth the maximum, or more if fans (scoring points) count without a limit. */
  private limitWorth(fansWorth: number, isTopHand: boolean): number {
    if (this.rules.isOpenEnded) return isTopHand ? Math.max(MAX_WORTH, fansWorth) : fansWorth;
    return isTopHand ? MAX_WORTH : Math.min(MAX_FANS_WORTH, fansWorth);
  }
}
