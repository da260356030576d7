import { hub } from '../../hub.ts';

/** Returns whether the room accepts double cards, and how many hands the player has played (-1 if unknown). */
export async function loadDoublingState(): Promise<{ isAllowed: boolean; playedHands: number }> {
  let state = { isAllowed: false, playedHands: -1 };
  await hub.doubleCardHelper.canshowDoubleCard((isAllowed, playedHands) => {
    state = { isAllowed, playedHands };
  });
  return state;
}
