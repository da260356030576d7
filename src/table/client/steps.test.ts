import { beforeEach, expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settle, useClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { emptyBoard } from '../board/Board.ts';
import { MessageQueue } from './MessageQueue.ts';
import { runStep, type Step, type Steps } from './steps.ts';

let time: VirtualClock;
let told: string[];

beforeEach(() => {
  time = useClock(new VirtualClock());
  log.write = () => {};
  told = [];
});

const after = (seconds: number) => new Promise((done) => void time.after(seconds * 1000, () => done(null)));

/** A table that writes down what happens to it. */
function tableWith(steps: Steps): MessageQueue {
  const note = (what: string) => (id?: number) => void told.push(id === undefined ? what : `${what} ${id}`);
  const table = {
    board: emptyBoard(),
    align: note('align'),
    askAnew: note('ask anew'),
    acknowledge: note('ack'),
  };
  return new MessageQueue((id, message) => runStep(table, steps[id]!, message));
}

const change = (_: unknown, value: number) => void told.push(`${value}`);

test('a message waits for what is shown before it', async () => {
  const queue = tableWith({ 1: { change, play: () => after(1), ack: 9 }, 2: { change } });
  queue.add(1, 10);
  queue.add(2, 20);
  await time.pass(900);
  expect(told).toEqual(['10']);
  await time.pass(200);
  expect(told).toEqual(['10', 'align', 'ack 9', '20', 'align']);
});

test.each<[string, Step, number, string[]]>([
  ['never ends', { play: () => new Promise(() => {}), hold: 2, ack: 9 }, 2, ['align', 'ack 9', '7']],
  ['fails', { play: () => Promise.reject(new Error('no picture')), ack: 9 }, 0, ['align', 'ack 9', '7']],
  ['holds nobody up', { play: () => after(1), hold: 0 }, 0, ['7', 'align']],
  ['is told early', { play: () => after(3), ack: 9, ackAfter: 1 }, 1, ['ack 9']],
  ['has no picture', { ack: 9 }, 0, ['align', 'ack 9', '7']],
])('a step that %s', async (_, step, seconds, expected) => {
  const queue = tableWith({ 1: step, 2: { change } });
  queue.add(1, 0);
  queue.add(2, 7);
  await time.pass(1000 * seconds);
  await settle();
  expect(told.slice(0, expected.length)).toEqual(expected);
});

test('what ends late shows nothing of what the next message has yet to show', async () => {
  const queue = tableWith({ 1: { play: () => after(1), hold: 0 }, 2: { change, play: () => after(2) } });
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

test('a message that does not fit the board brings the whole table anew, and the next one is heard', () => {
  const queue = tableWith({ 1: { change: misfit, play: () => after(1) }, 2: { change } });
  queue.add(1, 0);
  queue.add(2, 5);
  expect(told).toEqual(['ask anew', '5', 'align']);
});

test('a table that never fits is left, but not one that has to be asked for now and then', async () => {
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

test('what was forgotten does not begin', async () => {
  const queue = tableWith({ 1: { play: () => after(1) }, 2: { change } });
  queue.add(1, 0);
  queue.add(2, 5);
  queue.clear();
  await time.pass(2000);
  expect(told).toEqual(['align']);
});
