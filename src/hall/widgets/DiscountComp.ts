import { Component } from '../../engine/Component.ts';
import { clamp } from '../../engine/math.ts';
import { registerClass } from '../../engine/registry.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    DiscountComp: DiscountComp;
  }
}

type Goods = Pick<GoodsRow, 'discount' | 'desk_type'>;

/** Font sizes of the number and of the text after it, by the length of the number. */
interface DiscountSizes {
  numsize?: readonly number[];
  descsize?: readonly number[];
}

/** How much wider the ribbon is than its text. */
const EXTRA_WIDTH = 34;

/** Flag that shows the discount on goods. Its ribbon grows with the text. Windows create it with `discountFlag`. */
@registerClass('DiscountComp')
export class DiscountComp extends Component {
  setData(goods: Goods | null | undefined, sizes?: DiscountSizes): void {
    if (!goods) return;
    const { discount = '' } = goods;
    const hasDiscount = discount !== '' && discount !== '0';
    this.show(hasDiscount, discount.replace('折', ''), '折', goods);
    this.setFontSize(sizes);
  }

  setData_v2(goods: Goods, visible: boolean): void {
    this.show(visible, `${goods.discount ?? ''}倍`, '超值优惠', goods);
  }

  setData_v3(goods: Goods | null | undefined, visible: boolean, number: number | string, sizes?: DiscountSizes): void {
    this.show(visible, `${number}`, '折', goods);
    this.setFontSize(sizes);
  }

  /** Chooses the font sizes by the length of the number. Without sizes, nothing changes. */
  setFontSize({ numsize, descsize }: DiscountSizes = {}): void {
    const { numberLabel, suffixLabel } = this;
    if (!numsize || !descsize || !numberLabel || !suffixLabel) return;

    // Numbers that are longer than the list use its last size.
    const sizeIndex = clamp(numberLabel.text.length - 1, 0, numsize.length - 1);
    numberLabel.fontSize = numsize[sizeIndex] ?? numberLabel.fontSize;
    suffixLabel.fontSize = descsize[sizeIndex] ?? suffixLabel.fontSize;
    this.updateLayout();
  }

  private get numberLabel(): Label | null {
    return this.node.find('Node/discountNum')?.component(Label) ?? null;
  }

  private get suffixLabel(): Label | null {
    return this.node.find('Node/discountDesc')?.component(Label) ?? null;
  }

  private show(visible: boolean, number: string, suffix: string, goods?: Goods | null): void {
    const { numberLabel, suffixLabel } = this;
    this.node.active = visible;
    if (numberLabel) numberLabel.text = number;
    if (suffixLabel) suffixLabel.text = suffix;

    const ribbonStyle = goods?.desk_type || 1;
    for (const style of [1, 2]) {
      const ribbon = this.node.child(`bg${style}`);
      if (ribbon) ribbon.active = style === ribbonStyle;
    }

    this.updateLayout();
  }

  /** Arranges the labels and fits the ribbons behind them. */
  private updateLayout(): void {
    const row = this.node.child('Node');
    if (!row) return;

    row.component(Layout)?.arrange();

    // The ribbons are scaled, so their own width differs from the visible one.
    const visibleWidth = transformOf(row).width + EXTRA_WIDTH;
    for (const name of ['bg1', 'bg2']) {
      const ribbon = this.node.child(name);
      if (ribbon) transformOf(ribbon).width = visibleWidth / ribbon.scaleX;
    }
  }
}
