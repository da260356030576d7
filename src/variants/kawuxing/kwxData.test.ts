/*
 * Checks how the client of this mahjong variant chooses tiles to set aside, reveals a hand, marks
 * tiles and words the result. The earlier tests build a data object or a board by hand and call
 * one handler or method on it, so they need no running client. The session, the storage and the
 * hub are shared by the whole module, so tests that rely on a seat or a setting put it in place
 * first. The last three tests play whole hands on one WholeClient and depend on their order: the
 * second and third start from the settlement that the test before them has left open.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { down, move, up } from '../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClientOrNull, tableData } from '../../core/state/openTable.ts';
import { setSession } from '../../demo/setSession.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { Raises, ruleWith } from '../../services/rooms/roomOptions.ts';
import { BOUNTY_BIT, emptyBoard, type Tile } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { storeResultTexts } from '../../table/client/end.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { Option } from '../../table/client/offer.ts';
import type { GameDesk } from '../../table/desk/GameDesk.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { bountyData } from './bounty/bountyData.ts';
import { bounty as bountyMessages } from './bounty/messages.ts';
import { RED_FIVE_FLAG } from './bounty/redFives.ts';
import { kwxChanges, revealHand } from './changes.ts';
import { crazyData } from './crazy.ts';
import { AUTO_ASIDE_KEY, kwxData } from './kwxData.ts';
import { shiyan as messages, plain } from './messages.ts';
import { resultOf } from './resultOf.ts';
import shiyan from './shiyan.ts';
import { kwxSteps } from './steps.ts';
import { toggleCovered } from './toggleCovered.ts';

// The result has to be one of the allowed combinations, or empty. With [1] chosen and only [1] and
// [2] allowed, tapping 2 can't give [1, 2], so 1 makes way for it. In the last row, 1 stays
// because [1, 3] is allowed, and only 2 is dropped.
test.each([
  [[], [[1], [2]], 1, [1]],
  [[1], [[1], [2]], 1, []],
  [[1], [[1], [2], [1, 2]], 2, [1, 2]],
  [[1], [[1], [2]], 2, [2]],
  [
    [1, 2],
    [
      [1, 2],
      [1, 3],
    ],
    3,
    [1, 3],
  ],
])(
  'if the triplets %j stay face down and only the combinations %j are allowed, tapping a tile with value %i changes them to %j',
  (current, allowedSets, value, expected) => {
    expect(toggleCovered(current, allowedSets, value)).toEqual(expected);
  },
);

test('the number of horses (tiles drawn after a win) that have hit is shown even if the server sends no multiplier for them', () => {
  const own = shiyan.makeData() as kwxData;
  // Only the list is passed in, but horseText reads the count from maima_num. The expected 买2马
  // therefore also proves that the count survives the round trip through the encoded message. As
  // init_hufen is absent, the text ends after the hits.
  own.horses = messages.DecodeMsg(plain.HORSES, messages.encode(plain.HORSES, { maima_data: [{}, {}] })) as never;
  expect(own.horseText(2)).toBe('买2马 中2马');
});

// The level sent is 2, and each hit adds 1 to it. The multiplier is 2 to the power of level - 1,
// so 0, 1 and 2 hits give 2, 4 and 8.
test('each horse (tile drawn after a win) that hits doubles the multiplier that the server has sent', () => {
  const own = new kwxData();
  own.horses = plain.DecodeMsg(
    plain.HORSES,
    plain.encode(plain.HORSES, { maima_data: [{}, {}], hufen: 2, init_hufen: 2 }),
  );
  expect([0, 1, 2].map((hits) => own.horseText(hits))).toEqual([
    '买2马 中0马 胡分x2',
    '买2马 中1马 胡分x4',
    '买2马 中2马 胡分x8',
  ]);
});

test.each([
  [Raises.none, 0],
  [Raises.eachHand, 3],
])('a restored table in a room with raising rule %i shows the raises of %i players', (raises, count) => {
  const data = new kwxData();
  setSession({ entergame: { rule: ruleWith(4131, { raises }) }, mySite: 0 });
  // The message carries a raise of 0 for three players in both cases. Storing these zeros isn't
  // harmless: seatMarks only skips undefined, so a 0 would show the badge 不漂 in a room without
  // raises.
  const piaoArr = [0, 0, 0].map((piao) => ({ piao, piaoOver: 0 }));
  kwxSteps[plain.Reconect_SELF]!.play!({ data } as never, { piaoArr, playerLiangDataArr: [] });
  expect(data.raises).toHaveLength(count);
});

test('asking a player for a raise clears the raises of the previous hand, but not one that the player has just chosen', () => {
  const data = new kwxData();
  setSession({ mySite: 0 });
  data.board = emptyBoard(3);

  // The promise from wait never settles, so a step that awaits it goes no further. The checks
  // below see only what the step does before the player answers.
  const askForRaise = () =>
    void kwxSteps[plain.OPT_JIA_PIAO]!.play!({ data, gameDesk: { wait: () => new Promise(() => {}) } } as never, {});
  // Entries for the other seats show that these raises are left over from a finished hand. Further
  // down, only seat 0, the player's own, has an entry.
  data.raises = [1, 0, 2];
  askForRaise();
  expect(data.raises).toEqual([]);
  // If the question is repeated, the player keeps the raise they have chosen.
  data.raises = [1];
  askForRaise();
  expect(data.raises).toEqual([1]);
});

test.each([
  { checkbox: 'off', stored: '0', code: Opt_Enum_MJ.OPT_CHU_PAI, move: 'discarded' },
  { checkbox: 'on', stored: '1', code: Opt_Enum_MJ.BU_PAI, move: 'set aside' },
])(
  'if the checkbox for setting dragons aside is $checkbox, a dragon that could be discarded or set aside is automatically $move',
  ({ stored, code }) => {
    // A fresh store for each row keeps a checkbox value from reaching the next one.
    setStorage(new MemoryStore());
    storage.set(AUTO_ASIDE_KEY, stored);

    // Setting aside is listed first on purpose. With the checkbox off, autoAnswer has to move it
    // behind the discard, or the dragon would be set aside anyway. With it on, both codes are in
    // AUTOMATIC_CODES, so the last option that isn't a discard is returned directly.
    const options = [Opt_Enum_MJ.BU_PAI, Opt_Enum_MJ.OPT_CHU_PAI].map((operCode) => ({
      operCode,
      flgAuto: 1,
      paiNum: 1,
      paiArr: [{ paiVal: 5, paiflg: 0 }],
    }));
    expect(new kwxData().autoAnswer(options)?.operCode).toBe(code);
  },
);

test('if the checkbox for setting dragons aside is on and the player could also pass, a dragon is set aside, but a flag (another special tile) is discarded', () => {
  setStorage(new MemoryStore());
  storage.set(AUTO_ASIDE_KEY, '1');

  const { OPT_CHU_PAI, OPT_GUO, BU_PAI, CHAQI_PAI } = Opt_Enum_MJ;
  const chosenMoves = (asideCode: number) => {
    // The option to pass isn't in AUTOMATIC_CODES, so the shortcut in kwxData.autoAnswer doesn't
    // apply and the order of the options decides. BU_PAI then moves ahead of the discard, while
    // CHAQI_PAI moves behind it, whatever the checkbox says.
    const options = [OPT_CHU_PAI, asideCode, OPT_GUO].map((operCode) => ({
      operCode,
      flgAuto: operCode === OPT_GUO ? 0 : 1,
      paiNum: 1,
      paiArr: [{ paiVal: 5, paiflg: 0 }],
    }));

    const own = new bountyData();
    // The automatic answer and a tap on the tile take different paths through the code, but have
    // to agree on the move.
    return [own.autoAnswer(options), own.choose({ value: 5, flag: 0 }, options) as Option].map((one) => one?.operCode);
  };

  expect([chosenMoves(BU_PAI), chosenMoves(CHAQI_PAI)]).toEqual([
    [BU_PAI, BU_PAI],
    [OPT_CHU_PAI, OPT_CHU_PAI],
  ]);
});

test('tiles with a bounty (which doubles a win) can lie face up in a revealed hand, and a meld of them shows their combined multiplier', () => {
  const own = new bountyData();
  own.xuanshangl_pai = [{ paiVal: 36, paiflg: 0 }];

  // The hand starts with value 0 for each tile, like a hand that the player can't see. The values
  // and flags checked below can only come from the reveal message.
  const seat = { ...emptyBoard(1).seats[0]!, hand: [36, 36, 12].map(() => ({ value: 0, flag: 0 })) as Tile[] };
  own.board.seats = [seat];
  revealHand(own.board, {
    pSite: 0,
    liangDaopaiArr: [
      { paiVal: 36, paiflg: 32 },
      { paiVal: 36, paiflg: 96 },
      { paiVal: 12, paiflg: 10 },
    ],
  });

  // The tile sent with paiflg 10 ends up face down. This number isn't kept as its flag, which is 0
  // in the sorted hand below.
  expect(seat.hand.map(({ facing }) => facing)).toEqual(['up', 'up', 'down']);
  expect(seat.hand.map((tile) => own.markOf(tile))).toEqual(['x2', 'x10', null]);
  // The tile that lies face down is sorted behind the others.
  expect(own.sortTiles(seat).map(({ flag }) => flag)).toEqual([96, 32, 0]);

  const tiles = [0, 0, RED_FIVE_FLAG].map((flag) => ({ value: 36, flag }));
  seat.melds = [{ code: Opt_Enum_MJ.OPT_PENG, tiles }];
  // The combined multiplier is 2 · 2 · 10 = 40, the product of the marks that such tiles have in
  // the hand. It appears once, on the middle tile, and the outer ones only show that they have a
  // bounty.
  expect(tiles.map((tile) => own.markOf(tile))).toEqual(['bounty', 'x40', 'bounty']);
});

test('a player who has revealed their hand and drawn a tile can reconnect even if the server sends that tile as part of the revealed hand', () => {
  const board = emptyBoard(3);
  const seat = board.seats[0]!;
  Object.assign(seat, { hand: tiles('4筒 6筒 中 中 中'), drawn: tiles('1条') });
  // There are six entries for a hand of five tiles: the third one, value 10, is the drawn 1条. It
  // has to be matched with the drawn tile, or it would take the place of a tile in the hand.
  const sentTiles = [
    [35, 0],
    [37, 0],
    [10, 0],
    [5, 10],
    [5, 10],
    [5, 10],
  ] as const;
  const liangDaopaiArr = sentTiles.map(([paiVal, paiflg]) => ({ paiVal, paiflg }));

  // A step can have two parts: change updates the board from the message, and play receives the
  // table's data. Only the board matters here, so play isn't called.
  kwxSteps[plain.Reconect_SELF]!.change!(board, { playerLiangDataArr: [{ pSite: 0, liangDaopaiArr }] });
  expect(seat.hand.map(({ facing }) => facing)).toEqual(['up', 'up', 'down', 'down', 'down']);
  expect(seat.drawn).toEqual(tiles('1条'));
});

test('a player who reconnects at the end of the hand sees a revealed red five once, even if the hand also contains plain ones', () => {
  const board = emptyBoard(1);
  const hand = [0, 0, 0, RED_FIVE_FLAG].map((flag) => ({ value: 36, flag }));
  board.seats[0]!.hand = hand;
  // The plain ones were kept face down, so their values aren't sent again.
  const covered = { paiVal: 0, paiflg: 10 };
  // The red five is sent first but is last in the hand. Matching by value alone would put its flag
  // on the first plain five, and the hand would then show two red ones.
  revealHand(board, { pSite: 0, liangDaopaiArr: [{ paiVal: 36, paiflg: RED_FIVE_FLAG }, covered, covered, covered] });
  expect(hand.map(({ flag }) => flag)).toEqual([0, 0, 0, RED_FIVE_FLAG]);
});

test.each([
  ['discard', 'ordinary', Opt_Enum_MJ.OPT_CHU_PAI, 0],
  ['discard', 'red', Opt_Enum_MJ.OPT_CHU_PAI, RED_FIVE_FLAG],
  ['reveal', 'ordinary', Opt_Enum_MJ.LIANG_DAO, 0],
  ['reveal', 'red', Opt_Enum_MJ.LIANG_DAO, RED_FIVE_FLAG],
])('if a player can %s with an ordinary or a red five, tapping the %s one plays that one', (_, __, code, flag) => {
  const own = new bountyData();
  if (code === Opt_Enum_MJ.LIANG_DAO) own.hand.selecting = { code, tip: '', allowed: [14] };

  // The option for the other five comes first in each row, so a search by value 14 alone would
  // return the wrong one. The flag has to be compared as well, both for discards and for reveals.
  const options = [flag ? 0 : RED_FIVE_FLAG, flag].map((paiflg) => ({
    operCode: code,
    flgAuto: 0,
    paiArr: [{ paiVal: 14, paiflg }],
  }));
  expect(own.choose({ value: 14, flag } as Tile, options as Option[])).toMatchObject({ paiArr: [{ paiflg: flag }] });
});

test.each([
  ['ordinary', 0, RED_FIVE_FLAG],
  ['red', RED_FIVE_FLAG, 0],
])(
  'if fives have got a bounty (which doubles a win) since the deal, discarding the %s one leaves the other in the hand',
  (_, flag, otherFlag) => {
    const board = emptyBoard(3);
    board.seats[0]!.hand = [flag, otherFlag].map((dealtFlag) => ({ value: 14, flag: dealtFlag }));
    // The tiles in the hand still have the flags from the deal, while the message adds BOUNTY_BIT.
    // The comparison has to disregard this bit, but must still tell the red five from the ordinary
    // one.
    const paiArr = [{ paiVal: 14, paiflg: flag | BOUNTY_BIT, paiOwner: 0 }];
    changes[plain.OPT_CHU_PAI]!(board, { pSite: 0, paiNum: 1, paiArr, flgReconn: 0 });
    expect(board.seats[0]!.hand).toEqual([{ value: 14, flag: otherFlag }]);
  },
);

test('when a player sets several tiles aside, only those that were in their hand are removed from it', () => {
  const board = emptyBoard(3);
  const seat = board.seats[1]!;
  seat.hand = tiles('5条 中 发');
  // Tiles 5 and 6 name seat 1 as their owner and leave its hand. Tile 7 has the owner -1, was
  // never in the hand, and is only added to the row.
  const paiArr = [5, 6, 7].map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: paiVal < 7 ? 1 : -1 }));
  kwxChanges[plain.OPT_BUHUA_DUO]!(board, { pSite: 1, paiNum: 3, paiArr, flgReconn: 0 });
  expect([seat.hand, seat.rows.flowers!].map((row) => row.map(({ value }) => value))).toEqual([[14], [5, 6, 7]]);
});

test('spectators see which tiles in the hand they are watching would let another player win', () => {
  const own = new kwxData();
  const fives = tiles('5条 5筒');

  // A spectator has no seat of their own, so mySite is -1 and can't be used as an index. markOf
  // copes with this because tilesToCover returns early unless a reveal is being chosen.
  setSession({ mySite: -1, viewSite: 1 });
  own.board = emptyBoard(3);
  own.board.seats[1]!.hand = fives;

  const marks = () => fives.map((tile) => own.markOf(tile, true));
  // Seat 0 waits for value 14, the 5条, so the watched hand at seat 1 can't discard it.
  own.waits = [[{ value: 14, note: '' }]];
  expect(marks()).toEqual(['barred', null]);
  // Now the wait belongs to the watched hand itself. isAwaited skips that seat, because a hand
  // doesn't bar its own tiles.
  own.waits = [undefined, [{ value: 36, note: '' }]];
  expect(marks()).toEqual([null, null]);
  // The session outlives this test, so the player is put back at seat 0 for those that follow.
  setSession({ mySite: 0, viewSite: -1 });
});

// Both hands hold the awaited 5条 and get no options. Only the number of tiles differs: with two,
// mayDiscard lets the player discard, and with one, they are waiting for somebody else's tile.
test.each([
  ['explains in the player’s turn why it can’t be discarded', '5条 1筒', 1],
  ['explains nothing while the player can only claim a tile', '5条', 0],
])('tapping a tile that a revealed hand waits for %s', (_, hand, toastCount) => {
  const own = new kwxData();
  own.board = emptyBoard(3);
  own.board.seats[0]!.hand = tiles(hand);
  own.waits = [undefined, [{ value: 14, note: '' }]];

  const showToast = vi.fn();
  // UiToast is a getter on the hub, so the getter itself is replaced. It is restored at the end
  // because the whole client further down uses the same hub.
  vi.spyOn(hub, 'UiToast', 'get').mockReturnValue({ showToast } as never);
  own.choose(own.board.seats[0]!.hand[0]!, []);
  expect(showToast).toHaveBeenCalledTimes(toastCount);
  vi.restoreAllMocks();
});

test('the details of a hand show the server’s texts completely, even if they contain colons', () => {
  const own = new kwxData();
  // The text in txt_1 is expected first, ahead of txt_0, so the order of the fields isn't the
  // order on the screen. A piao of -1 adds no words about a raise.
  const playArr = [{ site: 0, piao: -1, txt_0: '胡分:8', txt_1: '清一色', txt_2: '合计:16倍' }];
  own.results = plain.DecodeMsg(plain.HAND_RECORD, plain.encode(plain.HAND_RECORD, { playArr }));
  expect(allWords(resultOf(own, 0))).toEqual(['清一色', '胡分:8', '合计:16倍']);
});

test('the settlement names the raises, which are added to each payment, and who has paid for the other loser', () => {
  const own = new kwxData();
  // A winner has to be listed, because resultWords leaves out the raises if huSites is empty.
  Object.assign(own, { huSites: [0], raises: [1, 2, 0] });
  const playArr = [0, 1, 2].map((site) => ({ site }));
  // These entries have no site. paysForOthers looks up the seat's position in playArr and uses it
  // as the index here, so both lists need the same order.
  const liangbao = [0, 1, 0].map((bao) => ({ liangdao: 0, bao }));
  own.results = plain.DecodeMsg(plain.HAND_RECORD, plain.encode(plain.HAND_RECORD, { playArr, liangbao }));
  storeResultTexts(own, [
    { pSite: 0, strContent: '平胡:1倍' },
    { pSite: 1, strContent: ':点炮' },
  ]);
  // resultWords adds an empty string for whatever doesn't apply, and these are gone from the final
  // list. Seat 2, with a raise of 0, therefore shows nothing at all instead of 不漂.
  expect([0, 1, 2].map((seat) => allWords(own.resultWords(seat)))).toEqual([
    ['平胡', '1倍', '漂1'],
    ['点炮', '包', '漂2'],
    [],
  ]);
});

/**
 * Builds a way to reveal the hand in which only the number of awaited tiles matters. All slots
 * share one object, so a test must not change a single entry.
 */
