/*
 * Runs the tournament services against a fake hall and a virtual clock, and checks the events they
 * send, the windows they open and the session they leave behind. `beforeEach` builds a table in a
 * running tournament, so a test only changes what differs: the `match` object, a reply in
 * `hall.replies`, the `scene` or the session. `push` then delivers a server message as the hall
 * would, and `time.pass` lets the delayed steps run. The services are created once and shared, so
 * `afterEach` has to make them forget their data before the next test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import type { HallMessage } from '../../core/wire/defineMessages.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { type MatchRecord, E_MATCH_USER_STATE as State } from '../../core/wire/matchTypes.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { createMatchServices } from './matches.ts';
import { playAgain } from './playAgain.ts';

/**
 * The services find the player's own entry in a list by comparing `app_user_id` with the session's
 * `myUid`, so entries with `ME` stand for the player and other ids for opponents.
 */
const ME = 500001;
const MATCH = 7;
/**
 * `push` puts `MATCH` into messages unless a test passes another `match_id`.
 */
const { matchManager, matchService } = createMatchServices();

/** Each test runs a day after the previous one, so that no cached response is left. */
let today = Date.UTC(2026, 0, 5, 4);
let time: VirtualClock;
let hall: FakeHall;
let stop: Stop;
/**
 * The stubs in `hub` read this at each call, so a test moves the player to another place just by
 * assigning it.
 */
let scene: string;
/** The tournament events in the order in which they were sent, with their arguments. */
let sentEvents: [name: string, ...told: any[]][];
/**
 * This is the tournament as the server knows it. Tests change it before they push a message, and
 * the next fetch returns the changed state.
 */
let match: { type: number; cur_turn: number; TurnConf: object[]; app_user_list: object[] };

/**
 * Tests rely on some of these values: `game_id` ends up in `entergame`, `player_max` becomes its
 * `user_num`, and the string '0,1' becomes the rule list [0, 1].
 */
const entry = { match_entry_id: 1, match_temp_id: 11, match_type: 1, game_id: 4041, player_max: 4, rule: '0,1' };
const record = { match_entry_conf: entry, match_template_conf: { template: { min: 8, max: 8 } } };
const names = () => sentEvents.map(([name]) => name);

beforeEach(() => {
  // One day in milliseconds, far more than the 3 seconds for which a response is reused.
  today += 86_400_000;
  time = setClock(new VirtualClock(today));
  match = {
    type: 3,
    cur_turn: 1,
    TurnConf: [{}, {}],
    app_user_list: [{ app_user_id: ME, state: 4, rank: 1, score: 9 }],
  };

  hall = new FakeHall({
    getTournament: { ret: 1, ...record },
    getOwnEnrolments: { ret: 1, signed_template_list: [11] },
    // A function is used so that each request sees the current `match`. The copy keeps later
    // changes to `match` out of the state that the services have already stored.
    getRunningTournament: () => ({ ret: 1, match: structuredClone(match) }),
  });

  scene = 'gamemain_xzdd';
  // `clearData` only resets `matchID`, which is enough for tests to see that the player has left
  // the tournament.
  Object.assign(hub, {
    scenceManager: { getCurScence: () => scene, isInHall: () => scene === 'hall' },
    stateRoomManger: { clearData: () => setSession({ matchID: 0 }) },
  });

  setSession({ matchID: MATCH, deskID: 5, cur_lunci: 1, deskStateType: DeskState.playing });
  // From here on the services react to events. The function that this returns also stops the tasks
  // that a login starts during the test.
  stop = matchManager.wake();
  sentEvents = [];

  // The original function is bound before it is replaced. The replacement would otherwise call
  // itself without end.
  const send = eventMananger.sendEvent.bind(eventMananger);
  vi.spyOn(eventMananger, 'sendEvent').mockImplementation((name, ...args) => {
    // Only tournament events are recorded. Others, such as the one that closes a room, are still
    // delivered but don't appear in `sentEvents`.
    if (/MATCH|gold_re_match/.test(name)) sentEvents.push([name, ...args]);
    send(name, ...(args as []));
  });
});
// The account change has to come before `stop()`, because the listener that clears the tournament
// data on this event is removed by `stop()`.
afterEach(() => {
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  stop();
  vi.restoreAllMocks();
});

