import { app } from '../../../engine/app.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';

/** What comes and goes by itself, and would come back when it is long over. */
const STAY = new Set(['uiTablePreview', 'UiMarquee', 'uiClickAnim', 'UiToast', 'UiWaiting', 'UiMask']);

/** The windows that the preview has put out of sight: cameras draw beneath them all. */
export class CoveredForms {
  private hidden: Node[] = [];

  hide(): void {
    const forms = [...hub.uiManager.getLoadedUi()].flatMap(([name, { node }]) => (STAY.has(name) ? [] : [node]));
    // The hall puts it up when it goes.
    const backdrop = app.scene.canvas.child('background');
    const shown = [...forms, ...(backdrop ? [backdrop] : [])].filter((node) => node.isValid && node.active);
    for (const node of shown) node.active = false;
    if (backdrop) backdrop.active = false;
    this.hidden.push(...shown);
  }

  show(): void {
    const nodes = this.hidden;
    this.hidden = [];
    for (const node of nodes) if (node.isValid) node.active = true;
  }
}
