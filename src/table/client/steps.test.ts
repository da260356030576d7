import { beforeEach, expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { emptyBoard } from '../board/Board.ts';
import { MessageQueue } from './MessageQueue.ts';
import { runStep, type Step, type Steps } from './steps.ts';

let time: VirtualClock;
let told: string[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  log.write = () => {};
  told = [];
});

const after = (seconds: number) => new Promise((done) => void time.after(seconds * 1000, () => done(null)));

/** A table that records what happens to it. */
function tableWith(steps: Steps): MessageQueue {
  const note = (what: string) => (id?: number) => void told.push(id === undefined ? what : `${what} ${id}`);
  const table = {
    board: emptyBoard(),
    align: note('align'),
    requestFullTable: note('ask anew'),
    acknowledge: note('ack'),
  };
  return new MessageQueue((id, message) => runStep(table, steps[id]!, message));
}

const change = (_: unknown, value: number) => void told.push(`${value}`);

test('a message waits until the previous one has been shown', async () => {
  const queue = tableWith({ 1: { change, play: () => after(1), ackId: 9 }, 2: { change } });
  queue.add(1, 10);
  queue.add(2, 20);
  await time.pass(900);
  expect(told).toEqual(['10']);
  await time.pass(200);
  expect(told).toEqual(['10', 'align', 'ack 9', '20', 'align']);
});

test.each<[string, Step, number, string[]]>([
  ['never ends', { play: () => new Promise(() => {}), holdSeconds: 2, ackId: 9 }, 2, ['align', 'ack 9', '7']],
  ['fails', { play: () => Promise.reject(new Error('no picture')), ackId: 9 }, 0, ['align', 'ack 9', '7']],
  ['doesn’t delay the next message', { play: () => after(1), holdSeconds: 0 }, 0, ['7', 'align']],
  ['is acknowledged early', { play: () => after(3), ackId: 9, ackAfter: 1 }, 1, ['ack 9']],
  ['has nothing to animate', { ackId: 9 }, 0, ['align', 'ack 9', '7']],
])(
  'the board, the display and the acknowledgement are updated in the right order by a step that %s',
  async (_, step, seconds, expected) => {
    const queue = tableWith({ 1: step, 2: { change } });
    queue.add(1, 0);
    queue.add(2, 7);
    await time.pass(1000 * seconds);
    await flushPromises();
    expect(told.slice(0, expected.length)).toEqual(expected);
  },
);

test('a step that ends late doesn’t show the next message’s result early', async () => {
  const queue = tableWith({ 1: { play: () => after(1), holdSeconds: 0 }, 2: { change, play: () => after(2) } });
  queue.add(1, 0);
  queue.add(2, 7);
  await time.pass(1500);
  expect(told).toEqual(['7']);
  await time.pass(1000);
  expect(told).toEqual(['7', 'align']);
});

const misfit = () => {
  throw new Error('no such tile');
};

test('if a message doesn’t fit the board, requests the table’s full state and handles the next message', () => {
  const queue = tableWith({ 1: { change: misfit, play: () => after(1) }, 2: { change } });
  queue.add(1, 0);
  queue.add(2, 5);
  expect(told).toEqual(['ask anew', '5', 'align']);
});

test('the player leaves a table that never matches the server’s, but not one that only has to be requested again now and then', async () => {
  const stop = eventMananger.AddListener(EventName.on_gamebf__closeroom, () => told.push('leave'));
  const queue = tableWith({ 1: { change: misfit } });
  for (let at = 0; at < 9; at++) {
    await time.pass(20_000);
    queue.add(1, 0);
  }
  expect(told).toEqual(Array(9).fill('ask anew'));
  while (told.length < 20 && told.at(-1) !== 'leave') queue.add(1, 0);
  expect(told.at(-1)).toBe('leave');
  stop();
});

test('dropped messages aren’t handled', async () => {
  const queue = tableWith({ 1: { play: () => after(1) }, 2: { change } });
  queue.add(1, 0);
  queue.add(2, 5);
  queue.clear();
  await time.pass(2000);
  expect(told).toEqual(['align']);
});
