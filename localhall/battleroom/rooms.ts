import { randomInt } from 'node:crypto';
import { BattleRoomConfig, suits } from '../../src/battleroom/model/BattleRoomConfig.ts';
import { BATTLE_ROOM_GAME } from '../../src/core/constants/GameScence.ts';
import { PlayType } from '../../src/core/constants/PlayType.ts';
import type { BattleRoom } from '../../src/services/rooms/otherEntries.ts';
import { Desk, deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { give } from '../handlers/bagItems.ts';
import { computers } from '../handlers/coinDesks.ts';
import { queue, unqueue } from '../handlers/coinRooms.ts';
import { type Player, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { isInside, tellBattler } from './links.ts';
import { giveBonus, noteOffer, tellCondition } from './offers.ts';
import { idOf, personOf } from './people.ts';
import type { RoomDesk } from './RoomDesk.ts';
import { backpackOf, COINS, coinsOf } from './role.ts';
import { beginnerAt } from './wall.ts';

const SEATS = 4;
/** Stakes that a player's first hand takes from the one across before the end of it. */
const FEW = 14;
/** Why nobody is looked for. */
const [TOO_POOR, NO_ROOM, TOO_RICH] = [2, 13, 16];

type Hear = (call: { hall: HallServer; player: Player; uid: number; message: any; game?: RoomDesk }) => void;

/** What players say to the rooms; all else is for their table. */
const HEARD: Record<string, Hear | undefined> = {
  C2s_Obtain_my_msg: ({ hall, player, uid }) => {
    const db_info = { ...personOf(hall, uid, coinsOf(player)), backpack: backpackOf(player) };
    tellBattler(hall, uid, 'C2s_Rsp_Obtain_my_msg', { db_info });
  },
  C2s_Going_play_game: ({ hall, player, uid, game }) => {
    const end = game ? [] : takeEnd(hall, uid);
    tellBattler(hall, uid, 'C2s_Rsp_Going_play_game', { result: !!game || end.length > 0 });
    game?.show(deskOf(hall, player)!.players.indexOf(uid));
    for (const [name, message] of end) tellBattler(hall, uid, name, message);
  },
  C2s_OneClick_team: ({ hall, player, uid, message: { place_id, is_goodcard }, game }) => {
    if (game) return;
    const room = BattleRoomConfig.battleRoomInfo.find(({ id }) => id === place_id);
    const refusal = refusalOf(player, room);
    if (refusal) {
      tellBattler(hall, uid, 'S2c_OneClick_team_err', { e_info: refusal });
      return;
    }
    goodHands(hall)[is_goodcard ? 'add' : 'delete'](uid);
    queue(hall, queueOf(place_id), player, (_hall, _room, users) => openDesk(hall, room!, users), SEATS);
  },
  C2s_Delete_team: ({ hall, player, uid, game }) => {
    unqueue(hall, player);
    tellBattler(hall, uid, 'C2s_Rsp_Delete_team', { result: !game });
  },
  C2s_Leave: ({ hall, uid, game }) => {
    game?.letGo(uid);
    tellBattler(hall, uid, 'S2c_Player_leave', { id: idOf(uid) });
  },
  C2s_Event_condition: ({ hall, player, message: { name } }) => tellCondition(hall, player, name),
  C2s_Event_bonus: ({ hall, player, message: { name, req } }) => giveBonus(hall, player, name, req),
};

type Message = readonly [name: string, message: object];

/** How a hand has ended while its player's line was cut: he sees it when he is back soon. */
const unseenEnds = perHall(() => new Map<number, { until: number; told: readonly Message[] }>());
/** Seconds. */
const SOON = 300;

function takeEnd(hall: HallServer, uid: number) {
  const end = unseenEnds(hall).get(uid);
  unseenEnds(hall).delete(uid);
  return end && end.until > seconds() ? end.told : [];
}

/** Who wants to open his next hand with three dragons. */
const goodHands = perHall(() => new Set<number>());

/** Coin rooms have queues, too. */
const queueOf = (room: number) => -room;

function refusalOf(player: Player, room: BattleRoom | undefined): number {
  if (!room) return NO_ROOM;
  if (suits(room, coinsOf(player))) return 0;
  return coinsOf(player) < room.need_min ? TOO_POOR : TOO_RICH;
}

/** A player on the battle rooms' line says something. */
export function hearBattler(hall: HallServer, uid: number, name: string, message: any): void {
  const player = hall.players.find(uid)!;
  const desk = deskOf(hall, player);
  const game = desk?.game as RoomDesk | undefined;
  const hear = HEARD[name];
  if (hear) hear({ hall, player, uid, message, game });
  else game?.hearBattler(desk!.players.indexOf(uid), name, message);
}

function openDesk(hall: HallServer, room: BattleRoom, users: readonly Player[]): void {
  const players = [...users.map(({ user_id }) => user_id), ...computers(SEATS - users.length)];
  // Nobody always has the first seat.
  players.push(...players.splice(0, randomInt(SEATS)));
  // What computers bring; of a player who has gone it is what he had.
  const brought = players.map(() => Math.round(room.need_min * (1 + 3 * Math.random())));
  const personAt = (seat: number) => (desk.gone.has(players[seat]!) ? undefined : hall.players.find(players[seat]!));
  const pay = (player: Player, sum: number) => {
    noteOffer(player, Math.abs(sum), sum && room.need_min);
    hall.setPlace(player.user_id, {});
    give(hall, player, [{ prop_id: COINS, prop_num: sum }]);
  };
  const desk: Desk = new Desk(hall, {
    gameId: BATTLE_ROOM_GAME,
    rule: [room.id, ...players.map((uid) => Number(goodHands(hall).delete(uid)))],
    stake: room.base_score,
    players,
    place: { play_type: PlayType.BATTLE_ROOM },
    balance: (seat) => {
      const player = personAt(seat);
      return player ? coinsOf(player) : brought[seat]!;
    },
    settle: (scores) => {
      const bills = players.map((uid, seat) => ({ pid: idOf(uid), win_gold: scores[seat] }));
      const people = [...scores.keys()].flatMap((seat) => {
        const player = personAt(seat);
        return player ? { seat, player, uid: player.user_id } : [];
      });
      const result = ['S2c_Litter_play_result', { bills }] as const;
      // The table counts what is not paid out yet.
      for (const { seat, uid } of people) {
        if (isInside(hall, uid)) continue;
        const told = [['S2c_Skill_release', game.wholeFor(seat)], result] as const;
        unseenEnds(hall).set(uid, { until: seconds() + SOON, told });
      }
      for (const { seat, player, uid } of people) {
        pay(player, scores[seat]!);
        tellBattler(hall, uid, ...result);
      }
      return scores;
    },
  });
  desk.begin();
  const game = desk.game as RoomDesk;
  const beginner = beginnerAt(desk);
  if (beginner !== undefined) brought[(beginner + 2) % SEATS] = FEW * room.base_score;
  game.purses = {
    refill: (seat) => {
      brought[seat]! += room.need_min;
    },
    leave: (seat, sum) => {
      const player = personAt(seat);
      if (!player) return;
      brought[seat] = coinsOf(player);
      pay(player, sum);
    },
  };
}