const createWay = (discard: number, covered: number[], awaitedCount: number, multiple: number) => ({
  discard,
  covered,
  multiple,
  awaitedTiles: Array(awaitedCount).fill({ paiVal: 1, paiflg: 0, leavenum: 1, paiBeiShu: 1 }),
});

test.each([
  ['the triplets that the player has chosen', kwxData, [13, 11], [14, 11, 13]],
  ['as many triplets as possible without losing a tile that the hand waits for', crazyData, [], [14, 12]],
])(
  'when a player reveals their hand, the client tells the server which triplets stay face down: %s',
  (_, Data, chosen, sent) => {
    const own = new Data();
    // Covering 11 and 12 together would leave two awaited tiles instead of three. Covering either
    // one alone keeps all three, and the expected choice, 12, has the higher multiplier, 8 against
    // 4.
    own.ways = [
      createWay(14, [], 3, 8),
      createWay(14, [11, 12], 2, 8),
      createWay(14, [11], 3, 4),
      createWay(14, [12], 3, 8),
      createWay(14, [11, 13], 1, 2),
    ];

    // The player's triplets are given in the order 13, 11, but are sent as 11, 13: the answer
    // sorts them behind the discard. The copy made by toSorted leaves the player's own list as it
    // is.
    own.koupai_arr = chosen;
    own.hand.selecting = { code: Opt_Enum_MJ.LIANG_DAO, tip: '', allowed: [14] };

    const options = [{ operCode: Opt_Enum_MJ.LIANG_DAO, flgAuto: 0, paiArr: [{ paiVal: 14, paiflg: 0 }] }] as Option[];
    const shown = own.choose({ value: 14, flag: 0 }, options) as Option;
    expect(shown.paiArr.map(({ paiVal }) => paiVal)).toEqual(sent);
  },
);

