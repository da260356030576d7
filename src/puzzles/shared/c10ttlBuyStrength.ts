/*
 * Shows the stamina goods configured for one game and passes purchases to the shop manager.
 * `reload` builds a card for each configured goods ID and refreshes the stamina; a click on a card
 * leads to `buy`. The position in the configured list matters throughout: the first offer carries
 * the daily flag and is the one refused when stamina is full.
 */
import { D } from '../../core/config/D.ts';
import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/adverts/AdSceneType.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { flag } from '../../ui/kit/elements/rewards.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { stamina } from './stamina.ts';
import { staminaBar } from './staminaBar.ts';

/**
 * Merges the window into the `Forms` interface, so that the type checker knows its name and class.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlBuyStrength: c10ttlBuyStrength;
  }
}

const offer = card(
  { size: [216, 278] },
  {
    light: image('art://light-glow', { at: [0, 40], size: [190, 170], color: '#FFE9A8' }),
    'icon@Sprite': image('art://item-energy', { at: [0, 40], size: [110, 110] }),
    'name@Label': text('', { at: [0, -42], fontSize: 26, weight: 900 }),
    'buy@': btn('', { at: [0, -94], size: [178, 58], font: 'text' }),
    'tip@': flag('每日免费', 'red', { at: [-66, 112], hidden: true }),
  },
);

export const shopLayout = dialog(
  { size: [760, 470], title: '补充体力' },
  {
    'bar@': group({ at: [0, 116], scale: 0.9 }, { stamina: staminaBar({ light: true }) }),
    'offers@': group({ at: [0, -64] }, {}),
    'btnClose@': closeBtn(),
  },
);

/** Sells stamina. */
@window('ui_c10ttl://c10ttlBuyStrength', shopLayout)
export class c10ttlBuyStrength extends formOf(shopLayout) {
  /**
   * Typed as `number` rather than as one fixed ID, so a subclass can set another game. `row` then
   * supplies that game's goods and maximum.
   */
  protected readonly game: number = GAME_ID.c10ttl;
  protected readonly advert: number = AdSceneType.ad_40;

  private get row() {
    return D.strengthConfig[this.game];
  }

  override reload(): void {
    const goods = this.row?.goodsConf ?? [];
    repeat(this.offers, offer, goods, (node, id, at) => {
      // Centres the cards around 0. Three offers stand at -232, 0 and 232, two at -116 and 116. As
      // a card is 216 wide, the gap is 16.
      node.x = (at - (goods.length - 1) / 2) * 232;
      this.fill(node, id, at);
    });
    stamina.refresh();
  }

  private fill(node: Node, goodsId: number, at: number): void {
    const goods = D.shopGoods[goodsId];
    // An ID without a row in the shop table hides its card. The other cards keep their places, so
    // a gap remains.
    node.active = !!goods;
    if (!goods) return;
    const parts = fieldsOf(node, offer);
    // Decides only the button text. The flag and the stamina check depend on `at` instead.
    const isFree = goods.currency === ShopCurrency.ad;
    parts.name.text = goods.goods_name;
    parts.tip.active = at === 0;
    parts.buy
      .child('text')!
      .component('Label')!
      .assign({ text: isFree ? '免费领取' : `${goods.goods_price}钻石` });
    UIEventListener.Get(parts.buy).Click(() => this.buy(goodsId, at));
  }

  /** What comes for nothing only fills up. */
  private buy(goodsId: number, at: number): void {
    // With a maximum of 30, the first offer is refused at 30 but goes through at 29. Later offers
    // can be bought even above the maximum.
    if (at === 0 && stamina.amount >= (this.row?.max ?? 0)) return void hub.UiToast.showToast('体力已达上限');
    hub.shopManager.buyGood(goodsId, null, {}, this.advert);
  }
}
