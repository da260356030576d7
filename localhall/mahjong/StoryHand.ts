import { tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { chooseMove } from './ComputerPlayer.ts';
import { type Choice, Hand } from './Hand.ts';
import type { Wall } from './Wall.ts';

const { OPT_CHU_PAI, OPT_PENG } = Opt_Enum_MJ;

/** In the story for new players: the player's seat, and the seat that claims a tile before the player takes over. */
export const PLAYER_SEAT: Seat = 3;
const CLAIMING_SEAT: Seat = 2;
const [CLAIMED] = tileValues('3条') as [number];

/**
 * The tiles of the hand in the story for new players, by seat: first those that are dealt, then those that are drawn.
 */
const DRAWS = [
  '22345678筒 678万 55万 南 1万 9筒 北 南',
  '22334467万 66筒 99筒 3条 南 北 西 4万 西',
  '33条 中中中发发发白白东东西 9万 1筒 5万 8万',
  '2223456777888条 西 南 1万 北 5条',
];
/** The discards in the story for new players before the player takes over, up to the tile that is claimed. */
const FIRST_DISCARDS = '南 南 9万 西 1万 北 1筒 南 9筒 西 5万 1万 北 3条';
const AFTER_CLAIM = '西';

export const storyWall = (tiles: number[]): Wall => ({
  tiles,
  draws: Object.fromEntries(DRAWS.map((text, seat) => [seat, tileValues(text)])),
});

/**
 * The hand in the story for new players, which the player can't lose: they are only offered the best move in each turn,
 * and the others only discard.
 */
export class StoryHand extends Hand {
  /** Plays the story's hand up to the turn in which the player takes over. */
  playBefore(): void {
    this.deal();
    this.begin();
    for (const value of tileValues(FIRST_DISCARDS)) this.answer(this.turn, OPT_CHU_PAI, [value]);
    this.answer(CLAIMING_SEAT, OPT_PENG, [CLAIMED, CLAIMED, CLAIMED]);
    this.answer(CLAIMING_SEAT, OPT_CHU_PAI, tileValues(AFTER_CLAIM));
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    if (this.turn === PLAYER_SEAT) {
      this.openChoices.set(PLAYER_SEAT, [chooseMove(this, PLAYER_SEAT)]);
      return;
    }

    const choices = this.openChoices.get(this.turn)!;
    const discards = choices.filter(({ code }) => code === OPT_CHU_PAI);
    this.openChoices.set(this.turn, discards);
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    return value === CLAIMED && seat === CLAIMING_SEAT ? super.claimsOf(seat, value, isKong) : [];
  }
}
