import { Container } from 'pixi.js';
import type { Component } from '../../Component.ts';
import { Change, changes } from '../../changes.ts';
import { clock } from '../../clock.ts';
import type { Node } from '../../Node.ts';
import { transformOf, UITransform } from '../../widgets/UITransform.ts';
import { type View, viewOf } from './views.ts';

/** How long textures and display objects are kept after they were last shown, in milliseconds. */
export const KEEP_DURATION = 60_000;

interface Mirror {
  container: Container;
  views: Map<Component, View>;
}

/**
 * Copies the tree of 2D nodes to the renderer's own display tree. It only updates nodes that have changed, and creates
 * a node's display objects when the node is first shown.
 */
export class FlatPainter {
  readonly stage = new Container();
  private readonly mirrors = new WeakMap<Node, Mirror>();
  /** Hidden nodes and when they were hidden, starting with the one hidden for the longest time. */
  private readonly hidden = new Map<Node, number>();

  constructor() {
    changes.isGathering = true;
  }

  /** Shows these nodes, the last one on top. */
  setRoots(roots: Node[]): void {
    this.stage.removeChildren();
    for (const root of roots) this.stage.addChild(this.mirror(root).container);
  }

  /** Applies all changes to the nodes since the last call. */
  sync(): void {
    for (const node of changes.take()) {
      const change = node.pendingChanges;
      node.pendingChanges = 0;

      const mirror = this.mirrors.get(node);
      if (!node.isValid) {
        this.release(node);
      } else if (mirror) {
        this.update(node, mirror, change);
      } else if (change & Change.Shown && node.parent) {
        // The node is shown for the first time, so its parent has to add it.
        const parent = this.mirrors.get(node.parent);
        if (parent) this.update(node.parent, parent, Change.Children);
      }
    }
  }

  /** Skips the first `count` of these nodes when drawing, because they are completely covered. */
  skipCovered(nodes: readonly Node[], count: number): void {
    for (const [index, node] of nodes.entries()) {
      const mirror = this.mirrors.get(node);
      if (mirror) mirror.container.renderable = index >= count;
    }
  }

  /** Redraws a node and everything below it, after the pixel density has changed. */
  refresh(node: Node): void {
    const mirror = this.mirrors.get(node);
    if (!mirror) return;
    this.update(node, mirror, Change.Look);
    for (const kid of node.children) this.refresh(kid);
  }

  /**
   * Removes the display objects of nodes that have been hidden for a long time. They are created again when the node is
   * next shown.
   */
  tidy(now: number): void {
    for (const [node, since] of this.hidden) {
      if (now - since < KEEP_DURATION) return;
      this.hidden.delete(node);
      if (!node.active) node.walk((hiddenNode) => this.release(hiddenNode));
    }
  }

  /** Returns the display objects of a node, and creates them if there are none. */
  private mirror(node: Node): Mirror {
    const existingMirror = this.mirrors.get(node);
    if (existingMirror) return existingMirror;

    const mirror: Mirror = { container: new Container({ label: node.name }), views: new Map() };
    this.mirrors.set(node, mirror);
    // The update below covers all changes made so far.
    node.pendingChanges = 0;
    this.update(node, mirror, Change.Place | Change.Shown | Change.Look | Change.Children);

    return mirror;
  }

  /** Applies changes of a node to its display objects. `change` is a combination of `Change` values. */
  private update(node: Node, { container, views }: Mirror, change: number): void {
    if (change & Change.Place) {
      // The renderer's y axis points down, so angles are reversed, too.
      container.position.set(node.x, -node.y);
      container.scale.set(node.scaleX, node.scaleY);
      container.angle = -node.angle;
    }

    if (change & Change.Shown) {
      container.visible = node.active;
      container.alpha = node.opacity / 255;
      container.tint = node.tint;

      if (node.active) this.hidden.delete(node);
      else if (!this.hidden.has(node)) this.hidden.set(node, clock.now());
    }

    if (change & Change.Look) this.updateViews(node, container, views);
    if (change & Change.Children) this.arrangeChildren(node, container, views);
  }

  /** Creates and removes views to match the node's components, and updates all of them. */
  private updateViews(node: Node, container: Container, views: Map<Component, View>): void {
    for (const [component, view] of views) {
      if (component.isValid) continue;
      view.destroy();
      views.delete(component);
    }

    for (const component of node.components) {
      if (views.has(component) || component instanceof UITransform) continue;
      const view = viewOf(component, container);
      if (view) views.set(component, view);
    }
    if (!views.size) return;

    const size = transformOf(node);
    // A view may have just created its picture, or replace it in an update.
    let hasNewPicture = false;
    for (const [component, view] of views) {
      view.update(size);
      if (!view.picture) continue;

      view.picture.visible = component.enabled;
      const isNew = view.picture.parent !== container;
      if (isNew) hasNewPicture = true;
    }

    if (hasNewPicture) this.arrangeChildren(node, container, views);
  }

  /**
   * Puts the node's own pictures first, then its children in their order. Hidden children without display objects are
   * left out.
   */
  private arrangeChildren(node: Node, container: Container, views: Map<Component, View>): void {
    const expected: Container[] = [];
    for (const view of views.values()) if (view.picture) expected.push(view.picture);

    for (const kid of node.children) {
      if (kid.active || this.mirrors.has(kid)) expected.push(this.mirror(kid).container);
    }

    const current = container.children;
    const isArranged = current.length === expected.length && current.every((child, i) => child === expected[i]);
    if (isArranged) return;

    const expectedSet = new Set(expected);
    for (const child of [...current]) {
      if (!expectedSet.has(child)) container.removeChild(child);
    }

    for (const [index, child] of expected.entries()) {
      if (container.children[index] !== child) container.addChildAt(child, index);
    }
  }

  /** Destroys the display objects of a node, but not those of its children. */
  private release(node: Node): void {
    this.hidden.delete(node);

    const mirror = this.mirrors.get(node);
    if (!mirror) return;

    const { container, views } = mirror;
    for (const view of views.values()) view.destroy();
    this.mirrors.delete(node);
    container.removeFromParent();
    container.destroy();
  }
}
