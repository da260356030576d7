import { globalData } from '../../core/state/GlobalData.ts';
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
  /** How high the tile is lifted on its way to the new place. */
  liftHeight?: number;
  delay?: number;
  /** How far above its place a new tile starts, or below it if negative. */
  dropHeight?: number;
  /** How many times the tile turns on its way to the new place. */
  turns?: number;
  /** Position where a tile is shown enlarged before it moves to its place on the table. */
  enlargedAt?: TilePose;
  /** Position on the desk where a tile from the player's hand first appears, because they have dragged it there. */
  draggedTo?: Vec3 | null;
}

/** Layers that decide whether the camera for the desk or the one for the player's hand draws a node. */
export const LAYER = { desk: 1, hand: 4 } as const;

const shadowMaterial = registerMaterial('tile shadow', { picture: shadowPicture, flat: true, order: 1 });

export const setTileShadows = (on: boolean): void => shadowMaterial.set({ alpha: on ? 1 : 0 });

const TILE_SIZE = { x: 0.22, y: 0.3, z: 0.41 };
/** Size of the shadow's picture relative to the tile, whose outline takes up 50 of the picture's 128 pixels. */
const SHADOW_SCALE = 2.56;
const SHADOW_Y = 0.002;
/** How high above its place a tile must be lifted to cast no shadow. */
const SHADOWLESS_LIFT = 0.12;
/** Size of the area below a tile that its shadow darkens, slightly larger than the tile itself. */
const STANDING_SHADOW = { width: 0.3 * 1.05, depth: 0.22 * 1.15 };
const LYING_SHADOW = { width: 0.3 * 1.08, depth: 0.41 * 1.06 };
/** Offset of a tile's shadow: to the viewer's right, and towards the viewer. */
const SHADOW_OFFSET = { x: -0.008, z: -0.006 };

/**
 * Returns where a tile that comes from this position on the desk first appears in the player's hand, which another
 * camera draws.
 */
const deskToHand = ({ x, y, z }: Vec3): Vec3 => ({ x: 0.4 * x, y, z: 0.48 * z - 0.37 });
/** Returns where a tile from the player's hand first appears on the desk: near the lower edge of the camera's view. */
const handToDesk = ({ x, z }: Vec3): Vec3 => ({ x, y: 0.35, z });
/** How large a tile first appears in the hand or on the desk, relative to its size at its new place. */
const [DESK_TO_HAND_SCALE, HAND_TO_DESK_SCALE] = [0.42, 1.4];
const ENLARGED_SCALE = 1.9;
/**
 * How much nearer to the camera a tile is while it is lifted over the player's hand. In the same plane as the other
 * tiles, the faces would flicker.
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

/** Draws the tiles on the table. Each tile has a node that moves to wherever the tile belongs. */
export class TilePictures {
  private readonly pictures = new Map<Tile, Picture>();
  private readonly unusedPictures: Picture[] = [];

  constructor(private readonly root: Node) {}

  nodeOf(tile: Tile): Node | null {
    return this.pictures.get(tile)?.node ?? null;
  }

  /** Returns a tile's place, or null while the tile moves, is dragged or isn't shown. */
  poseOf(tile: Tile): TilePose | null {
    const picture = this.pictures.get(tile);
    return picture && !picture.isMoving ? picture.place : null;
  }

  /** Whether a tile is in this place or on the way there. */
  isBoundFor(tile: Tile, place: TilePose): boolean {
    const currentPlace = this.pictures.get(tile)?.place;
    return !!currentPlace && isSamePose(currentPlace, place);
  }

  /** Returns the tile whose picture has this node. */
  tileOf(node: Node): Tile | null {
    for (const [tile, picture] of this.pictures) {
      if (picture.node === node) return tile;
    }
    return null;
  }

  /**
   * Moves every tile in `places` to its place, and removes the pictures of all other tiles. A tile that is already on
   * the way there continues, and one whose motion is "later" stays as it is.
   */
  align(
    places: Map<Tile, TilePose>,
    lookOf: (tile: Tile) => Look,
    motionOf: (tile: Tile) => Motion | 'later' | null = () => null,
  ): void {
    for (const [tile, picture] of this.pictures) {
      if (!places.has(tile)) this.release(tile, picture);
    }

    for (const [tile, place] of places) {
      const motion = motionOf(tile);
      if (motion === 'later') continue;

      const picture = this.pictures.get(tile) ?? this.acquire(tile);
      paintTile(picture, tile.value, place.isHand, lookOf(tile));
      setTouchable(picture.node, place);
      moveToPlace(picture, place, motion);
    }
  }

