import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import {
  type Bag,
  type BagData,
  MoreBy,
  OpenBy,
  repeatOffer,
} from '../../src/hall/activities/minigames/packets/luckyBag.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems, type Prop } from '../handlers/bagItems.ts';
import { isOnPlatform, type Player } from '../Players.ts';
import { multiplyProps, rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeHongyunfudai: act_type } = ActiveType;
const noExtra = { after_type: MoreBy.NOTHING, after_val: 0 };

/** The lucky bags that a player can open each day, one after another. */
const BAGS: Bag[] = [
  { reward_id: 5501, receive_type: OpenBy.ADVERT, after_actions: [{ after_type: MoreBy.ADVERT, after_val: 2 }] },
  { reward_id: 5502, receive_type: OpenBy.ADVERT, after_actions: [noExtra] },
  {
    reward_id: 5503,
    receive_type: OpenBy.ADVERT,
    after_actions: [noExtra, { after_type: MoreBy.SHARE, after_val: 3 }],
  },
];

/** On the mini-game platform, the last bag is opened by sharing. Players elsewhere may be unable to share. */
const PLATFORM_BAGS: Bag[] = BAGS.with(-1, { ...BAGS.at(-1)!, receive_type: OpenBy.SHARE });

const bagListOf = (player: Player): Bag[] => (isOnPlatform(player) ? PLATFORM_BAGS : BAGS);

/** The number of bags opened today, and whether the player can still get more out of the last one. */
const bagsOf = (player: Player) => dailyPlayerData(player, 'luckyBags', () => ({ step: 0, isExtraDue: false }));

/**
 * Opens the player's next lucky bag and returns its contents. Returns null if no bag is left, or if the next one has to
 * be opened in another way than `openedBy`.
 */
function openNextBag(player: Player, openedBy: number): Prop[] | null {
  const bags = bagsOf(player);
  const bag = bagListOf(player)[bags.step];
  if (!bag || bag.receive_type !== openedBy) return null;
  bags.step++;
  bags.isExtraDue = !!repeatOffer(bag);
  return rewardOf(bag.reward_id);
}

/**
 * Returns what watching an advertisement or sharing adds to the contents of the lucky bag opened last, or null if there
 * is no such offer.
 */
function takeExtra(player: Player, earnedBy: number): Prop[] | null {
  const bags = bagsOf(player);
  const lastBag = BAGS[bags.step - 1];
  const offer = lastBag && repeatOffer(lastBag);
  if (!offer || !bags.isExtraDue) return null;

  const { after_type: requiredAction, after_val: times } = offer;
  if (earnedBy !== requiredAction) return null;

  bags.isExtraDue = false;
  return multiplyProps(rewardOf(lastBag.reward_id), times);
}

export const activities: LocalActivity[] = [
  { act_id: 2081, act_type, act_name: '鸿运福袋', scenes: ['FREE_COINS'], page: ActMainTagType.Welfare },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): BagData => ({ bag_list: bagListOf(player), receive_step: bagsOf(player).step }),
    claimable: (player) => Number(bagsOf(player).step < BAGS.length),
    isOver: (player) => bagsOf(player).step >= BAGS.length,
    claim: (hall, player, { after_id = 0, take_type = 0 }) => {
      const reward_new = after_id ? takeExtra(player, after_id) : openNextBag(player, take_type);
      if (!reward_new) return refuse(ActivityError.NOTHING_TO_CLAIM);
      addItems(hall, player, reward_new);
      return { reward_new };
    },
  },
};
