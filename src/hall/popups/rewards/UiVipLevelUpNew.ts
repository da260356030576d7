import { Clip, registerClips } from '../../../engine/animation/Clip.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import type { LevelUpView, PrivilegeLine } from '../../../services/player/vipLevelUp.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, heading, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { flag } from '../../../ui/kit/elements/marks.ts';
import { rowCard, tray } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { plainFrame } from '../../../ui/kit/skins/panels.ts';
import { arrangeInRows, showCells } from './RewardItem.ts';
import { rewardBackdrop } from './rewardBackdrop.ts';
import { BadgeAnimation, showBadge } from './vipBadge.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiVipLevelUpNew: UiVipLevelUpNew;
  }
}

const layout = screen({
  ...rewardBackdrop,
  'root@': group(
    {},
    {
      'cat@': image('art://cat-cheering', { at: [-330, -150], size: [360, 380], hidden: true }),
      'anim@': group({}, { 'spine_from@Skeleton': skeleton(null), 'spine_to@Skeleton': skeleton(null) }),
      'right@': group(
        { at: [236, 0], hidden: true },
        {
          bg: image(plainFrame(), { at: [0, -24], size: [640, 560] }),
          title0: group(
            { at: [0, 262] },
            {
              ribbon: image('art://ribbon-red', { size: [700, 84] }),
              'title0@Label': title('', { at: [0, 5], fontSize: 34 }),
            },
          ),
          title1: heading('尊享特权', { at: [0, 196] }),
          'content@': group({ at: [0, 152] }, {}),
          'rewards@': group(
            { at: [0, -108] },
            {
              title2: heading('升级奖励'),
              tray: tray({ at: [0, -74], size: [580, 108] }, { 'rawardContent@': group({}, {}) }),
            },
          ),
          'btn_get@': closeOnTap(
            btn(
              '',
              { at: [0, -290], size: [260, 80] },
              { 'getLabel@Label': text('', { ...plateTextStyle('gold', 38), at: [0, 3] }) },
            ),
          ),
        },
      ),
    },
  ),
});

/**
 * Animation in which a part slides in from the right. `start` is when it begins, as a fraction of the whole animation.
 */
const slideIn = (start: number) => ({
  x: { 0: 100, [start]: 100, [start + 0.2]: 0 },
  opacity: { 0: 0, [start]: 0, [start + 0.2]: 255 },
  ease: 'quadOut' as const,
});
registerClips({
  'vip/right': {
    seconds: 1.5,
    parts: {
      bg: slideIn(0),
      title0: slideIn(0.1),
      title1: slideIn(0.2),
      'rewards@': slideIn(0.4),
      'btn_get@': { scale: { 0: 0, 0.8: 0, 1: 1 }, ease: 'backOut' },
    },
  },
});

const FLAGS = { flag_new: flag('新增', 'jade', { at: [-254, 0] }), flag_up: flag('提升', 'red', { at: [-254, 0] }) };
const LINE_HEIGHT = 50;
/** Number of rewards that fit next to each other, their size, and the distance from one to the next. */
const MAX_CELLS = 5;
const CELL_SIZE = 84;
const CELL_SPACING = 104;
/** How long the old badge is shown, and how long the new one takes to appear, in seconds. */
const OLD_BADGE_TIME = 0.7;
const NEW_BADGE_TIME = 0.8;

/** Announces a new VIP level: first the badge changes, then the benefits of the level appear. */
@window('hall_player://UiVipLevelUpNew', layout)
export class UiVipLevelUpNew extends formOf(layout) {
  /** The level-up that is shown; null once the player has tapped the button that claims its rewards. */
  private currparam: LevelUpView | null = null;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_get).Click(() => void this.onLevelUpRewardBtn());
  }

  showAnim(view: LevelUpView): void {
    this.unscheduleAll();
    this.currparam = view;
    this.right.active = false;
    this.cat.active = false;
    stopTweens(this.anim);
    this.anim.setPosition(0, 0);
    this.title0.text = `恭喜成为贵族${vipNumber(view.to)}`;
    void this.setLevelAnim(view);
  }

  /** Shows the badge of the old level, if there was one, and then that of the new level. */
  private async setLevelAnim({ from, to }: LevelUpView): Promise<void> {
    const { spine_from: oldBadge, spine_to: newBadge } = this;
    const hadLevel = from >= 0;
    newBadge.node.active = false;
    oldBadge.node.active = hadLevel;

    if (hadLevel) {
      showBadge(oldBadge, vipNumber(from));
      oldBadge.play(BadgeAnimation.IDLE, true);
      await this.wait(OLD_BADGE_TIME);
      oldBadge.play(BadgeAnimation.DISAPPEAR);
      hub.AudioHelper.Self?.playClip(AudioName.viplevelup);
    }

    newBadge.node.active = true;
    showBadge(newBadge, vipNumber(to));
    newBadge.play(BadgeAnimation.APPEAR).playNext(BadgeAnimation.IDLE, true);
    await this.wait(NEW_BADGE_TIME);
    oldBadge.node.active = false;

    this.showBenefits(this.currparam!);
  }

  /** Moves the badge aside to make room for the benefits and rewards of the level. */
  private showBenefits({ lines, rewards }: LevelUpView): void {
    const badges = this.anim;
    tween(badges).to(0.2, { x: -330, y: 160 }).start();
    this.showCat();

    this.right.active = true;
    this.right.ensureComponent(Clip).play('vip/right');
    this.content.removeChildren();
    for (const [index, line] of lines.entries()) this.addLine(line, index);
    this.showRewards(rewards);
  }

  private showCat(): void {
    this.cat.active = true;
    this.cat.setScale(0);
    tween(this.cat).delay(0.2).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
  }

  private showRewards(rewards: LevelUpView['rewards']): void {
    const hasRewards = rewards.length > 0;
    this.rewards.active = hasRewards;
    this.getLabel.text = hasRewards ? '领取奖励' : '确定';
    // Shrink the row if necessary, because several levels gained at once may bring more rewards than fit.
    this.rawardContent.setScale(Math.min(1, MAX_CELLS / rewards.length));
    showCells(this.rawardContent, arrangeInRows(rewards, 1, [CELL_SPACING, 0]), CELL_SIZE);
  }

  private addLine({ caption, text: gain, mark }: PrivilegeLine, lineIndex: number): void {
    const line = rowCard(
      { at: [150, -lineIndex * LINE_HEIGHT], size: [580, LINE_HEIGHT - 6], opacity: 0 },
      {
        caption: text(caption, { at: [-210, 0], anchor: [0, 0.5], color: INK.second }),
        gain: text(gain, { at: [268, 0], anchor: [1, 0.5], weight: 700, color: INK.warning }),
        ...(mark && { mark: FLAGS[mark] }),
      },
    );

    tween(buildNode(line, 'line', this.content))
      .delay(0.4 + lineIndex * 0.1)
      .to(0.3, { x: 0, opacity: 255 })
      .start();
  }

  private async onLevelUpRewardBtn(): Promise<void> {
    const view = this.currparam;
    if (!view) return;
    this.currparam = null;
    await view.claim();
    // Keep the window open if it already shows another level.
    if (!this.currparam) this.hide();
  }
}
