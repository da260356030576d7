import { randomInt } from 'node:crypto';
import { type BattleMessage, battleServer } from '../../src/battleroom/net/schema.ts';
import { BATTLE_ROOM_GAME } from '../../src/core/constants/GameScence.ts';
import { PlayType } from '../../src/core/constants/PlayType.ts';
import type { BattleRoom } from '../../src/services/rooms/otherEntries.ts';
import { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { botIds } from '../handlers/coinDesks.ts';
import { SEATS } from '../mahjong/BloodDesk.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { idOf } from './battlePlayers.ts';
import { Coins } from './Coins.ts';
import { sendToBattler } from './links.ts';
import type { RoomDesk } from './RoomDesk.ts';
import { dropDeliveredResult, storeResult } from './unseenEnds.ts';
import { beginnerAt } from './wall.ts';

/**
 * The tiles of a new player's first hand are arranged so that the player opposite runs out of coins. This is how many
 * coins that player has, as a multiple of the room's stake.
 */
const FEW_STAKES = 14;

/** User ids of players who want to start their next hand with three dragons. */
export const goodHands = perHall(() => new Set<number>());

/** Seats the players and fills the remaining seats with bots. */
export function openDesk(hall: HallServer, room: BattleRoom, users: readonly Player[]): void {
  const players = [...users.map(({ user_id }) => user_id), ...botIds(SEATS.length - users.length)];
  // Rotates the seats, so that nobody always gets the first one.
  players.push(...players.splice(0, randomInt(SEATS.length)));

  const coins = new Coins(hall, room, players);
  // Each player's wish for a good hand is removed from the set, because it counts for one hand only.
  const goodHandChoices = players.map((uid) => Number(goodHands(hall).delete(uid)));
  const desk: Desk = new Desk(hall, {
    gameId: BATTLE_ROOM_GAME,
    rule: [room.id, ...goodHandChoices],
    stake: room.base_score,
    players,
    place: { play_type: PlayType.BATTLE_ROOM },
    balance: (seat) => coins.balance(seat),
    settle: (scores) => settle(desk, coins, scores),
  });

  desk.beginHand();
  (desk.game as RoomDesk).purses = coins;

  const beginner = beginnerAt(desk);
  if (beginner !== undefined) {
    const oppositeSeat = (beginner + 2) % SEATS.length;
    coins.setStoredCoins(oppositeSeat, FEW_STAKES * room.base_score);
  }
}

/** Pays out a hand and sends the result, which is also stored for players whose connection is down. */
function settle({ hall, game, players }: Desk, coins: Coins, scores: number[]): number[] {
  const bills = players.map((uid, seat) => ({ pid: idOf(uid), win_gold: scores[seat] }));
  const result: BattleMessage = [battleServer.S2c_Litter_play_result, { bills }];
  const humanSeats = SEATS.filter((seat) => coins.people[seat]);

  // Stores the state of the table before the payment. Its balances already include what this hand pays, so after the
  // payment they would include it twice.
  for (const seat of humanSeats) {
    const tableState = (game as RoomDesk).wholeTableFor(seat);
    // Leaves out the room: players may see the result after choosing another one, and would be taken back to this one.
    tableState.room_info.gameType = 0;
    storeResult(hall, players[seat]!, [[battleServer.S2c_Skill_release, tableState], result]);
  }

  for (const seat of humanSeats) {
    coins.pay(seat, scores[seat]!);
    sendToBattler(hall, players[seat]!, ...result);
    dropDeliveredResult(hall, players[seat]!);
  }

  return scores;
}
