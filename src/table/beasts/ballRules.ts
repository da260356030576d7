import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';

/** How many balls the player has won in a coin room, and the state of the divine beast room that they open. */
export interface BallState {
  held: number;
  needed: number;
  isOpen: boolean;
  /** Coins that the player has won in the open divine beast room and can still claim. */
  winnings: number;
}

/** Returns the item that the current coin room drops, and the divine beast room that it opens. Null for other rooms. */
export function currentBeast() {
  const item = D.godBeastItem?.[globalData.goldSiteID]?.lootItemId;
  const room = item && rowsOf(D.godBeastRoom).findLast(({ keyItemId }) => keyItemId === item);
  return room ? { item, room } : null;
}

/**
 * Returns the texts and progress shown with the ball. In a settlement, the player can enter the divine beast room by
 * tapping the ball; during a hand, it only shows that room's state.
 */
export function ballDisplay(ball: BallState, opensRoom: boolean) {
  const { held, needed, isOpen, winnings } = ball;
  const canClaimCoins = isOpen && opensRoom && winnings > 0;
  const canEnterFromHall = held >= needed || (isOpen && !opensRoom);
  const hint = canEnterFromHall ? '可从大厅【神兽宝藏】进入游戏' : '集齐可开启宝藏';
  return {
    count: countText(ball, opensRoom),
    share: isOpen ? 1 : Math.min(held / needed, 1),
    tip: canClaimCoins ? `当前可领${dovTools.format(winnings)}金币` : hint,
    /**
     * Whether the ball's tip stays open, as it does while there are coins to claim. Other tips close after a moment.
     */
    tipStays: canClaimCoins,
  };
}

/** Returns the text on the ball: how many balls the player has won, or that the divine beast room is open. */
function countText({ held, needed, isOpen }: BallState, opensRoom: boolean): string {
  if (isOpen) return opensRoom ? '进入宝藏' : '开启中';
  return held >= needed ? '已集齐' : `${held}/${needed}`;
}
