import { currencyOfType } from '../../core/config/currencies.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { RefillRequest, showRefillReward } from '../../services/rooms/DoubleCardHelper.ts';
import { currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

/** Icon of the player's refill card, which tops up a low balance, and the panel that shows how long the card lasts. */
export const refillCardParts = ([x, y]: readonly [number, number]) => ({
  'infinite@': group(
    { at: [x, y], size: [84, 84], hidden: true },
    {
      'refillPile@Sprite': image(null, { at: [0, 8], size: [66, 66] }),
      word: text('无限畅玩', {
        at: [0, -30],
        fontSize: 19,
        weight: 900,
        color: INK.cream,
        outline: '#7C0F18',
        outlineWidth: 5,
      }),
    },
  ),
  'c_bg@': darkPanel(
    { at: [x - 72, y + 43], size: [230, 40], hidden: true },
    { 'lb_count@Label': text('', { fontSize: 21, color: INK.cream }) },
  ),
});

const SMALLEST_UNIT = { seconds: 60, name: '分钟' };
const TIME_UNITS = [{ seconds: 86_400, name: '天' }, { seconds: 3600, name: '小时' }, SMALLEST_UNIT];

/** Returns how long and how many more times a refill card can be used, or an empty string if it can't. */
export function refillCardText(secondsLeft: number, usesLeft: number): string {
  if (secondsLeft <= 0 || usesLeft <= 0) return '';
  const unit = TIME_UNITS.find(({ seconds }) => secondsLeft >= seconds) ?? SMALLEST_UNIT;
  return `剩余${Math.floor(secondsLeft / unit.seconds)}${unit.name}，${usesLeft}次`;
}

/**
 * Shows how long the refill card lasts. With `claimsRefill`, claims what the card adds to a low balance, and shows
 * that.
 */
export async function showRefillCard(
  form: UiFrmBase & { infinite: Node; refillPile: Sprite; lb_count: Label },
  { claimsRefill }: { claimsRefill: boolean },
): Promise<void> {
  const isCurrent = form.trackOpening();
  const ruleType = roomRow(currentRoom())?.ruletype ?? 0;
  form.refillPile.picture = pictureAt(`${currencyOfType(ruleType).icon}-pile`);

  const requestType = claimsRefill ? RefillRequest.CLAIM : RefillRequest.QUERY;
  const reply = await hub.doubleCardHelper.getInfiniteReward(ruleType, requestType);
  if (!reply) return;

  if (reply.type === RefillRequest.CLAIM) {
    // Shown even if the window has been closed meanwhile, because the coins have been added.
    showRefillReward(reply);
    return;
  }

  if (!isCurrent()) return;
  const hasCard = reply.end_time > 0;
  const secondsLeft = reply.end_time - serverTime.now() / 1000;
  form.infinite.active = hasCard;
  form.lb_count.text = refillCardText(secondsLeft, reply.count);
}
