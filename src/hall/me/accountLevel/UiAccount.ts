/*
 * Shows a row of account levels and, below it, a card with the free reward of the selected level
 * and a card with the next pack for sale. The selection is kept in `hub.accountManager.currentLv`,
 * which the level cells read as well. Opening draws at once from the data already there, then
 * `load` fetches the shop list and the claimable levels and draws again. Taps on cells, purchases
 * and claims come back as events, and their handlers end in `draw`, which updates the cells and
 * both cards from the shared state.
 */
import { D } from '../../../core/config/D.ts';
import { ShopType } from '../../../core/constants/shopGoods.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { freeReward } from '../../../services/player/AccountManager.ts';
import { me } from '../../../services/player/me.ts';
import { contentOf } from '../../../services/shop/contentOf.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { rewardTray, showNamedRewards } from '../../widgets/rewardTray.ts';
import { CELL, levelCell, showLevelCell } from './levelCell.ts';
import { allLevels, nextFreeLevel, nextPack } from './levels.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_click_uiaccount_icon: [level: number];
  }
}

/**
 * The buttons and the state captions of a card lie at the same place, so the code that shows them
 * must keep at most one of them active at a time.
 */
const buttonStyle = { at: [0, -98], size: [280, 64] } as const;
const captionStyle = { fontSize: 28, weight: 900, color: '#7C0F18' } as const;
const stateStyle = { at: [0, -98], size: [400, 40], fit: 'shrink', weight: 700, color: INK.second } as const;
const GIFTS_WIDTH = 480;

