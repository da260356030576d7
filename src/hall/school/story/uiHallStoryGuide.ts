import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { loadsBelow, preloadAssets, waitForLoads } from '../../../engine/assets/preloading.ts';
import { countDown } from '../../../engine/countDown.ts';
import type { Node } from '../../../engine/Node.ts';
import { textWidth } from '../../../engine/text/measure.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { ACTS } from './acts.ts';
import { LINES, NAMES, type Speaker } from './lines.ts';
import { fadeIn, fadeOut, shakeTwice } from './motions.ts';
import { type Background, SCENES, type Step } from './scenes.ts';
import { storyLayout } from './storyLayout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiHallStoryGuide: uiHallStoryGuide;
  }
}

/** Default position of the speaker, and the distance over which speakers slide in. */
const SPEAKER_X = -404;
const SLIDE_DISTANCE = 26;
/** The text area slides in from this position below the screen. */
const HIDDEN_TEXT_Y = -230;
/** How long a line of the story stays before the story continues automatically, in seconds. */
const READING_TIME = 3;
/** How long a scene waits for its pictures, in seconds. */
const PICTURE_TIMEOUT = 15;
const noop = (): void => {};

/**
 * Some operators ask new players for their identity right after the login. Its window opens in front of the story, as
 * does the reward for it.
 */
const isPopupInFront = (): boolean =>
  hub.uiManager.getUIVisible('uiVerify') || hub.uiManager.getUIVisible('UiPropRewards');

