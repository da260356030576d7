import { withBreak } from '../../core/tools/texts.ts';
import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { registerClass } from '../../engine/registry.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { type Canvas, drawDisc, verticalGradient } from '../../ui/kit/brush.ts';
import { element, group, image, text } from '../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { buildNode, type Element, fieldsOf, type NodeProps } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { skin } from '../../ui/kit/skin.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    PrizeWheel: PrizeWheel;
  }
}

interface WheelPrize {
  /** A "\n" in the text starts a second line, even if it is written as a backslash and an "n". */
  name: string;
  /** Address of the prize's picture. */
  icon: string;
}

const SECTOR_COLORS = ['#FFF3D6', '#FFD98A'] as const;
/** How long the pointer speeds up, turns at full speed and slows down, in seconds each. */
const SPIN_PHASE_TIME = 2;
/**
 * How far the pointer turns while it speeds up, and while it turns at full speed, in degrees. While it slows down, it
 * turns by `ACCELERATION_TURN` again, plus the distance to the prize.
 */
const ACCELERATION_TURN = 2 * 360;
const FULL_SPEED_TURN = 5 * 360;
const BLINK_COUNT = 5;

/** Width of the wheel's golden rim. */
const RIM_WIDTH = 14;

const normalizeAngle = (degrees: number) => ((degrees % 360) + 360) % 360;

/** Prizes in a ring, with a pointer that spins and stops at one of them. */
@registerClass('PrizeWheel')
export class PrizeWheel extends Component {
  sectors = 5;
  /** Sound played at each sector that the pointer passes. */
  tick = '';
  slots!: Node;
  pointer!: Node;
  /** Highlights the selected sector. */
  light!: Node;
  private selectedSector = 0;
  private highlightedSector = -1;

  private get step(): number {
    return 360 / this.sectors;
  }

  /** Shows the prizes in the sectors of the wheel. Sectors without a prize stay empty. */
  show(prizes: readonly (WheelPrize | undefined)[]): void {
    for (const [index, slot] of this.slots.children.entries()) {
      const prize = prizes[index];
      slot.active = !!prize;
      if (!prize) continue;
      const { name, icon } = fieldsOf(slot, prizeSlot);
      name.text = withBreak(prize.name);
      void hub.util_ui.setStatic(icon, { url: prize.icon }, null);
    }

    this.selectedSector = 0;
    this.setAngle(-this.step / 2);
  }

  /**
   * Spins the pointer until it stops at `target`. Resolves once the player has seen the prize; never, if the wheel is
   * removed first.
   */
  async spin(target: number): Promise<void> {
    const { pointer, light } = this;
    for (const node of [pointer, light]) stopTweens(node);
    light.opacity = 255;

    // The pointer starts in the middle of the selected sector. It turns clockwise, which makes its angle smaller.
    const startAngle = -(this.selectedSector + 0.5) * this.step;
    const turnBy = (degrees: number) => {
      const hasPassedSector = this.setAngle(startAngle - degrees);
      if (hasPassedSector && this.tick && this.isRunning) hub.AudioHelper.Self?.playClip(this.tick);
    };

    // How far the pointer has turned when it reaches its full speed, when it begins to slow down, and when it stops.
    const fullSpeedStart = ACCELERATION_TURN;
    const fullSpeedEnd = fullSpeedStart + FULL_SPEED_TURN;
    const sectorsToTarget = this.sectors - this.selectedSector + target;
    const totalTurn = fullSpeedEnd + ACCELERATION_TURN + this.step * sectorsToTarget;

    this.selectedSector = target;
    await tween(pointer)
      .count(SPIN_PHASE_TIME, 0, fullSpeedStart, turnBy, { ease: 'sineIn' })
      .count(SPIN_PHASE_TIME, fullSpeedStart, fullSpeedEnd, turnBy)
      .count(SPIN_PHASE_TIME, fullSpeedEnd, totalTurn, turnBy, { ease: 'sineOut' })
      .ended();

    // Let the prize's sector blink.
    await tween(light).to(0.1, { opacity: 0 }).to(0.1, { opacity: 255 }).repeat(BLINK_COUNT).delay(0.2).ended();
  }

  override onDestroy(): void {
    for (const node of this.node.children) stopTweens(node);
  }

  /**
   * Turns the pointer and highlights the sector that it points at. Returns true if this is another sector than before.
   */
  private setAngle(degrees: number): boolean {
    this.pointer.angle = degrees;

    // Angles are counted counterclockwise, but sectors clockwise.
    const sector = Math.floor(normalizeAngle(-degrees) / this.step) % this.sectors;
    if (sector === this.highlightedSector) return false;

    this.highlightedSector = sector;
    this.light.angle = -(sector + 0.5) * this.step;
    return true;
  }
}

