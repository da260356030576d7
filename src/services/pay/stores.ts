import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Base64Util } from '../../core/text/Base64Util.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';

/** What a store says of a purchase. */
export type Purchase = Record<string, any>;

/** An app store whose purchases stay open until they are ended. */
export interface Store {
  /** Of the shell's message about a purchase from an earlier run. */
  message: string;
  /** Has the shell tell of such purchases. */
  askUnfinished(): void;
  /** By which the purchase is ended. */
  token(purchase: Purchase): string;
  end(token: string): void;
  /** What the server needs to check it; `callback` comes back with the answer. */
  receipt(purchase: Purchase, callback: number): object;
  failed(purchase: Purchase): void;
  /** Raised before and after the server is told. */
  reports?: [before: string, after: string];
}

export const stores = {
  ios: {
    message: '3002',
    askUnfinished: () => hub.GSdkHelper.getIOSBuDan(),
    token: ({ orderId }) => orderId,
    end: (orderId) => void hub.GSdkHelper.endApplePay({ orderId }),
    receipt: (purchase, callback) => ({
      order_id: purchase.orderId,
      receipt: purchase.transactionReceiptStr,
      callback,
      transaction: purchase.transactionIdentifierStr,
      apk_id: AppConfig.ApkID,
    }),
    failed: ({ code, orderId = '' }) =>
      hub.GExceptionReport.TRACKBACK('IOS_PAY_RESULT', {
        channel: 'IOS',
        result: '',
        reason: 'IOS支付失败',
        code,
        uid: `${globalData.myUid}`,
        orderId,
      }),
    reports: ['c_119010_start', 'c_119010_end'],
  },
  huawei: {
    message: '3008',
    askUnfinished: () => hub.GSdkHelper.gethuaweiBuDan(),
    token: ({ apppurchasedata }) => JSON.parse(Base64Util.base64_decode(apppurchasedata)).purchaseToken,
    end: (purchaseToken) => void hub.GSdkHelper.endHuaweiPay({ purchaseToken }),
    receipt: ({ purchasedatasign, apppurchasedata }, callback) => ({
      purchasedatasign,
      apppurchasedata,
      payAppId: AppConfig.channelAppId,
      callback,
    }),
    failed: () => log.info('callQDHuaweiPay 失败'),
  },
} satisfies Record<string, Store>;
