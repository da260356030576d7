import type { Stop } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../forms/showForm.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { screen, text } from '../kit/elements/basic.ts';
import { numberedKids } from '../kit/elements/rows.ts';
import { spinner } from '../kit/elements/spinner.ts';
import { darkPanel } from '../kit/elements/surfaces.ts';
import { INK } from '../kit/palette.ts';

const MAX_CHARACTERS = 10;

const layout = screen({
  'root@': darkPanel(
    { size: [340, 210], radius: 22 },
    {
      spinner: spinner({ at: [0, 26] }),
      'desc@': numberedKids(MAX_CHARACTERS, () => text('', { color: INK.cream, fontSize: 26 }), {
        at: [0, -74],
        layout: { kind: 'row' },
      }),
      'lines@Label': text('', { color: INK.cream, fontSize: 22, at: [0, -68] }),
    },
  ),
});

declare module '../forms/Forms.ts' {
  interface Forms {
    UiWaiting: UiWaiting;
  }
}
declare module '../../hub.ts' {
  interface Hub {
    UiWaiting: typeof UiWaiting;
  }
}

/**
 * Overlay that blocks touches while an operation is running, with a short text about it. Closes automatically after a
 * time limit.
 */
@window('ui_common://UiWaiting', layout)
export class UiWaiting extends formOf(layout) {
  private static lastRequestId = 0;
  private txtArr: Label[] = [];

  /** Returns a function that hides this text, but not a text that has replaced it. */
  static showWaiting(text = '', seconds = 5): Stop {
    const requestId = ++UiWaiting.lastRequestId;
    showForm('UiWaiting', text, seconds);
    return () => {
      if (requestId === UiWaiting.lastRequestId) UiWaiting.hideWaiting();
    };
  }

  /**
   * Hides the overlay, even if other code has shown it. To hide only your own text, call the function that
   * `showWaiting` returned.
   */
  static hideWaiting(): void {
    hub.uiManager.HideFrm('UiWaiting');
  }

  /** Changes the text of the overlay, which keeps its time limit. */
  static changeText(text: string): void {
    hub.uiManager.getUiFrm('UiWaiting', (waiting) => waiting.showText(text));
  }

  override init(node: Node): void {
    super.init(node);
    node.addComponent(BlockInput);
    this.txtArr = this.desc.children.map((child) => child.componentBelow(Label)!);
  }

  override reload(text = '', seconds = 5): void {
    this.showText(text);
    // Doesn't replace the timer of an earlier text, so the overlay closes when the first time limit is over.
    this.scheduleOnce(() => this.hide(), seconds);
  }

  /** Shows the first ten characters, each in a label of its own. A text with line breaks is shown in one label. */
  private showText(text: string): void {
    const hasLines = text.includes('\n');
    this.lines.text = text;
    this.lines.node.active = hasLines;
    this.desc.active = !hasLines;

    for (const [index, label] of this.txtArr.entries()) {
      label.text = text.charAt(index);
      label.node.active = !!label.text;
    }
  }
}
