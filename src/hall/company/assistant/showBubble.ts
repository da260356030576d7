import { commonPropToast } from '../../../core/tools/bubbles.ts';
import type { Node } from '../../../engine/Node.ts';

const BELOW = 3;

/** Shows a text in a bubble below a node. */
export const showBubble = (desc: string, anchor: Node, seconds: number) =>
  commonPropToast('ui_common://prefab/uiproptoast', 'UiPropToast', { desc }, anchor, BELOW, seconds, true);
