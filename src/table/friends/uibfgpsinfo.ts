/*
 * Draws the players of a friend room as portraits around the middle and connects every two of them
 * with a line that carries the text and color from `distanceBetween`. Seats arrive in two ways:
 * `refresh` requests them when the window loads or `g_refresh_GPS` is sent, and `on_deal_hallmsg`
 * takes them from a push message. Both end in `showSeats`, which sorts the seats by view and then
 * redraws portraits and lines. A view is an index into both `PLAYER_POSITIONS` and the children of
 * `heads`, so these two have to keep the same order.
 */
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { RoomState, type Seat } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import { lerp } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { JADE, NIGHT } from '../../ui/kit/palette.ts';
import { litPanel } from '../../ui/kit/skins/litPanel.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';
import { mjTools } from '../mjTools.ts';
import { distanceBetween, hasPosition } from './distances.ts';
import { sendPosition } from './position.ts';
import { addHiddenSeatSlots } from './slots.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uibfgpsinfo: uibfgpsinfo;
  }
}

/**
 * Starts at the bottom and continues right, top, left. Views that differ by 2 are therefore
 * opposite each other, which `drawDistance` relies on.
 */
const PLAYER_POSITIONS = [
  [0, -230],
  [380, 0],
  [0, 230],
  [-380, 0],
] as const;
/** Colors by which the golden frame around a portrait is multiplied: the player's own stays golden. */
const [OWN_TINT, OTHER_TINT] = ['#ffffff', JADE[0]];
const labelStyle = { fontSize: 24, weight: 700, outline: NIGHT, outlineWidth: 6 } as const;

/**
 * The font sizes follow the spread `labelStyle`, because its 24 would otherwise replace them.
 */
const playerCell = group(
  { size: [110, 130] },
  {
    'frame@Sprite': image(litPanel(), { size: [104, 104] }),
    'img_head@Sprite': image('art://face-01', { size: [92, 92] }),
    'lb_name@Label': nick(200, { at: [0, -66], color: '#ffffff', ...labelStyle, fontSize: 22 }),
    'noGpsTip@Label': text('未开启定位', { at: [0, 66], color: '#D8D7CE', ...labelStyle, fontSize: 20 }),
  },
);

const layout = screen({
  background: closeOnTap(dim(0.8)),
  'lines@': group({}, {}),
  'heads@': group({}, {}),
});

/** Window that shows how far the players of a friend room are from each other. */
@window('ui_bf_table://uibfgpsinfo', layout)
export class uibfgpsinfo extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    addHiddenSeatSlots(this.heads, playerCell, PLAYER_POSITIONS);
  }

  /**
   * Neither call waits for the other, so the first answer can still lack the position that is
   * being sent. A later event or push message brings the seats again.
   */
  override reload(): void {
    void this.refresh();
    sendPosition();
  }

  @listen_method(GmeventName.g_refresh_GPS)
  async refresh(): Promise<void> {
    if (!this.node.active) return;
    // Taken before the request, so that an answer that arrives after this opening has ended isn't
    // drawn.
    const isCurrent = this.trackOpening();
    const seats = await hub.stateRoomService.getPlayerInfo({ bf_id: globalData.bfID });
    if (seats && isCurrent()) this.showSeats(seats.room_user);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (!isPush(Hall.friendSeatsChanged, id, message)) return;
    // Seats that are pushed while a hand is being played are ignored, and so are those for a
    // hidden window.
    const isPlaying = message.state === RoomState.PLAYING;
    if (!isPlaying && this.node.active) this.showSeats(message.room_user);
  }

  @listen_method(EventName.on_gamebf__closeroom)
  on_closeroom(): void {
    this.hide();
  }

  private showSeats(seats: readonly Seat[]): void {
    // Seats are listed by site but drawn by view. A site beyond the end of the list gives
    // `undefined`, which counts as an empty seat.
    const seatsByView = PLAYER_POSITIONS.map((_, view) => seats[mjTools.index_2_site(view)]);
    for (const [view, seat] of seatsByView.entries()) this.showPlayer(this.heads.children[view]!, seat);

    // Draws a line between every two players.
    this.lines.removeChildren();
    for (const [view, seat] of seatsByView.entries()) {
      // Starting above `view` visits each pair once: 0-1, 0-2, 0-3, 1-2, 1-3, 2-3.
      for (let otherView = view + 1; otherView < seatsByView.length; otherView++) {
        const otherSeat = seatsByView[otherView];
        const areOccupied = !!seat?.uid && !!otherSeat?.uid;
        if (areOccupied) this.drawDistance(view, otherView, distanceBetween(seat, otherSeat));
      }
    }
  }

  private showPlayer(node: Node, user: Seat | undefined): void {
    node.active = !!user?.uid;
    if (!user?.uid) return;
    const { frame, img_head, lb_name, noGpsTip } = fieldsOf(node, playerCell);
    frame.color = user.uid === globalData.myUid ? OWN_TINT : OTHER_TINT;
    noGpsTip.node.active = !hasPosition(user);
    // Without `this.`, the name means the imported function, not this method.
    void showPlayer(user.uid, { head: img_head, name: lb_name });
  }

  /** Draws a line between two players, labeled with their distance. */
  private drawDistance(
    firstView: number,
    secondView: number,
    { words, color }: { words: string; color: string },
  ): void {
    const [x1, y1] = PLAYER_POSITIONS[firstView]!;
    const [x2, y2] = PLAYER_POSITIONS[secondView]!;
    /** Returns a point on the line. The fraction 0 is at the first player, 1 at the second. */
    const pointAt = (fraction: number) => [lerp(x1, x2, fraction), lerp(y1, y2, fraction)] as const;

    // From view 0 at (0, -230) to view 1 at (380, 0), the differences are 380 and 230, which gives
    // an angle of about 31° and a length of about 444.
    const angle = (Math.atan2(y2 - y1, x2 - x1) * 180) / Math.PI;
    const length = Math.hypot(x2 - x1, y2 - y1);
    buildNode(image(solidColor('#ffffff'), { at: pointAt(0.5), size: [length, 4], angle, color }), 'back', this.lines);

    // The lines between opposite players cross in the middle, so their labels are moved apart.
    const areOpposite = secondView - firstView === 2;
    // Between views 0 and 2 the label is at (0, -73.6), between 1 and 3 at (121.6, 0). At 0.5 both
    // would be at (0, 0).
    const labelPosition = pointAt(areOpposite ? 0.34 : 0.5);
    buildNode(text(words, { ...labelStyle, at: labelPosition, color }), 'Text', this.lines);
  }
}
