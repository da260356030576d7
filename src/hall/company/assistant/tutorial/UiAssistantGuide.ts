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
    this.light.node.child('hand')!.active = this.stage === GuideStage.DISPATCH;

    const isLastStep = this.stepIndex >= this.steps.length - 1;
    this.btn_skip.active = !isLastStep;
    this.showText(step.words);
    this.scheduleNext();
  }

  private showText(words: string): void {
    const label = this.lb_gudietips;
    const size = transformOf(label.node);

    // Measure the text on a single line first.
    label.assign({ text: words, fit: 'free' });
    const { width: fullWidth } = size;
    if (fullWidth > LINE_WIDTH) {
      label.fit = 'wrap';
      // Make the lines about equally long, so that no single character is left for the last one.
      const lineCount = Math.ceil(fullWidth / LINE_WIDTH);
      size.width = words.includes('\n') ? LINE_WIDTH : fullWidth / lineCount + label.fontSize;
    }

    this.talk.active = true;
    transformOf(this.talk).setSize(size.width + 48, size.height + 32);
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
    const partBox = transformOf(part).worldBox;
    const partCenter = this.node.toLocal({
      x: partBox.x + partBox.width / 2,
      y: partBox.y + partBox.height / 2,
      z: 0,
    });
    const partArea = { ...partCenter, width: partBox.width, height: partBox.height };
    const talk = transformOf(this.talk);
    const position = placeNextTo(partArea, talk, transformOf(this.node));

    // Near the top of the screen, keep the text clear of the skip button in the right corner.
    const skipBox = transformOf(this.btn_skip).worldBox;
    const skipCorner = this.node.toLocal({ x: skipBox.x, y: skipBox.y, z: 0 });
    const isNearSkip = position.y + talk.height / 2 > skipCorner.y;
    const maxX = isNearSkip ? skipCorner.x - SKIP_GAP - talk.width / 2 : position.x;

    this.talk.setPosition(Math.min(position.x, maxX), position.y);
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
    // If there is a reward, the next tutorial waits until the player has seen it.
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
