import type { Counts } from './Counted.ts';
import type { Desk } from './Desk.ts';
import type { HallServer } from './HallServer.ts';
import type { Prop } from './handlers/bagItems.ts';
import type { Player } from './Players.ts';
import type { Goods } from './tables/shopGoods.ts';

/** What happens to a player beside his own requests. */
export interface PlayerEvent {
  /** His line stands; then it is gone. */
  entered: [];
  left: [];
  /** It is midnight, and he is here. */
  newDay: [];
  /** A hand is over in which he won or lost so much. */
  played: [desk: Desk, score: number];
  /** A tournament is over for him. */
  competed: [];
  /** He has done something that tasks count; at the latest now he has seen the day. */
  counted: [counts: Counts];
  /** He wants to buy something, or to order it; `refuse` tells why he can't now (an error id). */
  buying: [goods: Goods, refuse: (errorId: number) => void];
  /** He has bought so many of something. */
  sold: [goods: Goods, count: number];
  /** He wants to use up items of his bag; then he has. */
  using: [props: readonly Prop[]];
  used: [props: readonly Prop[]];
}

/** A module of `handlers/` exports as `events` what it wants to hear of. */
export type PlayerEvents = {
  [Name in keyof PlayerEvent]?: (hall: HallServer, player: Player, ...told: PlayerEvent[Name]) => void;
};
