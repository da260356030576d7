import type { Ease } from '../../engine/easing.ts';
import { lerp, type Vec3 } from '../../engine/math.ts';
import { Node } from '../../engine/Node.ts';
import { BoxCollider } from '../../engine/space/BoxCollider.ts';
import { registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Tile } from '../board/Board.ts';
import { shadow } from '../desk/deskPictures.ts';
import { backMaterial, clearBack, clearFace, faceCell, handFace, tableFace } from '../tileFaces.ts';
import type { Look } from './looks.ts';
import { showMarks } from './marks.ts';
import { TILE_SCALE, type TilePose } from './places.ts';

/** How a tile moves from one place to the next. */
export interface Motion {
  seconds: number;
  ease?: Ease;
  /** How high the tile is lifted on the way. */
  height?: number;
  delay?: number;
  /** How far above its place a new tile starts. */
  from?: number;
  /** How many times the tile turns on the way. */
  rounds?: number;
  /** Where the tile is shown enlarged before it moves. */
  shownAt?: TilePose;
}

/** The layers of the two cameras. */
export const LAYER = { desk: 1, hand: 4 } as const;

const shade = registerMaterial('tile shadow', { picture: shadow, flat: true, order: 1 });

export const setTileShadows = (on: boolean): void => shade.set({ alpha: on ? 1 : 0 });

const BODY = { x: 0.22, y: 0.3, z: 0.41 };
/** Size of the shadow's picture relative to the tile, which takes up 50/128 of the picture. */
const SPREAD = 2.56;
const GROUND = 0.002;
/** Offset of the shadow: to the viewer's right, and towards the viewer. */
const FALLS = { x: -0.008, z: -0.006 };

/**
 * Height and scale with which a tile leaves the player's hand, as the desk camera draws it. It starts near the lower
 * edge of that camera's view.
 */
const HAND_ON_DESK = { height: 0.35, scale: 1.4 };
/**
 * Position and scale with which a tile starts its way from the desk into the player's hand, as the hand's camera draws
 * it.
 */
const DESK_IN_HAND = { at: ({ x, z }: Pick<Vec3, 'x' | 'z'>) => ({ x: 0.4 * x, z: 0.48 * z - 0.37 }), scale: 0.42 };
const ENLARGED = 1.9;
/**
 * How much nearer to the camera a tile is while it is lifted over the player's hand. In the same plane as the others,
 * the faces would flicker.
 */
const AHEAD = 0.005;

interface Picture {
  node: Node;
  mesh: MeshRenderer;
  shadow: Node;
  /** Where the tile is, or is moving to. */
  place: TilePose | null;
  isMoving: boolean;
}

/** The pictures of all tiles. Each picture moves to wherever its tile is. */
export class TilePictures {
  private readonly shown = new Map<Tile, Picture>();
  private readonly free: Picture[] = [];

  constructor(private readonly root: Node) {}

  nodeOf(tile: Tile): Node | null {
    return this.shown.get(tile)?.node ?? null;
  }

  /** Returns the place of a tile, or null while it is moving. */
  placeOf(tile: Tile): TilePose | null {
    const picture = this.shown.get(tile);
    return picture?.isMoving ? null : (picture?.place ?? null);
  }

  /** Returns the tile whose picture has this node. */
  tileOf(node: Node): Tile | null {
    for (const [tile, picture] of this.shown) if (picture.node === node) return tile;
    return null;
  }

  /**
   * Moves every tile to its place and removes the pictures of all others. A tile that is already on the way there
   * continues, and one whose motion is "later" stays as it is.
   */
  align(
    places: Map<Tile, TilePose>,
    lookOf: (tile: Tile) => Look,
    motionOf: (tile: Tile) => Motion | 'later' | null = () => null,
  ): void {
    for (const [tile, picture] of this.shown) if (!places.has(tile)) this.release(tile, picture);
    for (const [tile, place] of places) {
      const motion = motionOf(tile);
      if (motion === 'later') continue;
      const picture = this.shown.get(tile) ?? this.take(tile);
      this.paint(picture, tile, place, lookOf(tile));
      if (picture.place && isSame(picture.place, place)) continue;
      const before = picture.place;
      picture.place = place;
      stopTweens(picture.node);
      if (motion && (before || motion.from !== undefined)) this.move(picture, before, place, motion);
      else put(picture, place);
    }
  }

  /** Lets a tile follow the finger. The next `align` moves it back. */
  carry(tile: Tile, to: Vec3): void {
    const picture = this.shown.get(tile);
    if (!picture) return;
    stopTweens(picture.node);
    picture.place = null;
    picture.isMoving = false;
    picture.node.setPosition(to.x, to.y, to.z);
    picture.shadow.active = false;
  }

  /** Removes all tiles from the table. */
  clear(): void {
    for (const [tile, picture] of this.shown) this.release(tile, picture);
  }

