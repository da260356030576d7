/*
 * Lays out the header of the VIP windows and fills it from the player's data. The layout leaves
 * icons and texts empty, so showHeader has to run before they show anything, and again whenever
 * the level or the spending changes. It draws the own level first and then either the way to the
 * next level or the state for the highest one.
 */
import { D } from '../../../core/config/D.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { nextLevelProgress } from '../../../services/player/vipLevels.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';
import { group, image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import type { FieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

/** The player's VIP level and the progress to the next one. */
export const vipHeader = group(
  { at: [0, 194], size: [1100, 90] },
  {
    'vipXunzhangIcon@Sprite': image(null, { at: [-456, 0], size: [176, 75] }),
    'richText@RichText': rich('', { at: [-350, 20], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
    'progressBar@ProgressBar': progress({ at: [-70, -20], size: [560, 22], light: true }),
    'progressTxt@Label': text('', {
      at: [-70, -20],
      fontSize: 20,
      weight: 700,
      color: '#ffffff',
      outline: '#6E3206',
      outlineWidth: 4,
    }),
    'vipXunzhangIconNext@Sprite': image(null, { at: [276, 0], size: [127, 54], opacity: 190 }),
    'joinVipBtn@': btn('去充值', { at: [424, 0], size: [150, 62] }),
    'help@': roundBtn('art://glyph-help', { at: [528, 0], size: [44, 44] }),
  },
);

/**
 * Sets the visibility of the next icon and the top-up button on every call, so a header that was
 * drawn for a lower level is corrected when the player reaches the top.
 */
export function showHeader(parts: FieldsOf<typeof vipHeader>): void {
  const { richText, progressBar, progressTxt, vipXunzhangIcon, vipXunzhangIconNext, joinVipBtn } = parts;
  const { vip_level: level, vip_exp: paidCents } = me();
  const paidYuan = paidCents / 100;
  // A level without a row in the table yields an undefined url instead of an error.
  const iconOf = (vipLevel: number) => ({ url: D.vipGrow[vipLevel]?.bigIcon });
  void hub.util_ui.setStatic(vipXunzhangIcon, iconOf(level));

  const nextLevel = nextLevelProgress(me());
  vipXunzhangIconNext.node.active = !!nextLevel;
  joinVipBtn.active = !!nextLevel;
  if (!nextLevel) {
    richText.text = '您已达到最高贵族等级';
    progressBar.progress = 1;
    progressTxt.text = `${paidYuan}`;
    return;
  }

  void hub.util_ui.setStatic(vipXunzhangIconNext, iconOf(level + 1));
  const highlighted = (content: string | number) => `<color=${INK.warning}>${content}</color>`;
  richText.text = `再充值${highlighted(nextLevel.yuan)}元，升级为${highlighted(`贵族${vipNumber(level + 1)}`)}`;
  progressBar.progress = nextLevel.part;
  // With 1450 cents paid and 15.5 yuan to go, this reads "14.5/30".
  progressTxt.text = `${paidYuan}/${paidYuan + nextLevel.yuan}`;
}
