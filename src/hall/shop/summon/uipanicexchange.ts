/*
 * Shows the first prize large and the others in a grid of three columns, and opens a confirmation
 * window for a prize that the player can afford and doesn't own as a skin. `reload` draws the
 * given award rows at once, then `load` requests the shop list and draws again from the same rows.
 * A successful exchange repeats that request, while a bag change refreshes only the fragment
 * counter and the large prize's price.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { dressOf } from '../../../services/player/items.ts';
import { countOf } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, title } from '../../../ui/kit/elements/basic.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { balancePill } from '../../../ui/kit/elements/rewards.ts';
import { screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { turningRays } from '../../popups/rewards/rewardBackdrop.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import type { AwardRow } from '../exchange/awards.ts';
import { type Entry, entriesOf, isOwnedDress } from '../exchange/entries.ts';
import { awardPrice } from '../exchange/prizeCell.ts';
import { largeIconOf } from './dressPrize.ts';
import { pricedCell, showEntry } from './prizeBrowser.ts';
import { explainItem, showItemCount } from './SummonForm.ts';
import { backAndTitle, summonBackground } from './summonParts.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uipanicexchange: uipanicexchange;
  }
}

const layout = screen({
  ground: summonBackground,
  'special@': group(
    { at: [-384, -30] },
    {
      rays: turningRays(620),
      light: image('art://light-glow', { size: [460, 460], color: '#FFB84D', glow: true }),
      'specialIcon@Sprite': image(null, { at: [0, 34] }),
      ribbon: image('art://ribbon-red', { at: [0, -112], size: [360, 56] }),
      'specialName@Label': title('', { at: [0, -108], fontSize: 28 }),
      'gray@': badge('已拥有', 'gold', { at: [130, 116], round: true }),
      'specialPrice@': priceBtn({ at: [0, -196], size: [230, 68] }),
    },
  ),
  'pool@': darkPanel(
    { at: [252, -44], size: [692, 612], radius: 24 },
    { 'prizes@ListView': list({ at: [-6, 0], size: [624, 588], item: pricedCell, column: 3, gap: 12 }) },
  ),
  top: screenTop({
    ...backAndTitle('碎片兑换'),
    'fragments@': balancePill('art://item-fragment', {
      at: [530, -48],
      size: [168, 44],
      edge: { right: 24 },
      plus: false,
    }),
  }),
});

/**
 * Window where players exchange fragments from the themed summon (a prize draw) for prizes. It stays available for a
 * while after the summon has ended.
 */
@window('hall_summon://uipanicexchange', layout)
export class uipanicexchange extends formOf(layout) {
  /**
   * Rows given by the opener. They are kept because each `draw` rebuilds the entries from them and
   * `currency` takes the fragment's item ID from them.
   */
  private awards: readonly AwardRow[] = [];
  /**
   * The first entry is the large prize and the rest fill the grid. Each `draw` replaces the whole
   * array.
   */
  private entries: Entry[] = [];

  override init(node: Node): void {
    super.init(node);
    // Like the other prizes, the first one can also be chosen with a tap on its picture.
    for (const node of [this.specialIcon.node, this.specialPrice]) {
      // The entry is looked up at the moment of the tap, because `draw` replaces the array. The
      // `!` relies on `showEntries` hiding the group that contains both nodes when there are no
      // entries.
      UIEventListener.Get(node).Click(() => this.choose(this.entries[0]!));
    }
    UIEventListener.Get(this.fragments).Click(() => explainItem(this.currency, this.fragments));
  }

  override reload(awards: readonly AwardRow[]): void {
    this.awards = awards;
    // Drawing before the request lets the player see the prizes without waiting for the answer.
    this.draw();
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  @listen_method(EventName.on_bag_itemChange)
  showFragments(): void {
    // Events that arrive while the window's node is inactive change nothing here.
    if (!this.node.active) return;
    showItemCount(this.fragments, this.currency, countOf(this.currency));
    // The new balance can change whether the large prize is affordable: at a cost of 50, going
    // from 40 to 60 fragments removes the grey unless the prize is an owned skin.
    this.showSpecialPrice();
  }

  /**
   * After an exchange, fetches the prizes again: each skin can be obtained only once, and other prizes can be limited,
   * too.
   */
  @listen_method(EventName.on_summon_exchange_success)
  on_summon_exchange_success(): void {
    if (this.node.active) void this.load();
  }

  private get currency(): number {
    // The counter shows a single item, the one that the last row costs, or ID 0 if there are no
    // rows. The checks for paying use each award's own cost item instead.
    return this.awards.at(-1)?.cost_item_id ?? 0;
  }

  private async load(): Promise<void> {
    // Must be taken before the request, so that an answer arriving after this opening has ended
    // isn't drawn. If the request brings no response, the prizes already drawn stay as they are.
    const isCurrent = this.trackOpening();
    const response = await hub.duihuanManager.getDuihuanShopList();
    if (response && isCurrent()) this.draw();
  }

  private draw(): void {
    // The entries must be rebuilt first, because `showFragments` also updates the large prize's
    // price, which it reads from the first entry.
    this.entries = entriesOf(this.awards);
    this.showFragments();
    this.showEntries();
  }

  private showEntries(): void {
    // Of seven entries, the first becomes the large prize and the other six fill two grid rows.
    // Without entries, the large prize is hidden and the grid receives an empty list.
    const [special, ...others] = this.entries;
    this.special.active = !!special;
    if (special) this.showSpecial(special);

    this.prizes.show('prizes', others, (cell, entry) => {
      showEntry(cell, entry);
      UIEventListener.Get(cell).Click(() => this.choose(entry));
    });
  }

  /** Shows the first prize, which has the largest picture. */
  private showSpecial(entry: Entry): void {
    const { award, item } = entry;
    // A skin uses the large icon named by its item's effect parameter. Other prizes use the item's
    // icon, or the award's own icon if the item is missing or its icon is empty.
    const largePicture = dressOf(item) ? largeIconOf(item!.effectParameter!) : item?.itemIcon || award.prize_icon;
    void showFittedPicture(this.specialIcon, largePicture, [300, 190]);
    this.specialName.text = award.prize_name;
    this.gray.active = isOwnedDress(entry);
    this.showSpecialPrice();
  }

  /** Greys out the price if the player owns the prize or has too few fragments. */
  private showSpecialPrice(): void {
    const [special] = this.entries;
    if (!special) return;
    const { cost_item_id, cost_item_num } = special.award;
    // Having exactly the cost is enough: at a cost of 50, 50 fragments leave the price normal and
    // 49 grey it out.
    const isUnavailable = isOwnedDress(special) || countOf(cost_item_id) < cost_item_num;
    showPrice(this.specialPrice, awardPrice(special.award), { isGreyedOut: isUnavailable });
  }

  /** Lets the player confirm the exchange, or tells them why it isn't possible. */
  private choose(entry: Entry): void {
    const { award } = entry;
    const canPay = countOf(award.cost_item_id) >= award.cost_item_num;
    // Ownership is checked first, so a player who owns the skin and also lacks fragments is told
    // about the ownership.
    if (isOwnedDress(entry)) hub.UiToast.showToast('您已拥有该道具');
    else if (!canPay) hub.UiToast.showToast('碎片不足');
    else showForm('uiPanicExchangeConfirm', award);
  }
}
