import { COVERED_FLAG } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { missingToWin } from '../../src/table/rules/hand.ts';
import { KONG_WIN_CODE, WILD_FLAG, WINNING_WILD_FLAG, winWithKong } from '../../src/variants/lymj/ciHu.ts';
import { messages } from '../../src/variants/lymj/messages.ts';
import { type Choice, Hand } from '../mahjong/Hand.ts';

const { OPT_HU, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const KONGS: readonly number[] = [OPT_MGANG, OPT_AGANG, OPT_BGANG];

/**
 * Rules in which a kong can win at once. If the rest of the hand is ready, the player gets a wild tile from the wall,
 * which completes the hand.
 */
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

  /**
   * For each kong that leaves the hand ready, offers to win at once with a wild tile from the wall, as long as there is
   * one.
   */
  private addKongWins(seat: Seat, choices: Choice[]): Choice[] {
    const isWildTileLeft = this.wall.tiles.includes(this.board.wild[0]!);
    if (!isWildTileLeft) return choices;

    const leavesHandReady = ({ tiles }: Choice) => {
      const remainingTiles = this.valuesOf(seat).filter((value) => value !== tiles[0]);
      return missingToWin(remainingTiles, this.winRules) <= 1;
    };
    const winningKongs = choices.filter((choice) => KONGS.includes(choice.code) && leavesHandReady(choice));

    return [...winningKongs.map(({ tiles }) => ({ code: KONG_WIN_CODE, tiles })), ...choices];
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    this.openChoices.set(this.turn, this.addKongWins(this.turn, this.openChoices.get(this.turn)!));
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    return this.addKongWins(seat, super.claimsOf(seat, value, isKong));
  }

  override isWinningMove(code: number): boolean {
    return code === KONG_WIN_CODE || super.isWinningMove(code);
  }

  override findBestMove(seat: Seat): Choice | undefined {
    return this.openChoices.get(seat)?.find(({ code }) => code === KONG_WIN_CODE);
  }

  protected override makeOwnMove(choice: Choice): void {
    if (choice.code !== KONG_WIN_CODE) {
      super.makeOwnMove(choice);
      return;
    }

    // Either all four tiles are in the hand, or the player adds one to an open meld.
    const [value] = choice.tiles as [number];
    const isConcealed = this.valuesOf(this.turn).filter((other) => other === value).length === 4;
    const kong = isConcealed ? { code: OPT_AGANG, tiles: choice.tiles } : { code: OPT_BGANG, tiles: [value] };
    this.winByKong(this.turn, kong, null);
  }

  protected override applyClaim(seat: Seat, choice: Choice): void {
    if (choice.code === KONG_WIN_CODE) this.winByKong(seat, { code: OPT_MGANG, tiles: choice.tiles }, this.turn);
    else super.applyClaim(seat, choice);
  }

  /** `from` is the player whose discard completes the kong, or null if the winner already has all its tiles. */
  private winByKong(winner: Seat, kong: Choice, from: Seat | null): void {
    const [wildValue] = this.board.wild as [number];
    this.wall.tiles.splice(this.wall.tiles.indexOf(wildValue), 1);

    const kongTiles = kong.tiles.map((paiVal, index) => ({
      paiVal,
      paiflg: kong.code === OPT_AGANG ? COVERED_FLAG : 0,
      paiOwner: index === 0 ? (from ?? winner) : winner,
    }));

    this.applyAndReport(messages.KONG_WIN, {
      pSite: winner,
      optId: kong.code,
      paiArr: [{ paiVal: wildValue, paiflg: WINNING_WILD_FLAG, paiOwner: winner }],
      PaiArr: kongTiles,
    });
    this.openChoices.clear();

    const { kinds, times } = this.worthOf(winner, this.valuesOf(winner), { selfDrawn: from === null });
    this.onWin({ winner, from, kinds: [{ name: '次胡', times: 2 }, ...kinds], times: 2 * times });
  }
}
