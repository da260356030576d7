import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import type { View } from '../../table/protocol/seats.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { CARD_PICTURES, SUMMONED } from './cards.ts';
import { flhsAudio } from './sounds.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameflhsSkill_get: CardGain;
  }
}

const CARD_SIZE = [154, 212] as const;
/** Distance between neighboring cards if there are several. */
const CARD_DISTANCE = 190;
/** Where new cards appear, by view (0 is the player's own seat). */
const CARD_POSITIONS = [
  [0, 112],
  [420, 100],
  [-120, 230],
  [-420, 100],
] as const;
/** How long a card is shown, and how long it then flies, in seconds. */
const [SHOWN_TIME, FLIGHT_TIME] = [0.8, 0.25];

export const gainLayout = screen({ 'infoRoot@': screen({}) });

/** Shows the element cards that a player has just received. */
export class CardGain extends formOf(gainLayout) {
  /** `changes` contains the number of new cards of each kind. */
  async showAni(view: View, type: number, changes: readonly number[]): Promise<void> {
    const newKinds = [...changes.keys()].filter((kind) => changes[kind]! > 0);
    if (!newKinds.length) return;

    (this as CardGain).show();
    hub.AudioHelper.Self?.playClip(flhsAudio.get_skill);

    // All cards are shown only if they are the player's own and weren't summoned. Otherwise one card stands for them.
    const isOwn = view === 0;
    const showsAll = isOwn && type !== SUMMONED;
    const shownKinds = showsAll ? newKinds : newKinds.slice(0, 1);

    // The cards appear next to each other, one shortly after another.
    const firstOffset = (-CARD_DISTANCE * (shownKinds.length - 1)) / 2;
    const flights = shownKinds.map((kind, index) =>
      this.showAndFly(view, kind, { offsetX: firstOffset + index * CARD_DISTANCE, delay: 0.12 * index }),
    );
    await Promise.all(flights);
  }

  /** Shows a card, and lets it fly to the player's card bar or, for another player, to their portrait. */
  private async showAndFly(
    view: View,
    kind: number,
    { offsetX, delay }: { offsetX: number; delay: number },
  ): Promise<void> {
    const isOwn = view === 0;
    const [centreX, y] = CARD_POSITIONS[view] ?? CARD_POSITIONS[0];
    const start = [centreX + offsetX, y] as const;
    const cardImage = image(`art://${CARD_PICTURES[kind]}`, { at: start, size: CARD_SIZE });
    const card: Node = buildNode(cardImage, 'card', this.infoRoot);
    card.setScale(0.2);
    card.opacity = 0;

    // Spectators see the table from a player's seat, but have no card bar.
    const hasCardBar = isOwn && globalData.mySite >= 0;
    const placeInBar = hasCardBar ? hub.uiManager.get_loaded_ui('uigameflhsSkill')?.placeOf(kind) : undefined;
    const target = placeInBar ?? hub.uiManager.get_loaded_ui('UiGameUser')?.headPositionOf(view) ?? start;
    const [endX, endY] = target;

    await tween(card)
      .delay(delay)
      .to(0.2, { scale: isOwn ? 1 : 0.5, opacity: 255 }, { ease: 'backOut' })
      .delay(SHOWN_TIME)
      .to(FLIGHT_TIME, { x: endX, y: endY, scale: 0.2, opacity: 120 }, { ease: 'quadIn' })
      .ended();
    if (card.isValid) card.destroy();
  }

  override onPlayHideEnd(): void {
    this.infoRoot.removeChildren();
  }
}
