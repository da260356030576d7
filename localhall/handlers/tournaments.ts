import { clock } from '../../src/engine/clock.ts';
import type { EntryCost } from '../../src/services/match/matchTypes.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import type { Player } from '../Players.ts';
import { listIn, perHall } from '../perHall.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { MatchError } from '../tables/matchErrors.ts';
import { type Tournament, tags, tournaments } from '../tables/tournaments.ts';
import { give, take } from './bagItems.ts';
import { computers } from './coinDesks.ts';
import { beginMatch, feesOf, playedBy } from './runningMatches.ts';

/** Milliseconds from one computer player who enrols to the next. */
export const crowd = { pace: 600 };

/** Who is enrolled, by entry id. */
const listsOf = perHall(() => new Map<number, number[]>());

function enrolledIn(hall: HallServer, { entry }: Tournament): number[] {
  return listIn(listsOf(hall), entry.match_entry_id);
}

const findEntry = (id: number) => tournaments.find(({ entry }) => entry.match_entry_id === id);

function recordOf(hall: HallServer, tournament: Tournament) {
  const { entry, template } = tournament;
  const signed_num = enrolledIn(hall, tournament).length;
  return { is_free: 0, match_entry_conf: entry, match_template_conf: { template: { ...template, signed_num } } };
}

/** False when the player can't pay. */
function pay(hall: HallServer, player: Player, { entry }: Tournament): boolean {
  const { cost } = JSON.parse(entry.join_deduct_id) as EntryCost;
  const fee = cost.map(({ prop_id, num: prop_num }) => ({ prop_id, prop_num }));
  if (!take(hall, player, fee)) return false;
  feesOf(player)[entry.match_entry_id] = fee;
  return true;
}

function payBack(hall: HallServer, player: Player, entryId: number): void {
  const fees = feesOf(player);
  give(hall, player, fees[entryId] ?? []);
  delete fees[entryId];
}

/** A tournament doesn't outlast the server, but what was paid for it does. */
export const events: PlayerEvents = {
  entered: (hall, player) => {
    if (playedBy(hall, player)) return;
    for (const entry of Object.keys(feesOf(player)).map(Number)) {
      if (!listIn(listsOf(hall), entry).includes(player.user_id)) payBack(hall, player, entry);
    }
  },
};

/** Begins when it is full, else tells who is there. */
function update(hall: HallServer, tournament: Tournament): void {
  const uids = enrolledIn(hall, tournament);
  for (const uid of uids) hall.push(uid, 48201, { app_user_list: uids.map((app_user_id) => ({ app_user_id })) });
  if (uids.length === tournament.template.min) beginMatch(hall, tournament, uids.splice(0));
}

/** Computer players come as long as a player waits. */
function attract(hall: HallServer, tournament: Tournament): void {
  clock.after(crowd.pace, () => {
    const uids = enrolledIn(hall, tournament);
    if (!uids.some((uid) => hall.players.find(uid))) {
      uids.length = 0;
      return;
    }
    uids.push(...computers(1));
    update(hall, tournament);
    if (uids.length) attract(hall, tournament);
  });
}

export const handlers: Handlers = {
  148101: () => ({
    match_tag_list: tags.map(({ tag_id }) => ({
      tag_id,
      match_entry_list: tournaments
        .filter(({ entry }) => entry.tag_id === tag_id)
        .map(({ entry }) => entry.match_entry_id),
    })),
  }),

  148102: ({ fields }) => {
    const tag = tags.find(({ tag_id }) => tag_id === fields.tag_id);
    return tag ? { tag } : refuse(MatchError.NO_SUCH_MATCH);
  },

  148103: ({ hall, fields: { entry_id, template_id } }) => {
    const tournament = tournaments.find(({ entry }) =>
      entry_id ? entry.match_entry_id === entry_id : entry.match_temp_id === template_id,
    );
    return tournament ? recordOf(hall, tournament) : refuse(MatchError.NO_SUCH_MATCH);
  },

  148104: ({ hall, player, fields }) => {
    const tournament = findEntry(fields.entry_id);
    if (!tournament) return refuse(MatchError.NO_SUCH_MATCH);
    const uids = enrolledIn(hall, tournament);
    if (uids.includes(player.user_id) || playedBy(hall, player)) return refuse(MatchError.ENROLLED);
    if (!pay(hall, player, tournament)) return refuse(MatchError.TOO_EXPENSIVE);
    uids.push(player.user_id);
    if (uids.length === 1) attract(hall, tournament);
    update(hall, tournament);
    return {};
  },

  // Who is enrolled is taken to his table by himself.
  148105: ({ hall, player, fields }) => {
    const tournament = findEntry(fields.entry_id);
    const isIn = tournament && enrolledIn(hall, tournament).includes(player.user_id);
    return isIn ? {} : refuse(MatchError.NOT_ENROLLED);
  },

  148106: ({ hall, player, fields }) => {
    const tournament = findEntry(fields.entry_id);
    if (!tournament) return refuse(MatchError.NO_SUCH_MATCH);
    if (playedBy(hall, player)) return refuse(MatchError.BEGINS);
    const uids = enrolledIn(hall, tournament);
    if (!uids.includes(player.user_id)) return refuse(MatchError.NOT_ENROLLED);
    uids.splice(uids.indexOf(player.user_id), 1);
    payBack(hall, player, fields.entry_id);
    update(hall, tournament);
    return {};
  },

  148107: ({ hall, player }) => {
    const enrolled = tournaments.filter((tournament) => enrolledIn(hall, tournament).includes(player.user_id));
    const entered_template = playedBy(hall, player)?.entry.match_temp_id ?? 0;
    return { signed_template_list: enrolled.map(({ entry }) => entry.match_temp_id), entered_template };
  },

  // No streamer has a tournament here.
  148122: () => refuse(MatchError.NO_SUCH_MATCH),
};
