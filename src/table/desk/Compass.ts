import { globalData } from '../../core/state/GlobalData.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { countDownByClock } from '../../engine/countDown.ts';
import { Node } from '../../engine/Node.ts';
import { registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { WARNING_SECONDS } from '../families/Countdown.ts';
import { type View, windAt } from '../protocol/seats.ts';
import { compassFace, DIGIT_CELLS, DIGIT_HEIGHT, digits, litWedge, WIND_CELLS, winds } from './compassPictures.ts';
import { COMPASS_HALF_WIDTH, COMPASS_HEIGHT } from './measures.ts';

const flat = { flat: true, order: 1 };
const faceMaterial = registerMaterial('compass face', { picture: compassFace, flat: true });
const wedgeMaterial = registerMaterial('compass turn', { picture: litWedge, ...flat });
const windMaterial = registerMaterial('compass winds', { picture: winds, cells: WIND_CELLS, ...flat, order: 2 });
const digitMaterial = registerMaterial('compass digits', { picture: digits, cells: DIGIT_CELLS, ...flat, order: 2 });

/**
 * Index of the first cell of each group in the compass's picture: digits for the remaining time, the same digits for
 * its last seconds, digits for the number of tiles left, and the word in front of that number.
 */
const FIRST_CELL = { time: 0, late: 10, left: 20, word: 30 };
/**
 * The picture with the winds contains each wind twice. The highlighted version, for the player whose turn it is, comes
 * this many cells after the usual one.
 */
const LIT_WINDS_OFFSET = 4;
/** Widths of the compass's digits for the remaining time and for the number of tiles left. */
const [TIME_WIDTH, LEFT_WIDTH] = [0.24, 0.11];
/** Distance between the two digits of the remaining time. */
const TIME_STEP = 0.116;
/** The remaining time pulses when at most this many seconds are left. */
const PULSE_SECONDS = 3;
const FACE_SIZE = 2 * (COMPASS_HALF_WIDTH - 0.033);

/** How far a flat picture on the compass is turned, in degrees, so that it is upright for the player on this side. */
const uprightFor = (view: View) => 180 + 90 * view;

/** The compass in the middle of the table. Shows whose turn it is, the remaining time, and how many tiles are left. */
export class Compass extends Component {
  private turnLight: Node | null = null;
  private readonly windLetters: MeshRenderer[] = [];
  private readonly timeDigits: MeshRenderer[] = [];
  private readonly tilesLeftDigits: MeshRenderer[] = [];
  private tilesLeftLabel: MeshRenderer | null = null;
  private stopTicking: Stop = () => {};

  override onLoad(): void {
    this.addPlane(faceMaterial, { size: FACE_SIZE });
    this.turnLight = this.addPlane(wedgeMaterial, { size: FACE_SIZE }).node;
    this.turnLight.active = false;

    for (let view = 0; view < 4; view++) {
      const letter = this.addPlane(windMaterial, { size: 0.15 });
      this.placeAtSide(letter.node, view, 0.249);
      this.windLetters.push(letter);
    }

    for (let index = 0; index < 2; index++) {
      this.timeDigits.push(this.addPlane(digitMaterial, { z: 0.035, size: TIME_WIDTH, stretch: DIGIT_HEIGHT }));
    }

    // The word "余", followed by up to three digits.
    const tilesLeftStyle = { z: -0.1, size: LEFT_WIDTH, stretch: DIGIT_HEIGHT };
    this.tilesLeftLabel = this.addPlane(digitMaterial, { x: 0.085, ...tilesLeftStyle });
    this.tilesLeftLabel.cell = FIRST_CELL.word;

    for (const x of [0.02, -0.035, -0.09]) {
      this.tilesLeftDigits.push(this.addPlane(digitMaterial, { x, ...tilesLeftStyle }));
    }

    this.showWinds();
    this.showTilesLeft(-1);
    this.stopTimer();
  }

  override onDestroy(): void {
    this.stopTicking();
  }

  /** Adds a flat picture to the face of the compass. `stretch` is its height relative to its width. */
  private addPlane(
    material: typeof faceMaterial,
    { x = 0, z = 0, size, stretch = 1 }: { x?: number; z?: number; size: number; stretch?: number },
  ): MeshRenderer {
    const node = this.node.add(new Node().setPosition(x, COMPASS_HEIGHT, z).setRotation(0, 180, 0));
    node.setScale(size, 1, size * stretch);
    return node.addComponent(MeshRenderer, { mesh: 'ground', face: material });
  }

  /** Places a node on a player's side of the compass, readable for that player. */
  private placeAtSide(node: Node, view: View, distance: number): void {
    const angle = (view * Math.PI) / 2;
    node.setPosition(-distance * Math.sin(angle), COMPASS_HEIGHT, -distance * Math.cos(angle));
    node.rotationY = uprightFor(view);
  }

  /** Shows the wind of each seat on its side of the compass. */
  showWinds(): void {
    const { pNumMax, ownerSite } = globalData;
    for (const [view, letter] of this.windLetters.entries()) letter.cell = windAt(view, pNumMax, ownerSite);
  }

  /** Lights up the side of the player whose turn it is, or no side if `view` is -1. */
  showTurn(view: View): void {
    // Shows all winds in their usual color again.
    this.showWinds();
    this.turnLight!.active = view >= 0;
    if (view < 0) return;

    this.turnLight!.rotationY = uprightFor(view);
    this.windLetters[view]!.cell += LIT_WINDS_OFFSET;
  }

  /** Shows how many tiles are left, or nothing if `count` is -1. */
  showTilesLeft(count: number): void {
    const isKnown = count >= 0;
    this.tilesLeftLabel!.node.active = isKnown;

    const digits = isKnown ? String(count) : '';
    for (const [index, mesh] of this.tilesLeftDigits.entries()) {
      mesh.node.active = index < digits.length;
      mesh.cell = FIRST_CELL.left + Number(digits[index] ?? 0);
    }
  }

  /** Moves the text that shows how many tiles are left to the center of the compass, at tables without a time limit. */
  centreTilesLeft(): void {
    for (const { node } of [this.tilesLeftLabel!, ...this.tilesLeftDigits]) node.setPosition(node.x - 0.025, node.y, 0);
  }

  startTimer(seconds: number): void {
    this.stopTicking();
    const showSeconds = (secondsLeft: number) => this.showSeconds(secondsLeft);
    this.stopTicking = countDownByClock(Math.ceil(seconds), showSeconds, () => showSeconds(0));
  }

  stopTimer(): void {
    this.stopTicking();
    for (const mesh of this.timeDigits) mesh.node.active = false;
  }

  private showSeconds(seconds: number): void {
    const isLate = seconds <= WARNING_SECONDS;
    const firstCell = isLate ? FIRST_CELL.late : FIRST_CELL.time;
    const digits = String(seconds);
    // The digits are centered. `x` grows from right to left.
    const firstX = ((digits.length - 1) / 2) * TIME_STEP;
    for (const [index, mesh] of this.timeDigits.entries()) {
      mesh.node.active = index < digits.length;
      mesh.node.x = firstX - index * TIME_STEP;
      mesh.cell = firstCell + Number(digits[index] ?? 0);
      if (seconds <= PULSE_SECONDS) pulseOnce(mesh.node);
    }
  }
}

/** Makes a digit of the remaining time grow and shrink once. */
function pulseOnce(digit: Node): void {
  const sizeAt = (scale: number) => ({ scaleX: scale * TIME_WIDTH, scaleZ: scale * TIME_WIDTH * DIGIT_HEIGHT });
  stopTweens(digit);
  Object.assign(digit, sizeAt(1));
  tween(digit).to(0.1, sizeAt(1.12)).to(0.15, sizeAt(1)).start();
}
