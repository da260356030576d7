/*
 * Checks how single messages of this variant change a board, without a server or windows. Each
 * test starts from an empty board and passes a hand-written message to a handler, which changes
 * the board in place. The messages hold just the fields a test needs, hence the casts to `never`.
 * Where several messages follow each other, their order matters: `OPENED_TILES` records the opened
 * tiles in `board.latest`, and later handlers look for them there.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { emptyBoard, type Tile } from '../../table/board/Board.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { ownChanges } from './changes.ts';
import { messages } from './messages.ts';
import table from './table.ts';

const toSentTiles = (text: string) => tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: 0 }));
const valuesOf = (row: readonly Tile[] = []) => row.map(({ value }) => value);

test('if several players win on the tiles that are turned up after a kong, each of them gets their own copies', () => {
  const board = emptyBoard();
  board.seats[0]!.discards = tiles('1万');
  ownChanges[messages.OPENED_TILES]!(board, { site: 0, paiArr: toSentTiles('9筒 1条 2万 3万'), ishaidi: 0 } as never);
  for (const pSite of [1, 2])
    ownChanges[messages.OPT_HU]!(board, { pSite, paiArr: toSentTiles('1条 9筒'), isGang: 1 } as never);

  // The last two entries, 2万 and 3万, are dice, so only 9筒 and 1条 became discards. The opener's
  // earlier 1万 isn't part of `latest.tiles` and must survive both wins.
  const [opener, first, second] = board.seats;
  expect(valuesOf(opener!.discards)).toEqual(tileValues('1万'));

  for (const seat of [first, second]) {
    // The first tile in the message completes the hand, whatever the order in which the tiles were
    // opened: here 1条 is drawn and 9筒 lies beside it.
    expect([valuesOf(seat!.drawn), valuesOf(seat!.rows.beside)]).toEqual([tileValues('1条'), tileValues('9筒')]);
  }

  // `toBe` compares identity. The first winner gets the opener's tile objects, the second gets
  // newly created ones, so a later change to one seat can't affect the other.
  expect(first!.drawn[0]).not.toBe(second!.drawn[0]);
});

test.each([
  ['the player’s own hand', '222万 345筒'],
  ["another's", '?? ????'],
])(
  'when a player shows a win before the first discard, only the tiles whose values were sent are revealed (whose hand: %s)',
  (_whose, hand) => {
    const board = emptyBoard();
    board.seats[0]!.hand = tiles(hand);
    // Entries with the value 0 are skipped. Each 2万 must reveal a different tile: in the known
    // hand the next one without `facing`, in the hidden hand the next one that still has the value
    // 0.
    ownChanges[messages.EARLY_WIN]!(board, { site: 0, liangpaiArr: toSentTiles('? 222万 ?') } as never);
    const open = board.seats[0]!.hand.filter(({ facing }) => facing === 'up');
    expect(valuesOf(open)).toEqual(tileValues('222万'));
  },
);

test('a win before the first discard can be shown in a replay, where the hand already lies open', () => {
  const board = emptyBoard();
  const hand = tiles('222万 345筒').map((tile) => ({ ...tile, facing: 'up' as const }));
  // The board gets a clone, so that a handler that changes its tiles can't change the expected
  // `hand` as well.
  board.seats[0]!.hand = structuredClone(hand);
  ownChanges[messages.EARLY_WIN]!(board, { site: 0, liangpaiArr: toSentTiles('222万') } as never);
  expect(board.seats[0]!.hand).toEqual(hand);
});

test('if nobody claims the last two tiles of the wall, both become discards', () => {
  const board = emptyBoard();
  board.seats[0]!.discards = tiles('1万');
  ownChanges[messages.OPENED_TILES]!(board, { site: 0, paiArr: toSentTiles('9筒 1条 2万 3万'), ishaidi: 1 } as never);
  // 1万 is matched with the discard already on the table. 9筒 and 1条 have no match there, so they
  // count as new, which empties `drawn` and makes them the latest discards.
  ownChanges[messages.OPENED_TILES_REFUSED]!(board, { pSite: 0, paiArr: toSentTiles('1万 9筒 1条') } as never);
  const { discards, drawn } = board.seats[0]!;
  expect([valuesOf(discards), drawn, board.latest!.tiles]).toEqual([tileValues('1万 9筒 1条'), [], discards.slice(1)]);
});

test.each([
  ['9筒', '9筒'],
  ['9筒 2万 3万', '9筒'],
])(
  'the player draws the last tile of the wall, whether or not the message also contains two dice (sent: %s)',
  (paiArr, drawn) => {
    const board = emptyBoard();
    // With `ishaidi` set, a list of one or two entries is read as a tile without dice. Three
    // entries lose the last two as dice, so 9筒 remains either way.
    ownChanges[messages.OPENED_TILES]!(board, { site: 0, paiArr: toSentTiles(paiArr), ishaidi: 1 } as never);
    expect(valuesOf(board.seats[0]!.drawn)).toEqual(tileValues(drawn));
  },
);

test('a player who takes the last tile of the wall has it once, even if the server also reports it as a draw', () => {
  // The table's steps depend on the kind of room.
  setSession({ bfID: 1 });
  const { steps } = table.makeClient() as unknown as mjClientBase;
  const board = emptyBoard();
  const receive = (id: number, message: object) => steps[id]!.change!(board, message);
  const seat = board.seats[0]!;
  // These are 13 tiles. With the last tile of the wall there are 14, and 14 % 3 is 2, which is how
  // the draw handler recognizes that the player has already drawn.
  seat.hand = tiles('123456条 123万 99筒 78万');

  receive(messages.OPENED_TILES, { site: 0, paiArr: toSentTiles('6万 2万 3万'), ishaidi: 1 });
  receive(messages.OPT_MO_PAI, { pSite: 0, paiArr: toSentTiles('6万') });
  expect([seat.hand.length, valuesOf(seat.drawn)]).toEqual([13, tileValues('6万')]);

  receive(messages.OPT_HU, { pSite: 0, paiArr: toSentTiles('6万'), isGang: 0 });
  expect([seat.hand.length, valuesOf(seat.drawn)]).toEqual([13, tileValues('6万')]);
});

test.each([
  ['a tile turned up from the wall completes a concealed kong', messages.OPENING_CONCEALED_KONG, '', '???? ??????'],
  ['a tile turned up from the wall is added to a pung', messages.OPENING_ADDED_KONG, '999筒', '???? ??????'],
] as const)('when %s, the hand keeps its other tiles', (_how, id, pung, rest) => {
  const board = emptyBoard();
  const seat = board.seats[0]!;

  // Without a pung, the hand has 13 tiles and gives three to the kong. With a pung, it has 10 and
  // gives none. Both cases must end with 10.
  seat.hand = tiles(pung ? rest : `${rest} ???`);
  if (pung) seat.melds = [{ code: Opt_Enum_MJ.OPT_PENG, tiles: tiles(pung) }];
  ownChanges[messages.OPENED_TILES]!(board, { site: 0, paiArr: toSentTiles('9筒 1条 2万 3万'), ishaidi: 0 } as never);

  // Only the fourth tile has the flag 51, so only this one is taken from the opened discards. 1条
  // stays there.
  const paiArr = toSentTiles('9999筒').map((tile, at) => ({ ...tile, paiflg: at === 3 ? 51 : 0 }));
  ownChanges[id]!(board, { pSite: 0, paiArr } as never);
  expect(valuesOf(seat.melds[0]!.tiles)).toEqual(tileValues('9999筒'));
  expect([seat.hand.length, valuesOf(seat.discards)]).toEqual([10, tileValues('1条')]);
});
