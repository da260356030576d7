/*
 * Offers coins, crystals and small extras to players who come back or have run low. Some goods
 * appear twice with the same title and contents but another currency, so that they can be paid for
 * in either: 50000 coins cost 40 diamonds or 300 in money, and 30000 coins cost 30 diamonds or
 * 199. A change to the contents of one row has to be made in its twin too.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { VipPower } from '../../src/core/constants/VipPower.ts';
import { COINS, CRYSTALS, DIAMONDS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * Rows tied to `VipPower.COMEBACK` contain nothing but coins, while the crystal rows carry no
 * `vip_power`. Savings in `goods_info` are `dash_price` minus price: 360 - 300 is 60 diamonds, and
 * 2400 - 1200 is 12 yuan, as money counts in hundredths.
 */
const { money, diamond, ad } = ShopCurrency;

// biome-ignore format: a table
export const packs = [
  pack(79001, '归来金币', diamond, 40, [[COINS, 50000]], { limit_nums: 3, limit_type: 1, vip_power: VipPower.COMEBACK }),
  pack(79002, '归来金币', money, 300, [[COINS, 50000]], { limit_nums: 3, limit_type: 1, vip_power: VipPower.COMEBACK }),
  pack(79011, '重整金币', diamond, 20, [[COINS, 20000]], { limit_nums: 3, limit_type: 1, vip_power: VipPower.COMEBACK }),
  pack(79021, '50穗贝', diamond, 45, [[CRYSTALS, 50]], { limit_nums: 3, limit_type: 1 }),
  pack(148001, '再战金币', diamond, 30, [[COINS, 30000]], { limit_nums: 3, limit_type: 1, vip_power: VipPower.COMEBACK }),
  pack(148002, '再战金币', money, 199, [[COINS, 30000]], { limit_nums: 3, limit_type: 1, vip_power: VipPower.COMEBACK }),

  pack(143001, '归来小礼', diamond, 30, [[COINS, 40000]], { dash_price: 40, discount: '7.5折', vip_power: VipPower.COMEBACK }),
  pack(143002, '归来中礼', diamond, 100, [[COINS, 110000]], { dash_price: 110, discount: '9.1折', vip_power: VipPower.COMEBACK }),
  pack(143003, '归来大礼', diamond, 300, [[COINS, 360000]], { dash_price: 360, discount: '8.3折', goods_info: '立省60钻石', vip_power: VipPower.COMEBACK }),

  pack(106001, '护身小包', diamond, 60, [[DOUBLE_CARD, 3], [COINS, 60000]], { dash_price: 90, discount: '6.7折', vip_power: VipPower.REBORN }),
  pack(106002, '涅槃大包', money, 1200, [[DIAMONDS, 60], [COINS, 150000]], { dash_price: 2400, discount: '5折', goods_info: '立省12元', vip_power: VipPower.REBORN }),

  pack(147001, '再起金币', diamond, 60, [[COINS, 80000]], { dash_price: 80, discount: '7.5折', limit_nums: 1, limit_type: 1, vip_power: VipPower.COMEBACK }),
  pack(147002, '再起穗贝', diamond, 60, [[CRYSTALS, 100]], { dash_price: 100, discount: '6折', limit_nums: 1, limit_type: 1 }),
  pack(97001, '回笼金币', diamond, 50, [[COINS, 60000]], { limit_nums: 1, limit_type: 1, vip_power: VipPower.COMEBACK }),
  pack(82001, '好运小礼', ad, 0, [[COINS, 8000], [DOUBLE_CARD, 1], [MEGAPHONE, 1]], { limit_nums: 1, limit_type: 1 }),
  pack(82002, '好运穗贝', diamond, 20, [[CRYSTALS, 30], [DOUBLE_CARD, 1]], { limit_nums: 1, limit_type: 1 }),
];
