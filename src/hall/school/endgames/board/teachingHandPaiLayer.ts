import { Component } from '../../../../engine/Component.ts';
import { clock, type Stop } from '../../../../engine/clock.ts';
import type { Vec2 } from '../../../../engine/math.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerClass } from '../../../../engine/registry.ts';
import { listenTouch } from '../../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { element, image } from '../../../../ui/kit/elements/basic.ts';
import { buildNode, type Element, type NodeProps } from '../../../../ui/kit/layout.ts';
import { litPanel } from '../../../../ui/kit/skins/litPanel.ts';
import { NO_MARKER } from '../levels/endgameData.ts';
import { pai2d, showPai2d } from '../pai2d.ts';
import {
  type Direction,
  type HandRows,
  layOut,
  slotAt,
  swapTiles,
  swipeTile,
  TILE_SIZE,
  tilePosition,
  toggleLift,
} from './handRows.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    teachingHandPaiLayer: teachingHandPaiLayer;
  }
}

/** How long a tile has to be held before it can be moved, in milliseconds. */
const HOLD_TIME = 300;
/** A finger that has moved at least this far no longer counts as holding the tile. */
const STILL_DISTANCE = 10;
/** Horizontal distance that a finger has to exceed for a swipe. */
const SWIPE_DISTANCE = 20;
const HELD_SCALE = 1.1;
/** Height from which a dealt tile drops into its place, and the delay from one tile to the next, in seconds. */
const DEAL_HEIGHT = 60;
const DEAL_INTERVAL = 0.02;

interface Finger {
  /** Index of the slot that was touched. */
  slotIndex: number;
  /** Position of the finger relative to the tile's center. */
  grip: Vec2;
  isDragging: boolean;
  /** Direction in which the finger has swiped the tile; null if it hasn't moved far enough. */
  swipeDirection: Direction | null;
}

/**
 * The hand on the board where a streamer explains it. A tap lifts a tile, a swipe opens a gap, and a tile that is held
 * can be moved.
 */
@registerClass('teachingHandPaiLayer')
export class teachingHandPaiLayer extends Component {
  /** Marks the place where the dragged tile would be put. */
  target!: Node;
  private slots: HandRows = [];
  /** The node of each slot's tile; null for free slots. */
  private tiles: (Node | null)[] = [];
  private finger: Finger | null = null;
  private stopListening: Stop = () => {};
  private stopHolding: Stop = () => {};

  override onEnable(): void {
    const end = (touch: Touch) => this.end(touch);
    this.stopListening = listenTouch(this.node, {
      start: (touch) => this.begin(touch),
      move: (touch) => this.move(touch),
      end,
      cancel: end,
    });
  }

  override onDisable(): void {
    this.stopListening();
    this.release();
  }

  /** Shows the hand of the selected level on the teaching board. */
  showHandPai(): void {
    const level = hub.endgameManager.getLevelPokerData()?.endgameData;
    this.release();
    for (const tile of this.tiles) tile?.destroy();

    const { myPoker: values = [], flg: markers = [] } = level ?? {};
    const hand = values.map((value, index) => ({ value, marker: markers[index] ?? NO_MARKER }));
    this.slots = layOut(hand);
    this.tiles = this.slots.map((slot, slotIndex) => this.dealTile(slot, slotIndex));
    if (hand.length) playSound(AudioName.desk_fapai);
  }

  /** Creates the tile of a slot, which drops into its place. Returns null if the slot is free. */
  private dealTile(slot: HandRows[number], slotIndex: number): Node | null {
    if (!slot.tile) return null;

    const { value, marker } = slot.tile;
    const { x, y } = tilePosition(slot);
    const tile = buildNode(pai2d(TILE_SIZE[0], { at: [x, y + DEAL_HEIGHT], opacity: 0 }), `${value}`, this.node);

    showPai2d(tile, value, marker);
    moveTile(tile, { x, y }, DEAL_INTERVAL * slotIndex);

    return tile;
  }

  // ---- touch

  /** Remembers which tile is touched. If the finger stays there for a moment, the tile can be moved. */
  private begin(touch: Touch): void {
    const point = touch.in(this.node);
    const slotIndex = slotAt(this.slots, point);
    const slot = this.slots[slotIndex];
    if (!slot?.tile) return;

    const { x, y } = tilePosition(slot);
    const grip = { x: point.x - x, y: point.y - y };
    this.finger = { slotIndex, grip, isDragging: false, swipeDirection: null };
    this.stopHolding = clock.after(HOLD_TIME, () => this.startDrag());
  }

  private startDrag(): void {
    const { finger } = this;
    if (!finger) return;

    finger.isDragging = true;
    const tile = this.tiles[finger.slotIndex]!;
    // Adding the tile again puts it in front of the others.
    this.node.add(tile);
    stopTweens(tile);
    tween(tile).to(0.1, { scale: HELD_SCALE }, { ease: 'backOut' }).start();
    playSound(AudioName.pai_select);
  }

