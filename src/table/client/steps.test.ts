/*
 * Runs numbered messages through a real `MessageQueue` and `runStep`, with a plain object as the
 * table. Whatever the steps and the table do ends up in one shared log, so the tests compare the
 * order of its entries. Time is virtual: an animation ends only when a test passes enough of it.
 */
import { beforeEach, expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { emptyBoard } from '../board/Board.ts';
import { MessageQueue } from './MessageQueue.ts';
import { runStep, type Step, type Steps } from './steps.ts';

let time: VirtualClock;
let logged: string[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  log.write = () => {};
  logged = [];
});

/**
 * Resolves only once a test has moved the virtual clock far enough, so 1 needs 1000 ms to pass.
 */
const waitSeconds = (seconds: number) => new Promise((done) => void time.after(seconds * 1000, () => done(null)));

/**
 * With an id, the entry is for example "ack 9"; without one, it is just the action, such as
 * "align".
 */
const recorder = (action: string) => (id?: number) => void logged.push(id === undefined ? action : `${action} ${id}`);

/** A table that records what happens to it. */
function tableWith(steps: Steps, align = recorder('align')): MessageQueue {
  const table = {
    board: emptyBoard(),
    align,
    requestFullTable: recorder('ask anew'),
    acknowledge: recorder('ack'),
  };

  // A test may only queue ids for which it has defined a step.
  return new MessageQueue((id, message) => runStep(table, steps[id]!, message));
}

/**
 * Logs the message itself, so a number in the log tells which message has changed the board.
 */
const change = (_: unknown, value: number) => void logged.push(`${value}`);

test('a message waits until the previous one has been shown', async () => {
  const queue = tableWith({ 1: { change, play: () => waitSeconds(1), ackId: 9 }, 2: { change } });
  queue.add(1, 10);
  queue.add(2, 20);
  // After 900 ms the animation of 1 second still holds back message 2. At 1100 ms it has ended,
  // and the table is aligned and the message acknowledged before 20 appears.
  await time.pass(900);
  expect(logged).toEqual(['10']);
  await time.pass(200);
  expect(logged).toEqual(['10', 'align', 'ack 9', '20', 'align']);
});

// Each row has the first message's step, the seconds that pass, and how the log must begin. With
// `holdSeconds: 0`, 7 comes first, and the "align" after it belongs to the second message.
test.each<[string, Step, number, string[]]>([
  ['never ends', { play: () => new Promise(() => {}), holdSeconds: 2, ackId: 9 }, 2, ['align', 'ack 9', '7']],
  ['fails', { play: () => Promise.reject(new Error('no picture')), ackId: 9 }, 0, ['align', 'ack 9', '7']],
  ['doesn’t delay the next message', { play: () => waitSeconds(1), holdSeconds: 0 }, 0, ['7', 'align']],
  ['is acknowledged before it ends', { play: () => waitSeconds(3), ackId: 9, ackAfter: 1 }, 1, ['ack 9']],
  ['is missing', { ackId: 9 }, 0, ['align', 'ack 9', '7']],
])(
  'updates the display, sends the acknowledgement and handles the next message in the right order if a message’s animation %s',
  async (_, step, seconds, expected) => {
    const queue = tableWith({ 1: step, 2: { change } });
    queue.add(1, 0);
    queue.add(2, 7);
    await time.pass(1000 * seconds);
    // A rejected animation settles through promise callbacks, not through the clock, so rows with
    // 0 seconds need this.
    await flushPromises();
    // Only the beginning is compared, because the second message may add its own "align"
    // afterwards.
    expect(logged.slice(0, expected.length)).toEqual(expected);
  },
);

test('the display is updated when the animation of the latest message ends, not when that of an earlier message does', async () => {
  const queue = tableWith({
    1: { play: () => waitSeconds(1), holdSeconds: 0 },
    2: { change, play: () => waitSeconds(2) },
  });

  queue.add(1, 0);
  queue.add(2, 7);
  // The first animation ended at 1 second without an "align", as message 2 was already being
  // shown. The second one ends at 2 seconds.
  await time.pass(1500);
  expect(logged).toEqual(['7']);
  await time.pass(1000);
  expect(logged).toEqual(['7', 'align']);
});

test('a message without an animation is shown before the next one begins', async () => {
  const queue = tableWith({
    1: { change, play: () => {}, holdSeconds: 0 },
    2: { change, play: () => waitSeconds(2) },
  });

  queue.add(1, 5);
  queue.add(2, 7);
  await time.pass(1000);
  expect(logged).toEqual(['5', 'align', '7']);
});

test('what an animation changes after its time is over appears at once, unless a later message is being shown', async () => {
  const queue = tableWith({
    1: { play: () => waitSeconds(3), holdSeconds: 1 },
    2: { change, play: () => waitSeconds(5) },
  });

  queue.add(1, 0);
  // The first "align" comes when the hold ends after 1 second, the other when the animation really
  // ends after 3.
  await time.pass(4000);
  expect(logged).toEqual(['align', 'align']);

  queue.add(1, 0);
  queue.add(2, 7);
  // Message 2 starts after 1 second and plays until second 6, so the end of the first animation at
  // second 3 adds no "align".
  await time.pass(3500);
  expect(logged.slice(2)).toEqual(['align', '7']);
});

test.each<[string, Step['play']]>([
  ['without anything to play', undefined],
  ['without an animation', () => {}],
  ['with an animation', () => waitSeconds(1)],
])(
  'if the table can’t be drawn after a message %s, that message is acknowledged and the next one handled',
  async (_, play) => {
    const fail = () => {
      throw new Error('no picture');
    };

    const queue = tableWith({ 1: { play, ackId: 9 }, 2: { change } }, fail);
    queue.add(1, 0);
    queue.add(2, 7);
    await time.pass(1000);
    expect(logged).toEqual(['ack 9', '7']);
  },
);

const throwMismatch = () => {
  throw new Error('no such tile');
};

test('if a message doesn’t fit the board, requests the table’s full state and handles the next message', () => {
  const queue = tableWith({ 1: { change: throwMismatch, play: () => waitSeconds(1) }, 2: { change } });
  queue.add(1, 0);
  queue.add(2, 5);
  // No time has passed, so the failed message's animation doesn't hold up the queue.
  expect(logged).toEqual(['ask anew', '5', 'align']);
});

test('a player leaves a table that fails to match the server’s many times within a minute, but stays if that happens only now and then', async () => {
  const stop = eventMananger.AddListener(EventName.on_gamebf__closeroom, () => logged.push('leave'));
  const queue = tableWith({ 1: { change: throwMismatch } });
  // Failures 20 seconds apart never add up to many within one minute.
  for (let at = 0; at < 9; at++) {
    await time.pass(20_000);
    queue.add(1, 0);
  }

  expect(logged).toEqual(Array(9).fill('ask anew'));
  // The clock stands still here, so these failures fall within the same minute. The limit of 20
  // entries ends the loop if "leave" never comes.
  while (logged.length < 20 && logged.at(-1) !== 'leave') queue.add(1, 0);
  expect(logged.at(-1)).toBe('leave');
  stop();
});

test('messages that were dropped from the queue aren’t handled', async () => {
  const queue = tableWith({ 1: { play: () => waitSeconds(1) }, 2: { change } });
  queue.add(1, 0);
  queue.add(2, 5);
  queue.clear();
  await time.pass(2000);
  // Clearing drops only the waiting message. The one being shown still finishes and aligns the
  // table.
  expect(logged).toEqual(['align']);
});
