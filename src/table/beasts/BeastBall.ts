import { globalData } from '../../core/state/GlobalData.ts';
import { tableDataOrNull } from '../../core/state/openTable.ts';
import { Component } from '../../engine/Component.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { showItemIcon } from '../../services/player/showItemIcon.ts';
import { enterBeastRoom } from '../../services/rooms/beastRooms.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image, text, withComponent } from '../../ui/kit/elements/basic.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf, type NodeProps } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { type BallState, ballDisplay, currentBeast } from './ballRules.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    BeastBall: BeastBall;
  }
}

const TIP_SECONDS = 3;
const TIP_WIDTH = 330;
/** Where the ball, a key to the divine beast room, is shown, and from where a newly won one flies in. */
const BALL_POSITION = { x: 0, y: 16 };
const START_POSITION = { x: 300, y: 216 };
const BALL_SIZE = [70, 70] as const;

const layout = group(
  { size: [110, 116] },
  {
    'light@': image('art://light-glow', { at: [0, 14], size: [120, 120], color: '#FFD46A' }),
    'icon@Sprite': image(null, { at: [BALL_POSITION.x, BALL_POSITION.y], size: BALL_SIZE }),
    'bar@ProgressBar': progress({ at: [0, -30], size: [100, 14] }),
    'count@Label': text('', {
      at: [0, -30],
      fontSize: 20,
      weight: 900,
      color: INK.cream,
      outline: '#1C0D2B',
      outlineWidth: 6,
    }),
    'tips@': darkPanel(
      { at: [44, 39], anchor: [0, 0.5], size: [TIP_WIDTH, 40], hidden: true },
      { 'words@Label': text('', { at: [TIP_WIDTH / 2, 0], fontSize: 20, color: INK.cream }) },
    ),
  },
);

/**
 * Icon that shows how many of this coin room's balls the player has. Enough balls open the divine beast room, where the
 * player can win more coins. Hidden in coin rooms without balls.
 */
@registerClass('BeastBall')
export class BeastBall extends Component {
  /**
   * Whether the player can enter the divine beast room by tapping this icon. True in the settlement, false during a
   * hand.
   */
  opensRoom = false;
  private ownParts: FieldsOf<typeof layout> | null = null;
  private state: BallState = { held: 0, needed: 1, isOpen: false, winnings: 0 };

  /**
   * The parts of this icon. They are created on first use, because `refresh` may be called before the icon is first
   * shown.
   */
  private get parts(): FieldsOf<typeof layout> {
    this.ownParts ??= fieldsOf(this.node, layout);
    return this.ownParts;
  }

  override onLoad(): void {
    // During a hand, another player sits below this icon at the right edge of the screen, so the tip is placed to the
    // left of it.
    if (!this.opensRoom) this.parts.tips.setPosition(-60 - TIP_WIDTH, 0);
    UIEventListener.Get(this.node).Click(() => this.handleTap());
  }

  /**
   * Loads how many balls the player has won, and the state of the divine beast room that they open. With
   * `countsLastHand`, balls won in the last hand are included.
   */
  async refresh({ countsLastHand = false } = {}): Promise<void> {
    const beast = currentBeast();
    this.node.active = !!beast;
    if (!beast) return;

    // The settlement first shows the number of balls from before the hand, so it must not be updated there.
    const isInSettlement = this.opensRoom;
    if (!isInSettlement) hub.userBagManager.get_BagBallCount();

    // Show what is already known while the current state of the room is being loaded.
    this.state = knownState(beast.room.keyItemNum, countsLastHand);
    void showItemIcon(this.parts.icon, beast.item);
    this.showState();

    const isCurrent = trackLatest(this);
    const reply = await hub.shenshouService.getShenshouRoomList();
    if (!isCurrent()) return;

    const room = reply?.data?.[beast.room.roomid];
    const isOpenNow = room?.active === 1;
    // If the last hand has opened the divine beast room, the settlement shows it as closed until the animation of the
    // newly won ball has ended.
    const showsStateBeforeHand = isInSettlement && !countsLastHand;
    this.state.isOpen = showsStateBeforeHand ? isOpenNow && this.state.isOpen : isOpenNow;
    this.state.winnings = room?.win_score ?? 0;
    this.showState();
    if (countsLastHand) this.showTip();
  }

