import { sleep } from '../../core/timers/sleep.ts';
import type { Hall } from '../../core/wire/hallMessages.ts';
import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Board } from '../board/Board.ts';
import type { Body } from '../protocol/layouts.ts';
import type { MessageId, TableMessages } from '../protocol/TableMessages.ts';
import { handleBoardMismatch } from './boardMismatch.ts';
import type { mjClientBase } from './mjClientBase.ts';

/** The parts of a table that its steps use. A step handles one message from the server. */
export interface StepTable {
  board: Board;
  /** Updates the display to match the board. */
  align(): void;
  requestFullTable(): void;
  /** Notifies the server that a message has been shown. */
  acknowledge(id: number): void;
}

/** A fixed value, or one that depends on the message. */
export type StepValue<Message = any> = number | ((message: Message) => number | undefined);

export const stepValueOf = (value: StepValue | undefined, message: any): number | undefined =>
  typeof value === 'function' ? value(message) : value;

/**
 * How a table handles one message: `change` updates the board, `play` animates the change, and then the display is
 * matched to the board, even if the animation failed. Without `play` the result is the same, only not animated.
 */
export interface Step<Table extends StepTable = any, Message = any> {
  change?(board: Board, message: Message): void;
  /**
   * `isCurrent` returns false once the step's time (`holdSeconds`) is over and the next message may begin. Check it
   * before moving anything after a wait.
   */
  play?(table: Table, message: Message, isCurrent?: () => boolean): unknown;
  /** How long the next message waits at most, in seconds. 0 lets it begin at once. */
  holdSeconds?: StepValue<Message>;
  /**
   * Id of the acknowledgement that the server waits for. It is sent when the step has been shown or its time is over.
   */
  ackId?: StepValue<Message>;
  /** Seconds after which the acknowledgement `ackId` is sent, whatever is being shown. */
  ackAfter?: StepValue<Message>;
  /** Whether the player's own move is shown at once, before the server reports it. */
  isOptimistic?: boolean;
}

/** Steps by message id. `defineSteps` creates them from the messages' names. */
export type Steps<Table extends StepTable = any> = { readonly [id: number]: Step<Table> };

/** Steps by the names of their messages, which are those of the table and those of the hall. */
type NamedSteps<Messages> = {
  readonly [Name in keyof Messages]?: Messages[Name] extends MessageId<infer L> ? Step<mjClientBase, Body<L>> : unknown;
} & { readonly [Name in keyof typeof Hall]?: Step<mjClientBase, (typeof Hall)[Name]['content']> } & Steps<mjClientBase>;

/** Defines steps by the names of their messages, which are those in `messages` and in `Hall`. */
export const defineSteps = <Messages extends TableMessages<any>>(
  messages: Messages,
  steps: NamedSteps<Messages>,
): Steps<mjClientBase> => messages.byId(steps as Record<string, any>);

/** Returns the steps with these functions as their `change`. A message without a step gets one that isn't animated. */
export function withChanges(
  steps: Steps<any>,
  changes: Readonly<Record<number, Step['change']>>,
): Record<number, Step<any>> {
  const stepsWithChanges: Record<number, Step<any>> = { ...steps };
  for (const id of Object.keys(changes).map(Number)) {
    stepsWithChanges[id] = { ...steps[id], change: changes[id] };
  }
  return stepsWithChanges;
}

/** Adds to what a step shows; `extra` runs first. */
export const extendStep = <Table extends StepTable, Message = any>(
  step: Step | undefined,
  extra: (table: Table, message: Message) => void,
): Step<Table, Message> => ({
  ...step,
  play: (table, message, isCurrent) => {
    extra(table, message);
    return step?.play?.(table, message, isCurrent);
  },
});

/** Adds to how a step changes the board; `extra` runs last. */
export const extendChange = <Message = any>(
  step: Step | undefined,
  extra: (board: Board, message: Message) => void,
): Step<any, Message> => ({
  ...step,
  change: (board, message) => {
    step?.change?.(board, message);
    extra(board, message);
  },
});

