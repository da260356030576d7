import { D } from '../../core/config/D.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';
import { atSeats, inwardDirection, positionInFreeArea, seatPlace } from '../screens/SeatPlace.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameUserCharm: uiGameUserCharm;
  }
}

const layout = screen({ 'users@': atSeats(() => ({})) });
/** Width reserved for the text with the change of a player's charm. */
const TEXT_WIDTH = 90;

function charmOfGoods(goodsId: number): number | undefined {
  const item = D.itemList[D.shopGoods[goodsId]?.goods_reward as number];
  return D.itemDress[item?.effectParameter ?? 0]?.charm;
}

function charmText(charm: number, position: readonly [x: number, y: number]) {
  const isGain = charm > 0;
  return text(`魅${isGain ? '+' : ''}${charm}`, {
    at: position,
    fontSize: 30,
    weight: 900,
    color: isGain ? '#FFB4CE' : '#B9C4F2',
    outline: isGain ? '#8A1E4A' : '#2A2F66',
    outlineWidth: 6,
  });
}

/** Shows how much charm a player gains or loses when hit by a thrown item. */
@window('ui_game_base://uiGameUserCharm', layout)
export class uiGameUserCharm extends formOf(layout) {
  override reload(view: View, goodsId: number): void {
    const charm = charmOfGoods(goodsId);
    const seatNode = this.users.children[view];
    if (!charm || !seatNode) return;

    // The coins that players win or lose are shown in the same place.
    const areCoinsShown = hub.uiManager.getUIVisible('uigamegoldscore');
    if (areCoinsShown) return;

    // Each seat shows at most one gain and one loss. A new gain replaces the last one, and so does a new loss.
    const kind = charm > 0 ? 'gain' : 'loss';
    seatNode.child(kind)?.destroy();

    // If the other text is still in the usual place, the new one appears next to it.
    const [x, y] = positionInFreeArea(view, TEXT_WIDTH);
    const isPlaceTaken = seatNode.children.some((other) => other.x === x);
    const nextX = x + inwardDirection(seatPlace(view)) * TEXT_WIDTH;
    const freeX = isPlaceTaken ? nextX : x;

    const textNode = buildNode(charmText(charm, [freeX, y - 15]), kind, seatNode);
    tween(textNode)
      .to(1.5, { y: y + 35 }, { ease: 'sineOut' })
      .call(() => textNode.destroy())
      .start();
  }
}
