import { clock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { tween } from '../../../engine/tween.ts';
import type { PopupButton } from '../../../services/player/rewards/buttons.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { setText } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import type { PlateColor } from '../../../ui/kit/palette.ts';

/** Buttons of the reward popups, from left to right. Esc and a phone's back key press the golden one. */
const BUTTON_STYLES: Record<PopupButton['node'], { label: string; color: PlateColor; sub?: string }> = {
  gotoBtn: { label: '立即前往', color: 'jade' },
  shareConfirmBtn: { label: '领取', color: 'jade', sub: '分享' },
  adConfirmBtn: { label: '领取', color: 'jade', sub: '看广告' },
  wearBtn: { label: '立即装扮', color: 'jade' },
  btn_ok: { label: '确定', color: 'gold' },
  cancelBtn: { label: '确定', color: 'gold' },
};

export const buttonRow = autoLayout(
  { at: [0, -250], layout: { spacingX: 28, room: 1084 } },
  Object.fromEntries(
    Object.entries(BUTTON_STYLES).map(([name, { label, color, sub }]) => {
      const button = btn(label, { color, sub, size: [250, 76], fontSize: sub ? 30 : 36 });
      return [name, color === 'gold' ? closeOnTap(button) : button];
    }),
  ),
);

/**
 * Shows only the given buttons of a reward popup. They fade in, and ignore taps until their `after` seconds have
 * passed.
 */
export function showButtons(row: Node, buttons: readonly PopupButton[], sound: string = AudioName.btnclick): void {
  row.opacity = 0;
  tween(row).delay(0.6).to(0.3, { opacity: 255 }).start();

  const shownAt = clock.now();
  const isCurrent = trackLatest(row);
  for (const node of row.children) {
    const button = buttons.find((candidate) => candidate.node === node.name);
    node.active = !!button;
    if (!button) continue;

    const { label, after = 0 } = button;
    setText(node, label || BUTTON_STYLES[button.node].label);

    const onTap = () => {
      const isTooEarly = clock.now() < shownAt + after * 1000;
      if (!isTooEarly) void runAction(node, button, isCurrent);
    };
    UIEventListener.Get(node).Click(onTap, sound);
  }
}

/** Runs the action of a button. If it can only be used once, the button is hidden, unless the action fails. */
async function runAction(node: Node, { isOnce, tap }: PopupButton, isCurrent: () => boolean): Promise<void> {
  if (isOnce) node.active = false;
  const result = await tap();

  // Show the button again, so that the player can try once more.
  const hasFailed = result === false;
  if (hasFailed && isCurrent()) node.active = true;
}
