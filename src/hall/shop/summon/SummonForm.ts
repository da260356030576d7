import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { type DressCallRow, dressSummon_IsOpen } from '../../../core/state/dress.ts';
import { format } from '../../../core/tools/numbers.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { SummonState } from '../../../core/wire/hall/bag.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { dressNameOf } from '../../../services/player/items.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { POPUPS_FINISHED, popup } from '../../../services/player/PopupQueue.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { iconOf, screen } from '../../../ui/kit/elements/basic.ts';
import { setNumber } from '../../../ui/kit/elements/rewards.ts';
import { type Element, fieldsOf } from '../../../ui/kit/layout.ts';
import { showItemTip, UNTIL_TAP } from '../../widgets/itemTip.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { awardsOf } from '../exchange/awards.ts';
import { dressIconOf, largeIconOf } from './dressPrize.ts';
import { prizeParts, prizeTile, pullButton, pulls, summonTop } from './summonParts.ts';
import { freePullsLeft, type PullCount, periodText, shortfall, tokenGoodsOf } from './summonRow.ts';

/** The `window_type` of reward pushes that announce drawn prizes. */
const DRAW_WINDOW_TYPE = 80;

const baseLayout = screen({ top: summonTop(''), pulls, ...prizeParts });

/** Names of the windows that can be opened from a summon window, where players draw prizes. */
export interface LinkedWindows {
  buy: 'uibuysummon' | 'uipanicbuy';
  exchange: 'uisummonexchange' | 'uipanicexchange';
  /** Popup for a grand prize, shown after `pause` seconds. */
  great: 'uisummonbigreward' | 'uiPanicBigReward';
  pause?: number;
}

/**
 * Base class of both summon windows, where players draw random prizes ("pulls"). Shows prizes and prices, draws, and
 * opens a popup for each grand prize.
 */
