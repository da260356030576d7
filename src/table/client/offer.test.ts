/*
 * Checks how an offer of moves is put to the player, answered and closed, with a virtual clock and
 * with stubs for the windows, the desk and the connection. `sendOffer` hands in an offer, and the
 * stubs store the callbacks that it gives out in `actions`, which the tests call as if the player
 * had touched something. Whatever goes out is collected in `sent`, in order. The last tests turn
 * to the rules in `mjDataBase` for marks, choices and warnings, some of which depend on the state
 * that an open offer sets.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { trusteeshipTime } from '../../core/state/currentTable.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { Tile } from '../board/Board.ts';
import type { Selection } from '../board/HandState.ts';
import { tiles } from '../board/notation.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { mjDataBase } from './mjDataBase.ts';
import { type Offer, OpenOffer, type Option } from './offer.ts';

/**
 * `autoAnswer` picks an option by itself if `flgAuto` is exactly 1, so the default 0, and the 2
 * and 10 used below, leave the decision to the player.
 */
const option = (operCode: number, value: number, flgAuto = 0): Option => ({
  operCode,
  flgAuto,
  paiNum: 1,
  paiArr: [{ paiVal: value, paiflg: 0 }],
});
const PENG = option(Opt_Enum_MJ.OPT_PENG, 21);
const PASS = option(Opt_Enum_MJ.OPT_GUO, 0, 2);
const DISCARD = option(Opt_Enum_MJ.OPT_CHU_PAI, 12, 10);

let time: VirtualClock;
/**
 * Code, `operIndex` and tile values of each message. The auto-play status goes into the same list,
 * as 506 with an empty tile list, so that its order relative to the answers is checked too.
 */
let sent: [number, number, number[]][];
let offer: OpenOffer;
/** The callbacks for what the player can do at the moment. */
let actions: {
  /**
   * A missing callback means that the player can't do this at the moment, because the stubs delete
   * callbacks when the question is withdrawn.
   */
  button?: (option: Option) => void;
  tile?: (option: Option) => void;
  select?: (selection: Selection | null) => void;
};
let data: mjDataBase;
let playedClips: string[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  setSession({ mySite: 1, bfID: 0, trusteeshipTime });
  sent = [];
  actions = {};
  // The session and the offer must share this object. Tests change it directly and expect the
  // offer to notice.
  data = new mjDataBase();
  setSession({ gameData: data });
  playedClips = [];
  hub.AudioHelper = { Self: { playClip: (name: string) => void playedClips.push(name) } } as never;

  const panel = {
    ask_oper_select: (_: Option[], button: typeof actions.button, select: typeof actions.select) =>
      void Object.assign(actions, { button, select }),
  };

  hub.uiManager = {
    // Runs `use` at once and with the same panel for any window name, so the callbacks are in
    // `actions` as soon as `ask` returns.
    getUiFrm: (_: string, use: (form: object) => void) => use(panel),
    get_loaded_ui: () => null,
    HideFrm: () => {
      delete actions.button;
      delete actions.select;
    },
  } as never;

  offer = new OpenOffer({
    data,
    gameDesk: {
      // The touched tile always has the value 12, whatever option a test passes. An expected
      // answer with another value, such as 14, therefore shows that the value comes from the
      // option.
      askForTile: (_: Option[], answer: (option: Option, tile: Tile) => void) =>
        void Object.assign(actions, { tile: (option: Option) => answer(option, { value: 12, flag: 0 }) }),
      endChoice: () => void delete actions.tile,
      align: () => {},
      deskLeftNum: { stopTimer: vi.fn(), startTimer: vi.fn() },
    },
    sendAnswer: (code: number, { operIndex, paiArr }: { operIndex: number; paiArr: number[] }) =>
      void sent.push([code, operIndex, paiArr]),
    steps: {},
    align: () => {},
    cmd_506: (status: number) => void sent.push([506, status, []]),
  } as unknown as mjClientBase);
});

const sendOffer = (optArr: Option[], operIndex = 7, pSite = 1) =>
  offer.ask({ pSite, operIndex, operNum: optArr.length, optArr } satisfies Offer);