/**
 * `content` is spread last, so it can replace the default `match_id`. Waiting for 0 ms lets the
 * handler finish its requests before the test continues.
 */
async function push(message: HallMessage, content: object): Promise<void> {
  hall.push(message, { match_id: MATCH, ...content });
  await time.pass(0);
}

describe('turns', () => {
  // Both rounds have to send these three events in this order. Only the moment differs.
  const startEvents = ['gold_re_match', 'MATCH_CLEARDATA', 'MATCH_LUNCI_START'];

  // In round 1 the three events follow at once. In round 2 only the victory is sent at first,
  // although `cur_lunci` is already 2, and the three events come within the next 2 seconds.
  // `slice(1)` skips the victory.
  test('the first round starts at once, the next one after the victory was shown', async () => {
    await push(Hall.tournamentRoundStarted, { cur_turn: 1 });
    expect(names()).toEqual(startEvents);
    expect(hall.open).toEqual([]);

    sentEvents = [];
    setSession({ deskID: 0 });
    await push(Hall.tournamentRoundStarted, { cur_turn: 2 });
    expect(sentEvents).toEqual([['MATCH_SHOWVICTORY', [true]]]);
    expect(globalData.cur_lunci).toBe(2);

    await time.pass(2000);
    expect(names().slice(1)).toEqual(startEvents);
    expect(hall.form('MatchGameRoundInfoDialog').view).toEqual({ type: 5 });
  });

  // The message says round 2, while the fetched state still says round 1 with the player promoted,
  // which on its own would call for the waiting dialog. The message has to win, so only the
  // round's own dialog is open in the end.
  test('the start of a round closes the dialog that waits for it, even if the fetched state is older', async () => {
    Object.assign(match, {
      type: 2,
      cur_turn: 1,
      app_user_list: [{ app_user_id: ME, state: State.USER_STATE_PROMOTED }],
    });

    await push(Hall.tournamentRoundStarted, { cur_turn: 2 });
    await time.pass(2000);
    expect(hall.open).toEqual(['MatchGameRoundInfoDialog']);
  });

  // The table arrives during the 2 seconds in which the victory is shown. The delayed start must
  // then be skipped: no `MATCH_CLEARDATA` may follow, and `deskID` has to stay 6.
  test('a round start that is processed late on a slow connection doesn’t reset a table that has already arrived', async () => {
    Object.assign(match, { type: 3, app_user_list: [{ app_user_id: ME, state: State.USER_STATE_WAIT_COMBINE }] });
    setSession({ deskID: 0 });
    await push(Hall.tournamentRoundStarted, { cur_turn: 2 });
    await push(Hall.tournamentDeskFound, { desk_id: 6 });
    await time.pass(2000);
    expect(names()).toEqual(['MATCH_SHOWVICTORY', 'MATCH_MATE_SUSS']);
    expect(globalData.deskID).toBe(6);
  });

  // The tournament is compared twice. Number 8 isn't the player's tournament, so nothing happens
  // at all. In the second part the player leaves during the delay, so the victory was sent but the
  // start events must not follow.
  test('the start of a round is ignored in another tournament, or in one that the player has left', async () => {
    await push(Hall.tournamentRoundStarted, { match_id: 8, cur_turn: 1 });
    expect(sentEvents).toEqual([]);

    await push(Hall.tournamentRoundStarted, { cur_turn: 2 });
    setSession({ matchID: 0 });
    await time.pass(2000);
    expect(names()).toEqual(['MATCH_SHOWVICTORY']);
  });

  // Each row holds the title, the player's state, the round that ended and the expected events.
  // `TurnConf` has two entries, so round 2 is the last one, which is why the same state leads to
  // different events in rounds 1 and 2.
  test.each<[string, number, number, string[]]>([
    [
      'opens the waiting dialog after a round if the player has qualified for the next one',
      State.USER_STATE_WAIT_NEXT_TURN,
      1,
      ['MATCH_WAIT_SHOW'],
    ],
    [
      'reports the end of the last round instead of opening the waiting dialog',
      State.USER_STATE_WAIT_NEXT_TURN,
      2,
      ['MATCH_LAST_ROUND'],
    ],
    [
      'starts the wait for another table if the player continues in the same round',
      State.USER_STATE_WAIT_COMBINE,
      1,
      ['MATCH_AGAIN_JU_START', 'MATCH_JU_START'],
    ],
    [
      'opens the waiting dialog if the player is promoted to the next round',
      State.USER_STATE_PROMOTED,
      1,
      ['MATCH_WAIT_SHOW'],
    ],
    ['sends no event after a round if the player has won the tournament', State.USER_STATE_PROMOTED, 2, []],
    ['sends no event after a round if the player is eliminated', State.USER_STATE_KICK_OUT, 1, []],
  ])('%s', async (_, state, cur_turn, expected) => {
    // The fetched state and the message name the same round here, so the result depends on the
    // player's state and on whether a further round exists.
    Object.assign(match, { type: 2, cur_turn, app_user_list: [{ app_user_id: ME, state }] });
    await push(Hall.tournamentRoundEnded, { cur_turn });
    expect(names()).toEqual(expected);
    // Between two rounds no player has a table.
    expect(globalData.deskID).toBe(0);
  });

  // The rank 2 and the score 40 have to come from the message, because the fetched tournament
  // still lists the player with rank 1 and score 9. A list without the player sends nothing.
  test('a table’s result shows the player’s rank only if they sat there', async () => {
    await push(Hall.tournamentDeskSettled, { app_user_list: [{ app_user_id: 3, rank: 1, score: 1 }] });
    expect(sentEvents).toEqual([]);

    await push(Hall.tournamentDeskSettled, { app_user_list: [{ app_user_id: ME, rank: 2, score: 40 }] });
    const notice = { matchId: MATCH, myRank: 2, playerNum: 1, match, myscore: 40 };
    expect(sentEvents).toMatchObject([['MATCH_SIMPLERANKINFO', [notice]]]);
  });

  // The two numbers count `MATCH_WAIT_SHOW` 2.9 and 3.1 seconds after the result. [0, 1] means
  // that the dialog came with the timer, [1, 1] that it came earlier and the timer didn't send it
  // again, and [0, 0] that the new table cancelled it.
  test.each([
    ['the result of a table stays visible for three seconds', [], [0, 1]],
    [
      'the result of a table stays visible until the round has ended for all players',
      [Hall.tournamentRoundEnded],
      [1, 1],
    ],
    [
      'the result of a table disappears when the next table arrives, and nothing covers that table',
      [Hall.tournamentDeskFound],
      [0, 0],
    ],
  ])('%s', async (_, messages, waits) => {
    // This state makes the waiting dialog due after the result, so a count of 0 shows that it is
    // being held back or was cancelled.
    const own = { app_user_id: ME, state: State.USER_STATE_WAIT_NEXT_TURN, rank: 1 };
    Object.assign(match, { type: 3, cur_turn: 1, app_user_list: [own] });

    const count = () => names().filter((name) => name === 'MATCH_WAIT_SHOW').length;
    await push(Hall.tournamentDeskSettled, { app_user_list: [own] });
    for (const message of messages) await push(message, { cur_turn: 1, desk_id: globalData.deskID });
    await time.pass(2900);

    const countBefore = count();
    await time.pass(200);
    expect([countBefore, count()]).toEqual(waits);
  });
});

