import type { Node } from '../../../engine/Node.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import type { Tile } from '../../../table/board/Board.ts';
import type { GameDesk } from '../../../table/desk/GameDesk.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, screen, setText } from '../../../ui/kit/elements/basic.ts';
import { bubble } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { litPanel } from '../../../ui/kit/skins/litPanel.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    GuideDialog: GuideDialog;
  }
}

/** Instruction for each step in which the player of the lesson has to press a button. */
const STEP_TEXTS = { guide_1: '一样的牌越多越值钱，点“杠”！', guide_2: '牌已经齐了，点“胡”！' };

/** The darkened area ends above the player's hand, which stays bright. */
export const guideLayout = screen({
  'mask@': image(solidColor('#12071F', 0.6), { at: [0, 560], size: [2600, 1530] }),
  'stepRoot@': screen({}),
  'hand@': image('art://hand-pointing', { size: [120, 120] }),
  'says@': bubble('', { size: [400, 66], tail: 'right' }),
});

/** Size of a tile on the screen, and the margin between the tiles and their frame. */
const [TILE_WIDTH, TILE_HEIGHT, MARGIN] = [85, 134, 8];
/** Distance from the middle of the hand's picture to its fingertip, to the left and upwards. */
const FINGERTIP = 40;
/**
 * Time from one press of the pointing finger on the screen to the next, in seconds, and how far the finger moves for
 * it.
 */
const [PRESS_INTERVAL, PRESS_DISTANCE] = [1.2, 10];
/** Position of the speech bubble, relative to the button. */
const BUBBLE_OFFSET = { x: -230, y: 110 };

/** Places a frame around tiles of the player's hand. */
function placeFrame(frame: Node, framedTiles: readonly Tile[], { tiles, handCamera }: GameDesk): void {
  const positions = framedTiles.map((tile) => handCamera.toInterface(tiles.nodeOf(tile)!.worldPosition)!);
  const centresX = positions.map(({ x }) => x);
  const firstX = Math.min(...centresX);
  const lastX = Math.max(...centresX);

  frame.setPosition((firstX + lastX) / 2, positions[0]!.y);
  transformOf(frame).setSize(lastX - firstX + TILE_WIDTH + 2 * MARGIN, TILE_HEIGHT + 2 * MARGIN);
}

/** Shows the player of a lesson what to press next. */
export class GuideDialog extends formOf(guideLayout) {
  /** Name of the button that the player should press. */
  private button = '';
  private secondsSincePress = 0;
  /** Functions that keep each frame around its tiles, which may still be moving. */
  private frameUpdates: (() => void)[] = [];

  override init(node: Node): void {
    super.init(node);
    this.mask.addComponent(BlockInput);
  }

  override reload(): void {
    this.hideGuideSetp();
  }

  hideGuideSetp(): void {
    this.button = '';
    this.showParts(false);
    this.stepRoot.removeChildren();
    this.frameUpdates = [];
  }

  /** Points at a button of the operation panel as soon as it appears. */
  showStep(step: keyof typeof STEP_TEXTS, button: string): void {
    this.button = button;
    setText(this.says, STEP_TEXTS[step]);
  }

  override update(seconds: number): void {
    for (const updateFrame of this.frameUpdates) updateFrame();

    const buttonNode = hub.uiManager.get_loaded_ui('UiGameOper')?.root.child(this.button);
    if (!buttonNode) return;

    this.showParts(true);
    const { x, y } = buttonNode.worldPosition;
    this.says.setPosition(x + BUBBLE_OFFSET.x, y + BUBBLE_OFFSET.y);

    const handOffset = FINGERTIP + this.nextFingerDistance(seconds);
    this.hand.setPosition(x + handOffset, y - handOffset);
  }

  /**
   * Moves the finger on by this time and returns how far it is from the button now. It moves away from the button and
   * back, again and again.
   */
  private nextFingerDistance(seconds: number): number {
    this.secondsSincePress = (this.secondsSincePress + seconds) % PRESS_INTERVAL;
    const progress = this.secondsSincePress / PRESS_INTERVAL;
    return PRESS_DISTANCE * Math.sin(Math.PI * progress);
  }

  private showParts(isShown: boolean): void {
    for (const part of [this.mask, this.hand, this.says]) part.active = isShown;
  }

  /** Shows a frame around each group of tiles in the player's hand. */
  showKuang(groups: readonly (readonly Tile[])[], desk: GameDesk): void {
    this.stepRoot.removeChildren();
    this.frameUpdates = groups.map((group) => {
      const frame = buildNode(image(litPanel()), 'frame', this.stepRoot);
      return () => placeFrame(frame, group, desk);
    });
    this.update(0);
  }
}
