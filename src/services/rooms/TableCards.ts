import { D } from '../../core/config/D.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { format } from '../../core/tools/numbers.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { waitForOffer } from '../activity/waitForOffer.ts';
import { allowPay } from '../pay/allowPay.ts';
import { PendingTopUp } from '../pay/PendingTopUp.ts';
import { type TopUp, topUpFor } from './topUps.ts';

/** A number of cards of the same kind; `card` is their item id. */
export interface CardCount {
  card: number;
  count: number;
}

/**
 * Cards that players use for a hand at a coin table, for example to double its score. Missing cards can be bought in
 * the same step.
 */
export abstract class TableCards {
  private onUsed: (() => void) | null = null;
  /** The order for the diamonds with which missing cards are bought. */
  private readonly topUp: PendingTopUp;
  private readonly useQueue = new OneAtATime();
  /**
   * The last use of cards in this hand, until the server has confirmed it. If only `countAfterUse` of the cards remain,
   * it has succeeded, even if the response was lost.
   */
  private unconfirmedUse: { card: number; countAfterUse: number } | null = null;

  /**
   * `purpose` identifies the purchase of diamonds. `endMark` is the punctuation mark at the end of the questions to the
   * player.
   */
  constructor(
    purpose: string,
    private readonly endMark: string,
  ) {
    this.topUp = new PendingTopUp(purpose);
  }

  wake(): Stop {
    return EventHelper.listen(this);
  }

  /** Asks the player whether to spend diamonds or money. `onOk` receives a function that closes the question. */
  protected abstract askToBuy(question: string, cost: number, onOk: (hide: () => void) => void): void;
  /** Uses cards that the player has. */
  protected abstract useCards(cards: CardCount): Promise<void>;

  /**
   * Called when the player has too few cards. Returns true if another window already offers them, so that the player
   * isn't asked to buy them here.
   */
  protected async offerAlternative(_card: number, _missing: number): Promise<boolean> {
    return false;
  }

  /** Asks the player to confirm a purchase for money. By default, places the order without asking again. */
  protected confirmTopUp(_price: string, _amount: string, order: () => void): void {
    order();
  }

  /** Sets an action that runs once, after the next cards were used. Unused so far; for windows that offer the cards. */
  setCallback(action: (() => void) | null): void {
    this.onUsed = action;
  }

  /** Runs the task, unless another one is still running. */
  protected async runOneAtATime(task: () => Promise<void>): Promise<void> {
    await this.useQueue.run(task);
  }

  /**
   * Whether the last use of cards has succeeded although the response was lost. Only the number of remaining cards
   * shows that. Without this check, players could pay twice.
   */
  private get isAlreadyUsed(): boolean {
    const use = this.unconfirmedUse;
    return !!use && ownedCount(use.card) <= use.countAfterUse;
  }

  /**
   * Sends the request to use cards, or another item, of this kind. `cards` is missing for other items. Returns whether
   * they have been used.
   */
  protected async spend(kind: number, cards?: CardCount): Promise<boolean> {
    // If only the last response was lost, the cards have already been used.
    const mustRequest = !this.isAlreadyUsed;
    // Count the cards now, because they are gone after a successful request. If the next hand begins before the request
    // times out, `forgetHand` clears this.
    this.unconfirmedUse = cards ? expectUse(cards) : null;
    try {
      if (mustRequest) await hub.shopService.useProp(kind);
    } catch (error) {
      // Without a response, the cards may have been used all the same. The player has already seen an error.
      const isRefused = error !== undefined;
      if (isRefused) {
        this.unconfirmedUse = null;
        showQuestion({ message: '使用道具失败', ok: '确定' }, () => {});
      }
      return false;
    }

    this.unconfirmedUse = null;
    const { onUsed } = this;
    this.onUsed = null;
    onUsed?.();

    return true;
  }

