/*
 * Plays through an assistant's life by calling the handlers and events of `assistants.ts`
 * directly, on a virtual clock and a hall whose `push` is replaced. Before each test a new player
 * enters a new hall, and what the hall pushes is collected in `sent`. Tests send requests, advance
 * the clock through the waiting time and the hands, and compare replies, coins and messages. Some
 * reach into the stored dispatch with `companionOf` to fix the results of hands, which are already
 * there when the assistant sets out.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { HallMessage } from '../../src/core/wire/defineMessages.ts';
import { Hall, type RequestFields, type RequestName } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { companionOf } from '../assistants/assistants.ts';
import { dispatchTiming, endHandAt, FOR_DIAMONDS, limitLosses } from '../assistants/dispatches.ts';
import { HallServer } from '../HallServer.ts';
import { COINS } from '../items.ts';
import type { Player } from '../Players.ts';
import { AssistantError } from '../tables/assistantErrors.ts';
import { events, handlers } from './assistants.ts';
import { countOf } from './bagItems.ts';

let time: VirtualClock;
let hall: HallServer;
let player: Player;
/** The messages sent to the player. */
let sent: [message: HallMessage, content: any][];

/**
 * Calls the handler without a `head`, which is why the test of `watchAssistant` builds its own
 * call. The tests recognise a refusal by a `ret` of 0.
 */
const request = <Name extends RequestName>(name: Name, fields: RequestFields<Name>): any =>
  handlers[name]!({ hall, player, fields } as never);
const record = () => request('getAssistants', { a_type: 0, assistant_id: 1 }).assistant_arr[0];
const send = (score = 5000) => request('sendAssistantToPlay', { assistant_id: 1, score, room_ids: [1001] });
/**
 * The `data` of a red-dot message is itself a JSON string, so it is parsed before `dispatch_num`,
 * the number of waiting reports, can be read. The list keeps the order of sending: [1, 0] means
 * that a report arrived and was then collected.
 */
const reports = () =>
  sent.filter(([message]) => message === Hall.redDotsChanged).map(([, { data }]) => JSON.parse(data).dispatch_num);

beforeEach(() => {
  time = setClock(new VirtualClock(new Date(2026, 9, 8, 12).getTime()));
  hall = new HallServer();
  player = hall.players.createPlayer('guest', 'a');
  sent = [];
  // Has to be in place before `entered`, or messages sent on entering would reach the real `push`
  // and be missing from `sent`.
  vi.spyOn(hall, 'push').mockImplementation((_, message, content) => void sent.push([message, content]));
  events.entered!(hall, player);
});

test('an assistant who is sent out to play starts, plays and returns automatically, and pays out once', () => {
  expect(send()).toEqual({});
  expect(countOf(player, COINS)).toBe(95_000);
  // Refused because the first dispatch hasn't been collected, so no second stake is taken.
  expect(send().ret).toBe(0);
  expect(record()).toMatchObject({ assistant_status1: 1, gold_num_1: 5000, hp: 90 });
  time.advance(1000 * dispatchTiming.wait);
  expect(record().assistant_status1).toBe(3);
  time.advance(1000 * dispatchTiming.hand * dispatchTiming.hands);
  expect(record().assistant_status1).toBe(2);
  expect(reports()).toEqual([1]);

  const report = request('getAssistantReport', { assistant_id: 1 });
  expect(report).toMatchObject({ game_nums: dispatchTiming.hands, gold_num_2: 5000 + report.gold_nums });
  expect(request('getAssistantHands', { assistant_id: 0 }).assistant_record).toHaveLength(dispatchTiming.hands);
  expect(request('collectAssistantGains', { assistant_id: 1, busness_type: 0 })).toEqual({});
  // The stake of 5000 was taken at the start and is part of `gold_num_2`, so it is added to 95,000
  // and not to 100,000.
  expect(countOf(player, COINS)).toBe(95_000 + report.gold_num_2 + report.bag_golds);
  expect(request('collectAssistantGains', { assistant_id: 1, busness_type: 0 }).ret).toBe(0);
  expect([record().assistant_status1, ...reports()]).toEqual([0, 1, 0]);
});

test.each([
  ['large gains can be doubled for diamonds that would buy fewer coins in the shop', 5000, 2, 12],
  ['small gains, which a single diamond would exceed, can’t be doubled for diamonds', 100, 0, 0],
])('%s', (_, gold_num, busness_type, diamond_nums) => {
  send();
  const { dispatch } = companionOf(player, 1)!;
  // All hands are decided in advance, so their results can be overwritten before they are played.
  // Without `bag`, the gains come from `gold_num` alone.
  for (const hand of dispatch!.hands) Object.assign(hand, { gold_num, bag: undefined });
  dispatch!.offer = FOR_DIAMONDS;
  time.advance(1000 * (dispatchTiming.wait + dispatchTiming.hand * dispatchTiming.hands));
  expect(request('getAssistantReport', { assistant_id: 1 })).toMatchObject({ busness_type, diamond_nums });
});

