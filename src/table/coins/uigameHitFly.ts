import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Events } from '../../core/events/Events.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { refreshBalance, showNoRoomMessage, useRefill } from '../../services/rooms/entry.ts';
import { againCheckNextSessions_noLeavecoins, RoomChange } from '../../services/rooms/roomChoice.ts';
import { currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { toNextsessions } from '../start/toNextsessions.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameHitFly: uigameHitFly;
  }
}

const layout = screen({
  'root@': darkPanel(
    { at: [70, -140], size: [560, 124] },
    {
      cat: image('art://cat-sad', { at: [-216, 4], size: [112, 112] }),
      words: text('您已出局，本局不再参与', { at: [50, 36], fontSize: 24, weight: 700, color: INK.cream }),
      buttons: autoLayout(
        { at: [50, -20], layout: { spacingX: 20 } },
        {
          'btn_leave@': btn('离开', { color: 'paper', size: [150, 62] }),
          'btn_start@': btn('再来一局', { size: [200, 62] }),
        },
      ),
    },
  ),
});

/** Id of the hall page that opens for players whom no room accepts. */
const COIN_ROOMS_PAGE = 4;

/** Texts that offer a player a higher or a lower room. */
const ROOM_CHANGES = {
  [RoomChange.HIGHER]: {
    style: 1,
    ok: '征战',
    words: (name: string) =>
      `${' '.repeat(7)}盆满钵满！恭喜您已赚取足够的金币，现可以前往【${name}】与更高水平的玩家同场竞技啦！\n${' '.repeat(7)}期待您在更高场次内纵横捭阖！所向披靡！`,
  },
  [RoomChange.LOWER]: {
    style: 0,
    ok: '前往',
    words: (name: string) =>
      `${' '.repeat(6)}好可惜呀！差一点就可以夺得冠军了！您的金币有点少，只能去【${name}】游戏了，真舍不得您离开。\n${' '.repeat(6)}不过，相信凭您的实力，很快又能再见面了！`,
  },
};

const closeTable = (...args: Events['on_gamebf__closeroom']) =>
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, ...args);

/** Lets players who are out of the current hand leave before its end. */
@window('ui_game_base://uigameHitFly', layout)
export class uigameHitFly extends formOf(layout) {
  /** True until the player first taps the button to continue. */
  private isFirstTap = true;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_start).Click(() => void this.continuePlaying());
    UIEventListener.Get(this.btn_leave).Click(() => {
      if (globalData.gameData?.is_GoldFly) void this.leaveGame(closeTable);
    });
  }

  override reload(): void {
    this.isFirstTap = true;
    this.setStartBtn(true);
    this.enableStart(true);
  }

  setStartBtn(on: boolean): void {
    this.btn_start.active = on;
  }

  /** Can hide the button for leaving, in hands that the player must not leave. Currently not called. */
  setLeaveBtn(on: boolean): void {
    this.btn_leave.active = on;
  }

  private enableStart(on: boolean): void {
    this.btn_start.component(Button)!.interactable = on;
    this.btn_start.opacity = on ? 255 : 140;
  }

  /**
   * A player with a refill that is enough for a room continues there. Otherwise, the first tap opens activities that offer
   * coins. If there are none, the player leaves the table. The next tap looks for a room that accepts the player.
   */
  private async continuePlaying(): Promise<void> {
    const isEnabled = this.btn_start.component(Button)!.interactable;
    if (!isEnabled) return;

    this.enableStart(false);
    if (!this.isFirstTap) {
      this.againGame();
      return;
    }

    this.isFirstTap = false;
    const isCurrent = this.trackOpening();
    const canContinue = await refillForRoom();
    if (!isCurrent()) return;
    if (canContinue) {
      this.againGame();
      return;
    }

    const hasOffer = await hub.activityManager.chekGameHitFlyAfterAct();
    if (!isCurrent()) return;

    this.enableStart(true);
    if (!hasOffer) await this.leaveGame(() => closeTable(showNoRoomMessage));
  }

  /**
   * Tells the server that the player leaves the hand, then calls `onLeft`, even if the request has failed. On a slow
   * connection, the player may have returned to the hall by then, where this window no longer exists. `onLeft` then
   * isn't called, because it would close their next table.
   */
  async leaveGame(onLeft: () => void): Promise<void> {
    await request(Hall.leaveDeskDuringHand, {}, { key: globalData.deskID });
    if (this.isValid) onLeft();
  }

  /** Looks for a room that the player can enter. If there is none, the page with all coin rooms opens. */
  againGame(): void {
    const [roomChange, room] = againCheckNextSessions_noLeavecoins();
    const showCoinRooms = () => closeTable(() => dovTools.navTo(COIN_ROOMS_PAGE));
    if (roomChange === RoomChange.NONE_FITS) void this.leaveGame(showCoinRooms);
    else if (roomChange === RoomChange.SAME) this.moveTo(room);
    else this.offerRoom(roomChange, room);
  }

  private offerRoom(roomChange: keyof typeof ROOM_CHANGES, room: number): void {
    // The player may close the offer and then try again.
    this.enableStart(true);

    const { style, ok, words } = ROOM_CHANGES[roomChange];
    const roomName = roomRow(room)?.roomname ?? '';
    showAndSetUp('uihalldoubletip', (tip) => {
      tip.setTitle('温馨提示', style);
      tip.setMessage(words(roomName));
      tip.setBtnText(`${ok}${roomName}`);
      tip.setOkClickListener(() => {
        tip.hide();
        this.moveTo(room);
      });
    });
  }

  /** Takes the player to a new desk in this room. They leave their old desk first, because nobody can play at two. */
  private moveTo(room: number): void {
    this.hide();
    void this.leaveGame(() => {
      globalData.gameClient?.clearCacheoper();
      toNextsessions(room);
    });
  }
}

/** Uses a refill that the player may have. Returns whether a room accepts them afterwards. */
async function refillForRoom(): Promise<boolean> {
  const isToppedUp = await useRefill(currentRoom());
  if (!isToppedUp) return false;

  await refreshBalance();
  const [roomChange] = againCheckNextSessions_noLeavecoins();
  return roomChange !== RoomChange.NONE_FITS;
}
