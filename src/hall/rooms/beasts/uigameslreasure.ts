/*
 * Invites the player to a beast room and lets them enter it now or later. `query_open_state` is
 * the first step: it asks the server about the room and shows the window if the conditions hold.
 * `reload` then stores the room's number, on which both answers of the player depend, and starts
 * the animation. Entering passes the room's config row to `enterBeastRoom`, while postponing opens
 * a tip whose confirmation closes both windows.
 */
import { D } from '../../../core/config/D.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { enterBeastRoom } from '../../../services/rooms/beastRooms.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showAndSetUp } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigameslreasure: uigameslreasure;
  }
}

const HOUR = 3600;
/** Pictures of the beasts by `godBeastLv`, starting at 1. */
const BEAST_PICTURES = ['tortoise', 'tiger', 'phoenix', 'dragon'];

const layout = screen({
  'background@': dim(0.8),
  'rays@': image('art://light-rays', { at: [0, 70], size: [1000, 1000], glow: true }),
  'beast@Sprite': image(null, { at: [0, 70], size: [330, 330] }),
  title: title('神兽宝藏开启', { at: [0, 276], fontSize: 56 }),
  'lb_tips@Label': text('', {
    at: [0, -132],
    size: [900, 40],
    fontSize: 28,
    weight: 700,
    color: INK.cream,
    outline: '#2A1440',
    outlineWidth: 6,
    fit: 'shrink',
  }),
  'btn_later@': btn('稍后再去', { at: [-140, -226], size: [230, 82], color: 'paper' }),
  'btn_enter@': btn('立即进入', { at: [140, -226], size: [230, 82] }),
  'btnClose@': closeBtn({ edge: { right: 40, top: 34 } }),
});

/**
 * Invites the player to a divine beast's room, after a hand in which they won the last ball (a key item) needed to open
 * it.
 */
@window('ui_shenshou://uigameslreasure', layout)
export class uigameslreasure extends formOf(layout) {
  /**
   * Key of the room in `D.godBeastRoom`, set by each `reload`.
   */
  private room = 0;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_enter).Click(() => this.enter());
    for (const button of [this.btn_later, this.btnClose]) UIEventListener.Get(button).Click(() => this.postpone());
  }

  /** Shows the invitation only if the beast's room is really open, and never during the next hand. */
  async query_open_state(won: { room_id: number }): Promise<void> {
    // Taken before the request, so that a late answer can't show an outdated invitation.
    const isCurrent = this.trackOpening();
    const response = await hub.shenshouService.getShenshouRoomList();
    // A failed request and a room missing from the answer both count as not open.
    const isRoomOpen = response?.data[won.room_id]?.active === 1;
    // `isAtEnd` is asked after the answer has arrived, because the next hand may have begun during
    // the request.
    if (isRoomOpen && isCurrent() && hub.scenceManager.isAtEnd()) (this as uigameslreasure).show(won);
  }

  override reload({ room_id }: { room_id: number }): void {
    this.room = room_id;
    // Levels start at 1 and the list at 0, so level 2 gives index 1, the tiger. Without a config
    // row, the level is 4, the dragon, and the text is empty.
    const { godBeastLv = BEAST_PICTURES.length, opendes = '' } = D.godBeastRoom[room_id] ?? {};
    this.lb_tips.text = opendes;
    this.beast.picture = pictureAt(`art://beast-${BEAST_PICTURES[godBeastLv - 1]}`);
    hub.AudioHelper.Self?.playClip(AudioName.game_start);
    this.startAnimation();
  }

  /** Plays the beast's animation: it jumps into view and then seems to breathe, in front of rotating rays. */
  private startAnimation(): void {
    const { rays } = this;
    const beast = this.beast.node;

    // The breathing never ends by itself. If the window is opened again, it would change the scale
    // at the same time as the new jump.
    stopTweens(beast);
    beast.setScale(0.2);
    // One breath takes 1.8 seconds: 0.9 to grow to 1.05 and 0.9 to shrink back to 1, where the
    // jump ended.
    const startBreathing = () => tween(beast).to(0.9, { scale: 1.05 }).to(0.9, { scale: 1 }).forever().start();
    tween(beast).to(0.5, { scale: 1 }, { ease: 'backOut' }).call(startBreathing).start();

    stopTweens(rays);
    // Turns by 144 degrees in 12 seconds, so a full turn takes 30. Each repetition continues from
    // the angle reached.
    tween(rays).by(12, { angle: -144 }).forever().start();
  }

  private enter(): void {
    this.hide();
    const room = D.godBeastRoom[this.room];
    // Without a config row, the invitation is closed and nothing else happens.
    if (!room) return;
    hub.uiManager.HideFrm('uiGamediss');
    enterBeastRoom(room);
  }

  private postpone(): void {
    // `validTime` is in seconds and is rounded down to full hours: 9000 gives 2. A missing row or
    // value gives 0.
    const hours = Math.floor((D.godBeastRoom[this.room]?.validTime ?? 0) / HOUR);
    // The invitation stays open under the tip until the player confirms, and the tip is hidden
    // first.
    showAndSetUp('uiShenShouTip', (tip) => {
      tip.setMessage(`你可以从大厅【神兽宝藏】入口，再次进入本游戏，宝藏将在${hours}小时后关闭，记得别错过！`);
      tip.setBtnText('我知道了');
      tip.setCloseBtnShow(false);
      tip.setOkClickListener(() => {
        tip.hide();
        this.hide();
      });
    });
  }
}
