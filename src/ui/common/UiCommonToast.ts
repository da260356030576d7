import { BubbleSide } from '../../core/tools/bubbles.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { clamp, type Vec2, type Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { covers } from '../../engine/touch/hits.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formAround, formOf, type UiFrmBase } from '../forms/UiFrmBase.ts';
import { fullScreen, image, screen } from '../kit/elements/basic.ts';
import { buildNode } from '../kit/layout.ts';
import { solidColor } from '../kit/skins/parts.ts';

const layout = screen({
  'bgNode@': image(solidColor('#12071F'), { ...fullScreen, opacity: 0 }),
  'content@': screen({}),
});

declare module '../forms/Forms.ts' {
  interface Forms {
    UiCommonToast: UiCommonToast;
  }
}

/** Minimum distance between a bubble and the edges of the screen. */
const EDGE_MARGIN = 10;

/** Bubble that shows any content next to a node for a while. There is only one at a time. */
@window('ui_common://UiCommonToast', layout)
export class UiCommonToast extends formOf(layout) {
  private _followNode: Node | null = null;
  /** The window that contains the node. The bubble closes together with it. */
  private followedForm: UiFrmBase | null = null;
  private _alignMode = 0;
  private offset: Vec3 = { x: 0, y: 0, z: 0 };
  private _contentView: Node | null = null;
  private _clickOutside = false;
  /** Whether the bubble has no time limit. */
  private staysOpen = false;
  private stopListening: Stop = () => {};
  /** Sizes of the content and of the screen when the bubble was placed, as text. */
  private placedSizes = '';

  override init(node: Node): void {
    super.init(node);
    // A touch outside the content also reaches the elements below.
    listenTouch(this.content, { start: (touch) => this.handleTouch(touch) });
  }

  /**
   * Creates the content from the layout at the address `prefab` and the class `component`, and places it at one side of
   * a node: `alignMode` is a value of `BubbleSide`. Returns the content's component; null if it can't be loaded, or if
   * the bubble was closed or given other content meanwhile.
   */
  async setViewUri(
    prefab: string,
    component: string,
    followedNode: Node | null = null,
    alignMode = 0,
    offset: Vec3 = { x: 0, y: 0, z: 0 },
  ): Promise<UiFrmBase | null> {
    this.removeContent();
    this.unschedule(this.closeOnTimeout);

    const isCurrent = trackLatest(this);
    const layout = await hub.assetHelper.load_res(prefab, 'prefab');
    if (!layout || !isCurrent()) return null;

    const view = buildNode(layout, layout.place.name ?? component, this.content);
    try {
      const content = view.addComponent<UiFrmBase>(component);
      content.init(view);
      view.ensureComponent(BlockInput);

      this._contentView = view;
      this._followNode = followedNode;
      this.followedForm = followedNode && formAround(followedNode);
      this._alignMode = alignMode;
      this.offset = offset;
      this.place();
      return content;
    } catch (error) {
      log.error('content', component, error);
      view.destroy();
      return null;
    }
  }

  /** Closes the bubble this many seconds after the call. With 0 or less, it stays until something hides it. */
  setDelayClose(seconds = 2): void {
    this.staysOpen = seconds <= 0;
    if (!this.staysOpen) this.scheduleOnce(this.closeOnTimeout, seconds);
  }

  /** Sets whether a touch outside the content closes the bubble. */
  setClickableOutside(flag: boolean): void {
    this._clickOutside = flag;
  }

  /**
   * Sets whether a touch that ends on the background closes the bubble. Such a touch doesn't reach the elements below.
   * Unused so far; for bubbles that stay open until the player taps them.
   */
  setClickBubble(on: boolean): void {
    this.stopListening();
    this.stopListening = on ? listenTouch(this.bgNode, { end: () => this.onClose() }) : () => {};
  }

  /** Sets the opacity of the background, from 0 to 255. */
  setBgMask(opacity: number): void {
    this.bgNode.opacity = opacity;
  }

  onClose(): void {
    this.hide();
  }

  override onPlayHideEnd(): void {
    this.releaseAll();
    this.removeContent();
  }

