/*
 * Matches players for two-player make-ten games. A request passes the checks on room, desk,
 * tournament and stamina, then joins the queue for its room, with `openMakeTen` handed over as the
 * function that seats the players. That function creates the desk and begins its hand.
 */
import { randomInt } from 'node:crypto';
import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import { C10TTL_NETWORK } from '../../src/services/rooms/c10ttl.ts';
import { Desk, deskOf, isInTournament } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { canPayStamina, chooseItems, levelRowOf } from '../maketen/entry.ts';
import type { Player } from '../Players.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { announceDesk, botIds } from './coinDesks.ts';
import { dequeuePlayer, enqueuePlayer } from './coinRooms.ts';

/** Seats two players of the make-ten game, or one player and a bot. There are no stakes. */
export function openMakeTen(hall: HallServer, room: number, users: Player[], others = botIds(2 - users.length)): void {
  // One user gets one bot and two users get none, unless the caller names the others itself.
  const players = [...users.map(({ user_id }) => user_id), ...others];
  if (randomInt(2)) players.reverse();

  // The callbacks read `desk`, so they can run only after the constructor has returned.
  const desk: Desk = new Desk(hall, {
    gameId: GAME_ID.c10ttl,
    rule: [],
    players,
    place: { room_id: room },
    balance: () => 0,
    announce: () => announceDesk(desk),
    settle: (scores) => {
      // Someone who has meanwhile been given a place at another desk keeps it.
      for (const { user_id, place } of desk.people) if (place.desk_id === desk.id) hall.setPlace(user_id, {});
      return scores;
    },
  });
  desk.beginHand();
}

export const handlers: Handlers = {
  requestMakeTenDesk: ({ hall, player, fields: { room_id, use_item_id } }) => {
    const level = levelRowOf(room_id);
    if (level?.netMode !== C10TTL_NETWORK.NETWORK) return refuse(RoomError.NO_SUCH_ROOM);
    if (isInTournament(player) || deskOf(hall, player)) return refuse(RoomError.AT_A_DESK);
    if (!canPayStamina(hall, player, level.costNum)) return refuse(RoomError.NOT_ENOUGH);

    chooseItems(hall, player, use_item_id);
    enqueuePlayer(hall, room_id, player, openMakeTen);

    return {};
  },

  cancelMakeTenDeskRequest: ({ hall, player }) => {
    // Once a desk exists, there is no longer a mere request to withdraw.
    if (deskOf(hall, player)) return refuse(RoomError.DESK_FOUND);
    dequeuePlayer(hall, player);
    return {};
  },
};
