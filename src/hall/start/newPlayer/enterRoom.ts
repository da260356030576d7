import { hub } from '../../../hub.ts';

/** Enters the room that suits the player best. */
export async function enterRecommendedRoom(): Promise<void> {
  const { deskManager } = hub;
  await deskManager.checkAndEnterGameByRoomId(deskManager.gethallFastGame());
}
