import { D } from '../../../../core/config/D.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import type { Node } from '../../../../engine/Node.ts';
import { tween } from '../../../../engine/tween.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { remainingTimeText } from '../base/leftText.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActMonthCard: uiActMonthCard;
  }
}

const offerCard = card(
  { size: [300, 350] },
  {
    'icon@Sprite': image(null, { at: [0, 76], size: [150, 150] }),
    'desc@Label': text('', { at: [0, -32], size: [270, 60], fit: 'shrink', fontSize: 22, weight: 700 }),
    'term@Label': text('', { at: [0, -74], fontSize: 20, color: '#7A4A33' }),
    'had@': stamp('已开通', { at: [92, 112], side: 92, color: 'jade' }),
    'left@Label': text('', { at: [0, -126], fontSize: 24, weight: 700 }),
    'btn_node@BtnBuyComp': buyBtn({ at: [0, -126], size: [240, 70] }),
  },
);

const page = giftPage(
  { size: [1010, 520], color: 'sea', motif: 'bubbles', light: [-340, -20] },
  {
    figure: pulsingPicture('panda-greeting', { at: [-345, -30], size: [350, 370] }),
    title: offerTitle('畅享月卡', 'sea', { at: [140, 204] }),
    'content@': autoLayout({ at: [150, -40], layout: { spacingX: 18 } }, {}),
    'btn_continu@': btn('点击开启', { at: [150, -40], size: [240, 80] }),
  },
);

export interface Card {
  /** Always missing here. Only the data for `uiActDoubleCardPack` has this field. */
  room_id?: undefined;
  shop_id: number;
  /** The item that the goods contain. Only the window that asks whether to double a hand reads it. */
  item_id?: number;
  /** `WEEKLY` for a card that lasts a week; any other value stands for a card that lasts a month. */
  type: number;
  buy: number;
  expire_time: number;
}

export interface MonthCardData {
  double_cards?: Card[];
}

const WEEKLY = 1;
const TERM_COLORS = { week: '#1f76c0', month: '#9d543a' };

/**
 * Sells weekly and monthly cards. If the player already has one, both cards are visible at once. Otherwise they appear
 * after a second, or as soon as the player taps a button.
 */
@giftWindow('hall_gifts_cards://uiActMonthCard', page)
export class uiActMonthCard extends giftFormOf(page) {
  declare currDetailData: MonthCardData;
  protected override readonly staysOpen = true;
  private areCardsRevealed = false;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_continu).Click(this.revealCards);
  }

  override onPlayHideEnd(): void {
    this.areCardsRevealed = false;
    super.onPlayHideEnd();
  }

  protected override draw({ double_cards: cards = [] }: MonthCardData): void {
    const now = serverTime.now() / 1000;
    const isOwned = ({ buy, expire_time }: Card) => buy === 1 && expire_time > now;

    // A player who has one of the cards sees them at once. For others, they appear after a second or after a tap.
    this.setRevealed(this.areCardsRevealed || cards.some(isOwned));
    if (!this.areCardsRevealed) this.scheduleOnce(this.revealCards, 1);

    repeat(this.content, offerCard, cards.slice(0, 2), (node, card) => this.showCard(node, card, isOwned(card)));
  }

  private showCard(node: Node, { shop_id, type, expire_time }: Card, isOwned: boolean): void {
    const parts = fieldsOf(node, offerCard);
    const goods = D.shopGoods[shop_id];

    node.active = !!goods;
    void hub.util_ui.setStatic(parts.icon, { url: goods?.goods_icon }, null);
    parts.desc.text = goods?.goods_info ?? '';
    parts.term.text = validityText(shop_id);

    // A card that the player has shows how long it is still valid, instead of the buy button.
    parts.had.active = isOwned;
    parts.left.node.active = isOwned;
    parts.left.color = type === WEEKLY ? TERM_COLORS.week : TERM_COLORS.month;
    this.bindGoods(parts.btn_node, shop_id, { isHidden: isOwned });
    if (isOwned) this.startCountdown(parts.left, expire_time);
  }

  private startCountdown(label: Label, end: number): void {
    // When a card has expired, the details are fetched once more, and the card can be bought again.
    countDownTo(this, label, end, {
      write: (left) => `剩余${remainingTimeText(left, 'dhm|hm|ms')}`,
      done: () => void this.refresh(),
    });
  }

  /** Shows either the cards or the button that reveals them. */
  private setRevealed(areRevealed: boolean): void {
    this.areCardsRevealed = areRevealed;
    this.content.active = areRevealed;
    this.btn_continu.active = !areRevealed;
  }

  private readonly revealCards = (): void => {
    if (this.areCardsRevealed) return;
    this.setRevealed(true);

    // The cards pop out of the button's place.
    this.play_scale(this.content, 0.3, 'backOut', 0.3);
    this.content.opacity = 0;
    tween(this.content).to(0.18, { opacity: 255 }).start();
  };
}

/** The `timeType` of items whose `timeValue` is a duration in seconds. */
const LASTS_SECONDS = 1;

/** Returns how long the card is valid. The card is the first item that the goods contain. */
function validityText(goodsId: number): string {
  const [card] = contentOf(goodsId) ?? [];
  const { timeType, timeValue: seconds = 0 } = D.itemList[card?.prop_id ?? 0] ?? {};
  return timeType === LASTS_SECONDS ? `（${remainingTimeText(seconds, 'd|h|m')}）` : '';
}
