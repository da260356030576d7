import { RoomState } from '../../src/core/wire/hall/friendsRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { findDesk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, seconds } from '../Players.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { finishRoom } from './friendsHands.ts';
import {
  closeRoom,
  leaveRoom,
  ownTable,
  removeMember,
  seatOf,
  sendToRoom,
  type Table,
  tableOf,
} from './friendsRooms.ts';

/** A vote on whether to end the room. */
interface Vote {
  apply_uid: number;
  /** When the vote on ending the room is over, as a timestamp in seconds. */
  end: number;
  /** Votes by user id: 1 is for ending the room, 2 against it. */
  answers: Map<number, number>;
  stop: Stop;
}

/** Values of `opt` in `voteOnClosingRoom`. */
const REQUEST_END = 0;
const VOTE_FOR = 1;
const VOTE_AGAINST = 2;
/** Results of a vote on whether a friend room ends. */
const ROOM_CONTINUES = 1;
const ROOM_ENDED = 2;
/** How long players can vote on ending their friend room, in seconds. */
const VOTE_TIME = 60;
/** How long a unanimous vote is shown before the room ends, in milliseconds. */
const RESULT_TIME = 1500;

const votes = new WeakMap<Table, Vote>();

function startVote(hall: HallServer, table: Table, apply_uid: number): Vote {
  // Players who haven't voted by the end count as agreeing.
  const stop = clock.after(VOTE_TIME * 1000, () => endVote(hall, table, ROOM_ENDED));
  const bots = table.seats.filter(({ uid }) => !hall.players.find(uid));
  const answers = new Map(bots.map(({ uid }) => [uid, VOTE_FOR]));
  const vote = { apply_uid, end: seconds() + VOTE_TIME, answers, stop };
  votes.set(table, vote);

  return vote;
}

function endVote(hall: HallServer, table: Table, result: typeof ROOM_CONTINUES | typeof ROOM_ENDED): void {
  votes.get(table)?.stop();
  votes.delete(table);
  // The last hand may have ended the room in the meantime.
  if (table.room.state === RoomState.OVER) return;

  if (result === ROOM_ENDED) endRoomEarly(hall, table);
  else sendToRoom(hall, table, Hall.closingVoteEnded, { state: result });
}

/** Ends a room before its last hand. If hands were played, the players see their total scores. */
function endRoomEarly(hall: HallServer, table: Table): void {
  const hands = findDesk(hall, table.room.bf_id)?.scores ?? [];
  if (hands.length) {
    finishRoom(hall, table, hands);
    return;
  }

  sendToRoom(hall, table, Hall.closingVoteEnded, { state: ROOM_ENDED });
  closeRoom(hall, table);
}

/**
 * Called when a tournament begins. Otherwise, the friends' next hand would take the player away from it. If the friends
 * are already playing, their room ends, because they can't go on without the player.
 */
export function leaveForTournament(hall: HallServer, player: Player): void {
  const table = ownTable(hall, player);
  if (!table) return;

  const isPlaying = !!seatOf(table, player) && table.room.state === RoomState.PLAYING;
  if (!isPlaying) {
    leaveRoom(hall, table, player);
    return;
  }

  // Removed first, so that the end of the room isn't shown to the player while the tournament opens.
  removeMember(hall, table, player.user_id);
  endRoomEarly(hall, table);
}

/**
 * Stores a player's vote on ending the room. The room continues after one vote against it, and ends if all players
 * agree.
 */
function castVote(hall: HallServer, table: Table, vote: Vote, uid: number, choice: number): void {
  vote.answers.set(uid, choice === VOTE_AGAINST ? VOTE_AGAINST : VOTE_FOR);
  sendToRoom(hall, table, Hall.closingVoteChanged, voteMessage(table, vote));

  if (choice === VOTE_AGAINST) {
    endVote(hall, table, ROOM_CONTINUES);
    return;
  }

  const isUnanimous = table.seats.every((seat) => vote.answers.get(seat.uid) === VOTE_FOR);
  if (!isUnanimous) return;

  // The players see the result for a moment before the room ends.
  vote.stop();
  vote.stop = clock.after(RESULT_TIME, () => endVote(hall, table, ROOM_ENDED));
}

const voteMessage = (table: Table, { end, apply_uid, answers }: Vote) => ({
  time: end - seconds(),
  apply_uid,
  room_user: table.seats.map(({ uid }) => ({ uid, state: answers.get(uid) ?? 0 })),
});

export const handlers: Handlers = {
  // A player requests the end of the room, or votes on it. Before the first hand, the owner can end the room alone.
  voteOnClosingRoom: (call) => {
    const { hall, player, fields } = call;
    const { user_id } = player;
    const table = tableOf(call);
    if (!table) return refuse(FriendsError.NO_SUCH_ROOM);

    const { bf_id, owner_id, state } = table.room;
    const requestsEnd = fields.opt === REQUEST_END;
    if (state === RoomState.WAITING) {
      if (owner_id !== user_id || !requestsEnd) return refuse(FriendsError.NOT_OWNER);
      endVote(hall, table, ROOM_ENDED);
      return { bf_id };
    }

    if (!seatOf(table, player)) return refuse(FriendsError.NOT_SEATED);

    const runningVote = votes.get(table);
    if (!runningVote) {
      if (!requestsEnd) return refuse(FriendsError.NOT_SEATED);
      castVote(hall, table, startVote(hall, table, user_id), user_id, VOTE_FOR);
      return { bf_id };
    }

    // A player who has closed the vote's window can open it again by requesting the end once more.
    if (requestsEnd) hall.push(user_id, Hall.closingVoteChanged, voteMessage(table, runningVote));
    else castVote(hall, table, runningVote, user_id, fields.opt);

    return { bf_id };
  },

  requestClosingVote: ({ hall, player }) => {
    const table = ownTable(hall, player);
    const vote = table && votes.get(table);
    if (vote) hall.push(player.user_id, Hall.closingVoteChanged, voteMessage(table, vote));
    return {};
  },
};