test('while a player reveals their hand, the list of awaited tiles shows what a win pays once it is revealed', () => {
  const own = new kwxData();
  // The highest multiplier before the reveal is 8, and the way promises 16, so the factor is 16 /
  // 8 = 2. It applies to each awaited tile, which turns 8 and 4 into 16 and 8.
  const awaitedTiles = [8, 4].map((paiBeiShu) => ({ paiVal: 1, paiflg: 0, leavenum: 1, paiBeiShu }));
  own.ways = [{ discard: 14, covered: [], multiple: 16, awaitedTiles }];
  const multipliers = () => own.waitsWithout(14)!.paiArr.map(({ paiBeiShu }) => paiBeiShu);

  expect(multipliers()).toEqual([8, 4]);
  // The presence of a selection is what switches waitsWithout to the multipliers after the reveal.
  // No triplet is chosen, so the same way is found before and after.
  own.hand.selecting = { code: Opt_Enum_MJ.LIANG_DAO, tip: '', allowed: [14] };
  expect(multipliers()).toEqual([16, 8]);
});

test('a player who keeps three of four equal tiles face down can only discard the fourth', () => {
  const own = new kwxData();
  setSession({ mySite: 0 });
  own.board = emptyBoard(3);
  own.board.seats[0]!.hand = tiles('8888条 5筒');

  const allowed = tileValues('8条');
  own.koupai_arr = allowed;
  // The value 8条 is both the covered triplet and the only allowed discard. tilesToCover takes the
  // first three copies, which leaves the fourth free. The 5筒 is barred for another reason: its
  // value isn't in the allowed list.
  Object.assign(own.hand, { allowed, selecting: { code: Opt_Enum_MJ.LIANG_DAO, tip: '', allowed } });
  expect(own.board.seats[0]!.hand.map((tile) => own.isBarred(tile))).toEqual([true, true, true, false, true]);
});

