import { type GoldRecord, HandOutcome } from '../src/core/wire/hall/coinRooms.ts';
import { coinRoomRow } from './coinRoomRow.ts';
import { DAY, midnight } from './days.ts';
import { currencyOf } from './handlers/coinDesks.ts';
import { seededRandom } from './mahjong/seededRandom.ts';

/** How many hands are listed for a bot. */
const LISTED_HANDS = 8;
/** The last of these hands ended at most this long before midnight, in seconds. */
const MAX_TIME_TO_MIDNIGHT = 3 * 3600;
/** How long a hand takes, in seconds. */
const [MIN_HAND_TIME, MAX_HAND_TIME] = [120, 420];
/** What a bot can win or lose in a hand, as multiples of the room's stake. */
const MULTIPLES = [2, 4, 4, 8, 8, 16];

/** Games in which about half of the players win each hand: card games, chess and mahjong for two. */
const GAMES_WITH_TWO_SIDES: readonly number[] = [1001, 4003, 4040, 4115, 4124, 4143];

/**
 * Returns how many of its hands a bot has won, in hundredths of a percent: from 22 to 31 percent, or from 45 to 54 in
 * games with two sides.
 */
export function botWinRate(uid: number, gameId: number): number {
  const lowestRate = GAMES_WITH_TWO_SIDES.includes(gameId) ? 4500 : 2200;
  return lowestRate + (uid % 900);
}

/**
 * Returns the hands that a bot has played in this room the evening before. They are invented, but only depend on the
 * bot's id, so that players see the same ones each time.
 */
export function pastHandsOf(uid: number, room_id: number): GoldRecord[] {
  const row = coinRoomRow(room_id);
  if (!row) return [];

  const winRate = botWinRate(uid, row.gameid);
  const random = seededRandom(uid);
  let end_time = midnight() - DAY - random(MAX_TIME_TO_MIDNIGHT);

  return Array.from({ length: LISTED_HANDS }, () => {
    const isWon = random(10_000) < winRate;
    const amount = row.golddeposit * MULTIPLES[random(MULTIPLES.length)]!;
    end_time -= MIN_HAND_TIME + random(MAX_HAND_TIME - MIN_HAND_TIME);
    return {
      result: isWon ? HandOutcome.WON : HandOutcome.LOST,
      room_id,
      desk_id: 0,
      end_time,
      score: isWon ? amount : -amount,
      consume_type: currencyOf(room_id),
    };
  });
}
