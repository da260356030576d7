/*
 * Brings the client into the states in which the pass windows are to be shown, one function per
 * state. The helpers for the season, bounty and day pass open the main window first, because the
 * later steps read it with `get_loaded_ui` or need its data. Those steps then change the progress,
 * switch the page or open a further window.
 */
import { serverTime } from '../../../core/tools/serverTime.ts';
import { overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { FormOf, ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';
import { openedByButton } from '../base/openedByButton.ts';
import type { SeasonUser } from './season/season.ts';

const SEASON = 1098;
const season = openedByButton(SEASON);

/** Opens a window above the season pass, for a player with this progress. */
const inSeason =
  <Name extends WindowName>(name: Name | '' = '', user: Partial<SeasonUser> = {}, ...args: ShowArgs<Name>) =>
  async () => {
    await season();

    const { qslManager } = hub;
    const { setLevelState } = qslManager;
    // Merges the wanted progress into whatever state arrives, so the refresh below can't overwrite
    // it with the player's real progress. The wrapper stays in place and also covers later
    // refreshes.
    qslManager.setLevelState = (state) => setLevelState.call(qslManager, { ...state, ...user });
    await hub.uiManager.get_loaded_ui('UiQslMain')!.refreshCommonUI();
    if (name) await openForm(name, ...args);
  };

const page = (at: number) => async () => {
  await season();
  hub.uiManager.get_loaded_ui('UiQslMain')!.toggle_group.toggles[at]!.isChecked = true;
};
const toProps = (...props: [number, number][]) => props.map(([prop_id, prop_num]) => ({ prop_id, prop_num }));
/**
 * The numbers 1 to 30, so `all.slice(0, 10)` stands for levels 1 to 10.
 */
const all = Array.from({ length: 30 }, (_, at) => at + 1);

/** Opens the bounty pass on one of its pages. */
const bounty =
  (tabIndex = 0, bought = false, extraWindow: WindowName | '' = '') =>
  async () => {
    await overHall('UiBountyMain', { tabIndex })();
    await hub.bountyManager.getRewardStates(30);
    // Comes after the reward states have been loaded, because it also changes the states of the
    // paid rewards.
    if (bought) hub.bountyManager.setBuyState();
    if (extraWindow) await openForm(extraWindow);
  };

const days = openedByButton(1063);
const day = (tap: (form: FormOf<'UiBountyMainNew'>) => void) => async () => {
  await days();
  tap(hub.uiManager.get_loaded_ui('UiBountyMainNew')!);
};

export const shots = {
  UiBountyMain: bounty(),
  bountyBought: bounty(0, true),
  bountyTasks: bounty(1),
  UiBountyBuy: bounty(0, false, 'UiBountyBuy'),
  UiBountyMainNew: days,
  UiBountyBuyNew: day((form) => form.btn_buy.ensureComponent(UIEventListener).click()),
  UiBountyRewards: day((form) => void form.claimBag(1, 1, 9841)),
  UiQslMain: season,
  seasonTasks: page(1),
  seasonShop: page(2),
  seasonBought: inSeason('', { isbuy: 1, user_lv: 14, status_free: all.slice(0, 10) }),
  seasonTop: inSeason('', {
    isbuy: 1,
    user_lv: 30,
    schedule_state: 1,
    status_free: all,
    status_card: all.slice(0, 29),
  }),
  UiQslBuy: inSeason('UiQslBuy'),
  UiQslBuyLevel: inSeason('UiQslBuyLevel'),
  /**
   * Moves the end of the season to 40 hours from now, because all levels are offered together only in its last three
   * days.
   */
  UiQslBuyLevelAll: async () => {
    await season();
    const { qslManager } = hub;
    // `time_end` is in seconds, hence the division of the server's milliseconds by 1000. 40 hours
    // are 144,000 seconds, well within three days.
    qslManager.currConfig!.time_end = serverTime.now() / 1000 + 40 * 3600;
    await hub.uiManager.get_loaded_ui('UiQslMain')!.refreshCommonUI();
    qslManager.showBuyUI();
  },
  UiQslRewardPreview: inSeason('UiQslRewardPreview'),
  UiQslPropReward: inSeason('UiQslPropReward', {}, { props: toProps([2, 50_000], [21, 30], [901, 1]) }),
};
