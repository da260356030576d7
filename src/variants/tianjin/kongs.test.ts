/*
 * Runs the steps for two kong codes directly on a board, without a server or a screen. The tables
 * build their steps separately, so each one is checked for having kept the steps that `tianjin`
 * adds.
 */
import { expect, test } from 'vitest';
import { hub } from '../../hub.ts';
import { emptyBoard } from '../../table/board/Board.ts';
import { tiles } from '../../table/board/notation.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { common } from '../../table/protocol/common.ts';
import gdf from './gdf.ts';
import plain from './table.ts';
import tdh from './tdh.ts';
import tg from './tg.ts';
import tjfk from './tjfk.ts';

test.each(Object.entries({ plain, gdf, tdh, tg, tjfk }))(
  'at the table %s, a player can lay down a kong whose tiles aren’t all equal',
  (_, table) => {
    hub.storyGuideHelper = { isGuideIng: false } as never;

    const { steps } = table.makeClient() as unknown as mjClientBase;
    for (const code of [common.OPT_FLOWER, common.OPT_YKXIANG]) {
      const board = emptyBoard();
      const [ownSeat] = board.seats;
      // Five tiles: the four of the kong, of which one differs, and 9条, which has to stay in the
      // hand.
      ownSeat!.hand = tiles('1115万 9条');
      const paiArr = tiles('1115万').map(({ value: paiVal }) => ({ paiVal, paiflg: 0, paiOwner: 0 }));
      steps[code]!.change!(board, { pSite: 0, paiArr });
      expect([ownSeat!.melds[0]?.tiles.length, ownSeat!.hand.length]).toEqual([4, 1]);
    }
  },
);
