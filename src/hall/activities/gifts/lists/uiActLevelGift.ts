/*
 * Fills a window with a scrolling list of packs, each of which is locked, open or sold out
 * depending on the player's account level and past purchases. `draw` receives the activity's data,
 * chooses between the animated figure and a picture, and hands every entry to `showEntry`.
 * `purchaseState` decides both what a row offers and whether the red dot stays, so the two can't
 * disagree about which packs are open.
 */
import { D } from '../../../../core/config/D.ts';
import type { Node } from '../../../../engine/Node.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { me } from '../../../../services/player/me.ts';
import { soldOutText } from '../../../../services/shop/goodsTexts.ts';
import { image } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { scroll } from '../../../../ui/kit/elements/scroll.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { showFittedPicture } from '../../../widgets/showFittedPicture.ts';
import { giftFormOf, isFree } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { packRow, showPack } from '../base/packCard.ts';
import { type LevelData, type LevelGoods, purchaseState } from './levelGoods.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActLevelGift: uiActLevelGift;
  }
}

const PICTURE_SIZE = [200, 440] as const;

const row = packRow('plum', [568, 104]);

const page = giftPage(
  { size: PAGE_SIZE, color: 'night', motif: 'hills', light: [-300, 40] },
  {
    'figure@': pulsingPicture('rank-8-legend', { at: [-306, 30], size: [204, 184] }),
    'img_content@Sprite': image(null, { at: [-306, 0], size: PICTURE_SIZE }),
    title: offerTitle('等级礼包', 'night', { at: [98, 204], fontSize: 48 }),
    'list@ScrollView': scroll({ at: [98, -34], size: [584, 376], flow: 10 }, {}),
  },
);

/** Sells packs that become available one after another as the player's account level rises. */
@giftWindow('hall_gifts_lists://uiActLevelGift', page, 'ui_act://prefab/uiActLevelGift')
export class uiActLevelGift extends giftFormOf(page) {
  declare currDetailData: LevelData;
  protected override readonly staysOpen = true;

  protected override draw({ list = [], url = '' }: LevelData): void {
    // The figure and the picture take up the same place, so a given `url` has to hide the figure.
    // An empty or missing `url` leaves the figure visible.
    this.figure.active = !url;
    void showFittedPicture(this.img_content, url, PICTURE_SIZE);
    repeat(this.list.content!, row, list, (node, entry) => this.showEntry(node, entry));
  }

  private showEntry(node: Node, entry: LevelGoods): void {
    const { goods_id, level: requiredLevel = 0, total_buy_count: total, current_buy_count: bought = 0 } = entry;
    const state = purchaseState(entry, me().account_level);
    const goods = D.shopGoods[goods_id];

    // If the goods can't be bought, a stamp with this text replaces the buy button.
    let stampText = '';
    if (state === 'locked') stampText = `${requiredLevel}级领取`;
    if (state === 'sold' && goods) stampText = soldOutText(goods);

    const hasLimit = total > 0;
    // With a total of 5 and 2 already bought, the note reads 限购次数：3/5. An open pack with a limit
    // has at least one purchase left, so the note can't show 0 or a negative number.
    const limitNote = state === 'open' && hasLimit ? `限购次数：${total - bought}/${total}` : '';
    const levelText = requiredLevel ? `${requiredLevel}级` : '';
    const button = showPack(node, goods_id, { bonus: levelText, note: limitNote, done: stampText });
    this.bindGoods(button, goods_id, {
      price: entry.real_price,
      sharePoint: SharePointType.type_19,
      isHidden: !!stampText,
    });
    // The note is shown below the button, which moves up for it.
    button.node.y = limitNote ? 14 : 0;
  }

  /** The red dot stays while there is something free to get. */
  protected override keepsRedDot({ list = [] }: LevelData): boolean {
    // A free pack that is still locked doesn't count. With a required level of 20, it keeps the
    // dot for a player at level 20, but not for one at level 19.
    return list.some((entry) => isFree(entry.goods_id) && purchaseState(entry, me().account_level) === 'open');
  }
}
