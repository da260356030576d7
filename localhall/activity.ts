import type { ActMainTagType } from '../src/core/constants/activityKinds.ts';
import type { HallRequests } from '../src/core/wire/hallMessages.ts';
import type { HallServer } from './HallServer.ts';
import type { Answer } from './handler.ts';
import type { Player } from './Players.ts';
import type { Goods } from './tables/shopGoods.ts';

export interface LocalActivity {
  /** Players see them in the order of these. */
  act_id: number;
  /** Of `ActiveType`. */
  act_type: number;
  act_name: string;
  /** Where it has a button, comes up by itself, or is looked up (`SCENE_TYPE`). */
  scenes: number[];
  /** Its tab in the activity centre. */
  page?: ActMainTagType;
}

/** What a type of activity has of its own. */
export interface ActivityKind {
  /** What its window and its buttons read, as the client gets it in `act_data`. */
  data(player: Player): object;
  /** How many rewards wait. */
  claimable?(player: Player): number;
  isOver?(player: Player): boolean;
  claim?(hall: HallServer, player: Player, fields: HallRequests[108003]): Answer<108003>;
  /** The player does something in it, or reports what he did elsewhere. */
  act?(hall: HallServer, player: Player, fields: HallRequests[108023]): Answer<108023>;
  /** Somebody has bought goods, of whatever shop. */
  sold?(hall: HallServer, player: Player, goods: Goods, count: number): void;
}

/** By type. A file of `activities/` exports `kinds`, and the `activities` that are on. */
export type ActivityKinds = Record<number, ActivityKind>;
