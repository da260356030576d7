import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { insist } from '../../core/tools/insist.ts';
import type { FriendsRoom } from '../../core/wire/hall/friendsRooms.ts';
import type { HallRequests } from '../../core/wire/hallMessages.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { done, heard } from '../shared/replies.ts';
import { callApi } from './callApi.ts';

declare module '../../hub.ts' {
  interface Hub {
    stateRoomService: typeof stateRoomService;
  }
}

interface Room {
  bf_id: number;
}

interface Seat extends Room {
  bf_site: number;
}

const SAME_ADDRESS = 1160281;

/** The requests about friends rooms. Where nothing else is said, a refusal is told to the player and gives null. */
export const stateRoomService = {
  /** The reply as it came. */
  createStateRoom: (room: HallRequests[116001]) => request(116001, room),

  /** By number with `bf_id` 0. Who is in the room already may join it again. */
  joinStateRoom: (room: Room & { bf_pwd: number; enter: number }) => answered(insist(() => request(116002, room))),

  leaveStateRoom: (room: HallRequests[116003]) =>
    answered(request(116003, room), () => hub.UiToast.showToast('您加入的房间不存在')),

  /** The reply as it came. Who follows the room hears it too, and gets null when there is no such room any more. */
  async getStateRoomInfo({ bf_id }: Room): Promise<FriendsRoom | null> {
    const reply = await request(116004, { bf_id });
    const tell = (room: FriendsRoom | null) => eventMananger.sendEvent(EventName.on_desk_info_change, room, bf_id);
    if (done(reply)) tell(reply);
    else if (reply?.err_id) {
      tell(null);
      showErrorCode(reply.err_id);
    }
    return reply;
  },

  /** The reply as it came, for silence doesn't mean that there is no room. */
  async getStateRoomList(page: { page: number; page_num: number }) {
    const reply = await request(116005, page);
    if (reply && !done(reply) && reply.err_id) showErrorCode(reply.err_id);
    return reply;
  },

  async takeSit(seat: Seat) {
    const ip = await stateRoomService.getIP();
    return answered(request(116011, { ...seat, ip }), (error) => {
      if (error === SAME_ADDRESS) sayWhyNotSeated();
      else showErrorCode(error);
    });
  },

  leaveSit: (seat: Seat) => answered(request(116012, seat)),
  getPlayerInfo: (room: Room) => told(request(116013, room)),

  /** `opt` 0 asks the others, or ends the own room; 1 agrees, 2 refuses. */
  dismissStateRoom: (vote: Room & { opt: number }) =>
    answered(request(116014, vote), (error) => log.debug('解散的 err_id=', error)),

  /** Who has missed the answer sits in the next room already, and could enter no other one. */
  againStateRoom: (room: Room) => answered(insist((timeout) => request(116019, room, { timeout }))),
  /** `opt` 1 ready, 2 not ready. */
  operateReadyState: (state: Room & { opt: number; use_item_id?: number[] }) => answered(request(116036, state)),
  getStateRoom: (game: { gameId: number }) => told(request(116040, game)),
  /** Degrees times 100,000; 50,000,000 for none. */
  updatePosition: (place: Room & { gps_x: number; gps_y: number; uid: number }) => told(request(116048, place)),

  /** The player's address on the net; an empty text when it can't be learned. */
  getIP: async (): Promise<string> => (await callApi(AppConfig.HTTPIP, 3)) ?? '',
};

/** What the player himself has asked for: he also hears when no answer comes. */
const answered: typeof told = (asked, onError) => told(heard(asked), onError);

async function told<R extends { ret: number; err_id?: number }>(
  asked: Promise<R | null>,
  onError: (error: number) => void = showErrorCode,
): Promise<R | null> {
  const reply = await asked;
  if (reply && reply.ret !== 1 && reply.err_id) onError(reply.err_id);
  return done(reply);
}

function sayWhyNotSeated(): void {
  hub.uiManager.getUiFrm('UiHallTip', (tip) => {
    tip.show();
    tip.setTitle('IP检测');
    tip.setMessage('相同IP无法入座');
  });
}
