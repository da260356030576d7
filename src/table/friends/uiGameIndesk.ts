import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { GONE, NOT_READY, READY, RoomState, type Seat, type Seats } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { isPush } from '../../core/wire/pushes.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { activityStrip } from '../../hall/activities/bars/strip.ts';
import { hub } from '../../hub.ts';
import { callApi, dataOrShowFailure } from '../../net/http/callApi.ts';
import { showQuestion } from '../../net/questions.ts';
import { request } from '../../net/request.ts';
import { copyInvitation } from '../../services/friends/copyInvitation.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { mjTools } from '../mjTools.ts';
import type { View } from '../protocol/seats.ts';
import { confirmRoomEnd } from './leaving.ts';
import { sendPosition } from './position.ts';
import { addHiddenSeatSlots } from './slots.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameIndesk: uiGameIndesk;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_gamebf_siteoff: [site: number];
    on_gamebf_siteon: [site: number];
  }
}

/** Positions of the seats on the screen, starting with the player's own. */
const SEAT_POSITIONS = [
  [0, -116],
  [264, 62],
  [0, 226],
  [-264, 62],
] as const;
const VIEWS: readonly View[] = [0, 1, 2, 3];
const READY_TEXT: Record<number, string | undefined> = { [READY]: '已准备', [NOT_READY]: '未准备' };
const UNITS_PER_POINT = 100;
/** Delay before a request without a response is sent again, in seconds. */
const RETRY_DELAY = 2;
/** Selects the buttons for activities that are shown while players wait for their friends. */
const WAITING_FOR_FRIENDS = SCENE_TYPE.FRIENDS_TABLE;

const seatPanel = darkPanel(
  { size: [168, 158] },
  {
    'head@Sprite': image('art://face-01', { at: [0, 32], size: [72, 72] }),
    'lb_name@Label': nick(156, { at: [0, -20], fontSize: 20, weight: 700, color: INK.cream }),
    'lb_score@Label': text('', { at: [-34, -52], fontSize: 20, weight: 700, color: GOLD[1] }),
    'lb_ready@Label': text('', { at: [28, -52], fontSize: 20, weight: 700 }),
    'owner@': badge('房主', 'gold', { at: [-62, 66], hidden: true }),
  },
);

const freeSeat = (view: View) =>
  darkPanel(
    { at: SEAT_POSITIONS[view], size: [168, 158], opacity: 150, hidden: true },
    {
      icon: image('art://glyph-user', { at: [0, 26], size: [56, 56], color: INK.cream }),
      words: text('等待加入', { at: [0, -32], fontSize: 22, color: INK.cream }),
    },
  );

const layout = screen({
  'waits@': numberedKids(VIEWS.length, (index) => freeSeat(VIEWS[index]!)),
  'seats@': group({}, {}),
  'sites@': numberedKids(4, (view) => btn('坐下', { at: SEAT_POSITIONS[view]!, size: [150, 66], hidden: true })),
  // Each button keeps its place even if other buttons are missing. Otherwise, players who want to report that they are
  // ready might tap the button to leave.
  buttons: group(
    { at: [0, -286] },
    {
      'btn_leave@': btn('离座', { color: 'red', at: [-203, 0], size: [170, 66] }),
      'btn_share@': btn('邀请', { color: 'jade', at: [-15, 0], size: [170, 66] }),
      'btn_ready@': btn('准备', { at: [188, 0], size: [200, 66] }),
      'btn_unready@': btn('取消准备', { color: 'paper', at: [188, 0], size: [200, 66] }),
    },
  ),
  'activeBtnArr@': activityStrip({ scene: WAITING_FOR_FRIENDS, at: [450, -286], size: [260, 92] }),
});