test('an assistant who is called back from playing returns at once before the first hand; later, she finishes the current hand and loses some coins', () => {
  send();
  request('callAssistantBack', { assistant_id: 1 });
  expect(request('getAssistantReport', { assistant_id: 1 })).toMatchObject({
    game_nums: 0,
    gold_num_2: 5000,
    stop_punish_gold_nums: 0,
  });

  request('collectAssistantGains', { assistant_id: 1, busness_type: 0 });
  send();
  // One second into the first hand, so that calling back lets this hand finish.
  time.advance(1000 * (dispatchTiming.wait + 1));
  request('callAssistantBack', { assistant_id: 1 });
  expect(record()).toMatchObject({ assistant_status1: 3, assistant_status3: 1 });
  time.advance(1000 * dispatchTiming.hand);

  const { game_nums, gold_nums, gold_num_2 } = request('getAssistantReport', { assistant_id: 1 });
  // The penalty is 5% of stake and gains together, rounded down. With gains of 1000, 6000 coins
  // would lose 300, leaving 5700.
  expect([game_nums, gold_num_2]).toEqual([1, 5000 + gold_nums - Math.floor((5000 + gold_nums) * 0.05)]);
});

test('a player between two rounds of a tournament can’t watch an assistant, because they would miss the next round', () => {
  send();
  time.advance(1000 * (dispatchTiming.wait + 1));
  hall.setPlace(player.user_id, { match_entry_id: 1 });
  const reply = handlers.watchAssistant!({ hall, player, head: { Key: record().a_id } } as never);
  expect(reply).toMatchObject({ err_id: AssistantError.NOT_TO_BE_WATCHED });
});

test('an assistant who is sent out plays on while the player is offline and the server restarts', () => {
  send();
  events.left!(hall, player);
  time.advance(1000 * (dispatchTiming.wait + 1));
  // `left` has stopped the timer, so the change to playing isn't announced although it takes
  // place.
  expect(sent.filter(([message]) => message === Hall.assistantChanged)).toEqual([]);
  hall = new HallServer();
  // Going through JSON keeps just what can be saved, so the dispatch must consist of plain data
  // and its state must follow from the clock.
  player = JSON.parse(JSON.stringify(player));
  vi.spyOn(hall, 'push').mockImplementation((_, message, content) => void sent.push([message, content]));
  events.entered!(hall, player);
  expect(record().assistant_status1).toBe(3);
  time.advance(1000 * dispatchTiming.hand * dispatchTiming.hands);
  expect(reports()).toEqual([1]);
});

test('if an assistant’s hand ends early, the next one starts sooner; an assistant who has lost all coins plays no further hands', () => {
  send(1000);

  const { dispatch } = companionOf(player, 1)!;
  const [first, second] = dispatch!.hands;

  // With a stake of 1000, the first loss leaves 100 coins. The second hand can therefore lose 100
  // instead of 900, and the hands after it are dropped.
  first!.gold_num = -900;
  second!.gold_num = -900;
  endHandAt(dispatch!, first!, first!.end_time - 5);
  limitLosses(dispatch!);
  expect([second!.start_time, second!.gold_num]).toEqual([first!.end_time, -100]);
  expect([dispatch!.hands.length, dispatch!.end]).toEqual([2, second!.end_time]);
});

test('presents to an assistant become more expensive and are limited per day, and her favorite item raises closeness twice as much', () => {
  const give = () => request('giveCoinsToAssistant', { assistant_id: 1 });
  for (let count = 0; count < 5; count++) expect(give()).toEqual({});
  // Prices rise from present to present: the five cost 100,000 - 97,200 = 2800 coins together.
  expect([give().ret, countOf(player, COINS)]).toEqual([0, 97_200]);
  expect(request('giveCoinsToAssistant', { assistant_id: 2 }).ret).toBe(0);

  const before = record().cohesion;
  request('useItemOnAssistant', { assistant_id: 1, use_type: 3, item_id: 24005 });
  expect(record().cohesion).toBe(before + 20);
  time.advance(86_400_000);
  expect(give()).toEqual({});
});

test('a new star for an assistant costs experience and coins, and is refused if either is missing', () => {
  const addStar = () => request('addAssistantStar', { assistant_id: 1 });
  expect(addStar().ret).toBe(0);
  for (let count = 0; count < 5; count++)
    request('useItemOnAssistant', { assistant_id: 1, use_type: 1, item_id: 24001 });
  expect(record()).toMatchObject({ xp1: 100, xp2: 100 });
  // One coin short of the price: the experience is sufficient now, so this refusal comes from the
  // payment.
  player.user.gold_bean = 4999;
  expect(addStar().ret).toBe(0);
  player.user.gold_bean = 5000;
  expect(addStar()).toEqual({ plus_max_gold: 20_000 });
  expect(record()).toMatchObject({ star_lv: 2, xp1: 0, dispatch_max_gold_nums: 40_000 });
  expect(player.user).toMatchObject({ gold_bean: 0, a_star: 2, assistant_id: 1 });
});

test('a bought assistant belongs to the player and can be chosen to follow them', () => {
  expect(request('makeAssistantFollow', { assistant_id: 2 }).ret).toBe(0);
  events.sold!(hall, player, { goods_id: 24102 } as never, 1);
  expect(sent.at(-1)).toEqual([Hall.assistantChanged, { assistant_date: { assistant_id: 2 } }]);
  request('makeAssistantFollow', { assistant_id: 2 });
  expect(player.user.assistant_id).toBe(2);
  expect(record().assistant_status2).toBe(0);
});
