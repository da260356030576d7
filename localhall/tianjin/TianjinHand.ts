import { sum } from '../../src/core/tools/sum.ts';
import type { OptionName, RoomOptions } from '../../src/services/rooms/roomOptions.ts';
import { hasDeclared, TURNED_UP_FLAG, WILD_FLAG } from '../../src/table/board/Board.ts';
import { addMeld, changes, declareWithDiscard } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common, moveMessage } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import { readyDiscards, withoutTile } from '../../src/table/rules/hand.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { tjfk } from '../../src/variants/tianjin/messages.ts';
import { type Choice, Hand, type HandRules } from '../mahjong/Hand.ts';
import { winNames } from './winNames.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU } = Opt_Enum_MJ;
const { GUO_HU, DU_BAO, SHANG_DA_TAI, FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB } = Opt_Enum_MJ;

const WINDS = [1, 2, 3, 4];
const DRAGONS = [5, 6, 7];
const isHonour = (value: number) => value <= 7;

/** How many stakes each other player pays for a kong, without the additional one for a kong of winds or dragons. */
const KONG_STAKES: Record<number, number | undefined> = {
  [OPT_MGANG]: 1,
  [OPT_BGANG]: 1,
  [OPT_AGANG]: 2,
  [FENGTOU_GANG_DNXB]: 2,
};

/** How many times a pattern doubles the win. Patterns that aren't listed double it once. */
const PATTERN_DOUBLINGS: Record<string, number | undefined> = { 龙: 2, 平胡: 0, 提溜: 0 };
/** The options with which friends can switch patterns off. These then double the win one time less than usual. */
const PATTERN_OPTIONS: Record<string, OptionName<4024> | undefined> = {
  素胡: 'noWildTile',
  混吊: 'wildPair',
  捉五: 'middleFive',
  杠开: 'kongDraw',
  龙: 'dragon',
  本混: 'wildDragon',
};
const MAX_LEVEL = 6;
/**
 * Bots pass up a win if their hand waits for at least this many different tiles, and at least this many tiles are left.
 */
const [MIN_WAITS_TO_PASS, MIN_LEFT_TO_PASS] = [8, 40];

export interface TianjinRules extends HandRules {
  /** Whether a turned-up wind makes all winds wild, and a turned-up dragon all dragons. */
  wildKinds?: boolean;
  /** Whether players can pass up a win, and then win twice as much later. */
  canPassWin?: boolean;
  /** Whether players can declare a ready hand, and lay down all dragons or all winds as a set. */
  declares?: boolean;
}

/**
 * Referee for rules in which only self-drawn tiles win, and the patterns of a hand depend on how its last tile
 * completed it.
 */
export class TianjinHand extends Hand {
  declare protected readonly rules: TianjinRules;
  /** The options that friends have chosen for their room. */
  options: RoomOptions<4024> = {};
  /**
   * By seat, how many times the player has doubled their payments with the banker. The banker's own number applies to
   * the payments with all players.
   */
  raises: number[] = [];
  /** By seat, the stakes that the player adds to each payment for a win. They aren't doubled. */
  stakes: number[] = [];
  /** The multiplier that each seat has gained by passing up wins. */
  readonly doubled = this.board.seats.map(() => 1);

  protected override get changes() {
    return {
      ...changes,
      [FENGTOU_GANG_ZFB]: addMeld(FENGTOU_GANG_ZFB),
      [FENGTOU_GANG_DNXB]: addMeld(FENGTOU_GANG_DNXB),
      [DU_BAO]: declareWithDiscard(),
      [SHANG_DA_TAI]: declareWithDiscard({ level: ({ paiArr }) => paiArr[1]!.paiVal }),
    };
  }

  override get winRules() {
    return { ...super.winRules, sevenPairs: false };
  }

  protected override wildTilesFor(turnedUp: number): number[] {
    const honours = [WINDS, DRAGONS].find((values) => values.includes(turnedUp));
    if (this.rules.wildKinds && honours) return [turnedUp, ...honours.filter((value) => value !== turnedUp)];
    return [turnedUp, nextOfKind(turnedUp)];
  }

  protected override flagOf(value: number): number {
    const [turnedUp] = this.board.wild;
    if (value === turnedUp) return TURNED_UP_FLAG;
    return this.board.wild.includes(value) ? WILD_FLAG : 0;
  }

