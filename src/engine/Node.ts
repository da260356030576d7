import { Appearance } from './Appearance.ts';
import type { Component, ComponentClass } from './Component.ts';
import { Change, changes } from './changes.ts';
import type { Place } from './Place.ts';
import { classByName } from './registry.ts';

let lastId = 0;

/**
 * A node in the tree of everything that is shown, in 2D or 3D. Coordinates are right-handed with y up, angles are in
 * degrees. Destroying a node invalidates it at once, with everything below it.
 */
export class Node extends Appearance {
  readonly id = ++lastId;
  isValid = true;
  /** Changes that no painter has processed yet, as a combination of `Change` values. */
  pendingChanges = 0;
  /** Counts changes of this node and of its children; maintained by `changes`. */
  subtreeVersion = 0;
  /** A root node shows its subtree without having a parent. Each scene has one, and so do the persistent nodes. */
  readonly isRoot: boolean;

  private parentNode: Node | null = null;
  private readonly childNodes: Node[] = [];
  private readonly parts: Component[] = [];
  private isShown = true;
  private isLive = false;

  constructor(name = '', options: { root?: boolean } = {}) {
    super(name);
    this.isRoot = options.root ?? false;
    this.isLive = this.isRoot;
  }

  // ---- tree

  get parent(): Node | null {
    return this.parentNode;
  }

  get children(): readonly Node[] {
    return this.childNodes;
  }

  /** Position of the node among its siblings. With an index past the end, it becomes the last one. */
  get index(): number {
    return this.parentNode ? this.parentNode.childNodes.indexOf(this) : 0;
  }

  set index(index: number) {
    this.parentNode?.add(this, index);
  }

  /** Adds a node, last or at an index, and removes it from its old parent. Its local position stays the same. */
  add<N extends Node>(node: N, index = this.childNodes.length): N {
    if (!this.isValid || !node.isValid) return node;

    for (let ancestor: Node | null = this; ancestor; ancestor = ancestor.parentNode) {
      if (ancestor === (node as Node)) throw new Error(`"${node.name}" can't be put into itself`);
    }

    node.parentNode?.detach(node);
    node.parentNode = this;
    this.childNodes.splice(Math.max(index, 0), 0, node);
    this.mark(Change.Children);

    // The node's place in the world and its visibility depend on the new parent.
    node.invalidateWorldMatrix();
    node.syncVisibility();

    return node;
  }

  /** Moves the node to another parent. With `keepWorld` it keeps its place in the world. */
  setParent(parent: Node | null, keepWorld = false): void {
    const oldWorldMatrix = keepWorld ? this.worldMatrix.slice() : null;
    if (parent) parent.add(this);
    else this.remove();
    if (oldWorldMatrix) this.moveTo(oldWorldMatrix);
  }

  /** Removes the node from its parent. It can still be used. */
  remove(): void {
    if (!this.parentNode) return;
    this.parentNode.detach(this);
    this.parentNode = null;
    this.invalidateWorldMatrix();
    this.syncVisibility();
  }

  child(name: string): Node | null {
    return this.childNodes.find((kid) => kid.name === name) ?? null;
  }

  /** Returns the node at a path of names, such as "a/b/c". */
  find(path: string): Node | null {
    let node: Node | null = this;
    for (const name of path.split('/')) node = node?.child(name) ?? null;
    return node;
  }

  /** Visits this node and all below it, parents first. */
  walk(visit: (node: Node) => void): void {
    visit(this);
    for (const kid of [...this.childNodes]) kid.walk(visit);
  }

  removeChildren(): void {
    for (const kid of [...this.childNodes]) kid.destroy();
  }

  destroy(): void {
    if (!this.isValid) return;

    // All nodes are invalid before the hooks of the first component run.
    this.walk((node) => {
      node.isValid = false;
    });

    const parent = this.parentNode;
    this.destroySubtree();
    parent?.detach(this);
    this.parentNode = null;
  }

  // ---- visibility

  /** Whether the node itself is shown, even if a parent is hidden. False once it is destroyed. */
  get active(): boolean {
    return this.isValid && this.isShown;
  }

  set active(active: boolean) {
    if (this.isShown === active) return;
    this.isShown = active;
    this.mark(Change.Shown);
    this.syncVisibility();
  }

  /** True if the node and all its parents are active, in a tree that is shown. */
  get activeInTree(): boolean {
    return this.isLive;
  }

  // ---- components

  get components(): readonly Component[] {
    return this.parts;
  }

