import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Node } from '../../engine/Node.ts';
import { dressOffers, itemOf, type Offer } from '../../services/shop/offers.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { setTabName, tabs } from '../../ui/kit/elements/inputs.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { detailCard, OfferDetail } from './OfferDetail.ts';
import { offerCell, showOffer } from './offerCell.ts';
import { type ShopPage, TYPE_NAMES, typesOf } from './pages.ts';

const COLUMNS = 3;

export const offerPage = group(
  { hidden: true },
  {
    'types@ToggleContainer': tabs(['', '', ''], { at: [-175, 208], tab: [118, 44], gap: 8 }),
    'offers@ListView': list({ at: [-119, -57], size: [482, 470], item: offerCell, column: COLUMNS, gap: 10 }),
    'detail@': { ...detailCard, place: { ...detailCard.place, at: [342, -57] } },
  },
);

/** Returns the id that identifies an offer, which is that of the goods with its first price. */
const goodsIdOf = ({ entries: [firstEntry] }: Offer): number => firstEntry.goods_id;

/** Page with a list of goods, and the details of the selected ones next to it. */
export class OfferPage {
  private readonly parts;
  private readonly detail: OfferDetail;
  private page: ShopPage | null = null;
  private entries: readonly ShopEntry[] = [];
  /** The type of skins (such as tile or table skins) that is selected on each page of the shop. */
  private readonly types = new Map<ShopPage, number>();
  /** Id of the selected goods. All pages share one selection. */
  private chosen = 0;
  /** Id of the item that the player is looking for. Its goods are selected as soon as they are listed. */
  private wantedItemId = 0;

  /** `onTypeChosen` is called when the player selects another type of skins, with whether there are any to show. */
  constructor(node: Node, onTypeChosen: (hasOffers: boolean) => void) {
    this.parts = fieldsOf(node, offerPage);
    this.detail = new OfferDetail(this.parts.detail);
    this.parts.types.chosen.on((_toggle, index) => {
      const page = this.page!;
      this.types.set(page, typesOf(page)[index]!);
      onTypeChosen(this.show(page, this.entries));
    });
  }

  /** Called when the shop opens. If the ID of a `wantedItem` is given, that item is selected. */
  open(wantedItem: number): void {
    this.wantedItemId = wantedItem;
    // The list opens at its top, where goods selected earlier may not be visible.
    this.chosen = 0;
  }

  /** Shows the goods of a page. Returns false if there is nothing to show. */
  show(page: ShopPage, entries: readonly ShopEntry[]): boolean {
    this.page = page;
    this.entries = entries;
    const type = this.showTypes(page);
    const offers = offersOf(page, entries, type);

    // Select the wanted goods if they are listed. Otherwise, the selection stays if possible.
    const wantedOffer = offers.find((offer) => itemOf(offer.entries[0])?.itemId === this.wantedItemId);
    const previousOffer = offers.find((offer) => goodsIdOf(offer) === this.chosen);
    const selectedOffer = wantedOffer ?? previousOffer ?? offers[0] ?? null;
    this.chosen = selectedOffer ? goodsIdOf(selectedOffer) : 0;
    this.detail.show(selectedOffer);

    this.parts.offers.show(`${page.name}/${type}`, offers, (node, offer) => {
      showOffer(node, offer, goodsIdOf(offer) === this.chosen);
      UIEventListener.forQuickTaps(node).Click(() => this.select(offer));
    });

    // A bought skin leaves the list, and the first one is selected in its place, so the list goes back to its top.
    if (!previousOffer) this.parts.offers.scrollView!.scrollToTop();

    if (wantedOffer) {
      const row = Math.floor(offers.indexOf(wantedOffer) / COLUMNS);
      const rowsPerPage = 1;
      this.parts.offers.scrollToPage(row, rowsPerPage);
      this.wantedItemId = 0;
    }

    return offers.length > 0;
  }

  private select(offer: Offer): void {
    this.chosen = goodsIdOf(offer);
    this.detail.show(offer);
    this.parts.offers.notifyUpdate();
  }

  /** Shows a tab for each type of skins on the page, and returns the selected type. */
  private showTypes(page: ShopPage): number | undefined {
    const types = typesOf(page);
    const selectedType = this.types.get(page) ?? types[0];
    this.parts.types.node.active = types.length > 1;

    for (const [index, toggle] of this.parts.types.toggles.entries()) {
      const type = types[index];
      toggle.node.active = type !== undefined;
      toggle.setSilently(type === selectedType);
      setTabName(toggle.node, TYPE_NAMES[type ?? 0] ?? '');
    }

    return selectedType;
  }
}

/** Returns what the page offers. On pages with skins, these are the skins of the selected type. */
function offersOf(page: ShopPage, entries: readonly ShopEntry[], type: number | undefined): Offer[] {
  const hasSkins = !!page.types;
  if (hasSkins) return dressOffers(entries).filter(({ dress }) => dress?.dressType === type);
  return entries.map((entry) => ({ entries: [entry], dressId: 0 }));
}
