import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { successOrShowFailure, successOrShowRefusal } from '../../../../core/tools/replies.ts';
import { ActivityAction, type ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import { Hall, type RequestFields } from '../../../../core/wire/hallMessages.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { readJsonText } from '../../../../services/shared/jsonText.ts';
import type { SeasonConfig, SeasonTasks, SeasonUser } from './season.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    qslService: typeof qslService;
  }
}

/** The part of the season pass's details that is requested (`type`). */
const DetailPart = { CONFIG: 0, USER: 1, TASKS: 2 } as const;

interface Act {
  act_id: number;
}

type Changes<Data> = Promise<Partial<Data> | null>;

async function fetchPart<Data>({ act_id }: Act, type: number): Promise<(ActivityDetail & { data: Data }) | null> {
  const detail = await hub.activityService.getActiveDetail(act_id, { type });
  const data = readJsonText<Data>(detail?.act_data);
  return detail && data ? { ...detail, data } : null;
}

type ActionFields = Omit<RequestFields<'reportActivityAction'>, 'action_type' | 'apk_id'>;

/** Sends what the player does in the season pass. Returns the data that it has changed, or null if it failed. */
async function sendAction<Data>(action_type: number, fields: ActionFields, { spends = false } = {}): Changes<Data> {
  const message = { ...fields, action_type, apk_id: AppConfig.ApkID };
  const response = await request(Hall.reportActivityAction, message, { spends });
  // `request` tells the player itself if there is no reply to a request that spends something.
  const reply = spends ? successOrShowRefusal(response) : successOrShowFailure(response);
  if (!reply) return null;

  // The changes are an object, or the same as JSON text.
  const { act_data: changes = {} } = reply;
  if (typeof changes === 'string') return readJsonText<Partial<Data>>(changes) ?? {};
  return changes as Partial<Data>;
}

/**
 * The requests of the season pass. They return null if they fail; failed claims and purchases also show the player an
 * error.
 */
export const qslService = {
  getConfig: (p: Act) => fetchPart<SeasonConfig>(p, DetailPart.CONFIG),
  getUserStates: (p: Act) => fetchPart<SeasonUser>(p, DetailPart.USER),
  getTaskStates: (p: Act) => fetchPart<SeasonTasks>(p, DetailPart.TASKS),

  buyLevel: (p: Act & { targetlevelnum: number }) =>
    sendAction<SeasonUser>(ActivityAction.BUY_LEVELS, p, { spends: true }),

  /** `level_id` 0 stands for all levels. */
  getSeasonReward: (p: Act & { level_id: number; reward_type: number }) =>
    sendAction<{ level_ids: number[]; reward_type: number }>(ActivityAction.CLAIM_LEVELS, p),

  /** `task_id` 0 stands for all tasks. */
  getTaskReward: async (p: Act & { task_id: number; grade?: number }) =>
    successOrShowFailure(await hub.activityService.getActiveReward(p)),
};
