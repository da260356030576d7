import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { AdResult } from '../../../../core/constants/AdResult.ts';
import { AssistantUIType } from '../../../../core/constants/AssistantUIType.ts';
import { kShopMenu } from '../../../../core/constants/menus.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventAssistant } from '../../../../core/events/EventName.ts';
import { format } from '../../../../core/tools/numbers.ts';
import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { allowPay } from '../../../../services/pay/allowPay.ts';
import { COINS, DIAMONDS } from '../../../../services/player/items.ts';
import { offerShop } from '../../../../services/rooms/entry.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { openItems } from '../items/openItems.ts';
import { playAdvert } from '../playAdvert.ts';
import { showRisingText } from '../riseFrom.ts';
import { giftPrice, starCosts } from '../rules/costs.ts';
import { UseType } from '../rules/rows.ts';
import { assistantService } from '../service/assistantService.ts';
import { showBubble } from '../showBubble.ts';
import { playOnce } from './parts.ts';
import type { UiAssistantMain } from './UiAssistantMain.ts';

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_GetGift: [place: AssistantUIType];
    on_Refresh: [];
  }
}

type ButtonAction = (record: AssistantData, form: UiAssistantMain) => unknown;

const showThanks = () => eventMananger.sendEvent(EventAssistant.on_GetGift, AssistantUIType.Assistent);

/** Returns whether the player has too little of an item. If so, they are told, and can go to the shop if it is sold. */
function offerIfMissing(item: number, amount: number): boolean {
  const isMissing = !hub.assistantManager.checkEnough(item, amount);
  if (isMissing) offerMore(item);
  return isMissing;
}

function offerMore(item: number): void {
  const name = D.itemList[item]?.itemName;
  if (!name) {
    hub.UiToast.showToast('您没有足够的资源');
    return;
  }

  // Diamonds are paid with real money, which isn't possible on all platforms.
  const isSold = item !== DIAMONDS || allowPay();
  if (!isSold) {
    hub.UiToast.showToast(`您的${name}不足`);
    return;
  }

  const { shopPage = kShopMenu.COIN } = currencyOfItem(item);
  offerShop({ name, shopPage, item });
}

const raiseStar: ButtonAction = async ({ assistant_id, star_lv }, form) => {
  const nextStar = D.EXPUP[star_lv + 1];
  if (!nextStar) return;

  for (const { item, count } of starCosts(nextStar)) {
    if (offerIfMissing(item, count)) return;
  }

  const reply = await assistantService.starUp({ assistant_id });
  if (!reply) return;

  void playOnce(form.upstar);

  const { plus_max_gold: limitIncrease } = reply;
  if (limitIncrease > 0) showBubble(`派遣携带金币上限+${format(limitIncrease)}`, form.box_star, 1.5);
};

const giveCoins: ButtonAction = async ({ assistant_id, give_coins_now: givenCount, coins_max: maxCount }, form) => {
  const isLimitReached = givenCount >= maxCount;
  if (isLimitReached) return;

  const price = giftPrice(D.assistant[assistant_id]!, givenCount);
  if (offerIfMissing(COINS, price)) return;

  const reply = await assistantService.donation({ assistant_id });
  if (!reply) return;

  showRisingText(form.btn_coin, form.node, `-${format(price)}`);
  showThanks();
};

/** What an advertisement adds to the assistant, as `adv_type` in the request. */
const AdvertReward = { CLOSENESS: 1, ENERGY: 2 };

/**
 * Plays an advertisement, and claims its reward if the player has watched it to the end. If no advertisement is
 * available, the buttons for advertisements disappear for this assistant.
 */
const watchAdvert =
  (scene: number, adv_type: number): ButtonAction =>
  async (record, form) => {
    const { assistant_id } = record;
    const result = await playAdvert(scene);
    if (result === AdResult.NONE) form.hideAdverts(assistant_id);
    if (result !== AdResult.WATCHED) return;

    const reply = await assistantService.freeAD({ assistant_id, adv_type });
    if (!reply) return;

    if (adv_type === AdvertReward.CLOSENESS) showThanks();
    else await showEnergyGain(record, form);
  };

/** Shows the energy gained as text, because the energy bar can't show a gain above the limit. */
async function showEnergyGain({ assistant_id, hp: oldEnergy }: AssistantData, form: UiAssistantMain): Promise<void> {
  const reply = await assistantService.getAssistantInfo({ a_type: 0, assistant_id });
  const newEnergy = reply?.assistant_arr[0]?.hp ?? oldEnergy;
  const gain = newEnergy - oldEnergy;
  if (gain > 0 && form.node.active) showRisingText(form.btn_energy_small, form.node, `体力+${gain}`);
}

const activate: ButtonAction = async ({ assistant_id }) => {
  if (!(await assistantService.activeAssistent({ assistant_id }))) return;
  hub.UiToast.showToast('已成功激活助理');
  eventMananger.sendEvent(EventAssistant.on_Refresh);
};

const openItemsFor =
  (useType: number, button: 'btn_expup' | 'btn_item' | 'box_energy'): ButtonAction =>
  ({ assistant_id }, form) =>
    openItems(useType, assistant_id, form[button]);

/** Buttons of the main window that send a request for the assistant that is shown. Only one request runs at a time. */
export const REQUEST_ACTIONS = {
  btn_active1: activate,
  btn_starup: raiseStar,
  btn_energy_ad: watchAdvert(AdSceneType.ad_25, AdvertReward.ENERGY),
  btn_coin: giveCoins,
  btn_closeness_ad: watchAdvert(AdSceneType.ad_21, AdvertReward.CLOSENESS),
} satisfies Record<string, ButtonAction>;

/** Buttons that only open a window, a panel or a bubble. */
export const WINDOW_ACTIONS = {
  btn_expup: openItemsFor(UseType.EXPERIENCE, 'btn_expup'),
  btn_energy: openItemsFor(UseType.ENERGY, 'box_energy'),
  btn_energy_small: openItemsFor(UseType.ENERGY, 'box_energy'),
  btn_item: openItemsFor(UseType.GIFT, 'btn_item'),
  btn_tech: (_, { btn_tech }) => showBubble('影响助理打牌能力，技巧值越高，助理越强！', btn_tech, 10),
  btn_luck: (_, { btn_luck }) => showBubble('影响助理的牌运，幸运值越高，助理牌越好！', btn_luck, 10),
  btn_gobattle: (_, form) => form.setStakePanelOpen(true),
  btn_record: ({ assistant_id }) => showForm('UiAssistantRecord', { assistant_id }),
  btn_getreport: ({ assistant_id }) => showForm('UiAssistantResult', { assistant_id }),
} satisfies Record<string, ButtonAction>;
