import { D } from '../../../../core/config/D.ts';
import { AssistantUIType } from '../../../../core/constants/AssistantUIType.ts';
import { EventHelper, listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventAssistant, EventName } from '../../../../core/events/EventName.ts';
import { Skeleton } from '../../../../engine/animation/Skeleton.ts';
import { readyToShow } from '../../../../engine/assets/preloading.ts';
import { Component } from '../../../../engine/Component.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerClass } from '../../../../engine/registry.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { element, group, labelOf } from '../../../../ui/kit/elements/basic.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import { bubble } from '../../../../ui/kit/elements/surfaces.ts';
import { buildNode, type Element, type NodeProps } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import './figures.ts';
import './voices.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    AssistantComp: AssistantComp;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_Click: [place: AssistantUIType];
  }
}

/** Delay before each greeting, in seconds. */
const GREETING_DELAY = 10;
/** How long a text that belongs to an animation is shown, in seconds. */
const SPEECH_TIME = 2;
const DEFAULT_BUBBLE_Y = 450;
const BUBBLE_WIDTH = 300;
/** Height of the bubble for up to two lines, the height of these lines, and the space next to the text. */
const BUBBLE_HEIGHT = 90;
const TEXT_HEIGHT = 60;
const TEXT_MARGIN = 16;

/** Figure of an assistant, with an idle animation, occasional greetings and a speech bubble. */
@registerClass('AssistantComp')
export class AssistantComp extends Component {
  /**
   * Whether this is the figure in the hall or the one in the assistants' window. Events for the other figure are
   * ignored.
   */
  place: AssistantUIType = AssistantUIType.Hall;
  /** Moves the speech bubble to the right, or to the left if negative. Measured before the figure is scaled. */
  bubbleShift = 0;
  figure!: Skeleton;
  tapArea!: Node;
  bubbleNode!: Node;
  speech!: Label;
  /** Kind of the assistant that is shown; 0 for none. */
  private shownKind = 0;
  /** Whether the assistant is reacting to a tap or a present. Meanwhile, greetings are skipped. */
  private isReacting = false;
  private isAboutToGreet = false;
  /**
   * Whether a text is shown that isn't part of an animation, such as an invitation. Animations don't add texts of their
   * own meanwhile.
   */
  private hasMessage = false;
  /** Id of the animation that was started last. */
  private animationId = 0;

  private get row() {
    return D.assisEffect[this.shownKind];
  }

  override onLoad(): void {
    EventHelper.listen(this);
    this.bubbleNode.active = false;
    this.figure.completed.on(() => this.playIdle());
    // Some texts ask the player to tap the assistant, and players then tap the text.
    for (const part of [this.tapArea, this.bubbleNode]) {
      UIEventListener.Get(part).Click(() => this.onTapped());
    }
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
  }

  // ---- events

  /** Replaces the figure with that of another assistant. */
  @listen_method(EventAssistant.on_Set)
  async set(kind: number, place: AssistantUIType): Promise<void> {
    if (place !== this.place || kind === this.shownKind) return;

    // End what the previous assistant is saying and doing.
    this.stopVoice();
    this.showText('');
    this.isReacting = false;
    this.shownKind = kind;

    // Nothing is shown until the new figure has loaded.
    const isCurrent = trackLatest(this);
    const { figure: skeleton } = this;
    skeleton.node.active = false;

    const loadedFigure = this.row && (await hub.assetHelper.load_res(this.row.resPath, 'skeleton'));
    if (!loadedFigure || !isCurrent()) return;

    skeleton.figure = loadedFigure;
    // Wait for all pictures, so that the figure doesn't appear part by part.
    await readyToShow(skeleton.node);
    if (!isCurrent()) return;

    skeleton.node.active = true;
    this.playIdle();
  }

  @listen_method(EventAssistant.on_GetGift)
  reactToGift(place: AssistantUIType): void {
    if (place === this.place) this.playReaction(this.row?.interactionAni[0]);
  }

  @listen_method(EventAssistant.on_SpecialTalk)
  speak(place: AssistantUIType, text: string, color?: string, seconds = 5): void {
    if (place !== this.place) return;
    this.showText(text, color, seconds);
    this.hasMessage = !!text;
  }

  @listen_method(EventAssistant.on_Hide)
  hideFigure(place: AssistantUIType): void {
    if (place !== this.place) return;
    // Cancel a figure that is still loading.
    trackLatest(this);
    this.figure.node.active = false;
    this.shownKind = 0;
  }

  @listen_method(EventName.on_assistant_to_hall)
  stopVoice(): void {
    hub.AudioHelper.Self?.stopAssistantClip();
  }

  private onTapped(): void {
    if (this.place === AssistantUIType.Hall) eventMananger.sendEvent(EventAssistant.on_Click, AssistantUIType.Hall);
    else this.playReaction(this.row?.clickAni[0]);
  }

