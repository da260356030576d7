import { expect, test, vi } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { log } from '../../engine/log.ts';
import { touches } from '../../engine/touch/touches.ts';
import { HandInput } from './HandInput.ts';

const runningHand = { hand: {}, huSites: [] };

test.each([
  ['while the table is shown without the data of a hand', null],
  ['when the hand is over', { ...runningHand, isOver: true }],
  ['when the player has won and the others play on', { ...runningHand, huSites: [0] }],
  ['when the player has no coins and the others play on', { ...runningHand, is_GoldFly: true }],
])('touches are ignored %s', (_, loadedData) => {
  globalData.mySite = 0;
  const logError = vi.spyOn(log, 'error');
  const table = {
    loadedData,
    get data(): never {
      throw new Error('no table is open');
    },
  };

  const stop = new HandInput(table as never).wake();
  const touch = { time: 10_000, point: { x: 0, y: 0 }, onScreen: { x: 0, y: 0 } };

  for (const event of ['start', 'move', 'end', 'cancel'] as const) touches.free.emit(event, touch as never);
  stop();
  expect(logError).not.toHaveBeenCalled();
});

test('a tile released while the wild tiles are being turned up doesn’t show them early', () => {
  globalData.mySite = 0;
  const data = { ...runningHand, hand: { raised: {} }, fapai_ing: true };
  const table = { loadedData: data, data, align: vi.fn() };

  const stop = new HandInput(table as never).wake();
  touches.free.emit('end', { time: 10_000 } as never);
  stop();
  expect(data.hand.raised).toBe(null);
  expect(table.align).not.toHaveBeenCalled();
});
