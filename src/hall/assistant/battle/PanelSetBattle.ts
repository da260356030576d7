/*
 * Defines a panel that a layout places with `stakePanel`. When it is asked to show itself, it
 * calls `notOpenYet` and emits `cancelled`, so its owner learns within the same call that nothing
 * was chosen.
 */
import { notOpenYet } from '../../../core/tools/notOpenYet.ts';
import type { AssistantData } from '../../../core/wire/hall/assistants.ts';
import { Component } from '../../../engine/Component.ts';
import { named } from '../../../engine/registry.ts';
import { Signal } from '../../../engine/Signal.ts';
import { element } from '../../../ui/kit/elements/basic.ts';
import type { Element, Place } from '../../../ui/kit/layout.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    PanelSetBattle: PanelSetBattle;
  }
}

/** Where the player chooses how many coins an assistant takes along. */
@named('PanelSetBattle')
export class PanelSetBattle extends Component {
  /** The player keeps her here after all. */
  readonly cancelled = new Signal();

  setData(_record: AssistantData): void {}

  /**
   * Hiding returns early, so an owner may answer `cancelled` with `setVisible(false)` without
   * causing another signal.
   */
  setVisible(on: boolean, _animate = true): void {
    if (!on) return;
    notOpenYet();
    // This happens during `setVisible(true)`, so listeners have to be added before that call.
    this.cancelled.emit();
  }
}

export const stakePanel = (place: Place): Element<'PanelSetBattle' | 'UITransform'> =>
  element<'PanelSetBattle'>(place, (node) => void node.addComponent(PanelSetBattle));
