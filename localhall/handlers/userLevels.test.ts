/*
 * Plays one hand that ends with all four amounts at zero, in two kinds of room, and checks the
 * experience that the player then has.
 */
import { expect, test } from 'vitest';
import { battleRoom, LOWEST_ROOM } from '../../src/battleroom/model/BattleRoomConfig.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { openDesk as openBattleDesk } from '../battleroom/openDesk.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { openDesk as openCoinDesk } from './coinDesks.ts';

const COIN_ROOM = 1011;

// A coin room adds the experience with its result, a battle room through the `played` event. If
// both applied to one hand, the total would be 40 instead of 20.
test.each([
  ['a coin room', (hall: HallServer, player: Player) => openCoinDesk(hall, COIN_ROOM, [player])],
  ['a battle room', (hall: HallServer, player: Player) => openBattleDesk(hall, battleRoom(LOWEST_ROOM)!, [player])],
])('a hand in %s brings experience for the account level once', (_, openDesk) => {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  openDesk(hall, player);
  deskOf(hall, player)!.endHand([0, 0, 0, 0]);
  expect(player.user.account_exp).toBe(20);
});
