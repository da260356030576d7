import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { group, image } from '../../ui/kit/elements/basic.ts';
import { bubble } from '../../ui/kit/elements/surfaces.ts';

const SHOW_SECONDS = 4;
/** Where the assistant appears, relative to the strip: above it, or to its left and no higher than the strip. */
const ABOVE_STRIP = { x: -250, y: 92, scale: 1 };
const BESIDE_STRIP = { x: -520, y: 0, scale: 0.72 };

/** Part of the strip that is shown during auto-play: the assistant who plays for the player, visible for a moment. */
export const standInParts = {
  'standIn@': group(
    { hidden: true },
    {
      'assistant@Sprite': image(null, { size: [116, 116] }),
      'assistantNick@': bubble('我来帮你代打了!', { at: [160, 26], size: [220, 62] }),
    },
  ),
} as const;

/**
 * Returns the personal assistant who is shown playing for the player. Undefined if the player has none, or if this room
 * doesn't allow assistants.
 */
function findAssistant() {
  const isAllowed = globalData.isForCoins() && hub.deskManager.getAssistantDelegete(globalData.goldSiteID);
  return isAllowed ? D.assistant[me().assistant_id] : undefined;
}

interface Bar {
  lbtips: Label;
  standIn: Node;
  assistant: Sprite;
}

export function showAutoPlayer({ lbtips, standIn, assistant: picture }: Bar): void {
  const assistantRow = findAssistant();
  lbtips.text = assistantRow ? `私人助理${assistantRow.name}正在帮你代打..` : '托管中，正在为您自动出牌';
  stopTweens(standIn);
  standIn.active = !!assistantRow;
  if (!assistantRow) return;

  const isBesideStrip = globalData.getMjconfig()?.table?.hasAssistantBesideStrip;
  const { x, y, scale } = isBesideStrip ? BESIDE_STRIP : ABOVE_STRIP;
  standIn.setPosition(x, y).setScale(scale);

  void hub.util_ui.setStatic(picture, { url: assistantRow.BodyShow });
  tween(standIn)
    .delay(SHOW_SECONDS)
    .call(() => {
      standIn.active = false;
    })
    .start();
}
