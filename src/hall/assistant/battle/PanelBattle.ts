/*
 * Defines the `PanelBattle` component, registers it by name and offers `battlePanel`, with which a
 * layout places it.
 */
import type { AssistantData } from '../../../core/wire/hall/assistants.ts';
import { Component } from '../../../engine/Component.ts';
import { named } from '../../../engine/registry.ts';
import { element } from '../../../ui/kit/elements/basic.ts';
import type { Element, Place } from '../../../ui/kit/layout.ts';

/**
 * Lets the layout types resolve the name 'PanelBattle' to this class, which
 * `Element<'PanelBattle'>` below depends on.
 */
declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    PanelBattle: PanelBattle;
  }
}

/** Follows an assistant who is away. */
@named('PanelBattle')
export class PanelBattle extends Component {
  setData(_record: AssistantData): void {}

  setVisible(_on: boolean, _animate = true): void {}
}

/**
 * The component is added in the callback that receives the element's node.
 */
export const battlePanel = (place: Place): Element<'PanelBattle' | 'UITransform'> =>
  element<'PanelBattle'>(place, (node) => void node.addComponent(PanelBattle));
