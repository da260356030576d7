import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { emptyBoard } from '../board/Board.ts';
import { runStep } from '../client/steps.ts';
import { common } from '../protocol/common.ts';
import { wildFlipSteps } from './wildFlip.ts';

test('the tiles on the table show which one is wild, even if the window that announces it loads late', async () => {
  const time = setClock(new VirtualClock());
  const panel = { show: () => {}, showLaizi: async () => {} };
  const loaded = new Promise((done) => void time.after(10_000, () => done(panel)));

  hub.uiManager = { getUiFrmPromise: () => loaded } as never;
  globalData.mySite = -1;

  const board = emptyBoard(4);
  const shownWild: number[][] = [];
  const table = {
    board,
    align: () => void shownWild.push([...board.wild]),
    requestFullTable: () => {},
    acknowledge: () => {},
  };

  void runStep(table, wildFlipSteps('uigameLaizi_datonggsj')[common.OPT_FAN_LAIZI]!, { laizp: 4, laiz: 5 });
  await time.pass(11_000);
  await flushPromises();
  expect(shownWild).toEqual([[], [5]]);
});
