import type { BattleRoom } from '../../src/services/rooms/otherEntries.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { HallServer } from '../HallServer.ts';
import { give } from '../handlers/bagItems.ts';
import { noteOffer } from './offers.ts';
import type { Purses } from './RoomDesk.ts';
import { COINS, coinsOf } from './role.ts';

/** What the players at a desk have to lose: people their own coins, computers what they bring. */
export class Coins implements Purses {
  /** By seat; nobody where a computer sits, or somebody has left. */
  readonly people;
  /** Of a player who has left it is what he had. */
  private readonly brought: number[];

  constructor(
    private readonly hall: HallServer,
    private readonly room: BattleRoom,
    players: readonly number[],
  ) {
    this.people = players.map((uid) => hall.players.find(uid));
    this.brought = players.map(() => Math.round(room.need_min * (1 + 3 * Math.random())));
  }

  balance(seat: Seat): number {
    const player = this.people[seat];
    return player ? coinsOf(player) : this.brought[seat]!;
  }

  bring(seat: Seat, sum: number): void {
    this.brought[seat] = sum;
  }

  refill(seat: Seat): void {
    this.brought[seat]! += this.room.need_min;
  }

  /** A hand is over for somebody: he may go, and gets what it has brought him. */
  pay(seat: Seat, sum: number): void {
    const player = this.people[seat]!;
    noteOffer(player, Math.abs(sum), sum && this.room.need_min);
    this.hall.setPlace(player.user_id, {});
    give(this.hall, player, [{ prop_id: COINS, prop_num: sum }]);
  }

  leave(seat: Seat, sum: number): void {
    if (!this.people[seat]) return;
    this.bring(seat, this.balance(seat));
    this.pay(seat, sum);
    this.people[seat] = undefined;
  }
}
