import { hub } from '../../../hub.ts';
import type { PopupButton } from '../../../services/player/rewards/buttons.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import type { FieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { cheerFigure, playCheer } from './cheer.ts';
import { buttonRow, showButtons } from './popupButtons.ts';
import { rewardEffect } from './RewardEffect.ts';

/** Parts that several reward windows have in common, from back to front. */
export const rewardParts = {
  'goldEffobj@RewardEffect': rewardEffect,
  'splineNode@Skeleton': cheerFigure,
  'reward_content@': group({}, {}),
  'btnArr@': buttonRow,
} as const;

const partsLayout = group({}, rewardParts);

export const REPLACED_TEXT = '已拥有的物品已替换为其他奖励';

/** Small text below the buttons. */
export const footnote = (content: string) => text(content, { at: [0, -343], fontSize: 20, color: INK.cream });

interface ScreenOptions {
  effect: string;
  buttons: readonly PopupButton[];
  /** Number of rows of cells. Two rows need more space, so the ribbon above them gets smaller. */
  rows?: number;
  /** Sound of the buttons. */
  sound?: string;
  /** Text on the ribbon instead of "恭喜获得". */
  words?: string;
}

/** Position and scale of the ribbon above one row of cells, and above two. */
const RIBBON = { oneRow: { y: 120, scale: 1 }, twoRows: { y: 140, scale: 0.85 } };

/** Plays the sound and the animations of a reward window, and shows its buttons. The cells are shown separately. */
export function showRewardScreen(
  form: FieldsOf<typeof partsLayout>,
  { effect, buttons, rows = 1, sound, words }: ScreenOptions,
): void {
  hub.AudioHelper.Self?.playClip(AudioName.reward);
  playCheer(form.splineNode, words);

  const ribbon = form.splineNode.node;
  const { y, scale } = rows > 1 ? RIBBON.twoRows : RIBBON.oneRow;

  ribbon.y = y;
  ribbon.setScale(scale);
  form.goldEffobj.play(effect);
  showButtons(form.btnArr, buttons, sound);
}
