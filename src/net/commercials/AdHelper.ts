import { configHelper } from '../../core/config/ConfigHelper.ts';
import { D, rowsOf } from '../../core/config/D.ts';
import { AdResult } from '../../core/constants/AdResult.ts';
import { ItemType } from '../../core/constants/items.ts';
import { report } from '../../core/events/report.ts';
import { isPhone } from '../../core/tools/shareFor.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';

declare module '../../hub.ts' {
  interface Hub {
    adHelper: AdHelper;
  }
}

/** Plays rewarded advertisements through the platform that the game runs on. */
export class AdHelper {
  /** Plays the advertisement for a place in the game (`AdSceneType`). `onResult` gets an `AdResult`. */
  playAd(scene: number, onResult: (result: number) => void): void {
    if (this.checkcanJump(scene)) {
      hub.UiToast.showToast('免广告道具生效中，已帮您跳过广告');
      onResult(AdResult.WATCHED);
      return;
    }

    report('c_ad_request', { scene_type: scene, act_id: 0 });
    const row = configHelper.getAdConfig(scene);
    if (row && isPhone()) {
      const handleSuccess = () => onResult(AdResult.WATCHED);
      const handleFailure = (result: number) => {
        hub.UiToast.showToast('广告观看失败');
        onResult(result);
      };
      hub.thirdAdvertHelper.getActiveByAdvert(scene, handleSuccess, handleFailure);
    } else if (row && env.miniGame) {
      // The table may contain the platform's ID of the advertisement with or without its prefix.
      const id = String(row.ad_id);
      const unitId = id.startsWith('adunit-') ? id : `adunit-${id}`;
      hub.miniGame.playRewardVideoAd(scene, unitId, onResult);
    } else if (row && env.testBuild) {
      // Builds for development and tests give the reward without an advertisement.
      onResult(AdResult.WATCHED);
    } else {
      hub.UiToast.showToast('当前暂无可用的广告');
      onResult(AdResult.NONE);
    }
  }

  /** Whether the player can skip the advertisement: the place allows it, and they own the item for it. */
  checkcanJump(scene: number): boolean {
    const isSkippable = rowsOf(D.adConfig).some((row) => row.minigameadv_off === 1 && row.scene_type === scene);
    if (!isSkippable) return false;

    const skipItems = rowsOf(D.itemList).filter((item) => item.itemType === ItemType.SKIPS_ADS);
    return skipItems.some((item) => hub.userBagManager.getValidItemCountById(item.itemId) > 0);
  }
}
