import { hub } from '../../hub.ts';

/** Takes the player to a table in a suitable coin room, like the quick start of the hall. */
export function startQuickGame(): void {
  void hub.deskManager.checkAndEnterGameByRoomId(hub.deskManager.gethallFastGame());
}