const client = new WholeClient();
const { line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

/**
 * These helpers look everything up again at each call, so they also work after a reconnect has
 * restored the table.
 */
const table = () => tableClientOrNull(mjClientBase);
const data = () => tableData(kwxData);
const own = () => data().board.seats[globalData.mySite]!;
const value = (text: string) => tileValues(text)[0]!;
const tileOf = (text: string) => [...own().hand, ...own().drawn].find((tile) => tile.value === value(text))!;
const input = () => (table()!.gameDesk as any).input;
const panel = () => hub.uiManager.get_loaded_ui('UiGameOper')!;
/**
 * Returns an empty list while the panel isn't loaded or is hidden, so that a test can wait for a
 * button before the panel exists.
 */
const buttons = () => (panel()?.node.active ? panel().root.children.map(({ name }) => name) : []);
const pressButton = (name: string) => UIEventListener.Get(panel().root.child(name)!).onClick!(null!);

/** Waits until this option is offered, and chooses it. */
async function chooseOption(code: number, text: string): Promise<void> {
  // Compares only the first tile of an option. That is enough for a discard, a kong or a win, but
  // the triplets listed behind a discard are ignored.
  const find = () =>
    table()?.offer.offer?.optArr.find(({ operCode, paiArr }) => operCode === code && paiArr[0]!.paiVal === value(text));

  await client.until(`${code} ${text}`, find, 120);
  table()!.offer.answer(find()!);
  await client.time.pass(100);
}

/** Sits down at a table and chooses by how much to raise the stake. */
async function sitDown(room: number, raise: number): Promise<void> {
  // Entering isn't awaited, because the question about the raise has to be answered in the
  // meantime.
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await client.seen('uigameshiykwxjiapiao', 90);
  // Players see who the banker is before they decide.
  expect(data().currZhuangSite).toBeGreaterThanOrEqual(0);
  const { btns } = hub.uiManager.get_loaded_ui('uigameshiykwxjiapiao')!;
  UIEventListener.Get(btns.child(String(raise))!).onClick!(null!);
}

test('a player keeps a triplet face down, reveals the other tiles, and sees a chest open after a great win', async () => {
  await sitDown(1201, 2);
  await chooseOption(Opt_Enum_MJ.BU_PAI, '中');
  await chooseOption(Opt_Enum_MJ.BU_PAI, '发');

  // The spy starts after both dragons have been set aside, so the calls it records begin with the
  // first kong. The real method still runs.
  const operSpy = vi.spyOn(hub.uiManager.get_loaded_ui('UiGameMain')!, 'show_oper');
  await chooseOption(Opt_Enum_MJ.OPT_AGANG, '8条');
  await chooseOption(Opt_Enum_MJ.OPT_AGANG, '1条');
  await chooseOption(Opt_Enum_MJ.OPT_CHU_PAI, '8筒');
  // A kong that follows directly after another one is announced differently.
  expect(operSpy.mock.calls.map(([, code]) => code)).toEqual([Opt_Enum_MJ.OPT_AGANG, Opt_Enum_MJ.GANG_SHANG_GANG]);
  await client.until('the way to show it', () => buttons().includes('liang'), 120);
  // The next player has revealed their hand and waits for the 7条.
  expect([data().markOf(tileOf('7条'), true), data().markOf(tileOf('2筒'), true)]).toEqual(['barred', 'ting']);
  // If discarding takes two taps, the first tap shows which tiles the hand would then wait for.
  settingHelper.chupai_click = true;

  const isListShown = () => hub.uiManager.get_loaded_ui('uiGameting')!.tingroot.active;
  input().raise(tileOf('2筒'));
  expect(isListShown()).toBe(true);
  pressButton('liang');
  // Starting the reveal lowers the raised tile and hides its list. Otherwise, the tile would still
  // look half discarded while the player chooses triplets.
  expect([isListShown(), data().hand.raised]).toEqual([false, null]);
  settingHelper.chupai_click = false;
  expect([buttons(), data().hand.selecting?.tip]).toEqual([['tip', 'jixu', 'guo'], '请选择要暗铺的牌张']);
  // After a reconnect, the table is restored and the player is asked again.
  line.cut();
  // The selection has to be gone too: a reconnect discards the unfinished choice, and the player
  // starts again with the first question.
  await client.until('the question again', () => buttons().includes('liang') && !data().hand.selecting, 60);
  pressButton('liang');
  // The finger slips to another tile of the triplet.
  const { tiles: pictures, handCamera } = table()!.gameDesk as GameDesk;
  // A tap toggles the whole triplet, so counting the second tile as another tap would undo the
  // choice. The finger goes down on one tile and up on its neighbour, and the triplet must still
  // be chosen once.
  const triplet = own().hand.filter((tile) => tile.value === value('3条'));
  const [from, to] = triplet.map((tile) => handCamera.toInterface(pictures.poseOf(tile)!)!);
  down(from!.x, from!.y);
  move(to!.x, to!.y);
  up(to!.x, to!.y);
  expect(data().hand.picks).toHaveLength(3);
  pressButton('jixu');
  // The next step asks for the discard, but the selection still exists, so tilesToCover keeps
  // marking the triplet.
  expect(own().hand.filter((tile) => data().markOf(tile, true) === 'covered')).toHaveLength(3);
  const equippedEffect = 3_000_002;
  hub.userManager.getLocalUserData(globalData.myUid).eff_gocard = equippedEffect;
  await input().playTile(tileOf('2筒'));
  // The discard is shown without waiting for the server.
  expect([own().discards.at(-1)!.value, own().declared]).toEqual([value('2筒'), null]);
  await client.until('the shown hand', () => own().declared !== null);
  // The player has equipped an animated figure, which announces this instead of the usual sign.
  const announcement = hub.uiManager.get_loaded_ui('UiGameMain')!.announcementNodeOf(0).child('sign');
  expect(announcement?.child('figure')).toBeTruthy();
  expect(
    own()
      .hand.filter(({ facing }) => facing === 'down')
      .map((tile) => tile.value),
  ).toEqual(tileValues('333条'));

  await chooseOption(Opt_Enum_MJ.OPT_HU, '5条');
  await client.seen('uigameshiykwxbaofen', 60);

  const box = hub.uiManager.get_loaded_ui('uigameshiykwxbaofen')!;
  await client.until('the sum', () => box.opened.active && box.won.text.startsWith('+'), 5);
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 60);
  // The pattern is anchored at both ends: the flush has to come first and the total last, with the
  // other words in between.
  expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toMatch(/^清一色 .*卡五星.*:64倍$/);
  expect(problems).toEqual([]);
});

