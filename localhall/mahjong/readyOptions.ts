import { handOf, mayDiscard } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { distance, without } from '../../src/table/rules/hand.ts';
import type { Hand } from './Hand.ts';

/** Of each value how many the player at that seat sees, with `values` in his own hand. */
export function seenFrom({ board }: Hand, seat: Seat, values: readonly number[]): Uint8Array {
  const open = board.seats.flatMap((other, at) => [
    ...other.discards,
    ...other.melds.flatMap(({ tiles }) => tiles),
    ...(at === seat ? [] : handOf(other).filter(({ lies }) => lies === 'up')),
  ]);
  return countsOf([...values, ...open.map(({ value }) => value)]);
}

/** What the hand of a seat waits for, by discard; 0 is the hand as it is. Only what the seat itself sees is counted. */
export function readyOptions(hand: Hand, seat: Seat) {
  const { board, winRules, open } = hand;
  const own = board.seats[seat]!;
  const choices = open.get(seat);
  // Tiles that are turned over together are no part of the hand.
  const discards = mayDiscard(own) && (!choices || choices.some(({ code }) => code === Opt_Enum_MJ.OPT_CHU_PAI));
  const values = (discards ? handOf(own) : own.hand).map(({ value }) => value);
  const seen = seenFrom(hand, seat, values);
  if (distance(values, winRules) > 1) return [];
  const mayBe = (value: number) =>
    !choices || choices.some(({ code, tiles }) => code === Opt_Enum_MJ.OPT_CHU_PAI && tiles[0] === value);
  const options = discards ? [...new Set(values)].filter(mayBe) : [0];
  return options.flatMap((chuPai) => {
    const rest = chuPai ? without(values, chuPai) : values;
    const waiting = hand.waitsOf(seat, rest);
    if (!waiting.length) return [];
    return {
      chuPai,
      paiArr: waiting.map((paiVal) => ({
        paiVal,
        leavenum: (winRules.copies ?? 4) - seen[paiVal]!,
        paiflg: Number(board.wild.includes(paiVal)),
        paiBeiShu: hand.worthOf(seat, [...rest, paiVal]).times,
      })),
    };
  });
}
