import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { ShopType } from '../../core/constants/shopGoods.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { announceSilence } from '../../net/messages/silence.ts';
import type { ret_msg } from '../../net/shell/ShellCalls.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { me } from '../player/me.ts';
import { allowPay } from './allowPay.ts';
import { clientData } from './customerService.ts';
import { ChannelPayType, type PaymentOrder } from './order.ts';
import { type Store, stores } from './stores.ts';

/** The response of a payment SDK. Code "0" is success. */
export type Outcome = { code: string; error?: unknown; [field: string]: unknown };

/** How orders are paid on one platform. */
export interface Channel {
  payType: ChannelPayType;
  /** How long the screen stays covered at most while the payment starts, in seconds; 0 for no cover. */
  patience: number;
  /** Whether the screen stays covered after the order was placed. */
  staysCovered?: boolean;
  /** What the platform needs to know about the order. It is added to the order's `param`. */
  fields(order: PaymentOrder): object;
  /** Returns false if nothing may be sold on this platform at the moment. */
  isOpen?(): boolean;
  /**
   * Called before anything is ordered, for example to let the player choose how to pay. Nothing is ordered unless it
   * calls `place`.
   */
  choose?(order: PaymentOrder, place: (payType: ChannelPayType) => void): void;
  /** Returns the SDK's name for the analytics. If missing, the payment doesn't use an SDK. */
  sdk?(payType: ChannelPayType): string;
  /**
   * True if the platform charges the player without any help from the client. An order may then be paid even if the
   * client never received the server's response to it.
   */
  isPaidByServer?: boolean;
  /** Starts the payment with the data that the server has sent about the order. */
  pay(order: PaymentOrder, data: string, payType: ChannelPayType): Promise<Outcome | undefined>;
  /** Messages for the player if the payment fails, by code; "else" is for all other codes. */
  failures?(payType: ChannelPayType): Record<string, string>;
  /** Only set if purchases aren't complete until the server has checked their receipts. */
  store?: Store;
  /** Called when something that was paid for has been delivered. */
  delivered?(): void;
}

const { DEFAULT, IOS, WECHAT, ALIPAY } = ChannelPayType;

const currentApkId = () => AppConfig.ApkID;
const currentOpenId = () => hub.loginService.getOpenId();
const channelFields = () => ({ payAppId: AppConfig.channelAppId });

const callSdk = (data: object): Promise<Outcome> => hub.GSdkHelper.callQDPay(data);

/** A distributor's SDK. By default, it receives the order's data unchanged. */
const distributorChannel = (name: string, fields: Channel['fields'], overrides: Partial<Channel> = {}): Channel => ({
  payType: DEFAULT,
  patience: 10,
  fields,
  sdk: () => name,
  pay: (_order, data) => callSdk(JSON.parse(data)),
  ...overrides,
});