  private playIdle(): void {
    this.isReacting = false;
    this.play(this.row?.standbyAni[0]);
    if (this.isAboutToGreet) return;
    this.isAboutToGreet = true;
    this.scheduleOnce(() => this.greet(), GREETING_DELAY);
  }

  private greet(): void {
    this.isAboutToGreet = false;
    if (!this.isReacting) this.play(this.row?.standbyAni[1]);
  }

  private playReaction(animationId: number | undefined): void {
    if (animationId === this.animationId) return;
    this.isReacting = true;
    this.play(animationId);
  }

  private play(id = 0): void {
    this.animationId = id;
    const row = D.assisAnime[id];
    if (!row) return;
    this.figure.play(row.animName);
    if (this.canSpeak && !this.hasMessage) this.speakRandomLine(row);
  }

  /** Says one of the lines that belong to an animation, if there are any. A line has a text, a sound, or both. */
  private speakRandomLine({ txts = [], sounds = [] }: { txts?: string[]; sounds?: string[] }): void {
    const lineCount = txts.length || sounds.length;
    if (!lineCount) return;

    // If 10 isn't a multiple of `lineCount`, the first lines are said more often. This is intended.
    const randomDigit = Math.floor(10 * Math.random());
    const lineIndex = randomDigit % lineCount;

    this.stopVoice();
    const sound = sounds[lineIndex];
    if (sound) hub.AudioHelper.Self?.playAssistantClip(sound);
    if (txts.length) this.showText(txts[lineIndex] ?? '', undefined, SPEECH_TIME);
  }

  /**
   * Whether the assistant may say the lines of her animations. She doesn't while she is hidden, while the assistants'
   * window covers her in the hall, or during a tutorial in that window, which has its own texts.
   */
  private get canSpeak(): boolean {
    const coveringForm = this.place === AssistantUIType.Hall ? 'UiAssistantMain' : 'UiAssistantGuide';
    return this.node.activeInTree && !hub.uiManager.getUIVisible(coveringForm);
  }

  // ---- speech bubble

  /**
   * Shows a text in the bubble; an empty text hides it. If `seconds` is 0 or less, the text stays until the next call.
   */
  private showText(text: string, color: string = INK.main, seconds = 0): void {
    const { bubbleNode } = this;
    stopTweens(bubbleNode);
    bubbleNode.active = !!text;
    this.hasMessage = false;
    if (!text) return;

    this.speech.assign({ text, color });
    this.fitBubbleToText();

    const hide = () => {
      bubbleNode.active = false;
      this.hasMessage = false;
    };
    if (seconds > 0) tween(bubbleNode).delay(seconds).call(hide).start();
  }

  /** Makes the bubble higher if the text has more than two lines. */
  private fitBubbleToText(): void {
    const { bubbleNode } = this;
    const [x = 0, y] = this.row?.boneOffset ?? [];
    bubbleNode.setPosition(x + this.bubbleShift, y || DEFAULT_BUBBLE_Y);

    const textNode = this.speech.node;
    const extraHeight = Math.max(0, transformOf(textNode).height - TEXT_HEIGHT);
    const height = BUBBLE_HEIGHT + extraHeight;
    transformOf(bubbleNode).height = height;

    // The text's position is measured from the bubble's lower edge.
    textNode.y = height / 2;
  }
}

interface FigureOptions extends NodeProps {
  /** Scale of the figure. It doesn't apply to the speech bubble. */
  scale: number;
  bubbleWidth?: number;
  /** Distance of the speech bubble's center from the middle of the figure. */
  bubbleX?: number;
}

/** Creates an assistant's figure. */
export const assistantFigure = (options: FigureOptions): Element<'AssistantComp' | 'UITransform'> =>
  element<'AssistantComp'>({ ...options, scale: 1 }, (node) => {
    const { scale, bubbleWidth = BUBBLE_WIDTH, bubbleX = 0 } = options;
    const figure = buildNode(skeleton(null, { scale }), 'spine', node);
    const tapPlace = { at: [0, 230 * scale], size: [360 * scale, 460 * scale] } as const;
    const tapArea = buildNode(group(tapPlace, {}), 'btn_click', node);

    // The bubble is a child of the figure, so it stays hidden until the figure has loaded. Its own scale cancels out that
    // of the figure.
    const bubblePlace = { size: [bubbleWidth, BUBBLE_HEIGHT], anchor: [0.5, 0], scale: 1 / scale } as const;
    // The tail points at the figure's head.
    const tail = bubbleX < 0 ? 'right' : 'left';
    const bubbleNode = buildNode(bubble('', { ...bubblePlace, tail }), 'node_talk', figure);
    const speech = labelOf(bubbleNode);

    speech.fit = 'wrap';
    transformOf(speech.node).width = bubbleWidth - 2 * TEXT_MARGIN;
    const parts = { figure: figure.component(Skeleton)!, tapArea, bubbleNode, speech };
    node.addComponent(AssistantComp, { ...parts, bubbleShift: bubbleX / scale });
  });
