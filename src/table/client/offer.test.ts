import { beforeEach, expect, test, vi } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { useClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { mjDataBase } from './mjDataBase.ts';
import { type Offer, OpenOffer, type Option } from './offer.ts';

const option = (operCode: number, value: number, flgAuto = 0): Option => ({
  operCode,
  flgAuto,
  paiNum: 1,
  paiArr: [{ paiVal: value, paiflg: 0 }],
});
const PENG = option(202, 21);
const PASS = option(250, 0, 2);
const OUT = option(200, 12, 10);

let time: VirtualClock;
let sent: [number, number, number[]][];
let offer: OpenOffer;
/** What the player's finger can do at the moment. */
let finger: { button?: (option: Option) => void; tile?: (option: Option) => void };
let data: mjDataBase;

beforeEach(() => {
  time = useClock(new VirtualClock());
  Object.assign(globalData, { mySite: 1, bfID: 0, trusteeshipTime: () => 12 });
  sent = [];
  finger = {};
  data = new mjDataBase();
  const panel = {
    ask_oper_select: (_: Option[], answer: (option: Option) => void) => void Object.assign(finger, { button: answer }),
  };
  hub.uiManager = {
    getUiFrm: (_: string, use: (form: object) => void) => use(panel),
    get_loaded_ui: () => null,
    HideFrm: () => void delete finger.button,
  } as never;
  offer = new OpenOffer({
    data,
    gameDesk: {
      askForTile: (_: Option[], answer: (option: Option) => void) => void Object.assign(finger, { tile: answer }),
      endChoice: () => void delete finger.tile,
      deskLeftNum: { stopTimer: vi.fn() },
    },
    sendAnswer: (code: number, { operIndex, paiArr }: { operIndex: number; paiArr: number[] }) =>
      void sent.push([code, operIndex, paiArr]),
    steps: {},
    cmd_506: (status: number) => void sent.push([506, status, []]),
  } as unknown as mjClientBase);
});

const ask = (optArr: Option[], operIndex = 7, pSite = 1) =>
  offer.ask({ pSite, operIndex, operNum: optArr.length, optArr } satisfies Offer);

test.each<[string, () => void, [number, number, number[]][]]>([
  ['a button', () => finger.button!(PENG), [[202, 7, [21]]]],
  ['a tile', () => finger.tile!(OUT), [[200, 7, [12]]]],
  [
    'the end of his time',
    () => time.advance(13_000),
    [
      [506, 1, []],
      [250, 7, [0]],
    ],
  ],
  [
    'trusteeship',
    () => offer.giveUp(),
    [
      [506, 1, []],
      [250, 7, [0]],
    ],
  ],
  ['the server', () => offer.close(), []],
])('of all answers the first one counts: %s', (_, act, answers) => {
  ask([PENG, PASS, OUT]);
  const late = { ...finger };
  act();
  expect(sent).toEqual(answers);
  // Whatever comes later finds nothing open.
  late.button!(PENG);
  late.tile!(OUT);
  offer.giveUp();
  time.advance(60_000);
  expect(sent).toEqual(answers);
  expect([offer.isOpen, finger]).toEqual([false, {}]);
});

test.each<[string, () => void, Option[], number[]]>([
  ['what needs no choice', () => {}, [option(206, 5, 1), PASS], [206]],
  ['a player who lets the table play', () => (data.trusteeshipState = true), [PENG, PASS], [250]],
  ['another seat', () => (globalData.mySite = 2), [PENG, PASS], []],
])('%s is not asked about', (_, prepare, options, codes) => {
  prepare();
  ask(options);
  // What he has drawn is seen for a moment.
  expect(sent).toEqual([]);
  time.advance(500);
  expect(sent.map(([code]) => code)).toEqual(codes);
  expect(finger).toEqual({});
});

test('a newer question replaces the one before, and friends wait for each other', () => {
  ask([PENG, PASS], 7);
  ask([PENG, PASS], 8);
  finger.button!(PENG);
  expect(sent).toEqual([[202, 8, [21]]]);
  globalData.bfID = 5;
  ask([PENG, PASS], 9);
  time.advance(600_000);
  expect(offer.isOpen).toBe(true);
});
