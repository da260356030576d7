import { D } from '../../../core/config/D.ts';
import { formatTime_obj, nextMidnight } from '../../../core/tools/times.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../ui/kit/elements/countDownTo.ts';
import { dayCell, SIGNED, showDay } from '../../../ui/kit/elements/dayCell.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { activityFormOf } from '../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../base/activityWindow.ts';
import { amountText } from '../base/propTexts.ts';
import { dayTitle } from './sevenDays.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSignIn: uiActSignIn;
  }
}

const dayCard = dayCell([110, 204]);

const page = group(
  { size: [860, 400] },
  {
    'days_content@': autoLayout({ at: [0, 80], layout: { spacingX: 10 } }, {}),
    bottom: tray(
      { at: [0, -122], size: [830, 130] },
      {
        'rewardRoot@': btn('领取今日奖励', { size: [300, 78] }),
        'tipsRoot@': group(
          {},
          {
            label: text('明日奖励', { at: [-300, 0], color: INK.second, fontSize: 24 }),
            'itemIcon@Sprite': image(null, { at: [-204, 0], size: [64, 64] }),
            'itemName@Label': text('', { at: [-158, 16], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
            'itemNum@Label': text('', { at: [-158, -18], anchor: [0, 0.5], fontSize: 24, color: INK.warning }),
            'next_tips@Label': text('', { at: [190, 0], fontSize: 26, weight: 700 }),
          },
        ),
      },
    ),
    'btn_rule@': ruleBtn({ at: [374, -122] }),
  },
);

export interface SignData {
  /** How many days of the current round the player has signed in. */
  sign_days: number;
  /** 1 if today's reward can be claimed. */
  sign_today: number;
  /** The rewards of all days, as ids of rows in `rewardConfig`. */
  sign_reward: number[];
}

const DAYS_PER_ROUND = 7;

/** A sign-in with one reward per day. After the seventh reward, it starts again with the first. */
@activityWindow('hall_signin://uiActSignIn', { title: '每日签到' }, page)
export class uiActSignIn extends activityFormOf(page) {
  declare currDetailData: SignData;
  protected override readonly defaultDetails: Partial<SignData> = { sign_days: 0 };
  protected override readonly givesFreeCoins = true;
  protected override readonly changesButtons = true;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.rewardRoot).Click(() => void this.claim());
  }

  protected override draw(data: SignData): void {
    const { sign_days: signedDays, sign_today, sign_reward: rewardIds } = data;
    const isOpen = sign_today === 1;
    const isRoundOver = !isOpen && signedDays >= DAYS_PER_ROUND;
    if (isRoundOver) {
      // A player who has just claimed the last reward knows this already.
      if (!this.isGotReward) hub.UiToast.showToast('七天奖励已领完，明天开始新一轮');
      this.leave();
      return;
    }

    repeat(this.days_content, dayCard, rewardIds, (cell, _, index) => this.drawDay(cell, index + 1, data));

    // Shows a button if today's reward can be claimed, otherwise the next reward with a countdown.
    this.rewardRoot.active = isOpen;
    this.tipsRoot.active = !isOpen;
    if (!isOpen) this.showNextReward(rewardIds[signedDays]);
  }

  protected override keepsRedDot({ sign_today }: SignData): boolean {
    return sign_today === 1;
  }

  private showNextReward(rewardId?: number): void {
    const [nextReward] = rewardOf(rewardId);
    if (nextReward) {
      this.itemName.text = D.itemList[nextReward.prop_id]?.itemName ?? '';
      this.itemNum.text = `x${amountText(nextReward)}`;
      void showItemIcon(this.itemIcon, nextReward.prop_id);
    }

    // Nothing has to happen at the end, because this window fetches its data again at midnight.
    countDownTo(this, this.next_tips, nextMidnight() / 1000, { write: formatCountdown });
  }

  private drawDay(cell: Node, day: number, data: SignData): void {
    const { sign_days: signedDays, sign_today, sign_reward: rewardIds } = data;
    const reward = D.rewardConfig[rewardIds[day - 1] ?? 0];
    if (!reward) return;

    // The day after the last sign-in is highlighted, even if its reward can't be claimed before tomorrow.
    const isSigned = day <= signedDays;
    const isNext = day === Math.min(DAYS_PER_ROUND, signedDays + 1);
    const isOpen = isNext && sign_today === 1;

    showDay(cell, {
      title: dayTitle(day),
      icon: reward.reward_icon,
      words: reward.reward_name ?? '',
      tone: isNext ? 'today' : 'plain',
      isOpen,
      stamp: isSigned ? SIGNED : undefined,
    });
    UIEventListener.Get(cell).Click(() => {
      if (isOpen) void this.claim();
    });
  }
}

function formatCountdown(seconds: number): string {
  const { hh, mm, ss } = formatTime_obj(seconds);
  return `领取倒计时：${hh}:${mm}:${ss}`;
}