  private take(tile: Tile): Picture {
    const picture = this.free.pop() ?? this.make();
    picture.node.active = true;
    this.shown.set(tile, picture);
    return picture;
  }

  private release(tile: Tile, picture: Picture): void {
    stopTweens(picture.node);
    picture.place = null;
    picture.node.active = picture.shadow.active = false;
    this.shown.delete(tile);
    this.free.push(picture);
  }

  private make(): Picture {
    const node = this.root.add(new Node('tile').setScale(TILE_SCALE));
    const mesh = node.addComponent(MeshRenderer, { mesh: 'tile-small', face: tableFace, back: backMaterial });
    const below = this.root.add(new Node('shadow'));
    below.addComponent(MeshRenderer, { mesh: 'ground', face: shade });
    return { node, mesh, shadow: below, place: null, isMoving: false };
  }

  private paint({ node, mesh, shadow: below }: Picture, tile: Tile, { isHand }: TilePose, look: Look): void {
    const { tint, isClear, face = tile.value } = look;
    mesh.mesh = isHand ? 'tile' : 'tile-small';
    mesh.face = isHand ? handFace : isClear ? clearFace : tableFace;
    mesh.back = isClear ? clearBack : backMaterial;
    mesh.cell = faceCell(face);
    mesh.color = tint;
    node.layer = below.layer = isHand ? LAYER.hand : LAYER.desk;
    showMarks(node, look);
    // Only tiles in the player's own hand can be touched.
    if (isHand) node.ensureComponent(BoxCollider).size = BODY;
    const box = node.component(BoxCollider);
    if (box) box.enabled = isHand;
  }

  private move(picture: Picture, before: TilePose | null, place: TilePose, motion: Motion): void {
    const { seconds, ease, height = 0, delay = 0, from = 0, rounds = 0 } = motion;
    const { node } = picture;
    picture.isMoving = true;
    // A tile that leaves the hand is drawn by the other camera from now on.
    const leavesHand = before?.isHand && !place.isHand;
    const entersHand = before && !before.isHand && place.isHand;
    const { shownAt } = motion;
    const start = shownAt ?? before ?? { ...place, y: place.y + from };
    const low = leavesHand ? HAND_ON_DESK.height : start.y;
    const scale = shownAt ? ENLARGED : leavesHand ? HAND_ON_DESK.scale : entersHand ? DESK_IN_HAND.scale : 1;
    const isOnItsWay = before && !shownAt;
    const turn = isOnItsWay ? ([node.rotationX, node.rotationY, node.angle] as const) : start.turn;
    const at = isOnItsWay ? node : start;
    const { x, z } = entersHand ? DESK_IN_HAND.at(at) : at;
    const y = isOnItsWay && !leavesHand ? node.y : low;
    const ahead = height && place.isHand ? AHEAD : 0;
    const step = (part: number) => {
      const lift = height * 4 * part * (1 - part);
      node.setPosition(lerp(x, place.x, part), lerp(y, place.y, part) + lift, lerp(z, place.z, part) - ahead);
      const [tilt, facing, roll] = turn.map((angle, axis) => lerp(angle, place.turn[axis]!, part));
      node.setRotation(tilt!, facing! + 360 * rounds * (1 - part), roll!);
      node.setScale((place.scale ?? TILE_SCALE) * lerp(scale, 1, part));
      putShadow(picture, place);
    };
    step(0);
    tween(node)
      .delay(delay)
      .count(seconds, 0, 1, step, { ease })
      .call(() => put(picture, place))
      .start();
  }
}

const isSame = (a: TilePose, b: TilePose) =>
  a.x === b.x &&
  a.y === b.y &&
  a.z === b.z &&
  a.isHand === b.isHand &&
  a.scale === b.scale &&
  a.turn.every((angle, at) => angle === b.turn[at]);

function put(picture: Picture, place: TilePose): void {
  const { node } = picture;
  picture.isMoving = false;
  node
    .setPosition(place.x, place.y, place.z)
    .setRotation(...place.turn)
    .setScale(place.scale ?? TILE_SCALE);
  putShadow(picture, place);
}

/** Upright tiles have a small shadow, lying ones that of their whole length. */
function putShadow({ node, shadow: below }: Picture, { hasShadow, turn, y }: TilePose): void {
  below.active = hasShadow && node.y < y + 0.12;
  if (!below.active) return;
  const isStanding = turn[2] === 0;
  const [width, depth] = isStanding ? [0.3 * 1.05, 0.22 * 1.15] : [0.3 * 1.08, 0.41 * 1.06];
  const scale = node.scale.x;
  below.setPosition(node.x + FALLS.x, GROUND, node.z + FALLS.z);
  below.setRotation(0, turn[1] - 90, 0);
  below.setScale(width * scale * SPREAD, 1, depth * scale * SPREAD);
}
