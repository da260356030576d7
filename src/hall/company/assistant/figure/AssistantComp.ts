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
import { Label } from '../../../../engine/widgets/Label.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { element, group } from '../../../../ui/kit/elements/basic.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import { bubble } from '../../../../ui/kit/elements/surfaces.ts';
import { buildNode, type Element, type NodeProps } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import './figures.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    AssistantComp: AssistantComp;
  }
}

const INTERLUDE = 10;
const SPEECH = 2;
/** Size of the bubble for up to two lines, the height of these lines, and the width available for the text. */
const BUBBLE = [300, 90] as const;
const LINES = 60;
const ROOM = 268;

/** Figure of an assistant, with an idle animation, occasional greetings and a speech bubble. */
@registerClass('AssistantComp')
export class AssistantComp extends Component {
  /** Which of the two figures this is. Events for the other one are ignored. */
  place: AssistantUIType = AssistantUIType.Hall;
  private shown = 0;
  /** Whether she is reacting to a tap or a present. She doesn't greet the player meanwhile. */
  private reacts = false;
  private isAboutToGreet = false;
  /** Whether a text without a time limit is shown. Animations don't add texts of their own meanwhile. */
  private isCalling = false;
  /** Id of the animation that was started last. */
  private move = 0;

  private get figure(): Skeleton {
    return this.node.child('spine')!.component(Skeleton)!;
  }

  private get talk(): Node {
    return this.figure.node.child('node_talk')!;
  }

  private get row() {
    return D.assisEffect[this.shown];
  }

  override onLoad(): void {
    EventHelper.listen(this);
    this.talk.active = false;
    this.figure.completed.on(() => this.rest());
    UIEventListener.Get(this.node.child('btn_click')!).Click(() => this.touched());
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
  }

  // ---- events

  @listen_method(EventAssistant.on_Set)
  async set(kind: number, place: AssistantUIType): Promise<void> {
    if (place !== this.place || kind === this.shown) return;
    this.hush();
    this.say('');
    this.reacts = false;
    this.shown = kind;
    const still = trackLatest(this);
    const { figure: shown } = this;
    shown.node.active = false;
    const figure = this.row && (await hub.assetHelper.load_res(this.row.resPath, 'skeleton'));
    if (!figure || !this.isValid || !still()) return;
    shown.figure = figure;
    // Wait for all pictures, so that the figure doesn't appear part by part.
    await readyToShow(shown.node);
    if (!this.isValid || !still()) return;
    shown.node.active = true;
    this.rest();
  }

  @listen_method(EventAssistant.on_GetGift)
  thank(place: AssistantUIType): void {
    if (place === this.place) this.react(this.row?.interactionAni[0]);
  }

  @listen_method(EventAssistant.on_SpecialTalk)
  speak(place: AssistantUIType, text: string, color?: string, seconds = 5): void {
    if (place === this.place) this.say(text, color, seconds);
  }

  @listen_method(EventAssistant.on_Hide)
  vanish(place: AssistantUIType): void {
    if (place !== this.place) return;
    trackLatest(this);
    this.figure.node.active = false;
    this.shown = 0;
  }

  @listen_method(EventName.on_assistant_to_hall)
  hush(): void {
    hub.AudioHelper.Self?.stopAssistantClip();
  }

  private touched(): void {
    if (this.place === AssistantUIType.Hall) eventMananger.sendEvent(EventAssistant.on_Click, AssistantUIType.Hall);
    else this.react(this.row?.clickAni[0]);
  }

  // ---- animations

  private rest(): void {
    this.reacts = false;
    this.play(this.row?.standbyAni[0]);
    if (this.isAboutToGreet) return;
    this.isAboutToGreet = true;
    this.scheduleOnce(() => this.greet(), INTERLUDE);
  }

  private greet(): void {
    this.isAboutToGreet = false;
    if (!this.reacts) this.play(this.row?.standbyAni[1]);
  }

  private react(move: number | undefined): void {
    if (move === this.move) return;
    this.reacts = true;
    this.play(move);
  }

  private play(id = 0): void {
    this.move = id;
    const row = D.assisAnime[id];
    if (!row) return;
    this.figure.play(row.animName);
    const { txts = [], sounds = [] } = row;
    const count = txts.length || sounds.length;
    if (!count || !this.isSeen || this.isCalling) return;
    const line = Math.floor(10 * Math.random()) % count;
    this.hush();
    if (sounds[line]) hub.AudioHelper.Self?.playAssistantClip(sounds[line]);
    if (txts.length) this.say(txts[line] ?? '', undefined, SPEECH);
  }

  /** Whether she may speak: not while her window is closed or covered, nor in the tutorial, which has its own texts. */
  private get isSeen(): boolean {
    const above = this.place === AssistantUIType.Hall ? 'UiAssistantMain' : 'UiAssistantGuide';
    return this.node.activeInTree && !hub.uiManager.getUIVisible(above);
  }

  // ---- speech bubble

  /** Shows a text in the bubble. If `seconds` is 0 or less, it stays until another text replaces it. */
  private say(text: string, color: string = INK.main, seconds = 0): void {
    const { talk } = this;
    stopTweens(talk);
    talk.active = !!text;
    this.isCalling = !!text && seconds <= 0;
    if (!text) return;
    const label = talk.child('text')!.component(Label)!;
    label.assign({ text, color });
    const { height } = transformOf(label.node);
    const [x = 0, y] = this.row?.boneOffset ?? [];
    talk.setPosition(x, y || 450);
    transformOf(talk).setSize(BUBBLE[0], BUBBLE[1] + Math.max(0, height - LINES));
    label.node.y = transformOf(talk).height / 2;
    const hide = () => {
      talk.active = false;
    };
    if (seconds > 0) tween(talk).delay(seconds).call(hide).start();
  }
}

/** Creates an assistant's figure. `scale` doesn't apply to the speech bubble. */
export const assistantFigure = (place: NodeProps & { scale: number }): Element<'AssistantComp' | 'UITransform'> =>
  element<'AssistantComp'>({ ...place, scale: 1 }, (node) => {
    const { scale } = place;
    const figure = buildNode(skeleton(null, { scale }), 'spine', node);
    buildNode(group({ at: [0, 230 * scale], size: [360 * scale, 460 * scale] }, {}), 'btn_click', node);
    // The bubble is a child of the figure, so it stays hidden until the figure has loaded.
    const talk = buildNode(bubble('', { size: BUBBLE, anchor: [0.5, 0], scale: 1 / scale }), 'node_talk', figure);
    const words = talk.child('text')!;
    words.component(Label)!.fit = 'wrap';
    transformOf(words).width = ROOM;
    node.addComponent(AssistantComp);
  });
