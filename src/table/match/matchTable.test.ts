/*
 * Checks the tournament windows and the handling of tournament messages piece by piece, on a
 * virtual clock and with a fake hall. Before each test, the clock, the tournament, the hall and
 * the services are created anew. `match` is what the hall replies with, so a test changes it to
 * change later replies. Time moves on only through `time.pass`. Several tests put plain objects in
 * the place of windows and record the values that the steps and handlers pass to them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { RunningMatch } from '../../core/wire/matchTypes.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { getExampleMathcInfo } from '../../services/match/instance.ts';
import { MatchNotice } from '../../services/match/MatchNotice.ts';
import { createMatchServices } from '../../services/match/matches.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import { storeResultTexts } from '../client/end.ts';
import { mahjongArrivalHandlers, mahjongSteps, queuedScoreHandlers } from '../client/mahjongSteps.ts';
import { loadScores } from '../client/matchScores.ts';
import { matchArrivalHandlers, matchSteps } from '../client/matchSteps.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { runStep } from '../client/steps.ts';
import { common } from '../protocol/common.ts';
import { roomSteps } from '../roomSteps.ts';
import './forms.ts';
import { visibleTurns } from './MatchGameWaitingDialog.ts';

const ME = 500001;
const MATCH = 7;
const [DL, DJ] = [1, 3];
let time: VirtualClock;
let match: RunningMatch;

beforeEach(() => {
  // The clock comes first, so that timers started by the hall, the services or the app run on it.
  time = setClock(new VirtualClock());
  // The list isn't sorted by rank: it holds ME + 2, ME and ME + 1 with the ranks 3, 1 and 2. Code
  // that mistakes the position in the list for the rank fails here.
  match = {
    type: 3,
    cur_turn: 1,
    TurnConf: [
      { type: DL, target1: 1, safe_num: 16, promote_num: 16 },
      { type: DJ, target1: 1, desk_promote_num: 2, out_line: 1000 },
    ],
    app_user_list: [3, 1, 2].map((rank) => ({ app_user_id: ME + rank - 1, state: 4, rank, score: 0 })),
  };

  // The copy is made at each request. Later changes to `match` therefore reach the client only
  // with a new reply, and the client can't change `match` itself.
  new FakeHall({ getRunningTournament: () => ({ ret: 1, match: structuredClone(match) }) });
  Object.assign(hub, createUiServices(), createMatchServices());
  setSession({ myUid: ME, matchID: MATCH, cur_lunci: 1 });
  D.roomRule = { 1: { roomid: 1, gameid: 4041, gameType: 2 } } as never;
  const stop = app.run();

  // Vitest calls the returned function after each test, so the app and its nodes don't carry over
  // into the next one.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/**
 * Lets the tests compare the wording alone. Each match ends at the first closing bracket, so the
 * text between two tags is kept.
 */
const stripTags = (text: string) => text.replace(/<[^>]*>/g, '');

// At most three rounds are listed. The current one is in the middle if possible, as in round 4 of
// 5, and at either end the list stops moving: round 5 still gives 3, 4 and 5.
test.each([
  [1, 5, [1, 2, 3]],
  [4, 5, [3, 4, 5]],
  [5, 5, [3, 4, 5]],
  [2, 2, [1, 2]],
])(
  'in round %i of a tournament with %i rounds, the waiting screen lists the rounds %j',
  (cur_turn, turns, displayed) => {
    // The rounds are empty slots, so only their number can influence the result.
    expect(visibleTurns({ cur_turn, TurnConf: Array(turns) } as never)).toEqual(displayed);
  },
);

test('the waiting screen shows the player’s rank before the server responds', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('MatchGameWaitingDialog'))!;
  // No time passes before the check, so the rank has to come from the `matchInfo` given here. The
  // player is second in that list but has rank 1.
  form.show({ matchInfo: match });
  expect(stripTags(form.txtInfo.text)).toBe('当前排名: 1名');
});