  /** Uses this number of cards, and offers to buy any that are missing. */
  protected async useOrBuy(count: number, card: number): Promise<void> {
    const cards = { card, count };
    const missing = count - ownedCount(card);
    const hasEnough = missing <= 0;
    if (hasEnough || this.isAlreadyUsed) return this.runOneAtATime(() => this.useCards(cards));

    const goodsId = D.itemList[card]?.goodsId ?? 0;
    const goods = D.shopGoods[goodsId];
    if (!goods) return void hub.UiToast.showToast('所需道具不足');

    const { holy_bean: diamonds } = await withWaitingOverlay(hub.userManager.getMyHallUserInfo(0));
    const isAlternativeShown = await waitForOffer(this.offerAlternative(card, missing));
    if (!isAlternativeShown) this.offerCards(cards, missing, goods, diamonds);
  }

  /** Offers to buy the missing cards. If the player has too few diamonds for them, offers a top-up, too. */
  private offerCards(
    cards: CardCount,
    missing: number,
    goods: { goods_id: number; goods_price: number },
    diamonds: number,
  ): void {
    const cost = missing * goods.goods_price;
    const cardName = itemNameOf(cards.card);
    const purchaseText = `${cost}钻石，获得${missing}张${cardName}并立即使用${this.endMark}`;
    const buy = () => void this.runOneAtATime(() => this.buyAndUse(goods.goods_id, missing, cards));
    if (diamonds < cost) {
      this.offerTopUp(cost, purchaseText, buy);
      return;
    }

    this.askToBuy(`你的${cardName}不够了,本局是否消耗${purchaseText}`, cost, (hide) => {
      hide();
      buy();
    });
  }

  /** Buys the missing ones of these cards, then uses all of them. */
  private async buyAndUse(goodsId: number, missing: number, cards: CardCount): Promise<void> {
    const purchase = await hub.shopManager.buy(goodsId, { count: missing, isAgreed: true, window_flag: 0 });
    if (purchase.is === 'bought') await this.useCards(cards);
  }

  /**
   * Offers to buy diamonds for money, and buys the missing cards once the diamonds have arrived. If none can be sold,
   * the player is told that they have too few cards.
   */
  private offerTopUp(cost: number, purchaseText: string, buy: () => void): void {
    const topUp: TopUp | undefined = allowPay() ? topUpFor(cost) : undefined;
    if (!topUp) return void hub.UiToast.showToast('所需道具不足');

    const diamonds = itemNameOf(topUp.goods_reward);
    const price = `${topUp.goods_price / 100}元`;
    const amount = format(topUp.goods_nums, 0) + diamonds;
    const question = `你的${diamonds}不够了, 是否花费${price}充值${amount}？\n充值成功以后将会消耗${purchaseText}`;

    const orderAndBuy = async () => {
      const isPaid = await this.topUp.order(topUp);
      if (isPaid) buy();
    };
    this.askToBuy(question, cost, (hideQuestion) => {
      const onConfirmed = () => {
        void orderAndBuy();
        hideQuestion();
      };
      this.confirmTopUp(price, amount, onConfirmed);
    });
  }

  /**
   * Called when the player looks for a desk, gets one, starts the next hand there, or returns to the hall. A payment
   * that arrives later must not buy cards for the earlier hand, and cards that were used for it don't count for the
   * next one.
   */
  @listen_method([
    EventName.gold_match_game,
    EventName.GOLD_MATE_SUSS,
    EventName.on_game_desk_init,
    EventName.on_reJoin_hall,
    EventName.on_gold_to_hall,
  ])
  forgetHand(): void {
    this.topUp.forget();
    this.unconfirmedUse = null;
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.onUsed = null;
    this.forgetHand();
  }
}

const ownedCount = (card: number) => hub.userBagManager.getValidItemCountById(card);
const itemNameOf = (item: number) => D.itemList[item]?.itemName ?? '';

/** Returns how many of the cards will remain after their use. */
function expectUse({ card, count }: CardCount): { card: number; countAfterUse: number } {
  // Cards that were just bought may not be in the bag yet.
  return { card, countAfterUse: Math.max(0, ownedCount(card) - count) };
}