/** Creates a `PrizeWheel`. `side` is its diameter, and `tick` the sound at each sector that the pointer passes. */
export function prizeWheel(
  options: NodeProps & { sectors: number; side: number; tick: string },
): Element<'PrizeWheel' | 'UITransform'> {
  const { sectors, side, tick } = options;
  return element<'PrizeWheel'>({ ...options, size: [side, side] }, (node) => {
    image(wheelPicture(sectors, side), { size: [side, side] }).build(node);
    const light = buildNode(image(highlightPicture(sectors, side), { size: [side, side] }), 'light', node);
    const slots = buildNode(
      numberedKids(sectors, (index) => prizeSlot(index, sectors, side)),
      'slots',
      node,
    );
    const pointer = buildNode(image(pointerPicture(side), { size: [side * 0.24, side * 0.56] }), 'pointer', node);
    node.addComponent(PrizeWheel, { sectors, tick, slots, light, pointer });
  });
}

/** The picture and name of a prize, in the middle of its sector. `side` is the diameter of the wheel. */
function prizeSlot(index: number, sectors: number, side: number) {
  const step = (2 * Math.PI) / sectors;
  const middleOfSector = (index + 0.5) * step;
  const distanceFromCenter = side * 0.33;
  const x = distanceFromCenter * Math.sin(middleOfSector);
  const y = distanceFromCenter * Math.cos(middleOfSector);
  const fontSize = Math.max(20, side * 0.042);
  // Size of the space for a prize's name, which must fit between the edges of the sector.
  const nameSize = [side * 0.66 * Math.sin(step / 2) - 4, fontSize * 2.8] as const;

  return group(
    { at: [x, y] },
    {
      'icon@Sprite': image(null, { at: [0, side * 0.045], size: [side * 0.14, side * 0.14] }),
      'name@Label': text('', {
        at: [0, side * -0.075],
        size: nameSize,
        fit: 'shrink',
        fontSize,
        weight: 900,
        color: '#7C0F18',
      }),
    },
  );
}

/** Fills a sector of a wheel. Sector 0 begins at the top, and the others follow clockwise. */
function fillSector(canvas: Canvas, radius: number, index: number, sectors: number, color: string): void {
  const step = (2 * Math.PI) / sectors;
  const top = -Math.PI / 2;
  const startAngle = top + index * step;

  canvas.beginPath();
  canvas.moveTo(radius, radius);
  canvas.arc(radius, radius, radius - RIM_WIDTH, startAngle, startAngle + step);
  canvas.closePath();
  canvas.fillStyle = color;
  canvas.fill();
}

const wheelPicture = (sectors: number, side: number): Picture =>
  skin(`wheel/${sectors}/${side}`, () => ({
    width: side,
    height: side,
    shadow: [10, 4, 16],
    paint: (canvas) => {
      const radius = side / 2;
      drawDisc(canvas, radius, radius, radius, '#6E2C06');
      drawDisc(canvas, radius, radius, radius - 2, verticalGradient(GOLD[0], GOLD[2], GOLD[3]));

      // With an odd number of sectors, the last sector has a third color, so that no two neighbors look the same.
      for (let index = 0; index < sectors; index++) {
        const needsThirdColor = sectors % 2 === 1 && index === sectors - 1;
        fillSector(canvas, radius, index, sectors, needsThirdColor ? '#FFE6B0' : SECTOR_COLORS[index % 2]!);
      }
    },
  }));

/** One highlighted sector, with its middle pointing up. */
const highlightPicture = (sectors: number, side: number): Picture =>
  skin(`wheel light/${sectors}/${side}`, () => ({
    width: side,
    height: side,
    paint: (canvas) => fillSector(canvas, side / 2, -0.5, sectors, 'rgba(255, 122, 46, 0.6)'),
  }));

/**
 * The pointer: a disc in the center of the wheel, with a tip. The picture shows the tip pointing up, and the component
 * rotates it.
 */
const pointerPicture = (side: number): Picture =>
  skin(`wheel hand/${side}`, () => ({
    width: side * 0.24,
    height: side * 0.56,
    paint: (canvas, width, height) => {
      const [x, y, radius] = [width / 2, height / 2, width * 0.42];
      canvas.beginPath();
      // The tip is short enough not to cover the prizes.
      canvas.moveTo(x, y - side * 0.21);
      canvas.lineTo(x + radius * 0.8, y);
      canvas.lineTo(x - radius * 0.8, y);
      canvas.closePath();
      canvas.fillStyle = '#CF2F2C';
      canvas.fill();
      drawDisc(canvas, x, y, radius, '#5E0B18');
      drawDisc(canvas, x, y, radius - 3, verticalGradient('#F0604A', '#9A1923'));
      drawDisc(canvas, x, y, radius - 8, GOLD[1], { line: 3 });
    },
  }));