  /** Shows a new tile in this place, from which the next `align` moves it to its own. */
  add(tile: Tile, place: TilePose, look: Look): void {
    const picture = this.acquire(tile);
    paintTile(picture, tile.value, place.isHand, look);
    picture.place = place;
    placePicture(picture, place);
  }

  /** Moves a dragged tile to the position of the finger. The next `align` puts it back in its place. */
  dragTile(tile: Tile, position: Vec3): void {
    const picture = this.pictures.get(tile);
    if (!picture) return;

    stopTweens(picture.node);
    picture.place = null;
    picture.isMoving = false;
    picture.node.setPosition(position.x, position.y, position.z);
    picture.shadow.active = false;
  }

  clear(): void {
    for (const [tile, picture] of this.pictures) this.release(tile, picture);
  }

  private acquire(tile: Tile): Picture {
    const picture = this.unusedPictures.pop() ?? this.createPicture();
    picture.node.active = true;
    this.pictures.set(tile, picture);
    return picture;
  }

  private release(tile: Tile, picture: Picture): void {
    stopTweens(picture.node);
    picture.place = null;
    picture.node.active = picture.shadow.active = false;
    this.pictures.delete(tile);
    this.unusedPictures.push(picture);
  }

  private createPicture(): Picture {
    const node = this.root.add(new Node('tile').setScale(TILE_SCALE));
    const mesh = node.addComponent(MeshRenderer, { mesh: 'tile-small', face: tableFace, back: backMaterial });
    const shadowNode = this.root.add(new Node('shadow'));
    shadowNode.addComponent(MeshRenderer, { mesh: 'ground', face: shadowMaterial });
    return { node, mesh, shadow: shadowNode, place: null, isMoving: false };
  }
}

/** Updates how a tile looks. Tiles in the player's own hand have another shape and are drawn by another camera. */
function paintTile({ node, mesh, shadow }: Picture, tileValue: number, isInHand: boolean, look: Look): void {
  const { tint, isClear, face = tileValue } = look;
  mesh.mesh = isInHand ? 'tile' : 'tile-small';
  mesh.face = faceMaterial(isInHand, isClear);
  mesh.back = isClear ? clearBack : backMaterial;
  mesh.cell = faceCell(face);
  mesh.color = tint;
  node.layer = shadow.layer = isInHand ? LAYER.hand : LAYER.desk;
  showMarks(node, look);
}

function faceMaterial(isInHand: boolean, isClear = false) {
  if (isInHand) return handFace;
  return isClear ? clearFace : tableFace;
}

/**
 * Only tiles in the player's own hand can be touched. A raised tile can still be touched where it stood before, because
 * the finger that has raised it may be at its lower edge.
 */
function setTouchable(node: Node, { isHand, raisedBy = 0 }: TilePose): void {
  const collider = isHand ? node.ensureComponent(BoxCollider) : node.component(BoxCollider);
  if (!collider) return;

  const addedLength = raisedBy / TILE_SCALE;
  collider.size = { ...TILE_SIZE, z: TILE_SIZE.z + addedLength };
  collider.center = { x: 0, y: 0, z: -addedLength / 2 };
  collider.enabled = isHand;
}

/**
 * Moves a tile to its new place, at once if `motion` is null or the page is hidden, where animations stand still. If the
 * tile is already there or on the way there, nothing changes.
 */
function moveToPlace(picture: Picture, place: TilePose, motion: Motion | null): void {
  const previousPlace = picture.place;
  const isHidden = globalData.isInBackground;
  const standsStill = isHidden && picture.isMoving;
  if (previousPlace && isSamePose(previousPlace, place) && !standsStill) return;

  picture.place = place;
  stopTweens(picture.node);

  // A new tile has no place to come from, unless it drops from above.
  const hasStart = !!previousPlace || motion?.dropHeight !== undefined;
  if (motion && hasStart && !isHidden) animateMove(picture, previousPlace, place, motion);
  else placePicture(picture, place);
}

function animateMove(picture: Picture, previousPlace: TilePose | null, place: TilePose, motion: Motion): void {
  const { seconds, ease, delay = 0 } = motion;
  picture.isMoving = true;

  const start = startOfMove(picture.node, previousPlace, place, motion);
  start.turn = startTurnFor(place, start.turn);
  const showAt = (progress: number) => placeMovingTile(picture, start, place, motion, progress);

  // The tile appears at its start even before the delay is over.
  showAt(0);
  tween(picture.node)
    .delay(delay)
    .count(seconds, 0, 1, showAt, { ease })
    .call(() => placePicture(picture, place))
    .start();
}

