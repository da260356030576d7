import type { ActMainTagType } from '../src/core/constants/activityKinds.ts';
import { SCENE_TYPE } from '../src/core/constants/SCENE_TYPE.ts';
import type { RequestFields } from '../src/core/wire/hallMessages.ts';
import type { ActivityData } from '../src/services/activity/activityTypes.ts';
import type { Desk } from './Desk.ts';
import type { HallServer } from './HallServer.ts';
import type { Answer } from './handler.ts';
import type { Player } from './Players.ts';
import type { Goods } from './tables/shopGoods.ts';
import type { Counts } from './taskRequirement.ts';

/**
 * Scenes whose activities are listed together in one window: for players who return after a long absence, and for a
 * holiday.
 */
const GatheredScene = { COMEBACK: 201, HOLIDAY: 202 } as const;

/** Numbers of all scenes, as the client sends them with its requests for activities. */
export const SCENES = { ...SCENE_TYPE, ...GatheredScene } as const;
/** The name of a scene. Names such as `TYPE_5`, which only repeat the number, don't count. */
type SceneName = Exclude<keyof typeof SCENES, `TYPE_${number}`>;

export interface LocalActivity {
  /**
   * Activities are listed in the order of their ids. Of those that open automatically, the ones with a reward to claim
   * come first.
   */
  act_id: number;
  act_type: keyof ActivityData;
  act_name: string;
  /** Ribbon on the activity's tab, from 1 to 4. */
  act_corner?: number;
  /**
   * The situations for which the client gets this activity in its list, to show it as a button or to open it. See
   * `SCENE_TYPE`.
   */
  scenes: SceneName[];
  /**
   * The item that the activity gives or sells, for players who have too little of it. Players who lack more than `most`
   * aren't offered the activity, because it wouldn't give them enough.
   */
  offeredItem?: { prop_id: number; most?: number };
  /** Restricts the activity to certain coin rooms. */
  isForRoom?(room: number): boolean;
  /**
   * Whether the activity is currently listed for one of its `scenes`. The activity center always lists it. `room` is the
   * coin room in which the player is, if any.
   */
  isDue?(player: Player, scene: number, room?: string): boolean;
  /** The activity's tab in the activity center, if the center has a page for it (`ActMainUiConfig`). */
  page?: ActMainTagType;
  /** The scene whose activities are listed in this activity's window. Its red dot also stands for their rewards. */
  gathers?: SceneName;
}

/** The request for an activity's data. */
export interface DataCall {
  hall: HallServer;
  fields: Partial<RequestFields<'getActivityDetail'>>;
}

/** The behavior of one type of activity. The rules that players can read are in the text `act_<type>`. */
export interface ActivityKind<Data extends object = object> {
  /** What the activity's window and buttons show; the client gets it as `act_data`. */
  data(player: Player, activity: LocalActivity, call: DataCall): Data;
  /** The number of rewards that can be claimed now. */
  claimable?(player: Player, activity: LocalActivity): number;
  /** Whether the activity has nothing more for the player, at least for now. It then no longer opens automatically. */
  isOver?(player: Player, activity: LocalActivity): boolean;
  /** True if the activity has ended for the player. It is then no longer listed, and its data can't be requested. */
  isGone?(player: Player, activity: LocalActivity): boolean;
  /** Claims a reward. If the reply has no `act_data`, the result of `data` is added. */
  claim?(hall: HallServer, player: Player, fields: RequestFields<'claimActivityReward'>): Answer<'claimActivityReward'>;
  /** Handles what the player does in the activity, or what the client reports from elsewhere. */
  act?(hall: HallServer, player: Player, fields: RequestFields<'reportActivityAction'>): Answer<'reportActivityAction'>;
  /** Actions that are handled by this type even if the request names no activity. */
  actions?: readonly number[];
  /** Called after each hand that the player has played. `score` is what they won or lost. */
  played?(hall: HallServer, player: Player, desk: Desk, score: number): void;
  /** Called when something happens that tasks count, and also at login and at midnight. */
  counted?(hall: HallServer, player: Player, counts: Counts): void;
  /**
   * Returns an error id if the player can't buy these goods now. Returns undefined if they can, or if the goods belong
   * to another activity.
   */
  purchaseError?(player: Player, goods: Goods): number | undefined;
  /** Called when the player has bought goods in any shop. */
  sold?(hall: HallServer, player: Player, goods: Goods, count: number): void;
}

/**
 * The behavior of activities, by type. Each file in `activities/` exports its part of it as `kinds`, and the activities
 * that currently run as `activities`.
 */
export type ActivityKinds = { [Type in keyof ActivityData]?: ActivityKind<ActivityData[Type]> };
