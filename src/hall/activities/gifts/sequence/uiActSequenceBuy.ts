import { D } from '../../../../core/config/D.ts';
import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { fitToRow, scroll } from '../../../../ui/kit/elements/scroll.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { ruleBtn } from '../../base/activityWindow.ts';
import { packContents, showContent } from '../base/content.ts';
import { rushText } from '../base/GiftForm.ts';
import { plaque } from '../base/giftBackground.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { sequenceFormOf } from './chain.ts';
import { dayPackState, type PackState } from './standings.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSequenceBuy: uiActSequenceBuy;
  }
}

const CARD_WIDTH = 190;
const GAP = 15;
/** The number of days that are completely visible without scrolling. */
const VISIBLE_DAYS = 3;
/** How fast the row moves, in design units per second. */
const SPEED = 900;
/** How far to the right of its place the row of days first appears. */
const SLIDE_DISTANCE = 300;

const dayCard = card(
  { size: [CARD_WIDTH, 286] },
  {
    plaque: image(plaque([130, 40], 'plum'), { at: [0, 138] }),
    'number@Label': text('', { at: [0, 139], fontSize: 24, weight: 700, color: '#ffffff' }),
    'bg@Sprite': image(null, { at: [0, 46], size: [120, 120] }),
    'rewards@': packContents({ at: [0, 46], size: [166, 130] }),
    'giftName@Label': text('', { at: [0, -40], size: [170, 34], fit: 'shrink', fontSize: 24, weight: 700 }),
    'btn_alreadyBuy@': stamp('已购买', { at: [0, 44], side: 110 }),
    'discountNode@DiscountComp': discountFlag({ at: [-CARD_WIDTH / 2 - 6, 98], scale: 0.7 }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [0, -94], size: [170, 72], fontSize: 24 }),
  },
);

const page = giftPage(
  { size: PAGE_SIZE, color: 'plum', motif: 'petals', light: [-300, 150] },
  {
    figure: pulsingPicture('rabbit-happy', { at: [-300, 136], size: [226, 239] }),
    title: offerTitle('七日连购', 'plum', { at: [60, 180] }),
    'buyTip@Label': text('需连续购买，隔日不买天数重置', {
      at: [60, 122],
      fontSize: 22,
      weight: 700,
      color: INK.cream,
    }),
    'btn_rule@': ruleBtn({ at: [386, 130] }),
    'ScrollView@ScrollView': scroll(
      { at: [0, -84], size: [826, 320], horizontal: true },
      {
        'content@': autoLayout(
          { at: [0, -4], anchor: [0, 0.5], layout: { spacingX: GAP, padding: [12, 0, 12, 0] } },
          {},
        ),
      },
    ),
  },
);

export interface SequenceData {
  /** The ids of the goods that are sold, one for each day. */
  goods_list?: number[];
  day_index?: number;
  left_num?: number;
}

/** Sells different goods on each of several days. A player who misses a day starts again from the first one. */
@giftWindow('hall_gifts_sequence://uiActSequenceBuy', page, 'ui_act://uiActSequenceBuy')
export class uiActSequenceBuy extends sequenceFormOf(page) {
  declare currDetailData: SequenceData;

  /** The details that the row last showed, as JSON. */
  private shownData = '';

  protected override draw({ goods_list = [], day_index = 1, left_num = 0 }: SequenceData): void {
    repeat(this.content, dayCard, goods_list, (node, goodsId, index) => {
      this.showDay(node, goodsId, index, dayPackState(index, day_index, left_num));
    });
    fitToRow(this.ScrollView, this.content);

    // While nothing has changed, the row stays where the player has scrolled it.
    const { act_data } = this.currActiveData!;
    if (act_data === this.shownData) return;
    this.shownData = act_data;
    if (goods_list.length > VISIBLE_DAYS) this.slideIn(day_index);
  }

  /** Moves the row in from the right, and then scrolls it to the current day. */
  private slideIn(today: number): void {
    const row = this.content;
    stopTweens(row);
    row.x = SLIDE_DISTANCE;
    this.ScrollView.scrollTo({ x: 0 });

    tween(row)
      .to(SLIDE_DISTANCE / SPEED, { x: 0 })
      .call(() => {
        if (today > VISIBLE_DAYS) this.scrollToDay(today);
      })
      .start();
  }

  private scrollToDay(day: number): void {
    const x = Math.min((day - 1) * (CARD_WIDTH + GAP), this.ScrollView.maxOffset.x);
    this.ScrollView.scrollTo({ x }, x / SPEED);
  }

  private showDay(node: Node, goodsId: number, index: number, { isBought, tip }: PackState): void {
    const parts = fieldsOf(node, dayCard);
    const goods = D.shopGoods[goodsId];
    parts.number.text = `第${index + 1}天`;
    parts.giftName.text = goods?.goods_name ?? '';
    parts.discountNode.setData(goods ?? { discount: '' });
    parts.btn_alreadyBuy.active = isBought;

    // The picture of the goods, or their contents if they have none.
    const url = goods?.goods_icon;
    parts.bg.node.active = !!url;
    parts.bg.grey = !!tip;
    parts.rewards.active = !url;
    if (url) void hub.util_ui.setStatic(parts.bg, { url });
    else void showContent(parts.rewards, goodsId);

    this.bindChainGoods(parts.btn_buy, goodsId, tip, rushText(goodsId));
    UIEventListener.Get(node).Click(() => void parts.btn_buy.onClick_Buy(goodsId));
  }
}
