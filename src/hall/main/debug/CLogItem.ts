/*
 * Defines the layout of a log row and the component that fills it. The console's list passes an
 * entry to `setData`, which colors the row by level and keeps the full text for `onClickCopy`,
 * while the label shows a one-line form.
 */
import { Component } from '../../../engine/Component.ts';
import { env } from '../../../engine/env.ts';
import { log } from '../../../engine/log.ts';
import { registerClass } from '../../../engine/registry.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { type LogEntry, logText } from './logText.ts';

const SIZE = [640, 40] as const;

export const logRow = group(
  { size: SIZE },
  {
    'bg@Sprite': image(solidColor('#ffffff'), { size: SIZE }),
    'logLabel@Label': text('', { size: [SIZE[0] - 16, 32], fit: 'cut', align: 'left', fontSize: 20 }),
  },
);

/** Background and text colors of a log line, by its level. */
const COLORS = [
  ['#ffffff', '#000000'],
  ['#8AB249', '#ffffff'],
  ['#e0ac00', '#ffffff'],
  ['#BF4242', '#ffffff'],
] as const;
const DEFAULT_COLORS = ['#ffffff', '#ffffff'] as const;

/** A line in the debug console; a tap copies it. */
@registerClass('CLogItem')
export class CLogItem extends Component {
  private parts?: FieldsOf<typeof logRow>;
  private text = '';

  setData(entry: LogEntry): void {
    // The row's parts are looked up on the first call and kept, so `setData` can be called again
    // with another entry.
    this.parts ??= fieldsOf(this.node, logRow);
    this.text = logText(entry);

    const [level] = entry;
    // The level is an index into `COLORS`: 2 gives white text on '#e0ac00'. A level outside 0 to 3
    // falls back to the default pair.
    const [backgroundColor, textColor] = COLORS[level] ?? DEFAULT_COLORS;

    this.parts.bg.color = backgroundColor;
    this.parts.logLabel.color = textColor;
    // Only the label loses its line breaks, to fit the low row: "a\nb" is shown as "a b", but
    // copied with its break.
    this.parts.logLabel.text = this.text.replaceAll('\n', ' ');
    UIEventListener.Get(this.node).Click(() => this.onClickCopy());
  }

  onClickCopy(): void {
    if (env.native) hub.GSdkHelper.setClipStr(this.text);
    else void hub.GSdkHelper.webCopyString(this.text);
    log.info('拷贝:', this.text);
  }
}