export const channels = {
  /**
   * For the mini-game, except on iOS. The platform gets the order from the server, so the client has nothing to do.
   * Also used for test payments in browsers.
   */
  wxMidasPayment: {
    payType: DEFAULT,
    patience: 5,
    isPaidByServer: true,
    fields: () => ({
      is_sandbox: 0,
      openid: currentOpenId(),
      apkid: currentApkId(),
      wechat_game_index: AppConfig.wechat_game_index,
    }),
    pay: async ({ goods_id, ended }, data) => {
      // Only builds for development and tests contain this form.
      if (env.testBuild) {
        showForm('UiTestCashier', goods_id, data, ended);
      }
      return undefined;
    },
  },

  /** The page in which the game is embedded takes the payment. */
  h5Payment: {
    payType: DEFAULT,
    patience: 0,
    fields: () => ({ openid: currentOpenId(), apkid: currentApkId() }),
    pay: async ({ goods_id, ended }, data) => {
      const goods = D.shopGoods[goods_id];
      const order = {
        mchOrderId: JSON.parse(data).order_id,
        goodsId: `${goods_id}`,
        totalPrice: goods?.goods_price ?? 0,
        mchId: AppConfig.mchId,
        appId: AppConfig.appId,
        unionId: hub.loginService.getUnionId(),
        idType: 'unionId',
        goodsNum: 1,
        goodsTitle: goods?.goods_name ?? '',
        token: hub.loginService.getSessionKey(),
      } as const;

      const success = () => log.info('h5 pay success');
      const fail = () => {
        log.info('h5 pay fail');
        ended?.();
      };
      hub.Gh5Sdk.addOrder(order, { success, fail });

      return undefined;
    },
    delivered: () => hub.Gh5Sdk.receivedGoods(),
  },

  /** The goods are sold in the chat with customer service. The client doesn't place an order in the hall. */
  KeFuPayment: {
    payType: DEFAULT,
    patience: 0,
    fields: () => ({}),
    isOpen: allowPay,
    choose: (order) => void hub.shopManager.iosPay({ ...order, client_data: clientData(order) }),
    pay: async () => undefined,
  },

  ApplePayment: {
    payType: IOS,
    patience: 20,
    staysCovered: true,
    fields: channelFields,
    sdk: () => 'Apple',
    pay: async ({ goods_id, other_data }, orderId) => {
      const kinds: Record<number, string | undefined> = { [ShopType.Xianbean]: 'A1', [ShopType.Goldbean]: 'A2' };
      const shopId = D.shopGoods[goods_id]?.shop_id ?? 0;
      const request = { price: `${other_data.real_price / 100}`, orderId, type: kinds[shopId] ?? 'B' };

      // Don't use `callApplePay`, which drops the store's details about a failure.
      const { code, data } = await new Promise<ret_msg>((resolve) => hub.GSdkHelper.CallSDK('3002', request, resolve));
      return { ...data, code };
    },
    failures: () => ({ 2: '用户取消支付', 4: '未获取到商品信息', else: '苹果服务器异常，请稍后再试' }),
    store: stores.ios,
  },

  /** For the app that the game's own maker distributes. The player chooses how to pay. */
  VarnockPayment: {
    payType: WECHAT,
    patience: 10,
    fields: () => ({ apkid: currentApkId() }),
    choose: ({ goods_id, other_data, ended }, place) => {
      showForm('PayCashDialog', place, goods_id, other_data.real_price, ended);
    },
    sdk: (payType) => (payType === ALIPAY ? 'alipay' : 'wechat'),
    pay: (_order, data, payType) =>
      payType === ALIPAY
        ? hub.GSdkHelper.callAliPayPay({ jsonstr: data })
        : hub.GSdkHelper.callWechatPay(JSON.parse(data)),
    failures: (payType) => {
      const app = payType === ALIPAY ? '支付宝' : '微信';
      return { 1: `您还没有安装${app},请安装${app}后再来完成支付`, 2: '支付已取消' };
    },
  },

  VIVOPayment: distributorChannel('vivo', () => ({ ...channelFields(), openid: currentOpenId() })),
  OppoPayment: distributorChannel('oppo', channelFields),

  YYBPayment: distributorChannel('YYB', () => {
    const { appid, openId, openkey, pf, pfkey, loginType, debug } = hub.GSdkHelper.getYybPayData();
    const port = { 0: '1', 1: '2' }[AppConfig.ENV] ?? '0';
    return { payAppId: appid, openid: openId, openkey, pf, pfkey, loginType, debug, zoneid: '1', port };
  }),

  QihooPayment: distributorChannel('Qihoo', () => ({ qihooid: hub.loginService.last_login_data?.user_name ?? '' })),

  DouYuPayment: distributorChannel('Douyu', douyuFields, {
    pay: (order, data) => callSdk({ ...JSON.parse(data), ...douyuFields(order) }),
  }),

  DouyinPayment: distributorChannel(
    'Douyin',
    () => ({ apkid: currentApkId(), payjson: { appid: AppConfig.channelAppId, sdk_Open_Id: me().name } }),
    {
      pay: async (_order, data) => {
        await announceSilence();
        return callSdk(JSON.parse(data));
      },
    },
  ),

  HuaWeiPayment: distributorChannel('HuaWei', channelFields, {
    pay: (_order, data) => hub.GSdkHelper.callQDHuaweiPay(JSON.parse(data)),
    store: stores.huawei,
  }),
} satisfies Record<string, Channel>;
export type ChannelName = keyof typeof channels;

function douyuFields({ goods_id, other_data }: PaymentOrder): object {
  return {
    apkId: currentApkId(),
    area_id: globalData.myUid,
    amount: other_data.real_price,
    title: D.shopGoods[goods_id]?.goods_name ?? '',
    role_name: me().name,
  };
}
