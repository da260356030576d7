/*
 * Shows what two mystery boxes can contain, one box per tab, and sells them. `draw` loads the
 * player's skins, and `drawPage` then works out `contents` for the chosen tab, from which the
 * cells, the price and the note follow. A purchase comes back through `onBought`, which runs a
 * light over the items that were missing before it. `contents` must therefore stay unchanged until
 * the light stops, so loading, buying and previewing all check `isBusy`.
 */
import { D } from '../../../../core/config/D.ts';
import { kPreviewFrom } from '../../../../core/constants/dress.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { dressOf } from '../../../../services/player/items.ts';
import type { Sale } from '../../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { tabs } from '../../../../ui/kit/elements/inputs.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { listRow } from '../../../../ui/kit/skins/panels.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { previewDress } from '../../../shop/preview/previewDress.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { miniGameFormOf } from '../frame/MiniGame.ts';
import { type BlindData, type BoxItem, boxContents, boxGoods, boxReward, Page } from './blindBox.ts';
import { runPrizeLight, turnOffLights } from './lots.ts';

const { BACKPACK, SHOPPINGMALL_HALL_SCENE } = kPreviewFrom;
const CELL_SIZE = [230, 226] as const;
/**
 * With five missing items and the third one won, the light takes 2 * 5 + 2 = 12 steps, which last
 * 1 + 3 * 12 / 18 = 3 seconds.
 */
const LIGHT_SLOWNESS = 3;

/**
 * `select` is the light. It has the size of the whole cell and starts fully transparent, because
 * the light is run by changing its opacity.
 */
const contentCell = card(
  { size: CELL_SIZE },
  {
    'select@': image(listRow('chosen'), { size: CELL_SIZE, opacity: 0 }),
    'icon@Sprite': image(null, { at: [0, 22], size: [190, 140] }),
    'name@Label': text('', { at: [0, -82], size: [200, 34], fit: 'shrink', fontSize: 24, weight: 700 }),
    'haved@': stamp('已拥有', { at: [0, 22], side: 104 }),
    'eye@': roundBtn('art://glyph-eye', { at: [84, 78], size: [44, 44] }),
  },
);

/**
 * The tabs must stay in the order of `Page`, because the index of the chosen tab is used as the
 * page number.
 */
const page = group(
  { size: PAGE_SIZE },
  {
    'pages@ToggleContainer': tabs(['桌布盲盒', '大厅盲盒'], { at: [0, 212], tab: [190, 54], gap: 16 }),
    'items@': autoLayout({ at: [0, 46], layout: { spacingX: 22, room: 860 } }, {}),
    'note@Label': text('', { at: [0, -104], fontSize: 24, color: INK.second }),
    'btnBuy@': priceBtn({ at: [0, -184], size: [250, 84] }),
    'btn_rule@': ruleBtn({ at: [396, -208] }),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActChristmas: uiActChristmas;
  }
}

