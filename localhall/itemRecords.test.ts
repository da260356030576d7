/*
 * Sends one request per case and then reads the player's item records, which must contain an entry
 * with the reason of that case. The requests go through `hall.handlers`, so a handler that was
 * registered without recording fails here, even if `recordChanges` itself works.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { ChangeReason } from './changeReasons.ts';
import { HallServer } from './HallServer.ts';
import { DressCall } from './tables/DressCall.ts';
import { tournaments } from './tables/tournaments.ts';

/** The `type` of a request for the records of a player's items. */
const ITEM_RECORDS = 2;

const summon = DressCall.rows[0]!;
/**
 * The tournament must cost an item, because enrolling without a payment would leave nothing to
 * record.
 */
const tournamentWithFee = tournaments.find(({ entry, free, code }) => entry.join_deduct_id && !free && !code)!;

test.each([
  ['drawFromSummon', { num: 1, dress_id: summon.Callid }, ChangeReason.SUMMON],
  ['useVipPrivilege', { recv_lv_reward: [], use_day_free_reward: 1 }, ChangeReason.VIP],
  ['enrolInTournament', { entry_id: tournamentWithFee.entry.match_entry_id }, ChangeReason.TOURNAMENT],
])('what players get or pay with the request %s is listed in their item records', (request, fields, reason) => {
  // The factor 1000 turns the row's `starttime` from seconds into the milliseconds of the clock.
  const time = setClock(new VirtualClock(1000 * summon.starttime));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const handlers = hall.handlers as any;
  handlers[request]({ hall, player, fields });

  time.advance(60_000);
  const range = { type: ITEM_RECORDS, begin_time: 0, end_time: Infinity, count: 50 };
  const { values } = handlers.getPrivacyRecords({ hall, player, fields: range });
  // Only the reason is compared; the other three numbers of the record can have any value.
  expect(values).toContainEqual([expect.any(Number), reason, expect.any(Number), expect.any(Number)]);
});
