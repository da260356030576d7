import type { Challenge } from '../../src/core/wire/hall/makeTenVersus.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import { ChallengeStatus } from '../../src/puzzles/maketen/versus/Challenge.ts';
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';
import { deskOf, isInTournament } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { perHall } from '../perHall.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { MakeTenError } from '../tables/makeTenErrors.ts';
import { isBot } from './coinDesks.ts';
import { openMakeTen } from './makeTenDesks.ts';

/** How long a bot takes to accept a challenge, in milliseconds. */
const ACCEPT_DELAY = 2500;
/** How long both players are told that the game is about to begin, in milliseconds. */
const START_DELAY = 3000;

/** The open challenge of each challenger, by user id. */
const challengesOf = perHall(() => new Map<number, Omit<Challenge, 'opt'>>());

function sendChallenge(hall: HallServer, challenge: Omit<Challenge, 'opt'>, opt: number, ...uids: number[]): void {
  for (const uid of uids) hall.push(uid, Hall.revengeChanged, { ...challenge, opt });
}

function acceptChallenge(hall: HallServer, challenge: Omit<Challenge, 'opt'>): void {
  const { source_user_id, target_user_id, room_id } = challenge;
  if (!challengesOf(hall).delete(source_user_id)) return;

  sendChallenge(hall, challenge, ChallengeStatus.accepted, source_user_id);
  clock.after(START_DELAY, () => {
    const uids = [source_user_id, target_user_id];
    const users = uids.flatMap((uid) => hall.players.find(uid) ?? []);
    // A player may have sat down elsewhere in the meantime, or their tournament may have begun.
    if (users.some((user) => deskOf(hall, user) || isInTournament(user))) return;
    openMakeTen(hall, room_id, users, uids.filter(isBot));
  });
}

export const events: PlayerEvents = {
  /** Refuses the open challenges to a player who has disconnected, because the challengers would wait in vain. */
  left: (hall, { user_id }) => {
    for (const challenge of [...challengesOf(hall).values()]) {
      if (challenge.target_user_id !== user_id) continue;
      challengesOf(hall).delete(challenge.source_user_id);
      sendChallenge(hall, challenge, ChallengeStatus.refused, challenge.source_user_id);
    }
  },
};

export const handlers: Handlers = {
  requestRevenge: ({ hall, player, fields: { target_user_id, room_id } }) => {
    const isAvailable = isBot(target_user_id) || hall.isOnline(target_user_id);
    if (!isAvailable || target_user_id === player.user_id || room_id !== C10TTL_MODE.FIGHT)
      return refuse(MakeTenError.NOT_THERE);

    const challenge = { source_user_id: player.user_id, target_user_id, room_id };
    challengesOf(hall).set(player.user_id, challenge);

    if (!isBot(target_user_id)) {
      sendChallenge(hall, challenge, ChallengeStatus.asked, target_user_id);
      return {};
    }

    clock.after(ACCEPT_DELAY, () => {
      const isStillOpen = challengesOf(hall).get(player.user_id) === challenge;
      if (isStillOpen) acceptChallenge(hall, challenge);
    });

    return {};
  },

  // The challenger can cancel the challenge; the challenged player can accept or refuse it.
  answerRevenge: ({ hall, player: { user_id }, fields: { source_user_id, target_user_id, opt } }) => {
    const challenge = challengesOf(hall).get(source_user_id);
    if (challenge?.target_user_id !== target_user_id) return refuse(MakeTenError.NOT_THERE);

    if (opt === ChallengeStatus.cancelled) {
      if (user_id !== source_user_id) return refuse(MakeTenError.NOT_THERE);
      challengesOf(hall).delete(source_user_id);
      sendChallenge(hall, challenge, opt, target_user_id);
      return {};
    }

    if (user_id !== target_user_id) return refuse(MakeTenError.NOT_THERE);
    if (opt === ChallengeStatus.accepted) {
      // The challenger may have closed the game while waiting. The other player would have no opponent.
      if (!isBot(source_user_id) && !hall.isOnline(source_user_id)) return refuse(MakeTenError.NOT_THERE);
      acceptChallenge(hall, challenge);
      return {};
    }

    challengesOf(hall).delete(source_user_id);
    sendChallenge(hall, challenge, opt, source_user_id);
    return {};
  },
};
