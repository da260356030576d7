import { globalData } from '../../core/state/GlobalData.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { MIDDLE_VIEW, type View } from '../protocol/seats.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameOperTips: uigameOperTips;
  }
}

const SHOW_SECONDS = 4;
/** Height of the box with a tip that has no title. */
const BOX_HEIGHT = 74;
/** How much higher the box with a tip becomes if it has a title. */
const TITLE_HEIGHT = 30;
/** Positions of the tip for each player, starting with the player at the bottom of the screen. */
const TIP_POSITIONS = [
  [0, -6],
  [243, 90],
  [0, 230],
  [-243, 90],
] as const;

export const tipLayout = screen({
  'root@': closeOnTap(
    darkPanel(
      { size: [480, BOX_HEIGHT] },
      {
        'title@Label': text('', { at: [0, 32], fontSize: 26, weight: 900, color: INK.sum }),
        'tips@Label': text('', { at: [-22, 0], size: [402, 64], fontSize: 22, color: INK.cream, fit: 'wrap' }),
        'lb_time@Label': text('', { at: [212, 0], fontSize: 22, weight: 700, color: INK.sum }),
      },
    ),
  ),
});

/**
 * Explanation of a rule, shown next to a player. The title can contain the rule's name. The window closes automatically
 * or when tapped.
 */
@window('ui_game_base://uigameOperTips', tipLayout)
export class uigameOperTips extends formOf(tipLayout) {
  override reload(view: View, message: string, title = ''): void {
    // In the middle of the table, some games announce the name of a winning hand. Another window shows it.
    const isWinName = view === MIDDLE_VIEW && globalData.getMjconfig()?.isSettlement_Ani;
    if (isWinName) {
      this.hide();
      void announceWin(message);
      return;
    }

    const position = TIP_POSITIONS[view];
    if (!position || !message) {
      this.hide();
      return;
    }

    // A title makes the box higher, and moves the text below it down.
    const addedHeight = title ? TITLE_HEIGHT : 0;
    transformOf(this.root).height = BOX_HEIGHT + addedHeight;
    this.root.setPosition(position[0], position[1] + addedHeight / 2);
    this.tips.node.y = -addedHeight / 2;

    this.title.text = title;
    this.tips.text = message;
    this.startCountdown();
  }

  /** Hides the tip after a few seconds. The remaining time is shown once the first second has passed. */
  private startCountdown(): void {
    this.lb_time.text = '';
    this.unscheduleAll();

    for (let passedSeconds = 1; passedSeconds < SHOW_SECONDS; passedSeconds++) {
      this.scheduleOnce(() => {
        this.lb_time.text = `${SHOW_SECONDS - passedSeconds}S`;
      }, passedSeconds);
    }

    this.scheduleOnce(() => this.hide(), SHOW_SECONDS);
  }
}

/** Shows the name of a winning hand, then hides it again. */
async function announceWin(extradata: string): Promise<void> {
  const form = await openForm('uigamegoldscore');
  await form?.showHuType({ extradata });
  form?.hide();
}
