/*
 * Describes the hall's feature buttons in one table: how each looks, when it is shown and what a
 * tap does. `isShown` decides about visibility, and `openFeature` handles the tap, with the level
 * check in front of the action where one is needed. The conditions and actions are functions, so
 * switches, tables and session state are read at the moment of the call and not when the module
 * loads. Actions that need more than one step are functions below the table.
 */
import { D, rowsOf } from '../../core/config/D.ts';
import { FunctionType } from '../../core/config/FunctionType.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import type { OnOffKey } from '../../core/config/OnOffType.ts';
import { AssistantUIType } from '../../core/constants/AssistantUIType.ts';
import { kBackpackMenu } from '../../core/constants/menus.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventAssistant } from '../../core/events/EventName.ts';
import { SummonPhase } from '../../core/state/dress.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { navTo_ByNodeName } from '../../core/tools/navigation.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { hub } from '../../hub.ts';
import { allowPay } from '../../services/pay/allowPay.ts';
import { openForm, showForm } from '../../ui/forms/showForm.ts';
import { openService } from '../popups/web/service.ts';
import { checkAccountLevel } from './checkAccountLevel.ts';

/** The id of the row in `btnEntry` that opens the tasks. */
const TASKS_ENTRY = 9;

/** A hall button that opens a feature. */
interface Feature {
  label: string;
  /** Name of the button's picture in the folder `art/`. */
  icon: string;
  /**
   * The button is shown while this switch is on and `isAvailable` returns true. A condition that isn't set counts as
   * met.
   */
  switch?: OnOffKey;
  /**
   * `isShown` calls this without an object, so an implementation can't use `this`. The same holds
   * for `act` in `openFeature`.
   */
  isAvailable?(): boolean;
  /** The `FunctionType` that the account's level has to unlock first. */
  unlock?: number;
  act(): void;
}

/** The features, by the name of the button that opens them. */
export const FEATURES = {
  btn_mail: { label: '邮件', icon: 'menu-mail', switch: 'hall_mail', act: (): void => showForm('UiHallMail') },
  btn_setting: {
    label: '设置',
    icon: 'menu-settings',
    switch: 'hall_setting',
    act: (): void => showForm('UiHallSetting'),
  },
  btn_shop: { label: '商城', icon: 'menu-shop', isAvailable: allowPay, act: (): void => showForm('uiShoppingMallEx') },
  btn_exchange: {
    label: '兑换',
    icon: 'menu-shop',
    // The opposite of the condition of `btn_shop`. Both buttons open the same window, so the
    // player sees it under one label or the other, depending on `allowPay`.
    isAvailable: () => !allowPay(),
    act: (): void => showForm('uiShoppingMallEx'),
  },
  btn_dressup: { label: '装扮', icon: 'menu-wardrobe', act: (): void => showForm('uiBackpack_new') },
  btn_bag: { label: '背包', icon: 'menu-backpack', switch: 'hall_package', act: openBag },
  btn_act: {
    label: '活动',
    icon: 'menu-events',
    switch: 'hall_actentrance',
    // The manager is looked up at the tap, so it doesn't have to exist yet when this table is
    // created.
    act: () => hub.activityManager.showActivityCenter(),
  },
  btn_task: {
    label: '任务',
    icon: 'menu-tasks',
    // Hides the button when the configuration lacks the row that the tap navigates by.
    isAvailable: () => !!D.btnEntry[TASKS_ENTRY],
    act: () => void navTo_ByNodeName(`btn_${TASKS_ENTRY}`),
  },
  btn_qa: { label: '客服', icon: 'menu-service', switch: 'hall_kefu', act: openService },
  btn_dan: { label: '段位', icon: 'menu-ranks', switch: 'hall_rank', act: (): void => showForm('uiDan') },
  btn_town: {
    label: '小镇',
    icon: 'menu-town',
    switch: 'hall_city',
    unlock: FunctionType.town,
    // Only runs once `openFeature` has had the level checked. The button itself is visible before
    // that, because `unlock` plays no part in `isShown`.
    act: () => hub.townBaseManager.enterSelfTown(),
  },
  btn_shenshou: {
    label: '神兽宝藏',
    icon: 'beast-dragon',
    isAvailable: () => rowsOf(D.godBeastRoom).length > 0,
    act: (): void => showForm('uiShenshouRoom'),
  },
  btn_exchange_new: {
    label: '兑奖',
    icon: 'menu-gift',
    isAvailable: () => !!hub.accountManager.canDuihuan,
    act: (): void => showForm('UiDuiHuanLayer'),
  },
  btn_msxy: { label: '学院', icon: 'menu-notice', switch: 'hall_school', act: openSchool },
  btn_teaching: {
    label: '残局',
    icon: 'game-tiles',
    isAvailable: () => globalData.hasExchangeCode,
    act: (): void => showForm('endgameLevelPanel'),
  },
  btn_achieve: {
    label: '成就',
    icon: 'menu-ranking',
    switch: 'hall_achieve',
    act: (): void => showForm('UiAchieveMain'),
  },
  btn_bounty: { label: '赏金令', icon: 'menu-vip', switch: 'hall_bounty', act: (): void => showForm('UiBountyMain') },
  btn_freecoin: { label: '免费金币', icon: 'menu-lucky-bag', act: (): void => showForm('uiActBtnCollectNew') },
  btn_dress_call: {
    label: '召唤',
    icon: 'item-summon',
    switch: 'dress_call',
    // The function returns details of the current summon or nothing; `!!` reduces that to the
    // boolean that `isAvailable` has to return.
    isAvailable: () => !!globalData.dressSummon_IsOpen(),
    act: openSummon,
  },
  btn_assistant: { label: '助理', icon: 'menu-friends', switch: 'hall_assistant', act: tapAssistant },
  btn_goldrecord: { label: '记录', icon: 'menu-records', act: (): void => showForm('UiGoldRecord') },
  btn_vip: { label: '贵族', icon: 'menu-vip', act: openVip },
  btn_userinfo: { label: '', icon: '', act: openProfile },
} satisfies Record<string, Feature>;
/**
 * `satisfies` checks the entries without widening the keys to `string`, so a misspelled button
 * name is a type error.
 */