  /** Whether a player can't win any more, because they have discarded a wild tile. Nobody can claim such a tile. */
  private isBarred(seat: Seat): boolean {
    const { wild, seats } = this.board;
    return seats[seat]!.discards.some(({ value }) => wild.includes(value));
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return !this.isBarred(seat) && super.canWin(seat, values);
  }

  /** A player who can't win any more waits for no tile. */
  override waitsOf(seat: Seat, hand: readonly number[]): number[] {
    return this.isBarred(seat) ? [] : super.waitsOf(seat, hand);
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    const { turn, rules } = this;
    const choices = this.openChoices.get(turn)!;
    const win = choices.find(({ code }) => code === OPT_HU);
    if (win && rules.canPassWin) choices.push({ code: GUO_HU, tiles: win.tiles });
    if (rules.declares && !hasDeclared(this.board.seats[turn]!)) choices.push(...this.declarations());
  }

  private declarations(): Choice[] {
    const plainValues = this.valuesOf(this.turn).filter((value) => !this.board.wild.includes(value));
    const holdsAll = (tiles: readonly number[]) => tiles.every((value) => plainValues.includes(value));
    const choices: Choice[] = [];

    if (holdsAll(DRAGONS)) choices.push({ code: FENGTOU_GANG_ZFB, tiles: DRAGONS });
    // After laying down winds, the player draws.
    if (holdsAll(WINDS) && this.tilesLeft) choices.push({ code: FENGTOU_GANG_DNXB, tiles: WINDS });
    // Players who can't win any more aren't offered a declaration, because it would only restrict them.
    if (!this.isBarred(this.turn)) choices.push(...this.readyDeclarations());

    return choices;
  }

  /**
   * Returns the two ways to declare a ready hand. 独暴 is possible with every discard that leaves a ready hand. 上台
   * requires wild tiles, and their number is the level of the declaration: how many times it doubles the win.
   */
  private readyDeclarations(): Choice[] {
    const { wild } = this.board;
    const values = this.valuesOf(this.turn);
    // Players who discard a wild tile can't win any more.
    const waitsByDiscard = [...readyDiscards(values, this.winRules)].filter(([discard]) => !wild.includes(discard));
    // The best discard comes first: the one after which the hand waits for the most different tiles.
    const discards = waitsByDiscard.sort(([, a], [, b]) => b.length - a.length).map(([discard]) => discard);
    const [bestDiscard] = discards;
    if (!bestDiscard) return [];

    const choices: Choice[] = discards.map((value) => ({ code: DU_BAO, tiles: [value] }));
    const wildCount = values.filter((value) => wild.includes(value)).length;
    const level = Math.min(MAX_LEVEL, wildCount);
    if (level > 0) choices.push({ code: SHANG_DA_TAI, tiles: [bestDiscard, level] });

    return choices;
  }

  /**
   * Recommends laying down dragons or winds, then declaring a ready hand, unless the player can win. A win should only be
   * passed up if the hand will probably win again.
   */
  override findBestMove(seat: Seat): Choice | undefined {
    const choices = this.openChoices.get(seat)!;
    const find = (wantedCode: number) => choices.find(({ code }) => code === wantedCode);
    const win = find(OPT_HU);
    if (win) return this.isWorthPassingUp(seat, win) ? find(GUO_HU) : undefined;
    return find(FENGTOU_GANG_ZFB) ?? find(FENGTOU_GANG_DNXB) ?? find(SHANG_DA_TAI) ?? find(DU_BAO);
  }

  /** Bots pass up only one win in each hand, because another player may win in the meantime. */
  private isWorthPassingUp(seat: Seat, { tiles: [drawnValue] }: Choice): boolean {
    const hasPassedUpWin = this.doubled[seat]! > 1;
    if (hasPassedUpWin || this.tilesLeft < MIN_LEFT_TO_PASS) return false;

    const waitingHand = withoutTile(this.valuesOf(seat), drawnValue!);
    return this.waitsOf(seat, waitingHand).length >= MIN_WAITS_TO_PASS;
  }

  /** Players who are away never pass up a win. */
  override requiredChoice(seat: Seat): Choice | undefined {
    return this.openChoices.get(seat)!.find(({ code }) => code === OPT_HU);
  }

  override canSelectTiles(seat: Seat): boolean {
    return !!this.openChoices.get(seat)?.some(({ code }) => code === DU_BAO);
  }

