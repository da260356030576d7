import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { settle, useClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { emptyBoard } from '../board/Board.ts';
import { runStep } from '../client/steps.ts';
import { wildFlip } from './wildFlip.ts';

test('the hand shows its wild tile, even if the panel loads late', async () => {
  const time = useClock(new VirtualClock());
  const panel = { show: () => {}, showLaizi: async () => {} };
  const loaded = new Promise((done) => void time.after(10_000, () => done(panel)));
  hub.uiManager = { getUiFrmPromise: () => loaded } as never;
  globalData.mySite = -1;
  const board = emptyBoard(4);
  const seen: number[][] = [];
  const table = { board, align: () => void seen.push([...board.wild]), askAnew: () => {}, acknowledge: () => {} };
  void runStep(table, wildFlip('uigameLaizi_datonggsj')[114]!, { laizp: 4, laiz: 5 });
  await time.pass(11_000);
  await settle();
  expect(seen).toEqual([[], [5]]);
});
