import { D } from '../../core/config/D.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { isCardValid } from '../../hall/company/anchors/clubs/clubs.ts';
import { hub } from '../../hub.ts';

/** Distance over which a fan club card slides in and out next to a player's panel. */
const SLIDE_DISTANCE = 60;
/** How long a fan club card takes to slide in or out, and how long it stays, in seconds. */
const [SLIDE_TIME, SHOW_TIME] = [0.3, 1.4];

/**
 * Briefly shows the fan club cards that players have equipped, all at the same time. `uids` contains 0 for an empty
 * seat.
 */
export async function showFansCards(sprites: readonly Sprite[], uids: number[]): Promise<void> {
  const reply = successOrNull(await hub.fansClubHelper.getUserFansCardState(uids));
  if (!reply) return;

  // The lists in the response have an entry for each seat.
  const equippedCards: { sprite: Sprite; url: string }[] = [];
  for (const [index, sprite] of sprites.entries()) {
    const isValid = isCardValid({ end_time: reply.end_time[index] ?? 0 });
    const cardId = reply.id[index] ?? 0;
    const url = D.fans[cardId]?.fans_dp;
    if (isValid && url) equippedCards.push({ sprite, url });
  }

  // Waits for all pictures, so that the cards appear at the same time.
  await Promise.all(equippedCards.map(({ sprite, url }) => hub.util_ui.setStatic(sprite, { url })));

  for (const { sprite } of equippedCards) {
    // The window may have been closed while the pictures of the fan cards were loading.
    if (sprite.isValid) slidePast(sprite.node);
  }
}

function slidePast(card: Node): void {
  stopTweens(card);
  card.x = -SLIDE_DISTANCE;
  card.opacity = 0;
  card.active = true;

  tween(card)
    .to(SLIDE_TIME, { x: 0, opacity: 255 })
    .delay(SHOW_TIME)
    .to(SLIDE_TIME, { x: SLIDE_DISTANCE, opacity: 0 })
    .call(() => {
      card.active = false;
    })
    .start();
}
