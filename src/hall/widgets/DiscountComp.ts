import { Component } from '../../engine/Component.ts';
import { clamp } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Layout } from '../../engine/widgets/Layout.ts';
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
  /** The ribbons for the values 1 and 2 of `desk_type`. Only one of them is shown. */
  red!: Node;
  gold!: Node;
  /** Contains both labels. */
  row!: Layout;
  number!: Label;
  suffix!: Label;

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
    if (!numsize || !descsize) return;

    // Numbers that are longer than the list use its last size.
    const sizeIndex = clamp(this.number.text.length - 1, 0, numsize.length - 1);
    this.number.fontSize = numsize[sizeIndex] ?? this.number.fontSize;
    this.suffix.fontSize = descsize[sizeIndex] ?? this.suffix.fontSize;
    this.updateLayout();
  }

  private show(visible: boolean, number: string, suffix: string, goods?: Goods | null): void {
    this.node.active = visible;
    this.number.text = number;
    this.suffix.text = suffix;

    const ribbonStyle = goods?.desk_type || 1;
    this.red.active = ribbonStyle === 1;
    this.gold.active = ribbonStyle === 2;

    this.updateLayout();
  }

  /** Arranges the labels and fits the ribbons behind them. */
  private updateLayout(): void {
    this.row.arrange();

    // The ribbons are scaled, so their own width differs from the visible one.
    const visibleWidth = transformOf(this.row.node).width + EXTRA_WIDTH;
    for (const ribbon of [this.red, this.gold]) transformOf(ribbon).width = visibleWidth / ribbon.scaleX;
  }
}
