/*
 * Feeds single messages to the board changes of the zodiac tables and compares the resulting rows,
 * hands and drawn tiles. The handlers mutate the board they are given, so the tests build a fresh
 * board or data object and then read the same objects again. Tiles with the value 0 are those
 * whose face the client doesn't know, which makes it matter where a handler takes a tile from. The
 * later tests put values straight into the table data and check the texts, badges and delays
 * derived from them. Some of these need `setSession` first, and what it sets is shared state that
 * a later test has to replace if it needs other values.
 */
import { expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { emptyBoard, handOf, type SeatTiles } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { boardFromSnapshot } from '../../table/board/snapshot.ts';
import { storeWinnerTexts } from '../../table/client/end.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { handlePlayerOut } from '../../table/client/outOfCoins.ts';
import { coverHand } from '../../table/flow/wonTiles.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { common } from '../../table/protocol/common.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import { zodiacChanges } from './changes.ts';
import { CODE } from './codes.ts';
import { animals, dbxl } from './messages.ts';
import { starSteps } from './starSteps.ts';
import { animalData, starData, zodiacData } from './zodiacData.ts';

// The empty `paiJsskArr` together with more than one entry in `paiArr` makes `winOfStage` return a
// win instead of letting `flipTiles` run. It drops the stage number 3, so 11 is the only tile won.
test('a player who wins as soon as a stage of the last phase begins gets the winning tile', () => {
  const board = emptyBoard(4);
  const winner = board.seats[2]!;
  winner.hand = Array.from({ length: 14 }, () => ({ value: 0, flag: 0 }));

  // The owner is the winner's own seat, so the tile leaves their hand: 14 tiles become 13.
  const tile = (paiVal: number) => ({ paiVal, paiflg: 0, paiOwner: 2 });
  // The first entry of `paiArr` is the number of the stage, and the second one is the winning tile.
  zodiacChanges[dbxl.OPT_JSSK_LESS_STAGE]!(board, {
    pJsskSite: 2,
    paiJsskArr: [],
    pSite: 2,
    paiArr: [tile(3), tile(11)],
  });
  expect([winner.rows.won!.map(({ value }) => value), winner.hand.length]).toEqual([[11], 13]);
});

// After the stage number 3 is cut off, `winOnEach` handles 11 and 13 as two separate wins. Both
// have to leave the discards of seat 1, where 12 remains.
test('a player who wins with several tiles as soon as a stage of the last phase begins gets all of them', () => {
  const board = emptyBoard(4);
  const [winner, discarder] = board.seats as [SeatTiles, SeatTiles];

  discarder.discards = [12, 11, 13].map((value) => ({ value, flag: 0 }));
  // The array is copied, but the tile objects are the same as in the discards. `flipTiles` leaves
  // the board in this state too, and claims depend on it.
  board.latest = { seat: 1, tiles: [...discarder.discards] };

  const tile = (paiVal: number) => ({ paiVal, paiflg: 0, paiOwner: 1 });
  zodiacChanges[dbxl.OPT_JSSK_LESS_STAGE]!(board, {
    pJsskSite: 1,
    paiJsskArr: [],
    pSite: 0,
    paiArr: [3, 11, 13].map(tile),
  });
  expect([winner.rows.won, discarder.discards].map((row) => row!.map(({ value }) => value))).toEqual([[11, 13], [12]]);
});

// `discard` looks up the operation for the value: 48 lies in the flower range 46 to 53, and 54 is
// a treasure. Both are redirected to the handler that sets such tiles aside, so the ordinary
// discard change never sees them.
test.each([
  ['flower', 48, 'flowers'],
  ['treasure', 54, 'bao'],
])('a discarded %s isn’t added to the discards, but set aside', (_, value, row) => {
  const board = emptyBoard(4);
  const seat = board.seats[1]!;

  seat.hand = Array.from({ length: 14 }, () => ({ value: 0, flag: 0 }));
  zodiacChanges[animals.OPT_CHU_PAI]!(board, {
    pSite: 1,
    paiArr: [{ paiVal: value, paiflg: 0, paiOwner: 1 }],
    flgReconn: 0,
  });
  expect([seat.rows[row], seat.discards, seat.hand.length]).toEqual([[{ value, flag: 0 }], [], 13]);
});

// The 13 covered tiles and the drawn one all have the value 0, so the value can't tell them apart.
// If the tile were taken from the covered ones, the drawn tile would have to fill the gap, and one
// of the 13 would no longer lie face down.
test.each([
  ['flower', CODE.FLOWER, 48],
  ['treasure', CODE.TREASURE, 54],
])('when a winner sets a drawn %s aside, their hand stays covered', (_, id, value) => {
  const board = emptyBoard(4);
  const seat = board.seats[1]!;

  seat.hand = Array.from({ length: 13 }, () => ({ value: 0, flag: 0 }));
  // A tile in this row is what makes the player count as a winner.
  seat.rows.won = [{ value: 12, flag: 0 }];
  coverHand(seat);
  changes[animals.OPT_MO_PAI]!(board, {
    pSite: 1,
    paiNum: 1,
    paiArr: [{ paiVal: 0, paiflg: 0, paiIndex: 0 }],
    showAni: 0,
  });

  zodiacChanges[id]!(board, { pSite: 1, paiArr: [{ paiVal: value, paiflg: 0, paiOwner: 1 }], flgReconn: 0 });
  expect(seat.hand.map(({ facing }) => facing)).toEqual(Array(13).fill('down'));
});

// In the first case, setting aside the first 54 leaves 54 and 36 apart, and the second leaves 36.
// The replacements 37 and 38 then join it, which gives 36, 37, 38. In the second case all values
// are 0, so only the tile objects themselves can show which ones belong apart.
test.each([
  ['the player', 33, [54, 54, 36], [37, 38]],
  ['another player', 0, [0, 0, 0], [0, 0]],
])(
  'if %s has drawn three tiles and sets two treasures aside, the other tile stays apart from the hand together with the replacements',
  (_, heldValue, drawn, replacements) => {
    const board = emptyBoard(4);
    const seat = board.seats[1]!;
    const tile = (value: number) => ({ value, flag: 0 });
    Object.assign(seat, { hand: Array.from({ length: 13 }, () => tile(heldValue)), drawn: drawn.map(tile) });
    seat.rows.won = [tile(12)];
    coverHand(seat);

    // The second entry is the number of treasures.
    const paiArr = [54, 2].map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: 1 }));
    zodiacChanges[animals.TREASURE_SET_ASIDE]!(board, { pSite: 1, paiArr, flgReconn: 0 });
    const drawnTiles = replacements.map((paiVal) => ({ paiVal, paiflg: 0, paiIndex: 0 }));
    // A positive `showAni` marks the draw as a replacement. Without it, `draw` wouldn't remember
    // the tile drawn earlier, and only the new ones would be kept apart.
    zodiacChanges[animals.OPT_MO_PAI]!(board, { pSite: 1, paiNum: 2, paiArr: drawnTiles, showAni: 1 });

    expect(seat.drawn.map(({ value }) => value)).toEqual([drawn[2], ...replacements]);
    expect(seat.hand.map(({ facing }) => facing)).toEqual(Array(13).fill('down'));
  },
);

