/*
 * Draws two windows that sell a pack of goods. Both `draw` methods look up the goods and their
 * content by `shop_id`, leave the window if either is missing, and otherwise fill in the name, the
 * discount, the buy button and one cell per item. The second window can also replace its figure
 * with a picture, put labels on single items and fade the cells in. In the page constants, the
 * name before an `@` is the field through which `draw` reaches that element.
 */
import { D } from '../../../../core/config/D.ts';
import { inOneLine } from '../../../../core/tools/texts.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { flag, setFlag } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { soldGoods } from '../../base/soldGoods.ts';
import { packContents, showProps } from '../base/content.ts';
import { fadeInOneByOne } from '../base/fadeInOneByOne.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';

/**
 * Declaration merging adds both windows to the shared `Forms` interface. The names are the same as
 * at the end of the paths passed to `giftWindow`.
 */
declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActFirstPayNew: uiActFirstPayNew;
    uiActFirstPay: uiActFirstPay;
  }
}

/**
 * Shared by both windows, so that a change of the font sizes affects the two discount flags alike.
 */
const DISCOUNT_SIZES = { numsize: [46, 46, 42, 36], descsize: [32, 32, 28, 22] };

/**
 * `showNamedItem` fills this cell. It also fills `itemPanel`, so both need the fields `item` and
 * `name`.
 */
const namedItem = group(
  { size: [112, 140] },
  {
    'item@': packContents({ at: [0, 18], size: [104, 104] }),
    'name@Label': text('', { at: [0, -54], size: [112, 28], fit: 'shrink', fontSize: 20, color: INK.cream }),
  },
);

const newPlayerPage = giftPage(
  { size: [880, 500], color: 'jade', motif: 'flowers', light: [-250, -10] },
  {
    figure: pulsingPicture('item-lucky-bag-gold', { at: [-250, -6], size: [340, 340] }),
    title: offerTitle('首充豪礼', 'jade', { at: [180, 186] }),
    'goods@Label': text('', { at: [180, 126], fontSize: 26, weight: 700, color: INK.cream }),
    'rewards@': autoLayout({ at: [180, 6], layout: { spacingX: 10, room: 480 } }, {}),
    'discountComp@DiscountComp': discountFlag({ at: [-420, 170] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [180, -174], size: [300, 88], fontSize: 32 }),
  },
);

/** Sells the pack that is offered for a player's first payment. */
@giftWindow('hall_gifts_first://uiActFirstPayNew', newPlayerPage)
export class uiActFirstPayNew extends giftFormOf(newPlayerPage) {
  /**
   * `declare` narrows the type of the inherited field without creating a new one, which could
   * overwrite the value kept there.
   */
  declare currDetailData: LabelledPack;

  protected override draw({ shop_id = 0 }: LabelledPack): void {
    const goods = soldGoods(shop_id);
    const content = contentOf(shop_id);
    // The goods supply the name and the discount, the content supplies the cells. Without either
    // there is nothing to sell, so the window is left before anything is drawn.
    if (!goods || !content) {
      this.leave();
      return;
    }

    this.goods.text = goods.goods_name;
    this.discountComp.setData(goods, DISCOUNT_SIZES);
    this.bindGoods(this.btn_buy, shop_id, { btnStr: '购买', tips: goods.goods_info });
    // `fieldsOf` has to get the same template that `repeat` builds the cells from, or the fields
    // wouldn't match the node.
    repeat(this.rewards, namedItem, content, (node, prop) => showNamedItem(fieldsOf(node, namedItem), prop));
  }
}

/**
 * Takes the fields instead of the node, so that it works for cells of both templates. An item that
 * isn't in `itemList` gets an empty name instead of causing an error.
 */
function showNamedItem({ item, name }: { item: Node; name: Label }, prop: Prop): void {
  showProps(item, [prop]);
  name.text = D.itemList[prop.prop_id]?.itemName ?? '';
}

const itemPanel = darkPanel(
  { size: [150, 190], radius: 20 },
  {
    'item@': packContents({ at: [0, 14], size: [110, 110] }),
    'name@Label': text('', { at: [0, -68], size: [138, 30], fit: 'shrink', fontSize: 20, color: INK.cream }),
    'tips@': flag('超值', 'gold', { at: [-48, 82] }),
  },
);

/**
 * `figure` and `picture` share one place on the page, and `draw` shows exactly one of them. The
 * picture is hidden until then.
 */
const labelledPage = giftPage(
  { size: [960, 510], color: 'copper', motif: 'lattice', light: [-330, 20] },
  {
    'figure@': pulsingPicture('cat-praise', { at: [-330, -24], size: [330, 349] }),
    'picture@Sprite': image(null, { at: [-330, -24], size: [300, 300], hidden: true }),
    title: offerTitle('首充豪礼', 'copper', { at: [140, 196] }),
    'lb_goodsname@Label': text('', { at: [140, 138], fontSize: 26, weight: 700, color: INK.cream }),
    'itemLayout@': autoLayout({ at: [140, 10], layout: { spacingX: 12, room: 640 } }, {}),
    'discountComp@DiscountComp': discountFlag({ at: [-470, 190] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [140, -176], size: [300, 88], fontSize: 32 }),
  },
);

interface ItemLabel {
  /** The item of the pack that the label belongs to, counted from 1. */
  label_num: number;
  label_text?: string;
}

export interface LabelledPack {
  shop_id?: number;
  label?: ItemLabel[];
  /** Address of a picture that replaces the animated figure next to the pack. */
  url?: string;
}

/** Sells the pack for a player's first payment. Its items have labels and appear one after another. */
@giftWindow('hall_gifts_first://uiActFirstPay', labelledPage)
export class uiActFirstPay extends giftFormOf(labelledPage) {
  declare currDetailData: LabelledPack;

  protected override draw({ shop_id = 0, label = [], url = '' }: LabelledPack): void {
    const goods = soldGoods(shop_id);
    const content = contentOf(shop_id);
    if (!goods || !content) {
      this.leave();
      return;
    }

    this.figure.active = !url;
    this.picture.node.active = !!url;
    // The loading isn't awaited, so the rest of the window is drawn without waiting for the
    // picture.
    if (url) void hub.util_ui.setStatic(this.picture, { url }, null);

    this.lb_goodsname.text = goods.goods_name;
    this.discountComp.setData(goods, DISCOUNT_SIZES);
    this.bindGoods(this.btn_buy, shop_id, { btnStr: '购买', tips: goods.goods_info });

    repeat(this.itemLayout, itemPanel, content, (node, prop, index) => {
      // Labels count from 1 but `index` from 0, so the item at index 0 gets the label with
      // `label_num` 1. If several labels have the same number, the first one wins.
      const itemLabel = label.find(({ label_num }) => label_num === index + 1);
      showLabelledItem(node, prop, itemLabel?.label_text ?? '');
    });
    // Has to come after `repeat`, because it works on the cells that exist at this moment.
    fadeInOneByOne(this.itemLayout.children);
  }
}

function showLabelledItem(node: Node, prop: Prop, labelText: string): void {
  const parts = fieldsOf(node, itemPanel);
  showNamedItem(parts, prop);
  // Called for items without a label too, with an empty text. Otherwise their flag would keep the
  // words 超值 from the template.
  setFlag(parts.tips, inOneLine(labelText));
}
