import { commonPropToast } from '../../../../core/tools/bubbles.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UseType } from '../rules/rows.ts';

const ABOVE = 1;
const BELOW = 3;
/** Duration of a bubble that stays until the player closes it. */
const UNTIL_CLOSED = -1;

const instruction = (what: string) => `<color=#ffd565>单击</c>或<color=#ffd565>长按</c>${what}`;

/**
 * Text and position of the bubble for each `UseType`. It is placed so that it doesn't cover the value that the items
 * raise.
 */
const BUBBLES: Record<number, { desc: string; side: number; y: number }> = {
  [UseType.EXPERIENCE]: { desc: instruction('使用经验道具'), side: BELOW, y: -12 },
  [UseType.ENERGY]: { desc: instruction('使用体力道具'), side: BELOW, y: -8 },
  [UseType.GIFT]: { desc: instruction('礼物进行送礼'), side: ABOVE, y: 104 },
};

/** Opens a bubble at the button with the items that can be given to an assistant. `useType` is one of `UseType`. */
export function openItems(useType: number, assistant_id: number, button: Node): void {
  // What the bubble shows
  const items = hub.assistantManager.getLoveItem(useType);
  const { desc, side, y } = BUBBLES[useType]!;
  const offer = { items, assistant_id, useType, desc };
  const address = 'ui_assistant://prefab/uiassistantuseprop';

  // Where it appears, and how it closes
  const offset = { x: 0, y, z: 0 };
  const closesOnTap = true;
  commonPropToast(address, 'UiAssistantUseProp', offer, button, side, UNTIL_CLOSED, closesOnTap, null, offset);
}
