import { D, rowsOf } from '../../core/config/D.ts';
import { kOrnamentType } from '../../core/constants/dress.ts';
import { claim } from '../../engine/claim.ts';
import type { Node } from '../../engine/Node.ts';
import { soundAt } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { expireText, isLeft, limitText } from '../../services/shop/goodsWords.ts';
import { itemOf, type Offer } from '../../services/shop/offers.ts';
import type { ShopEntry } from '../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, heading, image, text } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { scroll } from '../../ui/kit/elements/lists.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf, make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { BackName } from '../../ui/kit/styles.ts';
import { priceBtn, showPrice } from '../widgets/priceBtn.ts';
import { showForm } from '../windows.ts';
import { buyEntry } from './buyEntry.ts';
import { goodsGround, groundOf } from './goodsGround.ts';
import { isBack, isPreviewed, pictureOf, tablePreview } from './previews.ts';
import { showFitted } from './showFitted.ts';

const GROUND = [348, 176] as const;
const PICTURE = [316, 148] as const;

const priceRow = group(
  { size: [348, 54] },
  {
    'term@Label': text('', { at: [-116, 0], size: [112, 30], fit: 'shrink', fontSize: 20, color: INK.second }),
    'buy@': priceBtn({ at: [62, 0], size: [220, 52] }),
  },
);

export const detailCard = card(
  { size: [380, 466], hidden: true },
  {
    'seenName@Label': heading('', { at: [0, 204], align: 'center', size: [348, 36], fit: 'shrink' }),
    'seenGround@Sprite': image(null, { at: [0, 92], size: GROUND }),
    'seen@Sprite': image(null, { at: [0, 92] }),
    'head@': group(
      { at: [0, 92], scale: 1.15, hidden: true },
      { 'face@Sprite': image('art://face-01', { size: [78, 78] }), 'headFrame@Skeleton': skeleton(null) },
    ),
    'turntable@': group({ at: [0, 92], hidden: true }, {}),
    'btnPreview@': roundBtn('art://glyph-eye', { at: [142, 36], size: [50, 50] }),
    'btnPlay@': btn('试听', { at: [118, 34], size: [96, 44], color: 'jade', icon: 'art://glyph-play' }),
    'about@Label': text('', { at: [0, -28], size: [348, 52], fit: 'wrap', fontSize: 20, color: INK.second }),
    'prices@ScrollView': scroll({ at: [0, -144], size: [348, 176], flow: 6, bar: false }, {}),
  },
);

/** Shows the goods chosen on a page, what they are and at which prices they can be had. */
export class OfferDetail {
  private readonly parts;
  private shown: Offer | null = null;

  constructor(private readonly node: Node) {
    this.parts = fieldsOf(node, detailCard);
    UIEventListener.Get(this.parts.btnPreview).Click(() => this.preview());
    UIEventListener.Get(this.parts.btnPlay).Click(() => this.play(), null);
  }

  show(offer: Offer | null): void {
    const before = this.shown;
    this.shown = offer;
    this.node.active = !!offer;
    if (!offer) return;
    // Their prices may have changed since, the goods themselves have not.
    if (before?.entries[0].goods_id !== offer.entries[0].goods_id) this.showGoods(offer);
    const { content } = this.parts.prices;
    repeat(content!, priceRow, offer.entries, (node, entry) => showPriceRow(node, entry, !!offer.dress));
  }

  private showGoods(offer: Offer): void {
    const { entries, dress } = offer;
    const { seenName, seenGround, about, btnPreview, btnPlay } = this.parts;
    const item = itemOf(entries[0]);
    const isVoice = dress?.dressType === kOrnamentType.EFFECT_VOICE;
    seenName.text = dress?.dressName || dress?.dressAlias || D.shopGoods[entries[0].goods_id]!.goods_name;
    seenGround.picture = goodsGround(groundOf(item), GROUND);
    about.text = isVoice ? `可用于：${this.games().join('、')}` : item?.itemDes || '没配置描述信息';
    btnPlay.active = isVoice;
    btnPreview.active = !!dress && isPreviewed(dress);
    void this.showPicture(offer);
  }

  private async showPicture({ entries, dress }: Offer): Promise<void> {
    const { seen, head, turntable } = this.parts;
    const { dressType, dressPrefab } = dress ?? {};
    const isFrame = dressType === kOrnamentType.HEAD_FRAME;
    const isTile = dressType === kOrnamentType.CARD_BACK && isBack(dressPrefab);
    const still = claim(this);
    head.active = isFrame;
    turntable.active = isTile;
    if (isTile) void this.showTile(dressPrefab);
    const address = dress ? pictureOf(dress) : D.shopGoods[entries[0].goods_id]!.goods_icon;
    const isSingle = !isFrame && !isTile;
    const isThere = await showFitted(seen, isSingle ? address : undefined, PICTURE);
    if (isFrame) await this.showFrame(address!, still);
    else if (dress && isSingle && !isThere && still()) {
      hub.UiToast.showToast(address ? `缺少预览图:${address}` : '产品没配预览图', 1.5);
    }
  }

  /** From all sides. Only this needs the code for things in space, which is large. */
  private async showTile(back: BackName): Promise<void> {
    const { turntable } = this.parts;
    const { showBack, tileTurntable } = await import('./tileTurntable.ts');
    if (!turntable.isValid) return;
    if (!turntable.children.length) make(tileTurntable({ size: [164, 164] }), 'tile', turntable);
    showBack(back);
  }

  /** Around the player's own head. */
  private async showFrame(address: string, still: () => boolean): Promise<void> {
    const { face, headFrame } = this.parts;
    headFrame.figure = null;
    if (me().head) void hub.util_ui.setStatic(face, { url: me().head });
    const figure = await hub.assetHelper.load_res(address, 'skeleton');
    if (!figure || !still() || !headFrame.isValid) return;
    headFrame.figure = figure;
    headFrame.play('animation', true);
  }

  /** In which the voice can be heard. */
  private games(): string[] {
    const rows = rowsOf(D.voice).filter(({ dressId }) => dressId === this.shown!.dressId);
    return rows.length ? rows.flatMap(({ gameid }) => D.gameInfo[gameid]?.name ?? []) : ['全游戏'];
  }

  private play(): void {
    const address = this.shown?.dress?.dressPrefab ?? '';
    if (soundAt(address)) hub.AudioHelper.Self?.playClip(address);
    else hub.UiToast.showToast(`缺少音效:${address}`, 2);
  }

  private preview(): void {
    const { dress, dressId } = this.shown!;
    if (dress?.dressPrefab) void showForm('uiTablePreview', ...tablePreview(dress, dressId));
    else hub.UiToast.showToast('产品没配桌子dressPrefab');
  }
}

function showPriceRow(node: Node, entry: ShopEntry, isDress: boolean): void {
  const { term, buy } = fieldsOf(node, priceRow);
  const goods = D.shopGoods[entry.goods_id]!;
  term.text = isDress ? expireText(itemOf(entry) ?? {}) : limitText(entry);
  // Without a word before it the button stands in the middle.
  buy.x = term.text ? 62 : 0;
  showPrice(buy, goods, { isRoomy: true, isOff: !isLeft(entry), before: entry.dash_price });
  UIEventListener.Get(buy).Click(() => buyEntry(entry));
}