// Time runs out after 13 seconds: the usual 12, and one more before the answer goes out. Auto-play
// is then reported first (506), and the offer is passed on (250) with the tile value 0 of `PASS`.
test.each<[string, () => void, [number, number, number[]][]]>([
  ['pressing a button', () => actions.button!(PENG), [[202, 7, [21]]]],
  ['touching a tile', () => actions.tile!(DISCARD), [[200, 7, [12]]]],
  [
    'the end of the player’s time',
    () => time.advance(13_000),
    [
      [506, 1, []],
      [250, 7, [0]],
    ],
  ],
  [
    'trusteeship',
    () => offer.startAutoPlay(),
    [
      [506, 1, []],
      [250, 7, [0]],
    ],
  ],
  ['a move that the server makes for the player', () => offer.close(), []],
])('%s closes the server’s offer of moves, and later answers are ignored', (_, endQuestion, answers) => {
  sendOffer([PENG, PASS, DISCARD]);

  // Closing the offer deletes the callbacks from `actions`, so a copy is needed to call them too
  // late.
  const oldActions = { ...actions };
  endQuestion();
  expect(sent).toEqual(answers);
  // The offer is closed, so these answers come too late.
  oldActions.button!(PENG);
  oldActions.tile!(DISCARD);
  offer.startAutoPlay();
  time.advance(60_000);
  expect(sent).toEqual(answers);
  expect([offer.isOpen, actions]).toEqual([false, {}]);
});

// The second offer is empty and goes to seat 2, while the player sits at seat 1. The answer must
// still carry index 7 of their own offer, not 8.
test('a player who may claim a discard keeps the buttons when other players are asked about the same discard', () => {
  sendOffer([PENG, PASS]);
  sendOffer([], 8, 2);
  actions.button?.(PENG);
  expect(sent).toEqual([[202, 7, [21]]]);
});

test.each<[string, () => void, Option[], number[]]>([
  ['an offer with an option that is chosen automatically', () => {}, [option(Opt_Enum_MJ.OPT_HU, 5, 1), PASS], [206]],
  ['an offer to a player with auto-play on', () => (data.trusteeshipState = true), [PENG, PASS], [250]],
  ['an offer of moves to another seat', () => setSession({ mySite: 2 }), [PENG, PASS], []],
])('%s doesn’t ask the player to choose a move', (_, prepare, options, codes) => {
  prepare();
  sendOffer(options);
  // The drawn tile is shown for a moment.
  expect(sent).toEqual([]);
  // Equals the 0.5 seconds of `autoPlayDelay`. The offer to another seat stays without an answer
  // even then.
  time.advance(500);
  expect(sent.map(([code]) => code)).toEqual(codes);
  expect(actions).toEqual({});
});

test('a player who turns off auto-play while the drawn tile is shown decides about that tile themselves', () => {
  data.trusteeshipState = true;
  sendOffer([DISCARD]);
  // Auto-play is turned off 100 ms before the tile would be played, so the setting has to be
  // checked again when the delay ends, not only when the offer arrives.
  time.advance(400);
  data.trusteeshipState = false;
  time.advance(5000);
  expect(sent).toEqual([]);
  actions.tile!(DISCARD);
  expect(sent).toEqual([[200, 7, [12]]]);
});

test('a new offer of moves replaces the previous one, and offers in friend rooms have no time limit', () => {
  sendOffer([PENG, PASS], 7);
  sendOffer([PENG, PASS], 8);
  actions.button!(PENG);
  expect(sent).toEqual([[202, 8, [21]]]);
  // Any `bfID` other than 0 stands for a friend room here. Ten minutes pass below without closing
  // the offer.
  setSession({ bfID: 5 });
  sendOffer([PENG, PASS], 9);
  time.advance(600_000);
  expect(offer.isOpen).toBe(true);
});

test('after a reconnect, the player has only the remaining time for their next move, and is warned in the last seconds', () => {
  // The second round sets no remaining time, which shows that `takeThinkTime` has restored the
  // usual one. With 7 seconds, the warning sounds after 2 and the answer goes out after 8; with
  // the usual 12, after 7 and 13.
  for (const remaining of [7, -1]) {
    if (remaining > 0) data.currThinkTime = remaining;
    sendOffer([PENG, PASS]);
    const seconds = remaining > 0 ? remaining : 12;
    time.advance(1000 * (seconds - 5) - 1);
    expect(playedClips).toEqual([]);
    time.advance(1);
    expect(playedClips.splice(0)).toEqual([AudioName.time_low]);
    time.advance(5999);
    expect(sent).toEqual([]);
    time.advance(1);
    expect(sent.splice(0)).toHaveLength(2);
    // With auto-play still on, the next offer would be answered after half a second instead of
    // running down the clock.
    data.trusteeshipState = false;
  }
});

/**
 * The value 12 fits both `DISCARD` and a declaration, so only the selected operation tells
 * `choose` which of them a touch means.
 */
const DECLARE = [option(Opt_Enum_MJ.OPT_BAOTING, 12), option(Opt_Enum_MJ.OPT_BAOTING, 14)];

