import { ActBtnEntrance } from '../../src/core/constants/ActBtnEntrance.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ActMainUiConfig } from '../../src/core/constants/activityWindows.ts';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import { hasJustWonJackpot } from '../activities/jackpots.ts';
import { type ActivityKind, type DataCall, type LocalActivity, SCENES } from '../activity.ts';
import { ChangeReason } from '../changeReasons.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { recordChanges } from '../itemRecords.ts';
import { mergeModules } from '../mergeModules.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { seasonTime } from '../passSeason.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { resendWaitingDots, sendWaitingDots, type WaitingRewards } from '../redDots.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { textFiles } from '../texts.ts';
import { currencyOf } from './coinDesks.ts';
import { onSettlementSeen } from './coinEnds.ts';
import { tellGreatWin } from './greatWins.ts';

type Module = { activities?: LocalActivity[] } & Record<string, unknown>;

const modules = import.meta.glob<Module>(['../activities/*.ts', '!../activities/*.test.ts'], { eager: true });
const kinds: Record<number, ActivityKind | undefined> = mergeModules(modules, 'kinds');
export const activities = Object.values(modules)
  .flatMap((module) => module.activities ?? [])
  .sort((one, other) => one.act_id - other.act_id);
for (const [index, { act_id, act_type, act_name, scenes, page }] of activities.entries()) {
  const isIdTaken = activities[index + 1]?.act_id === act_id;
  if (isIdTaken) throw new Error(`${act_name} isn't the only activity with number ${act_id}`);
  if (!kinds[act_type]) throw new Error(`${act_name} has a type that isn't in kinds: ${act_type}`);

  // Without these rows, the client would show nothing, and report no error.
  const lacksButton = scenes.includes('HALL') && !ActBtnEntrance[act_type];
  if (lacksButton) throw new Error(`${act_name} has no button in ActBtnEntrance`);
  const lacksPage = page && !ActMainUiConfig[act_type];
  if (lacksPage) throw new Error(`${act_name} has no page in ActMainUiConfig`);
}

const { TOO_POOR_FOR_ROOM, OUT_OF_COINS, LATER_LOGIN, FIRST_LOGIN, ROOM_CHANGE, NO_OTHER_TABLE } = SCENE_TYPE;
/** Scenes in which the player has too few coins, either for a room or at a table. */
const LOW_COINS_SCENES: number[] = [TOO_POOR_FOR_ROOM, OUT_OF_COINS, ROOM_CHANGE, NO_OTHER_TABLE];
/** Scenes in which the player has lost everything at a table. They lack what that room is played for. */
const BROKE_SCENES: number[] = [OUT_OF_COINS, NO_OTHER_TABLE];
/**
 * Scenes for which only those activities are listed that open automatically: after a login, or when the player has too
 * few coins.
 */
const POPUP_SCENES: number[] = [...LOW_COINS_SCENES, LATER_LOGIN, FIRST_LOGIN];
/**
 * Scenes in which the player needs coins, diamonds, hammers, stamina or double cards. If no activity is listed, the
 * client leads to the shop, or sells just the missing item.
 */
const SHOP_SCENES: number[] = [
  TOO_POOR_FOR_ROOM,
  SCENE_TYPE.MISSING_COINS,
  SCENE_TYPE.MISSING_DIAMONDS,
  SCENE_TYPE.MISSING_HAMMERS,
  SCENE_TYPE.MISSING_STAMINA,
  SCENE_TYPE.MISSING_CARDS,
];
/** After an offer, how long no other one is listed for the same scene, in seconds. */
const OFFER_PAUSE = 3600;

/** States of an activity: running, a reward can be claimed, or there is nothing more to get, at least for today. */
const [RUNNING, WAITING, OVER] = [0, 1, 2];

const activityOf = (id: number) => activities.find(({ act_id }) => act_id === id);
const kindOf = (id: number) => kinds[activityOf(id)?.act_type ?? 0];

const isGone = (player: Player, activity: LocalActivity) => !!kinds[activity.act_type]?.isGone?.(player, activity);
/** The activities that are currently available to a player. */
const activitiesOf = (player: Player) => activities.filter((activity) => !isGone(player, activity));

