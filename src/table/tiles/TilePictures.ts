import type { Ease } from '../../engine/easing.ts';
import { lerp, type Vec3 } from '../../engine/math.ts';
import { Node } from '../../engine/Node.ts';
import { BoxCollider } from '../../engine/space/BoxCollider.ts';
import { registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Tile } from '../board/Board.ts';
import { shadowPicture } from '../desk/deskPictures.ts';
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

const shadowMaterial = registerMaterial('tile shadow', { picture: shadowPicture, flat: true, order: 1 });

export const setTileShadows = (on: boolean): void => shadowMaterial.set({ alpha: on ? 1 : 0 });

const COLLIDER_SIZE = { x: 0.22, y: 0.3, z: 0.41 };
/** Size of the shadow's picture relative to the tile, which takes up 50/128 of the picture. */
const SHADOW_SCALE = 2.56;
const SHADOW_Y = 0.002;
/** Offset of the shadow: to the viewer's right, and towards the viewer. */
const SHADOW_OFFSET = { x: -0.008, z: -0.006 };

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
const ENLARGED_SCALE = 1.9;
/**
 * How much nearer to the camera a tile is while it is lifted over the player's hand. In the same plane as the others,
 * the faces would flicker.
 */
const LIFTED_OFFSET = 0.005;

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
  private readonly pictures = new Map<Tile, Picture>();
  private readonly free: Picture[] = [];

  constructor(private readonly root: Node) {}

  nodeOf(tile: Tile): Node | null {
    return this.pictures.get(tile)?.node ?? null;
  }

  /** Returns a tile's place, or null while the tile moves, is dragged or isn't shown. */
  placeOf(tile: Tile): TilePose | null {
    const picture = this.pictures.get(tile);
    return picture?.isMoving ? null : (picture?.place ?? null);
  }

  /** Returns the tile whose picture has this node. */
  tileOf(node: Node): Tile | null {
    for (const [tile, picture] of this.pictures) if (picture.node === node) return tile;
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
    for (const [tile, picture] of this.pictures) if (!places.has(tile)) this.release(tile, picture);
    for (const [tile, place] of places) {
      const motion = motionOf(tile);
      if (motion === 'later') continue;
      const picture = this.pictures.get(tile) ?? this.acquire(tile);
      this.paint(picture, tile, place, lookOf(tile));
      if (picture.place && isSamePose(picture.place, place)) continue;
      const previous = picture.place;
      picture.place = place;
      stopTweens(picture.node);
      if (motion && (previous || motion.from !== undefined)) this.move(picture, previous, place, motion);
      else placePicture(picture, place);
    }
  }

  /** Moves a dragged tile to the position of the finger. The next `arrange` puts it back in its place. */
  dragTile(tile: Tile, position: Vec3): void {
    const picture = this.pictures.get(tile);
    if (!picture) return;
    stopTweens(picture.node);
    picture.place = null;
    picture.isMoving = false;
    picture.node.setPosition(position.x, position.y, position.z);
    picture.shadow.active = false;
  }

  /** Removes all tiles from the table. */
  clear(): void {
    for (const [tile, picture] of this.pictures) this.release(tile, picture);
  }

  private acquire(tile: Tile): Picture {
    const picture = this.free.pop() ?? this.createPicture();
    picture.node.active = true;
    this.pictures.set(tile, picture);
    return picture;
  }

  private release(tile: Tile, picture: Picture): void {
    stopTweens(picture.node);
    picture.place = null;
    picture.node.active = picture.shadow.active = false;
    this.pictures.delete(tile);
    this.free.push(picture);
  }

  private createPicture(): Picture {
    const node = this.root.add(new Node('tile').setScale(TILE_SCALE));
    const mesh = node.addComponent(MeshRenderer, { mesh: 'tile-small', face: tableFace, back: backMaterial });
    const shadowNode = this.root.add(new Node('shadow'));
    shadowNode.addComponent(MeshRenderer, { mesh: 'ground', face: shadowMaterial });
    return { node, mesh, shadow: shadowNode, place: null, isMoving: false };
  }

  private paint({ node, mesh, shadow: shadowNode }: Picture, tile: Tile, { isHand }: TilePose, look: Look): void {
    const { tint, isClear, face = tile.value } = look;
    mesh.mesh = isHand ? 'tile' : 'tile-small';
    mesh.face = isHand ? handFace : isClear ? clearFace : tableFace;
    mesh.back = isClear ? clearBack : backMaterial;
    mesh.cell = faceCell(face);
    mesh.color = tint;
    node.layer = shadowNode.layer = isHand ? LAYER.hand : LAYER.desk;
    showMarks(node, look);
    // Only tiles in the player's own hand can be touched.
    if (isHand) node.ensureComponent(BoxCollider).size = COLLIDER_SIZE;
    const box = node.component(BoxCollider);
    if (box) box.enabled = isHand;
  }

  private move(picture: Picture, previous: TilePose | null, place: TilePose, motion: Motion): void {
    const { seconds, ease, height = 0, delay = 0, from = 0, rounds = 0 } = motion;
    const { node } = picture;
    picture.isMoving = true;
    // The hand and the desk are drawn by different cameras, so a tile that moves between them needs a converted start
    // position and size.
    const leavesHand = previous?.isHand && !place.isHand;
    const entersHand = previous && !previous.isHand && place.isHand;
    const { shownAt } = motion;
    const start = shownAt ?? previous ?? { ...place, y: place.y + from };
    const startY = leavesHand ? HAND_ON_DESK.height : start.y;
    const scale = shownAt ? ENLARGED_SCALE : leavesHand ? HAND_ON_DESK.scale : entersHand ? DESK_IN_HAND.scale : 1;
    const startsAtNode = previous && !shownAt;
    const turn = startsAtNode ? ([node.rotationX, node.rotationY, node.angle] as const) : start.turn;
    const at = startsAtNode ? node : start;
    const { x, z } = entersHand ? DESK_IN_HAND.at(at) : at;
    const y = startsAtNode && !leavesHand ? node.y : startY;
    const cameraOffset = height && place.isHand ? LIFTED_OFFSET : 0;
    const step = (progress: number) => {
      const lift = height * 4 * progress * (1 - progress);
      node.setPosition(
        lerp(x, place.x, progress),
        lerp(y, place.y, progress) + lift,
        lerp(z, place.z, progress) - cameraOffset,
      );
      const [tilt, facing, roll] = turn.map((angle, axis) => lerp(angle, place.turn[axis]!, progress));
      node.setRotation(tilt!, facing! + 360 * rounds * (1 - progress), roll!);
      node.setScale((place.scale ?? TILE_SCALE) * lerp(scale, 1, progress));
      placeShadow(picture, place);
    };
    step(0);
    tween(node)
      .delay(delay)
      .count(seconds, 0, 1, step, { ease })
      .call(() => placePicture(picture, place))
      .start();
  }
}

