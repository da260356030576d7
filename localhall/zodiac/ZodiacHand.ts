import { handOf, hasDeclared } from '../../src/table/board/Board.ts';
import { sortHand } from '../../src/table/board/order.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { zodiacChanges } from '../../src/variants/zodiac/changes.ts';
import { CODE, FLIP_CODES, isFlower, isSign, isTreasure, WIN_CODES } from '../../src/variants/zodiac/codes.ts';
import { animals, dbxl } from '../../src/variants/zodiac/messages.ts';
import { completedMaps, starMultiplier } from '../../src/variants/zodiac/starMaps.ts';
import type { Payment, PaymentOrder } from '../mahjong/BloodHand.ts';
import { FlowHand } from '../mahjong/FlowHand.ts';
import type { Changes, Choice } from '../mahjong/Hand.ts';
import { kindsInReach, splitTriplets } from './advice.ts';
import { namedFactors, zodiacKinds } from './worth.ts';

const { OPT_HU, OPT_GUO, OPT_PENG } = Opt_Enum_MJ;

/** The rules in which the games of this folder differ. */
export interface ZodiacRules {
  /**
   * The highest multiplier of a win. Players who have paid a lot can win in anger, and then multiply it further with a
   * card.
   */
  maxTimes: number;
  /** Whether zodiac tiles light stars, which raise the multiplier of the player's wins. */
  hasStars: boolean;
  hasAnger: boolean;
  /**
   * Whether a player may choose one of the last tiles in the wall. The game with this rule also has message codes of
   * its own for tiles that winners turn over.
   */
  hasFate: boolean;
}

/**
 * The number of tiles left in the wall when ready hands are shown to everybody (`open`), when winners begin to draw
 * three tiles at a time (`last`), and when a player may choose their next tile (`fate`). That has to be early enough
 * for a winner not to draw all tiles anyway, because then their choice would make no difference.
 */
const TILES_LEFT = { open: 30, last: 20, fate: 6 };
const FLIP_SIZE = 3;
/**
 * Players get angry when they pay others: how much anger each payment adds, and how much it takes to win in anger. Such
 * a win is multiplied by a card.
 */
const ANGER = { perPayment: 25, enough: 50 };
const MAX_STAGE = 5;
const MAX_TREASURES = 2;
/** Appended to the tiles of a winning move if nobody has won before. */
const FIRST_WIN = 1;
/** The multiplier for winning on a self-drawn tile and without flowers, together. */
const BONUS_FACTOR = 4;

/**
 * Referee for a blood battle (a hand that goes on after a win). Special tiles raise a player's multiplier, and in some
 * games, players who have paid others a lot can multiply a win with a card. When few tiles are left, winners draw three
 * at a time.
 */
export class ZodiacHand extends FlowHand {
  zodiac!: ZodiacRules;
  isLastPhase = false;
  readonly stars = [0, 1, 2, 3].map(() => [] as number[]);
  /** Whether a star, which raises a player's multiplier, was lit since the last payment. */
  hasNewStar = false;
  readonly anger = [0, 0, 0, 0];
  /**
   * Wins that still have to be multiplied by a card, because the player has won in anger (after paying others a lot).
   */
  readonly angryWins = new Set<Payment>();
  private readonly angrySeats = new Set<Seat>();
  private readonly flippedSeats = new Set<Seat>();
  private hasChosen = false;

  protected override get changes(): Changes {
    return { ...super.changes, ...zodiacChanges };
  }

  protected override isHandFixed(seat: Seat): boolean {
    return this.hasWon(seat) || super.isHandFixed(seat);
  }

  // ---- the player's own turn

  /** When few tiles are left, winners turn over the tiles they draw. */
  private isFlipping(seat: Seat): boolean {
    return this.isLastPhase && this.hasWon(seat);
  }

  protected override drawCountOf(seat: Seat): number {
    return this.isFlipping(seat) ? FLIP_SIZE : 1;
  }

  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    if (this.isFlipping(seat)) return [];

    const values = this.valuesOf(seat);
    const treasure = values.find(isTreasure);
    if (treasure) return [{ code: CODE.TREASURE, tiles: [treasure] }];

    const flowers = [...new Set(values.filter(isFlower))];
    if (!flowers.length) return [];

    // The player can press the button, which lays the first flower aside, or touch any of the flowers.
    const buttonChoice = { code: CODE.FLOWER_BUTTON, tiles: [flowers[0]!] };

