/*
 * Runs a digging game in which a tap on a hole becomes a move sent to the server, and the details
 * in the reply decide the animation and the popup. A tap passes through `dig`, which checks the
 * state, then `makeDigMove`, `sendDig`, `playDig` and `showFound`. If the find is the layer's
 * grand prize, `isChangingLayer` blocks more digs until the popup has closed and, except after the
 * last layer, a countdown has ended in `refresh`. Free hoes are counted apart from this, by
 * `loadFreeHoes`, at each drawing and after a free hoe was obtained.
 */
import { REWARD_MISSED } from '../../../../core/tools/watchAd.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import { countDown } from '../../../../engine/countDown.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { countOf, itemCountText } from '../../../../services/player/me.ts';
import type { Sale } from '../../../../services/shop/shopTypes.ts';
import { NO_SOUND, UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { text, title } from '../../../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../../../ui/kit/elements/buttons.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { balancePill, setNumber } from '../../../../ui/kit/elements/rewards.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { freeUnitsOf, freeUnitsText } from '../../../popups/notes/freeUnits.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { miniGameFormOf } from '../frame/MiniGame.ts';
import { periodText } from '../frame/period.ts';
import { gameScreen, slideInTopBar } from '../frame/stage.ts';
import { currentGift, type DigData, DigType, isGameWon, isGiftWon, isLayerWon, openedHoleAt } from './dig.ts';
import { buildHoles, field, playDigging, showAllHoles, showHole, showNewLayer } from './field.ts';
import { giftCell, grandPrize, previewDesk, showGift, showGrandPrize } from './gifts.ts';

/** Delay before the next layer of the ground appears, in seconds. */
const NEXT_LAYER_DELAY = 3;

/** The distance from one row to the next in the list of grand prizes. */
const GIFT_ROW_PITCH = 104;
/**
 * Used both to lay out the list and to work out the row to scroll to, so the two can't disagree.
 */
const GIFT_COLUMNS = 2;

/**
 * Shared by the two messages that cover the middle of the field. `finishLayer` shows one or the
 * other, never both.
 */
const tip = { at: [-300, -40], size: [420, 150], radius: 24, hidden: true } as const;

const layout = gameScreen('挖宝', 'art://hall-bamboo-day', {
  'field@': field({ at: [-300, -42] }),
  'digitem@': balancePill('art://item-hoe', { at: [396, 312], size: [190, 46] }),
  'final@': { ...grandPrize, place: { ...grandPrize.place, at: [320, 164] } },
  layers: darkPanel(
    { at: [320, -78], size: [520, 270], radius: 24 },
    {
      'level@Label': text('', { at: [0, 106], fontSize: 24, weight: 700, color: INK.cream }),
      'gifts@ListView': list({ at: [-4, -22], size: [490, 204], item: giftCell, column: GIFT_COLUMNS, gap: 8 }),
    },
  ),
  'cost@Label': text('', {
    at: [-300, 266],
    fontSize: 24,
    weight: 700,
    color: INK.cream,
    outline: '#12071F',
    outlineWidth: 5,
  }),
  'digad@': btn('领取锄头', { at: [320, -268], size: [240, 80], color: 'jade', sub: ' ' }),
  'nexttips@': darkPanel(tip, {
    words: title('即将进入下一层', { at: [0, 22], fontSize: 40 }),
    'seconds@Label': text('', { at: [0, -36], color: INK.cream }),
  }),
  'overtips@': darkPanel(tip, { words: title('恭喜通关', { fontSize: 56 }) }),
});

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActDigReward: uiActDigReward;
  }
}

/** A digging game with several layers. Finding the grand prize of a layer opens the next one. */
@window('hall_dig://uiActDigReward', layout)
export class uiActDigReward extends miniGameFormOf(layout) {
  /**
   * `declare` only narrows the inherited field's type. Without it, the subclass could define the
   * field anew and overwrite what the base class has stored.
   */
  declare currDetailData: DigData;
  /**
   * The drawing code and `isLayerWon` read `opened_hole` without checking that it exists, so a
   * layer without open holes needs an empty list.
   */
  protected override readonly defaultDetails: Partial<DigData> = { opened_hole: [] };
  /**
   * How many free hoes are left and how many there are in total. Both stay 0 until `loadFreeHoes`
   * has its answer.
   */
  ad_have = 0;
  ad_totle = 0;
  /** Whether the transition to the next layer is running. */
  private isChangingLayer = false;

