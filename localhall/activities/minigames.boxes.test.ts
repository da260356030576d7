/*
 * Empties the monthly treasure box with paid digs, then moves the clock to check what carries
 * over: the reminder on the next day, and an owned skin in the next month's box.
 */
import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { GetType } from '../../src/core/constants/miniGames.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { COINS } from '../items.ts';
import { kinds } from './minigames.boxes.ts';

const DAY = 86_400_000;
const PRIZES = 9;

test('a box without prizes doesn’t remind the player of a free dig every day', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  player.user.holy_bean = 1000;

  const { claim, claimable } = kinds[ActiveType.ActTypeDigBox]!;
  const send = (fields: object) => claim!(hall, player, fields as never);
  // Paid digs have no daily limit, so one day is enough to win all nine prizes. They cost 9 * 20 =
  // 180 in total.
  for (let dig = 0; dig < PRIZES; dig++) send({ take_type: GetType.DIAMOND });
  // Unclaimed stage rewards count as claimable too, so they have to be gone before the last check
  // can show that free digs add nothing.
  for (const total_receive of [1, 3, 6, 9]) send({ take_type: GetType.EXTRA, total_receive });

  time.advance(DAY);
  expect(claimable!(player, {} as never)).toBe(0);
});

test('players who dig up a skin that they already own are told what they get instead', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  player.user.holy_bean = 1000;

  const { claim } = kinds[ActiveType.ActTypeDigBox]!;
  /** Empties the month's box. Returns what the player got instead of its prizes. */
  const replacements = () =>
    Array.from({ length: PRIZES }, () => claim!(hall, player, { take_type: GetType.DIAMOND } as never)).flatMap(
      (reply) => (reply as { reward: { replacement?: object }[] }).reward[0]!.replacement ?? [],
    );

  expect(replacements()).toEqual([]);
  // No month is longer than 31 days, so this reaches a new box, whose skin the player now owns.
  time.advance(31 * DAY);
  expect(replacements()).toEqual([{ prop_id: COINS, prop_num: 1000 }]);
});
