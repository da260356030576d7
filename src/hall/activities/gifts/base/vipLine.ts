import { D } from '../../../../core/config/D.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import type { NodeProps } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';

/** A text about a VIP bonus, with the badge of a VIP level before it. Windows name it `vip_root`. */
export const vipLine = (place: NodeProps) =>
  autoLayout(
    { ...place, layout: { spacingX: 8 } },
    {
      'vipSp@Sprite': image(null, { size: [80, 34] }),
      'vip_add@Label': text('', { fontSize: 22, weight: 700, color: INK.cream }),
    },
  );

interface VipLine {
  vip_root: Node;
  vipSp: Sprite;
  vip_add: Label;
}

/** Shows the text and the badge of this VIP level. Without a text, the line is hidden. */
export function showVipLine({ vip_root, vipSp, vip_add }: VipLine, caption: string, level: number): void {
  const url = D.vipGrow[level]?.bigIcon;
  vip_root.active = !!caption;
  vip_add.text = caption;
  vipSp.node.active = !!url;
  if (url) void hub.util_ui.setStatic(vipSp, { url });
}
