import { D } from '../../core/config/D.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { isCardValid } from '../../hall/company/anchors/clubs/clubs.ts';
import { hub } from '../../hub.ts';
import { successOrNull } from '../../services/shared/replies.ts';

/** How far the cards slide on either side, barely beyond the panel, and how long they move and stay, in seconds. */
const SLIDE_DISTANCE = 60;
const SLIDE_TIME = 0.3;
const SHOW_TIME = 1.4;

/**
 * Briefly shows the cards of streamers' fan clubs that players have equipped, all at once. An id of 0 stands for an
 * empty seat.
 */
export async function showFansCards(cards: readonly Sprite[], uids: number[]): Promise<void> {
  const reply = successOrNull(await hub.fansClubHelper.getUserFansCardState(uids));
  if (!reply) return;
  const urlOf = (index: number) =>
    isCardValid({ end_time: reply.end_time[index] ?? 0 }) ? D.fans[reply.id[index] ?? 0]?.fans_dp : undefined;
  const equippedCards = cards.filter((_, index) => urlOf(index));
  await Promise.all(equippedCards.map((card) => hub.util_ui.setStatic(card, { url: urlOf(cards.indexOf(card)) })));
  for (const { isValid: isStillValid, node } of equippedCards) if (isStillValid) slidePast(node);
}

function slidePast(card: Node): void {
  stopTweens(card);
  Object.assign(card, { x: -SLIDE_DISTANCE, opacity: 0, active: true });
  tween(card)
    .to(SLIDE_TIME, { x: 0, opacity: 255 })
    .delay(SHOW_TIME)
    .to(SLIDE_TIME, { x: SLIDE_DISTANCE, opacity: 0 })
    .call(() => {
      card.active = false;
    })
    .start();
}
