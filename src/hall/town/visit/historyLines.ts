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

  const hasWon = bankruptcyRoom >= 0;
  const winText = (winnerRank: number) => `该玩家最近赢了你${amountAt(winnerRank)}${bankruptcyText(bankruptcyRoom)}！`;

  const hasAttacked = attacks > 0;
  const attackText = `该玩家最近攻击了你${attacks}次，拆了你${destroyedHouses}个房子！`;

  const hasRaided = raids > 0;
  const raidText = `该玩家最近突袭了你${raids}次，总共获得了${takenHammers}个锤子！`;

  // There is room for two texts: one that belongs to the list, and one about something else.
  const lines: string[] = [];
  if (page === FriendList.WINNERS) {
    if (hasWon) lines.push(winText(rank));
    if (hasAttacked) lines.push(attackText);
    else if (hasRaided) lines.push(raidText);
  }

  if (page === FriendList.ATTACKERS) {
    lines.push(attackText);
    if (hasWon) lines.push(winText(NO_RANK));
    else if (hasRaided) lines.push(raidText);
  }

  if (page === FriendList.RAIDERS) {
    lines.push(raidText);
    if (hasWon) lines.push(winText(NO_RANK));
    else if (hasAttacked) lines.push(attackText);
  }

  return lines;
}

/** Text naming the room in which the player lost their last coins; empty if there is none. */
function bankruptcyText(roomid: number): string {
  const { rulename, roomname } = D.roomRule[roomid] ?? {};
  return rulename && roomname ? `，并在【${rulename}-${roomname}】中将你打破产` : '';
}