  override init(node: Node): void {
    super.init(node);
    buildHoles(this.holes);
    // A child's position in the grid is also the hole index that is sent to the server and looked
    // up in `opened_hole`, so the order of the children matters.
    for (const [index, node] of this.holes.children.entries()) {
      // No click sound, because digging has a sound of its own.
      UIEventListener.Get(node).Click(() => this.dig(index), NO_SOUND);
    }

    UIEventListener.Get(this.digitem).Click(() => this.buyHoes());
    UIEventListener.Get(this.digad).Click(() => this.claimFreeHoe());
    UIEventListener.Get(this.overtips).Click(() => {
      this.overtips.active = false;
    });

    UIEventListener.Get(this.btn_preview).Click(() => {
      // Looked up at the time of the click, because the current gift changes with the layer.
      const gift = currentGift(this.currDetailData);
      if (gift) previewDesk(gift.prop_id);
    });
  }

  override reload(parms: ActivityParms): void {
    // The window may have been left in the middle of a layer change. A flag that stayed set would
    // block all digging.
    this.isChangingLayer = false;
    // The button for free hoes stays hidden until `loadFreeHoes` finds that there are some.
    this.digad.active = this.nexttips.active = this.overtips.active = false;
    super.reload(parms);
  }

  override onPlayShowEnd(): void {
    slideInTopBar(this.top);
  }

  protected override draw(data: DigData): void {
    const { level, opened_hole, dig_type } = data;
    this.actTime.text = periodText(this.currActiveData!, 'MM.dd');

    this.hoe.node.active = false;
    // Has to come before `showNewLayer`: it stops tweens left from an earlier drawing and restores
    // the full scale, so holes can't stay shrunken.
    showAllHoles(this.holes);
    this.drawHoles(data);
    // A layer counts as new as long as nothing has been dug up in it, so its entrance also plays
    // when the window is drawn again before the first dig.
    const isNewLayer = !opened_hole.length;
    if (isNewLayer) showNewLayer(this.holes);

    const gift = currentGift(data);
    showGrandPrize(this.final, gift);
    this.cost.text = dig_type === DigType.FREE ? '本次免费' : `每次消耗${gift?.cost_chu_num ?? ''}把锄头`;

    this.level.text = `当前：第${level}层`;
    this.drawGifts(data);

    void this.loadFreeHoes(data);
  }

  /** Lists the grand prizes of all layers, scrolled to that of the current one. */
  private drawGifts(data: DigData): void {
    const { level, big_gifts } = data;
    this.gifts.show('gifts', big_gifts, (node, gift) => showGift(node, gift, isGiftWon(data, gift)));

    // Layers count from 1 and rows from 0. Layer 5 gives floor(4 / 2) = row 2, so the list scrolls
    // to 2 * 104 = 208. The pitch is the cell height of 96 plus the gap of 8.
    const giftRow = Math.floor((level - 1) / GIFT_COLUMNS);
    this.gifts.scrollView!.scrollTo({ y: giftRow * GIFT_ROW_PITCH });
  }

  protected override showItemCounts(): void {
    const { chu_id: hoe } = this.currDetailData;
    setNumber(this.digitem, itemCountText(hoe));
  }

  protected override keepsRedDot({ dig_type }: DigData): boolean {
    return dig_type === DigType.FREE;
  }

  private drawHoles(data: DigData): void {
    for (const [index, node] of this.holes.children.entries()) showHole(node, openedHoleAt(data, index));
  }

  // ---- digging and moving on to the next layer

  private dig(index: number): void {
    if (!this.currActiveData || this.isBusy || this.isChangingLayer) return;

    const data = this.currDetailData;
    const gift = currentGift(data);
    if (!gift) return;

    // Has to be checked before `isLayerWon`, which is also true once the last layer is won; the
    // player would then be told to wait for a layer that doesn't exist.
    if (isGameWon(data)) {
      hub.UiToast.showToast('你已经通关');
      return;
    }

    if (isLayerWon(data)) {
      // The next layer hasn't been loaded yet.
      hub.UiToast.showToast('请求最新数据中，请稍后再试');
      void this.refresh();
      return;
    }

    const isAlreadyOpen = !!openedHoleAt(data, index);
    if (isAlreadyOpen) return;

    const { dig_type, chu_id: hoe } = data;
    const { cost_chu_num: hoesPerDig } = gift;
    const isFree = dig_type !== DigType.FOR_HOES;
    // The balance matters only for digs that cost hoes. With a price of 3 and 2 hoes in the bag,
    // the tap opens the purchase window instead of sending a dig.
    const canDig = isFree || countOf(hoe) >= hoesPerDig;
    if (canDig) void this.makeDigMove(index);
    else this.buyHoes();
  }

  private makeDigMove(index: number): Promise<void> {
    return this.makeMove({
      send: () => this.sendDig(index),
      // The animation gets the details from the reply, not `currDetailData`, since only the reply
      // contains the new hole.
      showResult: ({ found }, isCurrent) => this.playDig(index, found, isCurrent),
      showPrize: ({ found }) => this.showFound(found),
    });
  }

