import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import { getNextStartTime, startsWithin } from '../../src/services/match/schedule.ts';
import type { HallServer } from '../HallServer.ts';
import { botIds, nextBot } from '../handlers/coinDesks.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { type Tournament, tournaments } from '../tables/tournaments.ts';
import { enrolledIn, isEnrolled, refundFee, waitingBots } from './enrolled.ts';
import { beginMatch, currentTournament } from './runningMatches.ts';
import { isTimed, scheduleOf } from './timed.ts';

/** Times around the enrolment for tournaments, in milliseconds. */
export const enrolmentDelays = {
  /** The time between two bots that enrol for the same tournament. */
  pace: 600,
  /** How long before a tournament starts its players can enter it. */
  entry: 60_000,
  /** The time from a change until the clients update their lists of tournaments. */
  count: 2000,
};

/** The tournament that each player has entered while waiting for its start, as template id by user id. */
export const enteredBy = perHall(() => new Map<number, number>());

/**
 * `starts` are the tournaments whose next start is already scheduled. `tags` are the categories of tournaments whose
 * number of players has changed since the last message about it.
 */
const pending = perHall(() => ({ starts: new Set<Tournament>(), tags: new Set<number>() }));

const realPlayersIn = (hall: HallServer, tournament: Tournament): Player[] =>
  enrolledIn(hall, tournament).flatMap((uid) => hall.players.find(uid) ?? []);

/**
 * Adds a player to the tournament. If it is full, they replace a bot. When the first real player enrols, bots follow.
 */
export function enrolPlayer(hall: HallServer, tournament: Tournament, player: Player): void {
  const uids = enrolledIn(hall, tournament);
  if (uids.length >= tournament.template.max)
    uids.splice(
      uids.findIndex((uid) => !hall.players.find(uid)),
      1,
    );

  const isFirst = !uids.length;
  uids.push(player.user_id);
  // The list of tournaments has already counted these bots.
  if (isFirst) uids.push(...botIds(waitingBots(tournament)));

  if (isTimed(tournament)) scheduleStart(hall, tournament);
  if (realPlayersIn(hall, tournament).length === 1) enrolBots(hall, tournament);
  updateEnrolment(hall, tournament);
}

/**
 * Sends the list of players to everybody who is enrolled. Tournaments without a set time start once there are enough
 * players.
 */
export function updateEnrolment(hall: HallServer, tournament: Tournament): void {
  const uids = enrolledIn(hall, tournament);
  const { match_temp_id: template_id, tag_id } = tournament.entry;
  const app_user_list = uids.map((app_user_id) => ({ app_user_id }));
  for (const uid of uids) hall.push(uid, Hall.tournamentEnrolmentsChanged, { template_id, app_user_list });
  scheduleListUpdate(hall, tag_id);

  const hasEnoughPlayers = uids.length >= tournament.template.min;
  if (isTimed(tournament) || !hasEnoughPlayers) return;

  // This also empties the list of enrolled players.
  const players = uids.splice(0);
  withdrawFromOthers(hall, players);
  beginMatch(hall, tournament, players);
}

/** Takes a player out of a tournament that hasn't started, and gives their fee back. */
export function withdrawPlayer(hall: HallServer, tournament: Tournament, player: Player): void {
  const uids = enrolledIn(hall, tournament);
  uids.splice(uids.indexOf(player.user_id), 1);
  refundFee(hall, player, tournament.entry.match_entry_id);
  updateEnrolment(hall, tournament);
}

/**
 * Called when a tournament starts. Takes its players out of all others that start as soon as they are full, because
 * nobody can play in two at once. They stay enrolled in those with a set time, because this one may be over by then.
 */
function withdrawFromOthers(hall: HallServer, uids: readonly number[]): void {
  for (const player of uids.flatMap((uid) => hall.players.find(uid) ?? [])) {
    for (const other of tournaments) {
      if (isEnrolled(hall, player, other) && !isTimed(other)) withdrawPlayer(hall, other, player);
    }
  }
}

