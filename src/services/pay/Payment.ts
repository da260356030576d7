import { successOrNull, successOrShowFailure } from '../../core/tools/replies.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { type ret_msg, SUCCESS } from '../../net/shell/ShellCalls.ts';
import { uploadAnalysis, uploadAnalysis_v2 } from './analytics.ts';
import { type Channel, type ChannelName, channels, type Outcome } from './channels.ts';
import type { ChannelPayType, PaymentOrder } from './order.ts';
import { Receipts } from './Receipts.ts';

/** Error code that isn't shown, because the platform has already told the player. */
const ALREADY_SHOWN = 201001;

/** Creates orders on the server and takes the money through the platform. The goods arrive with a push message. */
export class Payment {
  private readonly channel: Channel;
  private readonly receipts: Receipts | null;
  private hideWaiting: Stop = () => {};

  constructor(name: ChannelName) {
    this.channel = channels[name];
    this.receipts = this.channel.store ? new Receipts(this.channel.store) : null;
  }

  placeOrder(order: PaymentOrder): void {
    const { isOpen, choose, payType } = this.channel;
    if (isOpen?.() === false) {
      order.ended?.();
      return;
    }

    uploadAnalysis(order);
    if (choose) choose(order, (chosenPayType) => void this.order(order, chosenPayType));
    else void this.order(order, payType);
  }

  /** Creates the order on the server and, if that succeeds, starts the payment. */
  private async order(order: PaymentOrder, pay_type: ChannelPayType): Promise<void> {
    const { goods_id, act_id = 0, act_type = 0, target_id = 0, param } = order;
    const { patience, staysCovered, fields } = this.channel;
    if (patience) this.hideWaiting = hub.UiWaiting.showWaiting('充值中...', patience);

    const other_data = JSON.stringify({ ...param, ...fields(order) });
    uploadAnalysis_v2('c_reqorder_start', { goodid: goods_id });
    const response = await request(Hall.placeOrder, { act_id, act_type, goods_id, pay_type, target_id, other_data });
    // Null without a response. Some servers leave out the code if the order was placed.
    const err_id = response && (response.err_id ?? 0);
    uploadAnalysis_v2('c_reqorder_end', { goodid: goods_id, err_id });

    const placedOrder = successOrNull(response);
    if (!placedOrder) {
      this.hideWaiting();
      this.handleMissingOrder(order, response);
      return;
    }

    if (!staysCovered) this.hideWaiting();
    return this.payOrder(order, placedOrder.data, pay_type);
  }

  /** Called if the server has refused the order or hasn't responded. */
  private handleMissingOrder(order: PaymentOrder, response: HallReply<'placeOrder'> | null): void {
    // Without a response, the order may still exist. If the platform can charge the player without the client, the
    // order may still be paid, so don't report it as ended.
    const mayBePaid = !response && this.channel.isPaidByServer;
    if (!mayBePaid) order.ended?.();
    if (response?.err_id !== ALREADY_SHOWN) successOrShowFailure(response);
  }

  /** Starts the payment. `data` is what the platform needs to know about the order. */
  async payOrder(order: PaymentOrder, data: string, payType = this.channel.payType): Promise<void> {
    const { sdk, pay } = this.channel;
    try {
      // Only platforms with an SDK report the outcome here.
      if (sdk) await this.payWithSdk(order, data, payType, sdk(payType));
      else await pay(order, data, payType);
    } catch (error) {
      this.hideWaiting();
      // Log only the error's name, because its message could quote the order's data.
      log.error('payment', (error as Error).name);
    }
  }

  /** Pays through the platform's SDK, handles the outcome, and reports both steps for analysis. */
  private async payWithSdk(order: PaymentOrder, data: string, payType: ChannelPayType, sdkName: string): Promise<void> {
    const details = { paytype: sdkName, goodid: order.goods_id };
    uploadAnalysis_v2('c_callPaySdk_start', details);

    const outcome = await this.channel.pay(order, data, payType);
    if (!outcome) return;

    const { code, error } = outcome;
    const errorDetails = error === undefined ? {} : { errinfo: error };
    uploadAnalysis_v2('c_callPaySdk_end', { ...details, code, ...errorDetails });

    const hasFailed = code !== SUCCESS;
    if (hasFailed) order.ended?.();
    this.handleOutcome(outcome, payType);
  }

  /** Called when the SDK has reported the result of the payment. If it has failed, the player sees the reason. */
  private handleOutcome(outcome: Outcome, payType: ChannelPayType): void {
    const { failures, store } = this.channel;
    if (outcome.code === SUCCESS) {
      void this.receipts?.submit(outcome).then(() => this.hideWaiting());
      return;
    }

    this.hideWaiting();

    const reasons = failures?.(payType) ?? {};
    const reason = reasons[outcome.code] ?? reasons.else;
    if (reason) hub.UiToast.showToast(reason, 2);

    store?.failed(outcome);
  }

  // ---- events, passed on by `shopPayHelper`

  on_deal_hallmsg(id: number, message: unknown): void {
    if (id === Hall.purchaseDelivered.id) {
      this.hideWaiting();
      this.channel.delivered?.();
    }
    if (isPush(Hall.receiptChecked, id, message)) this.receipts?.onChecked(message);
  }

  on_sys_login(): void {
    this.receipts?.onLogin();
  }

  on_platform_msg(message: ret_msg): void {
    this.receipts?.onShellMessage(message);
  }
}
