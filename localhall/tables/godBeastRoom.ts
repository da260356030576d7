import type { TableRows } from '../resources.ts';
import { BEAST_RULES } from './helpInfo.beasts.ts';

/**
 * `ticketsType` and `ticketsCounts` are the prices of the three hands. `recv` says what it costs to claim the coins won
 * there (kind and amount), then by how much they can be multiplied at the end, and for how many diamonds. The prices
 * aren't higher than what the shop charges for the coins that players win on average.
 */
const pricesFor = (base: number) => ({
  ticketsType: [0, 0, 2],
  ticketsCounts: [0, 0, base / 100],
  recv: [0, 0, 2, base / 50] as [type: number, cost: number, times: number, timesCost: number],
});
const common = { gameid: 4115, player_count: 2, roomrule: [], keyItemNum: 3, validTime: 7200, helpinfo: BEAST_RULES };

function room(level: number, beast: string, name: string, base: number, found: string) {
  return {
    ...common,
    ...pricesFor(base),
    roomid: 2000 + level,
    roomname: `${name}宝藏`,
    keyItemId: 910 + level,
    godBeastLv: level,
    roompic: `art://beast-${beast}`,
    roomclosepic: `art://beast-${beast}`,
    keyinfo: `在${found}赢牌，就能得到${name}的钥匙`,
    opendes: `${name}醒来了！三局之内赢得的金币都归你`,
    base,
    MaxCoins: 200 * base,
  };
}

/** Once a player has collected the key items, a room is open for `validTime` seconds and a limited number of hands. */
export const godBeastRoom = {
  id: 'roomid',
  rows: [
    room(1, 'tortoise', '玄武', 500, '大众麻将高级场和血流成河中级场'),
    room(2, 'tiger', '白虎', 100, '二人麻将新手场'),
    room(3, 'phoenix', '朱雀', 200, '元素血流新手场'),
    room(4, 'dragon', '青龙', 1000, '二人麻将和元素血流的中级场'),
  ],
} satisfies TableRows<'godBeastRoom'>;
