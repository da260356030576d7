import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { log } from '../../engine/log.ts';
import { request } from '../../net/request.ts';
import { type ret_msg, SUCCESS } from '../../net/shell/ShellCalls.ts';
import { uploadAnalysis_v2 } from './analytics.ts';
import type { Purchase, Store } from './stores.ts';

/** Shows a store's receipts to the server, and ends each purchase once the server has agreed. */
export class Receipts {
  private callbackID = 0;
  /** By the number under which the server was told. */
  private readonly callbackArr = new Map<number, string>();
  /** Came before the login. */
  private early: Purchase | null = null;

  constructor(private readonly store: Store) {}

  async show(purchase: Purchase): Promise<void> {
    const { store } = this;
    const callback = ++this.callbackID;
    const data = JSON.stringify(store.receipt(purchase, callback));
    this.callbackArr.set(callback, store.token(purchase));
    const [before, after] = store.reports ?? [];
    if (before) uploadAnalysis_v2(before);
    const reply = await request(119010, { pay_type: AppConfig.ApkID, data });
    if (after) uploadAnalysis_v2(after, { err_id: reply?.err_id || -1 });
  }

  /** The server has checked a receipt. One that it refuses stays open, and comes again after the next login. */
  onChecked({ ret, callback }: { ret: number; callback: number }): void {
    if (ret !== 1) return;
    const token = this.callbackArr.get(callback);
    if (token === undefined) return void log.info('暂无支付回调数据');
    this.callbackArr.delete(callback);
    this.store.end(token);
  }

  onLogin(): void {
    this.store.askUnfinished();
    const { early } = this;
    this.early = null;
    if (early) void this.show(early);
  }

  /** The shell tells of a purchase that nobody waits for. */
  onShellMessage({ type, code, data }: ret_msg): void {
    if (type !== this.store.message || code !== SUCCESS) return;
    const purchase = { ...data, code };
    if (globalData.loginState) void this.show(purchase);
    else this.early = purchase;
  }
}
