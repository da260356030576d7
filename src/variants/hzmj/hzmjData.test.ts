import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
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

  expect([0, 1, 2].map((seat) => data.multiplierOf(seat))).toEqual([4, 1, 1]);
  expect(data.seatMarks(0).glows).toBe(true);
});
