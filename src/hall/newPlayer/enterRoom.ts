import { hub } from '../../hub.ts';

/** Enters the same room as the hall's quick start. */
export async function enterRecommendedRoom(): Promise<void> {
  const { deskManager } = hub;
  await deskManager.checkAndEnterGameByRoomId(deskManager.gethallFastGame());
}
