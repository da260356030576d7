/*
 * Checks two rules of the red-dragon games on bare data objects, without a table on the screen:
 * how discarded dragons multiply a win, and which offer a tapped flower selects.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { fkhzmjData } from './flowers.ts';
import { hzmjData, ZHONG } from './table.ts';

test('each red dragon that a player has discarded doubles their win, even if another player claimed it', () => {
  const data = new hzmjData();
  data.init(4);

  const [discarder, other] = data.board.seats;
  const dragon = { value: ZHONG, flag: 1 };

  discarder!.discards = [dragon];
  other!.melds = [
    {
      code: Opt_Enum_MJ.OPT_PENG,
      tiles: [
        { ...dragon, owner: 0 },
        { ...dragon, owner: 1 },
      ],
    },
  ];

  // Seat 0 has one unclaimed dragon and one in the meld of seat 1, so 2 ** 2 = 4. The dragon that
  // seat 1 owns in its own meld wasn't discarded and leaves its multiplier at 1.
  expect([0, 1, 2].map((seat) => data.multiplierOf(seat))).toEqual([4, 1, 1]);
  expect(data.seatMarks(0).glows).toBe(true);
});

test.each([
  ['together', ['春梅']],
  ['one by one', ['春', '梅']],
])('every flower can be tapped to set it aside, if the server offers them %s', (_, offers) => {
  const options = offers.map((text) => {
    const paiArr = tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 }));
    return { operCode: Opt_Enum_MJ.OPT_BUHUA_DUO, flgAuto: 0, paiNum: paiArr.length, paiArr };
  });

  // When offered together, both flowers select the same single option, so `options[0]` and
  // `options.at(-1)` are identical.
  const chosen = tiles('春梅').map((flower) => new fkhzmjData().choose(flower, options));
  expect(chosen).toEqual([options[0], options.at(-1)]);
});
