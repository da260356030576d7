import type { Container } from 'pixi.js';
import type { Component } from '../../Component.ts';
import type { UITransform } from '../../widgets/UITransform.ts';

/** Draws one component of a node, without changing the component. */
export interface View {
  /**
   * The display object that the view adds behind the node's children, or null if it adds none. An update may replace
   * it.
   */
  readonly picture: Container | null;
  /** Updates the picture after every change to the component or to the node's size. */
  update(size: UITransform): void;
  destroy(): void;
}

/** Creates the view of a component. The container also holds the node's children. */
type ViewMaker<C extends Component> = (component: C, container: Container) => View;

const viewMakers: [new () => Component, ViewMaker<any>][] = [];

export function registerView<C extends Component>(type: new () => C, make: ViewMaker<C>): void {
  viewMakers.push([type, make]);
}

/** Creates the view of a component. Returns null if components of this class aren't drawn. */
export function viewOf(component: Component, container: Container): View | null {
  const maker = viewMakers.find(([type]) => component instanceof type);
  return maker ? maker[1](component, container) : null;
}