/** The number of rewards that the player can claim in an activity, or in those that its window lists. */
function claimable(player: Player, activity: LocalActivity): number {
  const { act_type, gathers } = activity;
  if (!gathers) return kinds[act_type]?.claimable?.(player, activity) ?? 0;

  const listedActivities = activitiesOf(player).filter(({ scenes }) => scenes.includes(gathers));
  return listedActivities.reduce((sum, listed) => sum + claimable(player, listed), 0);
}

/**
 * What the client sends with a request for activities, for example the player's coin room, or the item that they lack.
 */
type SceneParameters = Record<string, string>;

/** Returns false for activities that offer another item than the one that the player lacks, or not enough of it. */
function bringsMissingItem({ offeredItem }: LocalActivity, { prop_id, prop_num = '0' }: SceneParameters): boolean {
  if (!offeredItem || !prop_id) return true;
  return Number(prop_id) === offeredItem.prop_id && Number(prop_num) <= (offeredItem.most ?? Infinity);
}

/** Adds the item that the player lacks, if the client leaves it out. */
function withMissingItem(scene: number, parameters: SceneParameters): SceneParameters {
  const { room_id } = parameters;
  if (!room_id || !BROKE_SCENES.includes(scene)) return parameters;
  return { prop_id: String(currencyOf(Number(room_id))), ...parameters };
}

/** Players in a room are only offered activities that run there. */
function runsInRoom({ isForRoom }: LocalActivity, { room_id }: SceneParameters): boolean {
  return !isForRoom || !room_id || isForRoom(Number(room_id));
}

/** Describes an activity for a list. `canGet` is false if there is nothing more to get, at least for today. */
function listEntryOf(player: Player, activity: LocalActivity) {
  const { act_id, act_type, act_name, act_corner = 0 } = activity;
  let state = RUNNING;
  if (claimable(player, activity) > 0) state = WAITING;
  else if (kinds[act_type]?.isOver?.(player, activity)) state = OVER;
  return { act_id, act_type, act_name, act_corner, canGet: state !== OVER, state };
}

/** Whether an activity is listed for a scene, such as a login or a lack of coins. */
function isListedFor(scene: number, player: Player, activity: LocalActivity, parameters: SceneParameters): boolean {
  if (!activity.scenes.some((name) => SCENES[name] === scene)) return false;
  if (!bringsMissingItem(activity, parameters) || !runsInRoom(activity, parameters)) return false;

  // The activity center also lists activities that aren't due.
  if (scene === SCENE_TYPE.ACTIVITY_CENTRE) return true;
  return !activity.isDue || activity.isDue(player, scene, parameters.room_id);
}

/**
 * Selects the activities that open automatically, those with a reward first. Finished activities don't open, and
 * players who lack coins see only one activity without a reward.
 */
function popupsOf(entries: ReturnType<typeof listEntryOf>[], hasLowCoins: boolean) {
  const withReward = entries.filter(({ state }) => state === WAITING);
  const others = entries.filter(({ state }) => state === RUNNING);
  return [...withReward, ...(hasLowCoins ? others.slice(0, 1) : others)];
}

/**
 * Returns the activities that open instead of the shop. For a while after an offer, these are only those with a reward;
 * otherwise, players who don't want the offer would never get to the shop.
 */
function activitiesBeforeShop(player: Player, scene: number, entries: ReturnType<typeof listEntryOf>[]) {
  const offerTimes = playerData<Record<number, number>>(player, 'offersBeforeShop', () => ({}));
  const isPaused = seconds() - (offerTimes[scene] ?? 0) < OFFER_PAUSE;
  const opened = entries.filter(({ state }) => state === WAITING || (state === RUNNING && !isPaused));
  if (opened.some(({ state }) => state === RUNNING)) offerTimes[scene] = seconds();
  return opened;
}

/** All data of one activity, as its window expects it. */
function windowDataOf(player: Player, activity: LocalActivity, call: DataCall) {
  const { act_id, act_type } = activity;
  const act_data = JSON.stringify(kinds[act_type]?.data(player, activity, call) ?? {});
  const act_rule = textFiles[`act_${act_type}`] ? `ab_text://act_${act_type}` : '';
  // All activities run for a calendar month, so that players see the same dates every day.
  const [act_time1, act_time2] = seasonTime();
  return { act_id, act_type, act_rule, act_time1, act_time2, act_data };
}

