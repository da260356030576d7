import { serverTime } from '../../core/tools/serverTime.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

/** Icon of a card that refills the balance. A tap shows how long it lasts. */
export const refillCardParts = ([x, y]: readonly [number, number]) => ({
  'infinite@': group(
    { at: [x, y], size: [84, 84], hidden: true },
    {
      coins: image('art://item-coin-pile', { at: [0, 8], size: [66, 66] }),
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
    { at: [x, y + 68], size: [230, 46], hidden: true },
    { 'lb_count@Label': text('', { fontSize: 21, color: INK.cream }) },
  ),
});

const TIME_UNITS = [
  [86_400, '天'],
  [3600, '小时'],
  [60, '分钟'],
] as const;

/** The remaining time and uses, or an empty string if either has run out. */
export function refillCardText(seconds: number, count: number): string {
  if (seconds <= 0 || count <= 0) return '';
  const [length, name] = TIME_UNITS.find(([unit]) => seconds >= unit) ?? TIME_UNITS[2];
  return `剩余${Math.floor(seconds / length)}${name}，${count}次`;
}

/**
 * Shows how long the refill card lasts. With `isRefill`, claims what the card adds to a low balance, and shows that.
 */
export async function showRefillCard(form: UiFrmBase & { infinite: Node; lb_count: Label }, isRefill: boolean) {
  const isCurrent = form.trackOpening();
  const ruletype = roomRow(currentRoom())?.ruletype ?? 0;
  const reply = await hub.doubleCardHelper.getInfiniteReward(ruletype, isRefill ? 0 : 1);
  if (reply?.type === 0 && reply.reward?.length) void showForm('uiActLimitlessGift_Get', reply);
  if (!reply || reply.type === 0 || !isCurrent()) return;
  form.infinite.active = reply.end_time > 0;
  form.lb_count.text = refillCardText(reply.end_time - serverTime.now() / 1000, reply.count);
}
