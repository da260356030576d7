import { AppConfig } from '../../../core/config/AppConfig.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { allowPay } from '../../../services/pay/allowPay.ts';
import { COINS } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, image, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { activityFormOf, type ClaimReply } from '../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../base/activityWindow.ts';
import { lockBalances } from '../base/lockBalances.ts';
import { dayNumber, digitsOf } from './vipDigits.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActVipSignin: uiActVipSignin;
  }
}

const wheelLayout = darkPanel(
  { size: [128, 176], radius: 20 },
  {
    'txt_num@Label': text('0', { fontSize: 108, weight: 900, color: INK.sum }),
    'mask@': darkPanel(
      { size: [128, 176], radius: 20 },
      {
        lock: image('art://glyph-lock', { at: [0, 22], size: [60, 60], color: INK.cream }),
        'txt_info@Label': text('', { at: [0, -46], fontSize: 22, color: INK.cream }),
      },
    ),
  },
);

const page = group(
  { size: [780, 400] },
  {
    'vipLB@': badge('', 'gold', { at: [0, 162], size: [120, 40], round: true }),
    'rewardPool@': autoLayout({ at: [0, 34], layout: { spacingX: 14, room: 696 } }, {}),
    'btn_signin@': btn('签到', { at: [-130, -132], size: [230, 80] }),
    'btn_unsignin@': btn('今日已签到', { at: [-130, -132], size: [230, 80], color: 'off', fontSize: 30 }),
    'btn_gotoVip@': btn('提升贵族', { at: [130, -132], size: [230, 80], color: 'jade' }),
    'btn_rule@': ruleBtn({ at: [356, 162] }),
  },
);

export interface VipSignData {
  /** The VIP level that unlocks each digit wheel. The last wheel shows the units. */
  vip: number[];
  /** The day of the player's last VIP sign-in, and the coins that it won. */
  ymd: number;
  value: number;
}

/** Each wheel stops this much later than the one to its right, in seconds. */
const SECONDS_BETWEEN_STOPS = 0.5;

/**
 * A sign-in that gives a random amount of coins every day. It is drawn with wheels, one for each digit, and higher VIP
 * levels unlock more wheels.
 */
@activityWindow('hall_signin://uiActVipSignin', { title: '贵族签到' }, page)
export class uiActVipSignin extends activityFormOf(page) {
  declare currDetailData: VipSignData;
  protected override readonly defaultDetails: Partial<VipSignData> = { value: 0 };
  private pendingRewards: Prop[] = [];

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_signin).Click(() => void this.signIn());

    UIEventListener.Get(this.btn_gotoVip).Click(() => {
      if (!allowPay()) return;
      this.leave();
      showForm('UiHallGuiZuVip');
    });
  }

  @listen_method(EventName.on_vip_levelup)
  onLevel(): void {
    if (this.isRunning) void this.refresh();
  }

  protected override draw(data: VipSignData): void {
    const { ymd, value } = data;
    const isSigned = ymd === dayNumber(serverTime.now());
    setText(this.vipLB, `贵族${vipNumber(me().vip_level)}`);
    this.btn_gotoVip.active = allowPay();
    this.showSigned(isSigned);
    this.drawWheels(data, isSigned ? digitsOf(value) : []);
  }

  protected override keepsRedDot({ ymd }: VipSignData): boolean {
    return ymd !== dayNumber(serverTime.now());
  }

  private async signIn(): Promise<void> {
    lockBalances(true);
    await this.claim({ apk_id: AppConfig.ApkID, window_flag: 2 });
    // While the wheels are spinning, the balances stay locked until the popup opens.
    if (!this.pendingRewards.length) lockBalances(false);
  }

  /** Spins the wheels to the amount that was won, then opens the popup with the reward. */
  protected override onClaimed({ reward = [] }: ClaimReply): void {
    this.showSigned(true);
    this.clearRedDot();

    const wonCoins = reward.findLast(({ prop_id }) => prop_id === COINS);
    const amount = Number(wonCoins?.prop_num ?? 0);
    if (amount <= 0) return;

    // The units come first. Their wheel is on the right and stops first.
    const digits = digitsOf(amount);
    for (const [place, digit] of digits.entries()) this.spinWheel(place, digit);

    // The popup opens a second after the last wheel has stopped.
    this.pendingRewards = reward;
    const spinSeconds = SECONDS_BETWEEN_STOPS * digits.length;
    if (this.isRunning) this.scheduleOnce(() => this.showWonPopup(), spinSeconds + 1);
    else this.showWonPopup();
  }

  /** If the player closes the window before the wheels have stopped, the popup opens at once. */
  override onPlayHideEnd(): void {
    super.onPlayHideEnd();
    this.showWonPopup();
  }

  private showWonPopup(): void {
    const props = this.pendingRewards;
    this.pendingRewards = [];
    if (!props.length) return;
    lockBalances(false);
    hub.UiPropRewards.showProp({ props });
  }

  private showSigned(isSigned: boolean): void {
    this.btn_signin.active = !isSigned;
    this.btn_unsignin.active = isSigned;
  }

  private drawWheels({ vip }: VipSignData, digits: number[]): void {
    repeat(this.rewardPool, wheelLayout, vip, (node, level, at) => {
      const parts = fieldsOf(node, wheelLayout);
      const isLocked = me().vip_level < level;
      const placeFromRight = vip.length - 1 - at;

      parts.txt_num.text = String(digits[placeFromRight] ?? 0);
      parts.txt_info.text = `贵族${vipNumber(level)}开启`;
      parts.mask.active = isLocked;
      parts.txt_num.node.active = !isLocked;
    });
  }

  /**
   * Makes two full turns and stops at the digit. `place` is 0 for the units, which are on the right, 1 for the tens.
   */
  private spinWheel(place: number, digit: number): void {
    const node = this.rewardPool.children.at(-1 - place);
    if (!node) return;

    const { txt_num } = fieldsOf(node, wheelLayout);
    // Counts up, and shows only the last digit of the count. 10 are a full turn.
    const counter = { count: 0 };
    const showDigit = () => {
      txt_num.text = String(Math.floor(counter.count) % 10);
    };

    const seconds = SECONDS_BETWEEN_STOPS * (place + 1);
    const finalCount = 2 * 10 + digit;
    tween(counter).to(seconds, { count: finalCount }, { step: showDigit }).call(showDigit).start();
  }
}
