import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { group, heading, rich } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { rewardStrip, showRewardStrip } from './strip.ts';

const TITLE_HEIGHT = 74;
const ROW_HEIGHT = 170;
const TEXT_HEIGHT = 84;
const BUTTON_HEIGHT = 92;
/** The space below the title, and that above the lower edge. */
const TOP_MARGIN = 20;
const BOTTOM_MARGIN = 24;

interface OfferOptions {
  title: string;
  /** The headings of the one or two lists of rewards in the offer. */
  captions: readonly string[];
  hasWords?: boolean;
  isSold?: boolean;
  /** True if a tap outside the window doesn't press its close button. */
  staysOpen?: boolean;
}

/**
 * The layout of an offer: text, one or two lists of rewards, and the button that buys them. The text and the button may
 * be left out.
 */
export function offerLayout({ title, captions, hasWords = false, isSold = true, staysOpen = false }: OfferOptions) {
  const textHeight = hasWords ? TEXT_HEIGHT : 0;
  const buttonHeight = isSold ? BUTTON_HEIGHT : 0;
  const contentHeight = textHeight + ROW_HEIGHT * captions.length + buttonHeight;
  const height = TITLE_HEIGHT + TOP_MARGIN + contentHeight + BOTTOM_MARGIN;
  const top = height / 2 - TITLE_HEIGHT - TOP_MARGIN;
  const rowY = (row: number) => top - textHeight - ROW_HEIGHT * (row + 0.5);

  return dialog(
    { size: [900, height], title, staysOpen },
    {
      banner: darkPanel(
        { at: [0, top - 34], size: [820, 72], radius: 16, hidden: !hasWords },
        { 'lb_desc@RichText': rich('', { fontSize: 24, weight: 700, color: '#ffffff' }) },
      ),
      first: group(
        { at: [0, rowY(0)] },
        {
          caption: heading(captions[0], { at: [-406, 66], anchor: [0, 0.5], fontSize: 26 }),
          'list1@ScrollView': rewardStrip({ at: [0, -16], size: [820, 122] }),
        },
      ),
      second: group(
        { at: [0, rowY(1)], hidden: captions.length < 2 },
        {
          caption: heading(captions[1], { at: [-406, 66], anchor: [0, 0.5], fontSize: 26 }),
          'list2@ScrollView': rewardStrip({ at: [0, -16], size: [820, 122] }),
        },
      ),
      'btn_buy@': priceBtn({ at: [0, 62 - height / 2], size: [280, 76] }),
      'btnClose@': closeBtn(),
    },
  );
}
const sampleLayout = offerLayout({ title: '', captions: [''] });

export interface Offer {
  lists: (readonly Prop[])[];
  words?: string;
  /** The goods that the window sells, as the id of a row in `shopGoods`. */
  goods?: number;
}

/** A window that shows what an offer contains, with a button to buy it if it is for sale. */
export abstract class OfferForm extends formOf(sampleLayout) {
  /** Returns what the window offers, or null if there is nothing to show. */
  protected abstract offer(): Offer | null;
  protected buy(_goods: number): void {}

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(): void {
    const offer = this.offer();
    if (!offer) {
      this.hide();
      return;
    }

    const { lists, words = '', goods: goodsId = 0 } = offer;
    const goods = D.shopGoods[goodsId];

    this.lb_desc.text = words;
    showRewardStrip(this.list1, lists[0] ?? []);
    showRewardStrip(this.list2, lists[1] ?? []);
    this.btn_buy.active = !!goods;
    if (goods) showPrice(this.btn_buy, goods);
    UIEventListener.Get(this.btn_buy).Click(() => this.buy(goodsId));
  }
}