describe('the end of a tournament', () => {
  // Ranks 3 and 4 lie on both sides of the limit for the special window. Without an own entry
  // there is no rank, and the ordinary window has to open all the same.
  test.each([
    [
      'a player who finishes a tournament third sees the special result window',
      [{ app_user_id: ME, rank: 3 }],
      'MatchMyRewardWindow_new',
    ],
    [
      'a player who finishes a tournament fourth sees the ordinary result window',
      [{ app_user_id: ME, rank: 4 }],
      'MatchMyRewardWindow',
    ],
    [
      'a player who is missing from the tournament’s final list sees the ordinary result window',
      [{ app_user_id: 3, rank: 1 }],
      'MatchMyRewardWindow',
    ],
  ])('%s', async (_, app_user_list, window) => {
    await push(Hall.tournamentResultReceived, { app_user_list });
    expect(names()).toEqual(['MATCH_SHOW_REWARD', 'MATCH_OVER']);
    expect(hall.open).toEqual([window]);
    // The session began with `playing`, so `over` shows that the hand was ended along with the
    // tournament.
    expect(globalData).toMatchObject({ deskStateType: DeskState.over });
  });

  // Both players are enrolled for template 12 but busy elsewhere, one at a table and one in the
  // tournament of template 11. They get a short message, while their hand and their windows stay
  // as they are.
  test.each([
    ['another table', 'gamemain_xzdd', 0],
    ['a player who has entered another one', 'hall', 11],
  ])('a tournament that has started without the player doesn’t interrupt %s', async (_, place, entered_template) => {
    scene = place;
    hall.replies.getOwnEnrolments = { ret: 1, signed_template_list: [12], entered_template };
    // The changed reply has no effect until the enrolments are loaded again, so this has to run
    // before the message is pushed.
    await matchManager.updateEnrollMatchList();

    setSession({ matchID: 0 });
    await push(Hall.tournamentCancelled, { template_id: 12 });
    expect([names(), hall.toasts]).toEqual([[], [expect.stringContaining('未能参加')]]);
    expect(globalData.deskStateType).toBe(DeskState.playing);
  });

  // The event leads through `returnToHall` to `onCloseRoom`. At a table `onCloseRoom` returns
  // early, so `matchID` stays 7 and the callback doesn't run. In the hall it clears the data
  // itself and calls the callback once.
  test('returning to the list of tournaments leaves the tournament at once if the player is already in the hall', () => {
    const then = vi.fn();
    eventMananger.sendEvent(EventName.MATCH_TO_MATCHMAIN, then);
    expect([globalData.matchID, then.mock.calls.length]).toEqual([MATCH, 0]);

    scene = 'hall';
    eventMananger.sendEvent(EventName.MATCH_TO_MATCHMAIN, then);
    expect([globalData.matchID, then.mock.calls.length]).toEqual([0, 1]);
  });
});

