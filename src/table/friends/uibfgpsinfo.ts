import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { RoomState, type Seat } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { NIGHT } from '../../ui/kit/palette.ts';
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

const PLAYER_POSITIONS = [
  [0, -230],
  [380, 0],
  [0, 230],
  [-380, 0],
] as const;
const labelStyle = { fontSize: 24, weight: 700, outline: NIGHT, outlineWidth: 6 } as const;

const playerCell = group(
  { size: [110, 130] },
  {
    'frame@': image(litPanel(), { size: [104, 104] }),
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

/** Shows how far the friends are from each other. */
@window('ui_bf_table://uibfgpsinfo', layout)
export class uibfgpsinfo extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    addHiddenSeatSlots(this.heads, playerCell, PLAYER_POSITIONS);
  }

  override reload(): void {
    void this.refresh();
    sendPosition();
  }

  @listen_method(GmeventName.g_refresh_GPS)
  async refresh(): Promise<void> {
    if (!this.node.active) return;
    const isCurrent = this.trackOpening();
    const seats = await hub.stateRoomService.getPlayerInfo({ bf_id: globalData.bfID });
    if (seats && isCurrent()) this.showSeats(seats.room_user);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (isPush(Hall.friendSeatsChanged, id, message) && message.state !== RoomState.PLAYING && this.node.active)
      this.showSeats(message.room_user);
  }

  @listen_method(EventName.on_gamebf__closeroom)
  on_closeroom(): void {
    this.hide();
  }

  private showSeats(users: readonly Seat[]): void {
    this.lines.removeChildren();
    const usersByView = PLAYER_POSITIONS.map((_, view) => users[mjTools.index_2_site(view)]);
    for (const [view, user] of usersByView.entries()) {
      this.showPlayer(this.heads.children[view]!, user);
      for (let second = view + 1; second < usersByView.length; second++) {
        if (user?.uid && usersByView[second]?.uid)
          this.drawDistance(view, second, distanceBetween(user, usersByView[second]!));
      }
    }
  }

  private showPlayer(node: Node, user: Seat | undefined): void {
    node.active = !!user?.uid;
    if (!user?.uid) return;
    const { frame, img_head, lb_name, noGpsTip } = fieldsOf(node, playerCell);
    frame.active = user.uid === globalData.myUid;
    noGpsTip.node.active = !hasPosition(user);
    void showPlayer(user.uid, { head: img_head, name: lb_name });
  }

  /**
   * Draws a line between two players, labelled with their distance. Where two lines cross, the labels are moved apart.
   */
  private drawDistance(first: number, second: number, { words, color }: { words: string; color: string }): void {
    const [[x1, y1], [x2, y2]] = [PLAYER_POSITIONS[first]!, PLAYER_POSITIONS[second]!];
    const middle = [(x1 + x2) / 2, (y1 + y2) / 2] as const;
    const angle = (Math.atan2(y2 - y1, x2 - x1) * 180) / Math.PI;
    buildNode(
      image(solidColor('#ffffff'), { at: middle, size: [Math.hypot(x2 - x1, y2 - y1), 4], angle, color }),
      'back',
      this.lines,
    );
    const fraction = second - first === 2 ? 0.34 : 0.5;
    const textPosition = [x1 + (x2 - x1) * fraction, y1 + (y2 - y1) * fraction] as const;
    buildNode(text(words, { ...labelStyle, at: textPosition, color }), 'Text', this.lines);
  }
}