type Turn = TilePose['turn'];

/** Where a moving tile starts, and its size there relative to the size at its new place. */
type MoveStart = Pick<TilePose, 'x' | 'y' | 'z' | 'turn'> & { relativeScale: number };

/** Places a tile on its way from `start` to its new place. `progress` is 0 at the start and 1 at the end. */
function placeMovingTile(picture: Picture, start: MoveStart, place: TilePose, motion: Motion, progress: number): void {
  const { liftHeight = 0, turns = 0 } = motion;
  const { node } = picture;

  // The tile moves along a parabola, which reaches `liftHeight` halfway.
  const lift = liftHeight * 4 * progress * (1 - progress);
  const cameraOffset = liftHeight && place.isHand ? LIFTED_OFFSET : 0;
  node.setPosition(
    lerp(start.x, place.x, progress),
    lerp(start.y, place.y, progress) + lift,
    lerp(start.z, place.z, progress) - cameraOffset,
  );

  // The tile may also spin around the vertical axis. The spin ends at the new place.
  const angleAround = (axis: 0 | 1 | 2) => lerp(start.turn[axis], place.turn[axis], progress);
  const remainingTurns = turns * (1 - progress);
  node.setRotation(angleAround(0), angleAround(1) + 360 * remainingTurns, angleAround(2));

  const finalScale = place.scale ?? TILE_SCALE;
  node.setScale(finalScale * lerp(start.relativeScale, 1, progress));
  placeShadow(picture, place);
}

/** Returns where a moving tile starts. `previousPlace` is null for a new tile. */
function startOfMove(
  node: Node,
  previousPlace: TilePose | null,
  place: TilePose,
  { enlargedAt, draggedTo, dropHeight = 0 }: Motion,
): MoveStart {
  if (enlargedAt) return { ...enlargedAt, relativeScale: ENLARGED_SCALE };

  const isNewTile = !previousPlace;
  if (isNewTile) return { ...place, y: place.y + dropHeight, relativeScale: 1 };

  // The tile may still have been on the way to its previous place, so it starts where it is drawn now.
  const turn = [node.rotationX, node.rotationY, node.angle] as const;

  const entersHand = !previousPlace.isHand && place.isHand;
  if (entersHand) return { ...deskToHand(node), turn, relativeScale: DESK_TO_HAND_SCALE };

  const leavesHand = previousPlace.isHand && !place.isHand;
  if (leavesHand && draggedTo) return { ...draggedTo, turn, relativeScale: 1 / DESK_TO_HAND_SCALE };
  if (leavesHand) return { ...handToDesk(node), turn, relativeScale: HAND_TO_DESK_SCALE };

  return { x: node.x, y: node.y, z: node.z, turn, relativeScale: 1 };
}

/**
 * Returns a rotation that looks like `turn`, but from which a tile turns to its new place the shorter way. A standing tile
 * that falls over may start upside down, because its back looks the same. The tiles of the player opposite would otherwise
 * spin, because they lie with the other side towards their player than all others.
 */
function startTurnFor({ turn: [, newDirection, newTilt] }: TilePose, [x, direction, tilt]: Turn): Turn {
  // From -180 up to, but not including, 180 degrees.
  const difference = ((((direction - newDirection) % 360) + 540) % 360) - 180;
  const fallsOver = tilt === 0 && newTilt !== 0;
  if (fallsOver && difference === -180) return [x, newDirection, 180];
  return [x, newDirection + difference, tilt];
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

/** Places the shadow, unless the tile is lifted. Upright tiles cast a shorter shadow than tiles that lie flat. */
function placeShadow({ node, shadow }: Picture, { hasShadow, turn, y: restingHeight }: TilePose): void {
  const isLifted = node.y >= restingHeight + SHADOWLESS_LIFT;
  shadow.active = hasShadow && !isLifted;
  if (!shadow.active) return;

  const [, facing, tilt] = turn;
  const isStanding = tilt === 0;
  const { width, depth } = isStanding ? STANDING_SHADOW : LYING_SHADOW;
  const scale = node.scale.x * SHADOW_SCALE;

  shadow.setPosition(node.x + SHADOW_OFFSET.x, SHADOW_Y, node.z + SHADOW_OFFSET.z);
  // Tiles of the viewer face 90°, and their shadows aren't turned.
  shadow.setRotation(0, facing - 90, 0);
  shadow.setScale(width * scale, 1, depth * scale);
}