const layout = dialog(
  { size: [1152, 636], title: '账号等级' },
  {
    'lvScrollView@ListView': list({
      at: [0, 140],
      size: [1080, CELL.height],
      item: levelCell,
      horizontal: true,
      gap: CELL.gap,
    }),
    free: card(
      { at: [-274, -130], size: [530, 312] },
      {
        'freeTitle@Label': text('', { at: [0, 122], ...captionStyle }),
        'unlocks@Label': text('', { at: [0, 82], size: [480, 30], fit: 'shrink', fontSize: 22, color: INK.second }),
        'freeContent@': rewardTray([0, 0], GIFTS_WIDTH),
        'noReward@': text('这一级没有免费奖励', { at: [0, 0], color: INK.faded }),
        'freeGet@': btn('领取', buttonStyle),
        'goNextGet@': btn('前往下一级查看', { ...buttonStyle, color: 'jade' }),
        'howToGet@': btn('', { ...buttonStyle, font: 'text', fontSize: 24, color: 'paper' }),
        'freeHaveGet@': text('已领取', stateStyle),
      },
    ),
    paid: card(
      { at: [274, -130], size: [530, 312] },
      {
        'packTitle@Label': text('', { at: [0, 122], ...captionStyle }),
        'buyContent@': rewardTray([0, 0], GIFTS_WIDTH),
        'buy@': priceBtn(buttonStyle),
        'haveBuy@Label': text('', stateStyle),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiAccount: UiAccount;
  }
}

/** The window scrolls its list so that the chosen level appears at this position, counted from 1. */
const CHOSEN_PLACE = 3;
const TOO_LOW_TEXT = '您还未达到等级无法领取，请先提高自己的等级~';

/** Lists all account levels, with the free reward and the pack for sale at each. */
@window('hall_account://UiAccount', layout)
export class UiAccount extends formOf(layout) {
  /**
   * Keeps a second tap on the claim button from sending another request while the first one is
   * still running.
   */
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.freeGet).Click(() => void this.claimAll());
    UIEventListener.Get(this.goNextGet).Click(() => this.showNextFree());
    UIEventListener.Get(this.howToGet).Click(() =>
      showQuestion({ message: TOO_LOW_TEXT, ok: '去玩游戏', cancel: '取消' }, () => {
        this.hide();
        eventMananger.sendEvent(EventName.on_fastgame);
      }),
    );
    UIEventListener.Get(this.buy).Click(() => this.buyPack());
  }

  /** Lists all levels and selects the player's own one. */
  override reload(): void {
    const { account_level: ownLevel } = me();
    // The selected level, whose rewards are shown
    hub.accountManager.currentLv = ownLevel;

    const levels = allLevels();
    // `allLevels` sorts in ascending order, so this is the highest level. Its cell gets no line to
    // a next one.
    const lastLevel = levels.at(-1);
    this.lvScrollView.show('levels', levels, (node, level) => {
      showLevelCell(node, level, level === lastLevel);
      UIEventListener.Get(node).Click(() => eventMananger.sendEvent(EventName.on_click_uiaccount_icon, level));
    });
    this.scrollTo(ownLevel);

    // Draws before the requests have finished, so that the cards already match the new selection.
    // `load` draws them again with the fetched data.
    this.draw();
    void this.load();
  }

  /**
   * Unlike `reload`, this keeps the selected level and the scroll position and just fetches the
   * data again.
   */
  override renew(): void {
    void this.load();
  }

  @listen_method(EventName.on_click_uiaccount_icon)
  on_click_uiaccount_icon(level: number): void {
    if (this.node.active) this.selectLevel(level);
  }

  @listen_method(EventName.on_bought)
  on_bought(): void {
    // Whether a pack can still be bought is known from the shop list, so that list has to be
    // fetched again after a purchase.
    if (this.node.active) void this.load();
  }

  /** Updates the rewards after some were claimed, or after the player has reached a new level. */
  @listen_method(EventName.on_refresh_account_canget)
  on_refresh_account_canget(): void {
    if (this.node.active) this.draw();
  }

  /**
   * Runs both requests at once and draws when both are done. If this opening is no longer the
   * current one by then, the result isn't drawn.
   */
  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    await Promise.all([hub.shopManager.getShopList(ShopType.Item), hub.accountManager.getFreeCanGet()]);
    if (isCurrent()) this.draw();
  }

  private showNextFree(): void {
    // The button for this is active only if `nextFreeLevel` finds a level, hence the `!`. The
    // search includes the selected level, but that one has no reward while the button is shown, so
    // the result is a later level.
    const nextLevel = nextFreeLevel(hub.accountManager.currentLv)!;
    this.selectLevel(nextLevel);
    this.scrollTo(nextLevel, 0.3);
  }

  private scrollTo(level: number, seconds = 0): void {
    // A cell and its gap take 132 + 22 = 154, so level 5 scrolls by 154 × 2 = 308 and appears
    // third. Levels 1 and 2 give negative offsets. The formula relies on levels being numbered
    // from 1 without gaps.
    this.lvScrollView.scrollView!.scrollTo({ x: (CELL.width + CELL.gap) * (level - CHOSEN_PLACE) }, seconds);
  }

  private selectLevel(level: number): void {
    hub.accountManager.currentLv = level;
    this.draw();
  }

  private draw(): void {
    // The cells show the selection and the claimable levels too, so they must be updated together
    // with the cards.
    this.lvScrollView.notifyUpdate();
    this.showFree();
    this.showPack();
  }

  private showFree(): void {
    const { currentLv: level, canRecvObj: claimableLevels } = hub.accountManager;
    const unlocks = D.accountLevel[level]?.unlockDes;
    this.freeTitle.text = `${level}级奖励`;
    this.unlocks.text = unlocks ? `解锁：${unlocks}` : '';

    const rewards = freeReward(level);
    const hasReward = rewards.length > 0;
    showNamedRewards(this.freeContent, rewards);
    this.noReward.active = !hasReward;

    // Below the reward is a button to claim it, or the reason why there is none.
    const isReached = me().account_level >= level;
    // A reached level with a reward that isn't in the claimable set is shown as claimed. With own
    // level 5, level 4 offers the button if the set has 4 and says "已领取" otherwise, while level 6
    // shows how to get there.
    const isClaimable = claimableLevels.has(level);
    this.freeGet.active = hasReward && isReached && isClaimable;
    this.freeHaveGet.active = hasReward && isReached && !isClaimable;
    this.howToGet.active = hasReward && !isReached;
    setText(this.howToGet, `达到${level}级可领取`);

    // Without a reward, the button leads to the next level that has one.
    this.goNextGet.active = !hasReward && nextFreeLevel(level) !== undefined;
  }

  private showPack(): void {
    // The pack can belong to a later level than the selected one. If packs exist at levels 3 and 6
    // and level 4 is selected, the card shows the pack of level 6, and the player's level is
    // compared with 6.
    const pack = nextPack(hub.accountManager.currentLv);
    if (!pack) {
      this.packTitle.text = '升级礼包';
      showNamedRewards(this.buyContent, []);
      this.showPackState('没有更多礼包了');
      return;
    }

    const goods = D.shopGoods[pack.goods];
    this.packTitle.text = `${pack.level}级礼包`;
    showNamedRewards(this.buyContent, contentOf(pack.goods) ?? []);
    if (goods) showPrice(this.buy, goods);

    // Checked before the shop entries, because a level that is too low rules out buying whatever
    // the shop responds.
    const isReached = me().account_level >= pack.level;
    if (!isReached) {
      this.showPackState(`${pack.level}级可领取`);
      return;
    }

    const shopEntries = hub.shopManager.allShopData[ShopType.Item];
    if (!shopEntries) {
      // Until the shop has responded, it isn't known whether the player has bought the pack.
      this.showPackState('');
      return;
    }

    // Once the list is there, a pack without an entry in it is treated like one with `can_buy` 0:
    // both are shown as claimed.
    const canBuy = !!goods && !!shopEntries[pack.goods]?.can_buy;
    this.showPackState(canBuy ? null : '已领取');
  }

  /** Shows why the pack can't be bought, or the button to buy it if there is no reason. */
  private showPackState(reason: string | null): void {
    // Null and an empty string differ here: null shows the button, while an empty string hides it
    // and leaves its place blank.
    this.buy.active = reason === null;
    this.haveBuy.node.active = reason !== null;
    this.haveBuy.text = reason ?? '';
  }

  /** Claims the free rewards of all levels at once. */
  private async claimAll(): Promise<void> {
    // Copies the set, so the request keeps its own list of levels even if the set changes while it
    // is running.
    const levels = [...hub.accountManager.canRecvObj];
    if (!levels.length || this.requests.isBusy) return;
    await this.requests.run(() => withWaitingOverlay(hub.accountManager.getFreeReward(levels)));
    // This window listens to the event itself and redraws its cells and cards through it.
    eventMananger.sendEvent(EventName.on_refresh_account_canget);
  }

  private buyPack(): void {
    // Looks the pack up again from the selection, just as `showPack` does, so the pack bought is
    // the one on the card.
    const pack = nextPack(hub.accountManager.currentLv);
    if (pack) void hub.shopManager.buy(pack.goods);
  }
}
