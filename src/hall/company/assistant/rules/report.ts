import { D } from '../../../../core/config/D.ts';
import { format, setPrent } from '../../../../core/tools/numbers.ts';
import { formatTime, formatTime_obj } from '../../../../core/tools/times.ts';
import type { AssistantReport, LuckyBags } from '../../../../core/wire/hall/assistants.ts';

export const GAIN_COLOR = '#ff5e2c';
export const LOSS_COLOR = '#38a03d';

/** Colors for the names of lucky bags, by kind. */
const BAG_COLORS = ['#808080', '#408d22', '#4f5cdf', '#a21abb', '#bb1a1a'];

interface Sum {
  text: string;
  color: string;
}

export interface BagView {
  /** The name and the number of the bags, as rich text. */
  name: string;
  picture: string;
  /** One line for each item in the lucky bag. */
  content: string;
}

export const signedAmount = (amount: number): string => `${amount < 0 ? '-' : '+'}${format(Math.abs(amount))}`;

const sumView = (amount: number, note = ''): Sum => ({
  text: signedAmount(amount) + note,
  color: amount < 0 ? LOSS_COLOR : GAIN_COLOR,
});

/**
 * Returns what the report on a dispatch shows: the texts by the names of their labels, and the lucky bags. Winnings and
 * bags are multiplied by `times`.
 */
export function reportView(report: AssistantReport, times = 1) {
  const { long_time: duration, game_nums: handCount, win_nums: winCount, prop_info: bags } = report;
  const { gold_nums: winnings, gold_num_2: coinsLeft, stop_punish_gold_nums: penalty } = report;
  const { d, h, mm, ss } = formatTime_obj(duration);
  const bagViews = bags.map((bagsOfOneKind) => bagView(report.assistant_id, bagsOfOneKind, times));

  const isMultiplied = times > 1 && winnings > 0;
  const returnedStake = coinsLeft - winnings;
  const penaltyText = penalty > 0 ? `（停止派遣-${format(penalty)}）` : '';

  return {
    texts: {
      lb_time: `${formatTime(24 * d + h)}:${mm}:${ss}`,
      lb_duiju: `${handCount}`,
      lb_shenglv: `${handCount ? setPrent(winCount / handCount) : 0}%`,
      lb_tili: `${report.consume_hp}`,
      lb_jinyan: `+${report.get_xp1}`,
    },
    sums: {
      lb_zhanji: isMultiplied ? sumView(winnings * times, '(已翻倍)') : sumView(winnings),
      lb_left: sumView(returnedStake, penaltyText),
    },
    bags: bagViews.filter((bag) => bag !== null),
  };
}

/** Returns null if the config table has no such kind of lucky bag for the assistant. */
function bagView(assistant: number, bags: LuckyBags, times: number): BagView | null {
  const { prop_id: kind, prop_num: bagCount, gold_num: coins, drop_prop_info: items } = bags;
  const { crusadeBonusName: names, crusadeBonusPic: pictures } = D.assistant[assistant] ?? {};
  // The kinds of lucky bags are numbered from 1.
  const kindIndex = kind - 1;
  const name = names?.[kindIndex];
  if (!name) return null;

  const color = BAG_COLORS[kindIndex] ?? BAG_COLORS.at(-1);
  const itemsInside = items.map((item) => ({
    itemName: D.itemList[item.prop_id]?.itemName,
    count: Number(item.prop_num),
  }));
  const contents = [{ itemName: '金币', count: coins }, ...itemsInside];
  const shownContents = contents.filter(({ itemName, count }) => itemName && count > 0);

  return {
    name: `<color=${color}>${name}</c>x${bagCount * times}`,
    picture: pictures?.[kindIndex] ?? '',
    content: shownContents.map(({ itemName, count }) => `${itemName} x${format(count * times)}`).join('\n'),
  };
}
