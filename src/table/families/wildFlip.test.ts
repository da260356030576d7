/*
 * Runs the step for a turned-up wild tile on a virtual clock, with a panel that arrives late, and
 * records the order in which marks are drawn and tiles sorted.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { emptyBoard } from '../board/Board.ts';
import { runStep } from '../client/steps.ts';
import { common } from '../protocol/common.ts';
import { wildFlipSteps } from './wildFlip.ts';

test('the wild tiles move to their places and are marked, even if the window that announces them loads late', async () => {
  const time = setClock(new VirtualClock());
  const panel = { show: () => {}, showLaizi: async () => {} };
  // Ten seconds is longer than the step's hold of 6, so the hand goes on before the panel exists.
  const loaded = new Promise((done) => void time.after(10_000, () => done(panel)));

  hub.uiManager = { getUiFrmPromise: () => loaded } as never;
  setSession({ mySite: -1 });

  const board = emptyBoard(4);
  const shown: string[] = [];
  const table = {
    board,
    align: () => void shown.push(`marks: ${board.wild}`),
    requestFullTable: () => {},
    gameDesk: { sortWildTiles: () => void shown.push('moves') },
    acknowledge: () => {},
  };

  void runStep(table, wildFlipSteps('uigameLaizi_datonggsj')[common.OPT_FAN_LAIZI]!, { laizp: 4, laiz: 5 });
  await time.pass(11_000);
  await flushPromises();
  // This `showLaizi` never calls its callback, so the 5 is stored only after it returns, just
  // before the sorting.
  expect(shown).toEqual(['marks: ', 'moves', 'marks: 5']);
});
