import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import type { ThrowableItem } from '../../core/wire/hall/bag.ts';
import { clock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { ANY_AGE } from '../../services/player/UserManager.ts';
import { vipNumber } from '../../services/player/vipNumber.ts';
import { isCoolingDown, UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { THROWN_PICTURES } from '../throwing/things.ts';
import { throwAt } from './throwAt.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    attackConfig: { dress_id: number; attack_type: number; attack_data: number };
  }
}
declare module '../../ui/shop/goods.ts' {
  interface GoodsRow {
    /** Id of an item with which players can pay for the goods instead of money. */
    propcoupon?: number;
  }
}

/** Throwable items that are sold in packs of this size can be paid for with coupons. */
const PACK_SIZE = 10;

/** Outline of texts that overlap an item's picture. */
const ITEM_OUTLINE = '#7C0F18';

const itemCell = group(
  { size: [82, 92] },
  {
    'icon@Sprite': image(null, { at: [0, 4], size: [54, 54] }),
    'price@Label': text('', { at: [0, -34], fontSize: 20, color: INK.cream }),
    'count@Label': text('', {
      at: [41, -4],
      anchor: [1, 0.5],
      fontSize: 20,
      weight: 900,
      color: INK.sum,
      outline: ITEM_OUTLINE,
      outlineWidth: 5,
    }),
    'charm@Label': text('', { at: [0, 38], fontSize: 18, weight: 700, color: '#FF9AB8' }),
    'lock@': image('art://glyph-lock', { at: [20, -10], size: [28, 28], color: INK.cream, hidden: true }),
    'wait@Label': text('', {
      at: [0, 12],
      fontSize: 30,
      weight: 900,
      color: '#ffffff',
      outline: ITEM_OUTLINE,
      outlineWidth: 6,
    }),
  },
);

/** Values of `attack_type`: what a player needs in order to throw an item. */
const Requirement = { vipLevel: 1, ownedItem: 2, accountLevel: 3 } as const;
const EXCLUSIVE_TEXT = '专属表情';

/** Returns the text that says why the player can't throw an item yet, or null if they can. */
function lockText(dressId: number): string | null {
  const { attack_type: requirement, attack_data: needed = 0 } = D.attackConfig[dressId] ?? {};
  const { vip_level: vipLevel, account_level: accountLevel } = me();

  if (requirement === Requirement.vipLevel) return vipLevel < needed ? `贵族${vipNumber(needed)}` : null;
  if (requirement === Requirement.accountLevel) return accountLevel < needed ? `等级${needed}` : null;
  if (requirement === Requirement.ownedItem) {
    // `needed` is the id of the item that the player must own.
    const ownedCount = hub.userBagManager.getValidItemCountById(needed);
    return ownedCount <= 0 ? EXCLUSIVE_TEXT : null;
  }

  return null;
}

function priceText({ goods_id, real_price: currentPrice }: ThrowableItem): string {
  if (currentPrice <= 0) return '免费';

  const {
    goods_price: price = 0,
    currency = 0,
    goods_nums: itemCount = 1,
    propcoupon: couponItem,
  } = D.shopGoods[goods_id] ?? {};

  const ownedCoupons = couponItem ? hub.userBagManager.getValidItemCountById(couponItem) : 0;
  const canPayWithCoupons = itemCount === PACK_SIZE && ownedCoupons > 0;
  if (canPayWithCoupons) return `剩余${ownedCoupons}张`;

  // Prices in money are in hundredths of a yuan.
  if (currency === ShopCurrency.money) return `${price / 100}元`;
  const unit = currency === ShopCurrency.diamond ? '钻' : currencyOfItem(currency).name;
  return `${price}${unit}`;
}

/** The player at whom items are thrown, and what happens when the player throws one or can't pay for it. */
interface ThrowTarget {
  uid: number;
  /** Message that is shown if the player can't pay for the item that they want to throw. */
  noMoneyText: string;
  /** Runs each time the player has thrown an item. */
  onThrown: () => void;
}