// Two tiles lie in `drawn` here, just as after a draw of several tiles in the last phase. The
// empty row of won tiles makes the difference: `drawnTogether` returns nothing, so 12 isn't held
// back and ends up in the hand next to 11.
test('if a player who hasn’t won touches a flower in their hand to set it aside, the drawn tile joins the hand', () => {
  const board = emptyBoard(4);
  const seat = board.seats[0]!;
  // The client moves a touched tile next to the drawn one before it is played.
  Object.assign(seat, { hand: [{ value: 11, flag: 0 }], drawn: [12, 48].map((value) => ({ value, flag: 0 })) });

  const paiArr = [{ paiVal: 48, paiflg: 0, paiOwner: 0 }];
  zodiacChanges[animals.OPT_BUHUA]!(board, { pSite: 0, paiArr, flgReconn: 0 });
  expect([seat.hand.length, seat.drawn.length]).toEqual([2, 0]);
});

test('other players can win on the tile of an announced concealed kong, and the kong is only made if nobody does', () => {
  const tile = { paiVal: 11, paiflg: 0, paiOwner: 1 };
  // With `flgReconn` set, only one tile moves from the hand to the drawn ones, and no meld is made
  // yet. The player still holds 14 tiles. Each outcome below needs its own board, because the
  // handlers change it.
  const announceKong = () => {
    const board = emptyBoard(4);
    board.seats[1]!.hand = Array.from({ length: 14 }, () => ({ value: 0, flag: 0 }));
    zodiacChanges[animals.OPT_AGANG]!(board, { pSite: 1, paiArr: [tile, tile, tile, tile], flgReconn: 1 });
    return board;
  };
  const won = announceKong();

  // The announced tile goes to the winner, which leaves 13 of the 14 tiles and no kong.
  zodiacChanges[animals.OPT_HU]!(won, { pSite: 0, paiArr: [tile] });
  expect([won.seats[0]!.rows.won!.length, handOf(won.seats[1]!).length]).toEqual([1, 13]);

  const completed = announceKong();
  // The repeated message without the flag takes all four tiles, including the one that was moved
  // to the drawn ones: 14 - 4 = 10.
  zodiacChanges[animals.OPT_AGANG]!(completed, { pSite: 1, paiArr: [tile, tile, tile, tile], flgReconn: 0 });
  expect([completed.seats[1]!.melds.length, handOf(completed.seats[1]!).length]).toEqual([1, 10]);
});

