import { D } from '../../../core/config/D.ts';
import type { DressCallRow } from '../../../core/state/dress.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { SummonState } from '../../../core/wire/hall/bag.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { screen } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { showPlus } from '../../../ui/kit/elements/rewards.ts';
import { CHEST, LOTTERY, LotteryAni } from './lottery.ts';
import { explainItem, type LinkedWindows, summonFormOf } from './SummonForm.ts';
import { prizeParts, pulls, summonBackground, summonTop } from './summonParts.ts';
import type { PullCount } from './summonRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uipanicsummon: uipanicsummon;
  }
}

const layout = screen({
  ground: summonBackground,
  ...prizeParts,
  'lottery@Skeleton': skeleton(LOTTERY, { at: [-150, 70], loop: LotteryAni.Standby }),
  pulls,
  'btnDesk@': btn('看牌桌', { at: [-484, -60], size: [150, 56], color: 'jade', icon: 'art://glyph-eye' }),
  top: summonTop('惊喜召唤'),
});

/** Window of the themed summon, a prize draw in which skins come out of a chest. */
@window('hall_summon://uipanicsummon', layout)
export class uipanicsummon extends summonFormOf(layout) {
  protected override readonly linkedWindows: LinkedWindows = {
    buy: 'uipanicbuy',
    exchange: 'uipanicexchange',
    great: 'uiPanicBigReward',
    pause: 1,
  };
  /** Extra reward that the last draw has brought because the player has drawn often enough. */
  private extra: Prop | undefined;

  override init(node: Node): void {
    super.init(node);
    // The token counter has no plus button, because tokens are only sold to players who lack some for a draw.
    showPlus(this.tokens, false);
    UIEventListener.Get(this.tokens).Click(() => explainItem(this.row?.cost_item ?? 0, this.tokens));

    UIEventListener.Get(this.btnDesk).Click(() => showForm('uiTablePreview', undefined, { deskName: this.deskModel }));
  }

  /** While this window is open, all rewards are shown in the popup of the themed summon. */
  override onEnable(): void {
    globalData.store({ isSummonOpened: true });
  }

  override onDisable(): void {
    globalData.store({ isSummonOpened: false });
  }

  override reload(row?: DressCallRow): void {
    this.lottery.play(LotteryAni.Standby, true);
    super.reload(row);
    this.btnDesk.active = !!this.deskModel;
  }

  protected override get currency(): number {
    return this.row?.debris_id ?? 0;
  }

  protected override openPreview(): void {
    showForm('uipanicpreview', this.row);
  }

  protected override async playPull(pulls: PullCount): Promise<void> {
    hub.AudioHelper.Self?.playClip(CHEST);
    await this.lottery.playOnce(pulls === 1 ? LotteryAni.One : LotteryAni.Ten);
  }

  protected override afterPull(state: SummonState | null): void {
    this.extra = state?.addup_prop?.[0];
    this.lottery.play(LotteryAni.Standby, true);
  }

  protected override onPrizesClosed(): void {
    const { prop_id = 0, prop_num } = this.extra ?? {};
    if (prop_num) hub.UiToast.showToast(`累计召唤奖励：${D.itemList[prop_id]?.itemName ?? ''}x${prop_num}`);
    this.extra = undefined;
  }

  /** Name of the best prize's table model; empty if the best prize isn't a table skin. */
  private get deskModel(): string {
    const { dressPrefab = '' } = D.itemDress[this.row?.preview_reward[0] ?? 0] ?? {};
    return dressPrefab.startsWith('desk_') ? dressPrefab : '';
  }
}
