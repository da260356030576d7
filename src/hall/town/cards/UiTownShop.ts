/*
 * Runs the card shop window, with one page of boxes opened with keys and one of boxes opened with
 * card stars. `reload` empties the shared lists in `hub.townBaseManager` and draws at once, then
 * `load` fills them from the server's reply and draws again. Box actions and the star exchange
 * later return to `showBoxes`, which redraws the selected page from that shared state. `mask`
 * covers the window during such an action and also serves as the busy flag. Methods that wait for
 * a reply call `trackOpening` before their first `await`, so that a late reply doesn't draw into a
 * later opening.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { format } from '../../../core/tools/numbers.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../../core/tools/replies.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { hub } from '../../../hub.ts';
import { askToConfirm } from '../../../net/questions.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { element, iconOf, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { balancePill, setNumber } from '../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { TownItemID } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import { blockTouchesWhile } from '../shared/hold.ts';
import { keyBox, showKeyBox } from './keyBox.ts';
import { openKeyBox, openStarBox, resetStarBox } from './openBox.ts';
import { CARD_STAR, showStarBox, starBox } from './starBox.ts';
import { refillWords } from './waits.ts';

/**
 * Adds the window to the shared `Forms` map by declaration merging, which lets
 * `openForm('UiTownShop')` return this class. The key must match the last part of the path given
 * to `window`.
 */
declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiTownShop: UiTownShop;
  }
}

const HELP_ID = 8004;
/** Indexes of the tabs in the card shop. */
const ShopPage = { KEY_BOXES: 0, STAR_BOXES: 1 } as const;
/**
 * Both lists can share one position because `toggle_changed` shows just one of them at a time.
 */
const boxLayout = { at: [0, -14], layout: { spacingX: 14 } } as const;
/**
 * The anchor is the left edge, so the text grows to the right. `spares` overrides it with the
 * right edge and grows to the left.
 */
const noteStyle = { anchor: [0, 0.5], fontSize: 22, color: INK.second } as const;
const counterStyle = { size: [150, 42], plus: false } as const;

/**
 * The part of a key before `@` becomes a field of the form, such as `this.keyNum`, so renaming a
 * key breaks the methods below. `mask` comes last and is much larger than the dialog (2600 by 1500
 * against 1152 by 640), to lie over everything else.
 */
const layout = dialog(
  { size: [1152, 640], title: '卡牌商店' },
  {
    'pages@ToggleContainer': tabs(['牌盒', '牌箱'], { at: [-392, 208], tab: [150, 50] }),
    'keyNum@': balancePill('art://item-key', { ...counterStyle, at: [294, 208] }),
    'starNum@': balancePill(CARD_STAR, { ...counterStyle, at: [462, 208] }),
    'uiPaiBoxList@': autoLayout(boxLayout, {}),
    'uiTownBoxList@': autoLayout(boxLayout, {}),
    'resetTxt@Label': text('', { ...noteStyle, at: [-534, -250] }),
    'spares@Label': text('', { ...noteStyle, at: [318, -250], anchor: [1, 0.5] }),
    'btnExchange@': btn('兑换牌星', { at: [434, -250], size: [204, 62], color: 'jade' }),
    'star@': image(CARD_STAR, { size: [56, 56], hidden: true }),
    'helpBtn@': roundBtn('art://glyph-help', { at: [-530, 282], size: [52, 52] }),
    'btnBack@': closeBtn(),
    'mask@': element({ size: [2600, 1500], hidden: true }, (node) => void node.addComponent(BlockInput)),
  },
);

/** Sells boxes of cards for keys or for card stars, which players get for their spare cards. */
@window('ui_town_cards://UiTownShop', layout)
export class UiTownShop extends formOf(layout) {
  /** The selected page, as in `ShopPage`. */
  currPage: number = ShopPage.KEY_BOXES;
  /**
   * Kept outside the label because both pages write to `resetTxt`. Going back to the key boxes
   * restores the text from here without a new request. It is empty until `load` succeeds.
   */
  private refillText = '';

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.pages.chosen.on((_tab, page) => {
      this.toggle_changed(page);
    });