test('a player can win on two of the three tiles that another player has turned over', () => {
  const board = emptyBoard(4);
  const [winner, discarder] = board.seats as [SeatTiles, SeatTiles];
  // All three are unknown, so `flipTiles` matches any of them with a sent tile. It removes each
  // used one from its list, so that no tile gets two values.
  discarder.drawn = Array.from({ length: 3 }, () => ({ value: 0, flag: 0 }));

  const tile = (paiVal: number) => ({ paiVal, paiflg: 0, paiOwner: 1, hunpainum: 0, siteArr: [] });
  // Players turn over at most three tiles, so the first of four entries isn't a tile and has to be skipped.
  zodiacChanges[animals.OPT_JSSK_HU]!(board, { pJsskSite: 1, paiJsskArr: [3, 11, 12, 13].map(tile) });
  expect(discarder.discards.map(({ value }) => value)).toEqual([11, 12, 13]);
  // The last entry isn't a tile: 1 means that this is the first win of the hand.
  zodiacChanges[animals.OPT_HU]!(board, { pSite: 0, paiArr: [11, 13, 1].map(tile) });

  const won = [11, 13].map((value) => ({ value, flag: 0 }));
  // The tiles keep the flag 0 because the winner gets the tiles themselves, not copies. Only 12
  // stays in the discards.
  expect([winner.rows.won, discarder.discards]).toEqual([won, [{ value: 12, flag: 0 }]]);
});

// The latest tiles are those of the last move that are among the discards. They come in the order
// of the discards, so 12, 13, 11 becomes 11, 12. The 13 isn't a discard and can't be claimed, and
// 5 was discarded earlier.
test('after a reconnect, a player can still win on turned-over tiles, in whatever order the server lists them', () => {
  const sentTile = (paiVal: number, paiflg = 0) => ({ paiVal, paiflg });
  const dachuArr = [5, 11, 12].map((value) => sentTile(value));
  const lastMove = { operCode: CODE.FLIP, pSite: 0, operPaiArr: [sentTile(12), sentTile(13, 50), sentTile(11)] };
  const message = common.encode(common.OPT_RECONECT, { ...lastMove, playerData: [{ pSite: 0, dachuArr }] });
  const { latest } = boardFromSnapshot(common.DecodeMsg(common.OPT_RECONECT, message)!);
  expect(latest?.tiles.map(({ value }) => value)).toEqual([11, 12]);
});

