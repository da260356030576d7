import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { showErrorCode, showNoReply } from '../../core/tools/errorMessages.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { FriendsRoom } from '../../core/wire/hall/friendsRooms.ts';
import { Hall, type RequestFields } from '../../core/wire/hallMessages.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { callApi, dataOrShowFailure } from '../../net/http/callApi.ts';
import { request } from '../../net/request.ts';
import { SPENDING_TIMEOUT } from '../../net/spending.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';

declare module '../../hub.ts' {
  interface Hub {
    stateRoomService: typeof stateRoomService;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /** Sent with the latest data of a friend room. The room is null if it no longer exists. */
    on_desk_info_change: [room: FriendsRoom | null, bf_id: number];
  }
}

/** Identifies a friend room. */
interface Room {
  bf_id: number;
}

interface Seat extends Room {
  bf_site: number;
}

/** Error code: another player at the table has the same IP address, which this room forbids. */
const SAME_ADDRESS_ERROR = 1160281;

/**
 * Requests about friend rooms. Unless stated otherwise, a refused request shows the player an error and returns null.
 */
export const stateRoomService = {
  /**
   * Creates a friend room. Returns the unprocessed response, so the caller has to handle refusals. Waits for it until a
   * dead connection would be noticed. Otherwise, the player might own a room without knowing it, and couldn't create
   * another one.
   */
  createStateRoom: (room: RequestFields<'createFriendRoom'>) =>
    request(Hall.createFriendRoom, room, { timeout: SPENDING_TIMEOUT }),

  /**
   * Joins a friend room. If `bf_id` is 0, the room is found by its number, `bf_pwd`. A player who is already in the
   * room may join it again.
   */
  joinStateRoom: async (room: Room & { bf_pwd: number; enter: number }) =>
    expectReply(await retryUntilReply(() => request(Hall.joinFriendRoom, room))),

  leaveStateRoom: async (room: RequestFields<'leaveFriendRoom'>) =>
    expectReply(await request(Hall.leaveFriendRoom, room), () => hub.UiToast.showToast('您加入的房间不存在')),

  /**
   * Fetches a friend room. Returns the unprocessed response. Also sends the room to listeners of `on_desk_info_change`,
   * or null if the room no longer exists.
   */
  async getStateRoomInfo({ bf_id }: Room): Promise<FriendsRoom | null> {
    const response = await request(Hall.getFriendRoom, { bf_id });
    const room = successOrNull(response);
    const isGone = !room && !!response?.err_id;
    if (room || isGone) eventMananger.sendEvent(EventName.on_desk_info_change, room, bf_id);

    showRefusal(response);
    return response;
  },

  /**
   * Fetches the open friend rooms that the player has joined. Returns the unprocessed response, because a missing
   * response doesn't mean that there are no rooms.
   */
  async getStateRoomList(page: { page: number; page_num: number }) {
    const response = await request(Hall.getOwnFriendRooms, page);
    showRefusal(response);
    return response;
  },

  async takeSit(seat: Seat) {
    const ip = await stateRoomService.getIP();
    return expectReply(await request(Hall.takeFriendSeat, { ...seat, ip }), (error) => {
      if (error === SAME_ADDRESS_ERROR) showSameIpTip();
      else showErrorCode(error);
    });
  },

  leaveSit: async (seat: Seat) => expectReply(await request(Hall.leaveFriendSeat, seat)),
  getPlayerInfo: async (room: Room) => checkReply(await request(Hall.getFriendSeats, room)),

  /**
   * Votes on closing the friend room. `opt` 0 asks the other players to close it; before the first hand, it closes the
   * player's own room at once. 1 agrees, 2 refuses. If the server refuses the request, the player sees no error.
   */
  dismissStateRoom: async (vote: Room & { opt: number }) =>
    expectReply(await request(Hall.voteOnClosingRoom, vote), (error) => log.debug('解散的 err_id=', error)),

  /**
   * Opens another friend room with the same rules, or joins it if another player has already opened it. Repeats the
   * request if there is no response. Otherwise the player might already be in the next room without knowing it, and
   * couldn't enter any other.
   */
  againStateRoom: async (room: Room) =>
    expectReply(await retryUntilReply((timeout) => request(Hall.reopenFriendRoom, room, { timeout }))),

  /** Reports whether the player is ready for the first hand: `opt` 1 means ready, 2 not ready. */
  operateReadyState: async (state: Room & { opt: number; use_item_id?: number[] }) =>
    expectReply(await request(Hall.setReadyInFriendRoom, state)),

  getStateRoom: async (game: { gameId: number }) => checkReply(await request(Hall.getFriendRoomFees, game)),

  /**
   * Reports the player's position. `gps_x` and `gps_y` are degrees times 100,000, or 50,000,000 if the position is
   * unknown.
   */
  updatePosition: async (place: Room & { gps_x: number; gps_y: number; uid: number }) =>
    checkReply(await request(Hall.updateFriendPosition, place)),

  /** Returns the player's IP address, or an empty string if it can't be determined. */
  getIP: async (): Promise<string> => dataOrShowFailure(await callApi(Api.getIp)) ?? '',
};

interface Reply {
  err_id?: number;
}

/** Like `checkReply`, for requests that the player has triggered: also shows an error if there is no response. */
function expectReply<R extends Reply>(response: R | null, onRefusal?: (error: number) => void): R | null {
  if (!response) showNoReply();
  return checkReply(response, onRefusal);
}

/** Returns the response if the request has succeeded. Otherwise, shows the player the error and returns null. */
function checkReply<R extends Reply>(response: R | null, onRefusal?: (error: number) => void): R | null {
  showRefusal(response, onRefusal);
  return successOrNull(response);
}

/**
 * Shows an error for a refused request. Requests about friend rooms may be refused without an error ID; then nothing is
 * shown.
 */
function showRefusal(response: Reply | null, onRefusal: (error: number) => void = showErrorCode): void {
  if (response?.err_id) onRefusal(response.err_id);
}

function showSameIpTip(): void {
  showAndSetUp('UiHallTip', (tip) => {
    tip.setTitle('IP检测');
    tip.setMessage('相同IP无法入座');
  });
}
