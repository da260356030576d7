/*
 * Opens the assistants' window, then the item bubble at the given button.
 */
import { sleep } from '../../../../core/timers/sleep.ts';
import { openMain } from '../main/main.shots.ts';
import { UseType } from '../rules/rows.ts';
import { openItems } from './openItems.ts';

async function offer(useType: number, button: 'btn_expup' | 'btn_item'): Promise<void> {
  const form = await openMain();
  // Always passes assistant 1, whoever the window shows, so only gifts with `ASid` 1 count double.
  openItems(useType, 1, form[button]);
  await sleep(1000);
}

export const shots = {
  assistantGifts: () => offer(UseType.GIFT, 'btn_item'),
  assistantBooks: () => offer(UseType.EXPERIENCE, 'btn_expup'),
};
