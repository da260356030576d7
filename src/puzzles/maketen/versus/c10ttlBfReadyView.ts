import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { NOT_READY, READY, RoomState, type Seats } from '../../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hallBg } from '../../../hall/widgets/HallBgComp.ts';
import { showHelp } from '../../../hall/widgets/showHelp.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { copyInvitation } from '../../../services/friends/copyInvitation.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { gameBtn, setGameBtn } from '../../shared/gameBtn.ts';
import { barButton, pageBar } from '../../shared/pageBar.ts';
import { ENDLESS_HELP_ID, priceOf } from '../levels.ts';
import { chosenProps, propChoice } from './propChoice.ts';
import { leaveRoom } from './rooms.ts';
import { seatCard } from './SeatCard.ts';
import { offerToShare, SHARE } from './shareButton.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlBfReadyView: c10ttlBfReadyView;
  }
}

const layout = screen({
  'bg@HallBgComp': hallBg,
  shade: dim(0.35),
  title: title('好友房', { at: [0, 262], fontSize: 50 }),
  'number@Label': text('', {
    at: [0, 206],
    fontSize: 28,
    weight: 700,
    color: INK.sum,
    outline: '#3A1408',
    outlineWidth: 6,
  }),
  'seat0@SeatCard': seatCard({ at: [-230, 60] }),
  versus: title('VS', { at: [0, 70], fontSize: 72, font: 'text' }),
  'seat1@SeatCard': seatCard({ at: [230, 60] }),
  'props@PropChoice': propChoice({ at: [0, -148] }),
  'btn_invite@': btn('邀请', { at: [-236, -262], size: [170, 74], color: 'jade', hidden: true }),
  'btn_ready@': gameBtn({ at: [0, -262], size: [250, 82], fontSize: 34 }),
  'btn_unready@': btn('取消准备', { at: [0, -262], size: [230, 74], color: 'paper', hidden: true }),
  ...pageBar,
  'btn_share@': barButton('art://glyph-share', 3),
});

