import type { Container } from 'pixi.js';
import type { Component } from '../../Component.ts';
import type { UITransform } from '../../widgets/UITransform.ts';

/** Draws one component of a node. It reads the component and owns nothing but its own display objects. */
export interface View {
  /** What it adds to the node's picture, below the node's children; an update may put another in its place. */
  readonly picture: Container | null;
  /** Brings the picture in line with the component and the node's size; called after every change of either. */
  update(size: UITransform): void;
  destroy(): void;
}

/** Gets the component and the container that also holds the node's children. */
export type ViewMaker<C extends Component> = (component: C, container: Container) => View;

const makers: [new () => Component, ViewMaker<any>][] = [];

export function drawWith<C extends Component>(type: new () => C, make: ViewMaker<C>): void {
  makers.push([type, make]);
}

export function viewOf(component: Component, container: Container): View | null {
  const maker = makers.find(([type]) => component instanceof type);
  return maker ? maker[1](component, container) : null;
}
