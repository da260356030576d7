/*
 * Plays whole hands through a running client and compares the client's table with the one the
 * server side holds. One `WholeClient` serves all cases, so each case enters a battle room, plays
 * until the final window appears, starts the next hand and returns to the hall. Connections may be
 * cut on the way, and both sides still have to reach the same state.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import type { BattleDesk } from '../../localhall/battleroom/BattleDesk.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient, tableData } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import type { Board, Tile } from '../table/board/Board.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import { mjDataBase } from '../table/client/mjDataBase.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import { RED_DRAGON } from './net/moves.ts';
import { BattleClient } from './table/BattleClient.ts';

const client = new WholeClient();
const { time, line, problems } = client;

beforeAll(() => client.start());
// Empties the array in place, because `problems` has to stay the same array that the client holds.
beforeEach(() => void problems.splice(0));
afterAll(() => client.stop());

/**
 * Both helpers look up the current object at each call, so the test doesn't hold on to a table or
 * desk that has been replaced.
 */
const data = () => tableData(mjDataBase);
const game = () => client.desk?.game as BattleDesk | undefined;

/** The part of the table that the player can see. Melds are sorted, because their order changes after a reconnect. */
function visibleTable({ seats }: Board, wall: number, site: number): unknown {
  // Tiles are compared by value. Discards and won tiles keep their order, so a different order
  // there counts as a difference.
  const values = (tiles: readonly Tile[]) => tiles.map(({ value }) => value);
  // Only this seat's hand is compared tile by tile, with the drawn tile included. For the other
  // seats, the number of tiles has to match.
  const own = seats[site]!;
  return {
    wall,
    hand: values([...own.hand, ...own.drawn]).sort(),
    seats: seats.map(({ hand, drawn, discards, melds, rows, givenUpSuit }) => ({
      count: hand.length + drawn.length,
      discards: values(discards),
      won: values(rows.won ?? []),
      missing: givenUpSuit,
      melds: melds.map(({ code, tiles }) => `${code} ${tiles.length}`).sort(),
    })),
  };
}

// The last column is the number of steps between two cuts. With 7, the line is cut at steps 7, 14,
// 21 and so on; 0 means that it is never cut.
test.each([
  ['client and server agree on the table during a whole hand', '', 0],
  ['client and server agree on the table even if both connections are dropped again and again', '', 7],
  ["client and server agree on the table even if the battle rooms' connection is dropped repeatedly", '/tt', 3],
  ["client and server agree on the table even if the hall's connection is dropped repeatedly", '/socket', 5],
])('%s', async (_, path, every) => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');
  tableClient(BattleClient).battleFlow.start(false);
  await client.until('the first turn', () => game()?.hand.openChoices.size && data().board.wall > 0, 90);

  const { hand } = game()!;
  // Bots usually keep their dragons, which are wild. Here they use them for kongs whenever they can, so that the test
  // covers such kongs.
  hand.findBestMove = (seat) =>
    hand.openChoices.get(seat)!.find(({ tiles }) => tiles.length === 4 && tiles[3] === RED_DRAGON);
  tableClient(mjClientBase).cmd_506(1);

  for (let step = 1; !hub.uiManager.getUIVisible('uiGamebgbjgdiss'); step++) {
    // Turns a hand that never finishes into a failure instead of an endless loop.
    expect(step, 'the hand has no end').toBeLessThan(1500);
    if (every && step % every === 0) line.cut(path);
    await time.pass(2000);
    // Once the desk is gone or the hand has an outcome, there is no running hand left to compare,
    // so the wait ends.
    const isSame = () => {
      if (!game() || hand.outcome) return true;
      const both = [
        visibleTable(data().board, data().board.wall, globalData.mySite),
        visibleTable(hand.board, hand.tilesLeft, globalData.mySite),
      ];
      // Comparing text works because `visibleTable` builds both objects with their keys in the
      // same order.
      return JSON.stringify(both[0]) === JSON.stringify(both[1]);
    };
    // Waits instead of comparing at once, because one side may be behind. With a cut every 5
    // steps, each comparison directly follows a cut, so the client has to recover first.
    if (step % 5 === 0) await client.until('the same table on both sides', isSame, 30);
  }

  // The crazy hours (when several players draw at once) use up the whole wall.
  expect(data().board.wall).toBe(0);

  // The start of the next hand is offered at an empty table.
  await time.pass(5000);
  hub.uiManager.get_loaded_ui('uiGamebgbjgdiss')!.btnNext.component(UIEventListener)!.click();
  await client.seen('uiActHZStart');
  expect(data().board.seats.flatMap(({ hand, discards }) => [...hand, ...discards])).toEqual([]);

  // Leaving belongs to the test: the next case starts from the hall, and problems that appear on
  // the way out are still caught by the last check.
  hub.scenceManager.enter_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  await time.pass(3000);
  expect(problems).toEqual([]);
});
