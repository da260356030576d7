import { BattleRoomConfig, isBalanceAllowed } from '../../src/battleroom/model/BattleRoomConfig.ts';
import type { ReceivedMessage } from '../../src/battleroom/net/frames.ts';
import { type BattleHandlers, battleServer, handlerOf } from '../../src/battleroom/net/schema.ts';
import type { BattleRoom } from '../../src/services/rooms/otherEntries.ts';
import { deskOf, isInTournament } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { dequeuePlayer, enqueuePlayer } from '../handlers/coinRooms.ts';
import { SEATS } from '../mahjong/BloodDesk.ts';
import type { Player } from '../Players.ts';
import { idOf, personOf } from './battlePlayers.ts';
import { linksOf, sendToBattler } from './links.ts';
import { giveAdvertReward, sendCondition } from './offers.ts';
import { goodHands, openDesk } from './openDesk.ts';
import type { RoomDesk } from './RoomDesk.ts';
import { backpackOf, coinsOf } from './role.ts';
import { dropDeliveredResult, storedResultFor } from './unseenEnds.ts';

/**
 * Reasons for not searching for opponents: too few coins, an unknown room, too many coins, or the player isn't allowed
 * to play.
 */
const [TOO_POOR, NO_ROOM, TOO_RICH, NOT_ALLOWED] = [2, 13, 16, 21];

interface Call {
  hall: HallServer;
  player: Player;
  uid: number;
  game?: RoomDesk;
}

/** Handles messages to the rooms themselves. All other messages are for the player's table. */
const HANDLERS: BattleHandlers<[call: Call], [], void> = {
  C2s_Obtain_my_msg: ({ hall, player, uid }) => {
    const db_info = { ...personOf(hall, uid, coinsOf(player)), backpack: backpackOf(player) };
    sendToBattler(hall, uid, battleServer.C2s_Rsp_Obtain_my_msg, { db_info });
  },
  C2s_Going_play_game: ({ hall, player, uid, game }) => {
    if (game) {
      sendToBattler(hall, uid, battleServer.C2s_Rsp_Going_play_game, { result: true });
      game.sendTable(deskOf(hall, player)!.players.indexOf(uid));
      return;
    }

    // A player who was disconnected at the end of their last hand sees its result now.
    const storedResult = storedResultFor(hall, uid);
    sendToBattler(hall, uid, battleServer.C2s_Rsp_Going_play_game, { result: storedResult.length > 0 });
    for (const [name, message] of storedResult) sendToBattler(hall, uid, name, message);
    if (storedResult.length) dropDeliveredResult(hall, uid);
  },
  C2s_OneClick_team: ({ hall, player, uid, game }, { place_id, is_goodcard }) => {
    if (game) return;

    const room = BattleRoomConfig.battleRoomInfo.find(({ id }) => id === place_id);
    const refusal = refusalOf(player, room);
    if (refusal) {
      sendToBattler(hall, uid, battleServer.S2c_OneClick_team_err, { e_info: refusal });
      return;
    }

    goodHands(hall)[is_goodcard ? 'add' : 'delete'](uid);
    const seatPlayers = (_hall: HallServer, _room: number, users: readonly Player[]) => {
      // Players who have left the battle rooms during the search would lose coins in a hand that they don't see.
      const presentUsers = users.filter(({ user_id }) => linksOf(hall).inside.has(user_id));
      if (presentUsers.length) openDesk(hall, room!, presentUsers);
    };
    enqueuePlayer(hall, queueId(place_id), player, seatPlayers, SEATS.length);
  },
  C2s_Delete_team: ({ hall, player, uid, game }) => {
    dequeuePlayer(hall, player);
    sendToBattler(hall, uid, battleServer.C2s_Rsp_Delete_team, { result: !game });
  },
  C2s_Leave: ({ hall, uid, game }) => {
    game?.handleDeparture(uid);
    sendToBattler(hall, uid, battleServer.S2c_Player_leave, { id: idOf(uid) });
  },
  C2s_Event_condition: ({ hall, player }, { name }) => sendCondition(hall, player, name),
  C2s_Event_bonus: ({ hall, player }, { name, req }) => giveAdvertReward(hall, player, name, req),
};

/** Negative, because the queues of coin rooms already use the positive ids. */
const queueId = (room: number) => -room;

function refusalOf(player: Player, room: BattleRoom | undefined): number {
  if (!room) return NO_ROOM;
  if (isInTournament(player)) return NOT_ALLOWED;
  if (isBalanceAllowed(room, coinsOf(player))) return 0;
  return coinsOf(player) < room.need_min ? TOO_POOR : TOO_RICH;
}

/** Handles a message from a player who is connected to the battle rooms. */
export function handleBattlerMessage(hall: HallServer, uid: number, received: ReceivedMessage): void {
  const { name, message } = received;
  const player = hall.players.find(uid)!;
  const desk = deskOf(hall, player);
  const game = desk?.game as RoomDesk | undefined;
  const handler = handlerOf(HANDLERS, name);
  if (handler) handler({ hall, player, uid, game }, message);
  else game?.handleBattleMessage(desk!.players.indexOf(uid), received);
}
