import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { REWARD_MISSED } from '../../core/tools/watchAd.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { priceBtn, showPrice } from '../../hall/widgets/priceBtn.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { flag } from '../../ui/kit/elements/marks.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import './drawings.ts';
import { stamina } from './stamina.ts';
import { staminaBar } from './staminaBar.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    strengthConfig: StaminaRow;
  }
}

interface StaminaRow {
  game_id: number;
  /** Stamina only refills automatically up to this amount. */
  max: number;
  /** Goods that give stamina, the free one first. */
  goodsConf: number[];
}

/** Pictures of the offers. The first one is free, and each further one gives more stamina. */
const OFFER_PICTURES = ['art://item-energy', 'puzzles://stamina-few', 'puzzles://stamina-chest'];

const offerCard = card(
  { size: [216, 278] },
  {
    light: image('art://light-glow', { at: [0, 40], size: [190, 170], color: '#FFE9A8' }),
    'picture@Sprite': image(null, { at: [0, 44], size: [120, 120] }),
    'name@Label': text('', { at: [0, -42], fontSize: 26, weight: 900 }),
    'buy@': priceBtn({ at: [0, -94], size: [178, 58] }),
    'tip@': flag('每日免费', 'red', { at: [-66, 112], hidden: true }),
  },
);

/** Returns the layout of the stamina shop. The node `all` has room for other offers next to those for stamina. */
export const shopLayout = (width: number) =>
  dialog(
    { size: [width, 470], title: '补充体力' },
    {
      'bar@': group({ at: [0, 116], scale: 0.9 }, { stamina: staminaBar({ isInShop: true }) }),
      'all@': autoLayout(
        { at: [0, -64], layout: { spacingX: 16 } },
        { 'offers@': autoLayout({ layout: { spacingX: 16 } }, {}) },
      ),
      'btnClose@': closeBtn(),
    },
  );

const layout = shopLayout(760);

/** Sells stamina for the puzzles. */
export abstract class StaminaShop extends formOf(layout) {
  protected abstract readonly game: number;
  protected abstract readonly advert: number;

  private get row(): StaminaRow | undefined {
    return D.strengthConfig[this.game];
  }

  override reload(): void {
    repeat(this.offers, offerCard, this.row?.goodsConf ?? [], (node, id, index) => this.fill(node, id, index));
    stamina.refresh();
  }

  private fill(node: Node, goodsId: number, index: number): void {
    const goods = D.shopGoods[goodsId];
    node.active = !!goods;
    if (!goods) return;

    const parts = fieldsOf(node, offerCard);
    const isDailyOffer = index === 0;
    parts.picture.picture = pictureAt(OFFER_PICTURES[index] ?? OFFER_PICTURES[0]!);
    parts.name.text = goods.goods_name;
    parts.tip.active = isDailyOffer;

    // Goods that are paid for with an advertisement are called free.
    const isForAdvert = goods.currency === ShopCurrency.ad;
    showPrice(parts.buy, goods, isForAdvert ? { price: { words: '免费领取' } } : {});
    UIEventListener.Get(parts.buy).Click(() => this.buy(goodsId, index));
  }

  /** Buys an offer. Players can't get the free one while their stamina is full. */
  private buy(goodsId: number, index: number): void {
    const isFreeOffer = index === 0;
    const maxStamina = this.row?.max ?? 0;
    if (isFreeOffer && stamina.amount >= maxStamina) {
      hub.UiToast.showToast('体力已达上限');
      return;
    }

    void hub.shopManager.buy(goodsId, { advert: { scene: this.advert, skipped: REWARD_MISSED } });
  }
}
