import type { Changes } from './board/changes.ts';
import './client/GameEntrance.ts';
import { MjSoundBase } from './client/MjSoundBase.ts';
import { mahjongArrivalHandlers, mahjongSteps } from './client/mahjongSteps.ts';
import { type ArrivalHandlers, mjClientBase } from './client/mjClientBase.ts';
import { mjDataBase } from './client/mjDataBase.ts';
import { type Steps, withChanges } from './client/steps.ts';
import { buildDeskScene } from './desk/fillDesk.ts';
import { common } from './protocol/common.ts';
import type { TableMessages } from './protocol/TableMessages.ts';
import { roomSteps } from './roomSteps.ts';
import type { Table } from './table.ts';

/**
 * Options with which the table of a mahjong game can differ from the plain one. For options that are left out, the
 * plain game's apply.
 */
export interface MahjongOptions extends Partial<Omit<Table, 'messages' | 'makeData' | 'makeVoice'>> {
  messages?: TableMessages<any>;
  data?: new () => mjDataBase;
  /** Steps of this game, by the id of their message. They replace the common ones for the same message. */
  steps?: Steps<mjClientBase>;
  /** How messages change the board, by their id, where that differs from the plain game. */
  changes?: Changes;
  arrivals?: ArrivalHandlers;
  voice?: new () => MjSoundBase;
}

/** Steps with this id or a higher one handle messages of the hall, the others messages of the table. */
const FIRST_HALL_ID = 1000;

/** Throws an error if a step's message isn't in the game's set of messages, because the step would never run. */
function checkSteps(steps: object, messages: TableMessages<any>): void {
  for (const id of Object.keys(steps).map(Number)) {
    const isTableMessage = id < FIRST_HALL_ID;
    if (isTableMessage && !messages.layoutOf(id)) throw new Error(`no message ${id} for its step`);
  }
}

/** Creates a complete mahjong table. */
export function mahjongTable({
  messages = common,
  data: Data = mjDataBase,
  steps = {},
  changes = {},
  arrivals,
  voice: Voice = MjSoundBase,
  ...overrides
}: MahjongOptions = {}): Table {
  checkSteps({ ...steps, ...changes }, messages);

  return {
    messages,
    makeData: () => new Data(),
    makeClient: () => {
      const gameSteps = withChanges({ ...mahjongSteps, ...steps }, changes);
      const gameArrivals = { ...mahjongArrivalHandlers, ...arrivals };
      // The kind of room is known only now.
      return new mjClientBase(...roomSteps(gameSteps, gameArrivals));
    },
    makeVoice: () => new Voice(),
    fill: buildDeskScene,
    tiles: 136,
    ...overrides,
  };
}
