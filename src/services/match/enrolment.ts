import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { type EnrolList, type EntryCost, EntryCostType, type MatchRecord } from '../../core/wire/matchTypes.ts';
import { callApi } from '../../net/http/callApi.ts';
import { countOf } from '../player/me.ts';
import { fetchTournamentOf, matchService } from './matchService.ts';
import { invitations, matchState } from './matchState.ts';
import { getEntryID, getMatchTempID } from './records.ts';
import { startsWithin } from './schedule.ts';

/** How long before its start a tournament lets its players in, in milliseconds. */
const ENTRY_TIME = 60_000;

/** Fetches the tournaments that the player is enrolled in. If this fails, the last known ones are kept. */
export async function updateEnrollMatchList(): Promise<void> {
  matchState.enrollMatchlist = (await matchService.getEnrollMatchListMyself()) ?? matchState.enrollMatchlist;
}

/** Whether the player is in a tournament. */
export const isEnteredMatch = (): boolean => !!matchState.enrollMatchlist?.entered_template;

/** Whether the player has entered a tournament other than the one with this template ID. */
export function hasEnteredOther(templateId: number | undefined): boolean {
  const enteredTemplate = matchState.enrollMatchlist?.entered_template;
  return !!templateId && !!enteredTemplate && enteredTemplate !== templateId;
}

/** Whether the player can enrol in this tournament: they aren't playing in any, and aren't enrolled in this one yet. */
export function isMatchCanEnroll(record: MatchRecord): boolean {
  const { signed_template_list = [] } = matchState.enrollMatchlist ?? {};
  return !isEnteredMatch() && !signed_template_list.includes(getMatchTempID(record));
}

/** Whether the player has opened the server's invitation to this tournament. */
const isInvited = (record: MatchRecord) => invitations.open === getMatchTempID(record);

export function isCanEnterMatch(record: MatchRecord): boolean {
  return isInvited(record) || (!isMatchCanEnroll(record) && startsWithin(record, ENTRY_TIME));
}

/** Enters the tournament. Returns the server's response, or null if the player can't enter now. */
export async function enterMatch(record: MatchRecord) {
  if (!isCanEnterMatch(record)) return null;

  // An invitation allows only one attempt to enter.
  if (isInvited(record)) invitations.open = 0;

  // Fetch the tournament again, because a tournament that is held repeatedly may have a new entry ID by now.
  const latestRecord = await fetchTournamentOf(getMatchTempID(record));
  return latestRecord && matchService.enterMatch(getEntryID(latestRecord));
}

/**
 * Returns the items that the player has to pay to enter a tournament: all of them or, if any one is enough, the first
 * that the player can afford.
 */
export function getEnrollCost({ type, cost }: EntryCost): EntryCost['cost'] {
  if (type !== EntryCostType.ANY_ITEM) return cost;

  const affordableItem = cost.find(({ prop_id, num }) => num <= countOf(prop_id));
  return affordableItem ? [affordableItem] : [];
}

export interface ListedMatch {
  matchlist: EnrolList | null;
  templateinfo: MatchRecord;
}

/**
 * Returns the tournaments that are listed under a tag, in the tag's order, without those that the server refuses.
 * Returns null if there are none because responses are missing.
 */
export async function getAllMatchListInfo(
  tag: { match_entry_list?: number[] } | null,
  maxAgeSeconds?: number,
): Promise<ListedMatch[] | null> {
  if (!tag) return [];

  await updateEnrollMatchList();
  // Doesn't wait for each response before sending the next request, which would take long on a slow connection.
  const requests = (tag.match_entry_list ?? []).map((entry) =>
    retryUntilReply(() => matchService.getMatchInfoByMatchID_new(entry, null, maxAgeSeconds)),
  );
  const responses = await Promise.all(requests);
  const isResponseMissing = responses.includes(null);
  const records = responses.map(successOrNull).filter((record) => record !== null);
  const matches = records.map((templateinfo) => ({ matchlist: matchState.enrollMatchlist, templateinfo }));

  const hasFailed = isResponseMissing && !matches.length;
  return hasFailed ? null : matches;
}

/** Sends a verification code to the phone number at which the winner of a tournament can be reached. */
export async function requestSMS(tel: string, onSent: () => void, onFailed: () => void): Promise<void> {
  const reply = await callApi(Api.sendTournamentCode, { tel });
  if (reply?.status === 0) onSent();
  else onFailed();
}
