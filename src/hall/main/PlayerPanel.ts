/*
 * Copies the player's data from `me()` into the hall's labels, bar, portrait and badges. The show
 * methods keep no copy of that data, so the hall has to call the matching one again after a
 * change. The title and the rank share one row, and the rank may arrive later. Both paths
 * therefore end in the same check of that row, which makes the result independent of their order.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Skeleton } from '../../engine/animation/Skeleton.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { ProgressBar } from '../../engine/widgets/ProgressBar.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { bestGrade } from '../../services/dan/danView.ts';
import { dressNameOf } from '../../services/player/items.ts';
import { me } from '../../services/player/me.ts';
import { showHead } from '../../services/player/showPlayer.ts';
import { vipNumber } from '../../services/player/vipNumber.ts';
import { setBadge } from '../../ui/kit/elements/marks.ts';
import { showDanTag } from '../rooms/dan/danBadge.ts';
import { levelProgress } from './levels.ts';

/**
 * The hall passes itself as this object, so these names have to match the fields of its layout.
 */
interface Parts {
  lbname: Label;
  imghead: Sprite;
  icon_Frame: Skeleton;
  user_designation: Node;
  danInfo: Node;
  lb_level: Label;
  lvBar: ProgressBar;
  lvBarLabel: Label;
  vipLB: Label;
}

/** The player's portrait with its frame, and their name, title, level and VIP badge. */
export class PlayerPanel {
  constructor(private readonly parts: Parts) {}

  /**
   * Returns before the portrait, the frame and the rank have arrived, as none of the three
   * promises is awaited.
   */
  showPlayer(): void {
    const { name, head, head_frame, title } = me();
    this.parts.lbname.text = name;
    void showHead(this.parts.imghead, head);
    void globalData.setUserHeadframe(head_frame, this.parts.icon_Frame);
    this.showTitle(dressNameOf(title));
    void this.showDan();
  }

  showLevel(): void {
    const { account_level: level, account_exp: exp } = me();
    const progress = levelProgress(level, exp);
    this.parts.lb_level.text = `${level}级`;
    this.parts.lvBar.progress = progress;
    // With 25 of 200 points, the progress is 0.125 and the text is 12.5%. From 1 upwards, the text
    // is fixed.
    this.parts.lvBarLabel.text = progress >= 1 ? '100%' : `${dovTools.setPrent(progress)}%`;
  }

  showVip(): void {
    this.parts.vipLB.text = `VIP${vipNumber(me().vip_level)}`;
  }

  /** Shows the rank (dan) in the game in which the player ranks highest. */
  private async showDan(): Promise<void> {
    const { danInfo } = this.parts;
    // The request may take a while. A call that is no longer the current one for this node must
    // not overwrite the newer result.
    const isCurrent = trackLatest(danInfo);
    const grades = hub.danManager.danOnOff ? await hub.danManager.getMyDanDetail() : null;
    if (!isCurrent()) return;

    // Without grades, the season is null, `dan_id` falls back to 0, and the tag is hidden.
    const season = grades?.length ? bestGrade(grades).cur_season : null;
    const { dan_id = 0, score = 0 } = season ?? {};
    const hasRank = dan_id > 0;

    danInfo.active = hasRank;
    if (hasRank) showDanTag(danInfo, dan_id, score);
    this.hideEmptyTitleRow();
  }

  private showTitle(title: string): void {
    setBadge(this.parts.user_designation, title);
    this.hideEmptyTitleRow();
  }

  /** Hides the row with the title and the rank if the player has neither, so that it takes up no space. */
  private hideEmptyTitleRow(): void {
    const { user_designation: title, danInfo } = this.parts;
    const row = title.parent!;
    // Reads the flags of both nodes, so it has to run after either of them has changed.
    row.active = title.active || danInfo.active;
  }
}
