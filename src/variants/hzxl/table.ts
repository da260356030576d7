import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { patternsIn } from '../../table/client/mjDataBase.ts';
import { formatHandResult } from '../../table/coins/amounts.ts';
import { sumByReason } from '../../table/flow/flow.ts';
import { flowData } from '../../table/flow/flowData.ts';
import { flowArrivalHandlers, flowSteps } from '../../table/flow/flowSteps.ts';
import { messages } from '../../table/flow/messages.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';

/** Describes all payments for the same reason, such as "杠x2+300". */
function describeSum({ name, count, sum }: ReturnType<typeof sumByReason>[number]): string {
  const countText = count > 1 ? `x${count}` : '';
  // Without a sign, a sum of 0 would look like a digit of the count.
  const sumText = sum ? formatHandResult(sum) : '+0';
  return name + countText + sumText;
}

/**
 * The settlement shows the patterns of a player's last win and then sums, because there are too many wins in a hand to
 * list each.
 */
class hzxlData extends flowData {
  override resultWords(seat: Seat): string {
    const words = super.resultWords(seat) ?? '';
    const payments = this.Score_details[seat] ?? [];
    if (!payments.length) return words;

    const sums = sumByReason(payments).map(describeSum);
    return [patternsIn(words), ...sums].filter(Boolean).join(' ');
  }
}

/** The blood battle in which winners play on and can win again. */
export default mahjongTable({
  messages,
  data: hzxlData,
  steps: flowSteps,
  arrivals: flowArrivalHandlers,
  voice: xuezddMjSoundBase,
  replaces: { uigamegoldscore: 'uigamehzxlHuType' },
  sideWindows: ['uigamehzxlBtns'],
  details: 'uigamehzxlLiuShui',
  detailsName: '流水',
  replay: 'blood',
  tiles: 108,
});
