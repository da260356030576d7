import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import type { Node } from '../../engine/Node.ts';
import { giftPage, giftWindow, offerTitle } from '../../hall/activities/gifts/base/giftPage.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../ui/kit/elements/countDownTo.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { stamp } from '../../ui/kit/elements/stamp.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { buyBtn } from '../../ui/shop/buyBtn.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { GameModel } from '../model/GameModel.ts';
import { itemConfig, SONG_JING } from '../model/itemConfig.ts';
import type { Goods } from '../model/RoleData.ts';
import { offerFormOf } from './OfferForm.ts';
import { itemAmountText, showItem } from './showItem.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiActStartGodCard: uiActStartGodCard;
  }
}

const offerCard = card(
  { size: [330, 350] },
  {
    'name@Label': text('', { at: [0, 142], fontSize: 28, weight: 900, color: '#7C0F18' }),
    'item@': rewardCell({ at: [0, 46], side: 130 }),
    'about@Label': text('', { at: [0, -44], size: [290, 56], fit: 'wrap', fontSize: 20 }),
    giftsNode: autoLayout(
      { at: [0, -86], layout: { spacingX: 6 } },
      {
        'sign@': image('art://item-pine-crystals', { size: [30, 30] }),
        'money@Label': text('', { fontSize: 24, weight: 900, color: INK.warning }),
      },
    ),
    'purchased@': stamp('已拥有', { at: [118, 104], side: 92, color: 'jade' }),
    'txt@Label': text('', { at: [0, -86], fontSize: 22, weight: 700, color: '#1f76c0' }),
    'buy@BtnBuyComp': buyBtn({ at: [0, -138], size: [250, 68] }),
  },
);

const page = giftPage(
  { size: [860, 500], color: 'amber', motif: 'lattice', light: [0, 90] },
  {
    title: offerTitle('开局福卡', 'amber', { at: [0, 200] }),
    note: badge('红中开局，好牌在手', 'red', { at: [0, 146], round: true, size: [280, 36] }),
    'shopLayout@': autoLayout({ at: [0, -52], layout: { spacingX: 28 } }, {}),
  },
);

/** The shop's ids of the cards with which every hand starts with three red dragons. */
const GOODS = { thirtyDayCard: 500331, permanentCard: 500330 };
const [HOUR, DAY, YEAR] = [3600, 24 * 3600, 365 * 24 * 3600];

/** The server's list of cards on sale: the shop's ids, and the items that each offer contains. */
interface Status {
  mall_ids?: readonly number[];
  content?: readonly (readonly Goods[])[];
}

/** A card, and the coins that come with it. */
interface Offer {
  /** Empty if the server doesn't offer the card. */
  cards: readonly Goods[];
  coins: number;
  /** The shop's id of the card; undefined if the shop doesn't sell it. */
  goodsId?: number;
}

/** Returns the offers for both cards. `status` is the server's list as JSON text, or empty if it sells none of them. */
function readOffers(status: string): { thirtyDayCard: Offer; permanentCard: Offer } {
  const { mall_ids = [], content = [] }: Status = parseRemoteJson(status || '{}');
  const createOffer = (goodsId: number, items: readonly Goods[] = []): Offer => ({
    cards: items.filter(({ id }) => id !== SONG_JING),
    coins: items.find(({ id }) => id === SONG_JING)?.num ?? 0,
    goodsId: mall_ids.find((id) => id === goodsId),
  });

  // Only the permanent card comes with coins. The list has no other sign of which card an entry is for.
  const thirtyDayItems = content.find((items) => items.length <= 1);
  const permanentItems = content.find((items) => items.length > 1);
  return {
    thirtyDayCard: createOffer(GOODS.thirtyDayCard, thirtyDayItems),
    permanentCard: createOffer(GOODS.permanentCard, permanentItems),
  };
}

/** Remaining time of a card as text. A card can be renewed before it expires. */
function getRemainTime(seconds: number): string {
  if (seconds >= YEAR) return `剩余${Math.floor(seconds / YEAR)}年 续费`;
  const hours = Math.floor((seconds % DAY) / HOUR);
  if (seconds >= DAY) return `${Math.floor(seconds / DAY)}天${hours}小时 续费`;
  return hours ? `剩余${hours}小时 续费` : '不足1小时';
}

/** Returns the card of this offer that the player already has, if any. */
const ownedCard = ({ cards }: Offer): Goods | undefined =>
  [...GameModel.role.getBackpackInfoByID(cards.map(({ id }) => id)).values()][0];

/** Window that sells cards which make every hand start with three red dragons. */
@giftWindow('battle_offers://uiActStartGodCard', page)
export class uiActStartGodCard extends offerFormOf(page) {
  private offers = readOffers('');

  override reload(status: string): void {
    this.offers = readOffers(status);
    this.draw();
  }

  private draw(): void {
    const { thirtyDayCard, permanentCard } = this.offers;
    // Players with the permanent card don't need the other one.
    const neededCard = ownedCard(permanentCard) ? null : thirtyDayCard;
    repeat(this.shopLayout, offerCard, [neededCard, permanentCard], (node, offer) => this.showOffer(node, offer));
  }

  private showOffer(node: Node, offer: Offer | null): void {
    const card = offer?.cards[0];
    node.active = !!card;
    if (!card) return;

    const parts = fieldsOf(node, offerCard);
    const { title = '', itemDes = '' } = itemConfig[card.id] ?? {};
    parts.name.text = title;
    parts.about.text = itemDes;
    showItem(parts.item, card.id, itemAmountText(card.id, card.num));

    parts.sign.active = offer.coins > 0;
    parts.money.text = offer.coins ? `赠${BattleUtils.numToTxtForM(offer.coins)}松晶` : '';

    // A card that expires (`endtime`) can be renewed, a permanent one is only sold once.
    const owned = ownedCard(offer);
    const canBuy = !owned || owned.endtime > 0;
    if (offer.goodsId) this.bindGoods(parts.buy, offer.goodsId);
    parts.buy.node.active = !!offer.goodsId && canBuy;

    parts.purchased.active = !!owned;
    parts.txt.text = '';
    if (owned?.endtime) countDownTo(this, parts.txt, owned.endtime, { write: getRemainTime, done: () => this.draw() });
  }

  protected override onItemsChanged(): void {
    this.draw();
  }
}
