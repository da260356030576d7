import { SONG_JING } from '../../src/battleroom/model/itemConfig.ts';
import type { Goods } from '../../src/battleroom/model/RoleData.ts';
import { battleServer } from '../../src/battleroom/net/schema.ts';
import { dailyPlayerData } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Player, playerData } from '../Players.ts';
import {
  ADVERTS,
  BLESSINGS,
  COIN_PACKS,
  GIFTS,
  GOODS,
  MAX_DAILY_ADVERTS,
  OPENING_CARDS,
  type SoldGoods,
} from './goods.ts';
import { sendToBattler } from './links.ts';
import { coinsOf, giveGoods } from './role.ts';

const idOf = ({ id }: SoldGoods) => id;
const contentOf = ({ content }: SoldGoods) => content;

const advertsOf = (player: Player) =>
  dailyPlayerData(player, 'battleAdverts', () => ({ seen: {} as Record<number, number> }));

/**
 * What the gift packs offered after a hand are based on: `coins` is what the player won or lost in that hand, and `sum`
 * is the amount that the packs multiply.
 */
const offerOf = (player: Player) => playerData(player, 'battleOffer', () => ({ sum: 0, coins: 0 }));

/**
 * Bases the gift packs on the coins won or lost in this hand, but at least on `minSum`, so that they are always worth
 * their price.
 */
export function setGiftBase(player: Player, coins: number, minSum: number): void {
  const offer = offerOf(player);
  offer.sum = Math.max(coins, minSum);
  offer.coins = coins;
}

/**
 * The gift packs that are offered to a player who has run out of coins. Each list in `conf` has one entry for each pack.
 */
function giftOffer(player: Player): object {
  const { sum, coins: handCoins = 0 } = offerOf(player);
  if (!sum) return {};

  const rates = GIFTS.map(({ rate }) => rate);
  const contents = GIFTS.map(({ rate, cards }) => {
    const [criticalHitCards, insuranceCards = null] = cards;
    // The client adds `handCoins` to this number when it shows the pack.
    const coins = { num: rate * sum - handCoins };
    return [coins, criticalHitCards, insuranceCards];
  });

  const conf = { award: contents, rate: rates, win_multiple: rates, recharge: GIFTS.map(({ id }) => id) };
  return { conf, all_return: handCoins };
}

/**
 * The gift packs that are offered after a hand: only after a large win or loss, or if the player can't afford the room
 * any more. After every hand, the offer would only delay the next one.
 */
function giftOfferAfterHand(player: Player): object {
  // `sum` is the room's lowest allowed balance, or what the hand has won or cost if that is more.
  const { sum, coins: handCoins } = offerOf(player);
  const isLargeSum = handCoins === sum;
  const canPlayOn = coinsOf(player) >= sum;
  return isLargeSum || !canPlayOn ? giftOffer(player) : {};
}

/** The cards that improve what a hand pays: those on sale, and those that players get for watching advertisements. */
function blessingOffer(player: Player): object {
  const { seen } = advertsOf(player);
  const day_limit: Record<number, object> = {};
  const gets: Record<number, object> = {};
  for (const slot of Object.keys(ADVERTS).map(Number)) {
    day_limit[slot] = { awards: ADVERTS[slot], max: MAX_DAILY_ADVERTS };
    // In this field, clients count the advertisements from 1.
    gets[slot + 1] = { count: seen[slot] ?? 0 };
  }

  return {
    day_limit,
    gets,
    mall_ids: BLESSINGS.map((row) => row.map(idOf)),
    content: BLESSINGS.map((row) => row.map(contentOf)),
  };
}

/** Current offers, by the name with which clients request them. */
const CONDITIONS: Record<string, ((player: Player) => object) | undefined> = {
  recommended_recharge: () => ({ mall_ids: COIN_PACKS.map(idOf), content: COIN_PACKS.map(contentOf) }),
  artifact_card: () => ({ mall_ids: OPENING_CARDS.map(idOf), content: OPENING_CARDS.map(contentOf) }),
  ad_blessing: blessingOffer,
  // There are no special offers for new players.
  comeout_back_newplayer: () => ({}),
  lose_back_newplayer: () => ({}),
  comeout_back: giftOffer,
  lose_back: giftOfferAfterHand,
  winner_takes_all: giftOfferAfterHand,
};

export function sendCondition(hall: HallServer, player: Player, name: string): void {
  const status = JSON.stringify(CONDITIONS[name]?.(player) ?? {});
  sendToBattler(hall, player.user_id, battleServer.C2s_Rsp_Event_condition, {
    result: JSON.stringify({ name, status }),
  });
}

/** Gives the player the cards for watching an advertisement; `req` says which of the advertisements it was. */
export function giveAdvertReward(hall: HallServer, player: Player, name: string, req: string): void {
  // Clients count the advertisements from 1.
  const slot = Number(JSON.parse(req).type) - 1;
  const awards = ADVERTS[slot];
  const { seen } = advertsOf(player);
  const seenCount = seen[slot] ?? 0;
  if (name !== 'ad_blessing' || !awards || seenCount >= MAX_DAILY_ADVERTS) return;

  seen[slot] = seenCount + 1;
  deliverGoods(hall, player, awards);
  sendToBattler(hall, player.user_id, battleServer.C2s_Rsp_Event_bonus, { result: JSON.stringify({ name }) });
}

/** The items for the battle rooms that a sale in the hall's shop includes; empty for other goods. */
export function soldItemsOf(player: Player, goodsId: number): readonly Goods[] {
  const gift = GIFTS.find(({ id }) => id === goodsId);
  if (!gift) return GOODS.find(({ id }) => id === goodsId)?.content ?? [];
  return [{ id: SONG_JING, num: gift.rate * offerOf(player).sum, endtime: 0 }, ...gift.cards];
}

export function deliverGoods(hall: HallServer, player: Player, goods: readonly Goods[]): void {
  giveGoods(hall, player, goods);
  sendToBattler(hall, player.user_id, battleServer.S2c_Buy_suc, { goods_list: goods });
}