test.each<[string, () => void, [number, number, number[]][]]>([
  [
    'touching a tile',
    () => actions.tile!(data.choose({ value: 14, flag: 0 }, [DISCARD, ...DECLARE]) as Option),
    [[208, 7, [14]]],
  ],
  ['going back to the buttons for all moves', () => actions.select!(null), []],
  [
    'running out of time, which is extended once,',
    () => {
      // Leaves the selection and enters it again, which must not extend the time twice. At 11
      // seconds, 2 of the 13 are left; one extension lasts beyond 13 more seconds but ends within
      // 15, and a second one would keep the offer open.
      actions.select!(null);
      actions.select!({ code: Opt_Enum_MJ.OPT_BAOTING, tip: '', allowed: [12] });
      time.advance(13_000);
      expect(sent).toEqual([]);
      time.advance(2000);
    },
    [
      [506, 1, []],
      [200, 7, [12]],
    ],
  ],
  ['a server message that closes the offer, or a dropped connection,', () => offer.close(), []],
])('while the player selects a tile for a move, %s ends the selection', (_, endQuestion, answers) => {
  sendOffer([DISCARD, ...DECLARE]);
  time.advance(11_000);
  actions.select!({ code: Opt_Enum_MJ.OPT_BAOTING, tip: '', allowed: [12, 14] });
  // The value 5 isn't in `allowed`, so it can't be touched. During a selection, the first touch
  // only raises a tile, whatever the player's setting is.
  expect([data.isBarred({ value: 5, flag: 0 }), data.playsAtSecondTouch]).toEqual([true, true]);
  endQuestion();
  expect(sent).toEqual(answers);
  // If `allowed` were left over, `isBarred` would keep blocking tiles in later moves.
  expect([data.hand.selecting, data.hand.allowed]).toEqual([null, null]);
});

test('a player who could win but declares a ready hand instead sees which discards keep the hand ready', () => {
  data.board.seats[1]!.hand = tiles('24条');
  data.hand.ready = [12, 14];
  const markOfDiscard = () => data.markOf({ value: 14, flag: 0 }, true);
  sendOffer([option(Opt_Enum_MJ.OPT_HU, 12), DISCARD, ...DECLARE]);
  // The offered win sets `canWin`, which hides advice until a selection begins.
  expect(markOfDiscard()).toBeNull();
  actions.select!({ code: Opt_Enum_MJ.OPT_BAOTING, tip: '', allowed: [12, 14] });
  expect(markOfDiscard()).toBe('ting');
});

test('if a touched tile can be used for two moves, the player makes the one that the server has listed last', () => {
  const options = [option(Opt_Enum_MJ.OPT_CHU_PAI, 14), option(Opt_Enum_MJ.OPT_BUHUA, 14)];
  expect(data.choose({ value: 14, flag: 0 }, options)).toMatchObject({ operCode: Opt_Enum_MJ.OPT_BUHUA });
});

test('if the player has two of the recommended tile, only one of them is marked', () => {
  // `showsAdvice` is a readonly field that is off by default, so it is set through
  // `Object.assign`.
  Object.assign(data, { showsAdvice: true });
  // `Object.assign` returns the seat itself, so `hand` contains the very tiles on the board. The
  // two 3条 have equal values, and only the identity of the objects can tell them apart.
  const { hand } = Object.assign(data.board.seats[1]!, { hand: tiles('1条 3条 3条 5万 9筒') });
  sendOffer([DISCARD]);
  expect(hand.map((tile) => data.markOf(tile, true))).toEqual([null, 'advice', null, null, null]);
});

test('advice about discards is hidden while the player can win, and stays hidden after they have declared the win', () => {
  const win = option(Opt_Enum_MJ.OPT_HU, 0);
  const { hand } = Object.assign(data.board.seats[1]!, { hand: tiles('11345条') });
  // Recommends all five tiles, so that the count falls from 5 to 0 as soon as advice is hidden.
  Object.assign(data.hand, { ready: [10], most: [10], recommended: hand });
  const visibleAdvice = () => hand.filter((tile) => data.markOf(tile, true)).length;
  expect(visibleAdvice()).toBe(5);

  sendOffer([win, DISCARD]);
  expect(visibleAdvice()).toBe(0);
  // The stub only records the answer, and no message from the server confirms the win, yet the
  // advice must not come back in the meantime.
  actions.button!(win);
  expect(visibleAdvice()).toBe(0);
});

test('a player who could win and touches a wild tile is warned that discarding it also loses all later wins of the hand', () => {
  data.board.wild = [12];
  data.hand.canWin = true;
  expect(data.discardWarning({ value: 13, flag: 0 })).toBe('是否放弃胡牌');
  // Both questions apply to the wild tile and are joined by a line break, so only a part of the
  // text is compared.
  expect(data.discardWarning({ value: 12, flag: 0 })).toContain('混牌打出后本局将无法胡牌');
});
