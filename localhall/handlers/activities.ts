import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type { ActivityKind, DataCall, LocalActivity } from '../activity.ts';
import { DAY } from '../days.ts';
import { type Handlers, refuse } from '../handler.ts';
import { mergeModules } from '../mergeModules.ts';
import { type Player, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { recordWaiting, sendWaitingDots, type WaitingRewards } from '../redDots.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { textFiles } from '../texts.ts';
import { forgetSettlement } from './coinEnds.ts';

type Module = { activities?: LocalActivity[] } & Record<string, unknown>;

const modules = import.meta.glob<Module>(['../activities/*.ts', '!**/*.test.ts'], { eager: true });
const kinds: Record<number, ActivityKind | undefined> = mergeModules(modules, 'kinds');
export const activities = Object.values(modules)
  .flatMap((module) => module.activities ?? [])
  .sort((one, other) => one.act_id - other.act_id);
for (const [index, { act_id, act_name }] of activities.entries()) {
  if (activities[index + 1]?.act_id === act_id)
    throw new Error(`${act_name} isn't the only activity with number ${act_id}`);
}

const { TOO_POOR_FOR_ROOM, OUT_OF_COINS, LATER_LOGIN, FIRST_LOGIN, ROOM_CHANGE, NO_OTHER_TABLE } = SCENE_TYPE;
/** Scenes in which the player has too few coins, either for a room or at a table. */
const LOW_COINS_SCENES: number[] = [TOO_POOR_FOR_ROOM, OUT_OF_COINS, ROOM_CHANGE, NO_OTHER_TABLE];
/** Scenes whose activities open automatically: those above, and the ones after a login. */
const POPUP_SCENES: number[] = [...LOW_COINS_SCENES, LATER_LOGIN, FIRST_LOGIN];

/** States of an activity: a reward can be claimed, or there is nothing more to get, at least for today. */
const [WAITING, OVER] = [1, 2];

const activityOf = (id: number) => activities.find(({ act_id }) => act_id === id);
const kindOf = (id: number) => kinds[activityOf(id)?.act_type ?? 0];
const claimable = (player: Player, activity: LocalActivity) =>
  kinds[activity.act_type]?.claimable?.(player, activity) ?? 0;

const isGone = (player: Player, activity: LocalActivity) => !!kinds[activity.act_type]?.isGone?.(player, activity);
/** The activities that are currently available to a player. */
const activitiesOf = (player: Player) => activities.filter((activity) => !isGone(player, activity));

/**
 * Players who lack an item are only offered activities that bring enough of it. Players in a room are only offered
 * activities that run there.
 */
const isOfferedHere = (
  { offeredItem, isForRoom }: LocalActivity,
  { prop_id, prop_num, room_id }: Record<string, string> = {},
) =>
  (!offeredItem ||
    !prop_id ||
    (Number(prop_id) === offeredItem.prop_id && Number(prop_num) <= (offeredItem.most ?? Infinity))) &&
  (!isForRoom || !room_id || isForRoom(Number(room_id)));

function listEntryOf(player: Player, activity: LocalActivity) {
  const { act_id, act_type, act_name, act_corner = 0 } = activity;
  const isOver = !!kinds[act_type]?.isOver?.(player, activity);
  const state = claimable(player, activity) > 0 ? WAITING : Number(isOver) * OVER;
  return { act_id, act_type, act_name, act_corner, canGet: state !== OVER, state };
}

/** All data of one activity, as its window expects it. */
function windowDataOf(player: Player, activity: LocalActivity, call: DataCall) {
  const { act_id, act_type } = activity;
  const act_data = JSON.stringify(kinds[act_type]?.data(player, activity, call) ?? {});
  const act_rule = textFiles[`act_${act_type}`] ? `ab_text://act_${act_type}` : '';
  const [act_time1, act_time2] = kinds[act_type]?.time?.() ?? [seconds() - 3 * DAY, seconds() + 30 * DAY];
  return { act_id, act_type, act_rule, act_time1, act_time2, act_data };
}

const waitingIn = (player: Player, activity: LocalActivity): WaitingRewards => ({
  act_id: activity.act_id,
  page: activity.page,
  count: claimable(player, activity),
});

/** The rewards that the player's red dots stand for. */
export const waitingFor = (player: Player): WaitingRewards[] =>
  activities.map((activity) => waitingIn(player, activity));

export const events: PlayerEvents = {
  played: (hall, player, desk, score) => {
    for (const kind of Object.values(kinds)) kind?.played?.(hall, player, desk, score);
    sendWaitingDots(hall, player, waitingFor(player));
  },
  counted: (hall, player, counts) => {
    for (const kind of Object.values(kinds)) kind?.counted?.(hall, player, counts);
    sendWaitingDots(hall, player, waitingFor(player));
  },
  buying: (_, player, goods, refuse) => {
    for (const kind of Object.values(kinds)) {
      const errorId = kind?.purchaseError?.(player, goods);
      if (errorId) refuse(errorId);
    }
  },
  sold: (hall, player, goods, count) => {
    for (const kind of Object.values(kinds)) kind?.sold?.(hall, player, goods, count);
    sendWaitingDots(hall, player, waitingFor(player));
  },
};

export const handlers: Handlers = {
  getActivityDetail: ({ hall, player, fields }) => {
    const activity = activityOf(fields.act_id);
    if (!activity || isGone(player, activity)) return refuse(ActivityError.OVER);
    return windowDataOf(player, activity, { hall, fields });
  },

  claimActivityReward: ({ hall, player, fields }) => {
    const activity = activityOf(fields.act_id);
    const answer = activity && kinds[activity.act_type]?.claim?.(hall, player, fields);
    if (!answer) return refuse(ActivityError.NOTHING_TO_CLAIM);
    recordWaiting(hall, player, waitingIn(player, activity));
    return 'err_id' in answer ? answer : { ...windowDataOf(player, activity, { hall, fields }), ...answer };
  },

  getSceneActivities: ({ hall, player, fields: { scene_id, parameters } }) => {
    // The settlement sends this request with the hand's result, so the player has seen how the hand ended.
    if (scene_id === SCENE_TYPE.SETTLEMENT && parameters?.golds_value) forgetSettlement(hall, player.user_id);
    const isPopupScene = POPUP_SCENES.includes(scene_id);
    const act_list = activitiesOf(player)
      .filter((activity) => activity.scenes.some((scene) => scene === scene_id) && isOfferedHere(activity, parameters))
      .filter(({ isDue }) => scene_id === SCENE_TYPE.ACTIVITY_CENTRE || !isDue || isDue(player))
      .map((activity) => listEntryOf(player, activity))
      // Players who want diamonds go straight to the shop if these activities have nothing more for them today.
      .filter(({ state }) => scene_id !== SCENE_TYPE.MISSING_DIAMONDS || state !== OVER);
    if (!isPopupScene) return { act_list, pop_after_join: 0 };
    // Finished activities don't open automatically. Those with a reward come first, and players who lack coins are
    // offered only one purchase.
    const withReward = act_list.filter(({ state }) => state === WAITING);
    const others = act_list.filter(({ canGet, state }) => canGet && state !== WAITING);
    const purchases = others.slice(0, LOW_COINS_SCENES.includes(scene_id) ? 1 : undefined);
    return { act_list: [...withReward, ...purchases], pop_after_join: 0 };
  },

  reportActivityAction: ({ hall, player, fields }) => {
    if (!fields.act_id && fields.action_type === ActivityAction.MOVE) return {};
    const kindByAction = () => Object.values(kinds).find((kind) => kind?.actions?.includes(fields.action_type));
    const kind = fields.act_id ? kindOf(fields.act_id) : kindByAction();
    return kind?.act?.(hall, player, fields) ?? refuse(ActivityError.NO_SUCH_ACTION);
  },

  getActivityCenterList: ({ player }) => ({
    lists: Object.values(ActMainTagType).map((page) => ({
      page,
      act_list: activitiesOf(player)
        .filter((activity) => activity.page === page)
        .map((activity) => listEntryOf(player, activity)),
    })),
  }),
};