abstract class SummonForm extends formOf(baseLayout) {
  protected abstract readonly linkedWindows: LinkedWindows;
  protected row: DressCallRow | null = null;
  protected state: SummonState | null = null;
  private readonly pulls = new OneAtATime();
  /**
   * The summon window in which the player last drew prizes. Both windows receive the push message with the prizes, which
   * arrives only after the next login if the connection drops during a draw.
   */
  private static lastUsed: SummonForm | null = null;
  /** Ids of the skins that the player owns permanently. */
  private owned = new Set<number>();

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(fieldsOf(this.one, pullButton).button).Click(() => void this.pull(1));
    UIEventListener.Get(fieldsOf(this.ten, pullButton).button).Click(() => void this.pull(10));
    UIEventListener.Get(this.tokens).Click(() => this.buy(1));
    UIEventListener.Get(this.fragments).Click(() => explainItem(this.currency, this.fragments));
    UIEventListener.Get(this.btn_rule).Click(() => showForm('UiActRule', { url: this.row?.helpinfo }));
    UIEventListener.Get(this.btn_reward_preview).Click(() => this.openPreview());
    UIEventListener.Get(this.btn_exchange_rewards).Click(() => this.exchange());
  }

  override reload(row?: DressCallRow): void {
    this.row = row ?? dressSummon_IsOpen() ?? this.row;
    if (!this.row) {
      this.hide();
      showQuestion({ title: '提示', message: '活动已结束', ok: '确定' }, () => {});
      return;
    }

    // Show what is known already. The number of free draws and the owned skins follow when they have loaded.
    this.state = null;
    this.leftTime.text = periodText(this.row);
    this.showPrices(this.row);
    this.showCounts();
    this.showPrizes();
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  /** ID of the item (fragments) that players get from draws and can exchange for prizes. */
  protected abstract get currency(): number;
  protected abstract openPreview(): void;
  protected showState(_state: SummonState): void {}
  /** Called before a draw of prizes is requested, for example to play an animation. */
  protected async playPull(_pulls: PullCount): Promise<void> {}
  protected afterPull(_state: SummonState | null): void {}
  /** Called once all queued popups, such as those with drawn prizes, are closed. */
  protected onPrizesClosed(): void {}

  @listen_method(EventName.on_bag_itemChange)
  showCounts(): void {
    if (!this.row || !this.node.active) return;
    showItemCount(this.tokens, this.row.cost_item, hub.userBagManager.getValidItemCountById(this.row.cost_item));
    showItemCount(this.fragments, this.currency, this.currencyCount());
  }

  protected currencyCount(): number {
    return hub.userBagManager.getValidItemCountById(this.currency);
  }

  @listen_method(POPUPS_FINISHED)
  onPopupsFinished(): void {
    if (this.node.active) this.onPrizesClosed();
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    const isDraw = isPush(Hall.rewardReceived, id, message) && message.window_type === DRAW_WINDOW_TYPE;
    if (!isDraw || SummonForm.lastUsed !== this) return;

    // The popup with all prizes is already in the queue, so the grand prizes are shown after it.
    const prizes = message.data ?? [];
    const grandPrizes = prizes.filter(({ prop_id }) => this.row?.bigreward.includes(prop_id));
    hub.userManager.queuePopups(...grandPrizes.map((prize) => () => this.createPrizePopup(prize)));
  }

  private createPrizePopup(prize: Prop) {
    return popup(this.linkedWindows.great, (form) => form.show(prize), this.linkedWindows.pause);
  }

  // ---- state and prizes

  /**
   * Fetches the state of the summon (a prize draw), for example when the window opens or if the result of a draw is
   * unknown.
   */
  protected async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    const state = await hub.userBagManager.getUserSummon(this.row!.Callid);
    if (!state || !isCurrent()) return;
    this.setState(state);
    await this.loadOwned();
  }

  /** Fetches the player's skins again, because prize draws and exchanges for fragments can add new ones. */
  @listen_method(EventName.on_bag_dress_refresh)
  async loadOwned(): Promise<void> {
    if (!this.row || !this.node.active) return;

    const isCurrent = this.trackOpening();
    const dresses = await hub.userBagManager.getUserDressUp(0, 0);
    if (!dresses || !isCurrent()) return;

    const permanentSkins = dresses.data.filter(({ forever_flag }) => forever_flag === 1);
    this.owned = new Set(permanentSkins.map(({ dress_id }) => dress_id));
    this.showPrizes();
  }

  protected setState(state: SummonState): void {
    this.state = state;
    this.showPrices(this.row!);
    this.showState(state);
  }

  /** Shows what one draw and ten draws cost. As long as the player has free draws, a single one costs nothing. */
  private showPrices({ cost_item, cost_num_1, cost_num_10 }: DressCallRow): void {
    showCost(this.ten, cost_item, { text: `${cost_num_10}`, hasIcon: true });

    const { state } = this;
    const freePulls = state ? freePullsLeft(state) : 0;
    if (!state) {
      // It isn't known yet whether a draw is free.
      showCost(this.one, cost_item, { text: '', hasIcon: false });
    } else if (freePulls) {
      const freePullsText = `免费次数：${freePulls}/${state.free_call_num_max ?? 0}`;
      showCost(this.one, cost_item, { text: freePullsText, hasIcon: false });
    } else {
      showCost(this.one, cost_item, { text: `${cost_num_1}`, hasIcon: true });
    }
  }

  /** Shows the best prize in the middle, and the others in the list. */
  private showPrizes(): void {
    const [bestPrize, ...otherPrizes] = this.row?.preview_reward ?? [];

    this.best.active = bestPrize !== undefined;
    if (bestPrize !== undefined) {
      void showFittedPicture(this.bestIcon, largeIconOf(bestPrize), [300, 200]);
      this.bestName.text = dressNameOf(bestPrize);
      this.specialOwned.active = this.owned.has(bestPrize);
    }

    this.prizes.show(this.row?.Callid ?? 0, otherPrizes, (node, dress) => {
      const { icon, prizeName, owned } = fieldsOf(node, prizeTile);
      void showFittedPicture(icon, dressIconOf(dress), [104, 70]);
      prizeName.text = dressNameOf(dress);
      owned.active = this.owned.has(dress);
    });
  }

  // ---- actions

  /** Draws prizes. If the player has too few tokens, opens the window that sells them instead. */
  private async pull(pulls: PullCount): Promise<void> {
    const { row, state } = this;
    if (!row || this.pulls.isBusy) return;
    // Without the state, it is unknown whether a free draw is left.
    if (!state) return withWaitingOverlay(this.load());

    const ownedTokens = hub.userBagManager.getValidItemCountById(row.cost_item);
    const missingTokens = shortfall(row, state, pulls, ownedTokens);
    if (missingTokens) return this.buy(missingTokens);

    const isCurrent = this.trackOpening();
    await this.pulls.run(async () => {
      await this.playPull(pulls);
      // Don't spend anything if the player has closed the window in the meantime.
      if (isCurrent()) await this.draw(pulls, isCurrent);
    });
  }

  private async draw(pulls: PullCount, isCurrent: () => boolean): Promise<void> {
    SummonForm.lastUsed = this;
    const state = await hub.userBagManager.useSummon(pulls, this.row!.Callid);
    if (state) {
      if (!isCurrent()) return;
      this.afterPull(state);
      this.setState(state);
      return;
    }

    // Without a response, it is unknown whether a free draw is left. Fetch the state again before the next draw.
    this.state = null;
    if (!isCurrent()) return;
    this.afterPull(null);
    void this.load();
  }

  private buy(count: number): void {
    const goods = this.row && tokenGoodsOf(this.row);
    if (goods) showForm(this.linkedWindows.buy, goods, count);
  }

  private exchange(): void {
    const awards = awardsOf(this.row?.page_id ?? 0);
    if (awards.length && this.row) showForm(this.linkedWindows.exchange, awards, this.row);
  }
}

export const summonFormOf = <Binds>(_layout: Element<any, Binds>) =>
  SummonForm as unknown as abstract new () => SummonForm & Omit<Binds, keyof SummonForm>;

/** Shows an item's icon and count in a `balancePill`. */
export function showItemCount(pill: Node, item: number, count: number): void {
  void showItemIcon(iconOf(pill), item);
  const countText = itemCountText(item, () => format(count));
  setNumber(pill, countText);
}

/** Describes an item in a bubble below its count. */
export function explainItem(item: number, pill: Node): void {
  showItemTip(item, pill, { x: 0, y: -90, z: 0 }, UNTIL_TAP);
}

function showCost(pull: Node, item: number, { text, hasIcon }: { text: string; hasIcon: boolean }): void {
  const { icon, picture, price } = fieldsOf(pull, pullButton);
  icon.active = hasIcon;
  void showItemIcon(picture, item);
  price.text = text;
}
