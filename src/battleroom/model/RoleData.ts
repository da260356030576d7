import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { battleServer } from '../net/schema.ts';
import { E_ITEM_TYPE, SONG_JING } from './itemConfig.ts';

/** An item that the player has in the battle rooms. `endtime` is in seconds; 0 means that it doesn't expire. */
export interface Goods {
  id: number;
  num: number;
  endtime: number;
}

/** The data that the battle rooms' server stores about the player. */
export class RoleData {
  backpack: Goods[] = [];
  /** The kind of item that the player looked at last. */
  itemType: number = E_ITEM_TYPE.JIAN_MIAN;

  /** Bonuses that players have earned while disconnected, with the id of each player. */
  private pendingBonuses: { name: string; req: string; uid: number }[] = [];

  /** Called when the connection is established. */
  sendObtainMyMsg(): void {
    battleConnection.send(battleServer.C2s_Obtain_my_msg);
    for (const { uid, ...bonus } of this.pendingBonuses.splice(0)) {
      if (uid === globalData.myUid) battleConnection.send(battleServer.C2s_Event_bonus, bonus);
    }
  }

  /**
   * Reports that the player has earned something; `req` describes it as JSON. If the connection was lost, for example
   * during an advertisement, the report is sent later.
   */
  sendEventBonus(name: string, req: string): void {
    const bonus = { name, req };
    if (!battleConnection.send(battleServer.C2s_Event_bonus, bonus))
      this.pendingBonuses.push({ ...bonus, uid: globalData.myUid });
  }

  /**
   * Fetches the player's items. If the player is still signing in, waits until that is done. Returns null if the request
   * failed.
   */
  async fetchBackpack(): Promise<readonly Goods[] | null> {
    const { C2s_Obtain_my_msg, C2s_Rsp_Obtain_my_msg } = battleServer;
    const isReceived = await battleConnection.request(C2s_Obtain_my_msg, {}, C2s_Rsp_Obtain_my_msg);
    return isReceived ? this.backpack : null;
  }

  saveMyMsg({ db_info }: { db_info: { backpack: Goods[] } | null }): void {
    this.backpack = db_info?.backpack ?? [];
  }

  /** Stores items whose number has changed. */
  syncGoods({ goods_list }: { goods_list: readonly Goods[] }): void {
    for (const goods of goods_list) {
      const isInBag = this.backpack.some(({ id }) => id === goods.id);
      if (isInBag) this.backpack = this.backpack.map((ownedItem) => (ownedItem.id === goods.id ? goods : ownedItem));
      // Coins are reported as well, but they only belong to the bag if they were in it from the beginning.
      else if (goods.id !== SONG_JING) this.backpack.push(goods);
    }
  }

  /** Returns those of the given items that the player has, by id. */
  getBackpackInfoByID(ids: readonly number[]): Map<number, Goods> {
    const ownedItems = this.getBackpackList().data.filter(({ id }) => ids.includes(id));
    return new Map(ownedItems.map((item) => [item.id, item]));
  }

  /** Returns the player's items. Expired ones stay in the bag until the server removes them, so they are left out. */
  getBackpackList(): { ret: number; data: Goods[] } {
    const now = serverTime.now() / 1000;
    return { ret: 1, data: this.backpack.filter(({ num, endtime }) => num > 0 && (!endtime || endtime > now)) };
  }
}
