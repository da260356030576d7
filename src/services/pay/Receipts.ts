import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { log } from '../../engine/log.ts';
import { request } from '../../net/request.ts';
import { type ret_msg, SUCCESS } from '../../net/shell/ShellCalls.ts';
import { uploadAnalysis_v2 } from './analytics.ts';
import type { Purchase, Store } from './stores.ts';

/** Sends a store's receipts to the server, and completes each purchase once the server has accepted its receipt. */
export class Receipts {
  private callbackID = 0;
  /** The tokens of the purchases, by the callback number that was sent to the server. */
  private readonly callbackArr = new Map<number, string>();
  /** A purchase that was reported before the login. */
  private earlyPurchase: Purchase | null = null;

  constructor(private readonly store: Store) {}

  /** Sends the receipt of a purchase. The server reports the result in a push message, see `onChecked`. */
  async submit(purchase: Purchase): Promise<void> {
    const { store } = this;
    // The server sends this number back with the result. The token is then needed to complete the purchase.
    const callback = ++this.callbackID;
    const data = JSON.stringify(store.receipt(purchase, callback));
    this.callbackArr.set(callback, store.token(purchase));

    const [eventBefore, eventAfter] = store.analyticsEvents ?? [];
    if (eventBefore) uploadAnalysis_v2(eventBefore);
    const response = await request(Hall.submitReceipt, { pay_type: AppConfig.ApkID, data });
    if (eventAfter) uploadAnalysis_v2(eventAfter, { err_id: response?.err_id || -1 });
  }

  /**
   * Called when the server has checked a receipt. If it was refused, the purchase stays open and is reported again
   * after the next login.
   */
  onChecked(result: { ret: number; callback: number }): void {
    if (!successOrNull(result)) return;

    const { callback } = result;
    const token = this.callbackArr.get(callback);
    if (token === undefined) {
      log.info('暂无支付回调数据');
      return;
    }

    this.callbackArr.delete(callback);
    this.store.end(token);
  }

  onLogin(): void {
    this.store.requestUnfinished();

    const { earlyPurchase } = this;
    this.earlyPurchase = null;
    if (earlyPurchase) void this.submit(earlyPurchase);
  }

  /** Called when the shell (the native app around the client) reports a purchase that no code is waiting for. */
  onShellMessage({ type, code, data }: ret_msg): void {
    const isPurchase = type === this.store.message && code === SUCCESS;
    if (!isPurchase) return;

    const purchase = { ...data, code };
    if (globalData.loginState) void this.submit(purchase);
    else this.earlyPurchase = purchase;
  }
}
