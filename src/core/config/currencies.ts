import { INFINITE_TYPE } from '../constants/items.ts';
import { kShopMenu } from '../constants/menus.ts';
import { ShopCurrency } from '../constants/shopGoods.ts';
import { D } from './D.ts';
import type { OnOffKey } from './OnOffType.ts';

/** Something that players win, lose and pay with. */
export interface Currency {
  /** Its id in the table `itemList`. Goods that cost this item have it as their `currency`. */
  readonly item: number;
  readonly name: string;
  /** Address of the icon, which shows a single piece. Pictures of more pieces end in `-some` and `-pile`. */
  readonly icon: string;
  /** Name of its counter in the bars with the player's balances, and of the effect that celebrates winning it. */
  readonly key?: string;
  /** The page of the shop that sells it. */
  readonly shopPage?: kShopMenu;
  /** The `ruletype` of rooms that are played for it. Activities call this number `currency`. */
  readonly ruletype?: number;
  /** The field with the balance in a player's record. Without it, the balance is the number of items in the bag. */
  readonly balanceField?: 'gold_bean' | 'holy_bean' | 'quenti_score';
  /** The type of items that top up the balance whenever it runs low. */
  readonly refillType?: number;
  /** Factor by which stored amounts are multiplied for display; 1 by default. */
  readonly ratio?: number;
  /** Whether amounts from 10,000 are abbreviated, as in the battle rooms, and not only those from 100,000. */
  readonly isAbbreviatedEarly?: boolean;
  /** The switch for the question whether the player wants to spend it. Without a switch, players are always asked. */
  readonly questionSwitch?: OnOffKey;
}

const DIAMONDS: Currency = {
  item: ShopCurrency.diamond,
  name: '钻石',
  icon: 'art://item-diamond',
  key: 'diamond',
  shopPage: kShopMenu.DIAMOND,
  balanceField: 'holy_bean',
  questionSwitch: 'hall_diamond_purchase',
};

const COINS: Currency = {
  item: ShopCurrency.coin,
  name: '金币',
  icon: 'art://item-coin',
  key: 'gold',
  shopPage: kShopMenu.COIN,
  ruletype: 0,
  refillType: INFINITE_TYPE.INFINITE_GOLD,
  balanceField: 'gold_bean',
};

export const SECOND_CURRENCY = {
  get item() {
    return clientSetting(12) || 16;
  },
  get ratio() {
    return clientSetting(11) || 1;
  },
  name: '穗贝',
  icon: 'art://item-crystal',
  key: 'suibei',
  shopPage: kShopMenu.SUIBEI,
  ruletype: 1,
  refillType: INFINITE_TYPE.INFINITE_SUIBEI,
} satisfies Currency;

export const BATTLE_CURRENCY = {
  get item() {
    return clientSetting(36) || 36;
  },
  name: '松晶',
  icon: 'art://item-pine-crystals',
  balanceField: 'quenti_score',
  isAbbreviatedEarly: true,
} satisfies Currency;

/** All currencies, in the order in which bars with the player's balances show them. */
export const CURRENCIES: readonly Currency[] = [COINS, DIAMONDS, SECOND_CURRENCY, BATTLE_CURRENCY];

/** Returns the number in a row of `Client_Config`; undefined if there is none. */
function clientSetting(id: number): number | undefined {
  return D.Client_Config[id]?.globalInt32;
}

/** Returns the currency with this item. Goods can cost any item; `itemList` then has its name and icon. */
export function currencyOfItem(item: number): Currency {
  const currency = CURRENCIES.find((currency) => currency.item === item);
  if (currency) return currency;

  const { itemName: name = '', itemIcon: icon = '' } = D.itemList[item] ?? {};
  return { item, name, icon };
}

/** Returns the currency with this `ruletype`, or coins if there is none. */
export const currencyOfType = (ruletype = 0): Currency =>
  CURRENCIES.find((currency) => currency.ruletype === ruletype) ?? COINS;

/** Returns an amount as players see it. It can have decimals. */
export function displayedAmount(amount: number, { ratio = 1 }: Currency): number {
  // Without rounding, 100 × 0.07 is 7.000000000000001.
  return ratio === 1 ? amount : Number((amount * ratio).toFixed(4));
}