test('a notice changes the player’s rank only if it is about their own tournament and the round is decided by points', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('MatchGameInfoDialog'))!;
  form.show(4041);
  await time.pass(100);

  const sendNotice = (matchId: number, myRank: number, myscore = 2000) =>
    eventMananger.sendEvent(EventName.MATCH_SIMPLERANKINFO, [{ matchId, myRank, playerNum: 3, match, myscore }]);
  const displayed = () => [stripTags(form.txtRank.text), form.imgRank.node.active, form.danger.active];

  expect(displayed()).toEqual(['1/3', false, false]);
  sendNotice(MATCH + 1, 2);
  // This notice is about the right tournament, but the first round isn't decided by points, so the
  // rank of 2 is ignored too.
  sendNotice(MATCH, 2);
  expect(displayed()).toEqual(['1/3', false, false]);
  // The notice carries `match` itself, so the window learns of the second round from it. The 900
  // points are below that round's `out_line` of 1000, which turns on `danger`.
  match.cur_turn = 2;
  sendNotice(MATCH, 3, 900);
  expect(displayed()).toEqual(['3/3', true, true]);
  eventMananger.sendEvent(EventName.MATCH_OVER);
  // If the window still took over the player list after the end of the tournament, the shorter
  // list would change the text from 3/3.
  match.app_user_list.length = 1;
  await time.pass(20_000);
  expect(displayed()).toEqual(['3/3', false, true]);
});

test('shows the rules of a tournament’s round for the given time, and closes the window if the round is unknown', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('MatchGameRoundInfoDialog'))!;
  form.show({ type: MatchNotice.ROUND, delay: 3 });
  await time.pass(2900);
  expect([form.heading.text, stripTags(form.words.text)]).toEqual([
    '打立出局',
    '第1轮已开始，打立出局,16人截止16人晋级!',
  ]);

  // Now 3.1 seconds have passed since the window opened, just more than its delay of 3.
  await time.pass(200);
  expect(form.node.active).toBe(false);
  // `TurnConf` has only two rounds, so there are no rules to show for round 9.
  match.cur_turn = 9;
  await time.pass(10_000);
  form.show({ type: MatchNotice.ROUND });
  await time.pass(3000);
  expect(form.node.active).toBe(false);
});

test('the prize wheel stops at the won prize, and only then the waiting screen appears; it doesn’t spin for an unknown prize', async () => {
  const prize = (reward_id: number) => ({ reward_id, reward_name: `${reward_id}`, prop_ids: [2], prop_nums: [1] });
  // Entry 620 is the wheel. Its `prop_ids` are the ids of the five prizes on it, and each of these
  // has an entry of its own.
  D.rewardConfig = {
    620: { reward_id: 620, prop_ids: [1, 2, 3, 4, 5], prop_nums: [] },
    ...Object.fromEntries([1, 2, 3, 4, 5].map((id) => [id, prize(id)])),
  };

  const form = (await hub.uiManager.getUiFrmPromise('MatchGameRoundInfoDialog'))!;
  const spin = (reward_id: number) =>
    form.show({ type: MatchNotice.WHEEL, msg: { turn_table_reward_id: 620, reward_id } });

  spin(3);
  await time.pass(500);
  // On a slow connection, the new round is announced after the wheel has started.
  form.show({ type: MatchNotice.WAITING });
  await time.pass(6000);

  // The pointer may have made several turns in either direction, so its angle is brought into the
  // range from 0 to 360: −900 becomes −180 and then 180. That is the middle of the third of five
  // equal sectors, 2 × 72 + 36.
  const angle = form.wheel.node.child('pointer')!.angle;
  expect([((angle % 360) + 360) % 360, form.node7.active]).toEqual([expect.closeTo(180, 3), true]);
  // The wheel is still visible 6.5 seconds after the start, with the prize it has stopped at. By 8
  // seconds, the waiting screen that was requested during the spin has replaced it.
  await time.pass(1500);
  expect([form.node7.active, form.node6.active]).toEqual([false, true]);
  // Prize 9 isn't on the wheel, so the waiting screen stays without any time passing.
  spin(9);
  expect([form.node7.active, form.node6.active]).toEqual([false, true]);
});

test('after a tournament hand, the table is cleared for the next one only after all players’ hands have been visible for a moment', async () => {
  const sentEvents: unknown[] = [];
  const listeners = ['gold_re_start_match', 'on_match_game_start'].map((name) =>
    eventMananger.AddListener(EventName[name as 'on_match_game_start'], (received) =>
      sentEvents.push([name, received]),
    ),
  );

  const board = {};
  const client = { board, data: { board, areHandsOpen: true } };
  const step = matchSteps({})[common.OPT_READY]!;

  // Two messages arrive in a row, but the events below are expected only once.
  for (const ready of [20, 10]) void step.play!(client as never, { pSite: 0, ready });
  // The moment lasts between 1.4 and 1.6 seconds: nothing has been sent at the first check, and
  // both events, in this order, at the second.
  await time.pass(1400);
  expect(sentEvents).toEqual([]);
  await time.pass(200);
  expect(sentEvents).toEqual([
    ['gold_re_start_match', undefined],
    ['on_match_game_start', { curJuShu: undefined }],
  ]);
  // The event manager is shared by all tests, so listeners that stayed would also record the
  // events of later ones.
  for (const stop of listeners) stop();
});

