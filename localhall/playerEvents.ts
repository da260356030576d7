import type { ChangeReason } from './changeReasons.ts';
import type { Desk } from './Desk.ts';
import type { HallServer } from './HallServer.ts';
import type { GivenItem, Prop } from './handlers/bagItems.ts';
import type { Player } from './Players.ts';
import type { Goods } from './tables/shopGoods.ts';
import type { Counts } from './taskRequirement.ts';

/** Events about a player that modules of the server can listen for. */
export interface PlayerEvent {
  /** `entered`: the player has connected. `left`: the player has disconnected. */
  entered: [];
  left: [];
  /** A new day has begun while the player is connected. */
  newDay: [];
  /** The player has finished a hand. `score` is what they have won; it is negative if they have lost. */
  played: [desk: Desk, score: number];
  /** The player has finished a tournament. */
  competed: [];
  /**
   * The player has done something that tasks count. Also emitted with empty `counts` when the player connects and when
   * a new day begins, so that tasks can count days.
   */
  counted: [counts: Counts];
  /** The player wants to buy or order goods. Listeners can prevent it by calling `refuse` with an error id. */
  buying: [goods: Goods, refuse: (errorId: number) => void];
  /** The player has bought `count` of the goods. */
  sold: [goods: Goods, count: number];
  /** `using`: the player wants to use items from their bag. `used`: they have used them. */
  using: [props: readonly Prop[]];
  used: [props: readonly Prop[]];
  /** The player has received items, for example as a reward for a task. */
  received: [reason: ChangeReason, items: readonly GivenItem[]];
  /** The player has more or fewer of this item than before. Coins are an item, too. */
  countChanged: [item: number];
}

/** A module in `handlers/` exports its listeners as `events`. */
export type PlayerEvents = {
  [Name in keyof PlayerEvent]?: (hall: HallServer, player: Player, ...details: PlayerEvent[Name]) => void;
};