/** Sells mystery boxes with skins, until the player owns all skins that a box can contain. */
@activityWindow('hall_boxes://uiActChristmas', { title: '装扮盲盒' }, page)
export class uiActChristmas extends miniGameFormOf(page) {
  declare currDetailData: BlindData;
  private selectType: number = Page.DESK;
  /**
   * In the same order as the cells in `items`, so that an index in one is valid in the other.
   */
  private contents: BoxItem[] = [];
  /** The ids of the skins that the player has; null until they have been loaded. */
  private ownedSkins: ReadonlySet<number> | null = null;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnBuy).Click(() => void this.buy());
    this.pages.chosen.on((_, index) => {
      this.selectType = index;
      // Uses the skins that are already loaded. If they aren't there yet, the choice is kept and
      // drawn once they arrive.
      this.drawPage();
    });
  }

  override reload(parms: ActivityParms): void {
    this.selectType = Page.DESK;
    this.pages.chooseSilently(Page.DESK);
    // Null keeps `drawPage` from drawing anything until the skins have been loaded for this
    // opening.
    this.ownedSkins = null;
    this.contents = [];
    // Hidden until `drawPage` has something to show, so that cells and a price from the previous
    // opening don't appear.
    this.items.active = this.btnBuy.active = false;
    super.reload(parms);
  }

  protected override draw(): void {
    this.setTabsEnabled(true);
    void this.loadSkins();
  }

  private setTabsEnabled(isEnabled: boolean): void {
    for (const toggle of this.pages.toggles) toggle.interactable = isEnabled;
  }

  private async loadSkins(): Promise<void> {
    // Taken before the request, to find out afterwards whether the answer still belongs to this
    // opening of the window.
    const isCurrent = this.trackOpening();
    const skins = await hub.userBagManager.getUserDressUp(0, 0);
    // While a light moves over the items, they must not change.
    if (!skins || !isCurrent() || this.isBusy) return;

    this.ownedSkins = new Set(skins.data.map(({ dress_id }) => dress_id));
    this.drawPage();
  }

  private drawPage(): void {
    const { ownedSkins, selectType: page } = this;
    if (!ownedSkins) return;

    const data = this.currDetailData;
    this.items.active = true;
    this.contents = boxContents(boxReward(data, page), ownedSkins);
    repeat(this.items, contentCell, this.contents, (node, content) => this.drawContent(node, content));
    turnOffLights(this.items.children.map((node) => fieldsOf(node, contentCell).select));
    // Has to follow the assignment of `contents`, from which `drawPrice` works out whether
    // anything can still be won.
    this.drawPrice(boxGoods(data, page));
  }

  /** The items in the box that the player doesn't have yet, one of which they would win. */
  private get missingItems(): BoxItem[] {
    return this.contents.filter(({ ishave }) => !ishave);
  }

  private drawPrice(goodsId: number): void {
    const goods = D.shopGoods[goodsId];
    const canWinSomething = this.missingItems.length > 0;
    this.btnBuy.active = !!goods;
    // When everything is owned, the button turns grey but stays visible, and `buy` answers a tap
    // with a message.
    if (goods) showPrice(this.btnBuy, goods, { isGreyedOut: !canWinSomething });
    this.note.text = canWinSomething ? '随机获得一件尚未拥有的装扮' : '盲盒内的装扮已经集齐';
  }

  private drawContent(node: Node, { itemid, ishave }: BoxItem): void {
    const parts = fieldsOf(node, contentCell);
    const item = D.itemList[itemid];
    const url = item?.itemIcon;

    if (url) void hub.util_ui.setStatic(parts.icon, { url });
    parts.name.text = item?.itemName ?? '';
    parts.haved.active = ishave;
    // An item that the player has is dimmed to 150 of 255, about 59 percent, behind its stamp.
    parts.icon.node.opacity = ishave ? 150 : 255;
    for (const button of [parts.eye, parts.icon.node]) UIEventListener.Get(button).Click(() => this.preview(itemid));
  }

  private preview(itemId: number): void {
    if (this.isBusy) return;

    const item = D.itemList[itemId];
    const canBePreviewed = !!dressOf(item)?.dressPrefab;
    if (!canBePreviewed) {
      hub.UiToast.showToast('无法预览');
      return;
    }

    // For these items, `effectParameter` holds the id of the skin; `boxContents` compares the same
    // value with the owned skins.
    const skinId = item?.effectParameter ?? 0;
    const previewWindow = this.selectType === Page.SCENE ? SHOPPINGMALL_HALL_SCENE : BACKPACK;
    previewDress(skinId, previewWindow);
  }

  // ---- buying a box

  private buy(): void {
    // `contents` is empty until the skins have been loaded, and without them it isn't known
    // whether the box still holds something new.
    if (this.isBusy || !this.contents.length) return;
    if (!this.missingItems.length) {
      hub.UiToast.showToast('您已经拥有盲盒内的所有物品！');
      return;
    }

    const goodsId = boxGoods(this.currDetailData, this.selectType);
    // The result isn't used here; `onBought` shows what was won.
    void hub.shopManager.buy(goodsId, { activity: this.activity, window_flag: 0, autobuy: false });
  }

  protected override onBought({ goods: [goodsId], reward: props }: Sale): void {
    this.isGotReward = true;
    const showPrize = () => hub.UiPropRewards.showProp({ props });

    // The purchase is already complete at this point, so if the light can't run, the prize is
    // still shown, just without it.
    const canAnimate = this.isRunning && !this.isBusy && !!this.currActiveData;
    if (!canAnimate) {
      showPrize();
      return;
    }

    // The player stays on this page until the light has stopped. `draw` enables the tabs again.
    this.setTabsEnabled(false);

    // The server has already opened the box, so this move only shows the result and sends nothing.
    const isBoxShown = goodsId === boxGoods(this.currDetailData, this.selectType);
    // If the purchase was for goods other than those of the page on screen, the light is skipped,
    // because its cells show a different box.
    void this.makeMove({
      send: async () => ({ props }),
      showResult: async (_, isCurrent) => {
        if (isBoxShown) await this.runLightTo(props, isCurrent);
      },
      showPrize,
    });
  }

  /**
   * Shows which item the player has won: a light moves over all items that the player didn't have yet, and stops at the
   * new one.
   */
  private async runLightTo(props: Prop[], isCurrent: () => boolean): Promise<void> {
    // Read once, so that `wonIndex` and `lights` refer to the same list. The new item still counts
    // as missing, because `contents` dates from before the purchase.
    const { missingItems } = this;
    const wonIndex = missingItems.findIndex(({ itemid }) => props.some(({ prop_id }) => prop_id === itemid));
    // Finds the cell by object identity, which works because `missingItems` holds the same objects
    // as `contents`.
    const cellOf = (item: BoxItem) => this.items.children[this.contents.indexOf(item)]!;
    // If the second and fourth of four items are missing, the lights are those of cells 1 and 3,
    // and a `wonIndex` of 1 stands for cell 3.
    const lights = missingItems.map((item) => fieldsOf(cellOf(item), contentCell).select);
    // When none of the props is among the missing items, the index is -1 and no light runs.
    if (wonIndex >= 0) await runPrizeLight(lights, wonIndex, LIGHT_SLOWNESS, isCurrent);
  }
}
