import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    g_refresh_GPS: [];
  }
}

const UNITS_PER_DEGREE = 100_000;
const NO_POSITION = 50_000_000;

const toUnits = (degrees?: string) => (degrees ? Math.floor(Number(degrees) * UNITS_PER_DEGREE) : NO_POSITION);

/**
 * Sends the player's position to the room, but only on mini-game platforms: elsewhere, all players have the same
 * default position.
 */
export function sendPosition(): void {
  if (env.miniGame) void hub.posManager.getPosAndUpload(sendPositionToRoom);
}

/** Sends the position that the platform has just reported, then updates the distances on the screen. */
async function sendPositionToRoom(): Promise<void> {
  const { longitude, latitude } = hub.posManager.posData ?? {};
  const { bfID: bf_id, myUid: uid } = globalData;
  const isSaved = await hub.stateRoomService.updatePosition({
    bf_id,
    gps_x: toUnits(longitude),
    gps_y: toUnits(latitude),
    uid,
  });

  if (isSaved) eventMananger.sendEvent(GmeventName.g_refresh_GPS);
}
