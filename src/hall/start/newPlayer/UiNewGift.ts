import { D } from '../../../core/config/D.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrShowFailure } from '../../../core/tools/replies.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import type { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { playCheer } from '../../popups/rewards/cheer.ts';
import { arrangeInRows, showCells } from '../../popups/rewards/RewardItem.ts';
import { type DayGift, giftCells, multiplierOf, Way } from './dayGifts.ts';
import { newGiftLayout } from './newGiftLayout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiNewGift: UiNewGift;
  }
}

/** States of the gift box on the first day. */
const BoxState = { CLOSED: 1, OPENED: 2 } as const;
const TITLES = ['首日好礼', '次日好礼', '三日好礼'];
const PLAIN_GIFT = 1;
const CELL_SIZE = 156;
const CELL_DISTANCE = 204;
/** Row of `subscribe` for messages to new players. */
const TEMPLATE_ROW = 8;

/** Gift on each of a new player's first three days. Shows a closed box and then its contents. */
@window('hall_newPlayer://UiNewGift', newGiftLayout)
export class UiNewGift extends formOf(newGiftLayout) {
  /** The day, counting from 1. */
  private getCount = 0;
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    // Most players tap the box itself, so it works like the button.
    for (const part of [this.openBtn, this.ani.node])
      UIEventListener.Get(part).Click(() => void this.requests.run(() => this.openBox()));
    const { newgiftMgr } = hub;
    // Only the mini-game platform supports messages, videos and favourites.
    this.button(1, 'btn2')!.active = this.button(3, 'btn3')!.active = env.miniGame;
    for (const day of [1, 2, 3]) this.addClick(day, 'btn1', () => newgiftMgr.getAwardPack(day, 1, PLAIN_GIFT));
    for (const day of [2, 3]) this.addClick(day, 'btn2', () => newgiftMgr.videoGetAward(day, this.getBei(Way.VIDEO)));
    this.addClick(3, 'btn3', () => {
      this.setVedioTip(true);
      newgiftMgr.collectGetAward(3, this.getBei(Way.FAVORITE));
    });
    this.connectToggle(2, this.Toggle2, this.adInfo2);
    this.connectToggle(3, this.Toggle3, this.adInfo3);
  }

  override reload({ count, state }: { count: number; state: number }): void {
    this.getCount = count;
    this.giftAniBg.active = this.getGiftBg.active = this.openBtn.active = false;
    this.setVedioTip(false);
    if (count === 1 && state === BoxState.OPENED) this.showDay();
    else if (count === 1 && state === BoxState.CLOSED) void this.offerBox();
    else if (D.guide[count] && count > 1) void this.playOpening('daiji', 'zhankai');
    else this.hide();
  }

  /** Shows or hides the instructions for adding the game to the favourites. */
  setVedioTip(on: boolean): void {
    this.vediotip.active = on;
  }

  override onPlayHideEnd(): void {
    hub.wechatClickManager.removeEvent(this.button(1, 'btn2')!);
  }

  /** The multiplier of the gift for a way of claiming it. */
  private getBei(way: number): number {
    return multiplierOf(this.gift, way);
  }

  private get gift(): DayGift {
    return D.guide[this.getCount]!;
  }

  // ---- the box

  private async offerBox(): Promise<void> {
    this.giftAniBg.active = true;
    if (!(await this.playToEnd('daiji'))) return;
    this.ani.play('daiji', true);
    this.openBtn.active = true;
  }

  private async openBox(): Promise<void> {
    if (!this.openBtn.active) return;
    const isCurrent = this.trackOpening();
    const response = successOrShowFailure(await hub.newgiftMgr.changeState());
    if (!response || !isCurrent()) return;
    this.openBtn.active = false;
    await this.playOpening('zhankai');
  }

  private async playOpening(...animations: string[]): Promise<void> {
    this.giftAniBg.active = true;
    for (const name of animations) if (!(await this.playToEnd(name))) return;
    this.showDay();
  }

  /** Plays an animation. Returns false if the window was closed or reopened in the meantime. */
  private async playToEnd(animation: string): Promise<boolean> {
    const isCurrent = this.trackOpening();
    await this.ani.playOnce(animation);
    return isCurrent();
  }

  // ---- the contents

  private showDay(): void {
    const day = this.getCount;
    this.giftAniBg.active = false;
    this.getGiftBg.active = true;
    hub.AudioHelper.Self?.playClip(AudioName.reward);
    playCheer(this.splineNode, TITLES[day - 1]);
    this.goldEffobj.play('ab_effect://effect_gold');
    this.gift.btn_text.forEach((text, i) => {
      const label = this.button(day, `btn${i + 1}`)
        ?.child('text')
        ?.component(Label);
      if (label) label.text = text;
    });
    this.pages.forEach((page, i) => {
      page.active = i + 1 === day;
    });
    this.adInfo2.text = this.adInfo3.text = `看视频领取${this.getBei(Way.VIDEO)}倍奖励`;
    showCells(this.content, arrangeInRows(giftCells(this.gift), 1, [CELL_DISTANCE, 0]), CELL_SIZE, CELL_DISTANCE - 12);
    if (day === 1 && env.miniGame) this.scheduleOnce(() => this.offerSubscription(), 0.2);
  }

  /** The platform accepts this request only in response to a tap. */
  private offerSubscription(): void {
    const button = this.button(1, 'btn2')!;
    const template = D.subscribe[TEMPLATE_ROW]?.templateID ?? '';
    hub.wechatClickManager.addEvent(button, () => {
      hub.miniGame.requestSubscribeMessage({ tmplIds: [template] }, (result) => {
        if (result?.[template] !== 'accept') return;
        hub.wechatClickManager.removeEvent(button);
        void hub.newgiftMgr.subscribeGetAward(1, this.getBei(Way.SUBSCRIPTION));
      });
    });
  }

  // ---- buttons

  private get pages(): Node[] {
    return [this.day1, this.day2, this.day3];
  }

  private button(day: number, name: string): Node | null {
    return this.pages[day - 1]!.find(`buttons/${name}`);
  }

  private addClick(day: number, name: string, action: () => unknown): void {
    UIEventListener.Get(this.button(day, name)!).Click(() => void this.requests.run(async () => action()));
  }

  /** The checkbox below the buttons switches between claiming the plain gift and watching a video for a larger one. */
  private connectToggle(day: number, toggle: Toggle, hint: Label): void {
    const updateButtons = (on: boolean) => {
      this.button(day, 'btn1')!.active = !on;
      this.button(day, 'btn2')!.active = on;
    };
    toggle.node.active = hint.node.active = env.miniGame;
    toggle.changed.on(updateButtons);
    updateButtons(toggle.isChecked);
  }
}
