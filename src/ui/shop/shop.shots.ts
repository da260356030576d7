/*
 * Fills a window with buy buttons for a screenshot, once in a large and once in a small size. The
 * layout is fixed when the module loads, but the goods are written to `D.shopGoods` when the shot
 * runs, before `setData` looks them up.
 */
import { D } from '../../core/config/D.ts';
import { app } from '../../engine/app.ts';
import { dim, screen } from '../kit/elements/basic.ts';
import { grid } from '../kit/elements/rows.ts';
import { panel } from '../kit/elements/surfaces.ts';
import { buildNode } from '../kit/layout.ts';
import { BtnBuyComp } from './BtnBuyComp.ts';
import { buyBtn } from './buyBtn.ts';
import type { GoodsRow } from './goods.ts';

const goods: Partial<GoodsRow>[] = [
  { currency: 1, goods_price: 60 },
  { currency: 1, goods_price: 2400, dash_price: 3000, goods_info: '限时特惠' },
  { currency: 99999, goods_price: 600 },
  { currency: 99999, goods_price: 64800, dash_price: 99900, goods_info: '首充<color=#FFD964>加送100%</c>' },
  { currency: 99998, goods_info: '今日还可观看3次' },
  { currency: 99997 },
  { currency: 0 },
  { currency: 2, goods_price: 120_000, dash_price: 150_000 },
];

/**
 * A height of 54 is below the limit of 60 in `buyBtn`, so the small grid shows the tighter spacing
 * and the smaller old price.
 */
const buttons = (height: number) =>
  Object.fromEntries(goods.map((_, i) => [`b${i}`, buyBtn({ size: [height < 60 ? 190 : 220, height] })]));

const layout = screen({
  background: dim(),
  root: panel(
    { size: [1040, 620], title: '购买按钮' },
    {
      large: grid({ at: [0, 90], size: [960, 200], gap: 20 }, buttons(78)),
      small: grid({ at: [0, -150], size: [880, 200], gap: 34 }, buttons(54)),
    },
  ),
});

export const shots = {
  buyButtons: () => {
    goods.forEach((row, i) => {
      D.shopGoods[i] = { goods_id: i, goods_name: `商品${i}`, ...row } as GoodsRow;
    });

    const window = buildNode(layout, 'buy buttons', app.scene.canvas);
    window.componentsBelow(BtnBuyComp).forEach((button, i) => {
      // Sixteen buttons share eight rows: buttons 3 and 11 both sell goods 3, but 3 is divisible
      // by 3 and shows the bare price, while 11 keeps the default "购买".
      button.setData({ goodsid: i % goods.length, btnStr: i % 3 ? undefined : '' });
    });
  },
};