test.each([
  ['plain mahjong', {}, { during: true, last: false }],
  ['a game that shows payments with their moves', queuedScoreHandlers, { during: true, last: true }],
])(
  'in a tournament of %s, payments during the hand are queued and not repeated at its end',
  (_, arrivals, isQueued) => {
    const [steps, handlers] = roomSteps(mahjongSteps, { ...mahjongArrivalHandlers, ...arrivals });
    const data = { onPayment() {}, currSuanfen13009: null as unknown };
    // A message waits in the queue if there is a step for it and its arrival handler doesn't
    // return true, which means that the message has been dealt with on arrival.
    const isWaiting = (id: number, message: object = {}) =>
      !!steps[id] && handlers[id]?.({ data } as never, { players: [], ...message }) !== true;

    expect(isWaiting(Hall.coinsPaid.id, { is_over: 0 })).toBe(isQueued.during);
    expect(data.currSuanfen13009).toBeNull();
    expect(isWaiting(Hall.coinsPaid.id, { is_over: 1 })).toBe(isQueued.last);
    // In plain mahjong, the last payment is stored for the end of the hand instead of being
    // queued. With the other handlers it is queued and not stored, so it appears only once either
    // way.
    expect(data.currSuanfen13009 !== null).toBe(!isQueued.last);

    const pointMessages = [Hall.tournamentPointsChanged, Hall.tournamentScoresChanged];
    expect(pointMessages.map(({ id }) => isWaiting(id))).toEqual([true, true]);
  },
);

test('tournament payments that arrive together are shown one after the other', async () => {
  setSession({ deskPlayers: [0, 1, 2, 3].map((site) => ({ uid: ME + site, site })), pNumMax: 4 });

  const shownChanges: number[] = [];
  const forms: Record<string, object> = {
    UiGameUser: { set_matchfenArr() {}, set_matchrankArr() {} },
    uigamescore: { setpiaofen: (changes: { change: number }[]) => shownChanges.push(changes[0]!.change) },
  };
  hub.uiManager.getUiFrm = ((name: string, use: (form: any) => void) => use(forms[name])) as never;

  // `wait` runs on the virtual clock, so a step takes as long here as it would at a real table.
  const gameDesk = { deskLeftNum: { stopTimer() {} }, wait: (seconds: number) => sleep(1000 * seconds) };
  const table = { board: {}, align() {}, gameDesk } as never;
  const step = matchSteps({})[Hall.tournamentScoresChanged.id]!;
  const pay = (change_score: number) => runStep(table, step, { app_user_list: [{ app_user_id: ME, change_score }] });
  // The second payment starts when the step of the first has ended. It isn't visible after 1
  // second, but it is after 2.
  void Promise.resolve(pay(2)).then(() => pay(-4));

  await time.pass(1000);
  expect(shownChanges).toEqual([2]);
  await time.pass(1000);
  expect(shownChanges).toEqual([2, -4]);
});

test.each([
  ['is ignored', {}, 0],
  ['shows its error', { err_id: 1 }, 1],
])('a message about a tournament’s scores that lists no players %s', (_, message, errorCount) => {
  const showToast = vi.fn();
  Object.assign(hub, { UiToast: { showToast } });
  // Neither message has an `app_user_list`, so the handler must not rely on it.
  matchArrivalHandlers[Hall.tournamentDeskSettled.id]!({} as never, { match_id: MATCH, ...message });
  expect(showToast).toHaveBeenCalledTimes(errorCount);
});

