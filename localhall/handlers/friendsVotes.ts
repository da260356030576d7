import { clock, type Stop } from '../../src/engine/clock.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { seconds } from '../Players.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { close, seatOf, type Table, tableOf, tell, WAITING } from './friendsRooms.ts';

/** Whether a room is to end. */
interface Vote {
  apply_uid: number;
  /** Seconds. */
  end: number;
  /** 1 for it, 2 against it, by player. */
  answers: Map<number, number>;
  stop: Stop;
}

const FOR = 1;
const AGAINST = 2;
const GOES_ON = 1;
const ENDED = 2;
const TIME = 60;

const votes = new WeakMap<Table, Vote>();

function begin(hall: HallServer, table: Table, apply_uid: number): Vote {
  // Who says nothing agrees.
  const stop = clock.after(TIME * 1000, () => end(hall, table, ENDED));
  const vote = { apply_uid, end: seconds() + TIME, answers: new Map(), stop };
  votes.set(table, vote);
  return vote;
}

function end(hall: HallServer, table: Table, state: number): void {
  votes.get(table)?.stop();
  votes.delete(table);
  tell(hall, table, 16016, { state });
  if (state === ENDED) close(hall, table.room.bf_id);
}

export const handlers: Handlers = {
  // 0 asks for the end, the other answers are those of the vote.
  116014: (call) => {
    const { hall, player, fields } = call;
    const { user_id } = player;
    const table = tableOf(call);
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);
    const { bf_id, owner_id, state } = table.room;
    if (state === WAITING && owner_id === user_id && fields.opt === 0) {
      end(hall, table, ENDED);
      return { bf_id };
    }
    const running = votes.get(table);
    if (!seatOf(table, player) || (!running && fields.opt !== 0)) return refuse(FriendsError.NOT_SEATED);
    const vote = running ?? begin(hall, table, user_id);
    vote.answers.set(user_id, fields.opt === AGAINST ? AGAINST : FOR);
    const room_user = table.seats.map(({ uid }) => ({ uid, state: vote.answers.get(uid) ?? 0 }));
    tell(hall, table, 16014, { time: vote.end - seconds(), apply_uid: vote.apply_uid, room_user });
    const voters = room_user.filter(({ uid }) => uid);
    if (fields.opt === AGAINST) end(hall, table, GOES_ON);
    else if (voters.every((voter) => voter.state === FOR)) end(hall, table, ENDED);
    return { bf_id };
  },
};
