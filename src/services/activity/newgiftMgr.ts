import { AppConfig } from '../../core/config/AppConfig.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { WxGuideStep } from '../../core/constants/platformTasks.ts';
import { successOrNull, successOrShowRefusal } from '../../core/tools/replies.ts';
import { watchAd } from '../../core/tools/watchAd.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/commercials/AdSceneType.ts';
import { callApi } from '../../net/http/callApi.ts';
import { request } from '../../net/request.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';

declare module '../../hub.ts' {
  interface Hub {
    newgiftMgr: typeof newgiftMgr;
  }
}

/** How a new player claims the gift for one of their first days. All ways except `PLAIN` multiply the gift. */
const ClaimKind = { PLAIN: 1, VIDEO: 2, FAVORITE: 3, SUBSCRIPTION: 4 } as const;
/** The advertisement that multiplies the gift for each of the first three days. */
const STEP_ADVERTS = [AdSceneType.ad_17, AdSceneType.ad_18, AdSceneType.ad_19];
const SUBSCRIPTION_TYPE = '8';
/** The value of `is_init` with which the hall requests the gift that is due. */
export const HALL_CHECK = 2;

const FIRST_STEP = 1;
const LAST_STEP = 3;

const giftWindow = () => hub.uiManager.get_loaded_ui('UiNewGift') as GiftWindow | null;

type GiftWindow = UiFrmBase & { setVedioTip(isShown: boolean): void };

/** The gifts for a new player's first three days. Each step is one day. */
export const newgiftMgr = {
  /** Shows the gift for the current day if it is due. Resolves when it is shown. */
  async startGuideAward(is_init: number): Promise<void> {
    const showGift = await newgiftMgr.dueGift(is_init);
    showGift?.();
  },

  /** Returns a function that shows the gift for the current day, or null if none is due. */
  async dueGift(is_init: number): Promise<(() => void) | null> {
    if (!onOffManager.getOnff('hall_third')) return null;

    const response = successOrNull(await request(Hall.getFirstDaysGift, { is_init }));
    const isDue = response && response.step >= FIRST_STEP && response.step <= LAST_STEP;
    if (!isDue) return null;

    const form = await hub.uiManager.getUiFrmPromise('UiNewGift');
    return form && (() => form.show({ count: response.step, state: response.package_status }));
  },

  /** Opens the box with the gift for the first day. */
  changeState: () => withWaitingOverlay(request(Hall.openFirstDaysBox)),

  /**
   * Claims the gift for one of the first days. Then closes the gift's window, unless the claim has failed and the
   * player can try again.
   */
  async getAwardPack(step: number, multiple: number, noob_reward_type: number, window_flag = 0): Promise<void> {
    const claim = { step, multiple, noob_reward_type, window_flag };
    const response = await request(Hall.claimFirstDaysGift, claim, { spends: true });
    const isClaimed = !!successOrShowRefusal(response);
    // If an earlier response was lost, the player may already have the gift.
    if (isClaimed || !(await isGiftDue(step))) hub.uiManager.closeFrm('UiNewGift');
  },

  /**
   * Shows an advertisement. Once the player has watched it, claims the multiplied gift for one of the first three days.
   */
  videoGetAward(step: number, multiple: number): void {
    if (!env.miniGame) return;
    watchAd(STEP_ADVERTS[step - 1]!, () => void newgiftMgr.getAwardPack(step, multiple, ClaimKind.VIDEO));
  },

  /**
   * Shows the player how to add the game to the platform's favorites. Once they have done so, claims the multiplied
   * gift for one of the first three days.
   */
  collectGetAward(step: number, multiple: number): void {
    const claimGift = () => void newgiftMgr.getAwardPack(step, multiple, ClaimKind.FAVORITE);
    const reportFailure = () => {
      giftWindow()?.setVedioTip(false);
      hub.UiToast.showToast('您已跳过视频，无法获得奖励');
    };

    const guide = { step: WxGuideStep.favorite, autoRelease: true, endCb: claimGift, failedCb: reportFailure };
    showForm('UiWxGuide', guide);
  },

  /**
   * Reports that the player accepts the platform's messages, and then claims the multiplied gift for one of the first
   * three days.
   */
  async subscribeGetAward(step: number, multiple: number): Promise<void> {
    const response = await reportSubscription(SUBSCRIPTION_TYPE);
    if (response?.status === 0) await newgiftMgr.getAwardPack(step, multiple, ClaimKind.SUBSCRIPTION);
    else log.debug('subscribeGetAward', response?.status);
  },
};

/** Whether the player can still claim the gift for this day. Assumes so if the request fails. */
async function isGiftDue(step: number): Promise<boolean> {
  const response = successOrNull(await request(Hall.getFirstDaysGift, { is_init: HALL_CHECK }));
  return !response || response.step === step;
}

/** Reports to the server that the player accepts the platform's messages of this type. */
export function reportSubscription(type: string, extraFields: object = {}) {
  const openid = hub.loginService.getOpenId();
  return callApi(Api.reportSubscription, { openid, apk_id: String(AppConfig.ApkID), type, ...extraFields });
}