describe('entering a tournament', () => {
  // The login starts the check for invitations, which runs every 300 ms. In the first second it
  // runs three times, at 300, 600 and 900 ms, but the player is at a table and nothing may open.
  test('an invitation waits until the player is in the hall, is valid for one entry, and later ones are dropped', async () => {
    const offered = { ...record, match_entry_conf: { ...entry, match_temp_id: 12 } } as unknown as MatchRecord;
    hall.replies.getTournament = ({ template_id }) => ({ ...offered, ret: template_id === 12 ? 1 : 0 });
    hall.replies.enterTournament = { ret: 1 };

    eventMananger.sendEvent(EventName.on_sys_login);
    await push(Hall.tournamentEntryOpened, { template_id: 12 });
    await push(Hall.tournamentEntryOpened, { template_id: 13 });
    await time.pass(1000);
    expect(hall.open).toEqual([]);

    scene = 'hall';
    await time.pass(1000);
    expect(hall.form('MatchRewardAndDetailWindow').view.templateinfo).toMatchObject(offered);
    // The second invitation came while the first was waiting, so it isn't even looked up.
    expect(hall.sent.filter(({ template_id }) => template_id === 13)).toEqual([]);

    // The first successful entry uses up the invitation, so the same call returns null afterwards.
    expect(await matchManager.enterMatch(offered)).toMatchObject({ ret: 1 });
    expect(await matchManager.enterMatch(offered)).toBeNull();
  });

  // The scene is already the hall, but a table is being loaded, so the invitation has to wait. It
  // must survive each failed attempt and open once the loading has ended.
  test('an invitation that arrives while a table is loading is shown after the return to the hall', async () => {
    scene = 'hall';
    setSession({ isLoadGameScence: true });
    eventMananger.sendEvent(EventName.on_sys_login);
    await push(Hall.tournamentEntryOpened, { template_id: 14 });
    await time.pass(1000);
    expect(hall.open).toEqual([]);

    // The player taps a room again while the tournament is being fetched.
    setSession({ isLoadGameScence: false });
    // The loading flag is set while the request is on its way. The flag therefore has to be
    // checked again after the response, or the window would cover the new table.
    hall.replies.getTournament = () => {
      setSession({ isLoadGameScence: true });
      return { ret: 1, ...record };
    };
    await time.pass(1000);
    expect(hall.open).toEqual([]);

    hall.replies.getTournament = { ret: 1, ...record };
    setSession({ isLoadGameScence: false });
    await time.pass(1000);
    expect(hall.open).toEqual(['MatchRewardAndDetailWindow']);
  });

  // Entries are recognised by their template, which the next tournament of the same kind shares.
  // Cancelling has to withdraw the permission, or it would carry over to that one.
  test('an invitation to a canceled tournament doesn’t admit the player to the next one of its kind', async () => {
    const offered = { ...record, ret: 1 } as unknown as MatchRecord;
    const template_id = record.match_entry_conf.match_temp_id;

    scene = 'hall';
    eventMananger.sendEvent(EventName.on_sys_login);
    await push(Hall.tournamentEntryOpened, { template_id });
    await time.pass(1000);
    expect(matchManager.isCanEnterMatch(offered)).toBe(true);

    scene = 'gamemain_xzdd';
    setSession({ matchID: 0 });
    await push(Hall.tournamentCancelled, { template_id });
    expect(matchManager.isCanEnterMatch(offered)).toBe(false);
  });

  // `apply_end` holds the start as hours times 100 plus minutes in local time, so 1200 is noon.
  // With 61 seconds left the player can enrol but, once enrolled, can't enter yet. With 60 seconds
  // left entering is possible.
  test('an enrolled player can enter in the last minute before the start', async () => {
    const cron_conf = { type: 1, apply_end: [1200] };
    const regular = { ...record, match_template_conf: { template: { max: 8, cron_conf } } } as unknown as MatchRecord;
    const noon = new Date(2026, 0, 5, 12).getTime();

    time = setClock(new VirtualClock(noon - 61_000));
    expect(matchManager.isMatchCanEnroll(regular)).toBe(true);

    await matchManager.updateEnrollMatchList();
    expect(matchManager.isMatchCanEnroll(regular)).toBe(false);
    expect(matchManager.isCanEnterMatch(regular)).toBe(false);

    time.advance(1000);
    expect(matchManager.isCanEnterMatch(regular)).toBe(true);
  });

  test.each([
    [1, []],
    [2, ['MatchRewardAndDetailWindow']],
  ])(
    'after a login without a running tournament, the tournament’s window opens only if the server sends `can_conn` 2, here %i',
    async (can_conn, open) => {
      // A `match_id` of 0 tells that no tournament is running, so the decision is left to
      // `can_conn`.
      Object.assign(hall.replies, {
        getCurrentTournament: { ret: 1, match_id: 0 },
        canReturnToTournament: { ret: 1, can_conn },
      });

      setSession({ matchID: 0 });
      await matchManager.matchReConnected({ match_entry_id: 1 });
      expect(hall.open).toEqual(open);
    },
  );

  test('a lost response doesn’t keep the player out of the tournament', async () => {
    // `__retErr` marks a response that was lost on the way. The tournament has to be requested
    // again, and the second reply then supplies the game for `entergame`.
    const responses = [{ __retErr: 1 }, { ret: 1, ...record }];
    hall.replies.getTournament = () => responses.shift()!;
    setSession({ matchID: 0 });
    await push(Hall.tournamentStarted, { template_id: 11 });
    expect(globalData).toMatchObject({ matchID: MATCH, entergame: { game_id: 4041 } });
  });

  test('a player who wants to play again sees “no tournament” only if the server reports it, not after a lost response', async () => {
    // The first call uses up two replies, the lost one and its repetition, and enrols the player
    // without a message. The third reply is a real answer with `ret` 0, and only this one may show
    // the toast.
    const responses = [{ __retErr: 1 }, { ret: 1, ...record }, { ret: 0 }];
    hall.replies.getTournament = () => responses.shift()!;

    const enroll_Match = vi.fn();
    Object.assign(hall.form('MatchRewardAndDetailWindow'), { enroll_Match });
    await playAgain(record as unknown as MatchRecord);
    expect([enroll_Match.mock.calls.length, hall.toasts]).toEqual([1, []]);

    // Moves the clock on so that the record fetched a moment ago isn't used again in place of the
    // third reply.
    time.advance(1);
    await playAgain(record as unknown as MatchRecord);
    expect(hall.toasts).toEqual(['没有可进入的比赛！']);
  });

  // The session holds tournament 7, but the server reports 9, so the data for the table has to be
  // rebuilt with the new number. The scene is still the table, which is asked to update itself
  // exactly once.
  test('a tournament table that is still open after a reconnect is updated', async () => {
    Object.assign(hall.replies, { getCurrentTournament: { ret: 1, match_id: 9, desk_id: 3 } });
    Object.assign(hub, { UiWaiting: { showWaiting: () => () => {} } });

    const requested = vi.fn();
    eventMananger.AddListener(EventName.on_game_re_coonected, requested);
    await matchManager.matchReConnected({ match_entry_id: 1 });
    await time.pass(500);
    eventMananger.RemoveListener(EventName.on_game_re_coonected, requested);
    expect(requested).toHaveBeenCalledOnce();
    expect(globalData).toMatchObject({ matchID: 9, entergame: { matchID: 9, rule: [0, 1], user_num: 4 } });
  });

  test('a player who leaves the table during a reconnect isn’t taken back to it', async () => {
    Object.assign(hub, { UiWaiting: { showWaiting: () => () => {} } });
    Object.assign(hall.replies, {
      getCurrentTournament: { ret: 1, match_id: MATCH },
      // The player leaves while this request is running. The reconnect has to notice that after
      // the response and must not open the table's scene any more.
      getRunningTournament: () => {
        scene = 'hall';
        globalData.leaveRoom();
        return { ret: 1, match };
      },
    });

    const showScene = vi.spyOn(app, 'showScene');
    await matchManager.matchReConnected({ match_entry_id: 1 });
    await time.pass(500);
    expect(showScene).not.toHaveBeenCalled();
  });
});

