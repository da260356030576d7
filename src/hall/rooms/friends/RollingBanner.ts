/*
 * Rolls a row of pictures sideways in an endless loop and marks the current one with a bright dot.
 * `setItem` builds the pictures and `startMove` starts the timer. The timer's tween and the finger
 * both move the same `row.x`, so a drag has to stop the tween first. `place` derives all positions
 * from `index` and `row.x`, and `settle` turns the distance moved into a new `index` and sets
 * `row.x` back to 0.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { Component } from '../../../engine/Component.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { named } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { cutOff, group, image, withPart } from '../../../ui/kit/elements/basic.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { type Element, make, type Place } from '../../../ui/kit/layout.ts';
import { litPanel } from '../../../ui/kit/skins/litPanel.ts';
import { badgePlate, plain } from '../../../ui/kit/skins/parts.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    RollingBanner: RollingBanner;
  }
}
declare module '../../../core/tools/navigation.ts' {
  interface BtnEntryRow {
    /** 1 for the pictures that roll by in the friends hall. */
    scene_type?: number;
  }
}

const BANNER = 1;
const SECONDS = 3;
/** A finger that goes less far presses. */
const TAP = 4;

/** Pictures that lead somewhere, one at a time: the next comes by itself, or under the finger. */
@named('RollingBanner')
export class RollingBanner extends Component {
  private pictures: Node[] = [];
  private index = 0;
  private isDragged = false;
  /** How far the row is from its place; between minus and plus one picture. */
  private readonly row = { x: 0 };
  /**
   * Ends the touch listening that `onEnable` started; does nothing before that.
   */
  private deaf: Stop = () => {};

  private get view(): Node {
    return this.node.child('view')!;
  }

  private get width(): number {
    return sizeOf(this.view).width;
  }

  setItem(): void {
    const { width, height } = sizeOf(this.view);
    const entries = rowsOf(D.btnEntry).filter(({ scene_type }) => scene_type === BANNER);
    // Each picture gets a dot in the same order, because `place` matches dots to pictures by their
    // position in the list.
    this.pictures = entries.map(({ icon, goto }) => {
      const node = make(image(plain('#1C0D2B', 0.4), { size: [width, height] }), 'item', this.view);
      node.addComponent(Button);
      if (icon) void hub.util_ui.setStatic(node.need(Sprite), { url: icon });
      UIEventListener.Get(node).Click(() => void navTo(goto));
      make(image(badgePlate('gold', 12, true), { size: [12, 12] }), 'toggle', this.node.child('toggles')!);
      return node;
    });
    // Without this, the new pictures would lie on top of each other until the first move.
    this.place();
  }

  /**
   * Ticks during a drag are skipped, not postponed, so a picture may roll on soon after the finger
   * lifts.
   */
  startMove(): void {
    this.schedule(() => this.moveOn(), SECONDS);
  }

  override onEnable(): void {
    const end = () => this.drop();
    // The pictures take the touch first, as they can be pressed.
    this.deaf = listenTouch(this.view, { watch: true, move: (touch) => this.drag(touch), end, cancel: end });
  }

  /**
   * Once the listener is gone, no end of the touch arrives. A drag in progress has to end here, or
   * `isDragged` would stay true and block `moveOn`.
   */
  override onDisable(): void {
    this.deaf();
    this.drop();
  }

  private moveOn(): void {
    if (this.isDragged || !this.pictures.length) return;
    tween(this.row)
      .to(0.3, { x: -this.width }, { step: () => this.place() })
      .call(() => this.settle())
      .start();
  }

  private drag(touch: Touch): void {
    const { point, start, delta } = touch;
    // The distance is the sum of both directions: 2 across and 1 down make 3, which is still a
    // press. Once a drag has begun, it continues even if the finger returns to its start.
    const isFar = Math.abs(point.x - start.x) + Math.abs(point.y - start.y) >= TAP;
    if (!this.pictures.length || (!this.isDragged && !isFar)) return;
    touch.claim(this.view);
    this.isDragged = true;
    // A roll in progress would keep overwriting `row.x`. The row stays where the tween left it,
    // and the finger takes over from there.
    stopTweens(this.row);
    this.row.x += delta.x;
    // After a full width, the neighbour becomes current at once, so one drag can pass several
    // pictures.
    if (Math.abs(this.row.x) >= this.width) this.settle();
    else this.place();
  }

  private drop(): void {
    // A mere press ends here as well and must not cut off a roll in progress.
    if (!this.isDragged) return;
    this.isDragged = false;
    this.settle();
  }

  /** The picture that is nearest becomes the current one. */
  private settle(): void {
    const count = this.pictures.length;
    // With 4 pictures of width 300 and `index` 3, a row at -180 rounds to -1, and (3 + 1 + 4) % 4
    // = 0 is the first picture. Adding `count` keeps the result from going below zero: from
    // `index` 0, a row at 180 gives (0 - 1 + 4) % 4 = 3.
    this.index = (this.index - Math.round(this.row.x / this.width) + count) % count;
    this.row.x = 0;
    this.place();
  }

  /** The last picture lies before the first while the row is pulled to the right. */
  private place(): void {
    const count = this.pictures.length;
    for (const [at, picture] of this.pictures.entries()) {
      const steps = (at - this.index + count) % count;
      // With 4 pictures and `index` 1, picture 0 is 3 steps ahead and moves to -1 when the row is
      // pulled to the right. A single picture is both first and last, and must stay in place.
      const isBefore = this.row.x > 0 && count > 1 && steps === count - 1;
      picture.x = (isBefore ? -1 : steps) * this.width + this.row.x;
    }
    for (const [at, dot] of this.node.child('toggles')!.children.entries()) dot.opacity = at === this.index ? 255 : 110;
  }
}

export const rollingBanner = (
  place: Place & { size: readonly [number, number] },
): Element<'RollingBanner' | 'UITransform'> =>
  withPart(
    group(place, {
      view: cutOff({ size: place.size }, {}),
      rim: image(litPanel(), { size: [place.size[0] + 4, place.size[1] + 4] }),
      toggles: live({ at: [0, 18 - place.size[1] / 2], layout: { spacingX: 10 } }, {}),
    }),
    'RollingBanner',
    RollingBanner,
  );
