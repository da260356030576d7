import { SONG_JING } from '../../src/battleroom/model/itemConfig.ts';
import { PlayType } from '../../src/core/constants/PlayType.ts';
import { deliverGoods, soldItemsOf } from '../battleroom/offers.ts';
import type { RoomDesk } from '../battleroom/RoomDesk.ts';
import { sendItems } from '../battleroom/role.ts';
import { deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';

/** Updates the player's coins in the battle rooms, and continues a hand that waits for them. */
export function sendBattleCoins(hall: HallServer, player: Player): void {
  sendItems(hall, player, [SONG_JING]);
  continueHand(hall, player);
}

/** A player who has run out of coins during a hand in the battle rooms can play on after receiving new ones. */
function continueHand(hall: HallServer, player: Player): void {
  if (player.place.play_type !== PlayType.BATTLE_ROOM) return;
  const game = deskOf(hall, player)?.game as RoomDesk | undefined;
  game?.handleRecharge(player.user_id);
}

export const events: PlayerEvents = {
  sold: (hall, player, { goods_id }) => {
    const goods = soldItemsOf(player, goods_id);
    if (!goods.length) return;
    deliverGoods(hall, player, goods);
    continueHand(hall, player);
  },
};