export type FeatureName = keyof typeof FEATURES;
/**
 * In the order of the table. The cast restores the names, which `Object.entries` types as
 * `string`, and gives every entry the optional fields of `Feature`.
 */
export const featureList = Object.entries(FEATURES) as [FeatureName, Feature][];

/**
 * A missing condition passes: `btn_vip` has neither and is shown in any case, `btn_bag` depends on
 * its switch alone, and `btn_dress_call` needs both. While the switch is off, `isAvailable` isn't
 * called.
 */
export function isShown({ switch: key, isAvailable }: Feature): boolean {
  return (!key || onOffManager.getOnff(key)) && (!isAvailable || isAvailable());
}

/**
 * With `unlock`, the action is handed to `checkAccountLevel`, which decides whether it runs; a
 * level that is too low leads to a tip instead.
 */
export function openFeature({ unlock, act }: Feature): void {
  if (unlock) checkAccountLevel(unlock, act);
  else act();
}

/**
 * The switch is tested here and not in the table, so turning it off leaves the button in place and
 * answers a tap with a notice.
 */
function openProfile(): void {
  if (onOffManager.getOnff('hall_userinfo')) showForm('UiUserHome', { uid: globalData.myUid });
  else showNotOpenYet();
}

/**
 * The menu can only be chosen once the window exists. The result may be null or lack the method,
 * and then this step is skipped.
 */
function openBag(): void {
  void openForm('uiBackpack').then((bag) =>
    (bag as { showAndHideByMenu?(menus: number[]): void } | null)?.showAndHideByMenu?.([kBackpackMenu.PROP]),
  );
}

function openSchool(): void {
  onOffManager.setRecord(FunctionType.msxy);
  showForm('uiGuide');
}

/**
 * The table sets no condition for this button, so payment is checked at the tap; if it isn't
 * allowed, nothing opens.
 */
function openVip(): void {
  if (allowPay()) showForm('UiHallGuiZuVip');
}

/** Sends the same event as a tap on the assistant in the hall, which then opens the assistants' window. */
function tapAssistant(): void {
  eventMananger.sendEvent(EventAssistant.on_Click, AssistantUIType.Hall);
}

function openSummon(): void {
  const summon = globalData.dressSummon_IsOpen();
  // Checked again although `isShown` has done so, because the summon may end while the button is
  // still on the screen.
  if (!summon) {
    hub.UiToast.showToast('召唤活动已结束');
    return;
  }
  // In the draw phase the window gets the summon itself; in the other phase it gets the list of
  // rewards on the summon's page.
  if (summon.style === SummonPhase.DRAW) {
    showForm('uipanicsummon', summon);
    return;
  }

  const rewards = rowsOf(D.awardList).filter((row) => row.page_id === summon.page_id);
  if (rewards.length) showForm('uipanicexchange', rewards);
}
