import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Base64Util } from '../../core/text/Base64Util.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';

/** What a store reports about a purchase. */
export type Purchase = Record<string, any>;

/** An app store that keeps reporting a purchase until the client marks it as completed. */
export interface Store {
  /**
   * Type of the message with which the shell (the native app around the client) reports a purchase that hasn't been
   * completed yet.
   */
  message: string;
  /** Makes the shell report purchases that haven't been completed yet. */
  requestUnfinished(): void;
  /** Returns the token that identifies the purchase when it is completed. */
  token(purchase: Purchase): string;
  end(token: string): void;
  /** Returns the data that the server needs to check the purchase. The server sends `callback` back with the result. */
  receipt(purchase: Purchase, callback: number): object;
  failed(purchase: Purchase): void;
  /** Analytics events, sent before and after the receipt is sent to the server. */
  analyticsEvents?: [before: string, after: string];
}

export const stores = {
  ios: {
    message: '3002',
    requestUnfinished: () => hub.GSdkHelper.getIOSBuDan(),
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
    analyticsEvents: ['c_119010_start', 'c_119010_end'],
  },
  huawei: {
    message: '3008',
    requestUnfinished: () => hub.GSdkHelper.gethuaweiBuDan(),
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
