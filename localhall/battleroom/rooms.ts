import { PlayType } from '../../src/core/constants/PlayType.ts';
import { Desk, deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { computers } from '../handlers/coinDesks.ts';
import type { BattleDesk } from './BattleDesk.ts';
import { tellBattler } from './links.ts';

const GAME = 4148;
/** What a point is worth, by room from 1. */
const STAKES = [10, 100, 1000, 10_000, 100_000, 1_000_000];
/** Everybody brings as many of them. */
const BROUGHT = 10_000;

/** A player on the battle rooms' line says something: to the rooms, or to his desk. */
export function hearBattler(hall: HallServer, uid: number, name: string, message: any): void {
  const desk = deskOf(hall, hall.players.find(uid)!);
  const game = desk?.game as BattleDesk | undefined;
  const seat = desk?.players.indexOf(uid) ?? -1;
  if (name === 'C2s_Going_play_game') {
    tellBattler(hall, uid, 'C2s_Rsp_Going_play_game', { result: !!game });
    game?.show(seat);
  } else if (name === 'C2s_OneClick_team') {
    if (!game) openDesk(hall, uid, message.place_id);
  } else game?.hearBattler(seat, name, message);
}

function openDesk(hall: HallServer, uid: number, room: number): void {
  const players = [uid, ...computers(3)];
  // Nobody always has the first seat.
  players.push(...players.splice(0, Math.floor(Math.random() * players.length)));
  const stake = STAKES[room - 1] ?? STAKES[0]!;
  const desk = new Desk(hall, {
    gameId: GAME,
    rule: [],
    stake,
    players,
    place: { play_type: PlayType.BATTLE_ROOM },
    balance: () => BROUGHT * stake,
    settle: (scores) => {
      hall.setPlace(uid, {});
      const bills = players.map((pid, seat) => ({ pid, win_gold: scores[seat] }));
      tellBattler(hall, uid, 'S2c_Litter_play_result', { bills });
      return scores;
    },
  });
  desk.begin();
}
