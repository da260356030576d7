import { ageInSeconds } from '../../core/cache/ageInSeconds.ts';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { clock } from '../../engine/clock.ts';
import { request } from '../../net/request.ts';

declare module '../../hub.ts' {
  interface Hub {
    matchService: typeof matchService;
  }
}

/** The latest response to each request sent with `requestCached`, and when it arrived. */
const cachedReplies = new Map<string, { reply: { ret: number } | null; time: number }>();

/** Requests sent with `requestCached` that are waiting for their response. */
const pendingRequests = new Map<string, Promise<{ ret: number } | null>>();

/**
 * Reuses a successful response for `maxAgeSeconds`, because windows send the same request in quick succession. Pending
 * requests are shared, too, unless `maxAgeSeconds` is 0, because their responses may already be outdated.
 */
async function requestCached<Reply extends { ret: number }>(
  requestKey: string,
  maxAgeSeconds: number,
  send: () => Promise<Reply | null>,
): Promise<Reply | null> {
  const key = `${requestKey}_${globalData.matchID}`;
  const cachedReply = findCachedReply(key, maxAgeSeconds);
  if (cachedReply) return cachedReply as Reply;

  const mayShareRequest = maxAgeSeconds > 0;
  const sharedRequest = mayShareRequest ? pendingRequests.get(key) : undefined;
  const pendingRequest = (sharedRequest as Promise<Reply | null> | undefined) ?? send();
  pendingRequests.set(key, pendingRequest);

  const reply = await pendingRequest;
  cachedReplies.set(key, { reply, time: clock.now() });
  // Keep the entry if a newer request has replaced this one.
  if (pendingRequests.get(key) === pendingRequest) pendingRequests.delete(key);

  return reply;
}

/** Returns the latest response to a request, or null if it is too old or wasn't successful. */
function findCachedReply(key: string, maxAgeSeconds: number): { ret: number } | null {
  const cached = cachedReplies.get(key);
  const isRecentEnough = !!cached && ageInSeconds(cached.time) <= maxAgeSeconds;
  return isRecentEnough ? successOrNull(cached.reply) : null;
}

/**
 * Requests about tournaments. Unless stated otherwise, they return the server's response unchanged, or null without
 * one.
 */
export const matchService = {
  /**
   * Returns the tournaments that are offered, by tag. Returns null if the request failed; the player only sees an error
   * if the server has refused it.
   */
  async getMatchList_new(anchor_code = 0) {
    const load = () => request(Hall.getTournaments, { apk_id: AppConfig.ApkID, anchor_code });
    return successOrShowRefusal(await retryUntilReply(load));
  },

  /** Fetches the name and picture of a tag that groups tournaments. Rejects if the request failed. */
  async getTagInfoByTagID_new(tag_id: number) {
    const reply = successOrShowRefusal(await retryUntilReply(() => request(Hall.getTournamentTag, { tag_id })));
    if (!reply) throw new Error(`no tag ${tag_id}`);
    return reply.tag;
  },

  /** Fetches a tournament by its entry ID or, if that is missing, by its template ID. */
  getMatchInfoByMatchID_new: (entry_id?: number | null, template_id?: number | null, maxAgeSeconds = 3) =>
    requestCached(`GET_MATCH_TEMP_${entry_id}_${template_id}`, maxAgeSeconds, () =>
      request(Hall.getTournament, { entry_id: entry_id ?? undefined, template_id: template_id ?? undefined }),
    ),

  /** Fetches a streamer's tournament by their code. The first two arguments are ignored. */
  getMatchInfoByMatchID_anchor_code: (_part: unknown, _id: unknown, anchor_code: number, maxAgeSeconds = 3) =>
    requestCached(`GET_MATCH_ANCHOR_${anchor_code}`, maxAgeSeconds, () =>
      request(Hall.getStreamerTournament, { anchor_code }),
    ),

  /** Fetches the running tournament. Returns null if the request failed. */
  async getMatchExampleInfoByMatchID(match_id: number, maxAgeSeconds = 2) {
    const load = () => request(Hall.getRunningTournament, { match_id });
    return successOrNull(await requestCached(`GET_MATCH_EXAMPLE_${match_id}`, maxAgeSeconds, load));
  },

  /** Enrols the player in a tournament. For a streamer's tournament, pass entry ID 0 and the streamer's code. */
  enrollMatchByMatchID: (entry_id: number, anchor_code = 0) =>
    request(Hall.enrolInTournament, { entry_id, anchor_code }, { spends: true }),
  enterMatch: (entry_id: number) => retryUntilReply(() => request(Hall.enterTournament, { entry_id })),
  exitMatchByMatchID: (entry_id: number) => request(Hall.leaveTournament, { entry_id }, { spends: true }),

  /**
   * Returns the player's enrolments. This method and `getMatchRecord` return null if the request failed; the player
   * only sees an error if the server has refused it.
   */
  getEnrollMatchListMyself: async () =>
    successOrShowRefusal(await retryUntilReply(() => request(Hall.getOwnEnrolments, {}))),
  getMatchRecord: async () => successOrShowRefusal(await retryUntilReply(() => request(Hall.getTournamentResults))),

  /** Asks whether the player may return to a tournament. `can_conn` is 2 in the response if so. */
  reconnectionGetMatchState: (match_entry_id: number) => request(Hall.canReturnToTournament, { match_entry_id }),
  /** Returns the tournament and the desk at which the player is playing; `match_id` is 0 if there is none. */
  reconnectGetMatchState: () => retryUntilReply(() => request(Hall.getCurrentTournament, {})),
  getWinNum: (temp_id: number) => request(Hall.getTournamentWins, { temp_id }),

  /**
   * Returns the current round of a tournament. Rejects if the request failed. Unused so far; for windows that show the
   * progress of a running tournament.
   */
  async getDynamicInfoByMatchID(key: number) {
    const reply = await request(Hall.getTournamentRound, {}, { key });
    const match = successOrNull(reply);
    if (!match) throw reply?.err_id;
    return match.match_info_dynamic_detail;
  },

  /** Requests the next table in the tournament. Rejects if that fails; the player has already been told why. */
  async specialMatchListMate(key: number) {
    const reply = successOrShowFailure(await request(Hall.requestTournamentDesk, {}, { key }));
    if (!reply) throw new Error(`no table in tournament ${key}`);
    return reply;
  },

  /** Returns as `num` how many games the player has left in the tournament, or 0 if it couldn't be fetched. */
  async getSpecialMatchGameInfo(key: number) {
    const reply = await request(Hall.getTournamentGamesLeft, {}, { key });
    return successOrShowRefusal(reply) ?? { ...reply, num: 0 };
  },
};

/** Fetches the current tournament of a template. Returns null if there is none or the request failed. */
export async function fetchTournamentOf(templateId: number, maxAgeSeconds?: number) {
  const load = () => matchService.getMatchInfoByMatchID_new(null, templateId, maxAgeSeconds);
  return successOrNull(await retryUntilReply(load));
}
