import { COVERED_FLAG, numberOf } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { moveMessage } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { isWin, winningTiles, withoutTile, withoutTiles } from '../../src/table/rules/hand.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { ownChanges } from '../../src/variants/hunancs/changes.ts';
import { firstWins } from '../../src/variants/hunancs/firstWins.ts';
import { messages } from '../../src/variants/hunancs/messages.ts';
import { type Changes, type Choice, Hand, type Outcome } from '../mahjong/Hand.ts';
import { type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { winsMessage } from '../mahjong/resultMessages.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { randomBelow } from '../random.ts';
import { type Bird, seatHitBy } from './birds.ts';
import { greatNames } from './greatHands.ts';

const { OPT_CHU_PAI, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO } = Opt_Enum_MJ;

/**
 * After a kong, players can turn up two tiles for everybody instead of drawing one, if the rest of their hand is ready.
 * These are the codes for that, by kind of kong.
 */
const OPENING_CODES: Record<number, number | undefined> = {
  [OPT_MGANG]: messages.OPENING_KONG,
  [OPT_BGANG]: messages.OPENING_ADDED_KONG,
  [OPT_AGANG]: messages.OPENING_CONCEALED_KONG,
};

const GREAT_HAND_TIMES = 6;
const BIRD_COUNT = 2;
const PASS: Choice = { code: OPT_GUO, tiles: [] };

/**
 * The referee for rules in which players can turn up two tiles after a kong, hands can win before the first discard,
 * and the last tile is offered to each player in turn.
 */
export class ChangshaHand extends Hand {
  raises: number[] = [];
  undecidedSeats: readonly Seat[] = [];
  /** The names of the wins shown before the first discard, by seat. */
  readonly firstWinNames = new Map<Seat, string>();
  /** Whether tiles were turned up that the players haven't seen yet. */
  isOpening = false;
  /** The birds (bonus tiles) that were drawn for a win. */
  birds: readonly Bird[] = [];
  /** Tiles that were turned up after a kong, as long as they can still be claimed. */
  private opened: number[] = [];
  /** Seats that were already told that a plain hand can only win on a discard if it waits for a single tile. */
  private readonly warnedSeats = new Set<Seat>();
  private question: OutgoingMessage | null = null;

  protected override get changes(): Changes {
    return { ...changes, ...ownChanges };
  }

  /** The turned-up tile itself is wild, not the next one of its kind. */
  protected override wildTilesFor(turned: number): number[] {
    return [turned];
  }

  /** The values of two dice. */
  throwDice(): [number, number] {
    return [1 + randomBelow(6), 1 + randomBelow(6)];
  }

  private readonly toSentTile = (paiVal: number) => ({ paiVal, paiflg: this.flagOf(paiVal) });

  // ---- questions that only this game asks

  /** The question of this game that the seat has to answer, or null. */
  questionOf(seat: Seat): OutgoingMessage | null {
    return this.question && this.openChoices.has(seat) ? this.question : null;
  }

  /** The open question without its tiles. It tells the other players whom they are waiting for. */
  get publicQuestion(): OutgoingMessage | null {
    if (!this.question) return null;
    const [id, fields] = this.question;
    const { liangpaiArr, anpaiArr, ...publicFields } = fields as Record<string, unknown>;
    return outgoing(id, publicFields);
  }

  /** Asks one seat. The other players receive the question, too, but without the tiles. */
  private askSeat(
    seat: Seat,
    question: OutgoingMessage,
    onAnswer: (isAccepted: boolean) => void,
    botsAccept = true,
  ): void {
    this.question = question;
    const [id, publicFields] = this.publicQuestion!;
    const [, ...others] = this.seatsFrom(seat);
    for (const other of others) this.report(id, publicFields, other);

    const closeQuestion = (isAccepted: boolean) => {
      this.question = null;
      onAnswer(isAccepted);
    };
    this.askAlone(seat, id, closeQuestion, botsAccept);
  }

  // ---- before the first discard

  /**
   * The names of the wins that a seat can show before the first discard, the tiles that prove them, and the seat's
   * other tiles.
   */
  private firstWinOf(seat: Seat) {
    const values = this.valuesOf(seat);
    const { names, shown } = firstWins(values);
    return { names, shown, otherTiles: withoutTiles(values, shown) };
  }

  /** The seats that can win before the first discard, starting with the banker. */
  firstWinners(): Seat[] {
    return this.seatsFrom(this.banker).filter((seat) => this.firstWinOf(seat).names.length > 0);
  }

  askForFirstWin(seat: Seat, onAnswer: (isAccepted: boolean) => void): void {
    const { shown, otherTiles } = this.firstWinOf(seat);
    const tiles = { liangpaiArr: shown.map(this.toSentTile), anpaiArr: otherTiles.map(this.toSentTile) };
    this.askSeat(seat, outgoing(messages.EARLY_WIN_OFFER, { pSite: seat, site: seat, ...tiles }), onAnswer);
  }

  /**
   * Shows a win before the first discard. `hitCounts` contains how many dice hit each seat. Returns the message that the
   * other players receive.
   */
  showFirstWin(site: Seat, [touz0, touz1]: readonly number[], hitCounts: readonly number[]) {
    const { names, shown, otherTiles } = this.firstWinOf(site);
    this.firstWinNames.set(site, names.join('、'));

    const extradata = hitCounts.map((_, seat) => (seat === site ? names.join(' ') : '')).join();
    const message = { site, touz0, touz1, liangpaiArr: shown.map(this.toSentTile), PlayerNum: hitCounts, extradata };
    ownChanges[messages.EARLY_WIN]!(this.board, message);

    // Only the winner receives the tiles that aren't shown.
    for (const seat of this.seatsFrom(site)) {
      const hiddenTiles = seat === site ? otherTiles.map(this.toSentTile) : [];
      this.report(messages.EARLY_WIN, { ...message, anpaiArr: hiddenTiles }, seat);
    }

    return message;
  }

  hideFirstWin(pSite: Seat): void {
    ownChanges[messages.EARLY_WIN_HIDDEN]!(this.board, { pSite });
    this.report(messages.EARLY_WIN_HIDDEN, { pSite });
  }

  // ---- winning hands

  /** In games without wild tiles, a plain hand needs a pair of 2, 5 or 8. */
  override get winRules() {
    return { ...super.winRules, pillars: !this.board.wild.length };
  }

  /** The names of the valuable patterns that a hand has. Plain hands have none. */
  private greatNamesOf(seat: Seat, hand: readonly number[], isClaimed = false): string[] {
    return greatNames({ hand, melds: this.meldsOf(seat), wild: this.board.wild }, isClaimed);
  }

  /** `isClaimed` is true if another player has put out the last tile. */
  private isWinningHand(seat: Seat, values: number[], isClaimed: boolean): boolean {
    const isComplete = values.length % 3 === 2;
    return isComplete && (isWin(values, this.winRules) || this.greatNamesOf(seat, values, isClaimed).length > 0);
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    return this.isWinningHand(seat, values, seat !== this.turn);
  }

  /** Great hands can have any pair, so every tile has to be tried. */
  override waitsOf(seat: Seat, values: readonly number[]): number[] {
    return SUITED_VALUES.filter((value) => this.isWinningHand(seat, [...values, value], true));
  }

  override worthOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}) {
    // Without details, this is the value of a possible win, so the last tile counts as claimed, as in `waitsOf`.
    const names = this.greatNamesOf(seat, hand, !winDetails.selfDrawn);
    if (winDetails.afterKong) names.push('杠上开花');
    if (winDetails.lastTile) names.push('海底捞月');

    if (!names.length) return { kinds: [{ name: '小胡', times: 1 }], times: 1 };

    const kinds = names.map((name) => ({ name, times: GREAT_HAND_TIMES }));
    return { kinds, times: names.length * GREAT_HAND_TIMES };
  }

  /**
   * Turns up tiles after a kong with another player's discard, as bots also do in their own turn. Discards the drawn tile
   * if the other tiles are a valuable ready hand. Otherwise, bots could break up that hand, because they don't know all
   * patterns of this game, such as 将将胡.
   */
  override findBestMove(seat: Seat): Choice | undefined {
    const choices = this.openChoices.get(seat)!;
    const canWin = choices.some(({ code }) => this.isWinningMove(code));
    if (canWin) return undefined;

    const openingKong = choices.find(({ code }) => code === messages.OPENING_KONG);
    if (openingKong) return openingKong;

    const drawn = this.board.seats[seat]!.drawn[0]?.value;
    const discard = choices.find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === drawn);
    if (!discard) return undefined;

    const otherTiles = withoutTiles(this.valuesOf(seat), discard.tiles);
    const isPlainHandReady = winningTiles(otherTiles, this.winRules).length > 0;
    const isValuableHandReady = !isPlainHandReady && this.waitsOf(seat, otherTiles).length > 0;
    return isValuableHandReady ? discard : undefined;
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    const commonClaims = super.claimsOf(seat, value, isKong);
    const openingKongs = commonClaims
      .filter(({ code }) => code === OPT_MGANG && this.canOpenTiles(seat, value))
      .map(({ tiles }) => ({ code: messages.OPENING_KONG, tiles }));
    return [...commonClaims, ...openingKongs];
  }

  /** A plain hand can only win on a discard if it waits for a single tile. Each player is told so once. */
  protected override refuseForbiddenWin(seat: Seat, claims: Choice[]): Choice[] {
    const win = claims.find(({ code }) => code === OPT_HU);
    if (!win || this.mayWinOnDiscard(seat, win.tiles[0]!)) return claims;
    if (!this.warnedSeats.has(seat)) this.report(messages.NO_WIN_REASON, { type: 1 }, seat);
    this.warnedSeats.add(seat);
    return claims.filter((claim) => claim !== win);
  }

  private mayWinOnDiscard(seat: Seat, value: number): boolean {
    const hand = this.valuesOf(seat);
    // The last tile of the wall makes every hand valuable.
    const { times } = this.worthOf(seat, [...hand, value], this.circumstancesOf(seat, this.turn));
    const isGreat = times >= GREAT_HAND_TIMES;
    // Wild tiles complete every ready hand, so they don't count.
    const plainWaits = this.waitsOf(seat, hand).filter((wait) => !this.board.wild.includes(wait));
    return isGreat || plainWaits.length === 1;
  }

  // ---- kongs after which two tiles are turned up

  /** Whether the player can turn up two tiles after a kong: enough are left, and the rest of the hand is ready. */
  private canOpenTiles(seat: Seat, kongValue: number): boolean {
    const hasEnoughTiles = this.tilesLeft - this.rules.undrawnTiles >= 2;
    const rest = this.valuesOf(seat).filter((value) => value !== kongValue);
    return hasEnoughTiles && this.waitsOf(seat, rest).length > 0;
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();

    const choices = this.openChoices.get(this.turn)!;
    const openingKongs: Choice[] = [];
    for (const { code, tiles } of choices) {
      const openingCode = OPENING_CODES[code];
      if (openingCode && this.canOpenTiles(this.turn, tiles[0]!)) openingKongs.push({ code: openingCode, tiles });
    }
    choices.unshift(...openingKongs);
  }

  protected override makeOwnMove(choice: Choice): void {
    const { code, tiles } = choice;
    if (!Object.values(OPENING_CODES).includes(code)) {
      super.makeOwnMove(choice);
      return;
    }

    const paiflg = code === messages.OPENING_CONCEALED_KONG ? COVERED_FLAG : 0;
    this.applyAndReport(moveMessage(code), {
      pSite: this.turn,
      paiArr: tiles.map((paiVal) => ({ paiVal, paiflg, paiOwner: this.turn })),
    });

    // The other players may first win on a tile that was added to a meld. Then `continueUnclaimed` turns up the tiles.
    if (code === messages.OPENING_ADDED_KONG) this.offerClaims(tiles[0]!, true);
    else this.openTiles(this.turn);
  }

  protected override rankOf(seat: Seat, code: number): number {
    return super.rankOf(seat, code === messages.OPENING_KONG ? OPT_MGANG : code);
  }

  protected override applyClaim(seat: Seat, choice: Choice): void {
    if (choice.code !== OPT_HU) this.closeOpened();

    if (choice.code !== messages.OPENING_KONG) {
      super.applyClaim(seat, choice);
      return;
    }

    // The first of the four equal tiles stands for the other player's discard.
    const from = this.turn;
    const paiArr = choice.tiles.map((paiVal, index) => ({ paiVal, paiflg: 0, paiOwner: index === 0 ? from : seat }));

    this.applyAndReport(messages.OPENING_KONG, { pSite: seat, paiArr });
    this.turn = seat;
    this.openTiles(seat);
  }

  /**
   * Turns up two tiles after a kong. The player who made the kong can win with either, and the other players can claim
   * them like discards.
   */
  private openTiles(seat: Seat): void {
    const tiles = [this.takeFromWall(seat), this.takeFromWall(seat)];
    this.opened = tiles.map(({ paiVal }) => paiVal);
    this.sendOpened(seat, tiles, false);

    this.claims.clear();
    this.isOwnTurnOpen = false;
    this.offerWinsOnOpened(seat);
    for (const other of this.otherSeats()) this.offerClaimsOfOpened(other);
    if (!this.openChoices.size) this.continueUnclaimed();
  }

  /**
   * The turned-up tiles, starting with the one on which a win of this seat would be worth most. The button for a win
   * chooses the first win that is offered.
   */
  private openedByWorth(seat: Seat): number[] {
    const selfDrawn = seat === this.turn;
    const worthWith = (value: number) => this.worthOf(seat, [...this.valuesOf(seat), value], { selfDrawn }).times;
    return this.opened.toSorted((a, b) => worthWith(b) - worthWith(a));
  }

  private offerWinsOnOpened(seat: Seat): void {
    const winningValues = this.openedByWorth(seat).filter((value) =>
      this.canWin(seat, [...this.valuesOf(seat), value]),
    );
    const wins = winningValues.map((value) => ({ code: OPT_HU, tiles: [value] }));
    if (wins.length) this.openChoices.set(seat, [...wins, PASS]);
  }

  private offerClaimsOfOpened(seat: Seat): void {
    const claims = this.openedByWorth(seat).flatMap((value) =>
      this.refuseForbiddenWin(seat, this.claimsOf(seat, value, false)),
    );
    if (claims.length) this.openChoices.set(seat, [...claims, PASS]);
  }

  private sendOpened(site: Seat, tiles: readonly { paiVal: number }[], isLastTile: boolean): void {
    const values = tiles.map(({ paiVal }) => paiVal);
    const winFlags = values.map((value) => Number(this.canWin(site, [...this.valuesOf(site), value])));
    // The message contains the tiles, followed by the two dice.
    const paiArr = [...values, ...this.throwDice()].map(this.toSentTile);
    this.isOpening = true;

    // The desk needs `pSite` to hide covered tiles from the other players. Clients don't receive it.
    const message = {
      pSite: site,
      site,
      number: paiArr.length,
      paiArr,
      ishaidi: Number(isLastTile),
      Val: winFlags,
    };
    this.applyAndReport(messages.OPENED_TILES, message);
    // A player who reconnects can still claim these tiles.
    this.lastMove = { operCode: messages.OPENED_TILES, pSite: site, operPaiArr: paiArr };
  }

  /** Ends the time for claims. Tiles that nobody has claimed stay among the discards. */
  private closeOpened(): void {
    if (this.opened.length) this.sendDiscards(this.turn);
    this.opened = [];
  }

  private sendDiscards(pSite: Seat, extraValues: readonly number[] = []): void {
    const values = [...this.board.seats[pSite]!.discards.map(({ value }) => value), ...extraValues];
    this.applyAndReport(messages.OPENED_TILES_REFUSED, {
      pSite,
      paiArr: values.map((value) => ({ ...this.toSentTile(value), paiOwner: pSite })),
    });
  }

  protected override continueUnclaimed(): void {
    this.closeOpened();
    if (this.lastMove.operCode === messages.OPENING_ADDED_KONG) this.openTiles(this.turn);
    else super.continueUnclaimed();
  }

  // ---- the last tile

  protected override draw(seat: Seat, afterKong = false): void {
    const isLastTile = this.tilesLeft === this.rules.undrawnTiles + 1;
    if (isLastTile && !afterKong) this.offerLastTile(this.seatsFrom(seat));
    else super.draw(seat, afterKong);
  }

  private offerLastTile([seat, ...others]: Seat[]): void {
    if (seat === undefined) {
      this.outcome = { winner: null, from: null, kinds: [], times: 0 };
      return;
    }

    const isReady = this.waitsOf(seat, this.valuesOf(seat)).length > 0;
    const onAnswer = (isAccepted: boolean) => {
      if (isAccepted) this.takeLastTile(seat);
      else this.offerLastTile(others);
    };
    this.askSeat(seat, outgoing(messages.LAST_TILE_OFFER, { site: seat }), onAnswer, isReady);
  }

  /** Turns up the last tile for a player. If it doesn't complete their hand, the other players can win on it. */
  private takeLastTile(seat: Seat): void {
    this.turn = seat;
    this.drawnAfterKong = false;

    const { paiVal } = this.takeFromWall(seat);
    this.sendOpened(seat, [{ paiVal }], true);

    if (this.canWin(seat, this.valuesOf(seat))) {
      this.win(seat, null, paiVal);
      return;
    }

    this.sendDiscards(seat, [paiVal]);
    // A player who reconnects receives the tile as a normal discard, so that they can still win on it.
    this.lastMove = { operCode: OPT_CHU_PAI, pSite: seat, operPaiArr: [this.toSentTile(paiVal)] };
    this.offerClaims(paiVal, false);
  }

  // ---- the end

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    // `from` is the seat that put out the winning tile. It is only the winner's own seat if they turned up the tile
    // after a kong.
    const isOnOpenedTile = winner === from;
    if (!isOnOpenedTile) {
      super.win(winner, from, value);
      return;
    }

    const openedTiles = [value, ...withoutTile(this.opened, value)];
    const paiArr = openedTiles.map((tileValue) => ({ ...this.toSentTile(tileValue), paiOwner: winner }));

    this.applyAndReport(messages.OPT_HU, { pSite: winner, paiArr, isGang: 1 });
    this.openChoices.clear();

    const winDetails = { selfDrawn: true, afterKong: true, lastTile: this.tilesLeft <= this.rules.undrawnTiles };
    this.onWin({ winner, from: null, ...this.worthOf(winner, this.valuesOf(winner), winDetails) });
  }

  protected override onWin(outcome: Outcome & { winner: Seat }): void {
    super.onWin(outcome);

    const { winner, from, kinds, times } = outcome;
    const birdCount = Math.min(BIRD_COUNT, this.tilesLeft);
    const tiles = Array.from({ length: birdCount }, () => this.takeFromWall(TABLE).paiVal);
    this.birds = tiles.map((value) => ({ value, seat: seatHitBy(numberOf(value), winner, from) }));

    this.report(...winsMessage(this, new Map([[winner, { names: [kinds[0]!.name], times }]])));
  }
}
