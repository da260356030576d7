import type { Node } from '../../../engine/Node.ts';
import { EditBox } from '../../../engine/widgets/EditBox.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { ProgressBar } from '../../../engine/widgets/ProgressBar.ts';
import { Slider } from '../../../engine/widgets/Slider.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { AudioName } from '../../audio/AudioName.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import {
  barFilling,
  barGroove,
  checkBox,
  inputField,
  sliderKnob,
  switchKnob,
  switchTrack,
  tabPlate,
} from '../skins/parts.ts';
import { element, image, text } from './basic.ts';

type ToggleElement = Element<'Toggle' | 'UITransform'>;

/** A switch that slides between "关" and "开". */
export function toggle(options: NodeProps & { on?: boolean } = {}): ToggleElement {
  return buildToggle({ size: [92, 46], ...options }, AudioName.switched, (face, isOn) => {
    const { word, wordX, knobX, outline } = SWITCH_FACES[isOn ? 'on' : 'off'];
    const wordStyle = { font: 'title', fontSize: 22, color: '#ffffff', outline, outlineWidth: 4 } as const;
    image(switchTrack(isOn)).build(face);
    buildNode(text(word, { ...wordStyle, at: [wordX, 0] }), 'word', face);
    buildNode(image(switchKnob(), { at: [knobX, 0] }), 'knob', face);
  });
}

/** What a switch shows in each position. The word is on the side that the knob leaves free. */
const SWITCH_FACES = {
  on: { word: '开', wordX: -16, knobX: 23, outline: '#0B5A43' },
  off: { word: '关', wordX: 16, knobX: -23, outline: '#6B5548' },
};

/** A checkbox. It is round if only one of several options can be chosen. */
export function check(options: NodeProps & { on?: boolean; round?: boolean } = {}): ToggleElement {
  return buildToggle({ size: [48, 48], ...options }, AudioName.switched, (face, isOn) => {
    image(checkBox(isOn, options.round)).build(face);
  });
}

/**
 * A toggle with two faces, of which one is visible: one for on and one for off. `buildFace` fills the node of each face.
 * `sound` is played when the player taps the toggle.
 */
function buildToggle(
  options: NodeProps & { on?: boolean },
  sound: string,
  buildFace: (face: Node, isOn: boolean) => void,
): ToggleElement {
  return element<'Toggle'>(options, (node) => {
    const offFace = element({}, (face) => buildFace(face, false));
    const onFace = element({}, (face) => buildFace(face, true));
    const offMark = buildNode(offFace, 'off', node);
    const mark = buildNode(onFace, 'on', node);
    node.addComponent(Toggle, { mark, offMark, isChecked: options.on ?? false, sound });
  });
}

interface TabsOptions extends NodeProps {
  /** Size of a single tab. */
  tab?: readonly [width: number, height: number];
  gap?: number;
  /** Whether the tabs are below each other instead of side by side. */
  upright?: boolean;
  chosen?: number;
}

/** Tabs of which one is selected. `tabLabels` returns the texts of a tab. */
export function tabs(labels: readonly string[], options: TabsOptions = {}): Element<'ToggleContainer' | 'UITransform'> {
  const { tab: size = [128, 50], gap = 10, upright = false, chosen = 0 } = options;
  const [width, height] = size;
  const tabStep = (upright ? height : width) + gap;
  return element<'ToggleContainer'>(options, (node) => {
    for (const [index, label] of labels.entries()) {
      const stepsFromMiddle = index - (labels.length - 1) / 2;
      const distance = stepsFromMiddle * tabStep;
      const at = upright ? ([0, -distance] as const) : ([distance, 0] as const);
      buildNode(tab(label, { at, size, isChosen: index === chosen }), `${index}`, node);
    }

    if (!options.size) {
      const totalLength = labels.length * tabStep - gap;
      if (upright) transformOf(node).setSize(width, totalLength);
      else transformOf(node).setSize(totalLength, height);
    }

    node.addComponent(ToggleContainer);
  });
}

