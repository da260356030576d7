/*
 * Shows the player's items in a list beside a card that describes the chosen one. Opening the
 * window clears it, loads the bag and draws it; a change of the bag draws it again. The entries
 * live in the map of `userBagManager`, which is read anew for each of these steps, while the
 * window itself remembers only the chosen id. A tap on an item fills the card, and the card's
 * button passes the item to `useItem`.
 */
import { D } from '../../core/config/D.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { formatDate } from '../../core/tools/times.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import type { BagItem } from '../../services/player/bag.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { heading, image, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../ui/kit/elements/emptyNote.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { showReward } from '../widgets/rewardCells.ts';
import { showForm } from '../windows.ts';
import { markSeen } from './markSeen.ts';
import { thing } from './thing.ts';
import { isUsable, useItem } from './useItem.ts';

const fact = (y: number) => text('', { at: [0, y], fontSize: 22, color: INK.second });

const layout = dialog(
  { size: [1094, 604], title: '背包' },
  {
    'items@ListView': list({ at: [-164, -34], size: [704, 490], item: thing, column: 5, gap: 6 }),
    'empty@': emptyNote('背包空空，去商城看看吧', { at: [-164, -10] }),
    'detail@': card(
      { at: [364, 8], size: [300, 406] },
      {
        'goodsName@Label': heading('', { at: [0, 172], align: 'center' }),
        light: image('art://light-glow', { at: [0, 74], size: [230, 190], color: '#FFE9A8', opacity: 190 }),
        'goodsIco@Sprite': image(null, { at: [0, 74], size: [120, 120] }),
        'goodsNum@Label': text('', { at: [0, -12], fontSize: 24, weight: 700 }),
        'goodsDetail@Label': text('', { at: [0, -62], size: [270, 60], fit: 'wrap', fontSize: 22, color: INK.second }),
        'goodsExpire@Label': fact(-116),
        'btnNode@': btn('使用', { at: [0, -164], size: [200, 62] }),
      },
    ),
    'btntoMall@': btn('前往商城', { at: [364, -242], size: [240, 66], color: 'jade' }),
    'btnBack@': closeBtn(),
  },
);

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiBackpack: uiBackpack;
  }
}

/** What the player has, what each thing is for, and the way to use it. */
@window('hall_bag://uiBackpack', layout)
export class uiBackpack extends formOf(layout) {
  /**
   * The id of the chosen item rather than its position, so the choice survives when other items
   * disappear. It is 0 until something is selected.
   */
  private chosen = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btnNode).Click(() => this.use());
    UIEventListener.Get(this.btntoMall).Click(() => void this.goToShop());
  }

  override reload(): void {
    // Forgetting the choice makes each opening start with the first item.
    this.chosen = 0;
    // Removes the rows of the last opening while the bag is being loaded.
    this.draw([]);
    void this.refresh();
  }

  /** What was used is less now, or gone. */
  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    // A hidden window can skip this, because `reload` draws everything again.
    if (this.node.active) this.draw(this.entries);
  }

  private async refresh(): Promise<void> {
    // Taken before the request, so a reply that arrives after this opening has ended draws
    // nothing.
    const still = this.opening();
    await hub.userBagManager.getUserBag(0);
    // Draws what the map holds after the request; the result of the request itself isn't used.
    if (still()) this.draw(this.entries);
  }

  private get entries(): BagItem[] {
    const all = [...hub.userBagManager.userBagMap.values()];
    // Leaves out used-up items, those without a row in `itemList` and those whose `showType` isn't
    // 1. `select` relies on this when it takes for granted that the row exists.
    return all.filter(({ item_id, num }) => num > 0 && D.itemList[item_id]?.showType === 1);
  }

  /**
   * Keeps the choice and the scroll position if the chosen item is still there. If item 7 was
   * chosen and its last piece is used, the first remaining item is selected instead. An empty bag
   * hides the card and selects nothing.
   */
  private draw(entries: BagItem[]): void {
    this.empty.active = !entries.length;
    this.detail.active = entries.length > 0;
    // Read before the list gets its new entries, because that may move it.
    const top = this.items.scrollView!.offset;
    this.items.setAdapterV2(entries, (node, _at, entry) => this.fill(node, entry));
    const [first] = entries;
    const isKept = entries.some(({ item_id }) => item_id === this.chosen);
    if (isKept) this.items.scrollView!.scrollTo(top);
    if (first) this.select(isKept ? this.chosen : first.item_id);
  }

  /**
   * Also runs for rows that are already shown, so it sets the frame and the red point both on and
   * off.
   */
  private fill(node: Node, entry: BagItem): void {
    const parts = fieldsOf(node, thing);
    const { item_id: prop_id, num: prop_num } = entry;
    showReward(parts.goods, { prop_id, prop_num });
    parts.goodsLabel.text = nameOf(entry);
    parts.selectFrame.active = prop_id === this.chosen;
    parts.redPoint.active = entry.new_flag === 1;
    // The handler keeps the id, not the entry, so `select` looks up the current data.
    UIEventListener.Get(node).Click(() => this.select(prop_id));
  }

  private select(id: number): void {
    const entry = hub.userBagManager.userBagMap.get(id);
    // The item may have left the bag since the row was drawn; the previous choice then stays.
    if (!entry) return;
    this.chosen = id;
    // Makes the choice known outside this window.
    hub.userBagManager.currentItemId = id;
    if (entry.new_flag === 1) void markSeen(entry);
    // Fills the rows again so that the frame moves to the new choice. `chosen` therefore has to be
    // set before this.
    this.items.notifyUpdate();
    const row = D.itemList[id]!;
    this.goodsName.text = nameOf(entry);
    // The texts below don't wait for the icon.
    void hub.util_ui.setStatic(this.goodsIco, { url: row.itemIcon });
    // With 3 pieces and the unit 个 this reads "拥有 3个"; without a unit only the number is shown.
    this.goodsNum.text = `拥有 ${entry.num}${row.itemUnit ?? ''}`;
    this.goodsDetail.text = row.itemDes ?? '';
    this.goodsExpire.text = expireText(entry.expire_time);
    this.btnNode.active = isUsable(row);
  }

  /**
   * Looks the item up by id at the time of the tap, so `useItem` gets the current entry. Nothing
   * happens if the item is gone.
   */
  private use(): void {
    const entry = hub.userBagManager.userBagMap.get(this.chosen);
    const row = D.itemList[this.chosen];
    if (entry && row) void useItem(entry, row);
  }

  private async goToShop(): Promise<void> {
    const shop = await showForm('uiShoppingMallEx', kShopMenu.PROP);
    // The backpack stays open if the shop couldn't be opened, which is why it is hidden only at
    // the end.
    if (!shop) return;
    // Closing it leads back here.
    shop.setFrom('uiBackpack');
    this.hide();
  }
}

/**
 * The entry's own name comes first. An empty one falls back to the table, and without a row the
 * name is empty.
 */
const nameOf = ({ item_id, item_name }: BagItem): string => item_name || D.itemList[item_id]?.itemName || '';

/**
 * `seconds` is a Unix time, multiplied by 1000 for `formatDate`; 0 means that the item never
 * expires.
 */
export const expireText = (seconds: number): string =>
  `有效期：${seconds ? formatDate('yyyy/MM/dd hh:mm:ss', seconds * 1000) : '永久'}`;
