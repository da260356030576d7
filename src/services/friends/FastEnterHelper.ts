import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';

declare module '../../hub.ts' {
  interface Hub {
    fastEnterHelper: FastEnterHelper;
  }
}

/**
 * The query of the link that opened the mini-game: it may contain the number of a friend room, the code of a replay, or
 * a message from the platform's friends list.
 */
interface Query {
  bf_pwd?: string;
  code?: string;
  /** The kind of the message from the friends list and its value, such as "1.123456". */
  shareMessageToFriendScene?: string | number;
}

/** The kind of a message that invites the player to a friend room. */
const ROOM_KIND = '1';
const ROOM_DIGITS = 6;

/** Takes the player to the friend room whose invitation has opened the mini-game. */
export class FastEnterHelper {
  private lastQuery: Query | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_sys_show)
  on_sys_show(): void {
    this.checkEnterBfGame();
  }

  /**
   * Follows the invitation that has opened the mini-game, but each one only once. Returns true if the player is on the
   * way into a friend room.
   */
  checkEnterBfGame(): boolean {
    if (!env.miniGame || !canFollowInvitation()) return false;

    const query: Query = hub.miniGame.getStartQuery().query ?? {};
    const wasFollowed = query === this.lastQuery;
    if (wasFollowed) return false;

    this.lastQuery = query;
    const roomNumber = roomNumberOf(query);
    if (roomNumber) {
      void this.join(roomNumber);
      return true;
    }

    const isReplay = isSet(query.code);
    if (isReplay) showForm('UiBfMain');
    return false;
  }

  private async join(roomNumber: string): Promise<void> {
    await hub.stateRoomManger.joinRoom(roomNumber);
    // If the connection dropped on the way, the next login follows the invitation again.
    if (!globalData.loginState) this.lastQuery = null;
  }
}

/** Whether the player is signed in, in the hall, and not on the way to a table. */
function canFollowInvitation(): boolean {
  const { loginState, IsReplaying, bfStatus, matchID, bfID } = globalData;
  return loginState && !IsReplaying && !bfStatus && !matchID && !bfID && hub.scenceManager.isInHall();
}

const isSet = (text: string | undefined): text is string => !!text && text !== '0';

/** Returns the number of the friend room that the invitation leads to, or null if it leads somewhere else. */
function roomNumberOf({ bf_pwd, shareMessageToFriendScene = '' }: Query): string | null {
  if (isSet(bf_pwd)) return bf_pwd;

  const [kind, value = ''] = String(shareMessageToFriendScene).split('.');
  const isInvitation = kind === ROOM_KIND && /^\d+$/.test(value);
  // The room number is sent as the decimals of a number, so zeros at its end are lost.
  return isInvitation ? value.padEnd(ROOM_DIGITS, '0') : null;
}