/** Shows who is in a friend room and who is ready, before the game starts. */
@window('ui_c10ttl://c10ttlBfReadyView', layout)
export class c10ttlBfReadyView extends formOf(layout) {
  private ownerId = 0;
  private roomNumber = 0;
  private isTakingSeat = false;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_ready).Click(() => void withWaitingOverlay(this.setReady(READY)));
    UIEventListener.withSharedCooldown(this.btn_unready).Click(() => void withWaitingOverlay(this.setReady(NOT_READY)));
    offerToShare(this.btn_share, this, SHARE.game);
    UIEventListener.Get(this.btn_invite).Click(() => this.invite());
    UIEventListener.Get(this.btn_help).Click(() => showHelp(ENDLESS_HELP_ID));
    UIEventListener.Get(this.btn_setting).Click(() => showForm('c10ttlSetting'));
    UIEventListener.withSharedCooldown(this.btn_back).Click(() => void withWaitingOverlay(this.leave()));
  }

  override reload({ bf_pwd: roomNumber, owner_id: ownerId }: { bf_pwd: number; owner_id: number }): void {
    this.ownerId = ownerId;
    this.roomNumber = roomNumber;
    this.isTakingSeat = false;
    this.number.text = `房间号 ${roomNumber}`;
    setGameBtn(this.btn_ready, '准备', priceOf(C10TTL_MODE.ENDLESS));
    this.updateButtons(null);
    this.btn_invite.active = false;
    for (const seat of [this.seat0, this.seat1]) seat.show(0);
    void this.loadSeats();
  }

  private async loadSeats(): Promise<void> {
    const isCurrent = this.trackOpening();
    const seats = await retryUntilReply(() => hub.stateRoomService.getPlayerInfo({ bf_id: globalData.bfID }));
    if (seats && isCurrent()) this.draw(seats);
  }

  /**
   * Shows the button to get ready, or the button to cancel that. `ready` is `READY` or `NOT_READY`; null hides both
   * buttons.
   */
  private updateButtons(ready: number | null): void {
    this.btn_ready.active = ready === NOT_READY;
    this.btn_unready.active = ready === READY;
    // The server has already received the items of a player who is ready, so they can't be changed any more.
    this.props.node.active = ready !== READY;
  }

  /**
   * Shows the players in the friend room, or hides the page once they are playing. Takes a seat if the player has none
   * yet.
   */
  private draw({ state, room_user: seats }: Seats): void {
    if (state === RoomState.PLAYING) {
      globalData.beginHand();
      this.hide();
      return;
    }

    globalData.awaitHand();
    const ownSeat = takeSeats(seats);
    this.updateButtons(ownSeat?.ready ?? null);

    for (const [index, card] of [this.seat0, this.seat1].entries()) {
      const { uid = 0, ready = 0 } = seats[index] ?? {};
      card.show(uid, ready !== NOT_READY);
    }

    // Platforms that can share the game have another button for that.
    const hasFreeSeat = seats.some(({ uid }) => !uid);
    this.btn_invite.active = hasFreeSeat && !this.btn_share.active;

    if (ownSeat) eventMananger.sendEvent(EventName.on_gamebf_siteon, ownSeat.site);
    else void this.takeSeat(seats);
  }

  /** Takes a free seat. The owner prefers the first one, other players the second. */
  private async takeSeat(seats: Seats['room_user']): Promise<void> {
    if (this.isTakingSeat) return;

    const isOwner = this.ownerId === globalData.myUid;
    const preferredSite = isOwner ? 0 : 1;
    const isPreferredTaken = !!seats[preferredSite]?.uid;
    const bf_site = isPreferredTaken ? 1 - preferredSite : preferredSite;

    this.isTakingSeat = true;
    const isSeated = await hub.stateRoomService.takeSit({ bf_id: globalData.bfID, bf_site });
    // After a failure, the player can get a seat when the next message about the seats arrives.
    if (!isSeated) this.isTakingSeat = false;
  }

  /**
   * Tells the server whether the player is ready. The page shows the change when the server sends the updated seats.
   */
  private async setReady(opt: number): Promise<void> {
    const use_item_id = opt === READY ? chosenProps() : [];
    await hub.stateRoomService.operateReadyState({ bf_id: globalData.bfID, opt, use_item_id });
  }

  private invite(): void {
    void copyInvitation(this.roomNumber);
    void request(Hall.reportFriendRoomShared, { bf_id: globalData.bfID });
  }

  /** Leaves the room. If the owner leaves, the room is closed. */
  private async leave(): Promise<void> {
    const isCurrent = this.trackOpening();
    const { bfID: bf_id, myUid } = globalData;
    const isOwner = this.ownerId === myUid;
    const response = isOwner
      ? await hub.stateRoomService.dismissStateRoom({ bf_id, opt: 0 })
      : await hub.stateRoomService.leaveStateRoom({ bf_id, opt: 1 });

    // The player may have left already, if the response to an earlier attempt was lost. Fetching the room then clears
    // `bfID`.
    if (!response) await hub.stateRoomService.getStateRoomInfo({ bf_id });
    const hasLeft = !!response || !globalData.bfID;

    // The end of the room is also announced by a push message, which may have closed this page already.
    if (hasLeft && isCurrent()) leaveRoom();
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (isPush(Hall.friendSeatsChanged, id, message) && this.node.active) this.draw(message);
  }
}

/** Stores who is in the room and where. Returns the player's own seat, or undefined if they have none. */
function takeSeats(seats: Seats['room_user']): Seats['room_user'][number] | undefined {
  const seatedPlayers = seats.filter(({ uid }) => uid);
  globalData.storeSeats(seatedPlayers.map(({ uid, site, score }) => ({ uid, site, score })));
  return seatedPlayers.find(({ uid }) => uid === globalData.myUid);
}
