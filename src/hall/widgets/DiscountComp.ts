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
    this.show(discount !== '' && discount !== '0', discount.replace('折', ''), '折', goods);
    this.setFontSize(sizes);
  }

  setData_v2(goods: Goods, visible: boolean): void {
    this.show(visible, `${goods.discount ?? ''}倍`, '超值优惠', goods);
  }

  setData_v3(goods: Goods | null | undefined, visible: boolean, number: number | string, sizes?: DiscountSizes): void {
    this.show(visible, `${number}`, '折', goods);
    this.setFontSize(sizes);
  }

  setFontSize({ numsize, descsize }: DiscountSizes = {}): void {
    const [number, suffix] = this.labels;
    if (!numsize || !descsize || !number || !suffix) return;
    const sizeIndex = clamp(number.text.length - 1, 0, numsize.length - 1);
    number.fontSize = numsize[sizeIndex] ?? number.fontSize;
    suffix.fontSize = descsize[sizeIndex] ?? suffix.fontSize;
    this.updateLayout();
  }

  private get labels(): (Label | null)[] {
    return ['discountNum', 'discountDesc'].map((name) => this.node.find(`Node/${name}`)?.component(Label) ?? null);
  }

  private show(visible: boolean, number: string, suffix: string, goods?: Goods | null): void {
    this.node.active = visible;
    this.labels.forEach((label, i) => {
      if (label) label.text = [number, suffix][i]!;
    });
    const style = goods?.desk_type || 1;
    for (const variant of [1, 2]) {
      const ribbon = this.node.child(`bg${variant}`);
      if (ribbon) ribbon.active = style === variant;
    }
    this.updateLayout();
  }

  /** Arranges the labels and fits the ribbons behind them. */
  private updateLayout(): void {
    const row = this.node.child('Node');
    if (!row) return;
    row.component(Layout)?.arrange();
    for (const name of ['bg1', 'bg2']) {
      const ribbon = this.node.child(name);
      if (ribbon) transformOf(ribbon).width = (transformOf(row).width + EXTRA_WIDTH) / ribbon.scaleX;
    }
  }
}
