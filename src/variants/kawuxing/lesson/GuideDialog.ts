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

/** Text for each step. */
const STEP_TEXTS = { guide_1: '一样的牌越多越值钱，点“杠”！', guide_2: '牌已经齐了，点“胡”！' };

/** The darkened area ends above the player's hand, which stays bright, and lies behind the buttons. */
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
/** Time from one press of the finger to the next, in seconds. */
const PRESS_INTERVAL = 1.2;

/** Shows the player of a lesson what to press next. */
export class GuideDialog extends formOf(guideLayout) {
  private button = '';
  private time = 0;
  /** Each function places a frame around its tiles, which may still be moving. */
  private frames: (() => void)[] = [];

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
    this.frames = [];
  }

  /** Points at a button of the operation panel as soon as it appears. */
  showStep(step: keyof typeof STEP_TEXTS, button: string): void {
    this.button = button;
    setText(this.says, STEP_TEXTS[step]);
  }

  override update(seconds: number): void {
    for (const updateFrame of this.frames) updateFrame();
    const target = this.button && hub.uiManager.get_loaded_ui('UiGameOper')?.root.child(this.button);
    if (!target) return;
    this.showParts(true);
    this.time = (this.time + seconds) % PRESS_INTERVAL;
    const { x, y } = target.worldPosition;
    const offset = FINGERTIP + 10 * Math.abs(Math.sin((Math.PI * this.time) / PRESS_INTERVAL));
    this.hand.setPosition(x + offset, y - offset);
    this.says.setPosition(x - 230, y + 110);
  }

  private showParts(isShown: boolean): void {
    for (const part of [this.mask, this.hand, this.says]) part.active = isShown;
  }

  /** Shows a frame around each group of tiles in the player's hand. */
  showKuang(groups: readonly (readonly Tile[])[], { tiles, handCamera }: GameDesk): void {
    this.stepRoot.removeChildren();
    this.frames = groups.map((group) => {
      const frame = buildNode(image(litPanel()), 'frame', this.stepRoot);
      return () => {
        const positions = group.map((tile) => handCamera.toInterface(tiles.nodeOf(tile)!.worldPosition)!);
        const [left, right] = [Math.min(...positions.map(({ x }) => x)), Math.max(...positions.map(({ x }) => x))];
        frame.setPosition((left + right) / 2, positions[0]!.y);
        transformOf(frame).setSize(right - left + TILE_WIDTH + 2 * MARGIN, TILE_HEIGHT + 2 * MARGIN);
      };
    });
    this.update(0);
  }
}