/** Window of a friend room before its first hand. Shows who sits where and who is ready. */
@window('ui_bf_table://uiGameIndesk', layout)
export class uiGameIndesk extends formOf(layout) {
  private readonly seatRequests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_leave).Click(() => void withWaitingOverlay(this.standUp()));
    UIEventListener.Get(this.btn_share).Click(() => void shareInvitation());
    UIEventListener.Get(this.btn_ready).Click(() => void withWaitingOverlay(setReady(READY)));
    UIEventListener.Get(this.btn_unready).Click(() => void withWaitingOverlay(setReady(NOT_READY)));

    for (const view of VIEWS) {
      const sitDownButton = this.sites.children[view]!;
      UIEventListener.Get(sitDownButton).Click(() => void withWaitingOverlay(this.sitDown([view])));
    }

    addHiddenSeatSlots(this.seats, seatPanel, SEAT_POSITIONS);
    for (const place of this.seats.children) place.addComponent(Button);
  }

  override reload(): void {
    for (const button of [this.btn_leave, this.btn_share, this.btn_ready, this.btn_unready]) button.active = false;
    this.hideSeats();
    void this.loadSeats();
    void hub.activityManager.checkStaticActive(WAITING_FOR_FRIENDS).catch(() => {});
  }

  /** Hides all players, because the players of the last friend room may not be in this one. */
  private hideSeats(): void {
    for (const layer of [this.waits, this.seats, this.sites]) {
      for (const seatNode of layer.children) seatNode.active = false;
    }
  }

  private get isOwner(): boolean {
    return globalData.bfData?.owner_id === globalData.myUid;
  }

  private readonly loadSeats = async (): Promise<void> => {
    const isCurrent = this.trackOpening();
    const seats = await hub.stateRoomService.getPlayerInfo({ bf_id: globalData.bfID });
    if (!isCurrent()) return;
    if (seats) this.showSeats(seats);
    else this.scheduleOnce(this.loadSeats, RETRY_DELAY);
  };

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (isPush(Hall.friendSeatsChanged, id, message) && this.node.active) this.showSeats(message);
  }

  private showSeats({ state, max_site: seatCount, room_user: allSeats }: Seats): void {
    if (state === RoomState.PLAYING) {
      globalData.beginHand();
      this.hide();
      return;
    }

    globalData.awaitHand();
    // Some messages about a friend room contain no seats.
    if (!allSeats.length) return;

    const seats = allSeats.slice(0, seatCount);
    const previousPlayers = globalData.deskPlayers.map(({ uid }) => uid);
    const previousSite = globalData.mySite;
    globalData.storeSeats(seats.map(({ uid, site, score }) => ({ uid, site, score: score / UNITS_PER_POINT })));
    announceOwnSeat(previousSite);

    const ownSeat = seats.find(({ uid }) => uid === globalData.myUid);
    this.showButtons(ownSeat);

    const canSitDown = !ownSeat;
    for (const view of VIEWS) {
      const site = mjTools.index_2_site(view);
      this.showSeat(view, seats[site], canSitDown);
    }

    const newPlayers = seats.filter(({ uid }) => uid && !previousPlayers.includes(uid));
    for (const { uid } of newPlayers) void this.updatePlayer(uid);

    // The room's owner sits down automatically. They haven't tapped anything, so a waiting message would only flash.
    if (canSitDown && this.isOwner) void this.sitDown(VIEWS);

    const isAnybodySeated = seats.some(({ uid }) => uid > 0);
    if (isAnybodySeated) openFriendList();
  }

  private showButtons(ownSeat: Seat | undefined): void {
    this.btn_leave.active = this.btn_share.active = !!ownSeat;
    const needsReadyPlayers = globalData.bfData?.flg_ready !== 0;
    const canSetReady = !!ownSeat && needsReadyPlayers;
    this.btn_ready.active = canSetReady && ownSeat.ready === NOT_READY;
    this.btn_unready.active = canSetReady && ownSeat.ready === READY;
  }

  /**
   * Shows the player who sits at a position on the screen. If the seat is free, shows a button for sitting down there,
   * or a note that the seat is still free.
   */
  private showSeat(view: View, occupant: Seat | undefined, canSitDown: boolean): void {
    const isFree = !!occupant && !occupant.uid;
    // The room's owner sits down automatically, so no seat is offered to them.
    const isOffered = isFree && canSitDown && !this.isOwner;

    this.sites.children[view]!.active = isOffered;
    this.waits.children[view]!.active = isFree && !isOffered;

    const seatNode = this.seats.children[view]!;
    seatNode.active = !!occupant?.uid;
    if (occupant?.uid) this.showOccupant(seatNode, occupant);
  }

  private showOccupant(seatNode: Node, { uid, score, ready, u_netstate: connection }: Seat): void {
    const { head, lb_name, lb_score, lb_ready, owner } = fieldsOf(seatNode, seatPanel);
    void showPlayer(uid, { head, name: lb_name });
    owner.active = uid === globalData.bfData?.owner_id;
    lb_score.text = `${score / UNITS_PER_POINT}分`;
    lb_ready.text = connection === GONE ? '离线' : (READY_TEXT[ready] ?? '');
    lb_ready.color = ready === READY ? '#8BEBB5' : '#FFB9A6';
    UIEventListener.Get(seatNode).Click(() => {
      showForm('UiGameUserInfo', { uid });
    });
  }

  /**
   * Fetches the name and portrait of a player who has just sat down, and shows them again. What is already known may be
   * out of date, because the player may have changed it since they were last seen here.
   */
  private async updatePlayer(uid: number): Promise<void> {
    const isCurrent = this.trackOpening();
    await hub.userManager.getUserBaseInfo({ target_user_id: uid }, 0);
    const player = globalData.deskPlayers.find((other) => other.uid === uid);
    if (!isCurrent() || !player) return;

    const seatNode = this.seats.children[mjTools.site_2_index(player.site)]!;
    const { head, lb_name } = fieldsOf(seatNode, seatPanel);
    void showPlayer(uid, { head, name: lb_name });
  }

  /** Takes the first of these positions on the screen that is still free. Only one attempt runs at a time. */
  private async sitDown(views: readonly View[]): Promise<void> {
    await this.seatRequests.run(() => this.takeSeat(views));
  }

  private async takeSeat(views: readonly View[]): Promise<void> {
    const { bfID: bf_id, myUid } = globalData;

    // While the seats are loading, the player's IP address is requested, too, if the room compares it.
    const seatsRequest = retryUntilReply(() => hub.stateRoomService.getPlayerInfo({ bf_id }));
    const mustCheckIp = !!globalData.bfData?.flg_ip;
    const ownIp = mustCheckIp ? await hub.stateRoomService.getIP() : null;
    const seats = (await seatsRequest)?.room_user;

    const isWindowOpen = this.node.active;
    if (!seats || !isWindowOpen) return;

    const freeSite = views.map(mjTools.index_2_site).find((site) => seats[site]?.uid === 0);
    if (freeSite === undefined) return;

    // Players with the same IP address may sit together and cheat, so the room's owner can forbid it.
    const otherPlayers = seats.filter(({ uid }) => uid && uid !== myUid);
    const hasSameIpAsOther = ownIp !== null && otherPlayers.some(({ ip }) => ip === ownIp);
    if (hasSameIpAsOther) {
      showQuestion({ title: 'IP检测', message: '检测到您与其他玩家IP相同，无法入座', ok: '确定' }, () => {});
      return;
    }

    const isSeated = await hub.stateRoomService.takeSit({ bf_id, bf_site: freeSite });
    const showsPositions = !!globalData.bfData?.flg_gps;
    if (isSeated && showsPositions) sendPosition();
  }

  private async standUp(): Promise<void> {
    const { mySite: site, bfID: roomId } = globalData;
    if (site < 0) return;

    // Without its owner, the room ends.
    if (this.isOwner) {
      confirmRoomEnd('离座将会解散房间并返回大厅，是否确定解散房间？', '确认');
      return;
    }

    globalData.store({ viewSite: site });
    await hub.stateRoomService.leaveSit({ bf_id: roomId, bf_site: site });
  }
}

