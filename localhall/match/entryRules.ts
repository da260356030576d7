import type { EntryCost, SignUp } from '../../src/core/wire/matchTypes.ts';
import { isMatchRegularCanEnroll, startsWithin } from '../../src/services/match/schedule.ts';
import type { HallServer } from '../HallServer.ts';
import { takeItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { MatchError } from '../tables/matchErrors.ts';
import { type Tournament, tournaments } from '../tables/tournaments.ts';
import { enrolledIn, feesOf, freeEntriesLeft, useFreeEntry } from './enrolled.ts';
import { isTimed, scheduleOf } from './timed.ts';

const WARNING_TIME = 5 * 60_000;

/** Players who were warned that another of their tournaments starts soon. Their next attempt succeeds. */
const warnedPlayers = perHall(() => new Set<number>());

/** The error id if the player can't enrol now; 0 if they can. */
export function entryErrorOf(hall: HallServer, player: Player, tournament: Tournament): number {
  if (!meetsConditions(player, JSON.parse(tournament.entry.sign_up))) return MatchError.NOT_FIT;
  if (isTimed(tournament) && !isMatchRegularCanEnroll(scheduleOf(tournament))) {
    return MatchError.NOT_OPEN;
  }
  if (warnedPlayers(hall).delete(player.user_id) || !hasMatchSoon(hall, player)) return 0;
  warnedPlayers(hall).add(player.user_id);
  return MatchError.OTHER_IS_NEAR;
}

function meetsConditions({ user }: Player, { type, vip, exp }: SignUp): boolean {
  const conditions = type.split(',');
  const isWithin = (value: unknown, [lowest, highest]: readonly number[] = []) =>
    Number(value ?? 0) >= lowest! && Number(value ?? 0) <= highest!;
  return (
    (!conditions.includes('1') || isWithin(user.vip_level, vip)) &&
    (!conditions.includes('2') || isWithin(user.account_level, exp))
  );
}

const hasMatchSoon = (hall: HallServer, player: Player) =>
  tournaments.some(
    (other) =>
      isTimed(other) &&
      enrolledIn(hall, other).includes(player.user_id) &&
      startsWithin(scheduleOf(other), WARNING_TIME),
  );

/** Returns false if the player can't pay. */
export function payFee(hall: HallServer, player: Player, tournament: Tournament): boolean {
  const { match_entry_id, join_deduct_id } = tournament.entry;
  const { type, cost } = JSON.parse(join_deduct_id) as EntryCost;
  const fees = cost.map(({ prop_id, num: prop_num }) => ({ prop_id, prop_num }));
  if (freeEntriesLeft(player, tournament)) {
    useFreeEntry(player, tournament);
    feesOf(player)[match_entry_id] = [];
    return true;
  }
  // With type 1, the player pays with the first item that they have enough of; otherwise with all of them.
  const options = type === 1 ? fees.map((fee) => [fee]) : [fees];
  const paid = options.find((option) => takeItems(hall, player, option));
  if (paid) feesOf(player)[match_entry_id] = paid;
  return !!paid;
}
