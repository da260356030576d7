/*
 * Runs the activity services in a client against a local hall server and compares what the client
 * ends up with: replies, coins, red dots and the button lists announced by event. One server,
 * client and player are set up once and shared, so claims, marks and balances carry over from test
 * to test, and their order matters. Several tests swap a handler of the server to record, hold
 * back or replace its responses. Others write directly to the server's record of the player to
 * create the situation that a request should meet.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { HallServer } from '../../../localhall/HallServer.ts';
import { invitationsOf } from '../../../localhall/handlers/invitations.ts';
import { addTaskCounts } from '../../../localhall/handlers/tasks.ts';
import { TaskRequirement } from '../../../localhall/taskRequirement.ts';
import { TestClient } from '../../../testing/testClient.ts';
import { waitFor } from '../../../testing/waitFor.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { ChannelType } from '../../net/login/channels.ts';
import { RedPointHelper } from '../../ui/redDots/RedPointHelper.ts';
import { createPlayerServices } from '../player/player.ts';
import { deskService } from '../rooms/deskService.ts';
import { createActivityServices } from './activities.ts';
import { activityService } from './activityService.ts';
import type { ButtonsChange } from './activityTypes.ts';
import { markUnavailable } from './freeCoins.ts';

const hall = new HallServer();
const redPointHelper = new RedPointHelper();
let client: TestClient;
let stops: Stop[];
/**
 * Argument of the latest `on_actbtn_visible_change` event. The listener in `beforeAll` overwrites
 * it, so a test must trigger a refresh of the buttons before it reads this.
 */
let change: ButtonsChange;

beforeAll(async () => {
  env.browser = true;
  await hall.start();

  const activities = createActivityServices();
  const services = createPlayerServices();
  // A mock, so that a test can count how often a reward is displayed. It isn't reset between
  // tests, so its count covers the whole run.
  const showProp = vi.fn();
  const UiPropRewards: any = { showProp };
  const instances = { ...services, ...activities, redPointHelper, deskService, UiPropRewards };

  client = await TestClient.start(hall, instances);
  stops = [services.userManager.wake(), redPointHelper.wake(), activities.activityManager.wake()];
  await hub.userManager.getMyHallUserInfo();

  const player = hall.players.find(client.uid)!;
  invitationsOf(player).uids.push(100_001, 100_002, 100_003);
  // Some tasks are only for players of the mini-game platform.
  player.reg_type = ChannelType.WECHAT;
  addTaskCounts(hall, player, { [TaskRequirement.hands]: 3 });
  eventMananger.AddListener(EventName.on_actbtn_visible_change, (next) => {
    change = next;
  });
});
afterAll(async () => {
  env.browser = false;
  for (const stop of stops) stop();
  client.stop();
  await hall.stop();
});

/**
 * Reads the client's copy of the balance, not the server's. After a claim, it may lag behind the
 * reply, which is why the tests wait for the expected amount.
 */
const coins = () => hub.userManager.getLocalUserData(client.uid).gold_bean;

test('tasks of the mini-game platform aren’t listed on other platforms', async () => {
  const player = hall.players.find(client.uid)!;
  player.reg_type = ChannelType.BROWSER;
  const list = await hub.activityManager.checkStaticActive(30);
  // Put back before the expectations, so that a failed one can't leave the shared player with the
  // wrong type.
  player.reg_type = ChannelType.WECHAT;
  expect(list!.map(({ act_id }) => act_id)).toContain(1001);
  expect(list!.map(({ act_id }) => act_id)).not.toContain(1002);
});

test('the hall lists its activities, with red dots where something can be claimed', async () => {
  await hub.activityManager.checkStaticActive(5);
  expect(change.scene_id).toBe(5);

  // The scene may list further activities. Filtering the map's keys keeps their order, so the
  // comparison also checks that these four appear in this sequence.
  const first = [1001, 1002, 1003, 1004];
  const shown = [...change.dataMap.keys()].filter((id) => first.includes(id));

  expect(shown).toEqual(first);
  expect(shown.map((id) => change.dataMap.get(id)!.type)).toEqual([6, 8, 50, 78]);
  // `sortArr` must hold one type per entry of `dataMap`, in the same order.
  expect(change.sortArr).toEqual([...change.dataMap.values()].map(({ type }) => type));

  await redPointHelper.requestRedPoint();
  await waitFor(() => expect(redPointHelper.redPointMap.get('act_1001')?.num).toBe(1));
  // An activity with nothing to claim still has an entry with the count 0; a missing entry would
  // give undefined and fail.
  expect(redPointHelper.redPointMap.get('act_1002')?.num).toBe(0);

  // The `free_` dots are separate entries from the `act_` dots and are checked after this call.
  await hub.activityManager.checkSpecialRedPoint();
  expect(redPointHelper.redPointMap.get('free_1001')?.num).toBe(1);
});

