import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { showNoReply } from '../../core/tools/errorMessages.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import { waitForOffer } from '../activity/waitForOffer.ts';
import { allowPay } from '../pay/allowPay.ts';
import type { PendingTopUp } from '../pay/PendingTopUp.ts';
import { DIAMONDS } from '../player/items.ts';
import { me } from '../player/me.ts';
import { getBestGood, type TopUpChoice } from './bestTopUp.ts';
import { highlightGoods, highlightPrice } from './purchaseWords.ts';

interface DiamondRequest {
  /** The goods whose price applies. If they aren't in `shopGoods`, `costNum` applies. */
  goods_id?: number;
  costNum?: number;
  /** Text added to the question whether to spend the diamonds. */
  desc?: string;
  /** Text added to the offer of a top-up. */
  desc2?: string;
  /** Whether the player has just agreed to this price and need not be asked again. */
  isAgreed?: boolean;
  /** Asks the player to confirm. A window that can close before the player answers uses it to close the question, too. */
  question?: RevocableQuestion;
}

/** Whether to ask the player before they spend this item. `isAgreed` says that they have just agreed to the price. */
export function mustConfirm(item: number, isAgreed = false): boolean {
  const { questionSwitch } = currencyOfItem(item);
  const isAskedFor = !questionSwitch || onOffManager.getOnff(questionSwitch);
  return isAskedFor && !isAgreed;
}

const NOT_ENOUGH_TEXT = '钻石不足，无法购买';

/**
 * Returns how the player pays: with the diamonds they have, or with a top-up. Returns null if they decline or can't
 * pay.
 */
export async function payDiamonds(request: DiamondRequest): Promise<'diamonds' | TopUpChoice | null> {
  const { goods_id = 0, costNum, desc = '', desc2 = '', isAgreed } = request;
  const { question = new RevocableQuestion() } = request;
  const cost = D.shopGoods[goods_id]?.goods_price ?? costNum;
  if (!cost) {
    log.debug('DiamondBuyShopGoods 传入数据有误！');
    return null;
  }

  // Update the balance, so that nobody pays money for diamonds they already have.
  if (me().holy_bean < cost) await withWaitingOverlay(hub.userManager.getMyHallUserInfo(0));
  if (me().holy_bean < cost) return offerTopUp(cost, desc2, question);

  if (!mustConfirm(DIAMONDS, isAgreed)) return 'diamonds';

  const message = `是否消耗${highlightPrice(`${cost}钻石`)}${desc}？`;
  const isConfirmed = await question.ask(message, '是', '否');

  return isConfirmed ? 'diamonds' : null;
}

/**
 * Like `payDiamonds`, but also takes the payment if the player chooses a top-up. Returns true as soon as the player has
 * the diamonds.
 */
export async function payDiamondsOrTopUp(topUp: PendingTopUp, request: DiamondRequest): Promise<boolean> {
  const payment = await payDiamonds(request);
  if (!payment || payment === 'diamonds') return !!payment;
  return topUp.order(payment.shopItem, payment.act_data);
}

/**
 * Offers a top-up because the player has too few diamonds. Returns null if the player declines, or if none can be
 * offered; the player is then told so.
 */
async function offerTopUp(cost: number, details: string, question: RevocableQuestion): Promise<TopUpChoice | null> {
  const bestChoice = allowPay() ? await waitForOffer(getBestGood(cost)) : 'nothing sold';
  if (bestChoice === 'nothing sold') {
    hub.UiToast.showToast(NOT_ENOUGH_TEXT);
    return null;
  }
  if (bestChoice === 'lists not loaded') {
    showNoReply();
    return null;
  }

  const isInShop = hub.uiManager.getUIVisible('uiShoppingMallEx');
  const confirmationSwitch = isInShop ? 'hall_diamond_inshoprecharge' : 'hall_diamond_outsideshoprecharge';
  const needsConfirmation = onOffManager.getOnff(confirmationSwitch);
  if (!needsConfirmation) return bestChoice;

  const isConfirmed = await confirmTopUp(bestChoice, details, question);
  return isConfirmed ? bestChoice : null;
}

/** Asks whether to buy this top-up, and shows how it changes the player's VIP level. */
function confirmTopUp(choice: TopUpChoice, details: string, question: RevocableQuestion): Promise<boolean> {
  const answer = question.ask(topUpQuestion(choice, details), '是', '否');
  // The question has opened in this window.
  hub.uiManager.getUiFrm('UiHallTip', (tip) => void tip.showVipLabel(yuanOf(choice)));
  return answer;
}

const yuanOf = ({ shopItem }: TopUpChoice): number => shopItem.goods_price / 100;

/** Returns the question whether to buy this top-up. `details` says what happens after the payment. */
function topUpQuestion(choice: TopUpChoice, details: string): string {
  const { goods_reward: item, goods_nums: count } = choice.shopItem;
  const topUpText = formatItemNum(item, count) + (D.itemList[item]?.itemName ?? '');
  const price = highlightPrice(`${yuanOf(choice)}元`);
  const offer = `充值【${price}】可得【${highlightGoods(topUpText)}】`;

  const followUp = choice.isEnough ? details : '仍不足以购买';
  return followUp ? `${offer}，${followUp}` : offer;
}