  /**
   * Closes the bubble if its window has closed. Places the content again if its size has changed, for example because a
   * text was set, or the size of the screen.
   */
  override lateUpdate(): void {
    const view = this._contentView;
    if (!view?.isValid) return;

    // A phone's back key closes windows without a touch outside the bubble.
    const isWindowClosed = this.followedForm?.isRunning === false;
    if (isWindowClosed) {
      this.onClose();
      return;
    }

    const hasChangedSize = this.placedSizes !== sizesText(view);
    if (hasChangedSize) this.place();
  }

  private readonly closeOnTimeout = () => this.onClose();

  private handleTouch(touch: Touch): void {
    const isOutside = !!this._contentView && !covers(this._contentView, touch.point);
    const closesBubble = this._clickOutside && isOutside;

    // A tap on the button that has opened a lasting bubble only closes it. Otherwise, it would open again at once.
    const isOnButton = !!this._followNode?.isValid && covers(this._followNode, touch.point);
    const wouldReopen = closesBubble && this.staysOpen && isOnButton;
    if (!wouldReopen) touch.passOn();

    if (closesBubble) this.onClose();
  }

  private removeContent(): void {
    // Discards content that is still loading.
    trackLatest(this);
    this._contentView?.destroy();
    this._contentView = null;
  }

  /** Places the content next to the node that it follows, but never beyond the edges of the screen. */
  private place(): void {
    const { _contentView: view, _followNode: followedNode, offset } = this;
    if (!view) return;

    this.placedSizes = sizesText(view);
    if (!followedNode?.isValid) return;

    const nodePosition = this.content.toLocal(followedNode.worldPosition);
    const offsetToSide = sideOffset(this._alignMode, followedNode, view);
    const x = nodePosition.x + offsetToSide.x + offset.x;
    const y = nodePosition.y + offsetToSide.y + offset.y;

    // The origin is the middle of the screen.
    const right = app.size.width / 2 - EDGE_MARGIN;
    const top = app.size.height / 2 - EDGE_MARGIN;
    const minX = -right + edgeDistance(view, 'left');
    const maxX = right - edgeDistance(view, 'right');
    const minY = -top + edgeDistance(view, 'bottom');
    const maxY = top - edgeDistance(view, 'top');
    view.setPosition(clamp(x, minX, maxX), clamp(y, minY, maxY));
  }
}

/** Returns how far the anchor of a bubble is from that of a node if the bubble touches this side of the node. */
function sideOffset(side: number, node: Node, bubble: Node): Vec2 {
  if (side === BubbleSide.LEFT) return { x: -(edgeDistance(node, 'left') + edgeDistance(bubble, 'right')), y: 0 };
  if (side === BubbleSide.RIGHT) return { x: edgeDistance(node, 'right') + edgeDistance(bubble, 'left'), y: 0 };
  if (side === BubbleSide.ABOVE) return { x: 0, y: edgeDistance(node, 'top') + edgeDistance(bubble, 'bottom') };
  if (side === BubbleSide.BELOW) return { x: 0, y: -(edgeDistance(node, 'bottom') + edgeDistance(bubble, 'top')) };
  return { x: 0, y: 0 };
}

/** Returns the sizes of a node and of the screen as a text, which is easy to compare. */
function sizesText(node: Node): string {
  const { width, height } = transformOf(node);
  return `${width} ${height} ${app.size.width} ${app.size.height}`;
}

/** Distance from a node's anchor to one of its edges, at the node's scale. */
function edgeDistance(node: Node, side: 'left' | 'right' | 'top' | 'bottom'): number {
  // An anchor is a position in the node, from 0 at the left or lower edge to 1 at the right or upper one.
  const { width, height, anchorX, anchorY } = transformOf(node);
  const scaledWidth = width * Math.abs(node.scaleX);
  const scaledHeight = height * Math.abs(node.scaleY);
  if (side === 'left') return scaledWidth * anchorX;
  if (side === 'right') return scaledWidth * (1 - anchorX);
  if (side === 'bottom') return scaledHeight * anchorY;
  return scaledHeight * (1 - anchorY);
}
