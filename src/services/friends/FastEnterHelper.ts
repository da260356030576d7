import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';

declare module '../../hub.ts' {
  interface Hub {
    fastEnterHelper: FastEnterHelper;
  }
}

/** How the game was opened: with the number of a friends room, with the code of a replay, or from the friends' list. */
interface Query {
  bf_pwd?: string;
  code?: string;
  /** A kind and its value, as in "1.123456". */
  shareMessageToFriendScene?: string | number;
}

const ROOM = '1';
const ROOM_DIGITS = 6;

/** Follows the invitation with which the mini-game was opened. */
export class FastEnterHelper {
  private followed: Query | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_sys_show)
  on_sys_show(): void {
    this.checkEnterBfGame();
  }

  /** True on the way into a friends room. Each invitation is followed once. */
  checkEnterBfGame(): boolean {
    if (!env.miniGame || !isFree()) return false;
    const query: Query = hub.miniGame.getStartQuery().query ?? {};
    if (query === this.followed) return false;
    this.followed = query;
    const room = roomOf(query);
    if (room) void this.join(room);
    else if (isSet(query.code)) hub.uiManager.getUiFrm('UiBfMain', (form) => form.show());
    return !!room;
  }

  private async join(room: string): Promise<void> {
    await hub.stateRoomManger.joinRoom(room);
    // When the connection broke on the way, the next login follows the invitation again.
    if (!globalData.loginState) this.followed = null;
  }
}

/** Signed in, in the hall, and on no way to a table. */
function isFree(): boolean {
  const { loginState, IsReplaying, bfStatus, matchID, bfID } = globalData;
  return loginState && !IsReplaying && !bfStatus && !matchID && !bfID && hub.scenceManager.isInHall();
}

const isSet = (text: string | undefined): text is string => !!text && text !== '0';

function roomOf({ bf_pwd, shareMessageToFriendScene = '' }: Query): string | null {
  if (isSet(bf_pwd)) return bf_pwd;
  const [kind, value = ''] = String(shareMessageToFriendScene).split('.');
  // It travels as a number, which loses the zeros at its end.
  return kind === ROOM && /^\d+$/.test(value) ? value.padEnd(ROOM_DIGITS, '0') : null;
}
