import { D } from '../../core/config/D.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { isCardValid } from '../../hall/company/anchors/clubs/clubs.ts';
import { hub } from '../../hub.ts';

/** How far the cards slide on either side: barely beyond the panel. */
const SLIDE_DISTANCE = 60;
/** How long the cards move on either side, and how long they stay, in seconds. */
const [SLIDE_TIME, SHOW_TIME] = [0.3, 1.4];

/**
 * Briefly shows the cards of streamers' fan clubs that players have equipped, all at once. An id of 0 stands for an
 * empty seat.
 */
export async function showFansCards(sprites: readonly Sprite[], uids: number[]): Promise<void> {
  const reply = successOrNull(await hub.fansClubHelper.getUserFansCardState(uids));
  if (!reply) return;
  const equippedCards = sprites.flatMap((sprite, index) => {
    const isValid = isCardValid({ end_time: reply.end_time[index] ?? 0 });
    const url = isValid && D.fans[reply.id[index] ?? 0]?.fans_dp;
    return url ? { sprite, url } : [];
  });
  await Promise.all(equippedCards.map(({ sprite, url }) => hub.util_ui.setStatic(sprite, { url })));
  for (const { sprite } of equippedCards) {
    // The window may have been closed while the pictures were loading.
    if (sprite.isValid) slidePast(sprite.node);
  }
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
