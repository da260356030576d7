import { registerClass } from '../registry.ts';
import type { Run } from '../text/layout.ts';
import type { Face } from '../text/measure.ts';
import { parseRich } from '../text/richText.ts';
import { Label } from './Label.ts';

/**
 * A text with tags for color, size and weight. Text that wasn't written as markup, such as a player's name, has to be
 * escaped with `escapeRich`.
 */
@registerClass('RichText')
export class RichText extends Label {
  protected override runs(face: Face): Run[] {
    return parseRich(`${this.look.text ?? ''}`, face);
  }
}
