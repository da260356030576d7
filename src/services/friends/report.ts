import { formatDate } from '../../core/tools/times.ts';
import { copyText } from '../../engine/clipboard.ts';
import { hub } from '../../hub.ts';
import { namesOf } from '../player/showPlayer.ts';
import { gameNameOf } from './games.ts';

interface EndedRoom {
  game_id: number;
  /** When the room ended, as a timestamp in seconds. */
  end_time: number;
  bf_pwd: number;
  jushu: number;
  max_jushu: number;
  owner_id: number;
}

/** A player's score, in hundredths of a point. */
interface Score {
  user_id: number;
  score: number;
}

/** Describes the result of a friend room as text that the player can paste into a chat. */
export async function roomReport(room: EndedRoom, players: readonly Score[]): Promise<string> {
  const names = await namesOf(players.map(({ user_id }) => user_id));
  const playerLine = ({ user_id, score }: Score, index: number) => {
    const ownerMark = user_id === room.owner_id ? '(房主)' : '';
    return `${names[index]} ${ownerMark} ${user_id} 【${score / 100}】`;
  };

  return [
    `${gameNameOf(room.game_id)} ${formatDate('yyyy-MM-dd hh:mm', room.end_time * 1000)}`,
    `房号:${room.bf_pwd} ${room.jushu}/${room.max_jushu}局`,
    ...players.map(playerLine),
    '',
    '',
    '文明游戏 拒绝赌博!',
  ].join('\n');
}

/**
 * Copies the result of a friend room to the clipboard. Starts copying while the names are still being fetched, because
 * browsers only allow it right after the tap.
 */
export async function copyReport(room: EndedRoom, players: readonly Score[]): Promise<void> {
  const isCopied = await copyText(roomReport(room, players));
  hub.UiToast.showToast(isCopied ? '战绩生成成功' : '复制失败');
}

/** Converts hundredths to points, with a plus sign before gains. If `isZeroPlus` is true, 0 has one, too. */
export function formatPoints(score: number, isZeroPlus = false): string {
  const hasPlus = score > 0 || (isZeroPlus && !score);
  return `${hasPlus ? '+' : ''}${score / 100}`;
}
