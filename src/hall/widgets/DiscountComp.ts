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
export interface DiscountSizes {
  numsize?: readonly number[];
  descsize?: readonly number[];
}

/** How much wider the ribbon is than its text. */
const ENDS = 34;

/** Flag with the discount on goods. It adapts to texts of any length. Windows create it with `discountFlag`. */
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
    const [number, word] = this.labels;
    if (!numsize || !descsize || !number || !word) return;
    const at = clamp(number.text.length - 1, 0, numsize.length - 1);
    number.fontSize = numsize[at] ?? number.fontSize;
    word.fontSize = descsize[at] ?? word.fontSize;
    this.fit();
  }

  private get labels(): (Label | null)[] {
    return ['discountNum', 'discountDesc'].map((name) => this.node.find(`Node/${name}`)?.component(Label) ?? null);
  }

  private show(visible: boolean, number: string, word: string, goods?: Goods | null): void {
    this.node.active = visible;
    this.labels.forEach((label, i) => {
      if (label) label.text = [number, word][i]!;
    });
    const style = goods?.desk_type || 1;
    for (const one of [1, 2]) {
      const back = this.node.child(`bg${one}`);
      if (back) back.active = style === one;
    }
    this.fit();
  }

  /** Arranges the labels and fits the ribbons behind them. */
  private fit(): void {
    const row = this.node.child('Node');
    if (!row) return;
    row.component(Layout)?.arrange();
    for (const name of ['bg1', 'bg2']) {
      const back = this.node.child(name);
      if (back) transformOf(back).width = (transformOf(row).width + ENDS) / back.scaleX;
    }
  }
}
