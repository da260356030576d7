import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { element } from '../../ui/kit/elements/basic.ts';
import { addKids, type Checked, type Element, type Fields, type Kids, type NodeProps } from '../../ui/kit/layout.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    StatesButton: StatesButton;
  }
}

/** A button with a child for each of its states, one of which is shown. No window uses it yet. */
@registerClass('StatesButton')
export class StatesButton extends Component {
  grayState = false;
  private currentStateIndex = 0;

  get subStates(): readonly Node[] {
    return this.node.children;
  }

  setState(index: number, gray = this.grayState): void {
    if (!this.subStates.length) return;
    this.currentStateIndex = index;
    this.grayState = gray;
    for (const [stateIndex, state] of this.subStates.entries()) state.active = stateIndex === index;
  }

  getState(index: number): Node | undefined {
    return this.subStates[index];
  }

  // Unused so far, like `getCurrentStateIndex` and `setGray`; for windows that ask for the state or disable the button.
  getCurrentState(): Node | undefined {
    return this.getState(this.currentStateIndex);
  }

  getCurrentStateIndex(): number {
    return this.currentStateIndex;
  }

  /** Only stores whether the button is disabled, and doesn't change its look. */
  setGray(flag: boolean): void {
    this.grayState = flag;
  }
}

/** Creates a `StatesButton`. The children are the button's states in their order. The first one is shown. */
export function states<K extends Kids>(
  place: NodeProps,
  kids: K & Checked<K>,
): Element<'StatesButton' | 'UITransform', Fields<K>> {
  return element<'StatesButton', Fields<K>>(place, (node) => {
    for (const state of addKids(node, kids).slice(1)) state.active = false;
    node.addComponent(StatesButton);
  });
}