describe('before a tournament', () => {
  /** Enrols the player in a tournament that starts in 20 minutes. */
  async function enrolForLater(): Promise<void> {
    const start = new Date(today + 1_200_000);
    // A start at 14:20 becomes 1420. Seconds would be lost here, but `today` falls on a full
    // minute.
    const cron_conf = { type: 1, apply_end: [start.getHours() * 100 + start.getMinutes()] };

    hall.replies.getTournament = {
      ret: 1,
      match_entry_conf: { ...entry, match_type: 2, match_name: '晚间赛' },
      match_template_conf: { template: { cron_conf } },
    };

    Object.assign(hub.uiManager, { getUIVisible: (name: string) => hall.open.includes(name) });
    setSession({ matchID: 0 });
    await matchManager.updateEnrollMatchList();
    // This event is what schedules the reminder for template 11. The enrolments are loaded first
    // so that the template is known as enrolled.
    eventMananger.sendEvent(EventName.MATCH_ENROLL_TYPE, true, 11);
  }

  test('the next scheduled start is announced five minutes ahead, even at a table, where a second reminder follows', async () => {
    const start = new Date(today + 1_200_000);
    const cron_conf = { type: 1, apply_end: [start.getHours() * 100 + start.getMinutes()] };
    const timedEntry = { ...entry, match_type: 2, match_name: '晚间赛' };
    const offered = { ret: 1, match_entry_conf: timedEntry, match_template_conf: { template: { cron_conf } } };
    // The first request fails, so the reminder is only scheduled if the request is repeated.
    const lostReplies = [{ __retErr: 1 }];

    hall.replies.getTournament = () => lostReplies.shift() ?? offered;
    Object.assign(hub.uiManager, { getUIVisible: (name: string) => hall.open.includes(name) });
    setSession({ matchID: 0 });
    await matchManager.updateEnrollMatchList();
    eventMananger.sendEvent(EventName.MATCH_ENROLL_TYPE, true, 11);

    // After 900 seconds exactly five minutes are left, and the window must still be closed. It
    // opens within the following second.
    await time.pass(900_000);
    expect(hall.open, 'a moment more than five minutes would be told as six').toEqual([]);
    await time.pass(1000);
    expect(hall.form('MatchNoticeWindow').view).toEqual({ name: '晚间赛', start_time: start.getTime() / 1000 });

    hall.form('MatchNoticeWindow').hide();
    Object.assign(hub, { scenceManager: { isInHall: () => false } });
    // 901 and 241 seconds make 1142, so 58 seconds are left before the start. The second reminder
    // is due by then, although the player isn't in the hall.
    await time.pass(241_000);
    expect(hall.open).toEqual(['MatchNoticeWindow']);
  });

  test('the reminder of the next start isn’t lost if the enrolments are loaded again while it is being scheduled', async () => {
    await enrolForLater();
    // The event has just begun to schedule the reminder, and loading the list again in between
    // must not cancel it.
    await matchManager.updateEnrollMatchList();
    await time.pass(901_000);
    expect(hall.open).toEqual(['MatchNoticeWindow']);
  });

  test('a reminder isn’t repeated if the server’s time is set back a little', async () => {
    await enrolForLater();

    const show = vi.spyOn(hall.form('MatchNoticeWindow'), 'show');
    await time.pass(3000);
    // The server sends whole seconds, so its time can be up to a second late.
    globalData.setServerTime(time.now() - 900);
    // In total 913 seconds pass, so the five-minute reminder has been due, while the later one
    // hasn't. A second call of `show` could only be a repetition.
    await time.pass(910_000);
    // The offset belongs to a module that all tests share, so it would shift the time in the tests
    // that follow.
    serverTime.offset = 0;
    expect(show).toHaveBeenCalledOnce();
  });

  test('a reminder that is due in the background waits for the player, but not beyond the start', async () => {
    await enrolForLater();

    // The background flag is cleared before `shown` is emitted, so that the listeners already find
    // the player back in the app.
    const stayAway = async (ms: number) => {
      globalData.setInBackground(true);
      await time.pass(ms);
      expect(hall.open).toEqual([]);
      globalData.setInBackground(false);
      app.shown.emit();
    };

    // After 1000 seconds the start is still 200 seconds away, so the missed reminder is shown on
    // return. The second absence ends 100 seconds after the start, when a reminder would be
    // pointless.
    await stayAway(1_000_000);
    expect(hall.open).toEqual(['MatchNoticeWindow']);
    await time.pass(0);
    hall.form('MatchNoticeWindow').hide();
    await stayAway(300_000);
    expect(hall.open, 'the tournament has already started').toEqual([]);
  });

  // An error reply has no list. Storing it would make the player look as if they weren't enrolled.
  test('the known enrolments are kept if they can’t be fetched again', async () => {
    await matchManager.updateEnrollMatchList();
    hall.replies.getOwnEnrolments = { err_id: 1 };
    await matchManager.updateEnrollMatchList();
    expect(matchManager.enrollMatchlist?.signed_template_list).toEqual([11]);
  });

  test('a start that is further away than a browser timer can wait isn’t announced early', async () => {
    // `getMonth` counts from 0 and the schedule from 1. In January this gives 2, and `month + 1`
    // then means March. A full month lies between, which is longer than the roughly 24.8 days that
    // a browser timer can hold.
    const month = (new Date(today).getMonth() + 2) % 12;
    const cron_conf = { type: 1, month: [month + 1], day: [1], apply_end: [1200] };
    const timedEntry = { ...entry, match_type: 2, match_name: '决赛' };

    hall.replies.getTournament = {
      ret: 1,
      match_entry_conf: timedEntry,
      match_template_conf: { template: { cron_conf } },
    };

    const after = vi.spyOn(time, 'after');
    await matchManager.updateEnrollMatchList();
    eventMananger.sendEvent(EventName.MATCH_ENROLL_TYPE, true, 11);
    await time.pass(0);

    const waits = after.mock.calls.map(([ms]) => ms);
    // The first check is needed because `Math.max` of an empty list is -Infinity, so the second
    // would pass even if no timer had been set.
    expect([waits.length > 0, Math.max(...waits) < 2 ** 31]).toEqual([true, true]);
  });

  test.each([
    [0, [1, 2]],
    [1, [2]],
    [2, [1, 2]],
  ])('returns the items that the player has to pay for a fee of type %i', (type, items) => {
    // The player has too little for the first item, 50 of 100, but enough for the second, 6000 of
    // 5000. Type 1 returns just the one they can afford, while types 0 and 2 return both.
    const user = { holy_bean: 50, gold_bean: 6000 };
    Object.assign(hub, { userManager: { getLocalUserData: () => user } });

    const cost = [
      { prop_id: 1, num: 100 },
      { prop_id: 2, num: 5000 },
    ];
    expect(matchManager.getEnrollCost({ type, cost }).map(({ prop_id }) => prop_id)).toEqual(items);
  });

  test('returns the reward for a place in a tournament', () => {
    // The rewards are stored as a JSON string of rank ranges that include both ends: 3 still
    // belongs to the first range. Rank 11 is in neither range and gives 0.
    const reward_id = '[{"start":1,"end":3,"id":31},{"start":4,"end":10,"id":32}]';
    const offered = { ...record, match_entry_conf: { ...entry, reward_id } } as unknown as MatchRecord;
    expect([3, 5, 11].map((rank) => matchManager.getRewardIdByRank(rank, offered))).toEqual([31, 32, 0]);
  });

  test('successful responses about tournaments are cached for 3 s, separately by entry, template and tournament', async () => {
    const requested = () => hall.sent.filter(({ request }) => request === 'getTournament').length;
    const getMatchInfo = matchService.getMatchInfoByMatchID_new;

    await getMatchInfo(21);
    // Exactly 3000 ms is still fresh, so the second call sends no request. One millisecond more,
    // further below, makes the response too old.
    time.advance(3000);
    await getMatchInfo(21);
    expect(requested()).toBe(1);

    // The number 21 is an entry above and a template here. They must not share a cached response.
    await getMatchInfo(null, 21);
    await getMatchInfo(null, 22);
    expect(requested()).toBe(3);

    time.advance(1);
    await getMatchInfo(21);
    time.advance(1);
    await getMatchInfo(21, null, 0);
    expect(requested()).toBe(5);

    // The same entry is requested again as soon as the player's tournament has changed, even
    // though the last response is only moments old.
    setSession({ matchID: 0 });
    await getMatchInfo(21);
    expect(requested()).toBe(6);

    // Both calls reach the server, because a reply without success isn't kept.
    hall.replies.getTournament = { ret: 0 };
    await getMatchInfo(23);
    await getMatchInfo(23);
    expect(requested()).toBe(8);

    // The device's clock is set back by an hour.
    hall.replies.getTournament = { ret: 1 };
    await getMatchInfo(24);
    // The cached response now seems to come from the future. A negative age must not count as
    // fresh, or the response would be reused for an hour.
    time.advance(-3_600_000);
    await getMatchInfo(24);
    expect(requested()).toBe(10);
  });
});

// The event is sent twice, but the command may go to the server's game only once. After the hand a
// message appears instead, and the call count isn't affected.
test('forced auto-play starts only once, and not after the hand', () => {
  const cmd_506 = vi.fn();
  setSession({ gameData: {}, gameClient: { cmd_506 } });
  Object.assign(hall.form('UiGameMain'), { set_tuoguanPanel: () => {} });
  for (let i = 0; i < 2; i++) eventMananger.sendEvent(EventName.FORCE_TUOGUAN);
  expect(cmd_506.mock.calls).toEqual([[1]]);

  setSession({ deskStateType: DeskState.over });
  eventMananger.sendEvent(EventName.FORCE_TUOGUAN);
  expect(hall.toasts).toEqual(['牌局已结束，不能托管！']);
  // Removes the fake game, since `beforeEach` doesn't reset these two fields.
  setSession({ gameData: undefined, gameClient: undefined });
});