/** Adds a button for each item that can be thrown at a player, in the shop's order. */
export async function addThrowableItems(parent: Node, target: ThrowTarget, isCurrent: () => boolean): Promise<void> {
  // Whether an item is locked, and what it costs, depends on what is in the player's bag.
  const bagLoaded = hub.userBagManager.getUserBag(ANY_AGE);
  const [reply] = await Promise.all([hub.userService.getUserExpression(), bagLoaded]);
  if (!isCurrent()) return;

  const itemsWithPicture = (reply?.data ?? []).filter(({ goods_id }) => THROWN_PICTURES[goods_id]);
  const orderOf = ({ goods_id }: ThrowableItem) => D.shopGoods[goods_id]?.order_idx ?? goods_id;
  itemsWithPicture.sort((a, b) => orderOf(a) - orderOf(b));

  parent.removeChildren();
  for (const item of itemsWithPicture) addItemCell(parent, item, target);
}

/**
 * When each item was last thrown, by goods id. Kept outside the window, which closes after each throw and may reopen
 * before the item can be thrown again.
 */
const lastThrows = new Map<number, number>();

/** How long the player has to wait until they can throw the item again, in seconds; 0 if they can throw it now. */
function secondsUntilAvailable({ goods_id, dress_id }: ThrowableItem): number {
  const now = clock.now();
  const lastThrow = lastThrows.get(goods_id) ?? 0;
  const cooldown = 1000 * (D.itemDress[dress_id]?.Countdown ?? 1);
  return isCoolingDown(lastThrow, cooldown, now) ? Math.ceil((lastThrow + cooldown - now) / 1000) : 0;
}

function addItemCell(parent: Node, item: ThrowableItem, target: ThrowTarget): void {
  const { goods_id, dress_id } = item;
  const node = buildNode(itemCell, THROWN_PICTURES[goods_id]!, parent);
  const lock = lockText(dress_id);
  const { wait } = showItem(node, item, lock);

  // Most locked items can't be tapped, because their price label already says what is missing. Exclusive ones can: a tap
  // tells the player what they have to own.
  const isLockedExclusive = lock === EXCLUSIVE_TEXT;
  const canBeTapped = !lock || isLockedExclusive;
  if (!canBeTapped) return;

  const secondsLeft = secondsUntilAvailable(item);
  if (secondsLeft > 0) startCountdown(wait, secondsLeft);

  node.addComponent(Button);
  UIEventListener.Get(node).Click(() => {
    if (isLockedExclusive) hub.UiToast.showToast(`拥有${D.shopGoods[goods_id]?.goods_name ?? ''}的玩家才可以使用哦`);
    else void throwItemAt(target, item);
  });
}

/** Shows the item's picture, price, number and charm. Returns the parts of the cell. */
function showItem(node: Node, item: ThrowableItem, lock: string | null) {
  const parts = fieldsOf(node, itemCell);
  const count = D.shopGoods[item.goods_id]?.goods_nums ?? 1;
  const charm = D.itemDress[item.dress_id]?.charm;

  void hub.util_ui.setStatic(parts.icon, { url: `art://throw-${THROWN_PICTURES[item.goods_id]}` });
  parts.lock.active = !!lock;
  parts.price.text = lock ?? priceText(item);
  parts.count.text = count > 1 ? `x${count}` : '';
  parts.charm.text = charm ? `魅${charm > 0 ? '+' : ''}${charm}` : '';

  return parts;
}

async function throwItemAt({ uid, noMoneyText, onThrown }: ThrowTarget, item: ThrowableItem): Promise<void> {
  const { goods_id } = item;
  const secondsLeft = secondsUntilAvailable(item);
  if (secondsLeft > 0) {
    hub.UiToast.showToast(`您还需${secondsLeft}秒可再次发送此表情`);
    return;
  }

  const isAccepted = await throwAt(uid, goods_id, noMoneyText);
  if (!isAccepted) return;

  lastThrows.set(goods_id, clock.now());
  onThrown();
}

function startCountdown(label: Label, seconds: number): void {
  const showSeconds = (secondsLeft: number) => {
    label.text = secondsLeft > 0 ? `${Math.ceil(secondsLeft)}` : '';
  };
  tween(label.node).count(seconds, seconds, 0, showSeconds).start();
}
