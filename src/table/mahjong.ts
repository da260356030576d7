import type { Node } from '../engine/Node.ts';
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
export interface MahjongOptions {
  messages?: TableMessages<any>;
  data?: new () => mjDataBase;
  /** Over the common steps, by message. */
  steps?: Steps<mjClientBase>;
  arrivals?: Arrivals;
  voice?: new () => MjSoundBase;
  /** Windows that stand in for common ones: common name to own name. */
  replaces?: Record<string, string>;
  /** The window that tells more about a finished hand, if there is one. */
  details?: string;
  detailsName?: string;
  beside?: Table['beside'];
  faces?: Table['faces'];
  calls?: Table['calls'];
  replay?: Table['replay'];
  tiles?: Table['tiles'];
  answer?: Table['answer'];
  places?: Table['places'];
}

/** From here on the ids are those of the hall's pushes. */
const HALL = 1000;

/** A mahjong table, complete. */
export function mahjong(options: MahjongOptions = {}): Table {
  const { messages = common, data: Data = mjDataBase, voice: Voice = MjSoundBase } = options;
  for (const id of Object.keys(options.steps ?? {})) {
    if (Number(id) < HALL && !(id in messages.layouts)) throw new Error(`no message ${id} for its step`);
  }
  const { replaces, details, detailsName, beside, faces, calls, replay, tiles, answer, places } = options;
  const steps = { ...mahjongSteps, ...options.steps };
  const arrivals = { ...mahjongArrivals, ...options.arrivals };
  return {
    messages,
    makeData: () => new Data(),
    makeClient: () => new mjClientBase(...roomSteps(steps, arrivals)),
    makeVoice: () => new Voice(),
    fill: (root: Node) => fillDesk(root),
    replaces,
    details,
    detailsName,
    beside,
    faces,
    calls,
    replay,
    tiles,
    places,
    answer,
  };
}
