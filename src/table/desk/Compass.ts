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

/** First cell of each row in the picture of the digits. */
const FIRST_CELL = { time: 0, late: 10, left: 20, word: 30 };
/** Widths of the digits for the time and for the number of tiles left. */
const [TIME_WIDTH, LEFT_WIDTH] = [0.24, 0.11];
const FACE_SIZE = 2 * (COMPASS_HALF_WIDTH - 0.033);

/** The compass in the middle of the table. Shows whose turn it is, the remaining time, and how many tiles are left. */
export class Compass extends Component {
  private turnLight: Node | null = null;
  private readonly letters: MeshRenderer[] = [];
  private readonly time: MeshRenderer[] = [];
  private readonly left: MeshRenderer[] = [];
  private word: MeshRenderer | null = null;
  private stopTicking: Stop = () => {};

  override onLoad(): void {
    this.quad(faceMaterial, 0, 0, FACE_SIZE);
    this.turnLight = this.quad(wedgeMaterial, 0, 0, FACE_SIZE).node;
    this.turnLight.active = false;
    for (let view = 0; view < 4; view++) {
      const letter = this.quad(windMaterial, 0, 0, 0.15);
      this.place(letter.node, view, 0, -0.249);
      this.letters.push(letter);
    }
    for (const x of [0.058, -0.058]) this.time.push(this.quad(digitMaterial, x, 0.035, TIME_WIDTH, DIGIT_HEIGHT));
    this.word = this.quad(digitMaterial, 0.085, -0.1, LEFT_WIDTH, DIGIT_HEIGHT);
    this.word.cell = FIRST_CELL.word;
    for (const x of [0.02, -0.035, -0.09]) this.left.push(this.quad(digitMaterial, x, -0.1, LEFT_WIDTH, DIGIT_HEIGHT));
    this.showWinds();
    this.showTilesLeft(-1);
    this.stopTimer();
  }

  override onDestroy(): void {
    this.stopTicking();
  }

  private quad(material: typeof faceMaterial, x: number, z: number, size: number, stretch = 1): MeshRenderer {
    const node = this.node.add(new Node().setPosition(x, COMPASS_HEIGHT, z).setRotation(0, 180, 0));
    node.setScale(size, 1, size * stretch);
    return node.addComponent(MeshRenderer, { mesh: 'ground', face: material });
  }

  /** Places a node on a player's side of the table, readable for that player. */
  private place(node: Node, view: View, x: number, z: number): void {
    const angle = (view * Math.PI) / 2;
    node.setPosition(
      x * Math.cos(angle) + z * Math.sin(angle),
      COMPASS_HEIGHT,
      z * Math.cos(angle) - x * Math.sin(angle),
    );
    node.rotationY = 180 + 90 * view;
  }

  /** The winds belong to the sides of the desk, which turns with the player. */
  showWinds(): void {
    const { pNumMax, ownerSite } = globalData;
    for (const [view, letter] of this.letters.entries()) letter.cell = windAt(view, pNumMax, ownerSite);
  }

  showTurn(view: View): void {
    this.showWinds();
    this.turnLight!.active = view >= 0;
    if (view < 0) return;
    this.turnLight!.rotationY = 180 + 90 * view;
    this.letters[view]!.cell += 4;
  }

  showTilesLeft(count: number): void {
    const text = count >= 0 ? String(count) : '';
    this.word!.node.active = count >= 0;
    for (const [index, mesh] of this.left.entries()) {
      mesh.node.active = index < text.length;
      mesh.cell = FIRST_CELL.left + Number(text[index] ?? 0);
    }
  }

  /** Moves the number of tiles left to the middle, for tables without a time limit. */
  centreTilesLeft(): void {
    for (const { node } of [this.word!, ...this.left]) node.setPosition(node.x - 0.025, node.y, 0);
  }

  startTimer(seconds: number): void {
    this.stopTicking();
    const show = (left: number) => this.show(left);
    this.stopTicking = countDownByClock(Math.ceil(seconds), show, () => show(0));
  }

  stopTimer(): void {
    this.stopTicking();
    for (const mesh of this.time) mesh.node.active = false;
  }

  private show(seconds: number): void {
    const isLate = seconds <= WARNING_SECONDS;
    const text = String(seconds).padStart(2, '0');
    for (const [index, mesh] of this.time.entries()) {
      mesh.node.active = true;
      mesh.cell = (isLate ? FIRST_CELL.late : FIRST_CELL.time) + Number(text[index]);
      if (isLate) pulse(mesh.node);
    }
  }
}

/** Pulses once for each of the last seconds. */
function pulse(node: Node): void {
  stopTweens(node);
  node.setScale(TIME_WIDTH, 1, TIME_WIDTH * DIGIT_HEIGHT);
  tween(node)
    .to(0.1, { scaleX: 1.12 * TIME_WIDTH, scaleZ: 1.12 * TIME_WIDTH * DIGIT_HEIGHT })
    .to(0.15, { scaleX: TIME_WIDTH, scaleZ: TIME_WIDTH * DIGIT_HEIGHT })
    .start();
}
