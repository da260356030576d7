/*
 * Requests the player's rooms and shows them as rows, with a note for the loading, failed and
 * loaded states. Opening, renewing and the note's retry all lead to showRooms(), which checks
 * after its request that the answer is still wanted. Each row's button joins its room directly,
 * without the player typing the number.
 */
import { successOrNull } from '../../../core/tools/replies.ts';
import type { HallContent } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { gameNameOf } from '../../../services/friends/games.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfMyRoom: UiBfMyRoom;
  }
}

/**
 * Derived from the reply's type, so a change to the message format shows up as a type error in
 * showRoom() and enterRoom().
 */
type ListedRoom = HallContent<'getOwnFriendRooms'>['room_list'][number];

const smallTextStyle = { fontSize: 22, color: INK.second } as const;

/**
 * Serves as the list's item template and as the key for fieldsOf() in showRoom(), so the names
 * before the @ must match the ones read there.
 */
const roomRow = rowCard(
  { size: [860, 80] },
  {
    'game_name@Label': text('', { at: [-400, 14], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    owner: text('房主', { at: [-400, -18], anchor: [0, 0.5], ...smallTextStyle, fontSize: 20 }),
    'host@Label': nick(220, { at: [-352, -18], anchor: [0, 0.5], ...smallTextStyle, fontSize: 20 }),
    number: text('房号', { at: [-120, 0], anchor: [0, 0.5], ...smallTextStyle }),
    'bf_pwd@Label': text('', { at: [-68, 0], anchor: [0, 0.5], fontSize: 28, weight: 900, color: INK.warning }),
    'jushu@Label': text('', { at: [110, 0], ...smallTextStyle }),
    'player_num@Label': text('', { at: [206, 0], fontSize: 24, weight: 700 }),
    'click@': btn('进入', { at: [340, 0], size: [140, 56] }),
  },
);

const layout = dialog(
  { size: [960, 600], title: '我的房间' },
  {
    'bf_content@ListView': list({ at: [0, -30], size: [868, 470], item: roomRow }),
    'note@AnswerNote': answerNote('暂无进行中的房间'),
    'btnClose@': closeBtn(),
  },
);

/** Lists the open friend rooms that the player has joined. */
@window('ui_bf://UiBfMyRoom', layout)
export class UiBfMyRoom extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.note.retried.on(() => void this.showRooms());
  }

  override reload(): void {
    // Rows from an earlier load are still in the list at this point, so the note is told how many
    // there are.
    this.note.showState('loading', this.bf_content.count);
    void this.showRooms();
  }

  /**
   * Unlike reload(), this fetches without switching the note to its loading state first.
   */
  override renew(): void {
    void this.showRooms();
  }

  private async showRooms(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = successOrNull(await hub.stateRoomService.getStateRoomList({ page: 0, page_num: 1 }));
    // Must come before any change to the widgets. Otherwise, the reply to an outdated request
    // could overwrite what the window shows now.
    if (!isCurrent()) return;
    // A failed request leaves the rows as they are, and the note receives their count along with
    // the state.
    if (!response) return this.note.showState('failed', this.bf_content.count);
    this.note.showState('loaded', response.room_list.length);
    this.bf_content.show('rooms', response.room_list, showRoom);
  }
}

function showRoom(node: Node, room: ListedRoom): void {
  const { game_name, host, bf_pwd, jushu, player_num, click } = fieldsOf(node, roomRow);
  const { user_id: seats, user_max: seatCount, ju_shu: handCount } = room;
  // A uid of 0 marks an empty seat, and entries beyond the room's size are ignored. With user_id
  // [501, 0, 502, 0] and user_max 3, two seats are taken and the row shows 2/3.
  const playerCount = seats.slice(0, seatCount).filter((uid) => uid !== 0).length;

  game_name.text = gameNameOf(room.game_id) || game_name.text;
  bf_pwd.text = `${room.bf_pwd}`;
  jushu.text = `${handCount}局`;
  player_num.text = `${playerCount}/${seatCount}`;
  void showPlayer(room.owner_id, { name: host });
  UIEventListener.Get(click).Click(() => void enterRoom(room));
}

async function enterRoom({ bf_id, bf_pwd }: ListedRoom): Promise<void> {
  const hideWaiting = hub.UiWaiting.showWaiting('正在加入中');
  // `finally` removes the waiting message even if joining fails, so it can't stay on the screen.
  // The number is converted because joinRoom() takes it as digits, as it comes from the number
  // pad.
  await hub.stateRoomManger.joinRoom(String(bf_pwd), bf_id).finally(hideWaiting);
}