  /** Sends a dig. The response contains the new details of the activity. */
  private async sendDig(index: number) {
    const reply = await this.sendAction(ActivityAction.DIG, { index });
    const found = reply?.act_data as DigData | undefined;
    // The details are returned twice: as an object for the callbacks of `makeDigMove`, and as JSON
    // text in `act_data`. A reply without details gives null.
    return found ? { found, act_data: JSON.stringify(found) } : null;
  }

  private async playDig(index: number, found: DigData, isCurrent: () => boolean): Promise<void> {
    // Runs at the last blow, when the opening may no longer be current, so it checks before it
    // touches the holes.
    const openHole = () => {
      if (isCurrent()) this.drawHoles(found);
    };
    // `isLayerWon` looks at the newest hole in the reply, so the longer animation with three blows
    // plays exactly when this dig found the grand prize.
    await playDigging(this.hoe, this.holes.children[index]!, isLayerWon(found), openHole);
    this.hoe.node.active = false;
  }

  /** Opens the popup with the item that was found. If it was the grand prize, the layer ends when the popup closes. */
  private showFound(found: DigData): void {
    const isCurrent = this.trackOpening();
    // Set before the popup opens, so that no hole can be dug while it is on screen.
    this.isChangingLayer = isLayerWon(found);
    const onPopupClosed = () => {
      if (isCurrent() && this.isChangingLayer) this.finishLayer(isGameWon(found));
    };

    // Relies on the server having added the hole just dug to the end of the list; an empty list
    // would fail in the next line.
    const newestHole = found.opened_hole.at(-1)!;
    const { prop_id, prop_num, replacement } = newestHole;
    hub.UiPropRewards.showProp({ props: [{ prop_id, prop_num, replacement }], okCallback: onPopupClosed });
  }

  private finishLayer(isOver: boolean): void {
    this.overtips.active = isOver;
    this.nexttips.active = !isOver;

    if (isOver) {
      // No countdown follows the last layer. Digging stays closed anyway, because `dig` stops at
      // `isGameWon`.
      this.isChangingLayer = false;
      return;
    }

    const showSeconds = (left: number) => {
      this.seconds.text = `${left}秒`;
    };

    // Counts down from 3 seconds and then loads the next layer. A tap between clearing the flag
    // and the arrival of the new details is still caught by `isLayerWon` in `dig`.
    countDown(this, NEXT_LAYER_DELAY, showSeconds, () => {
      this.nexttips.active = false;
      this.isChangingLayer = false;
      void this.refresh();
    });
  }

  // ---- buying hoes and getting free ones

  private buyHoes(): void {
    const { goodsid } = this.currDetailData;
    // A `goodsid` of 0 means that no goods with hoes are on sale, so nothing opens.
    if (this.isBusy || !goodsid) return;

    // After the last layer, there is nothing left to dig for.
    if (isGameWon(this.currDetailData)) hub.UiToast.showToast('你已经通关');
    else showForm('UiMulitBuy', { goodsid, act_id: this.parms.act_id });
  }

  private async loadFreeHoes({ ad_id: freeHoeGoods }: DigData): Promise<void> {
    const isCurrent = this.trackOpening();
    const freeHoes = await freeUnitsOf(freeHoeGoods);
    // The answer may come after the window was closed or opened anew, and must not change the
    // button then.
    if (!isCurrent()) return;

    this.digad.active = !!freeHoes;
    if (!freeHoes) return;

    // The total has to be stored first, because `showFreeHoes` puts it into the button's subtitle.
    this.ad_totle = freeHoes.total;
    this.showFreeHoes(freeHoes.left);
  }

  private showFreeHoes(left: number): void {
    // Never below 0, so a count of -1 is shown as 0.
    this.ad_have = Math.max(0, left);
    setSubtitle(this.digad, freeUnitsText(this.ad_have, this.ad_totle));
  }

  private claimFreeHoe(): void {
    if (this.isBusy) return;
    if (this.ad_have <= 0) {
      hub.UiToast.showToast('次数不足，请明日继续');
      return;
    }

    // A free hoe is claimed like a purchase, with an advertisement attached. The count isn't
    // lowered here: `onBought` asks for it again after the sale.
    void hub.shopManager.buy(this.currDetailData.ad_id, {
      activity: this.activity,
      advert: { scene: AdSceneType.ad_4, owner: this, skipped: REWARD_MISSED },
    });
  }

  /**
   * After the player has got a free hoe, here or in the window that sells hoes, checks again how many free hoes are
   * left.
   */
  protected override onBought({ goods }: Sale): void {
    // Sales of other goods don't change the number of free hoes, so they are ignored.
    if (this.isRunning && goods.includes(this.currDetailData.ad_id)) void this.loadFreeHoes(this.currDetailData);
  }
}
