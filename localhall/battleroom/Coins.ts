import { PlayType } from '../../src/core/constants/PlayType.ts';
import type { BattleRoom } from '../../src/services/rooms/otherEntries.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems } from '../handlers/bagItems.ts';
import { setGiftBase } from './offers.ts';
import type { Purses } from './RoomDesk.ts';
import { COINS, coinsOf } from './role.ts';

/**
 * The share of bots with so few coins that they may lose all of them. Otherwise, players would hardly ever see what
 * happens then, unless they lose their own coins.
 */
const POOR_BOTS = 1 / 20;

/** Chooses how many coins a bot has, as a multiple of the lowest balance with which players can enter the room. */
function chooseBotWealth(): number {
  const chance = Math.random();
  return chance < POOR_BOTS ? 0.05 + chance : 1 + 3 * chance;
}

/** The coins of the players at a battle-room desk. Bots have no account, so their coins are stored here. */
export class Coins implements Purses {
  /** Players by seat; undefined for a bot or a player who has left. */
  readonly people;
  /** The coins of bots, by seat. When a player leaves, also stores how many coins they had at that moment. */
  private readonly storedCoins: number[];

  constructor(
    private readonly hall: HallServer,
    private readonly room: BattleRoom,
    players: readonly number[],
  ) {
    this.people = players.map((uid) => hall.players.find(uid));
    this.storedCoins = players.map(() => Math.round(room.need_min * chooseBotWealth()));
  }

  balance(seat: Seat): number {
    const player = this.people[seat];
    return player ? coinsOf(player) : this.storedCoins[seat]!;
  }

  setStoredCoins(seat: Seat, sum: number): void {
    this.storedCoins[seat] = sum;
  }

  refill(seat: Seat): void {
    this.storedCoins[seat]! += this.room.need_min;
  }

  /** Pays the player what the hand has won or cost them. From now on, the player may leave. */
  pay(seat: Seat, sum: number): void {
    const player = this.people[seat]!;
    setGiftBase(player, Math.abs(sum), sum && this.room.need_min);
    // A player whose tournament has started during the hand stays there.
    if (player.place.play_type === PlayType.BATTLE_ROOM) this.hall.setPlace(player.user_id, {});
    addItems(this.hall, player, [{ prop_id: COINS, prop_num: sum }]);
  }

  leave(seat: Seat, sum: number): void {
    if (!this.people[seat]) return;
    this.setStoredCoins(seat, this.balance(seat));
    this.pay(seat, sum);
    this.people[seat] = undefined;
  }
}