const waitingIn = (player: Player, activity: LocalActivity): WaitingRewards => ({
  act_id: activity.act_id,
  page: activity.page,
  count: claimable(player, activity),
});

/** Returns how many rewards wait in each activity, for the player's red dots. */
export const waitingFor = (player: Player): WaitingRewards[] =>
  activities.map((activity) => waitingIn(player, activity));

/**
 * Called after the player has claimed a reward or made a move in an activity. The client subtracts a claimed reward
 * itself, but doesn't know which new ones have become available.
 */
function updateDots(hall: HallServer, player: Player, activity: LocalActivity): void {
  sendWaitingDots(hall, player, [waitingIn(player, activity)]);
  sendGatheredDots(hall, player, activity);
}

/**
 * Sends the red-dot counts of the activities whose windows list this one, because the client doesn't subtract claimed
 * rewards from them.
 */
function sendGatheredDots(hall: HallServer, player: Player, { scenes }: LocalActivity): void {
  const gatherings = activities.filter(({ gathers }) => gathers && scenes.includes(gathers));
  const waiting = gatherings.map((gathering) => waitingIn(player, gathering));
  resendWaitingDots(hall, player, waiting);
}

export const events: PlayerEvents = {
  played: (hall, player, desk, score) => {
    recordChanges(hall, player, ChangeReason.ACTIVITY, () => {
      for (const kind of Object.values(kinds)) kind?.played?.(hall, player, desk, score);
    });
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
    recordChanges(hall, player, ChangeReason.ACTIVITY, () => {
      for (const kind of Object.values(kinds)) kind?.sold?.(hall, player, goods, count);
    });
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
    const claim = () => kindOf(fields.act_id)?.claim?.(hall, player, fields);
    const reward = activity && recordChanges(hall, player, ChangeReason.ACTIVITY, claim);
    if (!reward) return refuse(ActivityError.NOTHING_TO_CLAIM);
    updateDots(hall, player, activity);
    const isRefused = 'err_id' in reward;
    return isRefused ? reward : { ...windowDataOf(player, activity, { hall, fields }), ...reward };
  },

  getSceneActivities: ({ hall, player, fields: { scene_id, parameters: sentParameters = {} } }) => {
    const parameters = withMissingItem(scene_id, sentParameters);
    // The settlement sends this request with the hand's result, so the player has seen how the hand ended.
    if (scene_id === SCENE_TYPE.SETTLEMENT && parameters.golds_value) onSettlementSeen(hall, player.user_id);

    // The hall sends this request whenever the player returns to it.
    if (scene_id === SCENE_TYPE.HALL) tellGreatWin(hall, player);

    let entries = activitiesOf(player)
      .filter((activity) => isListedFor(scene_id, player, activity, parameters))
      .map((activity) => listEntryOf(player, activity));

    if (SHOP_SCENES.includes(scene_id)) entries = activitiesBeforeShop(player, scene_id, entries);
    if (scene_id === SCENE_TYPE.AFTER_HAND) {
      // At most one opens, and none after a jackpot, so that the player can soon play on. Others open after a later hand.
      const hasSeenPrize = hasJustWonJackpot(hall, player, Number(parameters.room_id));
      entries = entries.slice(0, hasSeenPrize ? 0 : 1);
    }

    const opensAutomatically = POPUP_SCENES.includes(scene_id);
    const act_list = opensAutomatically ? popupsOf(entries, LOW_COINS_SCENES.includes(scene_id)) : entries;
    return { act_list, pop_after_join: 0 };
  },

  reportActivityAction: ({ hall, player, fields }) => {
    if (!fields.act_id && fields.action_type === ActivityAction.MOVE) return {};
    const kindByAction = () => Object.values(kinds).find((kind) => kind?.actions?.includes(fields.action_type));
    const kind = fields.act_id ? kindOf(fields.act_id) : kindByAction();
    const act = () => kind?.act?.(hall, player, fields);
    const reply = recordChanges(hall, player, ChangeReason.ACTIVITY, act);
    if (!reply) return refuse(ActivityError.NO_SUCH_ACTION);

    const activity = activityOf(fields.act_id);
    if (activity) updateDots(hall, player, activity);
    return reply;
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
