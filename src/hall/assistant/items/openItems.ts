import { notOpenYet } from '../../../core/tools/notOpenYet.ts';
import type { Node } from '../../../engine/Node.ts';

/** Offers below the button what can be given to an assistant; `useType` is one of `UseType`. */
export function openItems(_useType: number, _assistant: number, _button: Node): void {
  notOpenYet();
}
