/*
 * Shows the window that closes the lesson and sends the player on. Each time it loads, it fills in
 * the player's name and picture. From there, the player can look at the table, return to the hall,
 * or enter a room of the taught game. If that game has no coin room at all, the last choice also
 * leads to the hall, with a message.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { showHead } from '../../../services/player/showPlayer.ts';
import { usesCoins } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { TAUGHT_GAME } from './deal.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiguideDiss: uiguideDiss;
  }
}

export const endLayout = dialog(
  { size: [640, 400], title: '学会了', staysOpen: true },
  {
    'head@Sprite': image('art://face-01', { at: [-190, 40], size: [120, 120] }),
    'nickName@Label': nick(340, { at: [-100, 70], anchor: [0, 0.5], fontSize: 30, weight: 700 }),
    words: text('杠得越多，赢得越多。去实战一局吧！', { at: [-100, 20], anchor: [0, 0.5], fontSize: 22 }),
    'btnHide@': btn('看牌桌', { at: [-220, -124], size: [130, 66], color: 'jade' }),
    'btn_back@': closeOnTap(btn('返回大厅', { at: [-50, -124], size: [180, 66], color: 'paper' })),
    'btnReady@': btn('开始游戏', { at: [170, -124], size: [220, 72] }),
  },
);

/** End of the lesson, with buttons that lead to the hall and to a real table. */
export class uiguideDiss extends formOf(endLayout) {
  override init(node: Node): void {
    super.init(node);
    // Called without arguments, so that nothing from the click can end up as `onArrived`.
    UIEventListener.Get(this.btn_back).Click(() => this.leave());
    UIEventListener.Get(this.btnReady).Click(() => this.enterRoom());
    // Hides this window while the button is held, so that the table is visible.
    UIEventListener.Get(this.btnHide).Press((isHeld) => {
      // The window turns transparent instead of being hidden, because releasing the same button
      // has to bring it back.
      this.root.opacity = isHeld ? 0 : 255;
      this.background.active = !isHeld;
    });
  }

  override reload(): void {
    const { name, head } = me();
    this.nickName.text = name;
    void showHead(this.head, head);
  }

  private leave(onArrived?: () => void): void {
    this.hide();
    // The receiver of this event closes the room. `onArrived` travels with it, so this method
    // doesn't call it itself.
    eventMananger.sendEvent(EventName.on_gamebf__closeroom, onArrived);
  }

  /**
   * Enters the first room that the player may join. If there is none, tries the lowest one, which shows the player what
   * they lack.
   */
  private enterRoom(): void {
    // Sorted by ascending level, so `find` below picks the lowest room that admits the player.
    // With levels 3, 1 and 2, of which 2 and 3 admit them, that is level 2. If none does,
    // `rooms[0]` is level 1.
    const rooms = rowsOf(D.roomRule)
      .filter((row) => row.gameid === TAUGHT_GAME && usesCoins(row.roomid))
      .sort((a, b) => a.roomlve - b.roomlve);

    const room = rooms.find(({ roomid }) => hub.deskManager.isCanJoinByRoomId(roomid)) ?? rooms[0];
    if (room) {
      // Unlike `leave`, this path doesn't hide the window itself.
      void hub.deskManager.checkAndEnterGameByRoomId(room.roomid);
      return;
    }

    // Reached only if the filter leaves no rooms, so that `rooms[0]` is undefined too.
    this.leave(() => hub.UiToast.showToast('没有合适的场次'));
  }
}
