import { ShopPayHelper } from '../pay/ShopPayHelper.ts';
import { ShopManager } from './ShopManager.ts';
import { shopHelper } from './shopHelper.ts';
import { shopService } from './shopService.ts';

/** Creates the services and managers for buying and paying, in the order in which the managers must be started. */
export const createShopServices = () => ({
  shopService,
  shopHelper,
  shopPayHelper: new ShopPayHelper(),
  shopManager: new ShopManager(),
});
