/*
 * Builds a window that sells a trial of skins and fills it from the activity's data. The page
 * template names the nodes, which the class then reaches as its own fields. `setActUi` writes the
 * period of the activity, while `draw` turns the first trial into a list of cards through
 * `cardsOf` and ties the buy button to the trial's goods. `showCard` fills each card from an item
 * id, with texts that were prepared beforehand.
 */
import { D } from '../../../../core/config/D.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import type { Node } from '../../../../engine/Node.ts';
import { showItemIcon } from '../../../../services/player/showItemIcon.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { expireText } from '../../../../services/shop/goodsTexts.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { flag, setFlag } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { showItemTip } from '../../../widgets/itemTip.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActDressExperience: uiActDressExperience;
  }
}

const itemCard = card(
  { size: [150, 186] },
  {
    'icon@Sprite': image(null, { at: [0, 18], size: [100, 100] }),
    'name@Label': text('', { at: [0, -66], size: [138, 30], fit: 'shrink', fontSize: 20, weight: 700 }),
    'flag@': flag('永久', 'red', { at: [-50, 78] }),
  },
);

const page = giftPage(
  { size: PAGE_SIZE, color: 'rose', motif: 'petals', light: [-300, 40] },
  {
    figure: pulsingPicture('menu-wardrobe', { at: [-300, 20], size: [250, 250] }),
    title: offerTitle('装扮体验', 'rose', { at: [120, 186] }),
    'lb_act_time@Label': text('', { at: [120, 132], fontSize: 22, weight: 700, color: INK.cream }),
    'item_root@': autoLayout({ at: [120, 10], layout: { spacingX: 12, room: 540 } }, {}),
    'btn_buy@BtnBuyComp': buyBtn({ at: [120, -174], size: [290, 84], fontSize: 32 }),
  },
);

interface Trial {
  /** The id of the goods that contain the skins to try. */
  shopid: number;
  /**
   * The item that comes as an extra. If it is missing or 0, there is no gift, and `give_num` is
   * ignored.
   */
  give_id?: number;
  give_num?: number;
}

export interface Trials {
  first_diamonds?: Trial[];
}

/** Sells skins that the player can try for a limited time, sometimes with an extra gift. */
@giftWindow('hall_gifts_cards://uiActDressExperience', page, 'ui_act://uiActDressExperience')
export class uiActDressExperience extends giftFormOf(page) {
  declare currDetailData: Trials;

  /**
   * Writes the period before the base class handles the details. The times are in seconds, so they
   * are multiplied by 1000 for `formatDate`. Without a start time the label stays empty.
   */
  override setActUi(detail: ActivityDetail): void {
    const { act_time1 = 0, act_time2 = 0 } = detail;
    const formatDay = (seconds: number) => formatDate('M月dd日', 1000 * seconds);
    this.lb_act_time.text = act_time1 ? `${formatDay(act_time1)} ~ ${formatDay(act_time2)}` : '';
    super.setActUi(detail);
  }

  protected override draw({ first_diamonds = [] }: Trials): void {
    // Only the first trial is shown. Without one, the row gets no cards and the button is bound to
    // goods id 0.
    const [trial] = first_diamonds;
    repeat(this.item_root, itemCard, trial ? cardsOf(trial) : [], showCard);
    this.bindGoods(this.btn_buy, trial?.shopid ?? 0, { btnStr: '体验' });
  }
}

interface ItemCard {
  itemId: number;
  /** Text after the item's name. */
  suffix: string;
  /** Text on the card's flag. */
  mark: string;
}

/** Returns the cards for the skins to try, and for the extra gift if there is one. */
function cardsOf({ shopid: goodsId, give_id: giftId, give_num: giftCount = 0 }: Trial): ItemCard[] {
  // Goods whose contents aren't found count as goods without skins, so a gift can still be shown
  // alone.
  const skins = (contentOf(goodsId) ?? []).map(({ prop_id }) => skinCard(prop_id));
  if (!giftId) return skins;

  // A gift without other skins is shown like a skin.
  if (!skins.length) return [skinCard(giftId)];

  // The gift comes last. With a `give_num` of 3, its name ends in `x3`, and its flag marks it as a
  // present instead of telling how long it is valid.
  return [...skins, { itemId: giftId, suffix: `x${giftCount}`, mark: '赠送' }];
}

const skinCard = (itemId: number): ItemCard => ({ itemId, suffix: '', mark: validityOf(itemId) });

function showCard(node: Node, { itemId, suffix, mark }: ItemCard): void {
  const parts = fieldsOf(node, itemCard);
  parts.name.text = (D.itemList[itemId]?.itemName ?? '') + suffix;
  setFlag(parts.flag, mark);
  void showItemIcon(parts.icon, itemId);
  UIEventListener.Get(node).Click(() => showItemTip(itemId, node));
}

/**
 * The result replaces the flag's default text from the template, and it is empty for an item that
 * isn't in the config.
 */
function validityOf(itemId: number): string {
  const item = D.itemList[itemId];
  return item ? expireText(item) : '';
}
