import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { request } from '../../net/request.ts';
import { refreshBalance, useRefill } from '../../services/rooms/entry.ts';
import { againCheckNextSessions, RoomChange } from '../../services/rooms/roomChoice.ts';
import { balanceIn, currencyOf, currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';
import { loadDoublingState } from '../start/doublingState.ts';
import { toNextsessions } from '../start/toNextsessions.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamexuezuserflg: uiGamexuezuserflg;
  }
}

export const anotherDeskLayout = screen({
  'huanzhuo@': btn('换桌', { at: [430, -130], size: [180, 66], icon: 'art://glyph-refresh' }),
});

/** Questions for players whose coins don't fit their room any more, by the kind of room that they have to move to. */
const MOVE_MESSAGES: Record<number, string | undefined> = {
  [RoomChange.LOWER]: '您的金币不足，是否前往较低等级房间游戏',
  [RoomChange.HIGHER]: '您的金币数已超过本房间上限\n请前往更高等级的房间游戏',
};

function hasTooFewCoins(): boolean {
  const [roomChange] = againCheckNextSessions();
  return roomChange === RoomChange.LOWER || roomChange === RoomChange.NONE_FITS;
}

/** Button with which a winner moves to another desk while the other players finish the hand. */
@window('ui_blood://uiGamexuezuserflg', anotherDeskLayout)
export class uiGamexuezuserflg extends closesAfterHand(formOf(anotherDeskLayout)) {
  private readonly deskChanges = new OneAtATime();
  /** Whether an activity that gives coins may still be offered. After each win, it is offered at most once. */
  private mayOfferCoins = true;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.huanzhuo).Click(() => void this.deskChanges.run(() => this.changeDesk()));
  }

  override reload(): void {
    this.mayOfferCoins = true;
  }

  /**
   * Leaves the running hand, and looks for another desk in a room that fits the player's coins. On a slow connection,
   * the player may return to the hall before that, where this window no longer exists. The search then ends.
   */
  private async changeDesk(): Promise<void> {
    const hasLeftHand = tableData(mjDataBase).is_GoldFly;
    if (!hasLeftHand) {
      hub.UiToast.showToast('游戏过程中不能退出');
      return;
    }

    const reply = await request(Hall.leaveDeskDuringHand, {}, { key: globalData.deskID });
    if (!this.isValid || !successOrShowFailure(reply)) return;

    // For this player, the hand is over. Without this, their balance at the table wouldn't be updated when they buy
    // coins for the next desk.
    globalData.endHand();
    // Drops messages that haven't been shown yet, so that nothing of the old desk opens over the new one.
    globalData.gameClient?.clearCacheoper();

    // A player with too few coins first gets the refill that they may have.
    if (hasTooFewCoins()) {
      await useRefill(currentRoom());
      await refreshBalance();
      if (!this.isValid) return;
    }

    // If that isn't enough, an activity is offered. The player then continues with another tap on the button.
    const hasOpenedActivity = hasTooFewCoins() && (await this.offerCoins());
    if (hasOpenedActivity || !this.isValid) return;

    const [roomChange, room] = againCheckNextSessions();
    const message = MOVE_MESSAGES[roomChange]?.replace('金币', currencyOf(currentRoom()).name);
    if (message) this.askToMove(message, room);
    else await this.playNextHand(room);
  }

  private askToMove(message: string, room: number): void {
    const move = () => void this.deskChanges.run(() => this.playNextHand(room));
    const leave = () => {
      this.hide();
      eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    };

    showQuestion({ message, ok: '前  往', cancel: '返回大厅' }, move, leave);
  }

  /**
   * Offers an activity that gives the player the coins they lack for this room. Returns whether one has opened. After
   * each win, this happens only once, so that the next tap on the button continues without it.
   */
  private async offerCoins(): Promise<boolean> {
    if (!this.mayOfferCoins) return false;
    this.mayOfferCoins = false;

    const { mincoins: minimumCoins = 0, roomlve: roomLevel = 0 } = roomRow(currentRoom()) ?? {};
    const missingCoins = minimumCoins - balanceIn(currentRoom());
    const { item } = currencyOf(currentRoom());
    return hub.activityManager.checkNextSessionsActList(roomLevel, missingCoins, item);
  }

  /**
   * Looks for a new desk. Doesn't hide the button for changing desks, because a player who first has to buy coins needs
   * it again afterwards.
   */
  private async playNextHand(room: number): Promise<void> {
    const { isAllowed: canDouble } = await loadDoublingState();
    if (!this.isValid) return;

    if (canDouble) toNextsessions(room);
    else hub.deskManager.goldAgainPlayGame(room);
  }
}
