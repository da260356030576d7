import './client/GameEntrance.ts';
import { MjSoundBase } from './client/MjSoundBase.ts';
import { mahjongArrivals, mahjongSteps } from './client/mahjongSteps.ts';
import { type Arrivals, mjClientBase } from './client/mjClientBase.ts';
import { mjDataBase } from './client/mjDataBase.ts';
import type { Steps } from './client/steps.ts';
import { fillDesk } from './desk/fillDesk.ts';
import { common } from './protocol/common.ts';
import type { TableMessages } from './protocol/TableMessages.ts';
import { roomSteps } from './roomSteps.ts';
import type { Table } from './table.ts';

/** What makes a mahjong game a table of its own. What is left out is as at the plain table. */
export interface MahjongOptions extends Partial<Omit<Table, 'messages' | 'makeData' | 'makeVoice'>> {
  messages?: TableMessages<any>;
  data?: new () => mjDataBase;
  /** Over the common steps, by message. */
  steps?: Steps<mjClientBase>;
  arrivals?: Arrivals;
  voice?: new () => MjSoundBase;
}

/** From here on the ids are those of the hall's pushes. */
const HALL = 1000;

/** A mahjong table, complete. */
export function mahjong({
  messages = common,
  data: Data = mjDataBase,
  steps,
  arrivals,
  voice: Voice = MjSoundBase,
  ...more
}: MahjongOptions = {}): Table {
  for (const id of Object.keys(steps ?? {})) {
    if (Number(id) < HALL && !(id in messages.layouts)) throw new Error(`no message ${id} for its step`);
  }
  return {
    messages,
    makeData: () => new Data(),
    makeClient: () =>
      new mjClientBase(...roomSteps({ ...mahjongSteps, ...steps }, { ...mahjongArrivals, ...arrivals })),
    makeVoice: () => new Voice(),
    fill: fillDesk,
    tiles: 136,
    ...more,
  };
}
