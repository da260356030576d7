import { clock } from '../../../engine/clock.ts';
import { screenRectOf } from '../../../engine/dom/screenRectOf.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { platform } from '../../../net/miniGame/platform.ts';
import { isCoolingDown, UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { element, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { GOLD, INK } from '../../../ui/kit/palette.ts';
import { PlatformFriends } from './PlatformFriends.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfFriendList: UiBfFriendList;
  }
}

/** How long the player has to wait between two refreshes, in milliseconds. */
const MIN_REFRESH_DELAY = 2000;
const SLIDE_DISTANCE = 500;

const layout = screen({
  'rightbtn@': roundBtn('art://glyph-friends', { at: [600, 60], edge: { right: 20 }, hidden: true }),
  'root@': darkPanel(
    { at: [506, 10], size: [236, 330], edge: { right: 16 } },
    {
      title: title('邀请好友', { at: [0, 134], fontSize: 28 }),
      'btn_change@': roundBtn('art://glyph-refresh', { at: [88, 134], size: [44, 44] }),
      'subNode@': element({ at: [0, -4], size: [212, 210] }, (node) => void node.addComponent(PlatformFriends)),
      'lb_number@Label': text('', { at: [0, 72], fontSize: 46, weight: 900, color: GOLD[1] }),
      'lb_hint@Label': text('把房号告诉好友，\n输入房号即可\n同桌对局。', {
        at: [0, -16],
        size: [200, 120],
        fit: 'wrap',
        fontSize: 24,
        lineHeight: 1.4,
        color: INK.cream,
      }),
      'leftbtn@': roundBtn('art://glyph-arrow-right', { at: [0, -134], size: [48, 48] }),
    },
  ),
});

/**
 * Window for inviting friends to a room. On mini-game platforms, the platform itself draws a list of the player's
 * friends here. Elsewhere, the window shows the room number, which the player can pass on.
 */
@window('ui_bf://UiBfFriendList', layout)
export class UiBfFriendList extends formOf(layout) {
  private clickTime = 0;
  private isposttoView = false;
  /** True while the panel slides. Taps are ignored then, because the current position isn't the one to return to. */
  private isMoving = false;

  override init(node: Node): void {
    super.init(node);

    // On mini-game platforms, the panel shows a list of friends, which can be refreshed. Elsewhere, it shows the room
    // number.
    this.btn_change.active = env.miniGame;
    this.lb_hint.node.active = !env.miniGame;
    this.lb_number.node.active = !env.miniGame;

    // The platform also reports touches to the script that draws the friends if another window is in front of them.
    this.stopOnDestroy(listenTouch(this.subNode, { start: () => sendToPlatform({ event: 'touch' }) }));

    UIEventListener.forQuickTaps(this.btn_change).Click(() => this.refresh());
    UIEventListener.forQuickTaps(this.leftbtn).Click(() => this.collapse());
    UIEventListener.forQuickTaps(this.rightbtn).Click(() => this.expand());
  }

  override reload(): void {
    this.aniType = UI_ANI_TYPE.ani_none;
    this.lb_number.text = `${hub.stateRoomManger.returnBFdata()?.bf_pwd ?? ''}`;
  }

  setshowInit(): void {
    this.root.active = true;
    this.rightbtn.active = false;
    this.setFriendsVisible(true);
  }

  override hide(special = false): void {
    sendToPlatform({ event: 'clear' });
    super.hide(special);
  }

  override unload(): void {
    sendToPlatform({ event: 'clear' });
    super.unload();
  }

  private refresh(): void {
    if (isCoolingDown(this.clickTime, MIN_REFRESH_DELAY, clock.now())) {
      hub.UiToast.showToast('您的操作过于频繁，请稍后再试。');
      return;
    }
    this.clickTime = clock.now();
    sendToPlatform({ event: 'reflash' });
  }

  /** Slides the panel out of the screen, and leaves only a button that brings it back. */
  private collapse(): void {
    if (this.isMoving) return;
    this.isMoving = true;

    const { root } = this;
    const { x: shownX } = root;
    tween(root)
      .to(0.3, { x: shownX + SLIDE_DISTANCE })
      .call(() => {
        this.isMoving = false;
        root.active = false;
        root.x = shownX;
        this.rightbtn.active = true;
        this.setFriendsVisible(false);
      })
      .start();
  }

  /** Slides the panel back into the screen. */
  private expand(): void {
    if (this.isMoving) return;
    this.isMoving = true;

    const { root } = this;
    const { x: shownX } = root;
    this.setshowInit();
    root.x = shownX + SLIDE_DISTANCE;
    tween(root)
      .to(0.4, { x: shownX })
      .call(() => {
        this.isMoving = false;
      })
      .start();
  }

  private setFriendsVisible(isVisible: boolean): void {
    this.subNode.active = isVisible;
    if (isVisible) void this.sendFriendsArea();
    else if (this.isposttoView) sendToPlatform({ event: 'clear' });
  }

  /** Tells the platform where it may draw the list of friends, and what to send to invited friends. */
  private async sendFriendsArea(): Promise<void> {
    // From now on, hiding the panel also clears the list that the platform draws.
    this.isposttoView = true;
    if (!env.miniGame) return;

    const isCurrent = this.trackOpening();
    const data = await hub.stateRoomManger.getshareConfig();
    const room = hub.stateRoomManger.returnBFdata();
    if (!isCurrent() || !data || !room) return;
    await this.wait(0);

    // An invitation can only contain a number. 1.123456 means that the friend is invited to room 123456.
    const invitation = Number(`1.${room.bf_pwd}`);
    platform()?.setMessageToFriendQuery({ shareMessageToFriendScene: invitation, query: '' });
    const { left: x, top: y, width, height } = screenRectOf(this.subNode);
    sendToPlatform({ event: 'bfstatr', size: { x, y, width, height }, data });
  }
}

function sendToPlatform(message: object): void {
  if (!env.miniGame) return;
  const context = platform()?.getOpenDataContext();
  context?.postMessage({ type: 'engine', ...message });
}
