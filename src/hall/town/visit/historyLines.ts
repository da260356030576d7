import { D } from '../../../core/config/D.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';

/** How much somebody has won, by his place among those who won most. */
const AMOUNTS: Record<number, string | undefined> = { 1: '最多', 2: '极多', 3: '大量', 4: '很多', 5: '较多' };
const amountAt = (rank: number): string => (rank < 0 ? '很多' : (AMOUNTS[rank] ?? '一些'));

/** What was between the two players, the newest news of the page first on which the other one was found. */
export function historyLines(page: number, rank: number, town: TargetTown): string[] {
  const { roomid, att_count_all, att_count_suss, tuxi_count, tuxi_hammer } = town;
  const won = (place: number) => (roomid < 0 ? '' : `该玩家最近赢了你${amountAt(place)}${whereBroke(roomid)}！`);
  const attacked = `该玩家最近攻击了你${att_count_all}次，拆了你${att_count_suss}个房子！`;
  const raided = `该玩家最近突袭了你${tuxi_count}次，总共获得了${tuxi_hammer}个锤子！`;
  const ifAttacked = att_count_all > 0 ? attacked : '';
  const ifRaided = tuxi_count > 0 ? raided : '';
  const pages = [
    [won(rank), ifAttacked || ifRaided],
    [attacked, won(-1) || ifRaided],
    [raided, won(-1) || ifAttacked],
  ];
  return (pages[page] ?? []).filter((line) => line);
}

/** The room in which the player lost his last coins. */
function whereBroke(roomid: number): string {
  const { rulename, roomname } = D.roomRule[roomid] ?? {};
  return rulename && roomname ? `，并在【${rulename}-${roomname}】中将你打破产` : '';
}