/** A step that only stores values from the message in the table's data. */
export const storeInData = <Data extends object, Message>(
  toFields: (message: Message) => Partial<Data>,
): Step<any, Message> => ({
  play: ({ data }, message) => {
    Object.assign(data, toFields(message));
  },
  holdSeconds: 0,
});

const DEFAULT_HOLD_SECONDS = 3;

/** For each table, the step that must end before the next message is handled. The display is updated when it ends. */
const awaitedSteps = new WeakMap<StepTable, Step>();

/**
 * Runs a step: changes the board, animates the change, and then updates the display. Returns a promise that the next
 * message has to wait for, or undefined if it can begin at once.
 */
export function runStep(table: StepTable, step: Step, message: any): Promise<void> | undefined {
  try {
    step.change?.(table.board, message);
  } catch (error) {
    handleBoardMismatch(table, error);
    return undefined;
  }

  const holdSeconds = stepValueOf(step.holdSeconds, message) ?? DEFAULT_HOLD_SECONDS;
  const shown = showStep(table, step, message, holdSeconds);

  // A step without `play` has already ended.
  const nextMessageWaits = !!step.play && holdSeconds !== 0;
  return nextMessageWaits ? shown : undefined;
}

/**
 * Animates a step, then matches the display to the board and sends the acknowledgement, even if the animation has
 * failed. If the next message waits, this is done after `holdSeconds` at the latest, although something may still be
 * moving.
 */
async function showStep(table: StepTable, step: Step, message: any, holdSeconds: number): Promise<void> {
  const acknowledgeAtEnd = scheduleAcknowledgement(table, step, message);
  const holdsNextMessage = holdSeconds !== 0;
  if (step.play && holdsNextMessage) awaitedSteps.set(table, step);

  let hasEnded = false;
  // In a hidden page, the time is over before the animation ends. What it then changes must be shown, too.
  const showLateChanges = () => {
    if (hasEnded && !awaitedSteps.has(table)) alignOrLog(table);
  };

  try {
    const animation = step.play?.(table, message, () => !hasEnded);
    // Without an animation, nothing is awaited, so that the step ends before the next message begins.
    if (animation instanceof Promise) {
      const shown = animation.then(showLateChanges);
      await (holdsNextMessage ? Promise.race([shown, sleep(1000 * holdSeconds)]) : shown);
    }
  } catch (error) {
    log.error('table step', error);
  }

  hasEnded = true;
  if (awaitedSteps.get(table) === step) awaitedSteps.delete(table);

  // If a later step is still being shown, the display is updated when that one ends. Otherwise, its result would appear
  // early.
  const isLaterStepShown = !holdsNextMessage && awaitedSteps.has(table);
  if (!isLaterStepShown) alignOrLog(table);
  acknowledgeAtEnd();
}

/** Matches the display to the board. Errors are only logged, so that the game goes on. */
function alignOrLog(table: StepTable): void {
  try {
    table.align();
  } catch (error) {
    log.error('table display', error);
  }
}

/**
 * Sends the acknowledgement of a step after `ackAfter` seconds, if that is set. Returns a function to call when the
 * step ends, which sends the acknowledgement if `ackAfter` isn't set.
 */
function scheduleAcknowledgement(table: StepTable, step: Step, message: any): () => void {
  const doNothing = () => {};
  const ackId = stepValueOf(step.ackId, message);
  if (ackId === undefined) return doNothing;

  const acknowledge = () => table.acknowledge(ackId);
  const ackAfterSeconds = stepValueOf(step.ackAfter, message);
  const isSentAtEnd = ackAfterSeconds === undefined;
  if (isSentAtEnd) return acknowledge;

  clock.after(1000 * ackAfterSeconds, acknowledge);
  return doNothing;
}