/** Plays the story for new players, step by step. It advances on a tap, or automatically after a while. */
@window('hall_story://uiHallStoryGuide', storyLayout)
export class uiHallStoryGuide extends formOf(storyLayout) {
  private scene: number | null = null;
  private speaker: Speaker | null = null;
  /** The sprite that shows the current speaker: `role1` or `role2`. */
  private role: Sprite | null = null;
  private speakerX = SPEAKER_X;
  private continueStory: () => void = noop;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.next).Click(() => this.continueStory());
    UIEventListener.Get(this.startGame).Click(() => this.onStartGame());
  }

  override reload(): void {
    hub.storyGuideHelper.preloadCanju();
  }

  override onPlayHideEnd(): void {
    this.scene = null;
    this.endScene();
    for (const background of this.grounds.children) background.active = false;
    this.table.active = false;
    this.listener.active = false;
    hub.uiManager.get_loaded_ui('UiHallMain')?.setGuideBgMask(false);
  }

  /** Shows a scene. If it is already running, it just continues; otherwise it replaces the current one. */
  async showGuide(scene = hub.storyGuideHelper.curGuide): Promise<void> {
    if (scene === this.scene) return;

    this.unscheduleAll();
    this.endScene();
    this.scene = scene;
    this.speakerX = SPEAKER_X;

    const steps = SCENES[scene];
    if (!steps) {
      this.hide();
      return;
    }

    const isCurrent = this.trackOpening('scene');
    // On a slow connection, the story would otherwise go on without its characters.
    await withWaitingOverlay(waitForLoads(this.loadsOf(steps), 1000 * PICTURE_TIMEOUT), PICTURE_TIMEOUT);
    // Shown behind the loading screen, so that the table doesn't flash up between the two.
    const { background } = steps[0]!;
    if (background && isCurrent()) this.changeBg(background);
    // On a slow phone, the table may still be covered, and the player would miss what the host says.
    while (isCurrent() && hub.uiManager.getUIVisible('UiHallLoading')) await this.wait(0.1);
    if (!isCurrent()) return;

    for (const step of steps) {
      await this.runStep(step);
      if (!isCurrent()) return;
    }
  }

  /** Returns promises for the pictures with which a scene begins, and for those of all its speakers. */
  private loadsOf(steps: readonly Step[]): Promise<unknown>[] {
    const { background } = steps[0]!;
    const parts = [this.table, this.listener, ...(background ? [this[background]] : [])];
    const speakers = steps.flatMap(({ say }) => (say ? pictureAt(LINES[say]!.picture)! : []));
    return [...parts.flatMap((part) => loadsBelow(part)), ...preloadAssets(...speakers)];
  }

  /** Stops the current scene and hides the speaker, the text and the buttons. */
  private endScene(): void {
    // From now on, the function that `showGuide` received for the running scene returns false.
    this.trackOpening('scene');
    this.speaker = null;
    this.role = null;
    this.continueStory = noop;
    stopTweens(this.desc);

    for (const part of [this.role1.node, this.role2.node, this.talkRoot, this.mask, this.next, this.startGame]) {
      stopTweens(part);
      part.active = false;
    }
  }

  private async runStep({ background, speakerX, wait, say, clear, startAfter, act }: Step): Promise<void> {
    if (background) this.changeBg(background);
    if (speakerX !== undefined) this.speakerX = speakerX;
    if (wait) await this.wait(wait);
    if (say) await this.talk(say);
    if (clear) await this.clear();
    if (startAfter) this.offerStart(startAfter);
    if (act) await ACTS[act](this);
  }

  // ---- background

  private changeBg(name: Background): void {
    const background = this[name];
    const isInFront = background === this.grounds.children.at(-1);
    if (background.active && isInFront) return;

    hub.AudioHelper.Self?.playClip('audio_yindao://page');

    // Adding the background again puts it in front of the others, which stay visible until it has faded in.
    const otherBackgrounds = this.grounds.children.filter((other) => other !== background);
    this.grounds.add(background);
    // `bg` covers a table, which would shine through the characters while it fades in.
    const fadeTime = name === 'bg' ? 0 : 1;
    void fadeIn(background, fadeTime).then(() => {
      for (const other of otherBackgrounds) other.active = false;
    });

    const isFirstBackground = name === 'cg1';
    this.showTable(!isFirstBackground);
  }

  /** Shows or hides the table and the character who only listens. */
  private showTable(isVisible: boolean): void {
    const isNew = isVisible && !this.table.active;
    if (isNew) {
      // The table fades in faster, because it covers the lower part of the characters behind it.
      void fadeIn(this.table, 0.3);
      void fadeIn(this.listener, 1);
    }

    this.table.active = isVisible;
    this.listener.active = isVisible;
  }

  // ---- speaker

  /** Shows a line of text with its speaker. Resolves when the story can continue. */
  private async talk(lineNumber: number): Promise<void> {
    const { speaker, text, picture, typingTime, continueAfter } = LINES[lineNumber]!;
    this.desc.text = '';

    const isSameSpeaker = speaker === this.speaker;
    if (this.role && isSameSpeaker) this.role.picture = pictureAt(picture);
    else await this.changeRole(speaker, picture);

    hub.AudioHelper.Self?.playClip(AudioName[`DB${lineNumber}` as keyof typeof AudioName]);
    await this.type(text, typingTime);

    if (continueAfter) await this.wait(continueAfter);
    else await this.offerNext();
  }

  /** Replaces the current speaker and slides the text in. */
  private async changeRole(speaker: Speaker, picture: string): Promise<void> {
    // The two sprites take turns, so that one speaker can fade out while the next one fades in.
    const previousRole = this.role;
    const role = previousRole === this.role1 ? this.role2 : this.role1;
    this.speaker = speaker;
    this.role = role;
    if (previousRole) fadeOut(previousRole.node, 0.5, this.speakerX - SLIDE_DISTANCE);

    role.picture = pictureAt(picture);
    role.node.setPosition(this.speakerX - SLIDE_DISTANCE, role.node.y);
    role.node.angle = 0;
    void fadeIn(role.node, 0.5, this.speakerX);
    if (speaker === 'phone') shakeTwice(role.node);

    this.title.text = NAMES[speaker];
    this.title.node.x = this.speakerX;
    this.plate.x = this.speakerX;

    this.slideTextIn();
    await this.wait(0.7);
  }

  private slideTextIn(): void {
    this.mask.active = true;
    this.talkRoot.active = true;
    this.talkRoot.opacity = 255;
    this.bg_xsdh_db.y = HIDDEN_TEXT_Y;
    tween(this.bg_xsdh_db).to(0.5, { y: 0 }, { ease: 'quintInOut' }).start();
  }

  /** Hides the speaker and the text. */
  private async clear(): Promise<void> {
    if (this.role) fadeOut(this.role.node, 0.5);
    fadeOut(this.talkRoot, 0.5);
    this.speaker = null;
    this.role = null;
    this.mask.active = false;
    await this.wait(0.5);
  }

  // ---- text

  /** Shows the text letter by letter. It starts where the centered text will start. */
  private type(text: string, seconds: number): Promise<void> {
    const { font, weight, fontSize: size, spacing } = this.desc;
    const fullWidth = textWidth(text, { font, weight, size, spacing });
    this.desc.node.x = -fullWidth / 2;

    const showLetters = (letterCount: number) => {
      this.desc.text = text.slice(0, Math.ceil(letterCount));
    };
    return tween(this.desc).count(seconds, 0, text.length, showLetters).ended();
  }

  /** Shows the button to continue. Resolves when the player has tapped it, or when the time for the line is over. */
  private offerNext(): Promise<void> {
    void fadeIn(this.next, 0.5);

    return new Promise((resolve) => {
      const showSeconds = (secondsLeft: number) => {
        this.nexttime.text = `${secondsLeft}s`;
      };
      const stopCountdown = countDown(this, READING_TIME, showSeconds, () => this.continueStory(), isPopupInFront);

      // Called by the button and at the end of the countdown, whichever is first.
      this.continueStory = () => {
        stopCountdown();
        this.continueStory = noop;
        this.next.active = false;
        resolve();
      };
    });
  }

  // ---- starting the hand

  private offerStart(seconds: number): void {
    void fadeIn(this.startGame, 0.3);
    const showSeconds = (secondsLeft: number) => {
      this.time.text = `(${secondsLeft}s)`;
    };
    countDown(this, seconds, showSeconds, () => this.onStartGame());
  }

  onStartGame(): void {
    this.hide();
    hub.storyGuideHelper.takeOver();
  }
}
