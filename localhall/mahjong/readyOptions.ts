import { handOf, mayDiscard } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { distance, readyDiscards, waits } from '../../src/table/rules/hand.ts';
import { kindsOf, timesOf } from '../../src/table/rules/kinds.ts';
import type { Hand } from './Hand.ts';

/** What the hand of a seat waits for, by discard; 0 is the hand as it is. Only what the seat itself sees is counted. */
export function readyOptions({ board, winRules, open }: Hand, seat: Seat) {
  const own = board.seats[seat]!;
  const values = handOf(own).map(({ value }) => value);
  const melds = own.melds.map(({ code, tiles }) => ({ code, values: tiles.map(({ value }) => value) }));
  const shown = board.seats.flatMap((other) => [...other.discards, ...other.melds.flatMap(({ tiles }) => tiles)]);
  const seen = countsOf([...values, ...shown.map(({ value }) => value)]);
  if (distance(values, winRules) > 1) return [];
  const choices = open.get(seat);
  const mayBe = (value: number) =>
    !choices || choices.some(({ code, tiles }) => code === Opt_Enum_MJ.OPT_CHU_PAI && tiles[0] === value);
  const found = mayDiscard(own)
    ? [...readyDiscards(values, winRules)].filter(([value]) => mayBe(value))
    : [[0, waits(values, winRules)] as const];
  return found.map(([chuPai, waiting]) => {
    const hand = chuPai ? values.toSpliced(values.indexOf(chuPai), 1) : values;
    return {
      chuPai,
      paiArr: waiting.map((paiVal) => ({
        paiVal,
        leavenum: 4 - seen[paiVal]!,
        paiflg: Number(board.wild.includes(paiVal)),
        paiBeiShu: timesOf(kindsOf({ hand: [...hand, paiVal], melds, wild: board.wild }), melds),
      })),
    };
  });
}
