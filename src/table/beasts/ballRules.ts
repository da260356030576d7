import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';

/** What a hand has brought on the way to a divine-beast room. */
export interface BallsWon {
  room_id: number;
  ball_id: number;
  change_num: number;
  /** Held now, and needed. */
  ball_num: number;
  limit_num: number;
}

/** What the ball of a coin room shows. */
export interface BallState {
  held: number;
  needed: number;
  isOpen: boolean;
  /** Coins that lie ready in the open room. */
  winnings: number;
}

/** What the current coin room drops, and the divine-beast room that it leads to; null for other rooms. */
export function currentBeast() {
  const item = D.godBeastItem?.[globalData.goldSiteID]?.lootItemId;
  const room = item && rowsOf(D.godBeastRoom).findLast(({ keyItemId }) => keyItemId === item);
  return room ? { item, room } : null;
}

/** A settlement leads into the open room, a running hand only tells of it. */
export function ballWords({ held, needed, isOpen, winnings }: BallState, leads: boolean) {
  const isFull = held >= needed;
  const hint = isFull || (isOpen && !leads) ? '可从大厅【神兽宝藏】进入游戏' : '集齐可开启宝藏';
  const isReady = isOpen && leads && winnings > 0;
  return {
    count: isOpen ? (leads ? '进入宝藏' : '开启中') : isFull ? '已集齐' : `${held}/${needed}`,
    share: isOpen ? 1 : Math.min(held / needed, 1),
    tip: isReady ? `当前可领${dovTools.format(winnings)}金币` : hint,
    /** Coins are told of for as long as they lie there, all else for a moment. */
    stays: isReady,
  };
}
