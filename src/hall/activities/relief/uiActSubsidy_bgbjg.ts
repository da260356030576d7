import { D } from '../../../core/config/D.ts';
import { successOrShowFailure } from '../../../core/tools/replies.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { rich, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { TreasureAnimation, treasureFigure } from './treasure.ts';

const layout = dialog(
  { size: [620, 480], title: '松晶救济' },
  {
    treasure: treasureFigure({ at: [-140, 0], loop: TreasureAnimation.BATTLE_CRYSTALS }),
    'money_num@Label': text('', { at: [130, 40], fontSize: 56, weight: 900, color: INK.warning }),
    'txt_num@RichText': rich('', { at: [130, -30], fontSize: 24 }),
    'buy@': btn('领取', { at: [0, -160], size: [260, 80] }),
    'btn_close@': closeBtn(),
  },
);

interface ClaimCount {
  take_subsidies_num: number;
  total_subsidies_num: number;
}

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSubsidy_bgbjg: uiActSubsidy_bgbjg;
  }
}

/**
 * The row of `Client_Config` with the amount of relief coins, and the factor by which an advertisement multiplies it.
 */
const RELIEF_ROW = 35;
const ClaimType = { AFTER_ADVERT: 1, FREE: 2 } as const;

/**
 * Gives relief coins to a player in the battle rooms. Once they have arrived, the action that the player couldn't
 * afford before continues.
 */
@window('hall_relief://uiActSubsidy_bgbjg', layout)
export class uiActSubsidy_bgbjg extends formOf(layout) {
  private getCB: (() => void) | null = null;
  private count: ClaimCount = { take_subsidies_num: 0, total_subsidies_num: 0 };
  /**
   * True from a claim until the window closes or the claim fails, because a second tap would use up the player's next
   * claim of the day.
   */
  private isClaiming = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.buy).Click(() => this.onTap());
  }

  override reload(count: ClaimCount): void {
    this.getCB = null;
    this.isClaiming = false;
    this.count = count;

    const { take_subsidies_num: takenCount, total_subsidies_num: total } = count;
    const { amount, advertFactor } = this.config;
    this.money_num.text = hub.BattleUtils.numToTxtForM(amount);

    if (advertFactor) {
      setText(this.buy, '看广告领取');
      this.txt_num.text = `看广告领取<color=#C2352A>${advertFactor}倍</color>奖励（${takenCount}/${total}）`;
    } else {
      setText(this.buy, '免费领取');
      this.txt_num.text = `剩余<color=#C2352A>${total - takenCount}</color>次`;
    }
  }

  /** Sets what happens after the coins have arrived. Each opening clears this, so it has to be set again. */
  setGetCB(callback: () => void): void {
    this.getCB = callback;
  }

  /** If `advertFactor` is 0, the relief is free. */
  private get config(): { amount: number; advertFactor: number } {
    const [amount = 0, advertFactor = 0] = D.Client_Config[RELIEF_ROW]?.globalArry ?? [];
    return { amount, advertFactor };
  }

  private onTap(): void {
    if (this.isClaiming) return;

    const { take_subsidies_num: takenCount, total_subsidies_num: total } = this.count;
    if (takenCount >= total) {
      hub.UiToast.showToast('今日奖励已领取完毕');
      return;
    }

    const requiresAdvert = !!this.config.advertFactor;
    if (requiresAdvert) watchAd(AdSceneType.ad_5, () => void this.claim(ClaimType.AFTER_ADVERT), { owner: this });
    else void this.claim(ClaimType.FREE);
  }

  private async claim(claimType: number): Promise<void> {
    const isCurrent = this.trackOpening();
    this.isClaiming = true;

    const reply = successOrShowFailure(await withWaitingOverlay(hub.activityService.getSubsidyBgbjg(claimType)));
    if (!isCurrent()) return;

    if (!reply) {
      // The player may try again.
      this.isClaiming = false;
      return;
    }

    // Gives the player time to see the balance rise.
    this.scheduleOnce(() => {
      this.getCB?.();
      this.hide();
    }, 0.5);
  }
}
