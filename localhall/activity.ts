import type { ActMainTagType } from '../src/core/constants/activityKinds.ts';
import type { SCENE_TYPE } from '../src/core/constants/SCENE_TYPE.ts';
import type { HallRequests } from '../src/core/wire/hallMessages.ts';
import type { Counts } from './Counted.ts';
import type { Desk } from './Desk.ts';
import type { HallServer } from './HallServer.ts';
import type { Answer } from './handler.ts';
import type { Player } from './Players.ts';
import type { Goods } from './tables/shopGoods.ts';

/** Scenes that an activity's own window gathers: what waits for players who were long away, and a holiday's. */
export const GatheredScene = { COMEBACK: 201, HOLIDAY: 202 } as const;
type GatheredScene = (typeof GatheredScene)[keyof typeof GatheredScene];

export interface LocalActivity {
  /** Players see them in the order of these. */
  act_id: number;
  /** Of `ActiveType`. */
  act_type: number;
  act_name: string;
  /** A ribbon on its tab: 1 to 4. */
  act_corner?: number;
  /** Where it has a button, comes up by itself, or is looked up: `SCENE_TYPE` says what each number is. */
  scenes: (SCENE_TYPE | GatheredScene)[];
  /** The item that it gives or sells, and how many at the most if nobody shall buy too few. */
  brings?: { prop_id: number; most?: number };
  /** Only in these coin rooms. */
  isIn?(room: number): boolean;
  /** Whether its scenes have it just now; its page in the activity centre stays in any case. */
  isDue?(player: Player): boolean;
  /** Its tag in the activity centre, if that has a page for it (`ActMainUiConfig`). */
  page?: ActMainTagType;
}

/** Who asks, and for what of it. */
export interface DataCall {
  hall: HallServer;
  fields: Partial<HallRequests[108002]>;
}

/** What a type of activity has of its own. Its rules are the text `act_<type>`. */
export interface ActivityKind {
  /** What its window and its buttons read, as the client gets it in `act_data`. */
  data(player: Player, activity: LocalActivity, call: DataCall): object;
  /** How many rewards wait. */
  claimable?(player: Player, activity: LocalActivity): number;
  /** It has nothing more for the player, or not now: then it doesn't come up by itself. */
  isOver?(player: Player, activity: LocalActivity): boolean;
  /** Seconds; without it the activity ends in a month, and again in a month. */
  time?(): [start: number, end: number];
  /** It is no longer listed anywhere, and nobody learns about it. */
  isGone?(player: Player, activity: LocalActivity): boolean;
  /** Without an `act_data` of its own the answer gets what `data` says then. */
  claim?(hall: HallServer, player: Player, fields: HallRequests[108003]): Answer<108003>;
  /** The player does something in it, or reports what he did elsewhere. */
  act?(hall: HallServer, player: Player, fields: HallRequests[108023]): Answer<108023>;
  /** Actions that are its own also where no activity is named. */
  actions?: readonly number[];
  /** A hand is over in which he won or lost so much. */
  played?(hall: HallServer, player: Player, desk: Desk, score: number): void;
  /** Something that tasks count; at the latest now the player has seen the day. */
  counted?(hall: HallServer, player: Player, counts: Counts): void;
  /** Why the player can't have these goods now (an error id); nothing for those that aren't its own. */
  refuses?(player: Player, goods: Goods): number | undefined;
  /** Somebody has bought goods, of whatever shop. */
  sold?(hall: HallServer, player: Player, goods: Goods, count: number): void;
}

/** By type. A file of `activities/` exports `kinds`, and the `activities` that are on. */
export type ActivityKinds = Record<number, ActivityKind>;
