import { RoomState } from '../../src/core/wire/hall/friendsRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { findDesk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { seconds } from '../Players.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { finishRoom } from './friendsHands.ts';
import { closeRoom, ownTable, seatOf, sendToRoom, type Table, tableOf } from './friendsRooms.ts';

/** A vote on whether to end the room. */
interface Vote {
  apply_uid: number;
  /** When the vote ends, in seconds. */
  end: number;
  /** Votes by user id: 1 is for ending the room, 2 against it. */
  answers: Map<number, number>;
  stop: Stop;
}

const VOTE_FOR = 1;
const VOTE_AGAINST = 2;
const ROOM_CONTINUES = 1;
const ROOM_ENDED = 2;
const VOTE_TIME = 60;
/** How long a unanimous vote is shown before the room ends, in milliseconds. */
const RESULT_TIME = 1500;

const votes = new WeakMap<Table, Vote>();

function startVote(hall: HallServer, table: Table, apply_uid: number): Vote {
  // Players who haven't voted by the end count as agreeing.
  const stop = clock.after(VOTE_TIME * 1000, () => end(hall, table, ROOM_ENDED));
  const bots = table.seats.filter(({ uid }) => !hall.players.find(uid));
  const answers = new Map(bots.map(({ uid }) => [uid, VOTE_FOR]));
  const vote = { apply_uid, end: seconds() + VOTE_TIME, answers, stop };
  votes.set(table, vote);
  return vote;
}

function end(hall: HallServer, table: Table, state: number): void {
  votes.get(table)?.stop();
  votes.delete(table);
  // The last hand may have ended the room in the meantime.
  if (table.room.state === RoomState.OVER) return;
  const hands = findDesk(hall, table.room.bf_id)?.scores ?? [];
  // If hands were played, the players want to see the totals.
  if (state === ROOM_ENDED && hands.length) {
    finishRoom(hall, table, hands);
    return;
  }
  sendToRoom(hall, table, Hall.closingVoteEnded, { state });
  if (state === ROOM_ENDED) closeRoom(hall, table);
}

const voteMessage = (table: Table, { end, apply_uid, answers }: Vote) => ({
  time: end - seconds(),
  apply_uid,
  room_user: table.seats.map(({ uid }) => ({ uid, state: answers.get(uid) ?? 0 })),
});

export const handlers: Handlers = {
  // `opt` 0 requests the end of the room; other values are votes.
  voteOnClosingRoom: (call) => {
    const { hall, player, fields } = call;
    const { user_id } = player;
    const table = tableOf(call);
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);
    const { bf_id, owner_id, state } = table.room;
    if (state === RoomState.WAITING) {
      if (owner_id !== user_id || fields.opt !== 0) return refuse(FriendsError.NOT_OWNER);
      end(hall, table, ROOM_ENDED);
      return { bf_id };
    }
    const currentVote = votes.get(table);
    if (!seatOf(table, player) || (!currentVote && fields.opt !== 0)) return refuse(FriendsError.NOT_SEATED);
    if (currentVote && fields.opt === 0) {
      // A player who has closed the vote's window can open it again by requesting the end once more.
      hall.push(user_id, Hall.closingVoteChanged, voteMessage(table, currentVote));
      return { bf_id };
    }
    const vote = currentVote ?? startVote(hall, table, user_id);
    vote.answers.set(user_id, fields.opt === VOTE_AGAINST ? VOTE_AGAINST : VOTE_FOR);
    sendToRoom(hall, table, Hall.closingVoteChanged, voteMessage(table, vote));
    if (fields.opt === VOTE_AGAINST) end(hall, table, ROOM_CONTINUES);
    else if (table.seats.every(({ uid }) => vote.answers.get(uid) === VOTE_FOR)) {
      vote.stop();
      vote.stop = clock.after(RESULT_TIME, () => end(hall, table, ROOM_ENDED));
    }
    return { bf_id };
  },

  requestClosingVote: ({ hall, player }) => {
    const table = ownTable(hall, player);
    const vote = table && votes.get(table);
    if (vote) hall.push(player.user_id, Hall.closingVoteChanged, voteMessage(table, vote));
    return {};
  },
};
