/*
 * Runs the seven-day and the monthly sign-in against a `HallServer` under a virtual clock, so that
 * days pass at once. The tests call activity kinds and request handlers directly with a newly
 * created player, without a client or a connection. They check the count that `data` reports, the
 * record that a claim leaves behind, and the change in the player's coins. The clock is set before
 * the hall is created, because what can be claimed depends on the current day.
 */
import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { RecordType } from '../../src/hall/activities/signIn/sevenDays.ts';
import { ChangeReason } from '../changeReasons.ts';
import { HallServer } from '../HallServer.ts';
import { countOf } from '../handlers/bagItems.ts';
import { COINS } from '../items.ts';
import { playerData } from '../Players.ts';
import { kinds as monthKinds } from './monthSign.ts';
import { activities, kinds } from './signIn.ts';

const DAY = 86_400_000;
/** The `type` of a request for the records of a player's items. */
const ITEM_RECORDS = 2;

test('seven signed days stay complete for the rest of the seventh day, and the next day starts a new week', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 1, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const [activity] = activities;
  const { data, claim } = kinds[activity!.act_type]!;
  const signed = () => (data(player, activity!, { hall, fields: {} }) as { sign_days: number }).sign_days;
  // `data` is read before and after the claim on eight successive days. On the seventh, the count
  // goes from 6 to 7. On the eighth, reading it already resets it, so the pair is 0 and 1.
  const weeks = [1, 2, 3, 4, 5, 6, 7, 8].map(() => {
    const before = signed();
    claim!(hall, player, { act_id: activity!.act_id });
    const after = signed();
    time.advance(DAY);
    return [before, after];
  });
  expect(weeks).toEqual([...[0, 1, 2, 3, 4, 5, 6].map((days) => [days, days + 1]), [0, 1]]);
});

test('the reward for signing in is listed in the player’s item records', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const { claimActivityReward, getPrivacyRecords } = hall.handlers as any;
  claimActivityReward({ hall, player, fields: { act_id: activities[0]!.act_id } });

  time.advance(1000);
  const fields = { type: ITEM_RECORDS, begin_time: 0, end_time: Infinity, count: 5 };
  const { values } = getPrivacyRecords({ hall, player, fields });
  expect(values).toEqual([[expect.any(Number), ChangeReason.ACTIVITY, COINS, 1000]]);
});

test('an advertisement adds coins to the frame for signing in on 28 days of a month, which nobody can own twice', () => {
  setClock(new VirtualClock(new Date(2026, 9, 28, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const signed = Array.from({ length: 28 }, (_, index) => index + 1);
  // The name has to match the clock's month: `Date` counts months from zero, so its month 9 is
  // October. Filling in 28 days reaches the step without 28 claims.
  playerData(player, 'monthSign', () => ({ month: { name: '2026-10', signed, steps: [], makeUps: 0 } }));

  const coins = countOf(player, COINS);
  const fields = { act_id: 1055, month_sign_type: RecordType.STEP, month_sign_number: 28, advert: 1 };
  monthKinds[ActiveType.ActTypeMonthSign]!.claim!(hall, player, fields);
  expect(countOf(player, COINS)).toBe(coins + 1000);
});
