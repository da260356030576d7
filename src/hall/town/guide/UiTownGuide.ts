import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { Mask } from '../../../engine/widgets/Mask.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';
import { NO_SOUND, UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { element, fullScreen, group, image, rich, screen } from '../../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { litPanel } from '../../../ui/kit/skins/litPanel.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { EVENT_TOWN } from '../rules/kinds.ts';
import type { TownEvent } from '../service/townPushes.ts';
import { litRing } from './litRing.ts';
import { HandSide, HoleShape, type TownGuideStep, townGuideConf } from './TownGuideConfig.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiTownGuide: UiTownGuide;
  }
}

/**
 * Distance from the edge of the highlighted control to the center of the hand that points at it, and how far the hand
 * moves back and forth.
 */
const HAND_DISTANCE = 65;
const HAND_MOVEMENT = 30;
/** How far the bright frame extends beyond the highlighted control on each side. */
const FRAME_MARGIN = 8;
const ORIGIN = [0, 0] as const;

type Pair = readonly [number, number];

/** Picture of a hand that points down. */
const hand = element({ angle: -135 }, (node) => {
  image('art://hand-pointing', { size: [100, 100] }).build(node);
  node.scaleX = -1;
});

const layout = screen({
  'blockNode@': closeOnTap(element(fullScreen, (node) => void node.addComponent(BlockInput))),
  'hole@': group(
    {},
    {
      'mask0@': element({}, (node) => {
        node.addComponent(Mask, { inverted: true });
        // The dark overlay is placed around the highlighted control, so it has to be large enough to cover the screen
        // even if that control is in a corner.
        buildNode(image(solidColor('#12071F', 0.72), { size: [5200, 3000] }), 'dark', node);
      }),
      'frame@Sprite': image(litPanel()),
      'handNode@': group({}, { 'hand@': group({}, { picture: hand }) }),
    },
  ),
  'txtBg@': card({}, { 'txt@RichText': rich('', { fontSize: 22, weight: 700 }) }),
});

/** Darkens the town except for the control that the player is supposed to press. */
@window('ui_town_guide://UiTownGuide', layout)
export class UiTownGuide extends formOf(layout) {
  private step: TownGuideStep = {};

  override init(node: Node): void {
    super.init(node);
    this.blockNode.ensureComponent(BlockInput).hole = this.mask0;

    const closeIfAllowed = () => {
      if (this.step.close) this.onCloseDlg();
    };
    // The shared cooldown ignores the second tap of a double tap on another button, which would otherwise close the
    // guide.
    UIEventListener.withSharedCooldown(this.blockNode).Click(closeIfAllowed, NO_SOUND);
  }

  override reload(step: number): void {
    const row = townGuideConf[step];
    if (!row) return void this.hide();
    this.step = row;
    this.showContent(row);
  }

  @listen_method(EventName.on_town_event)
  townEvent(...[kind]: TownEvent): void {
    if (this.node.active && kind === EVENT_TOWN.TOWN_CLOSE_GUIDE) this.onCloseDlg();
  }

  private showContent(step: TownGuideStep): void {
    this.showHole(step);
    this.showHint(step);
    if (step.block) this.letTouchesThroughForOneFrame();
  }

  /** Leaves a hole in the dark overlay, with a bright frame around it and a hand that points at it. */
  private showHole(step: TownGuideStep): void {
    const { maskType0: shape, maskSize0: size = [0], maskPos0: position = ORIGIN } = step;
    const { maskWidgetIsAlign0: isAligned, maskWidgetAlign0: edgeDistances } = step;
    const isRound = shape === HoleShape.CIRCLE;
    // A round hole has only a diameter.
    const [width, height = width] = size;

    this.hole.active = !!shape;
    placeNode(this.hole, position, [width, height], isAligned, edgeDistances);
    transformOf(this.mask0).setSize(width, height);
    this.mask0.ensureComponent(Mask).shape = isRound ? 'ellipse' : 'box';

    this.frame.picture = isRound ? litRing() : litPanel();
    transformOf(this.frame.node).setSize(width + 2 * FRAME_MARGIN, height + 2 * FRAME_MARGIN);

    this.placeHand(step.hand, [width, height]);
  }

  private showHint(step: TownGuideStep): void {
    const { txt: hint = '', txtSize: size = ORIGIN, txtPos: position = ORIGIN } = step;
    const { txtWidgetIsAlign: isAligned, txtWidgetAlign: edgeDistances } = step;
    this.txtBg.active = !!hint;
    this.txt.text = hint;
    placeNode(this.txtBg, position, size, isAligned, edgeDistances);
  }

  private letTouchesThroughForOneFrame(): void {
    this.blockNode.active = false;
    this.scheduleOnce(() => {
      this.blockNode.active = true;
    });
  }

  /**
   * Places the pointing hand on one side of the highlighted control, where the hand moves back and forth, or at a fixed
   * position, where it stays still.
   */
  private placeHand(sideOrPosition: TownGuideStep['hand'], holeSize: Pair): void {
    const { handNode, hand, hole } = this;
    stopTweens(hand);
    hand.y = 0;

    if (typeof sideOrPosition === 'number') {
      this.placeHandAtSide(sideOrPosition, holeSize);
      tween(hand).to(0.5, { y: HAND_MOVEMENT }).to(0.5, { y: 0 }).forever().start();
      return;
    }

    const [x, y] = sideOrPosition ?? [hole.x, hole.y];
    handNode.setPosition(x - hole.x, y - hole.y);
    handNode.angle = 0;
  }

  /** Places the hand next to the highlighted control, whose center is at (0, 0), and turns it towards the control. */
  private placeHandAtSide(side: HandSide, [holeWidth, holeHeight]: Pair): void {
    const distanceX = holeWidth / 2 + HAND_DISTANCE;
    const distanceY = holeHeight / 2 + HAND_DISTANCE;

    // Without a turn, the hand points down.
    const { x, y, angle } = {
      [HandSide.ABOVE]: { x: 0, y: distanceY, angle: 0 },
      [HandSide.LEFT]: { x: -distanceX, y: 0, angle: 90 },
      [HandSide.BELOW]: { x: 0, y: -distanceY, angle: 180 },
      [HandSide.RIGHT]: { x: distanceX, y: 0, angle: 270 },
    }[side];
    this.handNode.setPosition(x, y);
    this.handNode.angle = angle;
  }

  private onCloseDlg(): void {
    if (this.step.closeEvent) eventMananger.sendEvent(this.step.closeEvent);
    this.hide();
  }
}

/**
 * Puts a node at its position. If `isAligned` is true for an edge of the screen, the node keeps the given distance from
 * it instead. Both lists are in the order top, left, bottom, right.
 */
function placeNode(
  node: Node,
  [x, y]: Pair,
  [width, height]: Pair,
  isAligned: readonly boolean[] = [],
  distances: readonly number[] = [],
): void {
  node.setPosition(x, y);
  transformOf(node).setSize(width, height);

  // Null means that the node isn't aligned with this edge.
  const alignedDistances = distances.map((distance, edge) => (isAligned[edge] ? distance : null));
  const [top = null, left = null, bottom = null, right = null] = alignedDistances;
  const widget = node.ensureComponent(Widget);
  widget.assign({ top, left, bottom, right });
  widget.align();
}
