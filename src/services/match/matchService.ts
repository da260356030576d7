import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { insist } from '../../core/tools/insist.ts';
import { clock } from '../../engine/clock.ts';
import { request } from '../../net/request.ts';
import { done, doneOrTold } from '../shared/replies.ts';

declare module '../../hub.ts' {
  interface Hub {
    matchService: typeof matchService;
  }
}

/** The last reply to each question, with the time when it came. */
const replies = new Map<string, { reply: { ret: number } | null; time: number }>();

/** Questions that wait for their answer. */
const open = new Map<string, Promise<{ ret: number } | null>>();

/**
 * Hands out a good reply again for some seconds, as screens ask in quick succession; also one that is on its way,
 * unless the answer has to be newer than the question.
 */
async function reuse<Reply extends { ret: number }>(
  question: string,
  maxAgeSeconds: number,
  ask: () => Promise<Reply | null>,
): Promise<Reply | null> {
  const key = `${question}_${globalData.matchID}`;
  const last = replies.get(key);
  if (last && done(last.reply) && (clock.now() - last.time) / 1000 <= maxAgeSeconds) return last.reply as Reply;
  const asked = (maxAgeSeconds > 0 && (open.get(key) as Promise<Reply | null> | undefined)) || ask();
  open.set(key, asked);
  const reply = await asked;
  if (open.get(key) === asked) open.delete(key);
  replies.set(key, { reply, time: clock.now() });
  return reply;
}

/** The requests about tournaments. Where nothing else is said the reply comes as it is, null without one. */
export const matchService = {
  /** Tournaments by tag; null once the player was told why there are none. */
  async getMatchList_new(anchor_code = 0) {
    const reply = await insist(() => request(148101, { apk_id: AppConfig.ApkID, anchor_code }));
    if (reply?.ret) return reply;
    return doneOrTold(reply);
  },

  /** Rejects once the player was told why there is no such tag. */
  async getTagInfoByTagID_new(tag_id: number) {
    const reply = doneOrTold(await insist(() => request(148102, { tag_id })));
    if (!reply) throw new Error(`no tag ${tag_id}`);
    return reply.tag;
  },

  /** A tournament by its entry id, or by its template alone. */
  getMatchInfoByMatchID_new: (entry_id?: number | null, template_id?: number | null, maxAgeSeconds = 3) =>
    reuse(`GET_MATCH_TEMP_${entry_id}_${template_id}`, maxAgeSeconds, () =>
      request(148103, { entry_id: entry_id ?? undefined, template_id: template_id ?? undefined }),
    ),

  /** A streamer's tournament by his code. The first two arguments say nothing. */
  getMatchInfoByMatchID_anchor_code: (_part: unknown, _id: unknown, anchor_code: number, maxAgeSeconds = 3) =>
    reuse(`GET_MATCH_ANCHOR_${anchor_code}`, maxAgeSeconds, () => request(148122, { anchor_code })),

  /** The running tournament, null when refused. */
  getMatchExampleInfoByMatchID: async (match_id: number, maxAgeSeconds = 2) =>
    done(await reuse(`GET_MATCH_EXAMPLE_${match_id}`, maxAgeSeconds, () => request(148108, { match_id }))),

  /** A streamer's tournament goes by his code, with entry id 0. */
  enrollMatchByMatchID: (entry_id: number, anchor_code = 0) =>
    request(148104, { entry_id, anchor_code }, { spends: true }),
  enterMatch: (entry_id: number) => insist(() => request(148105, { entry_id })),
  exitMatchByMatchID: (entry_id: number) => request(148106, { entry_id }),

  /** Null once the player was told why, as for the records. */
  getEnrollMatchListMyself: async () => doneOrTold(await insist(() => request(148107, {}))),
  getMatchRecord: async () => doneOrTold(await insist(() => request(148109))),

  /** `can_conn` 2: the player may still come back. */
  reconnectionGetMatchState: (match_entry_id: number) => request(148123, { match_entry_id }),
  /** Where the player plays; `match_id` 0 for nowhere. */
  reconnectGetMatchState: () => insist(() => request(102048, {})),
  getWinNum: (temp_id: number) => request(117051, { temp_id }),

  /** Rejects with the error id. */
  async getDynamicInfoByMatchID(key: number) {
    const reply = await request(27038, {}, { key });
    if (reply?.ret !== 1) throw reply?.err_id;
    return reply.match_info_dynamic_detail;
  },

  /** Asks for the next table; rejects once the player was told why there is none. */
  async specialMatchListMate(key: number) {
    const reply = doneOrTold(await request(27044, {}, { key }));
    if (!reply) throw new Error(`no table in tournament ${key}`);
    return reply;
  },

  /** `num` games are left to the player, 0 when that can't be learned. */
  async getSpecialMatchGameInfo(key: number) {
    const reply = await request(27045, {}, { key });
    return doneOrTold(reply) ?? { ...reply, num: 0 };
  },
};