  /** Adds a component by class or registered name. `fields` are set before its first hook runs. */
  addComponent<C extends Component>(type: ComponentClass<C> | string, fields?: Partial<NoInfer<C>>): C {
    const ComponentType = typeof type === 'string' ? (classByName(type) as ComponentClass<C> | undefined) : type;
    if (!ComponentType) throw new Error(`no component is called "${type}"`);

    const component = new ComponentType();
    component.node = this;

    if (fields) {
      component.initialFields = Object.keys(fields);
      component.assign(fields);
    }

    this.parts.push(component);
    this.mark(Change.Look);
    component.syncWithNode();

    return component;
  }

  component<C extends Component>(type: (abstract new () => C) | string): C | null {
    const ComponentType = typeof type === 'string' ? classByName(type) : type;
    if (!ComponentType) return null;
    return (this.parts.find((component) => component instanceof ComponentType) as C | undefined) ?? null;
  }

  /** Returns the component, and creates it if there is none. */
  ensureComponent<C extends Component>(type: ComponentClass<C>): C {
    return this.component(type) ?? this.addComponent(type);
  }

  /** Returns the first component of a type on this node or below it. */
  componentBelow<C extends Component>(type: abstract new () => C): C | null {
    const ownComponent = this.component(type);
    if (ownComponent) return ownComponent;

    for (const kid of this.childNodes) {
      const found = kid.componentBelow(type);
      if (found) return found;
    }

    return null;
  }

  componentsBelow<C extends Component>(type: abstract new () => C): C[] {
    const found: C[] = [];
    this.walk((node) => found.push(...(node.parts.filter((part) => part instanceof type) as C[])));
    return found;
  }

  /** Called by a component that was destroyed. */
  removeComponent(component: Component): void {
    const at = this.parts.indexOf(component);
    if (at >= 0) this.parts.splice(at, 1);
    this.mark(Change.Look);
  }

  // ---- copies

  /** Copies the subtree: names, positions, active flags and what the layout has set, but no listeners and no parent. */
  copy(): Node {
    // All nodes and components are copied first, because the components' fields may refer to any of them.
    const copiesByOriginal = new Map<unknown, unknown>();
    const rootCopy = this.copyNodes(copiesByOriginal);

    this.walk((node) => {
      for (const component of node.parts) copyFields(component, copiesByOriginal);
    });

    return rootCopy;
  }

  /** Copies the nodes and creates their components, but sets none of the components' fields yet. */
  private copyNodes(copiesByOriginal: Map<unknown, unknown>): Node {
    const copy = new Node(this.name);
    copiesByOriginal.set(this, copy);
    copy.isShown = this.isShown;
    copy.opacity = this.opacity;
    copy.tint = this.tint;
    copy.layer = this.layer;
    copy.local.set(this.local);

    for (const component of this.parts) {
      const componentCopy = copy.addComponent(component.constructor as ComponentClass);
      copiesByOriginal.set(component, componentCopy);
    }

    for (const child of this.childNodes) copy.add(child.copyNodes(copiesByOriginal));

    return copy;
  }

  // ---- internals

  protected get above(): Place | null {
    return this.parentNode;
  }

  protected get below(): readonly Place[] {
    return this.childNodes;
  }

  protected mark(change: number): void {
    changes.mark(this, change);
  }

  /** Removes a node from the list of children. The caller has to update the node's `parentNode`. */
  private detach(node: Node): void {
    const at = this.childNodes.indexOf(node);
    if (at < 0) return;
    this.childNodes.splice(at, 1);
    this.mark(Change.Children);
  }

  /** Updates components and subtree to match the node's visibility. A hook may change the tree while this runs. */
  private syncVisibility(): void {
    const isParentLive = this.isRoot || (this.parentNode?.isLive ?? false);
    const isLive = this.isValid && this.isShown && isParentLive;
    if (isLive === this.isLive) return;

    this.isLive = isLive;
    for (const part of [...this.parts]) part.syncWithNode();

    for (const kid of [...this.childNodes]) {
      const isStillChild = kid.parentNode === this;
      if (isStillChild) kid.syncVisibility();
    }
  }

  /** Destroys the components of this node and of everything below it, and takes the subtree apart. */
  private destroySubtree(): void {
    this.isLive = false;
    for (const part of [...this.parts]) part.destroy();

    for (const kid of [...this.childNodes]) {
      kid.destroySubtree();
      // Detaches the children, so that code that still holds one of them doesn't keep the whole tree in memory.
      kid.parentNode = null;
    }
  }
}

/** Copies a component's fields to its copy. Fields that refer to a copied node or component refer to its copy. */
function copyFields(component: Component, copiesByOriginal: ReadonlyMap<unknown, unknown>): void {
  const fields = component.copiedFields();
  for (const name in fields) fields[name] = copiesByOriginal.get(fields[name]) ?? fields[name];

  const copy = copiesByOriginal.get(component) as Component;
  copy.initialFields = [...component.initialFields];
  copy.assign(fields);
}