  protected override makeOwnMove(choice: Choice): void {
    const { code, tiles } = choice;
    const pSite = this.turn;
    const message = { pSite, paiArr: tiles.map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: pSite })) };
    switch (code) {
      case GUO_HU:
        this.passUpWin(message);
        break;
      case FENGTOU_GANG_ZFB:
        this.layDownDragons(message);
        break;
      case FENGTOU_GANG_DNXB:
        this.applyAndReport(moveMessage(code), message);
        this.draw(pSite, true);
        break;
      case DU_BAO:
      case SHANG_DA_TAI:
        this.applyAndReport(moveMessage(code), message);
        this.discarders.push(this.turn);
        this.offerClaims(tiles[0]!, false);
        break;
      default:
        super.makeOwnMove(choice);
    }
  }

  /**
   * Lays down one dragon of each kind. The board then sets another tile apart, but the patterns of a win still depend on
   * the tile that the player has drawn. Players who have claimed a discard in this turn haven't drawn, so they can't win.
   */
  private layDownDragons(message: { pSite: Seat }): void {
    const seat = message.pSite;
    const hasJustClaimed = this.lastMove.operCode === OPT_PENG;
    const drawnValue = this.board.seats[seat]!.drawn[0]!.value;
    this.applyAndReport(moveMessage(FENGTOU_GANG_ZFB), message);
    this.offerOwnMoves();

    const choices = this.openChoices.get(seat)!;
    if (hasJustClaimed) {
      const otherChoices = choices.filter(({ code }) => code !== OPT_HU);
      this.openChoices.set(seat, otherChoices);
      return;
    }

    const win = choices.find(({ code }) => code === OPT_HU);
    const isStillHeld = this.valuesOf(seat).includes(drawnValue);
    if (win && isStillHeld) win.tiles = [drawnValue];
  }

  /** Passes up a win. After that, the player can only discard. */
  private passUpWin(message: { pSite: Seat }): void {
    const seat = message.pSite;
    this.doubled[seat]! *= 2;
    this.report(tjfk.GUO_HU, message);
    this.offerOwnMoves();
    const discards = this.openChoices.get(seat)!.filter(({ code }) => code === OPT_CHU_PAI);
    this.openChoices.set(seat, discards);
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    super.applyAndReport(id, message);

    const isHonourKong = !!KONG_STAKES[id] && isHonour(message.paiArr[0].paiVal);
    if (isHonourKong) this.report(common.CHAN, { pSite: message.pSite });
  }

  /**
   * The number of a seat's kongs, and how many stakes each other player pays for them. The additional stakes for kongs
   * of winds or dragons (`honours`) are counted separately.
   */
  kongsOf(seat: Seat): { count: number; stakes: number; honours: number } {
    const kongs = this.board.seats[seat]!.melds.filter(({ code }) => KONG_STAKES[code]);
    return {
      count: kongs.length,
      stakes: sum(kongs.map(({ code }) => KONG_STAKES[code]!)),
      honours: kongs.filter(({ tiles }) => isHonour(tiles[0]!.value)).length,
    };
  }

  /** The multiplier that a win would have at this moment. */
  currentWorth(seat: Seat): number {
    return this.worthOf(seat, this.valuesOf(seat), { afterKong: this.drawnAfterKong }).times;
  }

  override worthOf(seat: Seat, hand: readonly number[], { afterKong }: Partial<WonHand> = {}) {
    const kinds = winNames(hand, this.winRules, afterKong).map((name) => {
      const usualDoublings = PATTERN_DOUBLINGS[name] ?? 1;
      const option = PATTERN_OPTIONS[name];
      const isSwitchedOff = !!option && this.options[option] === 0;
      const doublings = isSwitchedOff ? usualDoublings - 1 : usualDoublings;
      return { name, times: 2 ** Math.max(0, doublings) };
    });

    const kindsProduct = kinds.reduce((product, kind) => product * kind.times, 1);
    return { kinds, times: kindsProduct * this.declaredTimes(seat) * this.doubled[seat]! };
  }

  /**
   * The multiplier for a declared ready hand. Each level (上台) doubles the win once, and a declaration without a level
   * (独暴) doubles it once, too.
   */
  declaredTimes(seat: Seat): number {
    const { declared: level } = this.board.seats[seat]!;
    if (level === null) return 1;

    const isRaised = this.options[level ? 'declaredLevel' : 'declaredAlone'] === 1;
    return 2 ** (Math.max(1, level) + Number(isRaised));
  }
}
