import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { kkf } from '../../src/variants/kkf/messages.ts';
import type { Choice, NamedWin, Outcome } from '../mahjong/Hand.ts';
import { type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { type Danger, dangerOf } from './danger.ts';
import { hasTopPattern } from './kinds.ts';
import { remarkOnWin } from './remarks.ts';
import { SkinHand } from './SkinHand.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_GUO, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG } = Opt_Enum_MJ;
const OPENS: readonly number[] = [OPT_CHI, OPT_PENG, OPT_MGANG];

/** Notice for a player who can't win on a discard yet, because they haven't claimed any tile. */
const NOT_OPEN = 12;
/** Values of `baopaiopt` in a notice: a player has to pay extra, or the discarder pays for all. */
const [PAYS_EXTRA, PAYS_FOR_ALL] = [0, 1];
/** The warning to discard skin tiles (bonus tiles) first, because another player's hand is worth almost the maximum. */
const SKINS_FIRST = 3;

type Won = Outcome & { winner: Seat };

/**
 * Referee for rules in which players can only win on a discard after they have claimed a tile. If a player's open sets
 * look valuable, the others are warned which tiles they should discard first. Players who ignore this may have to pay
 * more.
 */
export class KkfHand extends SkinHand {
  /** True during the last draws of a hand, when players can only win or pass. */
  isLastRound = false;
  /** Players who have discarded a tile despite a warning. */
  private readonly carelessSeats = new Set<Seat>();
  /** Players who had to pay for all others, and players who had to pay extra. */
  readonly paidForAll: Seat[] = [];
  readonly paidExtra: Seat[] = [];
  readonly wins = new Map<Seat, NamedWin>();

  /** Also warns everybody if a claimed tile makes the player's open sets look valuable. */
  protected override applyAndReport(id: MessageId, message: any): void {
    const currentNotice = () => dangerOf(this.board.seats[message.pSite]?.melds ?? [])?.notice;
    const previousNotice = currentNotice();
    super.applyAndReport(id, message);
    if (!OPENS.includes(id)) return;

    const notice = currentNotice();
    if (notice && notice !== previousNotice) this.notice(message.pSite, notice);
  }

  // ---- offering moves

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();

    const { turn, openChoices } = this;
    if (!this.isLastRound) {
      this.sendHints(turn);
      return;
    }

    // In the last round, players can only win or pass. A player who can't win passes automatically.
    const wins = openChoices.get(turn)!.filter(({ code }) => code === OPT_HU);
    openChoices.clear();
    if (!wins.length) {
      this.draw(this.nextActiveSeat(turn));
      return;
    }

    openChoices.set(turn, [...wins, { code: OPT_GUO, tiles: [] }]);
    this.sendHints(turn);
  }

  private sendHints(seat: Seat): void {
    for (const [id, draft, to] of this.hintsFor(seat)) this.report(id, draft, to);
  }

  /**
   * Hints for a player who is about to choose a move: which discards are risky, and whether the player can win the
   * maximum.
   */
  hintsFor(seat: Seat): OutgoingMessage[] {
    const hints: OutgoingMessage[] = [];
    const canDiscard = seat === this.turn && !this.isLastRound;
    const costlyDiscards = canDiscard ? this.warningsFor(seat) : [];
    if (costlyDiscards.length) {
      hints.push(outgoing(kkf.COSTLY_DISCARDS, { s_site: seat, pai_Arr: costlyDiscards }, seat));
    }
    if (this.canWinMaximum(seat)) hints.push(outgoing(kkf.MAXIMUM_WIN_OFFER, { s_site: seat, type: 1 }, seat));

    return hints;
  }

  /** Whether the player is offered a win that is worth the maximum. */
  private canWinMaximum(seat: Seat): boolean {
    const win = this.openChoices.get(seat)?.find(({ code }) => code === OPT_HU);
    if (!win) return false;

    const selfDrawn = seat === this.turn;
    const heldValues = this.valuesOf(seat);
    const winningHand = selfDrawn ? heldValues : [...heldValues, ...win.tiles];
    const { kinds } = this.worthOf(seat, winningHand, { selfDrawn });
    return hasTopPattern(kinds);
  }

  /**
   * The tiles that the player shouldn't discard yet, because they hold others that should go first. Each comes with the
   * reason for the warning.
   */
  private warningsFor(seat: Seat): { paiVal: number; code: number }[] {
    const heldValues = [...new Set(this.valuesOf(seat))];
    // A warning about another player's hand is only useful if this player holds tiles that should be discarded first
    // because of it.
    const dangers = this.dangersFor(seat).filter(({ isDue }) => heldValues.some((value) => isDue(value)));
    const warnings: { paiVal: number; code: number }[] = [];
    for (const value of heldValues) {
      const isPlain = !this.flagOf(value);
      // The player ignores a danger if they discard a tile that isn't due because of it.
      const ignoredDanger = dangers.find(({ isDue }) => !isDue(value));
      if (isPlain && ignoredDanger) warnings.push({ paiVal: value, code: ignoredDanger.warning });
    }

    return warnings;
  }

  /** The reasons why a player should discard certain tiles first. If several apply, the first one is shown. */
  private dangersFor(seat: Seat): Pick<Danger, 'warning' | 'isDue'>[] {
    const dangers = this.otherSeats().flatMap((other) => this.dangerFrom(other) ?? []);
    const isAnotherNearTop = this.pushing.some((other) => other !== seat && this.isActive(other));
    if (!isAnotherNearTop) return dangers;
    return [{ warning: SKINS_FIRST, isDue: (value) => this.skins.includes(value) }, ...dangers];
  }

  /**
   * Returns which tiles the other players should discard first because of this seat's open sets, or null if these sets
   * aren't dangerous. Wild tiles and skin tiles (bonus tiles) aren't among them.
   */
  private dangerFrom(seat: Seat): Danger | null {
    const danger = dangerOf(this.board.seats[seat]!.melds);
    if (!danger) return null;
    return { ...danger, isDue: (value) => !this.flagOf(value) && danger.isDue(value) };
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    return this.skins.includes(value) ? [] : super.claimsOf(seat, value, isKong);
  }

  /** Players who haven't claimed any tile can't win on a discard. */
  protected override refuseForbiddenWin(seat: Seat, claims: Choice[]): Choice[] {
    const isOpen = this.board.seats[seat]!.melds.some(({ code }) => code !== OPT_AGANG);
    const canWin = claims.some(({ code }) => code === OPT_HU);
    if (isOpen || !canWin) return claims;
    this.notice(seat, NOT_OPEN, seat);
    return claims.filter(({ code }) => code !== OPT_HU);
  }

  protected override offerClaims(value: number, isKong: boolean): void {
    super.offerClaims(value, isKong);
    if (this.openChoices.has(this.turn)) return;
    for (const seat of this.openChoices.keys()) this.sendHints(seat);
  }

  protected override makeOwnMove(choice: Choice): void {
    const { code, tiles } = choice;
    const isWarned = code === OPT_CHU_PAI && this.warningsFor(this.turn).some(({ paiVal }) => paiVal === tiles[0]);
    if (isWarned) this.carelessSeats.add(this.turn);
    if (code === OPT_GUO) this.draw(this.nextActiveSeat(this.turn));
    else super.makeOwnMove(choice);
  }

  protected override draw(seat: Seat, afterKong = false): void {
    const drawsLeft = this.tilesLeft - this.rules.undrawnTiles;
    const isWallEmpty = drawsLeft <= 0;
    const activePlayers = this.board.seats.filter((_, other) => this.isActive(other)).length;
    const hasLastRound = !this.rules.endsAtOnce && !afterKong && drawsLeft <= activePlayers;
    if (isWallEmpty) {
      this.report(kkf.WALL_REST, { pai_Arr: this.wall.tiles.map((paiVal) => ({ paiVal })) });
    } else if (hasLastRound && !this.isLastRound) {
      this.isLastRound = true;
      this.report(kkf.OPT_HAIDI_LAO, { pSite: seat });
    }

    super.draw(seat, afterKong);
  }

  // ---- wins

  protected override onWin(outcome: Won): void {
    const { winner, from: discarder, kinds, times } = outcome;
    const names = kinds.map(({ name }) => name);

    this.sendRemark(winner, remarkOnWin(kinds, discarder === null));
    this.wins.set(winner, { names, times });

    const losers = this.seatsFrom(winner).filter((seat) => seat !== winner && this.isActive(seat));
    const paysForAll = discarder !== null && this.paysForAll(outcome, discarder);
    const extraPayers = losers.filter((seat) => seat !== discarder && this.paysExtra(outcome, seat));

    // Contains a seat once for each time that it pays. A discarder who pays for all losers pays once for each of them.
    let payers = losers;
    if (discarder !== null) payers = paysForAll ? losers.map(() => discarder) : [discarder];

    const scores = this.board.seats.map(() => 0);
    for (const payer of [...payers, ...extraPayers]) {
      scores[payer]! -= times;
      scores[winner]! += times;
    }
    this.payments.push({ scores, code: OPT_HU, to: winner, names, times });

    if (paysForAll) {
      this.paidForAll.push(discarder);
      this.sendPayerNotice(discarder, PAYS_FOR_ALL);
    }

    for (const seat of extraPayers) {
      this.paidExtra.push(seat);
      this.sendPayerNotice(seat, PAYS_EXTRA);
    }

    super.onWin(outcome);
  }

  private sendPayerNotice(payer: Seat, baopaiopt: number): void {
    this.report(kkf.PAYER_NOTICE, { playersite: payer, type: 0, baosite: payer, baopaiopt });
  }

  /**
   * Whether the discarder pays for all losers, because the winner's hand is valuable. If the others were warned about
   * this hand, only a discarder who has ignored a warning pays for all.
   */
  private paysForAll({ winner, kinds }: Won, discarder: Seat): boolean {
    const wasNearTop = this.pushing.includes(winner);
    const wereOthersWarned = wasNearTop || !!this.dangerFrom(winner);
    const isValuable = wasNearTop || hasPattern(kinds, '清一色', '全求人');
    return isValuable && (!wereOthersWarned || this.carelessSeats.has(discarder));
  }

  /**
   * Whether a player pays extra, because they have ignored a warning and still hold tiles that they should have
   * discarded first.
   */
  private paysExtra({ winner, kinds }: Won, seat: Seat): boolean {
    const danger = this.dangerFrom(winner);
    if (!danger?.costsExtra || !hasPattern(kinds, '清一色', '将一色')) return false;
    return this.carelessSeats.has(seat) && this.valuesOf(seat).some((value) => danger.isDue(value));
  }
}

const hasPattern = (kinds: Won['kinds'], ...names: string[]) => kinds.some(({ name }) => names.includes(name));
