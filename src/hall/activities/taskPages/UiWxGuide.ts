import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { RichText } from '../../../engine/widgets/RichText.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { clipped, image, rich } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    wxGuide: WxGuideRow;
  }
}

/** A guide that shows players how to use the mini-game platform, or one of the guide's steps. */
interface WxGuideRow {
  id: number;
  title?: string;
  /** The ids of the rows with the guide's steps. */
  step_ids?: number[];
  step_img?: string;
  /**
   * Where the pointing hand moves to, relative to its start position. With `drag`, the picture slides in at the same
   * time.
   */
  hand_pos?: { x: number; y: number; drag?: number };
  /** How long the pointing hand moves, and how long the pause after the step lasts, in seconds. */
  move_time?: number;
  wait_time?: number;
}

const PICTURE_SIZE = [240, 420] as const;
const MAX_STEPS = 4;

const layout = dialog(
  { size: [760, 600], title: '' },
  {
    'title@Label': changingTitle(600),
    screen: tray(
      { at: [-190, -31], size: [296, 468] },
      {
        phone: clipped(
          { size: PICTURE_SIZE },
          {
            'step@Sprite': image(null, { size: PICTURE_SIZE }),
            'stepAni@Sprite': image(null, { size: PICTURE_SIZE, hidden: true }),
          },
        ),
      },
    ),
    'step_titles@': numberedKids(
      MAX_STEPS,
      () => rich('', { size: [300, 60], anchor: [0, 0.5], align: 'left', fit: 'wrap', fontSize: 24 }),
      {
        at: [10, 110],
        step: [0, -72],
      },
    ),
    'btn_replay@': btn('再看一次', { at: [164, -216], size: [220, 66], color: 'jade' }),
    'hand@Sprite': image('art://hand-pointing', { at: [-190, -31], size: [90, 90], anchor: [0.17, 0.83] }),
    'btnClose@': closeBtn(),
  },
);

interface GuideOptions {
  /** The guide that the window shows, a value of `WxGuideStep`. */
  step: number;
  /** Whether the window closes automatically at the end of the guide. */
  autoRelease?: boolean;
  endCb?: () => void;
  /** Called if the player closes the window before having seen the whole guide. */
  failedCb?: () => void;
}

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiWxGuide: UiWxGuide;
  }
}

/** Guide with a moving hand that shows how to add the game to the favorites or to the phone's home screen. */
@window('hall_acttasks://UiWxGuide', layout)
export class UiWxGuide extends formOf(layout) {
  private options: GuideOptions = { step: 0 };
  private isFinished = false;
  private readonly handStart = { x: 0, y: 0 };

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    Object.assign(this.handStart, { x: this.hand.node.x, y: this.hand.node.y });
    UIEventListener.Get(this.btn_replay).Click(() => void this.step_replay());
    UIEventListener.Get(this.btnClose).Click(() => {
      if (!this.isFinished) this.options.failedCb?.();
      this.hide();
    }, AudioName.btnclose);
  }

  override reload(options: GuideOptions): void {
    if (options.step !== this.options.step) this.step.picture = null;
    this.options = options;
    this.isFinished = false;
    this.title.text = D.wxGuide[options.step]?.title ?? '';

    const stepTitles = this.steps.map(({ title }) => title).filter(Boolean);
    for (const [index, line] of this.step_titles.children.entries()) {
      const stepTitle = stepTitles[index];
      line.component(RichText)!.assign({ text: stepTitle ? `${index + 1}. ${stepTitle}` : '' });
    }

    void this.step_replay();
  }

  private get steps(): WxGuideRow[] {
    const stepIds = D.wxGuide[this.options.step]?.step_ids ?? [];
    return stepIds.map((id) => D.wxGuide[id]).filter((step) => step !== undefined);
  }

  /** Shows all steps of the guide, starting with the first. */
  async step_replay(): Promise<void> {
    const isCurrent = this.trackOpening('demonstration');
    stopTweens(this.hand.node);
    // Otherwise, a picture that is still sliding in would replace the first one of this guide.
    stopTweens(this.stepAni.node);
    this.stepAni.node.active = false;
    this.btn_replay.active = false;
    this.hand.node.active = true;
    this.hand.node.setPosition(this.handStart.x, this.handStart.y);

    const stepsWithPicture = this.steps.filter(({ step_img }) => step_img);
    for (const step of stepsWithPicture) {
      await this.demonstrate(step);
      if (!isCurrent()) return;
      await this.wait(step.wait_time ?? 0);
      if (!isCurrent()) return;
    }

    this.hand.node.active = false;
    this.btn_replay.active = true;
    // Without any steps, the guide doesn't count as watched.
    if (this.steps.length) this.finish();
  }

  /** Called when the player has watched the whole guide. */
  private finish(): void {
    this.isFinished = true;
    this.options.endCb?.();
    if (this.options.autoRelease) this.hide();
  }

  private async demonstrate({ step_img: url, hand_pos = { x: 0, y: 0 }, move_time = 0 }: WxGuideRow): Promise<void> {
    const { stepAni, step } = this;
    await hub.util_ui.setStatic(hand_pos.drag ? stepAni : step, { url });
    if (hand_pos.drag) this.slideInPicture(move_time);
    const target = { x: this.handStart.x + hand_pos.x, y: this.handStart.y + hand_pos.y };
    await new Promise<void>((resolve) => tween(this.hand.node).to(move_time, target).call(resolve).start());
  }

  private slideInPicture(seconds: number): void {
    const { node } = this.stepAni;
    node.y = transformOf(node).height;
    tween(node)
      .to(seconds, { y: 0 })
      .call(() => this.finishSlide())
      .start();
  }

  private finishSlide(): void {
    this.step.picture = this.stepAni.picture;
    this.stepAni.node.active = false;
  }
}
