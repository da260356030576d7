import { D } from '../../core/config/D.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { isValid } from '../../hall/company/anchors/clubs/clubs.ts';
import { hub } from '../../hub.ts';
import { successOrNull } from '../../services/shared/replies.ts';

/** How far the cards slide on either side, barely beyond the panel, and how long they move and stay, in seconds. */
const WAY = 60;
const MOVES = 0.3;
const STAYS = 1.4;

/**
 * Players who have equipped the card of a streamer's fan club show it for a moment, all at once. An id of 0 stands for
 * an empty seat.
 */
export async function showFansCards(cards: readonly Sprite[], uids: number[]): Promise<void> {
  const reply = successOrNull(await hub.fansClubHelper.getUserFansCardState(uids));
  if (!reply) return;
  const urlOf = (at: number) =>
    isValid({ end_time: reply.end_time[at] ?? 0 }) ? D.fans[reply.id[at] ?? 0]?.fans_dp : undefined;
  const worn = cards.filter((_, at) => urlOf(at));
  await Promise.all(worn.map((card) => hub.util_ui.setStatic(card, { url: urlOf(cards.indexOf(card)) })));
  for (const { isValid: isThere, node } of worn) if (isThere) passBy(node);
}

function passBy(card: Node): void {
  stopTweens(card);
  Object.assign(card, { x: -WAY, opacity: 0, active: true });
  tween(card)
    .to(MOVES, { x: 0, opacity: 255 })
    .delay(STAYS)
    .to(MOVES, { x: WAY, opacity: 0 })
    .call(() => {
      card.active = false;
    })
    .start();
}