test('a player whose hand was revealed can discard the drawn tile and every other tile that the server offers', () => {
  const data = new zodiacData();
  const gameClient = new mjClientBase({}, {});
  setSession({ mySite: 0, gameData: data, gameClient });
  const seat = data.board.seats[0]!;
  Object.assign(seat, { hand: tiles('1234筒'), drawn: tiles('5筒') });
  // The values of these tiles are known, so `revealHand` keeps them and only turns the tiles face
  // up. The empty `paiArr` therefore does no harm.
  zodiacChanges[animals.REVEALED_HAND]!(data.board, { site: 0, paiArr: [], rightPai: 0 });

  // The offer is replaced by a fixed one that contains only 2筒. The drawn 5筒 isn't in it, but has
  // to stay allowed all the same.
  vi.spyOn(gameClient.offer, 'discards', 'get').mockReturnValue(tileValues('2筒'));
  expect(handOf(seat).map((tile) => data.isBarred(tile))).toEqual([true, false, true, true, false]);
});

test('the flames at a revealed hand go out when its player runs out of coins', () => {
  const data = new zodiacData();
  hub.uiManager = { getUiFrm: () => {} } as never;
  // `handlePlayerOut` gets a user ID, not a seat. This list maps 501 to seat 1, whose hand is
  // revealed.
  setSession({ myUid: 500, deskPlayers: [500, 501].map((uid, site) => ({ uid, site })) });
  data.board.seats[1]!.hand = tiles('123万 5筒');
  zodiacChanges[animals.REVEALED_HAND]!(data.board, { site: 1, paiArr: [], rightPai: 0 });
  const flames = () => [data.burningTiles.length, data.seatMarks(1).sign];

  expect(flames()).toEqual([4, 'art://flame-small']);
  handlePlayerOut({ data } as never, { op_user_id: 501 });
  expect(flames()).toEqual([0, undefined]);
});

// Only the won tiles are restored, without any texts about the wins. The count comes from the two
// entries of `huData`. The second player is sent as an empty object, so decoding has to supply the
// lists that `restore` goes through.
test('after a reconnect, the settlement says how often each player has won, even if the server doesn’t repeat the patterns', () => {
  const huData = [{ paiValu: 11 }, { paiValu: 57 }];
  const message = animals.encode(animals.Reconect_SELF, { playerData: [{ huData }, {}] });

  const data = new animalData();
  data.board = emptyBoard(4);
  zodiacChanges[animals.Reconect_SELF]!(data.board, animals.DecodeMsg(animals.Reconect_SELF, message));
  expect([0, 1].map((seat) => allWords(data.resultWords(seat)))).toEqual([['共胡2次'], ['未胡牌']]);
});

test('the settlement says what players have won and paid, whether they have won a hand or not', () => {
  const data = new animalData();
  data.board = emptyBoard(4);
  data.board.seats[2]!.rows.won = tiles('5万');
  storeWinnerTexts(data, [{ pSite: 2, strContent: '清一色 宝牌×2:8倍' }]);
  // The item between the first and the second comma belongs to seat 1, which gets 500 from each of
  // the other three. Seat 2 therefore has 杠-500 in its summary, although the item names another
  // seat.
  data.analysis_Details([-500, 1500, -500, -500], ',刮风;2;0,,');
  data.analysis_Details([-400, 0, 400, 0], ',,接炮 清一色 宝牌×2;8;1,');
  data.analysis_Details([-2000, 2000, 0, 0], ',查大叫;4;3,,');
  expect([1, 2].map((seat) => allWords(data.resultWords(seat)))).toEqual([
    ['未胡牌', '杠+1500', '查大叫+2000'],
    ['共胡1次', '清一色', '杠-500', '胡+400'],
  ]);
});