test('a tip is shown if a tile would complete a hand that must be revealed before it can win', async () => {
  hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  await sitDown(1211, 0);
  await chooseOption(Opt_Enum_MJ.OPT_CHU_PAI, '9条');
  await client.seen('uigameOperTips', 30);
  await chooseOption(Opt_Enum_MJ.BU_PAI, '中');
  await client.until('the way to show it', () => buttons().includes('liang'));
  pressButton('liang');
  // No triplet can stay face down in this hand, so beginShowing skips the first question and asks
  // for the discard at once.
  expect(data().hand.selecting?.tip).toBe('请选择出牌完成亮倒');
  input().playTile(tileOf('9条'));
  await chooseOption(Opt_Enum_MJ.OPT_HU, '6条');
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 90);
  expect(problems).toEqual([]);
});

test('flags (tiles that multiply a win) are planted automatically, and their multiplier stays the same after a reconnect', async () => {
  hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  await sitDown(1231, 1);
  await client.until('the way to show it', () => buttons().includes('liang'), 120);
  // The banker is only told to discard a tile once all flags have been planted.
  expect(hub.uiManager.getUIVisible('uiGametips')).toBe(true);

  const bounty = () => tableData(bountyData);
  const flagState = () => {
    const { zhanqiInfo, xuanshangl_pai: tiles } = bounty();
    return [zhanqiInfo[globalData.mySite]!.totalBei, tiles.map(({ paiVal }) => paiVal), own().rows.flowers!.length];
  };

  // The multiplier is 4 for three flags, times 2 for the bond (set of flags) that they form.
  expect(flagState()).toEqual([8, tileValues('7条'), 3]);
  // This red five has no bounty and counts 5. With a bounty, which doubles it, the mark would be
  // x10, as in the test of the revealed hand above.
  expect([bounty().updateXSNum(), bounty().markOf(tileOf('5条'), true)]).toEqual([4, 'x5']);

  // Other marks don't hide by how much a tile multiplies a win.
  const { tiles: pictures } = table()!.gameDesk as GameDesk;
  const redFive = () => pictures.nodeOf(tileOf('5条'))!;
  const colorOfRedFive = () => redFive().component(MeshRenderer)!.color;
  const previousColor = colorOfRedFive();
  const marksOnRedFive = () => {
    table()!.gameDesk.align();
    const areShown = ['mark', 'worth'].map((name) => redFive().child(name)?.active);
    return [bounty().markOf(tileOf('5条'), true), ...areShown];
  };
  data().hand.ready = tileValues('5条');
  expect(marksOnRedFive()).toEqual(['ting', true, true]);
  // The wait is put at the next seat, because the player's own seat doesn't count. markOf checks
  // for barred tiles before it asks the base class, so this mark replaces the one for a ready
  // hand.
  data().waits[(globalData.mySite + 1) % 3] = [{ value: value('5条'), note: '' }];
  expect(marksOnRedFive()).toEqual(['barred', true, true]);
  expect(colorOfRedFive()).toBe(previousColor);
  // Removes the invented wait, which would otherwise go on marking the five as barred.
  data().waits = [];

  pressButton('liang');
  line.cut();
  const isAskedAgain = () => buttons().includes('liang') && !data().hand.selecting;
  await client.until('the question again', isAskedAgain, 60);
  // Restoring the table must replace the flags and their multiplier instead of adding to them, so
  // the state is the same as before the cut.
  expect(flagState()).toEqual([8, tileValues('7条'), 3]);

  // The server waits until new bounties have been shown, even if they arrive just before the restored table.
  const sendSpy = vi.spyOn(hub.msgHelper, 'sendMsg');
  table()!.requestFullTable();
  // The bounties arrive while the full table is still requested. Even then, they have to be
  // acknowledged.
  table()!.receiveMessage(bountyMessages.BOUNTIES, { rewardState: 1, rewardPaiDataArr: [] });
  await client.until('the restored table', () => !table()!.isTableRequested && isAskedAgain(), 60);
  const acks = sendSpy.mock.calls
    .map(([, , request]) => request)
    .filter((it) => it.GetFuncID() === bountyMessages.BOUNTIES);
  // Exactly one acknowledgement is expected, and its whole content is the player's seat. A missing
  // one and a repeated one would both fail here.
  expect(acks.map((ack) => [...ack.Encode()])).toEqual([[globalData.mySite]]);

  pressButton('liang');
  input().playTile(tileOf('9条'));
  await client.until('the win', () => buttons().includes('hu'), 120);
  // Tapping the tile by mistake doesn't discard it while a win is offered.
  input().playTile(tileOf('7筒'));
  // Leaves enough time for a mistaken discard to take effect. The win below can only be chosen if
  // it is still offered.
  await client.time.pass(1000);
  await chooseOption(Opt_Enum_MJ.OPT_HU, '7筒');
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 90);
  expect([bounty().xuanshangl_pai.length, bounty().ewPaiNum]).toEqual([2, 1]);
  expect(problems).toEqual([]);
});