interface TabOptions {
  size: readonly [width: number, height: number];
  at?: readonly [x: number, y: number];
  isChosen?: boolean;
  fontSize?: number;
}

/** A single tab, for windows that arrange their tabs themselves. */
export function tab(label: string, { size, at, isChosen = false, fontSize = 26 }: TabOptions): ToggleElement {
  const [width, height] = size;
  return buildToggle({ at, size, on: isChosen }, AudioName.tab, (face, chosen) => {
    image(tabPlate(chosen, height), { size }).build(face);
    transformOf(face).setSize(width, height);

    const textPlace = { size: [width - 14, height], fit: 'shrink' } as const;
    const textColors = chosen ? { color: '#FFF1C2', outline: '#7C0F18', outlineWidth: 4 } : { color: '#6E3A20' };
    buildNode(text(label, { ...textPlace, font: 'title', fontSize, ...textColors }), 'text', face);
  });
}

/** Returns both labels of a tab. One is visible while the tab is selected, the other while it isn't. */
export const tabLabels = (node: Node): Label[] =>
  ['on', 'off'].map((face) => node.find(`${face}/text`)!.component(Label)!);

export function setTabName(node: Node, name: string): void {
  for (const label of tabLabels(node)) label.text = name;
}

/** A progress bar. `light` is for light panels, and `progress` goes from 0 to 1. */
export function progress(
  options: NodeProps & { light?: boolean; progress?: number } = {},
): Element<'ProgressBar' | 'UITransform'> {
  const [width, height] = options.size ?? [240, 22];
  return element<'ProgressBar'>({ ...options, size: [width, height] }, (node) => {
    image(barGroove(height, options.light), { size: [width, height] }).build(node);

    // The filling is attached to the left end.
    const filling = image(barFilling(height), { size: [width, height], anchor: [0, 0.5], at: [-width / 2, 0] });
    const bar = buildNode(filling, 'bar', node);
    node.addComponent(ProgressBar, { bar, progress: options.progress ?? 0 });
  });
}

/** A slider that the player moves from 0 to 1. */
export function slider(options: NodeProps & { progress?: number } = {}): Element<'Slider' | 'UITransform'> {
  const [width, height] = options.size ?? [240, 48];
  return element<'Slider'>({ ...options, size: [width, height] }, (node) => {
    const barHeight = 16;
    buildNode(image(barGroove(barHeight, true), { size: [width, barHeight] }), 'groove', node);

    // The filling is attached to the left end.
    const filling = image(barFilling(barHeight), { size: [width, barHeight], anchor: [0, 0.5], at: [-width / 2, 0] });
    const bar = buildNode(filling, 'bar', node);
    const handle = buildNode(image(sliderKnob()), 'handle', node);
    node.addComponent(ProgressBar, { bar });
    node.addComponent(Slider, { handle, progress: options.progress ?? 0 });

    // Extends the touch area, because half of the knob is outside the slider when it is at either end.
    transformOf(node).reach = transformOf(handle).width / 2;
  });
}

export interface InputOptions extends NodeProps {
  placeholder?: string;
  maxLength?: number;
  kind?: 'text' | 'number' | 'password';
  purpose?: EditBox['purpose'];
  align?: 'left' | 'center';
}

/** A field for a single line of text; `textArea` takes several. */
export function input(options: InputOptions = {}): Element<'EditBox' | 'UITransform'> {
  const [width, height] = options.size ?? [320, 54];
  const { placeholder = '', maxLength = Number.POSITIVE_INFINITY, kind = 'text', purpose = null } = options;
  const { align = 'left' } = options;
  return element<'EditBox'>({ ...options, size: [width, height] }, (node) => {
    image(inputField(false), { size: [width, height] }).build(node);
    const sprite = node.component(Sprite)!;

    const textElement = text('', { size: [width - 36, height], align, fit: 'cut' });
    const label = buildNode(textElement, 'text', node).component(Label);

    const box = node.addComponent(EditBox, { label, placeholder, maxLength, kind, purpose });
    box.focused.on((isFocused) => {
      sprite.picture = inputField(isFocused);
    });
  });
}
