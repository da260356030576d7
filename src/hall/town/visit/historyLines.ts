import { D } from '../../../core/config/D.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import { FriendList } from '../service/friends.ts';

/** Words for how much the other player has won, by their rank among those who have won most. */
const AMOUNTS: Record<number, string | undefined> = { 1: '最多', 2: '极多', 3: '大量', 4: '很多', 5: '较多' };
/** Rank of a player who wasn't found in the list of those who have won most. */
const NO_RANK = -1;
const amountAt = (rank: number): string => (rank < 0 ? '很多' : (AMOUNTS[rank] ?? '一些'));

/**
 * Returns texts about what the other player has recently done to this player, such as attacks and raids. If the player
 * has chosen the town in the list of attackers, for example, the first text is about attacks.
 */
export function historyLines(page: number, rank: number, town: TargetTown): string[] {
  const {
    att_count_all: attacks,
    att_count_suss: destroyedHouses,
    tuxi_count: raids,
    tuxi_hammer: takenHammers,
    roomid: bankruptcyRoom,
  } = town;

  const attackText = `该玩家最近攻击了你${attacks}次，拆了你${destroyedHouses}个房子！`;
  const raidText = `该玩家最近突袭了你${raids}次，总共获得了${takenHammers}个锤子！`;
  // The rank says how much the other player has won only if it is their rank in the list of winners.
  const amount = amountAt(page === FriendList.WINNERS ? rank : NO_RANK);

  // Each of these is null if it hasn't happened.
  const win = bankruptcyRoom >= 0 ? `该玩家最近赢了你${amount}${bankruptcyText(bankruptcyRoom)}！` : null;
  const attack = attacks > 0 ? attackText : null;
  const raid = raids > 0 ? raidText : null;

  // There is room for two texts: one that belongs to the list, and one about something else.
  let lines: (string | null)[] = [];
  if (page === FriendList.WINNERS) lines = [win, attack ?? raid];
  if (page === FriendList.ATTACKERS) lines = [attackText, win ?? raid];
  if (page === FriendList.RAIDERS) lines = [raidText, win ?? attack];
  return lines.filter((line) => line !== null);
}

/** Text naming the room in which the player lost their last coins; empty if there is none. */
function bankruptcyText(roomid: number): string {
  const { rulename, roomname } = D.roomRule[roomid] ?? {};
  return rulename && roomname ? `，并在【${rulename}-${roomname}】中将你打破产` : '';
}
