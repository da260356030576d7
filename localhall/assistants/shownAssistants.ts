import { type AssistantData, AssistantState } from '../../src/core/wire/hall/assistants.ts';
import type { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import {
  AdvertType,
  advertsLeft,
  assistantIdOf,
  companionOf,
  companyOf,
  dailyPresentLimit,
  deskIdOf,
  experienceFor,
  kindOf,
  newCompanion,
  ownerIdOf,
  skillsOf,
  stakeLimits,
} from './assistants.ts';
import { type Dispatch, holdings, runningHand, stateOf } from './dispatches.ts';

/** What tables show about the assistant with this id; undefined for all other ids. */
export function seatedAssistant(hall: HallServer, a_id: number) {
  const master = hall.players.find(ownerIdOf(a_id));
  const companion = master && companionOf(master, kindOf(a_id));
  if (!companion) return undefined;
  const { star: a_star, dispatch } = companion;
  const gold_bean = dispatch ? holdings(dispatch).coins : 0;
  return { assistant_id: kindOf(a_id), a_id, a_star, master: master.user_id, gold_bean };
}

/** Adds the assistant who follows the player to the player's profile, which the hall and the tables read. */
export function showFollower(player: Player): void {
  const { follower } = companyOf(player);
  Object.assign(player.user, {
    assistant_id: follower,
    a_id: assistantIdOf(player, follower),
    a_star: companionOf(player, follower)!.star,
    assistant_status_4: 1,
  });
}

/** An assistant as the player's list shows it, even if the player doesn't own it yet. */
export function assistantDataOf(player: Player, kind: number): AssistantData {
  const owned = companionOf(player, kind);
  // An assistant that the player doesn't own yet is shown as a new one.
  const companion = owned ?? newCompanion();
  const { dispatch } = companion;
  const { skill, luck } = skillsOf(kind, companion);
  const { minStake, maxStake } = stakeLimits(kind, companion);

  return {
    assistant_id: kind,
    a_id: owned ? assistantIdOf(player, kind) : 0,
    is_lock: Number(!!owned),
    sort: kind,
    star_lv: companion.star,
    xp1: companion.experience,
    xp2: experienceFor(companion),
    hp: companion.energy,
    cohesion: companion.closeness,
    tech_val: skill,
    luck_val: luck,
    assistant_status2: Number(!!owned && companyOf(player).follower === kind),
    adv_free_play_tour: advertsLeft(companion, AdvertType.closeness),
    adv_free_add_hp: advertsLeft(companion, AdvertType.energy),
    give_coins_now: companion.presents,
    coins_max: dailyPresentLimit(player, kind),
    dispatch_min_gold_nums: minStake,
    dispatch_max_gold_nums: maxStake,
    ...tripData(assistantIdOf(player, kind), dispatch),
  };
}

/** The fields about an assistant's trip; 0 if they are at home. */
function tripData(a_id: number, dispatch: Dispatch | undefined) {
  const state = stateOf(dispatch);
  const { coins, inBags } = dispatch ? holdings(dispatch) : { coins: 0, inBags: 0 };
  const hand = dispatch && runningHand(dispatch);

  return {
    assistant_status1: state,
    assistant_status3: Number(state === AssistantState.PLAYING && !!dispatch?.isCalledBack),
    gold_num_1: dispatch?.stake ?? 0,
    gold_num_2: coins,
    bag_golds: inBags,
    room_id: dispatch?.room ?? 0,
    desk_id: hand ? deskIdOf(a_id, hand) : 0,
    expire_time: dispatch?.begin ?? 0,
  };
}