// All lists of the message are empty, which must not be taken for the news that the player has
// lost star 56.
test('a message that contains no stars doesn’t clear the stars that the client already knows', async () => {
  const data = new zodiacData();
  data.stars[1] = { stars: [56], maps: [] };
  const message = { site: 1, type: 0, XingNum: 0, xzpArr: [], changeTuArr: [], all_xingtu: [] };
  await starSteps[animals.STARS]!.play!({ data } as never, message);
  expect(data.stars[1]).toEqual({ stars: [56], maps: [] });
});

// 24576 is 2.4576万. It is cut off after two decimals rather than rounded, which would give 2.46.
test('large multipliers from treasure tiles are shown in a shortened form', () => {
  const data = new zodiacData();
  data.treasures = [8, 24576];
  expect([0, 1].map((seat) => data.seatMarks(seat).badges![0]!.words)).toEqual(['×8', '×2.45万']);
});

// 0 is a valid value that differs from a missing one, so a plain truthiness check would wrongly
// hide the badge.
test('a player’s anger, which grows with their payments, is shown once the server has sent it, even if it is 0', () => {
  const data = new zodiacData();
  const badgeTexts = () => data.seatMarks(0).badges!.map(({ words }) => words);
  const textsBefore = badgeTexts();
  data.anger = [0];
  expect([textsBefore, badgeTexts()]).toEqual([[], ['怒气值:0']]);
});

// In both offers the tiles are 11 and 13, and only the last entry differs. The multiplier 16384 is
// shortened to one decimal here, 1.6万, unlike the badges with two.
test('the button for a win on several tiles only mentions that it is the first win of the hand if the last entry of the offer is 1', () => {
  const data = new zodiacData();
  data.worth = { beishu: 16384 };
  D.roomRule = {};

  const noteOf = (...values: number[]) =>
    data.buttonNoteOf({
      operCode: CODE.WIN_ON_FLIP,
      flgAuto: 0,
      paiNum: 0,
      paiArr: values.map((paiVal) => ({ paiVal, paiflg: 0 })),
    });
  expect([noteOf(11, 13, 0), noteOf(11, 13, 1)]).toEqual(['1.6万倍', '首胡 1.6万倍']);
});

// The expected notes differ in kind: `undefined` means no note at all, while the win button of the
// animal table has an empty one.
test.each([
  [new animalData(), undefined, ''],
  [new starData(), '8倍', '8倍'],
])(
  'when players who have already won can win again in the last phase, only the table with star signs shows the value of that win',
  (data, flipped, won) => {
    setSession({ mySite: 0, gameData: data });

    const paiArr = [{ paiVal: 11, paiflg: 0, leavenum: 1, paiBeiShu: 8 }];
    Object.assign(data, { isLastPhase: true, worth: { beishu: 8 } });
    data.board.seats[0]!.rows.won = [{ value: 11, flag: 0 }];
    data.tingArr.set(0, { chuPai: 0, tingcnt: 1, paiArr });

    const noteOf = (operCode: number) => data.buttonNoteOf({ operCode, flgAuto: 0, paiNum: 1, paiArr });
    expect([CODE.FLIP, Opt_Enum_MJ.OPT_HU].map(noteOf)).toEqual([flipped, won]);
    expect([Opt_Enum_MJ.OPT_PENG, CODE.ANGER].map(noteOf)).toEqual([undefined, undefined]);
  },
);

// Auto-play only shortens the delay of a discard, from 1 to 0.5. Treasures and wins keep theirs.
test.each([
  ['off', false, { discard: 1, treasure: 0.8, win: 0.5 }],
  ['on', true, { discard: 0.5, treasure: 0.8, win: 0.5 }],
])('with auto-play %s, a drawn tile is shown for a moment before an automatic move', (_, trusteeshipState, seconds) => {
  const data = Object.assign(new zodiacData(), { trusteeshipState });
  const delayOf = (operCode: number) => data.autoPlayDelay({ operCode, flgAuto: 1, paiNum: 0, paiArr: [] });
  expect({
    discard: delayOf(Opt_Enum_MJ.OPT_CHU_PAI),
    treasure: delayOf(CODE.TREASURE),
    win: delayOf(Opt_Enum_MJ.OPT_HU),
  }).toEqual(seconds);
});
