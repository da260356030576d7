import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { GetType, MiniGameError } from '../../src/core/constants/miniGames.ts';
import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import type { BlindData } from '../../src/hall/activities/minigames/boxes/blindBox.ts';
import { type DigBoxData, PrizeState, reverseState } from '../../src/hall/activities/minigames/boxes/digBox.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData, monthlyPlayerData } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, refuse } from '../handler.ts';
import { addAndShowItems, addItems, type Prop, takeItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, MEGAPHONE, ROOM_CARD } from '../items.ts';
import type { Player } from '../Players.ts';
import { randomItem } from '../random.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeDigBox, ActTypeChristmas } = ActiveType;
const { FREE, AD, SHARE, DIAMOND, EXTRA } = GetType;
const PRICE = 20;
const UNLIMITED = -1;

const prop = (prop_id: number, prop_num: number): Prop => ({ prop_id, prop_num });
const PRIZES = [
  ...[prop(COINS, 2000), prop(DOUBLE_CARD, 2), prop(DIAMONDS, 10)],
  ...[prop(MEGAPHONE, 2), prop(COINS, 20000), prop(ROOM_CARD, 1)],
  ...[prop(DIAMONDS, 30), prop(COINS, 5000), prop(20002, 1)],
];
/** The rows of `rewardConfig` with the additional rewards for winning 1, 3, 6 and 9 prizes. */
const STAGES: Record<number, number> = { 1: 5511, 3: 5512, 6: 5513, 9: 5514 };
/** In this game, players dig for prizes in a box. For each way to get a dig, this is how many they get per day. */
const DAILY_DIGS: Record<number, number> = { [FREE]: 1, [SHARE]: 1, [AD]: 1, [DIAMOND]: UNLIMITED };

interface Box {
  /** The prizes that the player has dug out of the box, as indexes in `PRIZES`. */
  won: number[];
  /** The keys of `STAGES` whose additional reward the player has claimed. */
  claimed: number[];
  /** How many times the player has dug for a prize today, for each way to get a dig. */
  used: Record<number, number>;
}

/**
 * Returns a copy of the box that the player digs in this month. Only changes inside `won`, `claimed` and `used` are
 * stored.
 */
const boxOf = (player: Player): Box => ({
  used: dailyPlayerData(player, 'digBox', () => ({ used: {} })).used,
  ...monthlyPlayerData(player, 'digBoxPrizes', () => ({ won: [], claimed: [] })),
});

/** How many more times the player can dig today, for this way to get a dig. Nobody can dig in an empty box. */
function digsLeft({ won, used }: Box, source: number): number {
  if (won.length === PRIZES.length) return 0;
  return DAILY_DIGS[source] === UNLIMITED ? UNLIMITED : (DAILY_DIGS[source] ?? 0) - (used[source] ?? 0);
}

const stageState = ({ won, claimed }: Box, stage: number) =>
  claimStateOf({ isReached: won.length >= stage, isClaimed: claimed.includes(stage) });

const stateOf = (box: Box): DigBoxData => ({
  prize: PRIZES.map((prize, index) => ({
    ...prize,
    is_receive: box.won.includes(index) ? PrizeState.WON : PrizeState.LEFT,
  })),
  accumulated_rewards: Object.entries(STAGES).map(([stage, reward_id]) => ({
    num: Number(stage),
    reward_id,
    is_receive: reverseState(stageState(box, Number(stage))),
  })),
  free: digsLeft(box, FREE),
  share: digsLeft(box, SHARE),
  advert: digsLeft(box, AD),
  jewel: digsLeft(box, DIAMOND),
  jewel_num: PRICE,
});

function claimStage(hall: HallServer, player: Player, stage: number): Answer<'claimActivityReward'> {
  const box = boxOf(player);
  const rewardId = STAGES[stage];
  if (!rewardId || stageState(box, stage) !== ClaimState.CLAIMABLE) return refuse(ActivityError.NOTHING_TO_CLAIM);
  box.claimed.push(stage);
  addAndShowItems(hall, player, rewardOf(rewardId));
  return {};
}

/**
 * Digs for one of the prizes that are left in the box. `source` is how the player gets this dig, for example by paying
 * diamonds.
 */
function dig(hall: HallServer, player: Player, source: number): Answer<'claimActivityReward'> {
  const box = boxOf(player);
  if (!digsLeft(box, source)) return refuse(ActivityError.NOTHING_TO_CLAIM);
  if (source === DIAMOND && !takeItems(hall, player, [prop(DIAMONDS, PRICE)])) return refuse(MiniGameError.SHORT);

  const hiddenPrizes = [...PRIZES.keys()].filter((index) => !box.won.includes(index));
  const reward_inx = randomItem(hiddenPrizes);
  const prize = PRIZES[reward_inx]!;

  box.used[source] = (box.used[source] ?? 0) + 1;
  box.won.push(reward_inx);
  const reward = addItems(hall, player, [prize]);

  return { reward, act_data: JSON.stringify({ ...stateOf(box), reward_inx } satisfies DigBoxData) };
}

export const activities: LocalActivity[] = [
  { act_id: 2122, act_type: ActTypeChristmas, act_name: '装扮盲盒', scenes: ['HALL'] },
  { act_id: 2134, act_type: ActTypeDigBox, act_name: '挖宝箱', scenes: ['HOLIDAY'] },
];

export const kinds: ActivityKinds = {
  [ActTypeChristmas]: { data: (): BlindData => ({ table: 5520, table_prop: 2421, scene: 5530, scene_prop: 2422 }) },

  [ActTypeDigBox]: {
    data: (player) => stateOf(boxOf(player)),
    claimable: (player) => {
      const box = boxOf(player);
      return (
        digsLeft(box, FREE) +
        Object.keys(STAGES).filter((stage) => stageState(box, Number(stage)) === ClaimState.CLAIMABLE).length
      );
    },
    claim: (hall, player, { take_type = 0, total_receive = 0 }) =>
      take_type === EXTRA ? claimStage(hall, player, total_receive) : dig(hall, player, take_type),
  },
};
