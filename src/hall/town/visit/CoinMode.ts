import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { hub } from '../../../hub.ts';
import { COINS } from '../../../services/player/items.ts';
import { pictureBtn } from '../../../ui/kit/elements/buttons.ts';
import { townService } from '../service/townService.ts';
import { forgetRaid, type Mode, type VisitedTown } from './Mode.ts';
import { aboveBadge, fadeOutMarker, Markers } from './markers.ts';

/** Lets the player take coins from the vault of another player's town, at most once in each visit. */
export class CoinMode implements Mode {
  /** 1 once the player has taken coins during this visit. */
  stealCount = 0;
  private readonly coins: Markers;

  constructor(private readonly visit: VisitedTown) {
    const coin = pictureBtn('art://item-coin', { size: [92, 92] });
    this.coins = new Markers(visit.view.markers, coin, () => visit.runAction(() => this.visitBox()));
  }

  refusal(): string {
    return this.stealCount ? '只能对这个玩家进行一次捞金币操作' : '';
  }

  enter(): Promise<void> {
    const { view, townDataInfo } = this.visit;
    return this.coins.show(townDataInfo.building_info, aboveBadge(view));
  }

  leave(): void {
    this.coins.hide();
  }

  /** Takes coins from the visited town's vault. Returns them, or null if the request failed. */
  private async visitBox(): Promise<Prop | null> {
    const response = successOrShowRefusal(await townService.getOtherGlod(this.visit.target_uid));
    if (!response) return null;

    forgetRaid();
    this.stealCount = 1;
    hub.townBaseManager.getLocalTownData(globalData.myUid).rest_fish_times--;
    await Promise.all(this.coins.nodes.map(fadeOutMarker));
    this.coins.hide();

    return { prop_id: COINS, prop_num: response.coin_num };
  }
}
