import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { GameModel } from '../model/GameModel.ts';
import { type BattleContent, type BattleHandlers, type BattleMessageName, handlerOf } from '../net/schema.ts';
import { type CoinSeeker, offerCoins } from './offerCoins.ts';
import { showReceived } from './showReceived.ts';

const { role, battleData } = GameModel;

/**
 * For each offer that the server makes only to new players, the offer for everybody that is requested if there is none.
 */
const USUAL_OFFERS: Record<string, string | undefined> = {
  comeout_back_newplayer: 'comeout_back',
  lose_back_newplayer: 'lose_back',
};

/** How to show each offer from the server, by the name under which it was requested. */
const OFFERS: Record<string, ((status: string, name: string, seeker: CoinSeeker) => void) | undefined> = {
  comeout_back_newplayer: offerReturn,
  comeout_back: offerReturn,
  lose_back_newplayer: offerAfterHand,
  lose_back: offerAfterHand,
  winner_takes_all: offerAfterHand,
  recommended_recharge: (status, _, seeker) => offerCoins(JSON.parse(status || '{}'), seeker),
  artifact_card: (status) => showForm('uiActStartGodCard', status),
  ad_blessing: (status) => showForm('uiActGameArtifact', status),
};

/** Shows an offer of coin packs. If the shop has none of them, the offer for everybody is requested instead. */
function offerGift(status: string, name: string): void {
  const canBuyAny = goodsIdsOf(status).some((id) => D.shopGoods[id]);
  if (canBuyAny) {
    showForm('uiGamebgbjgpochangift', { name, status });
    return;
  }

  const usualOffer = USUAL_OFFERS[name];
  if (usualOffer) requestOffer(usualOffer);
}

/** Returns the ids of the coin packs in an offer. `status` describes the offer as JSON text, or is empty. */
function goodsIdsOf(status: string): readonly number[] {
  if (!status) return [];
  return JSON.parse(status)?.conf?.recharge ?? [];
}

/** Requests an offer by its name. The reply, `C2s_Rsp_Event_condition`, shows it. */
function requestOffer(name: string): void {
  battleData.sendEventCondition(name);
}

/**
 * Not shown if the player has received coins in the meantime: the window's countdown would end at once and give up the
 * hand for them.
 */
function offerReturn(status: string, name: string): void {
  if (battleData.ruinEnds) offerGift(status, name);
}

/** Not shown if the player has already gone on to the next hand, because the offer would delay it. */
function offerAfterHand(status: string, name: string): void {
  if (hub.uiManager.getUIVisible('uiGamebgbjgdiss')) offerGift(status, name);
}

const HANDLERS: BattleHandlers<[], [seeker: CoinSeeker], void> = {
  C2s_Rsp_Obtain_my_msg: (message) => {
    role.saveMyMsg(message);
    eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.battleItemsChanged.id, { goods_list: [] });
  },
  S2c_Sync_goods: (message) => {
    role.syncGoods(message);
    eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.battleItemsChanged.id, message);
  },
  S2c_Buy_suc: ({ goods_list }) => showReceived(goods_list),
  C2s_Rsp_Event_condition: ({ result }, seeker) => {
    const { name, status } = JSON.parse(result);
    OFFERS[name]?.(status, name, seeker);
  },
  // Requests the offer again, so that the open window shows how many advertisements are left today.
  C2s_Rsp_Event_bonus: ({ result }) => {
    const { name } = JSON.parse(result || '{}');
    if (name === 'ad_blessing' && hub.uiManager.getUIVisible('uiActGameArtifact')) requestOffer(name);
  },
};

/** Handles the server's messages about the player's items and about offers, in the lobby as well as at the table. */
export function handleOfferMessage<Name extends BattleMessageName>(
  name: Name,
  message: BattleContent<Name>,
  seeker: CoinSeeker,
): void {
  handlerOf(HANDLERS, name)?.(message, seeker);
}
