import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { globalData } from '../state/GlobalData.ts';

/**
 * Calls `run` as soon as requests can be sent: at once, or after the next login if the connection has dropped. This
 * often happens while the player is outside the game, for example to watch an advertisement. Does nothing if another
 * account signs in.
 */
export function whenSignedIn(run: () => void): void {
  const { netState, loginState, myUid } = globalData;
  if (netState && loginState) {
    run();
    return;
  }

  const stopListening = eventMananger.AddListener(EventName.on_sys_login, () => {
    stopListening();
    if (globalData.myUid === myUid) run();
  });
}
