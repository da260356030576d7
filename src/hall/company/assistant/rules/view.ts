import { D } from '../../../../core/config/D.ts';
import { format } from '../../../../core/tools/numbers.ts';
import { type AssistantData, AssistantState } from '../../../../core/wire/hall/assistants.ts';
import { giftPrice, starCosts } from './costs.ts';
import { isFollower, isOwned } from './ownership.ts';
import type { AssistantRow } from './rows.ts';
import { NO_LIMIT } from './stake.ts';

/** Values besides the assistant's own data that affect what the window shows about her. */
interface ViewOptions {
  vip_level: number;
  /** Whether no advertisement was available for this assistant. */
  noAdvert?: boolean;
  /**
   * Whether the player would rather pay coins than watch an advertisement to raise the assistant's closeness (how much
   * she likes the player).
   */
  paysCoins?: boolean;
}

/** Returns how full a bar is, from 0 to 1. */
const fillRatio = (value: number, all: number): number => (all > 0 ? Math.min(1, value / all) : 1);

/** Describes how many coin presents the player has given today. */
function presentsText(record: AssistantData, { giveCoinsLimit }: AssistantRow, vipLevel: number): string {
  const { give_coins_now: givenCount, coins_max: maxCount } = record;
  if (!isOwned(record)) return '解锁后可以打赏和送礼';
  if (givenCount >= maxCount) return '今日打赏次数已用完,请明日再来';

  // A VIP player may give more presents than others.
  const extraCount = maxCount - giveCoinsLimit;
  const extraText = vipLevel > 0 && extraCount > 0 ? ` (会员+${extraCount})` : '';
  return `今日打赏次数:${givenCount}/${giveCoinsLimit}${extraText}`;
}

function limitsText(
  { dispatch_min_gold_nums: minStake, dispatch_max_gold_nums: maxStake }: AssistantData,
  row: AssistantRow,
) {
  return [
    `携带金币上限：${maxStake === NO_LIMIT ? '无上限' : format(maxStake)}`,
    `携带金币下限：${format(minStake)}`,
    `派遣消耗体力：${row.crusadeCost[0] ?? 0}`,
    `提前召回扣除：剩余金币的${row.stopPunish}%`,
  ].join('\n');
}

/** Returns the texts for an assistant's stars, skills, experience and energy. */
function valueTexts(record: AssistantData, maxEnergy: number) {
  const energy = Math.min(record.hp, maxEnergy);
  return {
    lb_star: `${record.star_lv}`,
    lb_tech: `${record.tech_val}`,
    lb_luck: `${record.luck_val}`,
    lb_cohesion: `${record.cohesion}`,
    lb_exp: `${record.xp1}/${record.xp2}`,
    lb_energy: `${energy}`,
    lb_energybar: `${energy}/${maxEnergy}`,
  };
}

/**
 * Returns what the main window shows for an assistant, by the names of its nodes; null if the config tables don't
 * contain the assistant or her star level.
 */
export function assistantView(record: AssistantData, { vip_level, noAdvert, paysCoins }: ViewOptions) {
  const row = D.assistant[record.assistant_id];
  const star = D.EXPUP[record.star_lv];
  if (!row || !star) return null;

  const owned = isOwned(record);
  const follows = isFollower(record);

  // Stars: once the assistant has enough experience, the player can pay for her next star.
  const { xp1: experience, xp2: neededExperience } = record;
  const nextStar = D.EXPUP[record.star_lv + 1];
  const isTopStar = record.star_lv >= row.maxLevel;
  const hasFullExp = experience >= neededExperience;
  const canRaiseStar = owned && hasFullExp && !isTopStar;

  // Closeness and energy: both can be raised by advertisements, as long as there are some left for today.
  const { give_coins_now: givenCount, coins_max: maxGivenCount } = record;
  const { adv_free_play_tour: closenessAdverts, adv_free_add_hp: energyAdverts } = record;
  const hasClosenessAdvert = owned && !noAdvert && closenessAdverts > 0;
  const hasEnergyAdvert = owned && !noAdvert && energyAdverts > 0;

  const { assistant_status1: state } = record;
  const isAway = state === AssistantState.MATCHING || state === AssistantState.PLAYING;

  return {
    canGive: givenCount < maxGivenCount,
    isAway: owned && isAway,
    /** Id of the goods that unlock the assistant, or 0. */
    goods: !owned && D.shopGoods[row.shopID] ? row.shopID : 0,
    /** Price of the assistant's next star, once she has enough experience. */
    costs: canRaiseStar && nextStar ? starCosts(nextStar) : [],
    shown: {
      unlock_state: !owned,
      btn_active1: owned && !follows,
      btn_active2: owned && follows,

      experience: owned,
      btn_expup: owned && !hasFullExp,
      btn_starup: canRaiseStar,
      star_desc: owned && hasFullExp && isTopStar,

      // If there is an advertisement, the player can switch between it and paying coins.
      btn_item: owned,
      toggle_closeness_ad: hasClosenessAdvert,
      btn_closeness_ad: hasClosenessAdvert && !paysCoins,
      btn_coin: owned && (!hasClosenessAdvert || !!paysCoins),

      // The advertisement takes the place of the button for items, which then appears above it.
      energy: owned,
      btn_energy: owned && !hasEnergyAdvert,
      btn_energy_small: hasEnergyAdvert,
      btn_energy_ad: hasEnergyAdvert,

      btn_record: owned,
      btn_gobattle: owned && state === AssistantState.IDLE,
      btn_getreport: owned && state === AssistantState.BACK,
    },
    texts: {
      ...valueTexts(record, star.VITlimit),
      lb_name: row.name,
      lb_desc: row.desc,
      lb_limits: limitsText(record, row),
      lb_left: presentsText(record, row, vip_level),
      lb_coin: `${format(giftPrice(row, givenCount))} 打赏`,
    },
    bars: {
      bar_exp: fillRatio(experience, neededExperience),
      bar_energy: fillRatio(record.hp, star.VITlimit),
    },
  };
}