test('the ranks shown at a tournament’s table only include the players at this table, even if the server lists those of all tables', async () => {
  setSession({ deskPlayers: [0, 1, 2, 3].map((site) => ({ uid: ME + site, site })), pNumMax: 4 });

  const received: number[][] = [];
  const seats = { set_matchfenArr() {}, set_matchrankArr: (rank: number, site: number) => received.push([site, rank]) };
  const forms: Record<string, object> = { UiGameUser: seats, uigamescore: { setpiaofen() {} } };

  hub.uiManager.getUiFrm = ((name: string, use: (form: any) => void) => use(forms[name])) as never;
  Object.assign(match, { cur_turn: 2 });

  // The ids 9, 8 and 7 aren't seated here, but have the most points. If they were counted, they
  // would take the first three ranks.
  const users = [9, 8, 0, 1, 2, 3, 7].map((at) => ({ app_user_id: ME + at, score: 100 * at, cur_score: 1 }));
  await getExampleMathcInfo(MATCH + 1);
  const table = { data: new mjDataBase() } as never;
  for (const list of [users, users.slice(0, 2)])
    matchArrivalHandlers[Hall.tournamentDeskSettled.id]!(table, { app_user_list: list });
  // The seated players have 0, 100, 200 and 300 points. The highest three get the ranks 3, 2 and 1
  // by seat, and the lowest gets 0. The second list names only players from elsewhere, so it adds
  // nothing.
  expect(received).toEqual([
    [0, 0],
    [1, 3],
    [2, 2],
    [3, 1],
  ]);
});

test('the points at the end of a tournament’s hand are shown with the patterns that the player has won with', () => {
  setSession({ deskPlayers: [0, 1].map((site) => ({ uid: ME + site, site })), pNumMax: 2 });
  const showScores = vi.fn();
  const forms: Record<string, object> = {
    UiGameUser: { set_matchfenArr() {}, set_matchrankArr() {} },
    uigamescore: { setpiaofen: showScores },
  };
  hub.uiManager.getUiFrm = ((name: string, use: (form: any) => void) => use(forms[name])) as never;

  const data = new mjDataBase();
  // The texts have to be stored before the scores arrive, because the handler looks them up by
  // seat at that moment.
  storeResultTexts(data, [
    { pSite: 0, strContent: '' },
    { pSite: 1, strContent: '清一色 自摸:8倍' },
  ]);
  const app_user_list = [-8, 8].map((cur_score, site) => ({ app_user_id: ME + site, score: 1000, cur_score }));
  matchArrivalHandlers[Hall.tournamentDeskSettled.id]!({ data } as never, { app_user_list });

  const [shownScores] = showScores.mock.calls[0]!;
  expect(shownScores.map(({ txt }: { txt: string }) => txt)).toEqual(['', '清一色 自摸:8倍']);
});

test('the scores at a tournament’s table stay as they are if they can’t be loaded again', async () => {
  setSession({ deskPlayers: [{ uid: ME, site: 0 }] });
  const showScore = vi.fn();
  const seats = { set_matchfenArr: showScore, set_matchrankArr() {} };

  // Takes the place of the hall from the setup, and its reply reports a failure without any
  // tournament in it.
  new FakeHall({ getRunningTournament: { ret: 0 } });
  hub.uiManager.getUiFrm = ((_name: string, use: (form: any) => void) => use(seats)) as never;
  void loadScores();
  await time.pass(1000);
  expect(showScore).not.toHaveBeenCalled();
});

test('players who are seated only after a tournament’s hand has started get their scores and ranks', async () => {
  const scores: number[] = [];
  const ranks: number[] = [];
  const seats = {
    set_matchfenArr: (score: number, site: number) => scores.splice(site, 1, score),
    // `splice` replaces an existing entry, but appends if the list is still shorter. The seats
    // therefore have to arrive in order, starting with 0, the first time.
    set_matchrankArr: (rank: number, site: number) => ranks.splice(site, 1, rank),
  };
  hub.uiManager.getUiFrm = ((_name: string, use: (form: any) => void) => use(seats)) as never;
  hub.uiManager.HideFrm = () => {};

  match.cur_turn = 2;
  // The points follow the list and not the ranks in it: 1000, 1001 and 1002 for the seats 0, 1 and
  // 2.
  for (const [index, user] of match.app_user_list.entries()) user.score = 1000 + index;
  const seatPlayers = async () => {
    setSession({ deskPlayers: match.app_user_list.map(({ app_user_id: uid }, site) => ({ uid, site, score: 0 })) });
    // The players appear once their names have loaded, at first without ranks.
    await sleep(500);
    // Ranks that were set before this moment are lost, so the step has to set them after the
    // seating has finished.
    ranks.fill(0);
  };

  // The seating is passed in as the ordinary step, and `matchSteps` returns one that also loads
  // the scores and ranks.
  const step = matchSteps({ [common.OPT_REFLASH_SITE]: { play: seatPlayers } })[common.OPT_REFLASH_SITE]!;
  void step.play!({} as never, {});
  await time.pass(1000);
  expect([scores, ranks]).toEqual([
    [1000, 1001, 1002],
    [0, 2, 1],
  ]);
});