/** Makes the clients of all players in the hall update their tournament lists. */
function scheduleListUpdate(hall: HallServer, tag_id: number): void {
  const { tags } = pending(hall);
  if (tags.has(tag_id)) return;

  tags.add(tag_id);
  clock.after(enrolmentDelays.count, () => {
    tags.delete(tag_id);
    for (const { user_id, place } of hall.players.playersInRoom(0))
      if (!place.desk_id) hall.push(user_id, Hall.tournamentListChanged, { tag_id });
  });
}

/**
 * Lets bots enrol as long as a real player is waiting. Tournaments with set times keep one place free until the start.
 */
function enrolBots(hall: HallServer, tournament: Tournament): void {
  clock.after(enrolmentDelays.pace, () => {
    const uids = enrolledIn(hall, tournament);
    const isPlayerWaiting = realPlayersIn(hall, tournament).length > 0;
    if (!isPlayerWaiting) {
      // The bots leave as well.
      uids.length = 0;
      return;
    }

    const isOnlyOnePlaceLeft = uids.length >= tournament.template.max - 1;
    if (isTimed(tournament) && isOnlyOnePlaceLeft) return;

    uids.push(nextBot(uids));
    updateEnrolment(hall, tournament);

    // If this bot completed the tournament, it has started, and the list is empty.
    const hasStarted = !uids.length;
    if (!hasStarted) enrolBots(hall, tournament);
  });
}

/** Notifies a player that they can enter their tournament now. */
function callPlayer(hall: HallServer, { entry }: Tournament, { user_id }: Player): void {
  hall.push(user_id, Hall.tournamentEntryOpened, { template_id: entry.match_temp_id });
}

/**
 * Calls a player again to a tournament that starts soon, in case they were disconnected at the first call or have
 * reloaded the page.
 */
export function remindOfStart(hall: HallServer, player: Player): void {
  for (const tournament of tournaments) {
    const isExpected = isTimed(tournament) && isEnrolled(hall, player, tournament);
    if (isExpected && startsWithin(scheduleOf(tournament), enrolmentDelays.entry)) callPlayer(hall, tournament, player);
  }
}

/** Schedules the next start, and calls the players one minute before it. */
function scheduleStart(hall: HallServer, tournament: Tournament): void {
  const { starts } = pending(hall);
  if (starts.has(tournament)) return;

  starts.add(tournament);
  const timeLeft = getNextStartTime(scheduleOf(tournament)) - clock.now();
  clock.after(Math.max(0, timeLeft - enrolmentDelays.entry), () => {
    for (const player of realPlayersIn(hall, tournament)) callPlayer(hall, tournament, player);
  });

  clock.after(timeLeft, () => {
    starts.delete(tournament);
    startTournament(hall, tournament);
  });
}

/**
 * Starts the tournament with the players who have entered and aren't in another one, and fills it up with bots. The
 * other players get their fee back.
 */
function startTournament(hall: HallServer, tournament: Tournament): void {
  const { entry, template } = tournament;
  const realPlayers = realPlayersIn(hall, tournament);
  enrolledIn(hall, tournament).length = 0;

  const entered = realPlayers.filter(({ user_id }) => enteredBy(hall).get(user_id) === entry.match_temp_id);
  for (const { user_id } of entered) enteredBy(hall).delete(user_id);
  const participants = entered.filter((player) => !currentTournament(hall, player));

  const others = realPlayers.filter((player) => !participants.includes(player));
  for (const player of others) {
    refundFee(hall, player, entry.match_entry_id);
    hall.push(player.user_id, Hall.tournamentCancelled, { template_id: entry.match_temp_id });
  }
  if (!participants.length) return;

  const uids = participants.map(({ user_id }) => user_id);
  withdrawFromOthers(hall, uids);
  beginMatch(hall, tournament, [...uids, ...botIds(template.max - uids.length)]);
}