  /** Shows a newly won ball flying to its place, then updates the number of balls. */
  async flyIn(): Promise<void> {
    const { icon } = this.parts;
    const ball = buildNode(image(null, { size: BALL_SIZE }), 'won', this.node);
    ball.component(Sprite)!.picture = icon.picture;
    ball.setPosition(START_POSITION.x, START_POSITION.y);
    ball.setScale(2);
    await tween(ball)
      .to(0.4, { ...BALL_POSITION, scale: 1 }, { ease: 'quadOut' })
      .ended();
    if (!this.isValid) return;

    ball.destroy();
    // The icon swells while the number next to it changes.
    tween(icon.node).to(0.1, { scale: 1.5 }).delay(0.2).to(0.1, { scale: 1 }).start();

    // If the player has won the last ball that was needed, the divine beast room has opened.
    const ballsWon = tableDataOrNull(mjDataBase)?.ballrecordData;
    const hasOpenedRoom = !!ballsWon && ballsWon.ball_num === ballsWon.limit_num;
    if (hasOpenedRoom) {
      hub.uiManager.getUiFrm('uigameslreasure', (form) => void form.query_open_state(ballsWon));
    }

    await this.refresh({ countsLastHand: true });
    // The icon at the table is visible again while the player waits for the next hand.
    void hub.uiManager.get_loaded_ui('UiGameMain')?.ball.refresh();
  }

  private showState(): void {
    const { count, share, tip, tipStays } = ballDisplay(this.state, this.opensRoom);
    const { parts } = this;

    parts.count.text = count;
    parts.bar.progress = share;
    parts.light.active = this.state.isOpen;
    parts.words.text = tip;
    parts.tips.active = tipStays;
  }

  /**
   * Shows the text next to this icon. It disappears after a moment, unless it names coins that the player can claim.
   */
  private showTip(): void {
    this.parts.tips.active = true;
    const isCurrent = trackLatest(this.parts.tips);
    this.scheduleOnce(() => {
      if (isCurrent()) this.showState();
    }, TIP_SECONDS);
  }

  /** Enters the divine beast room, or shows how the player can get there. */
  private handleTap(): void {
    const beast = currentBeast();
    const { held, needed, isOpen } = this.state;
    const canEnter = isOpen || held >= needed;
    if (this.opensRoom && beast && canEnter) enterBeastRoom(beast.room);
    else this.showTip();
  }
}

/** Returns the player's balls, and whether the divine beast room was open before the hand. */
function knownState(usuallyNeeded: number | undefined, countsLastHand: boolean): BallState {
  const { start_ball_num: ballsBeforeHand = 0, start_currgod_active: wasOpenBeforeHand } = globalData.gameData!;
  const ballsWon = tableDataOrNull(mjDataBase)?.ballrecordData;
  return {
    held: countsLastHand && ballsWon ? ballsWon.ball_num : ballsBeforeHand,
    needed: ballsWon?.limit_num ?? usuallyNeeded ?? 1,
    isOpen: wasOpenBeforeHand,
    winnings: 0,
  };
}

/**
 * Creates the icon that shows how many balls the player has won to open the divine beast room. With `opensRoom`,
 * tapping it enters that room, if the player has enough balls or the room is open.
 */
export const beastBall = (place: NodeProps, { opensRoom = false } = {}) =>
  withComponent({ ...layout, place: { ...layout.place, ...place, hidden: true } }, 'BeastBall', BeastBall, () => ({
    opensRoom,
  }));