    return [buttonChoice, ...flowers.map((value) => ({ code: CODE.FLOWER, tiles: [value] }))];
  }

  protected override drawReplacements(seat: Seat): void {
    this.sendTreasures();
    this.draw(seat);
  }

  /** Treasures (tiles that raise the multiplier) are laid aside automatically, while the player watches. */
  override isMoveForced(seat: Seat): boolean {
    return this.openChoices.get(seat)?.[0]?.code === CODE.TREASURE || super.isMoveForced(seat);
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();

    const { turn } = this;
    if (this.isFlipping(turn)) {
      this.openChoices.set(turn, [this.flipChoice(turn)]);
      return;
    }

    const choices = this.openChoices.get(turn)!;
    this.openChoices.set(turn, this.addAngerChoice(turn, choices));
  }

  private flipChoice(seat: Seat): Choice {
    const { drawn, rows } = this.board.seats[seat]!;
    const isFirstFlip = !this.flippedSeats.has(seat);
    // For a player's first flip (turning over the drawn tiles), the number selects the title on the button. It depends
    // on how many times the player has won.
    if (isFirstFlip) return { code: CODE.FLIP_FIRST, tiles: [Math.min(MAX_STAGE, rows.won!.length)] };

    const tiles = drawn.map(({ value }) => value);

    return { code: tiles.length < FLIP_SIZE ? CODE.FLIP_FEW : CODE.FLIP, tiles };
  }

  protected override draw(seat: Seat, afterKong = false): void {
    this.beginLastPhaseIfDue();
    const areLastTilesLeft = this.tilesLeft > 0 && this.tilesLeft <= TILES_LEFT.fate;
    const mayChooseTile = this.zodiac.hasFate && !this.hasChosen && !afterKong;
    if (areLastTilesLeft && mayChooseTile) this.offerFate(seat);
    else super.draw(seat, afterKong);
  }

  private beginLastPhaseIfDue(): void {
    const isDue = this.tilesLeft <= TILES_LEFT.last && this.winners.length > 0;
    if (this.isLastPhase || !isDue) return;
    this.isLastPhase = true;
    const HuNums = this.board.seats.map(({ rows }) => rows.won?.length ?? 0);
    this.report(animals.ENTER_JSSK, { HuNums, jueSheng: 1 });
  }

  /** The last tiles lie face down on the table, and the player draws the one that they choose. */
  private offerFate(seat: Seat): void {
    const { tiles } = this.wall;
    this.turn = seat;
    this.hasChosen = true;
    this.isOwnTurnOpen = true;

    const choices = tiles.map((value) => ({ code: CODE.FATE, tiles: [value] }));
    this.openChoices.set(seat, choices);
  }

  protected override makeOwnMove(choice: Choice): void {
    const { code, tiles } = choice;
    if (code === CODE.FATE) {
      this.report(dbxl.FATE, { PaiVal: tiles[0] });
      this.presetDraws(this.turn, [...tiles]);
      this.draw(this.turn);
    } else if (FLIP_CODES.includes(code)) {
      this.flip(code);
    } else {
      if (code === CODE.ANGER) this.angrySeats.add(this.turn);
      super.makeOwnMove(toCommonChoice(choice));
    }
  }

  // ---- flips

  /**
   * Turns over the tiles that the player in turn has drawn. Players who have won before automatically win on them
   * again; the others are asked.
   */
  private flip(code: number): void {
    const { turn: from } = this;
    this.flippedSeats.add(from);

    const earlierWinners = this.seatsFrom(from).filter((seat) => this.isActive(seat) && this.hasWon(seat));
    const flippedTiles = this.board.seats[from]!.drawn.map(({ value: paiVal, flag: paiflg }) => {
      const winners = earlierWinners.filter((seat) => this.canWinOn(seat, paiVal));
      return { paiVal, paiflg, paiOwner: from, siteArr: winners };
    });

    for (const { paiVal, siteArr: winners } of flippedTiles) {
      for (const winner of winners) this.winOnFlip(winner, from, paiVal);
    }

    const id = (this.zodiac.hasFate ? code : CODE.FLIP) as typeof animals.OPT_JSSK_HU;
    this.applyAndReport(id, { pJsskSite: from, paiJsskArr: flippedTiles, pSite: from, paiArr: [] });
    // Treasures among the tiles that were turned over have changed the players' multipliers.
    this.sendTreasures();
    for (const { paiVal, siteArr: winners } of flippedTiles) {
      for (const winner of winners) this.lightStar(winner, paiVal);
    }

    this.offerFlippedTiles(this.board.latest!.tiles.map(({ value }) => value));
  }

  /** Asks players who haven't won yet whether they want to win on one of the tiles that were turned over. */
  private offerFlippedTiles(values: readonly number[]): void {
    const operPaiArr = values.map((paiVal) => ({ paiVal, paiflg: 0 }));
    this.lastMove = { operCode: CODE.FLIP, pSite: this.turn, operPaiArr };
    this.claims.clear();
    this.isOwnTurnOpen = false;

    for (const seat of this.otherSeats()) {
      const winningValue = this.hasWon(seat) ? undefined : this.bestWinAmong(seat, values);
      if (winningValue) this.openChoices.set(seat, [this.flipWinChoice(winningValue), { code: OPT_GUO, tiles: [] }]);
    }

    if (!this.openChoices.size) this.continueUnclaimed();
  }

  /** The tile with which the player's hand is worth most; undefined if none of the tiles wins. */
  private bestWinAmong(seat: Seat, values: readonly number[]): number | undefined {
    const heldValues = this.board.seats[seat]!.hand.map((tile) => tile.value);
    const timesWith = (value: number) => this.worthOf(seat, [...heldValues, value]).times;
    const winningValues = values.filter((value) => this.canWinOn(seat, value));
    return winningValues.toSorted((value, other) => timesWith(other) - timesWith(value))[0];
  }

  private flipWinChoice(value: number): Choice {
    return { code: this.zodiac.hasFate ? CODE.WIN_ON_FLIP : OPT_HU, tiles: [value] };
  }

  /** Whether a seat can win on a tile that was turned over. Only the player who has turned over a wild tile can use it. */
  private canWinOn(seat: Seat, value: number): boolean {
    const isWildTileOfOther = seat !== this.turn && this.board.wild.includes(value);
    const hand = this.board.seats[seat]!.hand.map((tile) => tile.value);
    return !isWildTileOfOther && this.canWin(seat, [...hand, value]);
  }

  private winOnFlip(seat: Seat, from: Seat, value: number): void {
    const selfDrawn = seat === from;
    const heldValues = this.board.seats[seat]!.hand.map((tile) => tile.value);
    const { kinds, times } = this.worthOf(seat, [...heldValues, value], { selfDrawn });
    const names = kinds.map(({ name }) => name);

    const payers = selfDrawn ? this.otherSeats() : [from];
    this.pay({ to: seat, from: payers, times, code: CODE.FLIP, names, tile: value });
    this.winners.push(seat);
  }

  // ---- wins, and what they are worth

  /** There is only one of each wild tile. */
  override copiesOf(value: number): number {
    return this.board.wild.includes(value) ? 1 : super.copiesOf(value);
  }

  /** A ready hand also wins with every wild tile, although no sets are made of these tiles. */
  override waitsOf(seat: Seat, hand: readonly number[]): number[] {
    const waits = super.waitsOf(seat, hand);
    return waits.length ? [...waits, ...this.board.wild] : waits;
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return !values.some((value) => isFlower(value) || isTreasure(value)) && super.canWin(seat, values);
  }

  override worthOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}) {
    const { maxTimes, hasFate, hasStars } = this.zodiac;
    const hasFlowers = !!this.board.seats[seat]!.rows.flowers?.length;

    const { first, lastTile } = this.circumstancesOf(seat, winDetails.selfDrawn ? null : this.turn);
    const wonHand = { hand, melds: this.meldsOf(seat), wild: this.board.wild, first, lastTile, ...winDetails };

    const factors = {
      宝牌: this.treasureMultiplier(seat),
      星宿: hasStars ? starMultiplier(this.stars[seat]!.length) : 1,
    };

    // Several suits are only used in the game where players may choose one of the last tiles, so `hasFate` also stands
    // for them.
    const kinds = [...zodiacKinds(wonHand, hasFate, hasFlowers), ...namedFactors(factors)];
    const times = kinds.reduce((product, kind) => product * kind.times, 1);

    return { kinds, times: Math.min(maxTimes, times) };
  }

  treasureMultiplier(seat: Seat): number {
    return 2 ** Math.min(MAX_TREASURES, this.board.seats[seat]!.rows.bao?.length ?? 0);
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    return this.addAngerChoice(seat, super.claimsOf(seat, value, isKong));
  }

  override isWinningMove(code: number): boolean {
    return WIN_CODES.includes(code);
  }

  protected override handleClaim(seat: Seat, choice: Choice): void {
    if (choice.code === CODE.ANGER) this.angrySeats.add(seat);
    super.handleClaim(seat, toCommonChoice(choice));
  }

  protected override win(winner: Seat, from: Seat | null, value: number, robbedKong = false): void {
    super.win(winner, from, value, robbedKong);
    // A new star only raises the following wins, because the player was told before what this one is worth.
    this.lightStar(winner, value);

    const isWonInAnger = this.angrySeats.has(winner);
    if (isWonInAnger) {
      this.angrySeats.delete(winner);
      this.anger[winner] = 0;
      const payment = this.payments.at(-1)!;
      this.angryWins.add(payment);
    }
  }

  protected override pay(order: PaymentOrder): Payment {
    const payment = super.pay(order);
    for (const [seat, score] of payment.scores.entries()) {
      if (score < 0) this.anger[seat]! += ANGER.perPayment;
    }
    return payment;
  }

  // ---- anger

  /**
   * Offers a player who has paid others a lot to win in anger, which multiplies the win. Also marks the first win of
   * the hand.
   */
  private addAngerChoice(seat: Seat, commonChoices: Choice[]): Choice[] {
    const choices = this.winners.length ? commonChoices : commonChoices.map(markFirstWin);
    const isAngry = this.zodiac.hasAnger && this.anger[seat]! >= ANGER.enough;
    const win = choices.find(({ code }) => code === OPT_HU);
    if (!isAngry || !win) return choices;
    const otherChoices = choices.filter((choice) => choice !== win);
    return [win, { ...win, code: CODE.ANGER }, ...otherChoices];
  }

  override findBestMove(seat: Seat): Choice | undefined {
    return this.openChoices.get(seat)?.find(({ code }) => code === CODE.ANGER || code === CODE.WIN_ON_FLIP);
  }

  /** Returns the kinds of hands to aim for, and the range of their multiplier. Null after a win. */
  recommendedHand(seat: Seat) {
    if (this.hasWon(seat)) return null;

    const { maxTimes, hasFate } = this.zodiac;
    const { wild, seats } = this.board;
    // In the order in which the player sees them.
    const heldTiles = sortHand(handOf(seats[seat]!), wild).reverse();
    const heldValues = heldTiles.map(({ value }) => value);
    const plainValues = heldValues.filter((value) => !wild.includes(value));
    const kinds = kindsInReach(plainValues, this.meldsOf(seat), hasFate);
    const seatFactor = this.treasureMultiplier(seat) * starMultiplier(this.stars[seat]!.length);
    const leastTimes = Math.min(maxTimes, kinds[0]!.times * seatFactor);
    const mostTimes = Math.min(maxTimes, leastTimes * BONUS_FACTOR);

    return { names: kinds.map(({ name }) => name), leastTimes, mostTimes, ...splitTriplets(heldValues) };
  }

  // ---- open hands

  protected override offerClaims(value: number, isKong: boolean): void {
    if (!isKong && this.mustOpenHand(this.turn)) this.openHand(this.turn);
    super.offerClaims(value, isKong);
  }

  private mustOpenHand(seat: Seat): boolean {
    if (this.tilesLeft > TILES_LEFT.open || this.hasWon(seat) || hasDeclared(this.board.seats[seat]!)) return false;
    const isReady = this.waitsOf(seat, this.valuesOf(seat)).length > 0;
    return isReady;
  }

  private openHand(site: Seat): void {
    const paiArr = handOf(this.board.seats[site]!).map(({ value, flag }) => ({ val: value, flag }));
    const message = { site, paiArr, rightPai: 0 };
    this.changes[animals.REVEALED_HAND]!(this.board, message);
    this.report(animals.REVEALED_HAND, message);
  }

  // ---- treasures and stars

  sendTreasures(to?: Seat): void {
    const playerDatas = this.board.seats.map((_, seat) => {
      const Multi = this.treasureMultiplier(seat);
      return { MultiFlag: Number(Multi > 1), Multi };
    });
    this.report(animals.TREASURE_MULTIPLIERS, { playerDatas }, to);
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    super.applyAndReport(id, message);
    const isMeld = id >= OPT_PENG && id < OPT_HU;
    if (isMeld) this.lightStar(message.pSite, message.paiArr[0].paiVal);
  }

  private lightStar(site: Seat, value: number): void {
    const stars = this.stars[site]!;
    if (!this.zodiac.hasStars || !isSign(value) || stars.includes(value)) return;

    const previousMaps = completedMaps(stars);
    stars.push(value);
    this.hasNewStar = true;

    const maps = completedMaps(stars);
    // Sent first, because the chart that opens next shows these values.
    this.sendStars();
    this.report(animals.STARS, {
      site,
      type: 1,
      xzpArr: stars.map((XingVal) => ({ XingVal })),
      changeTuArr: maps.filter((map) => !previousMaps.includes(map)).map((tuid) => ({ tuid })),
      all_xingtu: maps.map((tuid) => ({ tuid })),
    });
  }

  sendStars(): void {
    const xzArr = this.stars.map(({ length }, site) => ({ site, beishu: length ? starMultiplier(length) : 0 }));
    this.report(animals.STAR_MULTIPLIERS, { xzArr });
  }
}

const markFirstWin = (choice: Choice): Choice =>
  choice.code === OPT_HU ? { ...choice, tiles: [...choice.tiles, FIRST_WIN] } : choice;

/** Codes that only the clients of these zodiac games know, and the common codes for the same moves. */
const COMMON_CODES: Record<number, number | undefined> = {
  [CODE.ANGER]: OPT_HU,
  [CODE.WIN_ON_FLIP]: OPT_HU,
  [CODE.FLOWER_BUTTON]: CODE.FLOWER,
};

const toCommonChoice = ({ code, tiles }: Choice): Choice => ({ code: COMMON_CODES[code] ?? code, tiles });
