import { listen_method } from '../../../../core/events/EventHelper.ts';
import type { Node } from '../../../../engine/Node.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { askToConfirm } from '../../../../net/questions.ts';
import { POPUPS_FINISHED } from '../../../../services/player/PopupQueue.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { frontForm } from '../../../../ui/forms/restBelow.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../../ui/kit/elements/closeOnTap.ts';
import { spotlight } from '../../../../ui/kit/elements/spotlight.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { UiAssistantMain } from '../main/UiAssistantMain.ts';
import { GuideStage } from '../rules/dueStage.ts';
import { assistantService } from '../service/assistantService.ts';
import { LESSONS, type Step } from './lessons.ts';
import { placeNextTo } from './placeNextTo.ts';

/** Approximate width of a line of the tutorial's text, in design units. */
const LINE_WIDTH = 400;
/** Distance between the text and the skip button. */
const SKIP_GAP = 12;
/**
 * How long the tutorial on sending assistants out shows each step before the next one follows automatically, in
 * seconds.
 */
const STEP_TIME = 2;

const layout = screen({
  'light@Spotlight': spotlight(),
  // Covers everything, because the parts that are explained must not be tapped yet.
  'click@': screen({}),
  'talk@': card(
    { hidden: true },
    { 'lb_gudietips@Label': text('', { fontSize: 24, weight: 700, lineHeight: 1.5, color: INK.main }) },
  ),
  'btn_skip@': closeOnTap(btn('跳过', { size: [120, 56], color: 'paper', edge: { top: 24, right: 24 } })),
});

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiAssistantGuide: UiAssistantGuide;
  }
}

/** Explains the assistants' main window, one part after another. */
@window('hall_assistant_tutorial://UiAssistantGuide', layout)
export class UiAssistantGuide extends formOf(layout) {
  private stage = 0;
  private steps: Step[] = [];
  private stepIndex = 0;
  private part: Node | undefined;

  private get main(): UiAssistantMain | null {
    return hub.uiManager.get_loaded_ui('UiAssistantMain');
  }

  override init(node: Node): void {
    super.init(node);
    UIEventListener.forQuickTaps(this.click).Click(() => {
      // Ignore taps while the next part is still being opened.
      if (this.part) this.showNextStep();
    });
    UIEventListener.Get(this.btn_skip).Click(() => void this.skip());
  }

  override reload(stage: number): void {
    this.stage = stage;
    this.steps = LESSONS[stage] ?? [];
    this.stepIndex = -1;
    this.main?.toggleContainer.toggles[0]?.assign({ isChecked: true });
    this.showNextStep();
  }

  private readonly showNextStep = () => {
    this.stepIndex++;
    const step = this.steps[this.stepIndex];
    if (step) void this.showStep(step);
    else void this.finish({ isSeenToEnd: true });
  };

  private async showStep(step: Step): Promise<void> {
    const { main } = this;
    const isCurrent = this.trackOpening();
    this.unschedule(this.showNextStep);
    this.part = undefined;

    // Opening the part may take a moment, for example if it is in another window.
    const part = main && (await step.at(main));
    if (!isCurrent()) return;
    if (!part) {
      this.hide();
      return;
    }

    this.part = part;
    this.light.point(part);
    this.light.showHand(this.stage === GuideStage.DISPATCH);

    const isLastStep = this.stepIndex >= this.steps.length - 1;
    this.btn_skip.active = !isLastStep;
    this.showText(step.words);
    this.scheduleNext();
  }

  private showText(words: string): void {
    const label = this.lb_gudietips;
    const textSize = transformOf(label.node);

    // With this setting, the label becomes as wide as the text on a single line.
    label.assign({ text: words, fit: 'free' });
    const { width: fullWidth } = textSize;
    if (fullWidth > LINE_WIDTH) {
      label.fit = 'wrap';
      textSize.width = wrappedWidth(words, fullWidth, label.fontSize);
    }

    // Fit the speech bubble around the text.
    this.talk.active = true;
    transformOf(this.talk).setSize(textSize.width + 48, textSize.height + 32);
  }