  private move(touch: Touch): void {
    const { finger } = this;
    if (!finger) return;
    if (finger.isDragging) this.drag(touch, finger);
    else this.swipe(touch, finger);
  }

  /** Moves the held tile together with the finger. */
  private drag(touch: Touch, { slotIndex, grip }: Finger): void {
    const point = touch.in(this.node);
    this.tiles[slotIndex]!.setPosition(point.x - grip.x, point.y - grip.y);
    this.showTarget();
  }

  /** Opens a gap next to the tile during the swipe, and closes it again if the finger returns. */
  private swipe(touch: Touch, finger: Finger): void {
    const distance = Math.hypot(touch.point.x - touch.start.x, touch.point.y - touch.start.y);
    if (distance >= STILL_DISTANCE) this.stopHolding();

    const swipeDirection = this.findSwipeDirection(touch, finger.slotIndex);
    if (swipeDirection === finger.swipeDirection) return;
    finger.swipeDirection = swipeDirection;

    // `slots` only changes when the finger is lifted.
    const previewedSlots = swipeDirection ? swipeTile(this.slots, finger.slotIndex, swipeDirection) : this.slots;
    this.align(previewedSlots);
  }

  /** Returns null until the finger has moved far enough and left the tile. */
  private findSwipeDirection(touch: Touch, slotIndex: number): Direction | null {
    const distanceX = touch.point.x - touch.start.x;
    if (Math.abs(distanceX) <= SWIPE_DISTANCE || this.isOnTile(touch, slotIndex)) return null;
    return distanceX < 0 ? 'left' : 'right';
  }

  private isOnTile(touch: Touch, slotIndex: number): boolean {
    return slotAt(this.slots, touch.in(this.node)) === slotIndex;
  }

  /** Completes what the finger has done: moving a tile, swiping it, or tapping it. */
  private end(touch: Touch): void {
    const { finger, slots: previousSlots } = this;
    if (!finger) return;

    const { slotIndex, swipeDirection, isDragging } = finger;
    if (isDragging) this.drop(slotIndex);
    else if (swipeDirection) this.slots = swipeTile(this.slots, slotIndex, swipeDirection);
    else if (this.isOnTile(touch, slotIndex)) this.slots = toggleLift(this.slots, slotIndex);

    this.release();

    const hasChanged = this.slots !== previousSlots;
    if (hasChanged) playSound(isDragging ? AudioName.desk_chupai : AudioName.pai_click);
    this.align(this.slots);
  }

  private release(): void {
    this.stopHolding();
    this.finger = null;
    this.target.active = false;
  }

  /** Swaps the dragged tile with the one below it, or puts it into a free slot. */
  private drop(fromIndex: number): void {
    const toIndex = this.findDropSlot(fromIndex);
    if (toIndex < 0) return;

    const { slots: previousSlots, tiles } = this;
    this.slots = swapTiles(previousSlots, fromIndex, toIndex);
    const hasSwapped = this.slots !== previousSlots;
    if (!hasSwapped) return;

    // `tiles` contains the node for each slot, so the two nodes have to be swapped as well.
    const draggedTile = tiles[fromIndex]!;
    tiles[fromIndex] = tiles[toIndex]!;
    tiles[toIndex] = draggedTile;
  }

  /** Returns the index of the slot to which the dragged tile would move, or -1 if there is none. */
  private findDropSlot(fromIndex: number): number {
    const toIndex = slotAt(this.slots, this.tiles[fromIndex]!);
    return toIndex === fromIndex ? -1 : toIndex;
  }

  private showTarget(): void {
    const toIndex = this.findDropSlot(this.finger!.slotIndex);
    this.target.active = toIndex >= 0;
    if (toIndex < 0) return;
    const { x, y } = tilePosition(this.slots[toIndex]!);
    this.target.setPosition(x, y);
  }

  private align(slots: HandRows): void {
    for (const [slotIndex, slot] of slots.entries()) {
      const tile = this.tiles[slotIndex];
      if (tile) moveTile(tile, tilePosition(slot));
    }
  }
}

/** Moves a tile to this position, and stops any previous animation. */
function moveTile(tile: Node, { x, y }: Vec2, delay = 0): void {
  stopTweens(tile);
  tween(tile).delay(delay).to(0.16, { x, y, scale: 1, opacity: 255 }, { ease: 'sineOut' }).start();
}

function playSound(sound: string): void {
  hub.AudioHelper.Self?.playClip(sound);
}

export function handPaiLayer(place: NodeProps): Element<'teachingHandPaiLayer' | 'UITransform'> {
  return element<'teachingHandPaiLayer'>(place, (node) => {
    const frame = image(litPanel(), { size: [TILE_SIZE[0] + 6, TILE_SIZE[1] + 4], hidden: true });
    node.addComponent(teachingHandPaiLayer, { target: buildNode(frame, 'target', node) });
  });
}
