import { D, rowsOf } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import type { DefaultAddr, ExchangeRecord } from '../../../core/wire/hall/exchange.ts';
import { Hall, type HallReply } from '../../../core/wire/hallMessages.ts';
import type { Stop } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { PopType } from '../../../services/player/rewards/UiPropRewards.ts';
import { isShipped } from './awards.ts';

declare module '../../../hub.ts' {
  interface Hub {
    duihuanManager: DuihuanManager;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    duihuan_address_close: [];
    duihuan_layer_update: [];
  }
}

type ExchangeReply = HallReply<'exchangePrize'>;

interface Prize {
  prize_id: number;
}

/** Requests a prize by the item it contains instead of by its prize ID. */
interface Item {
  itemId: number;
}

/** What `prize_id` refers to in a request. */
const IdKind = { PRIZE: 0, ITEM: 1 } as const;

/** Either `prize` or `item` says what the player wants. */
interface Exchange {
  prize: Prize | null;
  item: Item | null;
  address: DefaultAddr | null;
  /** 1 if the server should send the push message that shows the reward, 0 if the caller shows the reward itself. */
  window_flag: number;
  multiple: number;
}

/** Exchanges the player's items for prizes, and keeps the list of prizes. */
export class DuihuanManager {
  /** The page of prizes that the exchange window shows, counting from 1. */
  pageIndex = 1;
  /** Id of the selected prize. */
  prize_id_now = 0;
  /** Prizes by page, then by prize ID. */
  duihuanMap = new Map<number, Map<number, ExchangeRecord>>();
  default_addr: DefaultAddr | null = null;
  private readonly exchanges = new OneAtATime();

  wake(): Stop {
    return eventMananger.AddListener(EventName.on_account_change, () => this.reset());
  }

  /** Loads the list of prizes. Returns null if the request failed; the previous list is kept then. */
  async getDuihuanShopList(): Promise<HallReply<'getPrizes'> | null> {
    const response = successOrNull(await request(Hall.getPrizes));
    if (!response) return null;

    this.default_addr = response.default_addr ?? null;
    this.duihuanMap = new Map();
    for (const record of response.award_list) {
      const page = D.awardList[record.prize_id]?.page_id;
      if (!page) {
        log.debug('awardList has no row', record.prize_id);
        continue;
      }

      const prizes = this.duihuanMap.get(page) ?? new Map<number, ExchangeRecord>();
      prizes.set(record.prize_id, record);
      this.duihuanMap.set(page, prizes);
    }

    return response;
  }

  /**
   * Exchanges a prize. Returns null if the exchange was refused (the player sees the reason), if its result is unknown,
   * or if another exchange is still running.
   */
  async duihuan(
    prize: Prize | null,
    item: Item | null = null,
    address: DefaultAddr | null = null,
    window_flag = 0,
    multiple = 1,
  ): Promise<ExchangeReply | null> {
    const response = await this.requestPrize({ prize, item, address, window_flag, multiple });
    const exchange = successOrNull(response);
    if (!exchange) this.errTips(response?.err_id);
    return exchange;
  }

  /** Shows the message for an error code; returns false if there is none. */
  errTips(err_id?: number): boolean {
    const message = D.errorCode[err_id ?? 0]?.errorInfo;
    if (message) hub.UiToast.showToast(message, 2);
    return !!message;
  }

  async saveAddress(address: DefaultAddr): Promise<HallReply<'saveAddress'> | null> {
    const response = successOrNull(await request(Hall.saveAddress, { address }));
    if (response) this.default_addr = address;
    return response;
  }

  /** Exchanges a prize, shows the result and refreshes the list of prizes. */
  async opDuihuan(address: DefaultAddr | null, prize: Prize | null, item: Item | null = null): Promise<void> {
    if (this.exchanges.isBusy) return;
    if (address) this.default_addr = address;

    const response = await this.requestPrize({ prize, item, address, window_flag: 0, multiple: 1 });
    const exchange = successOrNull(response);
    if (exchange) this.showReward(exchange, prize, item);
    else if (response) this.showRefusal(response.err_id);
    // Without a response, nothing is shown here, because the player has already been told that the result is unknown.

    eventMananger.sendEvent(EventName.duihuan_address_close);
    await this.getDuihuanShopList();
    eventMananger.sendEvent(EventName.duihuan_layer_update);
  }

  private async requestPrize(exchange: Exchange): Promise<ExchangeReply | null> {
    const { prize, item, address, window_flag, multiple } = exchange;
    const prize_id = item?.itemId ?? prize!.prize_id;
    const fromType = item ? IdKind.ITEM : IdKind.PRIZE;
    const fields = { prize_id, fromType, address: address ?? undefined, window_flag, multiple };
    return this.exchanges.run(() => request(Hall.exchangePrize, fields, { spends: true }));
  }

  private showRefusal(err_id?: number): void {
    const hasMessage = this.errTips(err_id);
    if (!hasMessage) hub.UiToast.showToast('换购已达上限');
  }

  private showReward({ reward }: ExchangeReply, prize: Prize | null, item: Item | null): void {
    // If the player has requested an item, find the prize that contains it.
    const award = item
      ? rowsOf(D.awardList).find(({ item_id }) => item_id === item.itemId)
      : D.awardList[prize!.prize_id];

    // A prize that is sent by post isn't among the items that the player has received.
    if (award && isShipped(award)) {
      const shippedPrize = { prop_id: award.item_id, prop_num: award.item_num };
      hub.UiPropRewards.showProp({ props: [shippedPrize] }, PopType.realReward);
      return;
    }

    hub.UiPropRewards.showProp({ props: reward });
  }

  private reset(): void {
    this.duihuanMap = new Map();
    this.default_addr = null;
    this.pageIndex = 1;
    this.prize_id_now = 0;
  }
}