/** Announces that the player has taken another seat, to which the table then turns, or has left theirs. */
function announceOwnSeat(previousSite: number): void {
  const { mySite: site } = globalData;
  if (site === previousSite) return;
  if (site >= 0) eventMananger.sendEvent(EventName.on_gamebf_siteon, site);
  else eventMananger.sendEvent(EventName.on_gamebf_siteoff, previousSite);
}

const setReady = (opt: number) => hub.stateRoomService.operateReadyState({ bf_id: globalData.bfID, opt });

/** Sends an invitation to the room as a card, which only mini-game platforms can do. Elsewhere, copies it as text. */
async function shareInvitation(): Promise<void> {
  const { bfID: bf_id } = globalData;
  const canSendCard = env.miniGame;
  if (!canSendCard) void copyInvitation(hub.stateRoomManger.returnBFdata()?.bf_pwd ?? '');
  void request(Hall.reportFriendRoomShared, { bf_id });

  const card = dataOrShowFailure(await callApi(Api.createInvitation, { bf_id: `${bf_id}` }));
  if (card && canSendCard) void hub.stateRoomManger.shareStateRoom(card.act_id);
}

/** Opens the list from which players invite friends to the room. */
function openFriendList(): void {
  if (hub.uiManager.getUIVisible('UiBfFriendList')) return;

  hub.uiManager.getUiFrm('UiBfFriendList', (form) => {
    // The list may have loaded only after the hand has begun.
    if (!hub.uiManager.getUIVisible('uiGameIndesk')) return;
    form.show();
    form.setshowInit();
  });
}
