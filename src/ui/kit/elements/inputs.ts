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
  return buildToggle({ size: [92, 46], ...options }, AudioName.switched, (on) => {
    const knobX = on ? 23 : -23;
    const wordStyle = {
      font: 'title',
      fontSize: 22,
      color: '#ffffff',
      outline: on ? '#0B5A43' : '#6B5548',
      outlineWidth: 4,
    } as const;
    return (node) => {
      image(switchTrack(on)).build(node);
      buildNode(text(on ? '开' : '关', { ...wordStyle, at: [on ? -16 : 16, 0] }), 'word', node);
      buildNode(image(switchKnob(), { at: [knobX, 0] }), 'knob', node);
    };
  });
}

/** A checkbox. It is round if only one of several options can be chosen. */
export function check(options: NodeProps & { on?: boolean; round?: boolean } = {}): ToggleElement {
  return buildToggle(
    { size: [48, 48], ...options },
    AudioName.switched,
    (on) => image(checkBox(on, options.round)).build,
  );
}

/** A toggle with one picture for on and one for off, and a sound for taps. */
function buildToggle(
  options: NodeProps & { on?: boolean },
  sound: string,
  buildFace: (on: boolean) => (node: Node) => void,
): ToggleElement {
  return element<'Toggle'>(options, (node) => {
    const offMark = buildNode(element({}, buildFace(false)), 'off', node);
    const mark = buildNode(element({}, buildFace(true)), 'on', node);
    node.addComponent(Toggle, { mark, offMark, isChecked: options.on ?? false, sound });
  });
}

interface TabsOptions extends NodeProps {
  /** Size of a single tab. */
  tab?: readonly [width: number, height: number];
  gap?: number;
  upright?: boolean;
  chosen?: number;
}

/** Tabs of which one is selected. Each is a child named after its index, with its text in "on/text" and "off/text". */
export function tabs(labels: readonly string[], options: TabsOptions = {}): Element<'ToggleContainer' | 'UITransform'> {
  const { tab: [width, height] = [128, 50], gap = 10, upright = false, chosen = 0 } = options;
  const spacing = upright ? height + gap : width + gap;
  return element<'ToggleContainer'>(options, (node) => {
    labels.forEach((label, i) => {
      const at = (i - (labels.length - 1) / 2) * spacing;
      buildNode(tab(label, width, height, i === chosen, upright ? [0, -at] : [at, 0]), `${i}`, node);
    });
    const length = labels.length * spacing - gap;
    if (!options.size) transformOf(node).setSize(upright ? width : length, upright ? length : height);
    node.addComponent(ToggleContainer);
  });
}

export function tab(
  label: string,
  width: number,
  height: number,
  on: boolean,
  at: readonly [number, number] = [0, 0],
  fontSize = 26,
): ToggleElement {
  return buildToggle({ at, size: [width, height], on }, AudioName.tab, (chosen) => (node) => {
    image(tabPlate(chosen, height), { size: [width, height] }).build(node);
    transformOf(node).setSize(width, height);
    const textStyle = chosen ? { color: '#FFF1C2', outline: '#7C0F18', outlineWidth: 4 } : { color: '#6E3A20' };
    buildNode(
      text(label, { size: [width - 14, height], fit: 'shrink', font: 'title', fontSize, ...textStyle }),
      'text',
      node,
    );
  });
}

export function progress(
  options: NodeProps & { light?: boolean; progress?: number } = {},
): Element<'ProgressBar' | 'UITransform'> {
  const [width, height] = options.size ?? [240, 22];
  return element<'ProgressBar'>({ ...options, size: [width, height] }, (node) => {
    image(barGroove(height, options.light), { size: [width, height] }).build(node);
    const bar = buildNode(
      image(barFilling(height), { size: [width, height], anchor: [0, 0.5], at: [-width / 2, 0] }),
      'bar',
      node,
    );
    node.addComponent(ProgressBar, { bar, progress: options.progress ?? 0 });
  });
}

export function slider(options: NodeProps & { progress?: number } = {}): Element<'Slider' | 'UITransform'> {
  const [width, height] = options.size ?? [240, 48];
  return element<'Slider'>({ ...options, size: [width, height] }, (node) => {
    buildNode(image(barGroove(16, true), { size: [width, 16] }), 'groove', node);
    const bar = buildNode(
      image(barFilling(16), { size: [width, 16], anchor: [0, 0.5], at: [-width / 2, 0] }),
      'bar',
      node,
    );
    const handle = buildNode(image(sliderKnob()), 'handle', node);
    node.addComponent(ProgressBar, { bar });
    node.addComponent(Slider, { handle, progress: options.progress ?? 0 });
    // At either end, half of the knob is outside the slider.
    transformOf(node).reach = transformOf(handle).width / 2;
  });
}

export interface InputOptions extends NodeProps {
  placeholder?: string;
  maxLength?: number;
  kind?: 'text' | 'number' | 'password';
  align?: 'left' | 'center';
}

/** A field for a single line of text; `textArea` takes several. */
export function input(options: InputOptions = {}): Element<'EditBox' | 'UITransform'> {
  const [width, height] = options.size ?? [320, 54];
  const { placeholder = '', maxLength = Number.POSITIVE_INFINITY, kind = 'text', align = 'left' } = options;
  return element<'EditBox'>({ ...options, size: [width, height] }, (node) => {
    image(inputField(false), { size: [width, height] }).build(node);
    const textElement = text('', { size: [width - 36, height], align, fit: 'cut' });
    const label = buildNode(textElement, 'text', node).component(Label);
    const box = node.addComponent(EditBox, { label, placeholder, maxLength, kind });
    const sprite = node.component(Sprite)!;
    box.focused.on((on) => {
      sprite.picture = inputField(on);
    });
  });
}