    UIEventListener.Get(this.helpBtn).Click(() => showHelp(HELP_ID));
    // The exchange holds the same mask as the box actions, so `runBoxAction` ignores clicks on
    // boxes until it ends.
    UIEventListener.Get(this.btnExchange).Click(() => void blockTouchesWhile(this.mask, () => this.exChangeStar()));
  }

  override reload(): void {
    hub.townBaseManager.townBoxLst = [];
    hub.townBaseManager.paiBoxLst = [];
    this.refillText = '';

    // A star still flying from the last opening would otherwise stay visible and call its `finish`
    // in the new one. A mask left active would make `runBoxAction` ignore clicks.
    stopTweens(this.star);
    this.star.active = false;
    this.mask.active = false;

    // `currPage` isn't reset, so the window opens on the page that was selected last.
    this.toggle_changed(this.currPage);
    this.bagChange();
    void this.load();
    void this.showSpareCount();
  }

  /**
   * Unlike `reload`, leaves everything as it is until the replies arrive, so the boxes don't go
   * blank in between.
   */
  override renew(): void {
    void this.load();
    void this.showSpareCount();
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = successOrShowFailure(await townService.getTownShopInfo());
    // The shared state isn't touched after a failure or when the opening that sent the request is
    // over.
    if (!response || !isCurrent()) return;

    const manager = hub.townBaseManager;
    manager.townBoxLst = response.starbox;
    manager.paiBoxLst = response.paibox;
    manager.boxStar = response.star;

    // The waiting times of the three star boxes count from now.
    const now = serverTime.now() / 1000;
    manager.recvShopTime = [now, now, now];

    // Both times are in seconds on the server's clock, which is why `now` was divided by 1000. A
    // refill two hours ahead gives 7200.
    const secondsToRefill = response.paibox_retime - now;
    this.refillText = refillWords(secondsToRefill);
    this.showBoxes();
  }

  private async showSpareCount(): Promise<void> {
    const isCurrent = this.trackOpening();
    // The count is extra information, so a failed request just leaves the old text in place.
    const response = successOrNull(await townService.getCardNum());
    if (response && isCurrent()) this.spares.text = `多余卡牌 ${response.card_num} 张`;
  }

  private toggle_changed(page: number): void {
    // Must be set before `showBoxes`, which reads it to decide which list to draw.
    this.currPage = page;
    this.uiPaiBoxList.active = page === ShopPage.KEY_BOXES;
    this.uiTownBoxList.active = page === ShopPage.STAR_BOXES;
    this.showBoxes();
  }

  private showBoxes(): void {
    const { boxStar, townBoxLst } = hub.townBaseManager;
    // A balance of 0 can mean that nothing has been loaded yet. With an empty list the counter
    // stays blank, with a loaded list it shows 0, and a positive balance from an earlier opening
    // is shown at once.
    const areStarsKnown = boxStar > 0 || townBoxLst.length > 0;
    setNumber(this.starNum, areStarsKnown ? format(boxStar) : '');

    if (this.currPage === ShopPage.STAR_BOXES) {
      this.resetTxt.text = '多余的卡牌可以兑换成牌星';
      this.setTownBoxList();
    } else {
      this.resetTxt.text = this.refillText;
      this.setPaiBoxList();
    }
  }

  private setPaiBoxList(): void {
    // The cells come from the config rows, not from the server's list, so they can be drawn before
    // `load` has its reply.
    repeat(this.uiPaiBoxList, keyBox, rowsOf(D.KeyBox), (cell, row) => {
      showKeyBox(cell, row);
      UIEventListener.Get(fieldsOf(cell, keyBox).open).Click(() => this.runBoxAction(() => openKeyBox(row)));
    });
  }

  private setTownBoxList(): void {
    repeat(this.uiTownBoxList, starBox, rowsOf(D.BrocadeBox), (cell, row) => {
      const { open, reset } = fieldsOf(cell, starBox);
      showStarBox(this, cell, row);
      UIEventListener.Get(open).Click(() => this.runBoxAction(() => openStarBox(row)));
      UIEventListener.Get(reset).Click(() => this.runBoxAction(() => resetStarBox(row)));
    });
  }

  /**
   * Opens a card box or ends its waiting time, one box at a time. Afterwards all boxes are drawn again, because any of
   * them may have changed.
   */
  private runBoxAction(openOrReset: () => Promise<void>): void {
    // A second click of a double tap can reach this handler even though the mask is already up, so
    // it is dropped here. Otherwise the box would be paid for twice.
    if (this.mask.active) return;

    const isCurrent = this.trackOpening();
    void blockTouchesWhile(this.mask, async () => {
      await openOrReset();
      if (!isCurrent()) return;
      this.showBoxes();
      void this.showSpareCount();
    });
  }

  @listen_method(EventName.on_bag_itemChange)
  bagChange(): void {
    // The event can arrive while the window is hidden. Nothing is lost then, because `reload`
    // calls this method itself.
    if (!this.node.active) return;
    setNumber(this.keyNum, itemCountText(TownItemID.TownItem_Key));
    if (this.currPage === ShopPage.KEY_BOXES) this.setPaiBoxList();
  }

  /** Exchanges spare cards for card stars, which pay for boxes of cards. */
  private async exChangeStar(): Promise<void> {
    const isCurrent = this.trackOpening();
    // Asks again instead of using the number on the label, which may be out of date by now.
    const spareCards = successOrShowFailure(await withWaitingOverlay(townService.getCardNum()));
    if (!spareCards || !isCurrent()) return;

    const { card_num, star_num } = spareCards;
    if (card_num <= 0) return hub.UiToast.showToast('暂无多余卡牌可兑换');

    const message = `确定将自身多余${card_num}张卡牌兑换成${star_num}颗牌星吗？`;
    const isConfirmed = await askToConfirm({ message, ok: '确定', cancel: '取消' });
    if (!isConfirmed) return;

    const response = successOrShowRefusal(await townService.getCardByStar());
    if (!response) return;

    // The balance is shared state and is stored even if the window has closed meanwhile. Only the
    // animation needs the same opening.
    hub.townBaseManager.boxStar = response.star;
    if (isCurrent()) this.starAnimation();
  }

  /** Shows a star flying to the counter, which is updated when the star arrives. */
  private starAnimation(): void {
    const { star } = this;
    const layer = star.parent!;
    // The button and the counter's icon have other parents than the star, so both positions are
    // converted to the coordinates of the star's parent.
    const start = layer.toLocal(this.btnExchange.worldPosition);
    const end = layer.toLocal(iconOf(this.starNum).node.worldPosition);

    const finish = () => {
      star.active = false;
      this.showBoxes();
      void this.showSpareCount();
    };

    // The scale is reset because an animation stopped by `reload` can leave it anywhere between 1
    // and 1.4.
    star.setPosition(start.x, start.y).setScale(1);
    star.active = true;
    tween(star)
      .to(0.3, { x: end.x, y: end.y }, { ease: 'cubicIn' })
      .to(0.1, { scale: 1.4 })
      .to(0.1, { scale: 1 })
      .call(finish)
      .start();
  }
}
