import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';

/**
 * How many of a coin room's balls the player has. These are key items that open a divine beast room, whose state is
 * also included.
 */
export interface BallState {
  held: number;
  needed: number;
  isOpen: boolean;
  /** Coins that the player has won in the divine beast room and hasn't claimed yet. */
  winnings: number;
}

/**
 * Returns the item id of the balls that can be won in the current coin room, and the divine beast room that they open.
 * Returns null if no balls can be won there.
 */
export function currentBeast() {
  const item = D.godBeastItem?.[globalData.goldSiteID]?.lootItemId;
  const room = item && rowsOf(D.godBeastRoom).findLast(({ keyItemId }) => keyItemId === item);
  return room ? { item, room } : null;
}

/**
 * Returns the texts and the progress for the icon that shows the player's balls. `opensRoom` is true in a settlement,
 * where tapping the icon enters the divine beast room, and false during a hand.
 */
export function ballDisplay(ball: BallState, opensRoom: boolean) {
  const { held, needed, isOpen, winnings } = ball;
  const canClaimCoins = isOpen && opensRoom && winnings > 0;

  return {
    count: countText(ball, opensRoom),
    share: isOpen ? 1 : Math.min(held / needed, 1),
    tip: canClaimCoins ? `当前可领${dovTools.format(winnings)}金币` : roomTip(ball, opensRoom),
    /**
     * Whether the text next to the icon stays visible, because it names coins to claim. Otherwise, it disappears after
     * a moment.
     */
    tipStays: canClaimCoins,
  };
}

/** Returns the tip for a player without coins to claim: how to enter the room, or that they need more balls. */
function roomTip({ held, needed, isOpen }: BallState, opensRoom: boolean): string {
  const hasAllBalls = held >= needed;
  const isOpenDuringHand = isOpen && !opensRoom;
  return hasAllBalls || isOpenDuringHand ? '可从大厅【神兽宝藏】进入游戏' : '集齐可开启宝藏';
}

/**
 * Returns the text on the icon: how many of the balls that open the divine beast room the player has won, or that this
 * room is open.
 */
function countText({ held, needed, isOpen }: BallState, opensRoom: boolean): string {
  if (isOpen) return opensRoom ? '进入宝藏' : '开启中';
  return held >= needed ? '已集齐' : `${held}/${needed}`;
}
