import { expect, test, vi } from 'vitest';
import { log } from '../../engine/log.ts';
import { touches } from '../../engine/touch/touches.ts';
import { HandInput } from './HandInput.ts';

test('touches are ignored while the table is shown without the data of a hand', () => {
  const logError = vi.spyOn(log, 'error');
  const table = {
    loadedData: null,
    get data(): never {
      throw new Error('no table is open');
    },
  };

  const stop = new HandInput(table as never).wake();
  const touch = { time: 0, point: { x: 0, y: 0 }, onScreen: { x: 0, y: 0 } };

  for (const event of ['start', 'move', 'end', 'cancel'] as const) touches.free.emit(event, touch as never);
  stop();
  expect(logError).not.toHaveBeenCalled();
});
