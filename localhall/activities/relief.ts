import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import type { ExtraClaim, ReliefData } from '../../src/hall/activities/relief/relief.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { vipLevelOf } from '../handlers/userVip.ts';
import { COINS } from '../items.ts';
import type { Player } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSubsidy: act_type } = ActiveType;
const RELIEF_COINS = 3000;
/** Players can claim relief coins while they have fewer coins than this. */
const THRESHOLD = 3000;
/** How many times a day players can claim relief coins, and the multiplier for watching an advertisement. */
const MAX_CLAIMS = 2;
const AD_MULTIPLIER = 2;
/** The two additional claims of relief coins, as `is_extra` values: 1 for watching an advertisement, 0 for sharing. */
const EXTRAS = [1, 0];
const State = { NOT_NOW: 0, CLAIM: 1, EXTRA: 2, ALL_TAKEN: 3 } as const;

interface Claims {
  plain: number;
  extra: number[];
}

const claimsOf = (player: Player): Claims => dailyPlayerData(player, 'relief', () => ({ plain: 0, extra: [] }));

function stateOf(player: Player): number {
  const { plain, extra } = claimsOf(player);
  if (player.user.gold_bean >= THRESHOLD) return State.NOT_NOW;
  if (plain < MAX_CLAIMS) return State.CLAIM;
  return extra.length < EXTRAS.length ? State.EXTRA : State.ALL_TAKEN;
}

export const isReliefDue = (player: Player): boolean => {
  const state = stateOf(player);
  return state === State.CLAIM || state === State.EXTRA;
};

/** Returns how many coins the player's VIP level adds to each claim of relief coins. */
const vipBonusOf = (player: Player) => 500 * vipLevelOf(player);

export const activities: LocalActivity[] = [
  {
    act_id: 1074,
    act_type,
    act_name: '金币救济',
    scenes: ['TOO_POOR_FOR_ROOM', 'ROOM_CHANGE', 'NO_OTHER_TABLE'],
    page: ActMainTagType.Welfare,
    offeredItem: { prop_id: COINS },
  },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): ReliefData => {
      const { plain, extra } = claimsOf(player);
      return {
        state: stateOf(player),
        advert: 1,
        multiple: AD_MULTIPLIER,
        is_extra: 0,
        extra: EXTRAS.map(
          (is_extra, index): ExtraClaim => ({
            is_extra,
            advert_extra: 1,
            use_extra: Number(extra.includes(index)),
          }),
        ),
        receive_num: RELIEF_COINS + vipBonusOf(player),
        residue_degree: MAX_CLAIMS - plain + EXTRAS.length - extra.length,
        currency: 0,
        vip_value: vipBonusOf(player),
        vip_times: 0,
        times_limit: 0,
        threshold: THRESHOLD,
      };
    },
    // This activity counts as one with a reward, so that it has a red dot and opens before activities that only sell
    // something.
    claimable: (player) => Number(isReliefDue(player)),
    isOver: (player) => !isReliefDue(player),
    claim: (hall, player, { advert = 0, extra_index = 0 }) => {
      const claims = claimsOf(player);
      const state = stateOf(player);
      const coins = RELIEF_COINS + vipBonusOf(player);

      if (state === State.CLAIM) {
        claims.plain++;
        addAndShowItems(hall, player, [{ prop_id: COINS, prop_num: advert ? AD_MULTIPLIER * coins : coins }]);
        return {};
      }

      // After the normal claims, each of the additional ones is possible once. They are never multiplied.
      const isExtraLeft = extra_index in EXTRAS && !claims.extra.includes(extra_index);
      if (state !== State.EXTRA || !isExtraLeft) return refuse(ActivityError.NOTHING_TO_CLAIM);

      claims.extra.push(extra_index);
      addAndShowItems(hall, player, [{ prop_id: COINS, prop_num: coins }]);
      return {};
    },
  },
};
