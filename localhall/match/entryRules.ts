import type { EntryCost, SignUp } from '../../src/core/wire/matchTypes.ts';
import { startsWithin } from '../../src/services/match/schedule.ts';
import type { HallServer } from '../HallServer.ts';
import { takeItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { MatchError } from '../tables/matchErrors.ts';
import { type Tournament, tournaments } from '../tables/tournaments.ts';
import { enrolledIn, feesOf, freeEntriesLeft, isEnrolled, useFreeEntry } from './enrolled.ts';
import { isOpen, isTimed, scheduleOf } from './timed.ts';

/**
 * If another of the player's tournaments starts within this time, they are warned before they enrol. In milliseconds.
 */
const WARNING_TIME = 5 * 60_000;
/** What a tournament requires of its players, as listed in the `type` of `SignUp`. */
const Condition = { VIP_LEVEL: '1', ACCOUNT_LEVEL: '2' } as const;
/** The `type` of `EntryCost` if the player pays with one of the listed items. Otherwise, they pay with all of them. */
const ONE_OF_ITEMS = 1;

/** Players who were warned that another of their tournaments starts soon. If they try to enrol again, they succeed. */
const warnedPlayers = perHall(() => new Set<number>());

/**
 * Returns the error id if the player can't enrol now; 0 if they can. If another of their tournaments starts soon, they
 * are warned once, and can enrol with the next attempt.
 */
export function entryErrorOf(hall: HallServer, player: Player, tournament: Tournament): number {
  if (!meetsConditions(player, JSON.parse(tournament.entry.sign_up))) return MatchError.NOT_FIT;
  if (!isOpen(tournament)) return MatchError.NOT_OPEN;
  if (isFull(hall, tournament)) return MatchError.FULL;

  const wasWarned = warnedPlayers(hall).delete(player.user_id);
  if (wasWarned || !hasMatchSoon(hall, player)) return 0;

  warnedPlayers(hall).add(player.user_id);

  return MatchError.OTHER_IS_NEAR;
}

/** Whether players have taken all places. Bots only take those that are left when the tournament starts. */
function isFull(hall: HallServer, tournament: Tournament): boolean {
  const players = enrolledIn(hall, tournament).filter((uid) => hall.players.find(uid));
  return players.length >= tournament.template.max;
}

function meetsConditions({ user }: Player, { type, vip, exp }: SignUp): boolean {
  const conditions = type.split(',');
  const isWithin = (value: unknown, [lowest, highest]: readonly number[] = []) =>
    Number(value ?? 0) >= lowest! && Number(value ?? 0) <= highest!;
  if (conditions.includes(Condition.VIP_LEVEL) && !isWithin(user.vip_level, vip)) return false;
  if (conditions.includes(Condition.ACCOUNT_LEVEL) && !isWithin(user.account_level, exp)) return false;
  return true;
}

const hasMatchSoon = (hall: HallServer, player: Player) =>
  tournaments.some(
    (other) => isTimed(other) && isEnrolled(hall, player, other) && startsWithin(scheduleOf(other), WARNING_TIME),
  );

/** Takes the fee from the player, or uses a free entry. Returns false if the player can't pay. */
export function payFee(hall: HallServer, player: Player, tournament: Tournament): boolean {
  const { match_entry_id, join_deduct_id } = tournament.entry;
  if (freeEntriesLeft(player, tournament)) {
    useFreeEntry(player, tournament);
    feesOf(player)[match_entry_id] = [];
    return true;
  }

  const { type, cost } = JSON.parse(join_deduct_id) as EntryCost;
  const items = cost.map(({ prop_id, num: prop_num }) => ({ prop_id, prop_num }));
  const possiblePayments = type === ONE_OF_ITEMS ? items.map((item) => [item]) : [items];
  for (const payment of possiblePayments) {
    if (!takeItems(hall, player, payment)) continue;
    feesOf(player)[match_entry_id] = payment;
    return true;
  }

  return false;
}
