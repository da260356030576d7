import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { clock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { vipNumber } from '../../services/player/vipNumber.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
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
    /** Id of an item that can pay for the goods instead of money. */
    propcoupon?: number;
  }
}
declare module '../../core/state/dress.ts' {
  interface ItemDressRow {
    /** How much a player's charm changes when they are hit by the item. */
    charm?: number;
    /** Seconds until the item can be thrown again. */
    Countdown?: number;
  }
}

/** An item that the player may throw. */
interface ThrowableItem {
  goods_id: number;
  dress_id: number;
  /** 0 if the item is currently free. */
  real_price: number;
}

const PACK_SIZE = 10;
const itemCell = group(
  { size: [82, 92] },
  {
    'icon@Sprite': image(null, { at: [0, 4], size: [54, 54] }),
    'price@Label': text('', { at: [0, -34], fontSize: 20, color: INK.cream }),
    'count@Label': text('', { at: [41, -4], anchor: [1, 0.5], fontSize: 20, weight: 900, color: INK.sum }),
    'charm@Label': text('', { at: [0, 38], fontSize: 18, weight: 700, color: '#FF9AB8' }),
    'lock@': image('art://game-lock', { at: [0, 4], size: [36, 36], hidden: true }),
    'wait@Label': text('', {
      at: [0, 12],
      fontSize: 30,
      weight: 900,
      color: '#ffffff',
      outline: '#7C0F18',
      outlineWidth: 6,
    }),
  },
);

const EXCLUSIVE_TEXT = '专属表情';

/** Returns the text that says why an item can't be thrown yet, or null if it can. */
function lockText(
  dressId: number,
  player: { vip_level: number; account_level: number },
  ownsItem: boolean,
): string | null {
  const { attack_type: type = 0, attack_data: needed = 0 } = D.attackConfig[dressId] ?? {};
  if (type === 1 && player.vip_level < needed) return `贵族${vipNumber(needed)}`;
  if (type === 2 && !ownsItem) return EXCLUSIVE_TEXT;
  if (type === 3 && player.account_level < needed) return `等级${needed}`;
  return null;
}

const CURRENCY_NAMES: Record<number, string | undefined> = {
  [ShopCurrency.coin]: '金币',
  [ShopCurrency.diamond]: '钻',
};

function priceText({ goods_id, real_price }: ThrowableItem, coupons: number): string {
  const { goods_price = 0, currency = 0, goods_nums = 1 } = D.shopGoods[goods_id] ?? {};
  if (real_price <= 0) return '免费';
  if (goods_nums === PACK_SIZE && coupons) return `剩余${coupons}张`;
  return currency === ShopCurrency.money ? `${goods_price / 100}元` : `${goods_price}${CURRENCY_NAMES[currency] ?? ''}`;
}

/**
 * Adds everything that can be thrown at a player, in the shop's order. `onThrown` runs after each successful throw;
 * `noMoneyText` is the message for players who can't pay.
 */
export async function addThrowableItems(
  parent: Node,
  uid: number,
  isCurrent: () => boolean,
  onThrown: () => void,
  noMoneyText: string,
): Promise<void> {
  const reply = (await hub.userService.getUserExpression()) as { data?: ThrowableItem[] } | null;
  if (!isCurrent()) return;
  parent.removeChildren();
  const orderOf = ({ goods_id }: ThrowableItem) => D.shopGoods[goods_id]?.order_idx ?? goods_id;
  const things = (reply?.data ?? []).filter(({ goods_id }) => THROWN_PICTURES[goods_id]);
  for (const thing of things.sort((a, b) => orderOf(a) - orderOf(b)))
    addItemCell(parent, thing, uid, onThrown, noMoneyText);
}

/**
 * When each item can be thrown again, by goods id. Kept outside the window, which closes after each throw and may
 * reopen before that time.
 */
const availableAt = new Map<number, number>();

function addItemCell(parent: Node, thing: ThrowableItem, uid: number, onThrown: () => void, noMoneyText: string): void {
  const { goods_id, dress_id } = thing;
  const node = buildNode(itemCell, THROWN_PICTURES[goods_id]!, parent);
  const parts = fieldsOf(node, itemCell);
  const goods = D.shopGoods[goods_id];
  const dress = D.itemDress[dress_id];
  void hub.util_ui.setStatic(parts.icon, { url: `art://throw-${THROWN_PICTURES[goods_id]}` });
  const coupons = goods?.propcoupon ? hub.userBagManager.getValidItemCountById(goods.propcoupon) : 0;
  const lock = lockText(
    dress_id,
    me(),
    hub.userBagManager.getValidItemCountById(D.attackConfig[dress_id]?.attack_data ?? 0) > 0,
  );
  parts.lock.active = !!lock;
  parts.price.text = lock ?? priceText(thing, coupons);
  parts.count.text = (goods?.goods_nums ?? 1) > 1 ? `x${goods!.goods_nums}` : '';
  parts.charm.text = dress?.charm ? `魅${dress.charm > 0 ? '+' : ''}${dress.charm}` : '';
  // Locked items other than exclusive ones need no button: their price label already says what is missing.
  if (lock && lock !== EXCLUSIVE_TEXT) return;
  const secondsLeft = () => Math.ceil(((availableAt.get(goods_id) ?? 0) - clock.now()) / 1000);
  if (secondsLeft() > 0) startCountdown(parts.wait, secondsLeft());
  node.addComponent(Button);
  UIEventListener.Get(node, true).Click(async () => {
    if (lock) {
      hub.UiToast.showToast(`拥有${goods?.goods_name ?? ''}的玩家才可以使用哦`);
      return;
    }
    if (secondsLeft() > 0) {
      hub.UiToast.showToast(`您还需${secondsLeft()}秒可再次发送此表情`);
      return;
    }
    if (!(await throwAt(uid, goods_id, noMoneyText))) return;
    availableAt.set(goods_id, clock.now() + 1000 * (dress?.Countdown ?? 1));
    onThrown();
  });
}

function startCountdown(label: Label, seconds: number): void {
  const showSeconds = (secondsLeft: number) => {
    label.text = secondsLeft > 0 ? `${Math.ceil(secondsLeft)}` : '';
  };
  tween(label.node).count(seconds, seconds, 0, showSeconds).start();
}
