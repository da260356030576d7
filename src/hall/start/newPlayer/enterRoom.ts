import { hub } from '../../../hub.ts';

/** Leads the player to the table that suits him best. */
export async function enterRecommendedRoom(): Promise<void> {
  const { deskManager } = hub;
  await deskManager.checkAndEnterGameByRoomId(deskManager.gethallFastGame());
}
