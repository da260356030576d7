import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { battleLine } from '../net/BattleLine.ts';
import { E_ITEM_TYPE, SONG_JING } from './itemConfig.ts';

/** Something that the player has in the battle rooms; `endtime` in seconds, 0 for what doesn't run out. */
export interface Goods {
  id: number;
  num: number;
  endtime: number;
}

/** The id under which windows hear that the player has got items, or used them up. */
export const ITEMS_CHANGED = 520;

/** What the battle rooms' server keeps of the player. */
export class RoleData {
  backpack: Goods[] = [];
  /** The kind of item that he looked at last. */
  itemType: number = E_ITEM_TYPE.JIAN_MIAN;

  /** What he has earned while the line was down, and who he was. */
  private earned: { name: string; req: string; uid: number }[] = [];

  /** The line stands. */
  sendObtainMyMsg(): void {
    battleLine.send('C2s_Obtain_my_msg');
    for (const { uid, ...bonus } of this.earned.splice(0)) {
      if (uid === globalData.myUid) battleLine.send('C2s_Event_bonus', bonus);
    }
  }

  /** He has earned something; `req` says what, as JSON. An advertisement may well outlast the line. */
  sendEventBonus(name: string, req: string): void {
    const bonus = { name, req };
    if (!battleLine.send('C2s_Event_bonus', bonus)) this.earned.push({ ...bonus, uid: globalData.myUid });
  }

  saveMyMsg({ db_info }: { db_info: { backpack: Goods[] } | null }): void {
    this.backpack = db_info?.backpack ?? [];
  }

  /** Coins are told of, but are no part of the bag unless they were from the beginning. */
  syncGoods({ goods_list }: { goods_list: readonly Goods[] }): void {
    for (const goods of goods_list) {
      const isKnown = this.backpack.some(({ id }) => id === goods.id);
      this.backpack = this.backpack.map((own) => (own.id === goods.id ? goods : own));
      if (!isKnown && goods.id !== SONG_JING) this.backpack.push(goods);
    }
  }

  /** Of these items the ones that he has. */
  getBackpackInfoByID(ids: readonly number[]): Map<number, Goods> {
    return new Map(this.getBackpackList().data.flatMap((own) => (ids.includes(own.id) ? [[own.id, own]] : [])));
  }

  /** What has run out stays in the bag until the server empties it. */
  getBackpackList(): { ret: number; data: Goods[] } {
    const now = serverTime.now() / 1000;
    return { ret: 1, data: this.backpack.filter(({ num, endtime }) => num > 0 && (!endtime || endtime > now)) };
  }
}