  private scheduleNext(): void {
    if (this.stage === GuideStage.DISPATCH) this.scheduleOnce(this.showNextStep, STEP_TIME);
  }

  /** Follows the explained part, which may still be moving into place. */
  override lateUpdate(): void {
    if (!this.main?.node.active) this.hide();
    if (this.part) this.placeText(this.part);
  }

  private placeText(part: Node): void {
    const talk = transformOf(this.talk);
    const { x: partLeft, y: partBottom, width, height } = transformOf(part).worldBox;
    const partCenter = this.node.toLocal({ x: partLeft + width / 2, y: partBottom + height / 2, z: 0 });
    const { x, y } = placeNextTo({ ...partCenter, width, height }, talk, transformOf(this.node));

    // The skip button is in the upper right corner. At the same height, the text has to end to the left of it.
    const skipBox = transformOf(this.btn_skip).worldBox;
    const { x: skipLeft, y: skipBottom } = this.node.toLocal({ x: skipBox.x, y: skipBox.y, z: 0 });
    const isNextToSkip = y + talk.height / 2 > skipBottom;
    const maxX = skipLeft - SKIP_GAP - talk.width / 2;

    this.talk.setPosition(isNextToSkip ? Math.min(x, maxX) : x, y);
  }

  override onPlayHideEnd(): void {
    this.part = undefined;
    this.talk.active = false;
    this.light.hide();
    this.main?.showSample({});
    if (this.stage === GuideStage.DISPATCH) hub.uiManager.HideFrm('UiAssistantResult', false);
  }

  // ---- end of a tutorial

  private async skip(): Promise<void> {
    const isCurrent = this.trackOpening();
    this.unschedule(this.showNextStep);

    const hasReward = this.stage === GuideStage.DISPATCH;
    if (hasReward) {
      const message = '完成派遣教程会获得一定数量的金币奖励\n你确认要跳过教程吗？';
      const isConfirmed = await askToConfirm({ message, ok: '确定', cancel: '取消' });
      if (!isCurrent()) return;

      if (!isConfirmed) {
        this.scheduleNext();
        return;
      }
    }

    await this.finish({ isSeenToEnd: false });
  }

  private async finish({ isSeenToEnd }: { isSeenToEnd: boolean }): Promise<void> {
    const { stage, main } = this;
    this.hide();

    const hasReward = stage === GuideStage.DISPATCH;
    if (hasReward) {
      const reply = await assistantService.setGuideReward({ guidance_is_get: Number(isSeenToEnd) });
      // If the request failed, leave the tutorial incomplete so that the player can still get the coins.
      if (!reply) return;
    }

    hub.assistantManager.setGuideComplete(stage);

    // If there is a reward, the next tutorial waits until the player has seen it. `on_rewardsOver` starts it then.
    const isRewardShown = hasReward && isSeenToEnd;
    if (!isRewardShown) void main?.checkGuide();
  }

  @listen_method(POPUPS_FINISHED)
  on_rewardsOver(): void {
    // Only start in front of the assistants' window. Over another one, such as the shop, the explained parts would be
    // hidden.
    if (!this.node.active && frontForm() === 'UiAssistantMain') void this.main?.checkGuide();
  }
}

/**
 * Returns the width at which a long text wraps into lines of about equal length, so that no single character is left
 * for the last one. A text with line breaks gets the maximum width. `fullWidth` is the width of the text before it wraps.
 */
function wrappedWidth(words: string, fullWidth: number, fontSize: number): number {
  const hasLineBreaks = words.includes('\n');
  if (hasLineBreaks) return LINE_WIDTH;

  const lineCount = Math.ceil(fullWidth / LINE_WIDTH);
  return fullWidth / lineCount + fontSize;
}
