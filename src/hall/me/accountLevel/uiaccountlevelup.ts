/*
 * Shows the old and the new account level side by side in a popup and plays a sound. The texts are
 * empty in the layout and are filled by `setData`, which has to be called on the loaded form.
 * Below the numbers, it combines what the new level unlocks with a hint about free rewards.
 */
import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerSounds } from '../../../engine/sound/sounds.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { panel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { rewardBackdrop } from '../../popups/rewards/rewardBackdrop.ts';
import { nextFreeLevel } from './levels.ts';

/**
 * A star and its number get the same x, so that the number lies on the star. Both are larger for
 * the new level.
 */
const star = (x: number, size: number) => image('art://level-star', { at: [x, 50], size: [size, size] });
const levelNumber = (x: number, fontSize: number) =>
  text('', { at: [x, 44], fontSize, weight: 900, color: '#ffffff', outline: '#16508F', outlineWidth: 8 });

const layout = screen({
  ...rewardBackdrop,
  'root@': panel(
    { size: [620, 440], title: '等级提升' },
    {
      before: star(-150, 120),
      'levelBefore@Label': levelNumber(-150, 46),
      arrow: image('art://glyph-arrow-right', { at: [-20, 50], size: [80, 80], color: '#D9831A' }),
      now: star(140, 164),
      'levelNow@Label': levelNumber(140, 62),
      'unlockDes@Label': text('', { at: [0, -72], size: [540, 72], fit: 'shrink', weight: 700, color: INK.warning }),
      ok: closeOnTap(btn('确定', { at: [0, -152], size: [230, 70] })),
      'closeBtn@': closeBtn(),
    },
  ),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiaccountlevelup: uiaccountlevelup;
  }
}

const LEVEL_UP_SOUND = 'audio_bg://level_up';
registerSounds({ [LEVEL_UP_SOUND]: 'ui-level-up' });

/** Announces that the account has reached a new level. */
@window('hall_account://uiaccountlevelup', layout)
export class uiaccountlevelup extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  setData({ old_level, new_level }: { old_level: number; new_level: number }): void {
    this.levelBefore.text = `${old_level}`;
    this.levelNow.text = `${new_level}`;
    const unlocks = D.accountLevel[new_level]?.unlockDes;
    // Either line can be missing, if the level unlocks nothing or no later reward exists.
    // Filtering drops it, so no blank line remains.
    const lines = [unlocks && `解锁：${unlocks}`, rewardHint(old_level, new_level)];
    this.unlockDes.text = lines.filter(Boolean).join('\n');
    hub.AudioHelper.Self?.playClip(LEVEL_UP_SOUND);
  }
}

/** Tells where the player can claim the free rewards of the new levels, or which level brings the next one. */
function rewardHint(oldLevel: number, newLevel: number): string {
  // Starts right after the old level, because several levels can be gained at once. With rewards
  // at 7 and 10, going from 5 to 8 finds 7, which is reached, so the hint says where to claim.
  // Going from 5 to 6 also finds 7, which is named as the level to aim for.
  const rewardLevel = nextFreeLevel(oldLevel + 1);
  if (!rewardLevel) return '';
  return rewardLevel <= newLevel ? '升级奖励可在个人中心领取' : `升到${rewardLevel}级有免费奖励`;
}
