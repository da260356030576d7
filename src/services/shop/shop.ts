import { ShopPayHelper } from '../pay/ShopPayHelper.ts';
import { ShopManager } from './ShopManager.ts';
import { shopHelper } from './shopHelper.ts';
import { shopService } from './shopService.ts';

/** The single instances of buying and paying, in the order in which the managers are to be woken. */
export const createShop = () => ({
  shopService,
  shopHelper,
  shopPayHelper: new ShopPayHelper(),
  shopManager: new ShopManager(),
});
