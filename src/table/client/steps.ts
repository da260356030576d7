import { sleep } from '../../core/timers/sleep.ts';
import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Board } from '../board/Board.ts';
import { hearMisfit } from './misfit.ts';

/** What steps need of the table that they play at. */
export interface StepTable {
  board: Board;
  /** Makes the picture equal to the board. */
  align(): void;
  /** Asks the server for the whole table. */
  askAnew(): void;
  /** Tells the server that a message has been shown. */
  acknowledge(id: number): void;
}

/** Said once and for all, or by the message. */
export type Said<Message = any> = number | ((message: Message) => number | undefined);

export const saidOf = (said: Said | undefined, message: any): number | undefined =>
  typeof said === 'function' ? said(message) : said;

/**
 * What a table does with one message: the board changes, then it is shown how that came about, then the picture is made
 * equal to the board, however the showing ended. A step without `play` is right already, only plain.
 */
export interface Step<Table extends StepTable = any, Message = any> {
  change?(board: Board, message: Message): void;
  /** `still` is false as soon as the next message has its turn: what moves after a wait asks it first. */
  play?(table: Table, message: Message, still?: () => boolean): unknown;
  /** Seconds for which the next message waits at most; 0 lets it begin at once. */
  hold?: Said<Message>;
  /** The server waits for this id, until the step has been shown or its time is over. */
  ack?: Said<Message>;
  /** Seconds after which it is sent, whatever is shown. */
  ackAfter?: Said<Message>;
  /** The player's own move is shown at his touch, before the server tells of it. */
  isEarly?: boolean;
}

/** Steps by message id. */
export type Steps<Table extends StepTable = any> = { readonly [id: number]: Step<Table> };

/** Adds to what a step shows; `more` comes first. */
export const withMore = <Table extends StepTable>(
  step: Step | undefined,
  more: (table: Table, message: any) => void,
): Step<Table> => ({
  ...step,
  play: (table, message, still) => {
    more(table, message);
    return step?.play?.(table, message, still);
  },
});

/** A step that only keeps in the table's data what the message tells. */
export const keeps = <Data extends object, Message>(told: (message: Message) => Partial<Data>): Step<any, Message> => ({
  play: ({ data }, message) => void Object.assign(data, told(message)),
  hold: 0,
});

const HOLD = 3;

/** What the next message waits for at each table: its end puts everything in its place. */
const awaited = new WeakMap<StepTable, Step>();

/** Returns what the next message has to wait for. */
export function runStep(table: StepTable, step: Step, message: any): Promise<void> | undefined {
  try {
    step.change?.(table.board, message);
  } catch (error) {
    hearMisfit(table, error);
    return undefined;
  }
  const ack = saidOf(step.ack, message);
  const acknowledge = once(() => ack !== undefined && table.acknowledge(ack));
  const ackAfter = saidOf(step.ackAfter, message);
  if (ackAfter !== undefined) clock.after(1000 * ackAfter, acknowledge);
  let isShowing = true;
  const hold = saidOf(step.hold, message) ?? HOLD;
  const end = () => {
    isShowing = false;
    if (awaited.get(table) === step) awaited.delete(table);
    if (hold || !awaited.has(table)) table.align();
    if (ackAfter === undefined) acknowledge();
  };
  if (!step.play) {
    end();
    return undefined;
  }
  if (hold) awaited.set(table, step);
  const play = async () => step.play!(table, message, () => isShowing);
  const shown = play();
  // What is still moving then is put in its place.
  const ended = (hold ? Promise.race([shown, sleep(1000 * hold)]) : shown).then(end, (error) => {
    log.error('table step', error);
    end();
  });
  return hold ? ended : undefined;
}

function once(run: () => void): () => void {
  let isOpen = true;
  return () => {
    if (isOpen) run();
    isOpen = false;
  };
}
