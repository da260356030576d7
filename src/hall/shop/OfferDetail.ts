import { D, rowsOf } from '../../core/config/D.ts';
import { kOrnamentType, kPreviewFrom } from '../../core/constants/dress.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Node } from '../../engine/Node.ts';
import { shortDressNameOf } from '../../services/player/items.ts';
import { expireText, isWithinLimit, limitText } from '../../services/shop/goodsTexts.ts';
import { itemOf, type Offer } from '../../services/shop/offers.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, heading, text } from '../../ui/kit/elements/basic.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { priceBtn, showPrice } from '../widgets/priceBtn.ts';
import { buyEntry } from './buyEntry.ts';
import { DressStage, dressStage } from './DressStage.ts';

/** Horizontal position of the buy button next to a text. */
const BUTTON_X = 62;

/** Row with one price of an item, how long the player gets the item for it, and how many may be bought. */
export const priceRow = group(
  { size: [348, 54] },
  {
    'term@Label': text('', { at: [-112, 0], size: [126, 56], fit: 'shrink', fontSize: 20, color: INK.second }),
    'buy@': priceBtn({ at: [BUTTON_X, 0], size: [220, 52] }),
  },
);

/** Name, preview and description of the selected item, used in several windows. */
export const previewParts = {
  'seenName@Label': heading('', { at: [0, 204], align: 'center', size: [348, 36], fit: 'shrink' }),
  'stage@': { ...dressStage, place: { ...dressStage.place, at: [0, 92] } } as typeof dressStage,
  // Players can scroll a longer description, such as that of a voice for many games.
  'description@ScrollView': scroll(
    { at: [-6, -27], size: [336, 56], flow: 0 },
    { 'about@Label': text('', { size: [336, 0], fit: 'wrap', fontSize: 20, color: INK.second }) },
  ),
} as const;

export const detailCard = card(
  { size: [380, 466], hidden: true },
  { ...previewParts, 'prices@ScrollView': scroll({ at: [0, -144], size: [348, 176], flow: 6, bar: false }, {}) },
);

/** Shows the goods selected on a page, with a description and all their prices. */
export class OfferDetail {
  private readonly parts;
  private readonly stage: DressStage;
  private shown: Offer | null = null;

  constructor(private readonly node: Node) {
    this.parts = fieldsOf(node, detailCard);
    this.stage = new DressStage(this.parts.stage, kPreviewFrom.SHOPPINGMALL);
  }

  show(offer: Offer | null): void {
    const previousGoods = this.shown?.entries[0].goods_id;
    this.shown = offer;
    this.node.active = !!offer;
    if (!offer) return;

    // If the goods are still the same, only their prices may have changed.
    const hasNewGoods = previousGoods !== offer.entries[0].goods_id;
    if (hasNewGoods) this.showGoods(offer);

    const isDress = !!offer.dress;
    const { content } = this.parts.prices;
    repeat(content!, priceRow, offer.entries, (node, entry) => showPriceRow(node, entry, isDress));
  }

  private showGoods({ entries, dress, dressId }: Offer): void {
    const { seenName, description, about } = this.parts;
    const item = itemOf(entries[0]);
    const goods = D.shopGoods[entries[0].goods_id]!;

    seenName.text = shortDressNameOf(dressId) || goods.goods_name;
    this.stage.show(dressId, item, goods.goods_icon);

    const isVoice = dress?.dressType === kOrnamentType.EFFECT_VOICE;
    if (isVoice) about.text = `可用于：${gameNamesOf(dressId).join('、')}`;
    else about.text = item?.itemDes || '没配置描述信息';
    description.scrollToTop();
  }
}

/** Returns the names of the games in which the voice can be used. A voice without rows in `voice` fits all games. */
function gameNamesOf(voiceDress: number): string[] {
  const rows = rowsOf(D.voice).filter(({ dressId }) => dressId === voiceDress);
  if (!rows.length) return ['全游戏'];
  return rows.flatMap(({ gameid }) => D.gameInfo[gameid]?.name ?? []);
}

/** Shows a button with the price. Next to it is how long a skin lasts, and how many of the goods may be bought. */
function showPriceRow(node: Node, entry: ShopEntry, isDress: boolean): void {
  const { term, buy } = fieldsOf(node, priceRow);

  const durationText = isDress ? expireText(itemOf(entry) ?? {}) : '';
  const lines = [durationText, limitText(entry)].filter(Boolean);
  term.text = lines.join('\n');

  // Without a text next to it, the button is centered.
  buy.x = lines.length ? BUTTON_X : 0;

  const goods = D.shopGoods[entry.goods_id]!;
  showPrice(buy, goods, { showsFullText: true, isGreyedOut: !isWithinLimit(entry), formerPrice: entry.dash_price });
  UIEventListener.Get(buy).Click(() => buyEntry(entry));
}
