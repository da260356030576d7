/*
 * Offers up to five packs of the first game in the activity's data, in an upper row of two and a
 * lower row of three. `draw` filters, sorts and splits the packs, and `showPack` fills one card
 * for each. The coin amount isn't part of the activity's data, so `showCoins` asks the shop
 * service for it and fills in that label later than the rest of the card. The buy button also
 * receives the options for sharing an invitation.
 */
import { D } from '../../../../core/config/D.ts';
import { ActiveType } from '../../../../core/constants/ActiveType.ts';
import { format } from '../../../../core/tools/numbers.ts';
import type { ShareWay } from '../../../../core/tools/shareFor.ts';
import type { Node } from '../../../../engine/Node.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { COINS } from '../../../../services/player/items.ts';
import { soldOutText } from '../../../../services/shop/goodsTexts.ts';
import { image, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { showFittedPicture } from '../../../widgets/showFittedPicture.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { type LimitedGoods, purchasesLeftText } from '../base/limitText.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActQuickToRoom: uiActQuickToRoom;
  }
}

const ICON_SIZE = [76, 76] as const;

const slot = card(
  { size: [252, 180] },
  {
    'icon@Sprite': image(null, { at: [-80, 42], size: ICON_SIZE }),
    'title@Label': text('', { at: [40, 71], size: [152, 30], fit: 'shrink', fontSize: 22, weight: 700 }),
    'count@Label': text('', { at: [40, 46], fontSize: 26, weight: 900, color: '#B4600E' }),
    'desc@Label': text('', { at: [40, 22], size: [152, 24], fit: 'shrink', fontSize: 18, color: '#7A4A33' }),
    'countbg@Label': text('', { at: [40, 0], size: [152, 26], fit: 'shrink', fontSize: 20, color: '#7A4A33' }),
    'sold@': stamp('已售罄', { at: [0, -52], side: 86 }),
    'discountNode@DiscountComp': discountFlag({ at: [-132, 80], scale: 0.66 }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [0, -48], size: [224, 66], fontSize: 26 }),
  },
);

const TITLE = '门槛直通车';
/** The row of `wxImgScene` with the pictures for the shared invitation. */
const IMG_SCENE = 7;

const page = giftPage(
  { size: PAGE_SIZE, color: 'lake', motif: 'waves', light: [-280, 150] },
  {
    figure: pulsingPicture('boat-dragon', { at: [-272, 84], size: [280, 173] }),
    title: offerTitle(TITLE, 'lake', { at: [133, 200], fontSize: 48 }),
    'itemLayout@': autoLayout({ at: [0, -126], layout: { spacingX: 14 } }, {}),
    'upper@': autoLayout({ at: [133, 66], layout: { spacingX: 14 } }, {}),
  },
);

export interface RoomPack extends LimitedGoods {
  sort?: number;
}

/**
 * The window reads the first element of `train_info` and ignores the others. If the list is
 * missing or empty, no packs are shown.
 */
export interface RoomPacks {
  train_info?: { game_id: number; goods_list: RoomPack[] }[];
}

/** Sells packs with enough coins to enter a certain room at once. Shows up to five packs for one game. */
@giftWindow('hall_gifts_lists://uiActQuickToRoom', page, 'ui_act://uiActQuickToRoom')
export class uiActQuickToRoom extends giftFormOf(page) {
  declare currDetailData: RoomPacks;
  protected override readonly staysOpen = true;

  protected override draw({ train_info: games = [] }: RoomPacks): void {
    const allPacks = games[0]?.goods_list ?? [];
    // Goods without an entry in `D.shopGoods` are dropped here, which is what allows `showPack` to
    // look them up with `!`. The filter also creates a new array, so the sorting below doesn't
    // reorder the activity's own data.
    const packs = allPacks.filter(({ goods_id }) => D.shopGoods[goods_id]);
    packs.sort((a, b) => (a.sort ?? 0) - (b.sort ?? 0));

    // The first two packs after sorting go to the upper row and the next three to the lower one.
    // Four packs are split into 2 and 2, and a sixth would not be shown.
    const upperPacks = packs.slice(0, 2);
    const lowerPacks = packs.slice(2, 5);
    repeat(this.upper, slot, upperPacks, (node, pack) => this.showPack(node, pack));
    repeat(this.itemLayout, slot, lowerPacks, (node, pack) => this.showPack(node, pack));
  }

  private showPack(node: Node, { goods_id, total_buy_count: total, remain_buy_count: remaining = 0 }: RoomPack): void {
    const parts = fieldsOf(node, slot);
    const goods = D.shopGoods[goods_id]!;
    parts.title.text = goods.goods_name;
    void showFittedPicture(parts.icon, goods.goods_icon, ICON_SIZE);
    void showCoins(parts.count, goods_id);
    parts.discountNode.setData(goods);

    parts.desc.text = goods.goods_info ?? '';
    parts.countbg.text = purchasesLeftText(remaining, total, goods.limit_type);
    // Without a description, the line below it moves up.
    parts.countbg.node.y = goods.goods_info ? 0 : 14;

    // A total of 0 or none means that there is no limit, and then `remaining` doesn't matter. With
    // a total of 3 and 0 remaining, the stamp replaces the button, which has the same place on the
    // card.
    const hasLimit = !!total;
    const isAvailable = !hasLimit || remaining > 0;
    parts.sold.active = !isAvailable;
    setText(parts.sold, soldOutText(goods));
    this.bindGoods(parts.btn_buy, goods_id, { share: this.shareOptions, isHidden: !isAvailable });
  }

  /** Invitations carry the type of another activity, the one that sells cheap packs. */
  private get shareOptions(): ShareWay {
    // The id is that of this activity, although the type below is not. `currActiveData` must be
    // set by the time a card is filled, because `showPack` reads these options for each card.
    const { act_id } = this.currActiveData!;
    const activity = { act_id, act_type: ActiveType.ActTypeCheapGift };
    return { point: SharePointType.type_17, title: TITLE, imgScene: IMG_SCENE, activity };
  }
}

/** Shows how many coins the goods contain. */
async function showCoins(label: Label, goodsId: number): Promise<void> {
  // A card can be filled with other goods while the request is still running. The check after the
  // `await` makes an outdated call stop, so a late answer can't overwrite the newer amount.
  const isCurrent = trackLatest(label);
  const content = await hub.shopService.getRewardByGoodsId(goodsId);
  if (!isCurrent()) return;

  // Coins may be spread over several entries, so they are added up: 30000 and 20000 give 50000.
  // `Number` keeps an amount that arrives as a string from being joined to the sum as text. Goods
  // without coins give 0.
  const coins = content
    .filter(({ prop_id }) => prop_id === COINS)
    .reduce((sum, { prop_num }) => sum + Number(prop_num), 0);
  label.text = `${format(coins)}金币`;
}
