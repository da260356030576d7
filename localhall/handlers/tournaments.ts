/*
 * Lists the tournaments and takes a player through them: enrolling for a fee, entering one that
 * starts at a set time, or withdrawing before it begins. Requests name a tournament by its entry
 * id, its template id or a streamer's code, and each handler looks up the row first. Enrolments
 * and entries are looked up per hall, while the fees paid are looked up by player, which is why
 * the login event compares the two.
 */
import { ChangeReason } from '../changeReasons.ts';
import { type Handlers, refuse } from '../handler.ts';
import { recordChanges } from '../itemRecords.ts';
import { feesOf, isEnrolled, recordOf, refundFee } from '../match/enrolled.ts';
import { enrolPlayer, enteredBy, withdrawPlayer } from '../match/enrolment.ts';
import { entryErrorOf, payFee } from '../match/entryRules.ts';
import { currentTournament } from '../match/runningMatches.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { MatchError } from '../tables/matchErrors.ts';
import { type Tournament, tags, tournaments } from '../tables/tournaments.ts';

const findByEntryId = (id: number) => tournaments.find(({ entry }) => entry.match_entry_id === id);

/** Streamers' tournaments aren't in the public lists; players find them by the streamer's code. */
const findByCode = (anchorCode: number) => tournaments.find(({ code }) => code === anchorCode);

/**
 * Keeps the order of the table, and gives an empty list if nothing matches, for example for an
 * unknown streamer's code.
 */
const entriesOf = (isListed: (tournament: Tournament) => boolean) =>
  tournaments.filter(isListed).map(({ entry }) => entry.match_entry_id);

/** Enrolments don't survive a server restart, but the fees paid for them do, so they are refunded at the next login. */
export const events: PlayerEvents = {
  entered: (hall, player) => {
    // A player who is in a running tournament gets nothing back here, not even fees for other
    // tournaments.
    if (currentTournament(hall, player)) return;
    // The fees are keyed by entry id, and object keys are strings, so they become numbers again
    // for the lookup. The list of keys is made before the loop, so a refund can't disturb it.
    for (const entry of Object.keys(feesOf(player)).map(Number)) {
      const tournament = findByEntryId(entry);
      // A fee is also refunded if its tournament is no longer in the table.
      if (!tournament || !isEnrolled(hall, player, tournament)) refundFee(hall, player, entry);
    }
  },
};

export const handlers: Handlers = {
  getTournaments: ({ fields: { anchor_code } }) => ({
    match_tag_list: anchor_code
      ? [{ tag_id: 0, match_entry_list: entriesOf(({ code }) => code === anchor_code) }]
      : tags.map(({ tag_id }) => ({ tag_id, match_entry_list: entriesOf(({ entry }) => entry.tag_id === tag_id) })),
  }),

  getTournamentTag: ({ fields }) => {
    const tag = tags.find(({ tag_id }) => tag_id === fields.tag_id);
    return tag ? { tag } : refuse(MatchError.NO_SUCH_MATCH);
  },

  getTournament: ({ hall, player, fields: { entry_id, template_id } }) => {
    // An entry id takes precedence. The template id counts only if the entry id is 0 or absent,
    // and then the first tournament with that template is used.
    const tournament = tournaments.find(({ entry }) =>
      entry_id ? entry.match_entry_id === entry_id : entry.match_temp_id === template_id,
    );
    return tournament ? recordOf(hall, player, tournament) : refuse(MatchError.NO_SUCH_MATCH);
  },

  enrolInTournament: ({ hall, player, fields: { entry_id, anchor_code } }) => {
    const tournament = anchor_code ? findByCode(anchor_code) : findByEntryId(entry_id);
    if (!tournament) return refuse(MatchError.NO_SUCH_MATCH);
    // Checked before the payment, so that a repeated request doesn't cost a second fee. Being in
    // any running tournament blocks a new enrolment too.
    if (isEnrolled(hall, player, tournament) || currentTournament(hall, player)) return refuse(MatchError.ENROLLED);

    const refusal = entryErrorOf(hall, player, tournament);
    if (refusal) return refuse(refusal);

    // Paying is the last step that can be refused. Any new condition belongs above it, or a
    // refused player would lose the fee.
    const isPaid = recordChanges(hall, player, ChangeReason.TOURNAMENT, () => payFee(hall, player, tournament));
    if (!isPaid) return refuse(MatchError.TOO_EXPENSIVE);

    enrolPlayer(hall, tournament, player);

    return { entry_id: tournament.entry.match_entry_id };
  },

  // Enters a tournament that starts at a set time. Enrolled players who haven't entered by the start get their fee
  // back.
  enterTournament: ({ hall, player, fields }) => {
    const tournament = findByEntryId(fields.entry_id);
    if (!tournament || !isEnrolled(hall, player, tournament)) return refuse(MatchError.NOT_ENROLLED);
    // Stores the template id, not the entry id, so comparisons with this map must use
    // `match_temp_id`.
    enteredBy(hall).set(player.user_id, tournament.entry.match_temp_id);
    return {};
  },

  leaveTournament: ({ hall, player, fields }) => {
    const tournament = findByEntryId(fields.entry_id);
    if (!tournament) return refuse(MatchError.NO_SUCH_MATCH);

    const isEntered = enteredBy(hall).get(player.user_id) === tournament.entry.match_temp_id;
    // Any running tournament prevents leaving, not just the one in the request. This comes before
    // the enrolment check, so a player in a match is told that it has begun.
    if (currentTournament(hall, player) || isEntered) return refuse(MatchError.BEGINS);

    if (!isEnrolled(hall, player, tournament)) return refuse(MatchError.NOT_ENROLLED);

    withdrawPlayer(hall, tournament, player);

    return {};
  },

  getOwnEnrolments: ({ hall, player }) => {
    const enrolled = tournaments.filter((tournament) => isEnrolled(hall, player, tournament));
    // A running tournament takes precedence over one that the player has entered; 0 means neither.
    const runningTemplate = currentTournament(hall, player)?.entry.match_temp_id;
    return {
      signed_template_list: enrolled.map(({ entry }) => entry.match_temp_id),
      entered_template: runningTemplate ?? enteredBy(hall).get(player.user_id) ?? 0,
    };
  },

  getStreamerTournament: ({ hall, player, fields }) => {
    const tournament = findByCode(fields.anchor_code);
    return tournament ? recordOf(hall, player, tournament) : refuse(MatchError.NO_SUCH_MATCH);
  },
};
