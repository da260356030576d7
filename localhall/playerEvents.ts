import type { Desk } from './Desk.ts';
import type { HallServer } from './HallServer.ts';
import type { Prop } from './handlers/bagItems.ts';
import type { Player } from './Players.ts';
import type { Goods } from './tables/shopGoods.ts';
import type { Counts } from './taskRequirement.ts';

/** Events about a player that modules of the server can listen for. */
export interface PlayerEvent {
  /** `entered`: the player has connected. `left`: the player has disconnected. */
  entered: [];
  left: [];
  /** It is midnight, and the player is connected. */
  newDay: [];
  /** A hand has ended, in which the player has won or lost `score`. */
  played: [desk: Desk, score: number];
  /** The player has finished a tournament. */
  competed: [];
  /** The player has done something that counts towards tasks. By now, the current day has been counted, too. */
  counted: [counts: Counts];
  /** The player wants to buy or order goods. Listeners can prevent it by calling `refuse` with an error id. */
  buying: [goods: Goods, refuse: (errorId: number) => void];
  /** The player has bought `count` of the goods. */
  sold: [goods: Goods, count: number];
  /** `using`: the player wants to use up items from their bag. `used`: they have used them up. */
  using: [props: readonly Prop[]];
  used: [props: readonly Prop[]];
}

/** A module in `handlers/` exports its listeners as `events`. */
export type PlayerEvents = {
  [Name in keyof PlayerEvent]?: (hall: HallServer, player: Player, ...details: PlayerEvent[Name]) => void;
};