const isSamePose = (a: TilePose, b: TilePose) =>
  a.x === b.x &&
  a.y === b.y &&
  a.z === b.z &&
  a.isHand === b.isHand &&
  a.scale === b.scale &&
  a.turn.every((angle, at) => angle === b.turn[at]);

function placePicture(picture: Picture, place: TilePose): void {
  const { node } = picture;
  picture.isMoving = false;
  node
    .setPosition(place.x, place.y, place.z)
    .setRotation(...place.turn)
    .setScale(place.scale ?? TILE_SCALE);
  placeShadow(picture, place);
}

/** Upright tiles cast a shorter shadow than tiles that lie flat. */
function placeShadow({ node, shadow: shadowNode }: Picture, { hasShadow, turn, y }: TilePose): void {
  shadowNode.active = hasShadow && node.y < y + 0.12;
  if (!shadowNode.active) return;
  const isStanding = turn[2] === 0;
  const [width, depth] = isStanding ? [0.3 * 1.05, 0.22 * 1.15] : [0.3 * 1.08, 0.41 * 1.06];
  const scale = node.scale.x;
  shadowNode.setPosition(node.x + SHADOW_OFFSET.x, SHADOW_Y, node.z + SHADOW_OFFSET.z);
  shadowNode.setRotation(0, turn[1] - 90, 0);
  shadowNode.setScale(width * scale * SHADOW_SCALE, 1, depth * scale * SHADOW_SCALE);
}
