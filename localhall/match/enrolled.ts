import type { MatchRecord } from '../../src/core/wire/matchTypes.ts';
import { ChangeReason } from '../changeReasons.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems, type Prop } from '../handlers/bagItems.ts';
import { recordChanges } from '../itemRecords.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { listIn, perHall } from '../perHall.ts';
import type { Tournament } from '../tables/tournaments.ts';
import { isOpen } from './timed.ts';

/** User ids of the enrolled players, by the tournament's entry id. */
const listsOf = perHall(() => new Map<number, number[]>());

/** User ids of everybody who is enrolled in the tournament, including bots. */
export const enrolledIn = (hall: HallServer, { entry }: Tournament): number[] =>
  listIn(listsOf(hall), entry.match_entry_id);

export const isEnrolled = (hall: HallServer, player: Player, tournament: Tournament): boolean =>
  enrolledIn(hall, tournament).includes(player.user_id);

/**
 * The number of bots that wait for a tournament in which no player is enrolled yet. It changes every minute, and at
 * least half of the places are free.
 */
export function waitingBots(tournament: Tournament): number {
  if (!isOpen(tournament)) return 0;
  const { entry, template } = tournament;
  const minute = Math.floor(seconds() / 60);
  return 1 + (((entry.match_entry_id * 37 + minute * 7) % 97) % (template.min / 2));
}

/**
 * The fees that the player has paid for tournaments that they haven't finished yet, by entry id. The list is empty for
 * a free entry.
 */
export const feesOf = (player: Player) => playerData<Record<number, Prop[]>>(player, 'matchFees', () => ({}));

/** Gives back what the player has paid for a tournament, or their free entry. */
export function refundFee(hall: HallServer, player: Player, entryId: number): void {
  const fees = feesOf(player);
  const paidItems = fees[entryId];
  delete fees[entryId];
  if (!paidItems) return;

  const usedEntries = freeEntries(player);
  const wasFree = !paidItems.length;
  if (wasFree) {
    if (usedEntries[entryId]) usedEntries[entryId]--;
    return;
  }

  recordChanges(hall, player, ChangeReason.TOURNAMENT, () => addItems(hall, player, paidItems));
}

/** How many times the player has entered for free, by entry id. */
const freeEntries = (player: Player) => playerData<Record<number, number>>(player, 'freeMatches', () => ({}));

export const freeEntriesLeft = (player: Player, { entry, free = 0 }: Tournament): number =>
  Math.max(0, free - (freeEntries(player)[entry.match_entry_id] ?? 0));

export function useFreeEntry(player: Player, { entry }: Tournament): void {
  const used = freeEntries(player);
  used[entry.match_entry_id] = (used[entry.match_entry_id] ?? 0) + 1;
}

/** The tournament's data for this player, with the free entries they have left. */
export function recordOf(hall: HallServer, player: Player, tournament: Tournament): Omit<MatchRecord, 'ret'> {
  const { entry, template } = tournament;
  const entriesLeft = freeEntriesLeft(player, tournament);
  const isFree = entriesLeft === Number.POSITIVE_INFINITY;
  return {
    is_free: isFree ? 1 : 0,
    match_entry_conf: { ...entry, free_num: isFree ? 0 : entriesLeft },
    match_template_conf: {
      template: { ...template, signed_num: enrolledIn(hall, tournament).length || waitingBots(tournament) },
    },
  };
}
