import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';

type Hook = (...args: any[]) => unknown;

const delegates = new WeakMap<Node, ViewDelegate>();

/** Named hooks of a node, for code that doesn't know which component provides them. */
export class ViewDelegate {
  private readonly _methods = new Map<string, Hook>();

  private constructor(readonly comp: Component) {}

  /** Creates the delegate if it is called with a component. With a node, it only returns an existing one, or null. */
  static get(target: Component): ViewDelegate;
  static get(target: Component | Node | null | undefined): ViewDelegate | null;
  static get(target: Component | Node | null | undefined): ViewDelegate | null {
    const node = target instanceof Component ? target.node : target;
    if (!node?.isValid) return null;

    const existing = delegates.get(node);
    if (existing) return existing;

    // With a node, only an existing delegate is returned.
    if (!(target instanceof Component)) return null;

    const delegate = new ViewDelegate(target);
    delegates.set(node, delegate);
    return delegate;
  }

  setDelegate(name: string, fn: Hook): void {
    this._methods.set(name, fn);
  }

  /** Calls the hook with this name, and resolves with its result. If there is no such hook, nothing happens. */
  async call(name: string, ...args: unknown[]): Promise<unknown> {
    return this._methods.get(name)?.apply(this.comp, args);
  }
}
