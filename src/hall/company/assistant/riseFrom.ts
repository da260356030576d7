import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const TEXT_STYLE = { fontSize: 26, weight: 900, color: INK.sum, outline: '#6E3206', outlineWidth: 6 } as const;

/** Shows text that rises from a node and fades out. The text is added to `layer`, on top of everything else there. */
export function showRisingText(node: Node, layer: Node, words: string): void {
  const { x, y } = layer.toLocal(node.worldPosition);
  const label = buildNode(text(words, { at: [x, y + 50], ...TEXT_STYLE }), 'rising', layer);

  tween(label).by(0.5, { y: 20 }, { ease: 'sineIn' }).start();
  tween(label)
    .delay(0.3)
    .to(0.3, { opacity: 0 })
    .call(() => label.destroy())
    .start();
}