test('shows no red dot for free coins that this device can’t get', async () => {
  const countDots = async () => {
    // After a reconnect, the server sends all counts again.
    redPointHelper.onDisconnect();
    redPointHelper.resetRequestRedPoint();
    await redPointHelper.requestRedPoint();
    await hub.activityManager.checkSpecialRedPoint();
    // Both dots of the activity: the one for free coins and the one on its button.
    return ['free_2081', 'act_2081'].map((key) => redPointHelper.redPointMap.get(key)?.num);
  };

  expect(await countDots()).toEqual([1, 1]);
  // The server's counts are requested anew afterwards, so the zeros show that the mark also holds
  // against fresh counts.
  markUnavailable(2081);
  expect(await countDots()).toEqual([0, 0]);
});

test('shows no red dot for the free coins of an activity that has ended', async () => {
  await hub.activityManager.checkSpecialRedPoint();
  // A successful reply without `act_list`, as if no activity were running.
  const listActivities = vi.spyOn(hub.activityManager, 'getActiveTriggerList').mockResolvedValue({ ret: 1 });
  const countBefore = redPointHelper.redPointMap.get('free_1001')?.num;
  await hub.activityManager.checkSpecialRedPoint();
  listActivities.mockRestore();
  // The count before must be 1. Otherwise, the 0 afterwards wouldn't prove that the dot was
  // removed.
  expect([countBefore, redPointHelper.redPointMap.get('free_1001')?.num]).toEqual([1, 0]);
});

test('gives the reward of a task only once', async () => {
  const before = coins();
  expect(await hub.activityService.getActiveReward({ act_id: 1001 })).toMatchObject({ ret: 1 });
  expect(await hub.activityService.getActiveReward({ act_id: 1001 })).toMatchObject({ ret: 0 });
  await waitFor(() => expect(coins()).toBe(before + 1000));

  // The first round adds 5000 coins to the 1000 from above, which makes 6000. If the second round
  // paid as well, the total would reach 11,000.
  for (let i = 0; i < 2; i++) await hub.activityManager.taskReprotGetReward(88);
  await waitFor(() => expect(coins()).toBe(before + 6000));
  expect(hub.UiPropRewards.showProp).toHaveBeenCalledOnce();
});

test('requests for activities describe the table at which the player sits', async () => {
  const received: any[] = [];
  const { getSceneActivities: list } = hall.handlers;

  // Records the parameters as they arrive at the server, then lets the original handler answer.
  hall.handlers.getSceneActivities = (call) => {
    received.push(call.fields.parameters);
    return list!(call);
  };

  setSession({ goldSiteID: 1002, goldShowSiteID: 0 });
  await hub.activityManager.checkGoldResultActList('300');
  setSession({ goldSiteID: 0 });
  await hub.activityManager.checkActiveShow(1, { room_id: '1101', prop_num: 7 });
  // A payment refreshes the buttons without passing the result of the hand, which still applies.
  await hub.activityManager.checkStaticActive(11, { golds_value: '-200' });
  await hub.activityManager.checkStaticActive(11, { room_id: '1002' });

  const room = { current_play_id: '401', current_room_level: '2', room_id: '1002', enter_limit: '50000' };
  // The array must match in length, so exactly four requests may have arrived, while additional
  // fields in each are ignored. Values arrive as text: the number 7 passed above becomes '7'.
  expect(received).toMatchObject([
    { ...room, hall: '1', golds_value: '300', game_state: '2', current_gold_num: String(coins()) },
    { hall: '0', room_id: '1101', prop_num: '7', current_gold2_num: '0' },
    { golds_value: '-200' },
    { golds_value: '-200', room_id: '1002' },
  ]);

  // `goldSiteID` is still 0 here, unlike in the first call of this test, which had 1002 and sent a
  // request.
  expect(await hub.activityManager.checkGoldResultActList('300')).toBeNull();
});

/**
 * Today's day of the month, by the engine's clock. The monthly sign-in accepts a claim for this
 * day and must refuse `day + 1`; on the 31st that is 32, which is no valid day either.
 */
const day = new Date(clock.now()).getDate();

test('a claimed day of the seven-day sign-in gives its reward and the additional coins only once', async () => {
  const fields = { act_id: 1073, seven_reward_type: 1, new_day_index: 1, claim_type: 1 };
  const claim = () => hub.activityService.getActiveReward(fields);
  // `reward_new` must have exactly one entry, so the reward and the additional coins arrive as a
  // single amount of 1100.
  expect(await claim()).toMatchObject({ reward_new: [{ prop_id: 2, prop_num: 1100 }] });
  expect(await claim()).toMatchObject({ ret: 0 });
});

// The first claim of each row must succeed, so no earlier test may have made the same claim. Day 1
// of the seven-day sign-in was claimed above with `claim_type` 1, yet the claim with `claim_type`
// 2 still succeeds once.
test.each([
  [
    'gives the reward for a day of the monthly sign-in only once',
    { act_id: 1055, month_sign_type: 1, month_sign_number: day },
  ],
  [
    'gives the multiplied reward of the seven-day sign-in only once',
    { act_id: 1073, seven_reward_type: 1, new_day_index: 1, claim_type: 2 },
  ],
  ['gives the reward for a stage of a task only once', { act_id: 1008, task_id: 11, grade: 1 }],
  ['gives the reward for a number of invited friends only once', { act_id: 1025, sub_task_id: 2 }],
  ['gives the prizes of the VIP wheels only once', { act_id: 1133 }],
  ['gives the trial amount of the second currency only once', { act_id: 1091, verify: 1 }],
  ['doesn’t give the gift of a picture activity a second time', { act_id: 1102 }],
])('%s', async (_, fields) => {
  const claim = () => hub.activityService.getActiveReward(fields);
  expect(await claim()).toMatchObject({ ret: 1, act_data: expect.any(String) });
  expect(await claim()).toMatchObject({ ret: 0 });
});

