import { COVERED_FLAG } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { missingToWin } from '../../src/table/rules/hand.ts';
import { KONG_WIN_CODE, WILD_FLAG, WINNING_WILD_FLAG, winWithKong } from '../../src/variants/lymj/ciHu.ts';
import { messages } from '../../src/variants/lymj/messages.ts';
import { type Choice, Hand } from '../mahjong/Hand.ts';

const { OPT_HU, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONGS: readonly number[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];

/** Rules in which a kong that leaves the hand ready wins at once, with a wild tile taken from the wall. */
export class CiHand extends Hand {
  protected override get changes() {
    return { ...super.changes, [KONG_WIN_CODE]: winWithKong };
  }

  protected override flagOf(value: number): number {
    return this.board.wild.includes(value) ? WILD_FLAG : 0;
  }

  /** A wild tile drawn after a normal kong also gets the flag `WINNING_WILD_FLAG` if it wins. */
  override flagInChoice({ code }: Choice, value: number): number {
    const isWinningTile = code === OPT_HU && this.drawnAfterKong && this.openChoices.has(this.turn);
    return isWinningTile && this.board.wild.includes(value) ? WINNING_WILD_FLAG : this.flagOf(value);
  }

  private addKongWins(seat: Seat, choices: Choice[]): Choice[] {
    if (!this.wall.tiles.includes(this.board.wild[0]!)) return choices;
    const isReadyAfter = ({ code, tiles }: Choice) => {
      const rest = this.valuesOf(seat).filter((value) => value !== tiles[0]);
      return KONGS.includes(code) && missingToWin(rest, this.winRules) <= 1;
    };
    const wins = choices.filter(isReadyAfter).map(({ tiles }) => ({ code: KONG_WIN_CODE, tiles }));
    return [...wins, ...choices];
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    this.openChoices.set(this.turn, this.addKongWins(this.turn, this.openChoices.get(this.turn)!));
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    return this.addKongWins(seat, super.claimsOf(seat, value, isKong));
  }

  protected override rankOf(seat: Seat, code: number): number {
    return super.rankOf(seat, code === KONG_WIN_CODE ? OPT_HU : code);
  }

  override findBestMove(seat: Seat): Choice | undefined {
    return this.openChoices.get(seat)?.find(({ code }) => code === KONG_WIN_CODE);
  }

  protected override makeOwnMove(choice: Choice): void {
    if (choice.code !== KONG_WIN_CODE) {
      super.makeOwnMove(choice);
      return;
    }
    const [value] = choice.tiles as [number];
    const isConcealed = this.valuesOf(this.turn).filter((other) => other === value).length === 4;
    if (isConcealed) this.winByKong(this.turn, OPT_AGANG, choice.tiles, null);
    else this.winByKong(this.turn, OPT_BGANG, [value], null);
  }

  protected override applyClaim(seat: Seat, choice: Choice): void {
    if (choice.code === KONG_WIN_CODE) this.winByKong(seat, OPT_MGANG, choice.tiles, this.turn);
    else super.applyClaim(seat, choice);
  }

  private winByKong(winner: Seat, optId: number, tiles: readonly number[], from: Seat | null): void {
    const [wild] = this.board.wild as [number];
    this.wall.tiles.splice(this.wall.tiles.indexOf(wild), 1);
    const PaiArr = tiles.map((paiVal, index) => ({
      paiVal,
      paiflg: optId === OPT_AGANG ? COVERED_FLAG : 0,
      paiOwner: index ? winner : (from ?? winner),
    }));
    this.applyAndReport(messages.KONG_WIN, {
      pSite: winner,
      optId,
      paiArr: [{ paiVal: wild, paiflg: WINNING_WILD_FLAG, paiOwner: winner }],
      PaiArr,
    });
    this.openChoices.clear();
    const { kinds, times } = this.worthOf(winner, this.valuesOf(winner), { selfDrawn: from === null });
    this.onWin({ winner, from, kinds: [{ name: '次胡', times: 2 }, ...kinds], times: 2 * times });
  }
}
