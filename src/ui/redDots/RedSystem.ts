import { log } from '../../engine/log.ts';
import { type Relation, relation } from './RedPointKey.ts';

declare module '../../hub.ts' {
  interface Hub {
    GRedSystem: RedSystem;
  }
}

interface RedView {
  onRedPointUpdate(count: number): void;
}

const ROOT = '#root';

/** A single counter. A change also applies to its parents, so that a parent shows what is new below it. */
class RedNode {
  news = 0;
  readonly parent = new Map<string, RedNode>();
  readonly children = new Map<string, RedNode>();

  constructor(
    readonly name: string,
    private readonly onChange: (node: RedNode) => void,
  ) {}

  /** Adds this counter to another one, whose name is `name`. From now on, changes apply to both. */
  setParent(name: string, parent: RedNode): void {
    if (this.parent.has(name)) return;
    this.parent.set(name, parent);
    parent.children.set(this.name, this);
  }

  /** Changes the counter and all those above it. A counter that would fall below 0 stops at 0 and changes no other. */
  propagate(delta: number): void {
    this.news += delta;

    if (this.news < 0) {
      log.warn('异常负数');
      this.news = 0;
      return;
    }

    this.onChange(this);

    // The root only connects the counters. It has no count of its own.
    const parents = [...this.parent.values()].filter(({ name }) => name !== ROOT);
    for (const parent of parents) parent.propagate(delta);
  }

  incrementNews(change: number): void {
    if (change > 0) this.propagate(change);
  }

  /** `change` has to be negative. */
  decrementNews(change: number): void {
    if (change < 0) this.propagate(change);
  }

  /** Sets the counter to `target`, and changes those above it by the difference. */
  differNews(target: number): void {
    if (target !== this.news) this.propagate(target - this.news);
  }
}

/** A tree of named red-dot counters, and the dots that show them. */
export class RedSystem {
  private readonly _searchMap = new Map<string, RedNode>();
  private readonly _uiMap = new Map<string, RedView[]>();

  init(): void {
    this.createNode(ROOT);
    this.createRelation(relation);
  }

  /** Connects counters with those above and below them. Counters that don't exist yet are created. */
  createRelation(table: Record<string, Relation | undefined>): void {
    for (const [name, entry] of Object.entries(table)) {
      const node = this.createNode(name);
      for (const parent of entry?.parent ?? [ROOT]) node.setParent(parent, this.createNode(parent));
      for (const child of entry?.children ?? []) this.createNode(child).setParent(name, node);
    }
  }

  /** Returns the counter with this name, and creates it on first use. */
  createNode(name: string): RedNode {
    const existing = this._searchMap.get(name);
    if (existing) return existing;

    const node = new RedNode(name, ({ news }) => this.updateUI(name, news));
    this._searchMap.set(name, node);
    return node;
  }

  /** Returns whether there is a counter with this name. Unused so far; for features that add counters of their own. */
  isExist(name: string): boolean {
    return this._searchMap.has(name);
  }

  getNews(name: string): number {
    return this._searchMap.get(name)?.news ?? 0;
  }

  // Unused so far; for features that report news one by one.
  incrementNews(name: string): void {
    this._searchMap.get(name)?.incrementNews(1);
  }

  decrementNews(name: string): void {
    this._searchMap.get(name)?.decrementNews(-1);
  }

  setNews(name: string, count: number): void {
    if (count >= 0) this._searchMap.get(name)?.differNews(count);
  }

  /** Notifies a view whenever a counter changes, until `unbindUI` is called. */
  bindUI(name: string, view: RedView): void {
    log.debug(`RedSystem::bindUI() - ${name}`);
    const views = this._uiMap.get(name);
    if (views) views.push(view);
    else this._uiMap.set(name, [view]);
  }

  unbindUI(name: string, view: RedView): void {
    const views = this._uiMap.get(name);
    const index = views?.indexOf(view) ?? -1;
    if (index >= 0) views!.splice(index, 1);
  }

  updateUI(name: string, count: number): void {
    // Copied, so that a view can be removed from the list while it is updated.
    const views = [...(this._uiMap.get(name) ?? [])];
    for (const view of views) view.onRedPointUpdate(count);
  }
}