// Unlike the rows above, these must be refused at the first attempt. The relief row relies on the
// player's normal balance, which the next test lowers.
test.each([
  [
    'gives no reward for a future day of the monthly sign-in',
    { act_id: 1055, month_sign_type: 1, month_sign_number: day + 1 },
  ],
  ['gives no reward for a monthly sign-in without a day', { act_id: 1055, month_sign_type: 1, month_sign_number: 0 }],
  [
    'gives no reward for an unknown step of the seven-day sign-in',
    { act_id: 1073, seven_reward_type: 2, new_day_index: 9, claim_type: 1 },
  ],
  ['gives no relief coins to a player who has enough coins', { act_id: 1074, advert: 0, is_extra: 0, extra_index: 0 }],
])('%s', async (_, fields) => {
  expect(await hub.activityService.getActiveReward(fields)).toMatchObject({ ret: 0 });
});

test('a player without enough coins for the next hand is offered relief before paid offers, and only while it can be claimed', async () => {
  const { user } = hall.players.find(client.uid)!;
  const { gold_bean } = user;
  const listOffers = async (coins: number) => {
    // Changes the server's record, because the server picks the offers by the balance that it
    // knows.
    user.gold_bean = coins;

    const reply = await activityService.getActiveTriggerList({
      apk_id: 0,
      scene_id: SCENE_TYPE.ROOM_CHANGE,
      parameters: {},
    });

    return reply!.act_list!.map(({ act_id }) => act_id);
  };
  const [relief, comeBack, refill] = [1074, 947, 1916];

  // Both calls send the same message, but the first is awaited. Its pending entry is gone by the
  // second call, which therefore fetches a new list for the new balance.
  expect(await listOffers(10)).toEqual([relief, refill]);
  expect(await listOffers(40_000)).toEqual([comeBack]);
  // Later tests use the same player, so the original balance is put back.
  user.gold_bean = gold_bean;
});

test('activities that are requested at the same moment for different rooms get a list each', async () => {
  const { getSceneActivities: list } = hall.handlers;
  // Echoes the room as the activity's ID, so room '1101' yields activity 1101. If the two requests
  // shared a response, both lists would show the same ID.
  hall.handlers.getSceneActivities = ({ fields: { parameters } }) => ({
    act_list: [{ act_id: Number(parameters?.room_id), act_type: 0 }],
  });

  const idsFor = async (room_id: string) =>
    (await hub.activityManager.getActiveTriggerList(SCENE_TYPE.RULE_SET_LOBBY, { room_id }))?.act_list;
  const lists = await Promise.all([idsFor('1101'), idsFor('1201')]);
  hall.handlers.getSceneActivities = list;
  expect(lists).toMatchObject([[{ act_id: 1101 }], [{ act_id: 1201 }]]);
});

test('a late list of activities never replaces the buttons of a newer one', async () => {
  const { getSceneActivities: list } = hall.handlers;
  let releaseFirst = () => {};
  const first = new Promise<void>((resolve) => {
    releaseFirst = resolve;
  });
  let count = 0;

  // Holds back the first response, which is an empty list, and answers later requests normally.
  hall.handlers.getSceneActivities = async (call) => {
    if (count++ === 0) await first;
    else return list!(call);
    return { act_list: [] };
  };

  const slow = hub.activityManager.checkStaticActive(5);
  // Ensures that the held request reached the server first, which makes the next one the newer.
  await waitFor(() => expect(count).toBe(1));
  await hub.activityManager.checkStaticActive(5);
  releaseFirst();
  await slow;
  // The empty list arrived last. Had it been applied, `sortArr` would be empty.
  expect(change.sortArr).not.toEqual([]);
});

test('the list of activities is fetched again after a claim, even if an earlier request for it is still pending', async () => {
  const { getSceneActivities: list } = hall.handlers;
  let count = 0;

  hall.handlers.getSceneActivities = async (call) => {
    // The first request never gets a response.
    if (count++ === 0) await new Promise(() => {});
    return list!(call);
  };

  const message = { apk_id: 0, scene_id: 5, parameters: {} };
  // Not awaited, since it would block the test. It leaves a pending entry under the key of
  // `message`.
  void activityService.getActiveTriggerList(message);
  // Claiming clears the pending lists before the request is sent, so the outcome of the claim
  // doesn't matter here. Without that, the next call would find the same key and wait for the
  // unanswered request.
  await activityService.getActiveReward({ act_id: 1074 });
  expect(await activityService.getActiveTriggerList(message)).toMatchObject({ ret: 1 });
  hall.handlers.getSceneActivities = list;
});
