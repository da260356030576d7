import { globalData } from '../../core/state/GlobalData.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { View } from '../protocol/seats.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameOperTips: uigameOperTips;
  }
}

const SECONDS = 4;
/** Height of the box without a title, and how much a title adds. */
const [HEIGHT, TITLE] = [74, 30];
/** View that stands for the middle of the table, where some games announce the name of a winning hand to everyone. */
const MIDDLE = 4;
/** Position for each seat; the player's own is above the list of tiles that would complete their hand. */
const PLACES = [
  [0, -6],
  [243, 90],
  [0, 230],
  [-243, 90],
] as const;

export const tipLayout = screen({
  'root@': closeOnTap(
    darkPanel(
      { size: [480, HEIGHT] },
      {
        'title@Label': text('', { at: [0, 32], fontSize: 26, weight: 900, color: INK.sum }),
        'tips@Label': text('', { at: [-22, 0], size: [402, 64], fontSize: 22, color: INK.cream, fit: 'wrap' }),
        'lb_time@Label': text('', { at: [212, 0], fontSize: 22, weight: 700, color: INK.sum }),
      },
    ),
  ),
});

/**
 * Explanation shown next to a player, optionally titled with the name of the rule behind it. Closes automatically or
 * when tapped.
 */
@window('ui_game_base://uigameOperTips', tipLayout)
export class uigameOperTips extends formOf(tipLayout) {
  override reload(view: View, words: string, title = ''): void {
    const place = PLACES[view];
    if (!place || !words) {
      this.hide();
      if (view === MIDDLE && globalData.getMjconfig()?.isSettlement_Ani) void callOut(words);
      return;
    }
    const above = title ? TITLE : 0;
    transformOf(this.root).height = HEIGHT + above;
    this.root.setPosition(place[0], place[1] + above / 2);
    this.tips.node.y = -above / 2;
    this.title.text = title;
    this.tips.text = words;
    this.lb_time.text = '';
    this.unscheduleAll();
    for (let passed = 1; passed < SECONDS; passed++) {
      this.scheduleOnce(() => {
        this.lb_time.text = `${SECONDS - passed}S`;
      }, passed);
    }
    this.scheduleOnce(() => this.hide(), SECONDS);
  }
}

async function callOut(extradata: string): Promise<void> {
  const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
  form?.show();
  await form?.showHuType({ extradata });
  form?.hide();
}
